#pragma once

#include <functional>

#include "engine/Canvas.h"
#include "engine/Fields.h"
#include "engine/RawImage.h"
#include "engine/ScrollBar.h"
#include "engine/ScrollView.h"
#include "engine/Tween.h"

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
    int frameCounter_ = 0;  // changes in a row under a finger
};

// A scroll bar that only shows where the list stands.
class NonDragScrollBar : public engine::ScrollBar {
public:
    void OnPointerDown(const engine::PointerEvent&) override {}
    void OnPointerUp(const engine::PointerEvent&) override {}
    bool TakesDrag(const engine::PointerEvent&) override { return false; }
};

// Moves the texture inside an image, once or without end.
class RawImageScroller : public engine::Component {
public:
    void SetScroll(float time, engine::Vec2 goal, bool isLoop = false, std::function<void()> onComplete = {});
    void SetEase(engine::Ease ease) { _scrollTween.SetEase(ease); }  // of the pass that is running
    void Stop();                                                     // where it is, without a notice

    void Awake() override { _targetImage = Get<engine::RawImage>(); }

private:
    void Pass(engine::Vec2 goal);

    engine::Ref<engine::RawImage> _targetImage;
    engine::Vec2 _scrollRange;  // of one pass
    float _scrollTime = 0;
    bool _isLoop = false;
    engine::Tween _scrollTween;
    std::function<void()> _onComplete;
};

}  // namespace game
