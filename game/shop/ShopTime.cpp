/*
 * Counts down to an end time: SetEndTime shows the text and starts a timer, and UpdateTime
 * rewrites the text until the end has passed, then stops the timer and hides the text's parent.
 */
#include "game/shop/ShopTime.h"

#include "engine/controls/LayoutGroups.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/shop/ShopManager.h"

namespace game {

void ShopTime::SetEndTime(int64_t end) {
    endTime = end;
    _Time->GetObject().Parent()->SetActive(true);
    // The cell may be given a new end while its earlier timer still runs.
    update_.Stop();
    update_ = Every(60, [this] { UpdateTime(); });
    UpdateTime();
}

void ShopTime::UpdateTime() {
    if (DateTimeUtil::GetNowTimestamp() <= endTime) {
        _Time->SetText(ShopManager::GetRemainTimeString(endTime));
        if (GetObject().ChildCount() > 0) engine::RebuildNow(GetObject().Child(0));
        return;
    }
    update_.Stop();
    _Time->GetObject().Parent()->SetActive(false);
}

}  // namespace game
