/*
 * Turns a unit, or the guest, into a SkillUser and hands it to the skill controller. The active
 * skills go through UseSkill and return the controller's `Result`, which the caller gives back
 * with ReturnSkillResult; passive skills skip UseSkill, and appear skills are started by the panel
 * controller. The buff updates for both sides are passed on here too.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/CombatHost.h"
#include "game/battle/ZibuSkillController.h"

// The combat manager's functions for skills and buffs, which call ZibuSkillController.
namespace game {

SkillUser ZibuCombatManager::UserOf(const ZibuCombatUnit& unit, SkillUserType type, int32_t skillId) const {
    return {.Id = unit.Index,
            .Type = type,
            .Attribute = unit.Attribute,
            .SkillId = skillId,
            .Power = unit.Power,
            .Defense = unit.Defense,
            .MaxHp = unit.MaxHp(),
            .Level = unit.Level};
}

SkillResultRef ZibuCombatManager::UseSkill(SkillUser user, bool isCheckSkillGauge) {
    // Replaces a `Target` that the caller has set, for enemies as well. The gauge flag reaches
    // EnemyUseSkill alone and has no effect for the player or the guest.
    user.Target = _selectedEnemyId;
    if (user.Type == SkillUserType::Enemy) {
        _skillController->EnemyUseSkill(user, isCheckSkillGauge);
    } else {
        _skillController->PlayerUseSkill(user);
    }
    return _skillController->Result;
}

SkillResultRef ZibuCombatManager::UsePlayerSkill(int32_t index) {
    if (!IsSlot(index)) return nullptr;
    return UseSkill(UserOf(Players[index], SkillUserType::Player, Players[index].SkillId), true);
}

SkillResultRef ZibuCombatManager::UseGuestSkill() {
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    const CharaMstData* guest = CharaMstDataManager::Instance()->GetMstById(battle.GuestCharaMstId);
    if (!guest || battle.GuestActiveSkillMstId < 1 || !(battle.IsNormal() || battle.IsTutorial()))
        return nullptr;
    // The guest stands in no slot, hence the `Id` -1, and its values come from the first entries
    // of its master data.
    return UseSkill({.Id = -1,
                     .Type = SkillUserType::Guest,
                     .Attribute = static_cast<ZibuAttribute>(guest->Attribute),
                     .SkillId = battle.GuestActiveSkillMstId,
                     .Power = static_cast<float>(guest->Atk[0]),
                     .Defense = static_cast<float>(guest->Def[0]),
                     .MaxHp = static_cast<float>(guest->Hp[0]),
                     .Level = battle.GuestLevel},
                    false);
}

SkillResultRef ZibuCombatManager::UseEnemySkill(int32_t index, int32_t skillId) {
    if (!IsSlot(index)) return nullptr;
    // -1 stands for the enemy's own skill, which is used with the gauge check; a skill named by
    // its id goes without it.
    const bool isOwn = skillId == -1;
    return UseSkill(UserOf(Enemies[index], SkillUserType::Enemy, isOwn ? Enemies[index].SkillId : skillId),
                    isOwn);
}

bool ZibuCombatManager::CanEnemyUseSkill(int32_t index) const {
    // IsEnemyOk has to come first, as it guards the index for the tests after it.
    return IsEnemyOk(index) && Enemies[index].IsSkill() && !IsSkillSealed(Enemies[index]) &&
           ZibuSkillManager::Instance()->GetSkill(Enemies[index].SkillId);
}

// Passive skills aren't shown, so their results are returned at once.
void ZibuCombatManager::UsePlayerPassiveSkill() {
    for (const ZibuCombatUnit& unit : Players) {
        if (!unit.IsOk() || unit.Passive < 1) continue;
        // Calls the controller directly because UseSkill would replace the target, here the unit
        // itself, with the selected enemy.
        _skillController->PlayerUseSkill({.Id = unit.Index,
                                          .Type = SkillUserType::Player,
                                          .Attribute = unit.Attribute,
                                          .SkillId = unit.Passive,
                                          .Target = unit.Index});
        ReturnSkillResult(_skillController->Result);
    }
}

void ZibuCombatManager::UseEnemyAppearSkill() {
    for (ZibuCombatUnit& unit : Enemies)
        if (unit.IsOk() && !unit.IsBoss && unit.AppearSkillId > 0 && _panelController)
            _panelController->StartEnemySkill(unit, unit.AppearSkillId);
}

void ZibuCombatManager::ReturnSkillResult(SkillResultRef result) {
    _skillController->ReturnResultToQueue(std::move(result));
}

BuffUpdateResult& ZibuCombatManager::PlayerUpdateBuff() {
    // Both updates return a reference to the same BuffResult, so read the player's result before
    // updating the enemies' buffs.
    _skillController->UpdatePlayerBuffPerTurn();
    return _skillController->BuffResult;
}

BuffUpdateResult& ZibuCombatManager::EnemyUpdateBuff() {
    _skillController->UpdateEnemyBuffPerTurn();
    return _skillController->BuffResult;
}

}  // namespace game
