#pragma once

#include <cstdint>

#include "framework/shared/ZibuAttribute.h"

namespace game {

// The calculations of the battle. Their constants are read from the master data at each call.
struct BattleFormulas {
    // The damage of a piece. When several heroes attack together, `normal` is the sum of their AttackOf.
    static float CalculateDamage(float atk, int32_t atkLv, float def, int32_t defLv);
    static float CalculateDamage(float normal, float def, int32_t defLv);
    static float AttackOf(float atk, int32_t atkLv);
    static float CalculateEnemyDamage(float atk, int32_t atkLv, float def, int32_t defLv);
    // The damage of skills: skillAtk1 depends on the levels, skillAtk2 is added as it is.
    static float CalculateSkillDamage(float skillAtk1, float skillAtk2, int32_t atkLv, float def,
                                      int32_t defLv);
    static float CalculateHeal(float heal1, float heal2, float healPercent);
    // What a confused fighter does to itself.
    static float CalculateChaosDamage(float rate, float atk, float def, int32_t level);
    static float CalculateCounterDamage(float atk, int32_t atkLvl, float def, int32_t defLvl, float rate);

    // By how much one element strengthens or weakens an attack on another. Fire beats wood, wood water and
    // water fire; light and dark beat each other, and each is weak against itself.
    static float GetAttributeModifier(ZibuAttribute attacker, ZibuAttribute defender);
    // Converts such a factor for the screen: 1 strong, -1 weak, else 0.
    static int32_t GetHitAttribute(float modifier) {
        return modifier > 1.01f ? 1 : modifier < 0.99f ? -1 : 0;
    }

    // At random: each call draws anew.
    static bool CalculateHit(float atkHit, float defDodge);
    static bool CalculateCritical(float critical);

    // Special values in place of a damage.
    static constexpr float HeroMissDamage = -10001;  // no member has the piece's element
    static constexpr float InvincibleDamage = -5001;
    static bool IsHeroMiss(float value);
    static bool IsInvincible(float value);
};

}  // namespace game
