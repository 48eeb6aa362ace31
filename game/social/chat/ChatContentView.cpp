#include "game/social/chat/ChatContentView.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Tween.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/widget/RecycleListView.h"

namespace game {

// Without `scrollRate` the list stays where it is. Only a list that was too short to scroll until now goes to
// its end, where the newest lines are.
void ChatContentView::ReloadList(std::optional<float> scrollRate) {
    const bool isAllInView = _scroller->ContentSize() <= _scroller->VisibleSize();
    const float place = isAllInView ? 1 : _scroller->PlaceInList();
    const engine::Vec2 velocity = _scroller->Velocity();
    RecycleScrollerExtension::RefreshList(*_scroller, !IsReady, scrollRate ? 1 - *scrollRate : place);
    if (!scrollRate) _scroller->SetVelocity(velocity);
}

// When the view gets lower while the newest line is in view, that line stays in view. A hidden list is left
// alone, since it still counts lines that are gone.
void ChatContentView::LateUpdate() {
    if (!_scroller->GetObject().IsActive()) return;
    constexpr float Rounding = 1;
    const float size = _scroller->VisibleSize(), before = std::exchange(viewSize_, size);
    const float end = _scroller->ContentSize();
    if (size < before && _scroller->ScrollPosition() + before > end - Rounding)
        _scroller->SetScrollPosition(std::max(0.0f, end - size));
}

void ChatContentView::PlayScrollHeightAnim(bool isUp) {
    _scroller->ReloadData(1);
    CoroutineBehaviour::CallWaitForFrames(
        2, Guard([this, isUp] {
            constexpr float Rest = 50, Seconds = 0.5f;
            const float height = isUp ? std::max(0.0f, GetLastActiveCellPosition() - Rest) : 0;
            engine::Tweens::MoveY(_scroller->GetObject(), height, Seconds).SetEase(engine::Ease::OutCirc);
        }));
}

float ChatContentView::GetLastActiveCellPosition() const {
    const int last = _scroller->EndDataIndex();
    return last < 0 ? 0 : std::abs(_scroller->PositionOf(last) - _scroller->ScrollPosition());
}

}  // namespace game
