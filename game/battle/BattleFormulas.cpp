/*
 * Computes damage, healing, attribute factors and chances in battle from plain numbers and the
 * constants of GameRules. The damage formulas share one pattern: attack times the attacker's level
 * term, divided by a resistance made of the target's defence and level. No state is kept here, but
 * hits and criticals can draw random numbers, so the same input may give different answers.
 */
#include "game/battle/BattleFormulas.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"

namespace game {
namespace {

// The attacker's level and the target's resistance, as the damage formulas use them.
float LevelTerm(int32_t level) {
    const PlayerSystemConst& rules = GameRules();
    return rules.BattleDmgConst1 * static_cast<float>(level) + rules.BattleDmgConst2;
}
float Resistance(float def, int32_t level) {
    const PlayerSystemConst& rules = GameRules();
    return rules.BattleDmgConst1 * static_cast<float>(level) + def + rules.BattleDmgConst2;
}

}  // namespace

float BattleFormulas::CalculateDamage(float atk, int32_t atkLv, float def, int32_t defLv) {
    return CalculateDamage(AttackOf(atk, atkLv), def, defLv);
}

// normal is a result of AttackOf, with the level already in it. Of the damage formulas, only this
// one and the overload that calls it divide by BattleDmgConst3.
float BattleFormulas::CalculateDamage(float normal, float def, int32_t defLv) {
    return normal / (Resistance(def, defLv) * GameRules().BattleDmgConst3);
}

float BattleFormulas::AttackOf(float atk, int32_t atkLv) { return LevelTerm(atkLv) * atk; }

float BattleFormulas::CalculateEnemyDamage(float atk, int32_t atkLv, float def, int32_t defLv) {
    return AttackOf(atk, atkLv) / Resistance(def, defLv);
}

// skillAtk2 is added after the division, so the target's resistance doesn't reduce it.
float BattleFormulas::CalculateSkillDamage(float skillAtk1, float skillAtk2, int32_t atkLv, float def,
                                           int32_t defLv) {
    return LevelTerm(atkLv) * skillAtk1 / Resistance(def, defLv) + skillAtk2;
}

// healPercent is a fraction: 100 and 50 with 0.2 heal 150 * 1.2 = 180.
float BattleFormulas::CalculateHeal(float heal1, float heal2, float healPercent) {
    return (heal1 + heal2) * (healPercent + 1);
}

float BattleFormulas::CalculateChaosDamage(float rate, float atk, float def, int32_t level) {
    return rate * atk * LevelTerm(level) / Resistance(def, level);
}

float BattleFormulas::CalculateCounterDamage(float atk, int32_t atkLvl, float def, int32_t defLvl,
                                             float rate) {
    return atk * rate * LevelTerm(atkLvl) / Resistance(def, defLvl);
}

float BattleFormulas::GetAttributeModifier(ZibuAttribute attacker, ZibuAttribute defender) {
    using enum ZibuAttribute;
    const auto is = [&](ZibuAttribute first, ZibuAttribute second) {
        return attacker == first && defender == second;
    };
    if (is(Fire, Wood) || is(Water, Fire) || is(Wood, Water) || is(Light, Dark) || is(Dark, Light))
        return GameRules().BattleAttrPositive;
    if (is(Wood, Fire) || is(Fire, Water) || is(Water, Wood) || is(Light, Light) || is(Dark, Dark))
        return GameRules().BattleAttrNegative;
    // Also for Fire, Water and Wood against themselves, and between one of these and Light or
    // Dark.
    return 1;
}

// An attacker whose hit value is 0 misses, even when the target's dodge value is 0, too.
bool BattleFormulas::CalculateHit(float atkHit, float defDodge) {
    // A hit value of 0.9 against a dodge of 1.2 hits with a chance of 0.75; from 1.2 on it is
    // sure, and no number is drawn.
    const bool isSure = atkHit > 0 && atkHit >= defDodge;
    return isSure || CommonFunc::RandomFloat(0, 1) <= atkHit / defDodge;
}

bool BattleFormulas::CalculateCritical(float critical) {
    // Just the part above 1 counts: 1.25 gives a chance of about a quarter.
    return critical > 1 && CommonFunc::RandomFloat(0, 1) < critical - 1;
}

bool BattleFormulas::IsHeroMiss(float value) { return value < Constants::DMG_HERO_MISS; }

// Both tests are strict, so a value of exactly DMG_HERO_MISS is neither a miss nor invincible.
bool BattleFormulas::IsInvincible(float value) {
    return value > Constants::DMG_HERO_MISS && value < Constants::DMG_INVINCIBLE;
}

}  // namespace game
