#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "framework/shared/ZibuAttribute.h"
#include "game/battle/AttachedBuffs.h"
#include "game/battle/EnemyPerformData.h"

namespace game {

class BossTemplate;
class CombatHost;
class ZibuAttackPattern;

// How an enemy's normal attack looks.
struct EnemyAttackEffect {
    std::string BeginEffect;
    int32_t BeginEffectPosition = 0;   // 1: from the enemy, else from the middle of the screen
    bool BeginEffectIsFollow = false;  // it flies to its target
    std::string EndEffect;             // on the target
};

// A fighter: a character of the player, a monster, an opponent of the arena or a titan. Each slot of a side
// has one object, which is used again for the next fighter, so pointers to it are valid for the whole battle.
struct ZibuCombatUnit {
    static constexpr float FullGauge = 100;

    explicit ZibuCombatUnit(CombatHost* controller = nullptr) : _controller(controller) {}

    bool IsValid = false;  // false: the slot is empty
    bool IsPlayer = false;
    int32_t Index = 0;     // the slot on its side, 0 to 4
    std::string Name;      // a text id
    int32_t MasterId = 0;  // of the character, the monster or the titan
    ZibuAttribute Attribute = ZibuAttribute::None;
    int32_t Rarity = 0;
    int32_t CharaType = 0;
    int32_t Level = 0;

    float CurrHp = 0;  // 0 to MaxHp
    float BaseHp = 0;  // without buffs
    float Power = 0;
    float Defense = 0;
    float Critical = 0;  // the chance of a critical hit is this less 1
    float Dodge = 0;     // the chance to be hit is the attacker's Hit divided by this
    float Hit = 0;
    AttachedBuffs BuffAttached;

    float SkillGauge = 0;  // 0 to 100, at which the skill is ready
    float Mana = 0;        // how fast the gauge fills
    int32_t SkillId = 0;   // below 1: none
    int32_t Passive = 0;   // a skill that begins with the battle; below 1: none

    // --- Characters of the player ---
    bool IsSpBuff = false;       // stronger in this dungeon
    float SpBuffRate = 0;        // by how much: 0.1 is 10 %
    float AccumulateDamage = 0;  // the sum of its power over all its attacks

    // --- Enemies ---
    int32_t CurrAp = 0;  // turns until it attacks; it is ready below 1
    int32_t MaxAp = 0;
    bool IsBoss = false;
    bool IsTitan = false;
    int32_t BodySize = 0;
    int32_t AppearSkillId = 0;  // the skill that it uses when its wave comes
    int32_t NewMonsterId = 0;   // what it changes into; 0: nothing
    std::shared_ptr<BossTemplate> Boss;
    std::shared_ptr<ZibuAttackPattern> AttackPattern;
    std::optional<EnmeyPerformInfo> PerformInfo;
    std::optional<EnemyAttackEffect> AttackEffect;
    std::function<void(int32_t slot)> OnKilled;  // called after every change that leaves no HP

    bool IsAlive() const { return CurrHp > 0; }
    bool IsOk() const { return IsValid && IsAlive(); }
    bool IsSkill() const { return SkillGauge >= FullGauge; }
    bool IsReady() const { return CurrAp < 1; }
    bool IsStand() const;  // has a Stand buff, and so keeps at least 1 HP
    float MaxHp() const { return BuffAttached.Has(ZibuBuff::BuffType::MaxHp) ? BuffedHp() : BaseHp; }
    float HpRatio() const { return CurrHp / MaxHp(); }
    // The part by which buffs raise a gain of HP (hpOrMp 0) or of skill energy (1).
    float GetHealUpBuff(int32_t hpOrMp) const;

    // Damage is below 0, and wakes a sleeping fighter.
    void AddHp(float val);
    // A gain grows with the fighter's buffs. Nothing changes while a tutorial forbids skills.
    void AddGauge(float val);
    void ResetAp() { CurrAp = MaxAp; }
    // A monster of a quest forgets its buffs and everything that has changed its strength.
    void ResetToDefault();

private:
    friend class ZibuCombatManager;

    float BuffedHp() const;

    CombatHost* _controller;       // gets every change of HP by RecordDamage; may be none
    int32_t normalMonsterId_ = 0;  // its row among the quests' monsters; 0: none
};

}  // namespace game
