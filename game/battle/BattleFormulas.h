#pragma once

#include <cstdint>

#include "framework/ZibuAttribute.h"

namespace game {

// The sums of the battle. Their constants are the master data's, read at each use.
struct BattleFormulas {
    // Of pieces. Where several attack together, each brings his own level into the sum: AttackOf.
    static float CalculateDamage(float atk, int32_t atkLv, float def, int32_t defLv);
    static float CalculateDamage(float normal, float def, int32_t defLv);
    static float AttackOf(float atk, int32_t atkLv);
    static float CalculateEnemyDamage(float atk, int32_t atkLv, float def, int32_t defLv);
    // Of skills: a strength that depends on the levels, and a fixed one.
    static float CalculateSkillDamage(float skillAtk1, float skillAtk2, int32_t atkLv, float def,
                                      int32_t defLv);
    static float CalculateHeal(float heal1, float heal2, float healPercent);
    // What a confused fighter does to itself.
    static float CalculateChaosDamage(float rate, float atk, float def, int32_t level);
    static float CalculateCounterDamage(float atk, int32_t atkLvl, float def, int32_t defLvl, float rate);

    // By how much one element strengthens or weakens an attack on another. Fire beats wood, wood water and
    // water fire; light and dark beat each other, and each is weak against itself.
    static float GetAttributeModifier(ZibuAttribute attacker, ZibuAttribute defender);
    // The same as screens tell it: 1 strong, -1 weak, else 0.
    static int32_t GetHitAttribute(float modifier) {
        return modifier > 1.01f ? 1 : modifier < 0.99f ? -1 : 0;
    }

    // Drawn anew at each call, where chance has a say.
    static bool CalculateHit(float atkHit, float defDodge);
    static bool CalculateCritical(float critical);

    // Marks that stand where a damage would.
    static constexpr float HeroMissDamage = -10001;  // nobody was there to attack
    static constexpr float InvincibleDamage = -5001;
    static bool IsHeroMiss(float value);
    static bool IsInvincible(float value);
};

}  // namespace game
