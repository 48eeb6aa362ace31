/*
 * Keeps the current achievement in a member, on which both buttons act, so UpdateState must have
 * run before a tap can open the details or jump.
 */
#include "game/home/QuickAchivement.h"

#include "framework/scene/TransitionManager.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

void QuickAchivement::Awake() {
    BindTap(*_btnOnOff, [this] { SetIsOpen(currentAchievement && !_detail->IsActiveSelf()); });
    BindTap(*_btnJump, [this] { Jump(); });
    SetIsOpen(false);
    _badgeBG->SetActive(false);
}

void QuickAchivement::SetIsOpen(bool isOpen) {
    _detail->SetActive(isOpen);
    _plusIcon->SetActive(!isOpen);
}

void QuickAchivement::UpdateState() {
    currentAchievement = AchievementExMstDataManager::Instance()->GetQuickAchivement();
    // Without an achievement the whole object disappears, and the return below leaves the old
    // texts untouched.
    GetObject().SetActive(currentAchievement.has_value());
    if (!currentAchievement) return;
    if (fxClear) fxClear->SetActive(currentAchievement->IsTakable);
    _title->SetTextId(currentAchievement->TargetAchievementInfo->Description);
}

void QuickAchivement::Jump() {
    if (!currentAchievement || !currentAchievement->IsVisible) return;
    // While the reward can't be taken yet, the jump leads to where the achievement is worked on.
    if (!currentAchievement->IsTakable) return currentAchievement->TargetAchievementInfo->JumpExec();
    TransitionManager::Instance()->ChangeScene(TransitionManager::ACHIEVEMENT_SCENE);
}

}  // namespace game
