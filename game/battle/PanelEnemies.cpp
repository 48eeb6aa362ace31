#include "game/battle/ZibuPanelController.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "game/board/ZibuManager.h"
#include "game/sound/PostSound.h"
#include "game/sound/SceneMusic.h"
#include "game/tutorial/TutorialManager.h"

using engine::Routine;
using engine::Seconds;

// What the enemies do, and the turns of the buffs on both sides.
namespace game {

Routine ZibuPanelController::LaunchEnemyAttack() {
    SetAcceptInput(false);
    co_await engine::Until([this] {
        return std::ranges::none_of(_combatManager->Enemies, [this](const ZibuCombatUnit& enemy) {
            return enemy.IsOk() && _screen->IsPlayChangeAnim(enemy.Index);
        });
    });
    const auto& attacks = _combatManager->CalculateEnemyAttack();
    if (std::ranges::none_of(attacks, &EnemyAttackInfo::IsValid)) co_return;
    co_await Shown([&](Action done) { _screen->SyncEnemyAttackResult(attacks, done); });
    float longest = 0;
    for (int32_t enemy = 0; enemy < static_cast<int32_t>(attacks.size()); ++enemy) {
        if (!attacks[enemy].IsValid) continue;
        float wait = 0;
        _combatManager->UpdateBossState(enemy, BossActionState::AFTER_ATTACK, wait);
        longest = std::max(longest, wait);
    }
    if (longest > 0) co_await Seconds(longest);
}

Routine ZibuPanelController::LaunchEnemySkill() {
    SetAcceptInput(false);
    for (int32_t slot = 0; slot < static_cast<int32_t>(ZibuCombatManager::Slots); ++slot) {
        if (!_combatManager->CanEnemyUseSkill(slot)) continue;
        SyncSkillGauge();
        SkillResultRef result = _combatManager->UseEnemySkill(slot, -1);
        if (!result) continue;
        co_await PrepareEnemySkill(slot);
        co_await Shown(
            [&](Action done) { _screen->SyncSkillBeginVfx(*result, slot, SkillUserType::Enemy, done); });
        co_await Shown([&](Action done) { _screen->SyncSkillEndVfx(*result, false, done); });
        playSkillHitSE(result->SkillId);
        co_await Shown([&](Action done) { _screen->SyncSkillResult(*result, done, true); });
        _combatManager->ResetEnemyAttackCount(slot);
        const bool isBoardChanged = result->IsBoardChanged();
        _combatManager->ReturnSkillResult(std::move(result));
        SyncSkillGauge();
        SyncBuffUi();
        if (isBoardChanged) co_await SettleBoard();
        if (IsBattleClear()) co_return;
    }
}

// Plays what comes before an enemy's skill: its voice, the charging effect, and the first part of its
// animation.
Routine ZibuPanelController::PrepareEnemySkill(int32_t slot) {
    const ZibuCombatUnit& enemy = _combatManager->Enemies.at(slot);
    PostVoice(engine::Format("Play_{0}_ATK", enemy.MasterId));
    const auto info = enemy.PerformInfo;
    const auto charge = [this, slot](float seconds) {
        return Shown([=, this](Action done) { _screen->CreateEnemyEffect(slot, seconds, done); });
    };
    if (!info) {
        co_await charge(1);
        _screen->PlayEnemySkill(slot, 1);
        co_await Seconds(0.6f * _screen->GetEnemySkillTime(slot));
        co_return;
    }
    if (info->VoiceLength > 0) co_await Seconds(info->VoiceLength);
    if (!info->IsPlayAnimWhenUseSkill || info->PrepareSkillTime <= 0) co_await charge(info->ChargeTime);
    if (info->PrepareSkillTime > 0)
        After(info->PrepareSkillTime,
              [this, slot, seconds = info->ChargeTime] { _screen->CreateEnemyEffect(slot, seconds, [] {}); });
    if (info->IsPlayAnimWhenUseSkill) {
        _screen->PlayEnemySkill(slot, info->SkillAnimSpeed);
        co_await Seconds(_screen->GetEnemySkillTime(slot) * info->SkillAnimTime);
    }
}

void ZibuPanelController::StartEnemySkill(ZibuCombatUnit& enemy, int32_t skillId) {
    if (!_isQuestOver) StartRoutine(LanuchEnemySkill(enemy.Index, skillId));
}

// Uses a skill outside of the enemies' turn. Other actions may run at the same time.
Routine ZibuPanelController::LanuchEnemySkill(int32_t enemy, int32_t skillId) {
    SkillResultRef result = _combatManager->UseEnemySkill(enemy, skillId);
    if (!result) co_return;
    co_await Shown([&](Action done) { _screen->SyncSkillEndVfx(*result, false, done); });
    playSkillHitSE(result->SkillId);
    co_await Shown([&](Action done) { _screen->SyncSkillResult(*result, done, true); });
    SyncBuffUi();
    const bool isBoardChanged = result->IsBoardChanged();
    _combatManager->ReturnSkillResult(std::move(result));
    if (isBoardChanged || _combatManager->CheckGameClear() != GameClear::None)
        co_await FollowUpEnemySkill(isBoardChanged);
}

// To be called after a skill outside of the enemies' turn: waits until no action runs, makes sure that there
// is a move left, and ends the wave if one side has fallen.
Routine ZibuPanelController::FollowUpEnemySkill(bool isBoardChanged) {
    co_await engine::Until([this] { return _isQuestOver || (IsIdle() && _enemySkillFollowUps == 0); });
    if (_isQuestOver) co_return;
    ++_enemySkillFollowUps;
    SetAcceptInput(false);
    _touch.CancelPath();
    if (isBoardChanged) co_await ShuffleUntilCanMove();
    if (IsBattleClear()) co_await CombatOver();
    --_enemySkillFollowUps;
    ReenableInput();
    ApplyAutoPlay();
    if (_isAutoWaiting) SetAcceptInput(false);  // the automatic move comes next
}

Routine ZibuPanelController::BossForceSkillRoutine() {
    co_await LaunchEnemySkill();
    co_await Seconds(2);
    co_await ParseTutorialCmd(TutorialManager::ON_CLEAR, false);
    TutorialManager::Instance()->MoveForward(false);
    PlayTownMusic();
}

engine::Until ZibuPanelController::PlayerBuffUpdate() {
    BuffUpdateResult& result = _combatManager->PlayerUpdateBuff();
    auto shown = Shown([&](Action done) { _screen->SyncBuffResult(result, done); });
    result.ResetPlayer();
    return shown;
}

engine::Until ZibuPanelController::EnemyBuffUpdate() {
    BuffUpdateResult& result = _combatManager->EnemyUpdateBuff();
    auto shown = Shown([&](Action done) { _screen->SyncBuffResult(result, done); });
    result.ResetEnemy();
    return shown;
}

// --- Called during the screen's animations ---

void ZibuPanelController::OnEnemyHit(int32_t enemy, float remain) {
    const ZibuCombatUnit& unit = _combatManager->Enemies.at(enemy);
    float wait = 0;  // not used: the battle doesn't wait for the boss here
    if (unit.IsBoss && remain > 0)
        _combatManager->UpdateBossState(enemy, BossActionState::AFTER_RECEIVE_DAMAGE, wait);
    if (!unit.IsBoss && remain <= 0) _combatManager->UpdateBossState(BossActionState::ENEMY_DEAD, wait);
}

void ZibuPanelController::OnEnemyFormChanged(int32_t enemy, int32_t monsterId) {
    _combatManager->ChangeEnemyMode(enemy, monsterId);
}

void ZibuPanelController::OnEnemyFormShown(int32_t enemy, int32_t monsterId) {
    const NormalQuestMonsterMst* monster = QuestMstDataManager::Instance()->GetNormalMonster(monsterId);
    if (monster && monster->AppearSkill > 0)
        StartEnemySkill(_combatManager->Enemies.at(enemy), monster->AppearSkill);
}

}  // namespace game
