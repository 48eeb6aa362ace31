/*
 * Fades a scroll bar in when a drag moves its list, and out again after a pause. Scroll events
 * show the bar and note the time, while a repeating check compares that time with the clock and
 * hides it. Both go through UpdateScrollBarVisibility, which keeps a single fade running.
 */
#include "framework/widget/ScrollBars.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/system/Input.h"

namespace game {

using engine::Direction;
using engine::Tweens;
using engine::Vec2;

namespace {

constexpr float Period = 0.1f;    // seconds between two checks of the list
constexpr float Stay = 0.7f;      // seconds that the bar stays after the last drag
constexpr float FadeTime = 0.2f;  // seconds
constexpr float Jitter = 0.001f;  // part of the list's length; smaller movements don't count
constexpr int DragsToShow = 3;

}  // namespace

void ScrollBarController::Awake() {
    _scrollBar = GetObject().GetOrAdd<engine::CanvasGroup>();
    _scrollBar->SetAlpha(0);
    // The first movement is measured from here, as no scroll event has come yet.
    prevValue_ = IsVertical() ? 1 : 0;
    if (_scroller) _scroller->onScroll.Add(*this, [this](Vec2 position) { OnValueChanged(position); });
    Every(Period, [this] { UpdateBar(); });
}

bool ScrollBarController::IsVertical() const {
    const auto* bar = Get<engine::ScrollBar>();
    return bar && (bar->GetDirection() == Direction::Up || bar->GetDirection() == Direction::Down);
}

bool ScrollBarController::ScrollEnable() const {
    if (!_scroller || !_scroller->Content()) return false;
    const Vec2 view = _scroller->Viewport().place.Size(), content = _scroller->Content()->place.Size();
    return IsVertical() ? view.y <= content.y : view.x <= content.x;
}

void ScrollBarController::UpdateBar() {
    if (!_scroller) return;
    if (!ScrollEnable()) {
        _scrollBar->SetAlpha(0);
    } else if (!_isAutoHide) {
        _scrollBar->SetAlpha(1);
    } else if (_isVisibleBar && engine::Clock::Time() - shownAt_ > Stay) {
        // A bar last dragged at 10.0 seconds starts to fade at the first check after 10.7.
        UpdateScrollBarVisibility(false);
    }
}

void ScrollBarController::UpdateScrollBarVisibility(bool isVisible) {
    // Without this, every further movement of a drag would start the fade again.
    if (isVisible == _isVisibleBar) return;
    _isVisibleBar = isVisible;
    // A fade in the other direction may still be running and would write the same alpha.
    _tween.Kill();
    _tween = Tweens::Fade(*_scrollBar, isVisible ? 1.f : 0.f, FadeTime);
}

void ScrollBarController::OnValueChanged(Vec2 position) {
    if (!ScrollEnable()) return;
    const float value = IsVertical() ? position.y : position.x;
    // A list that glides on by itself or is moved by code sends scroll events too; without a
    // finger on the screen they don't count.
    const bool isDragged =
        _scroller->IsEnabled() && std::abs(prevValue_ - value) >= Jitter && !engine::Input::Touches().empty();
    // The first two movements return before prevValue_ is updated, so the next ones are still
    // measured from where the drag began. The third shows the bar and starts the count again, and
    // an event that is no drag resets it.
    if (isDragged && ++frameCounter_ < DragsToShow) return;
    frameCounter_ = 0;
    prevValue_ = value;
    if (!isDragged) return;
    UpdateScrollBarVisibility(true);
    // Renewed as the drag goes on, so the bar doesn't fade under a moving finger.
    shownAt_ = engine::Clock::Time();
}

}  // namespace game
