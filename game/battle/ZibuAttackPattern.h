#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/shared/ZibuAttribute.h"
#include "game/battle/ZibuAttackTargetFactory.h"

namespace game {

class ZibuCombatManager;
struct NormalQuestMonsterMst;

// The attacks that an enemy makes in one turn.
struct EnemyAttacks {
    std::vector<SlotList<int32_t>> Targets;  // the slots that each of them hits
    ZibuAttribute Attribute = ZibuAttribute::None;
    int32_t SkillId = -1;  // the skill buff that comes with every hit; below 0: none
};

// How an enemy attacks: how often, whom, with which element, and what comes with a hit.
class ZibuAttackPattern {
public:
    // An enemy without a row among the quests' monsters strikes once, at random, with its own element. The
    // unit is a slot of the manager's.
    ZibuAttackPattern(const ZibuCombatUnit& unit, ZibuCombatManager& combatManager,
                      const NormalQuestMonsterMst* monsterMst = nullptr);
    virtual ~ZibuAttackPattern() = default;

    // Animations in place of "idle", "attack" and "damage". Empty: the usual ones.
    std::string OverrideIdleAnim, OverrideAttackAnim, OverrideDamageAnim;

    int32_t AttackID() const { return attackID; }
    void SetAttackID(int32_t id);
    void SetAttackTargetType(ZibuAttackTargetType type);  // an unknown one counts as RANDOM
    void SetAttackNum(int32_t num) { minAttackNum = maxAttackNum = num; }
    void SetMinAttackNum(int32_t num) { minAttackNum = num; }
    void SetMaxAttackNum(int32_t num) { maxAttackNum = num; }

    // Draws the attacks of this turn on some of `fromUnits`. All attacks hit the same targets.
    virtual void GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks);

protected:
    // Fills in everything but the targets, which become an empty list for each attack.
    void BeginAttacks(EnemyAttacks& attacks) const;
    SlotList<int32_t> DrawTargets(const TargetUnits& fromUnits) const;

    const ZibuCombatUnit& unit;
    ZibuCombatManager& combatManager;

private:
    const NormalQuestMonsterMst* monsterMst;
    int32_t attackID = -1;
    ZibuAttackTargetType attackTargetType = ZibuAttackTargetType::RANDOM;
    std::vector<float> attackTargetChance;
    int32_t minAttackNum = 1, maxAttackNum = 1;  // drawn at random, both included
    int32_t attackNumPerAttack = 1;              // how many targets each attack hits
    ZibuAttribute attackAttribute = ZibuAttribute::None;
    int32_t skillId = -1;
};

// Also hits the neighbours of the target. Each attack picks its own target.
class ZibuAttackPaternSideways : public ZibuAttackPattern {
public:
    // `sideNum` slots side by side: 3 are the target's and one on each side, 2 the target's and the one
    // before.
    ZibuAttackPaternSideways(int32_t sideNum, const ZibuCombatUnit& unit, ZibuCombatManager& combatManager,
                             const NormalQuestMonsterMst* monsterMst = nullptr);
    void GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks) override;

private:
    int32_t sideNum;
};

// Uses several patterns in turn, one for each turn of the battle.
class ZibuAtternTurn : public ZibuAttackPattern {
public:
    struct TurnData {
        int32_t ActionPerTurn = 0;  // 0 a plain pattern, 1 a sideways one
        int32_t Parameter = 0;      // the sideways pattern's number of slots
    };
    ZibuAtternTurn(const std::vector<TurnData>& turns, const ZibuCombatUnit& unit,
                   ZibuCombatManager& combatManager, const NormalQuestMonsterMst* monsterMst = nullptr);
    void GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks) override;

private:
    std::vector<std::unique_ptr<ZibuAttackPattern>> zibuAttackPatternList;
};

}  // namespace game
