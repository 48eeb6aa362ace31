/*
 * Sets up the slots of both sides, answers questions about the fighters' state and passes events
 * of the battle on to the bosses. The constructor numbers the slots, and Awake fetches the
 * components and content that the manager works with and then empties both sides again, so
 * fighters have to be loaded after it. The state is in Players and Enemies, which the queries read
 * afresh on each call; nothing is cached. The three UpdateBossState functions cover a boss
 * changing a hit, one boss reacting to it, and all living bosses reacting to a common event.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "game/battle/CombatHost.h"
#include "game/battle/ZibuSkillController.h"

namespace game {

using BuffType = ZibuBuff::BuffType;

ZibuCombatManager::ZibuCombatManager() {
    for (size_t i = 0; i < Slots; ++i) {
        const auto slot = static_cast<int32_t>(i);
        _feverAttackInfo[i].EnemyId = _enemyAttackInfo[i].EnemyId = slot;
        _enemyAttackInfo[i].Result.resize(Slots);
    }
    Clear(Players);
    Clear(Enemies);
}

void ZibuCombatManager::Awake() {
    _panelController = Get<CombatHost>();
    _skillController = Get<ZibuSkillController>();
    _formationMgr = ZibuCombatFormation::Load();
    _enemyPerformData = EnemyPerformData::Load();
    // The constructor made the units while _panelController was still null; they are made anew
    // here so that they get the host.
    Clear(Players);
    Clear(Enemies);
}

void ZibuCombatManager::Clear(Units& units) {
    for (size_t i = 0; i < Slots; ++i) {
        // The assignment resets the unit in place, so references to the slot stay valid, but its
        // Index is lost and has to be set again.
        units[i] = ZibuCombatUnit(_panelController);
        units[i].Index = static_cast<int32_t>(i);
    }
}

// --- The state of both sides -----------------------------------------------------------------------------

bool ZibuCombatManager::IsEnemyBoss(int32_t index) const {
    // Asks for IsValid, not IsOk, so the answer doesn't depend on whether the boss is still alive.
    // IsSlot comes first to keep -1 from being used as an index.
    return IsSlot(index) && Enemies[index].IsValid && Enemies[index].IsBoss;
}

BossTemplate* ZibuCombatManager::GetEnemyBoss(int32_t index) const {
    // The unit still owns the boss, so the pointer is good only as long as the unit keeps it.
    return IsSlot(index) && Enemies[index].IsValid ? Enemies[index].Boss.get() : nullptr;
}

bool ZibuCombatManager::HasPlayer(ZibuAttribute attr) const { return !GetPlayerSlots(attr).empty(); }

GameClear ZibuCombatManager::CheckGameClear() const {
    return IsEnemyAllDie() ? GameClear::Win : IsPlayerAllDie() ? GameClear::Lose : GameClear::None;
}

bool ZibuCombatManager::IsEnemyAllDie() const { return EnemyStillAlive() == 0; }

bool ZibuCombatManager::IsPlayerAllDie() const {
    return std::ranges::none_of(Players, &ZibuCombatUnit::IsOk);
}

int32_t ZibuCombatManager::EnemyStillAlive() const {
    return static_cast<int32_t>(std::ranges::count_if(Enemies, &ZibuCombatUnit::IsOk));
}

void ZibuCombatManager::ReviveAllPlayers() {
    for (ZibuCombatUnit& unit : Players) {
        // Living players keep their HP, gauge and buffs; only the fallen start over, with full HP
        // and an empty gauge.
        if (!unit.IsValid || unit.IsAlive()) continue;
        unit.CurrHp = unit.MaxHp();
        unit.SkillGauge = 0;
        unit.BuffAttached.clear();
    }
}

int32_t ZibuCombatManager::GetVipPlayerMstId() const {
    const ZibuCombatUnit* best = nullptr;
    // Because of >=, a tie goes to the later slot: if slots 1 and 3 both did 500 damage, slot 3
    // wins. It also means that somebody is found when no one did any damage.
    for (const ZibuCombatUnit& unit : Players)
        if (unit.IsOk() && (!best || unit.AccumulateDamage >= best->AccumulateDamage)) best = &unit;
    return best ? best->MasterId : 0;
}

// --- Buffs that hinder a fighter -------------------------------------------------------------------------

bool ZibuCombatManager::AnyBuffsOf(std::initializer_list<BuffType> types, const ZibuCombatUnit& unit) {
    // A unit that isn't fit to fight counts as not hindered, whatever buffs it still carries.
    return unit.IsOk() &&
           std::ranges::any_of(types, [&](BuffType type) { return unit.BuffAttached.HasLive(type); });
}
bool ZibuCombatManager::IsSleepOrStun(const ZibuCombatUnit& unit) {
    return AnyBuffsOf({BuffType::Sleep, BuffType::Stun}, unit);
}
bool ZibuCombatManager::IsSkillSealed(const ZibuCombatUnit& unit) {
    return AnyBuffsOf({BuffType::Sleep, BuffType::Stun, BuffType::Silent}, unit);
}
bool ZibuCombatManager::IsTaunted(const ZibuCombatUnit& unit) {
    return unit.BuffAttached.HasLive(BuffType::Taunt);
}

float ZibuCombatManager::GetOffenseBuffResistence(const ZibuCombatUnit& unit) {
    float sum = 0;
    if (unit.IsOk())
        for (const ZibuBuff& buff : unit.BuffAttached)
            if (buff.Type == BuffType::Resistence) sum += buff.Percentage;
    // Several buffs add up, but to no more than full resistance: 0.6 and 0.7 give 1, not 1.3.
    return std::min(sum, 1.f);
}

// --- Bosses ----------------------------------------------------------------------------------------------

float ZibuCombatManager::UpdateBossState(int32_t index, BossActionState bossActionState,
                                         const BossDamage& hit) {
    // The copied shared_ptr keeps the boss alive during the call, even if its reaction replaces
    // the boss in that slot. Without a boss the damage comes back unchanged, so callers needn't
    // ask beforehand whether the enemy is one.
    const std::shared_ptr<BossTemplate> boss = IsEnemyOk(index) ? Enemies[index].Boss : nullptr;
    if (!boss) return hit.damage;
    float wait = 0;  // not used: an attack doesn't wait for the boss
    switch (bossActionState) {
        case BossActionState::BEFORE_RECEIVE_DAMAGE:
            return boss->BeforeReceiveDamage(hit.attribute, hit.damage, hit.isSkill, hit.combo, wait);
        case BossActionState::BEFORE_GIVE_DAMAGE:
            return boss->BeforeGiveDdamage(hit.isSkill, hit.damage, wait);
        default:
            return hit.damage;
    }
}

void ZibuCombatManager::UpdateBossState(int32_t index, BossActionState bossActionState, float& waitTime) {
    // Set first, so that the caller gets 0 and no stale value when there is no boss or the state
    // isn't handled here.
    waitTime = 0;
    const std::shared_ptr<BossTemplate> boss = IsEnemyOk(index) ? Enemies[index].Boss : nullptr;
    if (!boss) return;
    if (bossActionState == BossActionState::AFTER_RECEIVE_DAMAGE) boss->OnAfterReceiveDamage(waitTime);
    if (bossActionState == BossActionState::AFTER_ATTACK) boss->OnAfterAttack(Enemies[index], waitTime);
    waitTime = std::max(waitTime, 0.f);
}

void ZibuCombatManager::UpdateBossState(BossActionState bossActionState, float& waitTime) {
    waitTime = 0;
    for (const ZibuCombatUnit& unit : Enemies) {
        const std::shared_ptr<BossTemplate> boss = unit.IsOk() ? unit.Boss : nullptr;
        if (!boss) continue;
        float wait = 0;
        if (bossActionState == BossActionState::TURN_FIN) boss->OnTurnFin(wait);
        if (bossActionState == BossActionState::PLAYER_FIN_ATTACK) boss->OnPlayerFinAttack(wait);
        if (bossActionState == BossActionState::ENEMY_DEAD) boss->OnEnemyDead(wait);
        // The bosses react side by side, so the longest wait counts, not the sum: 1.5, 0.5 and -1
        // give 1.5. Starting from 0 also drops negative waits.
        waitTime = std::max(waitTime, wait);
    }
}

}  // namespace game
