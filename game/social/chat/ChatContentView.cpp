#include "game/social/chat/ChatContentView.h"

#include <algorithm>

#include "engine/Tween.h"
#include "framework/CoroutineBehaviour.h"
#include "framework/widget/RecycleListView.h"

namespace game {

// A list without room to scroll counts as standing at its beginning, which isn't where people talk.
void ChatContentView::ReloadList(std::optional<float> scrollRate) {
    const bool isAllInView = _scroller->ContentSize() <= _scroller->VisibleSize();
    const float place = isAllInView ? 1 : _scroller->PlaceInList();
    const engine::Vec2 velocity = _scroller->Velocity();
    RecycleScrollerExtension::RefreshList(*_scroller, !IsReady, scrollRate ? 1 - *scrollRate : place);
    if (!scrollRate) _scroller->SetVelocity(velocity);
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
