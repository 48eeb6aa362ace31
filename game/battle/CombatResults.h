#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "framework/shared/Constants.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"
#include "game/battle/SkillResults.h"
#include "game/battle/SlotList.h"

// The results of attacks, for the screen to show. `Remain` is the HP that are left as a part of the maximum,
// 0 to 1. A damage may be a special value: see BattleFormulas::IsHeroMiss and IsInvincible.
namespace game {

enum class GameClear { None = 0, Win = 1, Lose = 2 };

// How an attack's element stands against its target's.
enum HitAttribute : int32_t { HitWeak = -1, HitPlain = 0, HitStrong = 1 };

// A hit on one of the player's characters.
struct EnemyAttackResult {
    bool IsValid = false;  // false: there was no hit
    int32_t PlayerId = 0;
    int32_t AttackNum = 0;  // which of the enemy's attacks in this round, from 0 on
    float Damage = 0;
    float Remain = 0;
    float CurrHp = 0;
    bool Killed = false;
    bool IsCritical = false;
    bool IsMiss = false;
    int32_t HitAttr = HitPlain;
};

// The damage that an attacking enemy took in return (counter or reflect).
struct CounterEnemyInfo {
    bool IsValid = false;
    int32_t EnemyId = 0;
    float Damage = 0;
    float CurrHp = 0;
    float Remain = 0;
    bool Killed = false;
    ZibuAttribute Attribute = ZibuAttribute::None;  // of the character who struck back
};

// The attacks of one enemy in this round. The combat manager keeps one for each slot, and overwrites it at
// the enemies' next attack.
struct EnemyAttackInfo {
    bool IsValid = false;  // it has attacked somebody
    int32_t EnemyId = 0;
    ZibuAttribute Attribute = ZibuAttribute::None;
    int32_t AttackNum = 1;                  // how many attacks
    std::vector<EnemyAttackResult> Result;  // the valid ones first, in the order in which they happened
    std::array<CounterEnemyInfo, Constants::MAX_CHARA_IN_PUZZLE> CounterAttack;  // by the character's slot
};

// What the team's attack after the fever did to an enemy. The combat manager keeps one for each slot.
struct FeverAttackResult {
    bool IsValid = false;  // the enemy stood when the attack began
    int32_t EnemyId = 0;
    float Remain = 0;
    bool Killed = false;
};

// The attack of one erased piece. It has up to two targets, the entries 0 and 1; where a target shares its
// HP, its entry lists all who lost some, the target first.
struct PieceAttackInfo {
    static constexpr size_t Targets = Constants::MAX_ONE_ATTACK;

    // Filled in by the caller of CalculatePieceDamage, which itself reads only TargetIds.
    ZibuAttribute Attribute = ZibuAttribute::None;
    PieceSpecial SpecialAttr = PieceSpecial::Single;   // only in fever
    int32_t Index = 0;                                 // the piece's cell; in fever a column, then an enemy
    std::array<SlotList<int32_t>, Targets> TargetIds;  // enemies; -1 for nobody
    bool IsTwoTarget = false;                          // each then takes half
    bool IsHit = false;                                // there is an enemy to fly to
    bool IsLastColumn = false;                         // the lowest erased piece of its column
    engine::Vec2 FlyPos;
    float FlyTime = 0;  // in seconds

    // Filled by ZibuCombatManager::CalculatePieceDamage, for the target at the same place.
    std::array<SlotList<float>, Targets> Damage;
    std::array<SlotList<float>, Targets> Remain;
    std::array<SlotList<bool>, Targets> Killed;
    std::array<bool, Targets> LastHit{};  // this attack has killed the target
    std::array<bool, Targets> IsCritical{};
    std::array<bool, Targets> IsMiss{};
    std::array<int32_t, Targets> HitAttr{};
    bool IsBoss = false;                                                          // the last target is a boss
    std::array<EnemyAttackResult, Constants::MAX_CHARA_IN_PUZZLE> CounterAttack;  // on the attackers, by slot

    void Reset() { *this = {}; }
};

}  // namespace game
