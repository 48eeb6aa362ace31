#pragma once

#include "engine/controls/ScrollBar.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// Lets a list's scroll bar appear while the player drags the list, and fade away shortly after. A list that
// can't scroll has none. It lies on the bar's object, beside a CanvasGroup.
class ScrollBarController : public engine::Component {
public:
    bool ScrollEnable() const;  // whether the list can scroll

    void Awake() override;

private:
    void UpdateBar();
    void UpdateScrollBarVisibility(bool isVisible);
    void OnValueChanged(engine::Vec2 position);
    bool IsVertical() const;

    engine::Setting<bool> _isAutoHide{this, "_isAutoHide", true};  // else it stays while the list can scroll
    engine::Field<engine::ScrollView> _scroller{this, "_scroller", engine::Optional};
    engine::Ref<engine::CanvasGroup> _scrollBar;
    engine::Tween _tween;
    bool _isVisibleBar = false;
    double shownAt_ = 0;
    float prevValue_ = 0;
    int frameCounter_ = 0;  // movements in a row while a finger is down
};

// A scroll bar that only shows where the list stands.
class NonDragScrollBar : public engine::ScrollBar {
public:
    void OnPointerDown(const engine::PointerEvent&) override {}
    void OnPointerUp(const engine::PointerEvent&) override {}
    bool TakesDrag(const engine::PointerEvent&) override { return false; }
};

}  // namespace game
