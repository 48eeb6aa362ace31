#include "game/social/chat/ChatContentView.h"

#include <algorithm>

#include "engine/Tween.h"
#include "framework/CoroutineBehaviour.h"
#include "framework/widget/RecycleListView.h"

namespace game {

void ChatContentView::ReloadList(std::optional<float> scrollRate) {
    RecycleScrollerExtension::RefreshList(*_scroller, !IsReady,
                                          scrollRate ? 1 - *scrollRate : _scroller->PlaceInList());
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
