#pragma once

#include <functional>

#include "engine/controls/ScrollView.h"
#include "engine/motion/Tween.h"

namespace game {

// A scroll view that comes to rest on whole pages. A drag goes at most one page further.
class SnapScrollRect : public engine::ScrollView {
public:
    engine::Event<int, int> OnDragStartEvent, OnDragEndEvent;  // the page across and down
    engine::Event<> OnScrollEvent;                             // a glide has finished

    int HPageNum = 5, VPageNum = 1;   // call Refresh after a change
    int HIndex = 0, VIndex = 0;       // the present page
    float Smoothness = 10;            // a glide first jumps this part of its way, times the frame's seconds
    float ScrollWeight = 0.22f;       // the part of a page that a drag must pass to change it
    bool ForceResetPosition = false;  // on the next frame, rest at once

    bool IsScrolling() const { return isScrolling_; }  // gliding
    bool IsMoving() const;                             // not at rest on its page yet

    void Refresh();
    void ScrollTo(int indexH, int indexV, bool isAnim = true);
    void SetIsEnabled(bool isEnabled);

    void Update() override;
    bool TakesDrag(const engine::PointerEvent& event) override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnDisable() override;

private:
    bool Snaps(int axis) const {
        return axis == 0 ? IsHorizontal() && HPageNum > 0 : IsVertical() && VPageNum > 0;
    }
    engine::Vec2 GetSnapPosition() const;

    bool isScrolling_ = false, isDragging_ = false;
    engine::Vec2 _targetPosition, perPage_;
    engine::Tween _moveTween;
};

}  // namespace game
