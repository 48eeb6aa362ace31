#pragma once

#include <cstdint>
#include <vector>

#include "game/battle/ZibuCombatManager.h"

// The conditions under which a boss acts. Some of them compare the battle with its state at their last call,
// so every call of IsAccomplished has an effect.
namespace game {

enum class BossConditionActionType {
    None = 0,
    HP = 1,
    ENEMY_DEAD = 2,
    ONLY_BOSS_ALIVE = 3,
    HP_AND_ONLY_BOSS_ALIVE = 4,
    TURN_NUM = 5,
    TURN_LOOP = 6,
    ONLY_NUM_UNIT_ALIVE = 7,
    AFTER_ATTACK = 8,
    ALL_PASS = 9,
    BE_ATTACKED = 10,
};

class BossConditionAction {
public:
    BossConditionAction(const ZibuCombatManager& combat, const ZibuCombatUnit& boss)
        : combatManager(combat), unit(boss) {}
    virtual ~BossConditionAction() = default;

    virtual void Initialize() {}  // called when the wave has been loaded
    virtual bool IsAccomplished() = 0;
    virtual BossConditionActionType GetConditionType() const = 0;

protected:
    int32_t LivingEnemies() const { return combatManager.EnemyStillAlive(); }

    const ZibuCombatManager& combatManager;
    const ZibuCombatUnit& unit;
};

// The boss's HP have fallen to this part of the maximum. Stays true after a heal.
class BossConditionAcionHP : public BossConditionAction {
public:
    BossConditionAcionHP(const ZibuCombatManager& combat, const ZibuCombatUnit& boss, float ratio = 0.5f)
        : BossConditionAction(combat, boss), hpRatio(ratio) {}
    bool IsAccomplished() override { return isReached = isReached || unit.CurrHp <= unit.MaxHp() * hpRatio; }
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::HP; }

protected:
    bool isReached = false;

private:
    float hpRatio;
};

// Like BossConditionAcionHP, but only in a wave that consists of bosses alone.
class BossConditionActionHpAndBossOnly : public BossConditionAcionHP {
public:
    using BossConditionAcionHP::BossConditionAcionHP;
    bool IsAccomplished() override;
    BossConditionActionType GetConditionType() const override {
        return BossConditionActionType::HP_AND_ONLY_BOSS_ALIVE;
    }
};

// Fewer enemies are alive than when this was last true.
class BossConditionActionEnemyDead : public BossConditionAction {
public:
    using BossConditionAction::BossConditionAction;
    void Initialize() override { enemyAliveNum = LivingEnemies(); }
    bool IsAccomplished() override;
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::ENEMY_DEAD; }

private:
    int32_t enemyAliveNum = 0;
};

class BossConditionActionBossOnly : public BossConditionAction {
public:
    using BossConditionAction::BossConditionAction;
    bool IsAccomplished() override;
    BossConditionActionType GetConditionType() const override {
        return BossConditionActionType::ONLY_BOSS_ALIVE;
    }
};

// In every turnNum-th turn.
class BossConditionActionTurnNum : public BossConditionAction {
public:
    BossConditionActionTurnNum(const ZibuCombatManager& combat, const ZibuCombatUnit& boss, int32_t turns = 3)
        : BossConditionAction(combat, boss), turnNum(turns) {}
    bool IsAccomplished() override { return turnNum != 0 && combatManager.Turn % turnNum == 0; }
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::TURN_NUM; }

private:
    int32_t turnNum;
};

// After turnData[0] turns, then after turnData[1] more, and so on; then from the beginning again.
class BossCondiionActionTurnLoopNum : public BossConditionAction {
public:
    BossCondiionActionTurnLoopNum(const ZibuCombatManager& combat, const ZibuCombatUnit& boss,
                                  std::vector<int32_t> turns)
        : BossConditionAction(combat, boss), turnData(std::move(turns)), prevTurn(combat.Turn) {}
    bool IsAccomplished() override;
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::TURN_LOOP; }

private:
    std::vector<int32_t> turnData;
    size_t turnIndex = 0;
    int32_t prevTurn;
};

// The boss is alive, and exactly unitNum enemies are left, the boss included.
class BossConditionActionNumUnitAlive : public BossConditionAction {
public:
    BossConditionActionNumUnitAlive(const ZibuCombatManager& combat, const ZibuCombatUnit& boss,
                                    int32_t units = 1)
        : BossConditionAction(combat, boss), unitNum(units) {}
    bool IsAccomplished() override { return unit.IsOk() && LivingEnemies() == unitNum; }
    BossConditionActionType GetConditionType() const override {
        return BossConditionActionType::ONLY_NUM_UNIT_ALIVE;
    }

private:
    int32_t unitNum;
};

// At the moment BossActionState::AFTER_ATTACK.
class BossConditionActionAfterAttack : public BossConditionAction {
public:
    using BossConditionAction::BossConditionAction;
    bool IsAccomplished() override;
    BossConditionActionType GetConditionType() const override {
        return BossConditionActionType::AFTER_ATTACK;
    }
};

class BossConditionActionAllPass : public BossConditionAction {
public:
    using BossConditionAction::BossConditionAction;
    bool IsAccomplished() override { return true; }
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::ALL_PASS; }
};

// The boss has lost health since the last call.
class BossConditionActionBeAttacked : public BossConditionAction {
public:
    using BossConditionAction::BossConditionAction;
    void Initialize() override { currentHp = unit.CurrHp; }
    bool IsAccomplished() override {
        const float before = std::exchange(currentHp, unit.CurrHp);
        return currentHp < before;
    }
    BossConditionActionType GetConditionType() const override { return BossConditionActionType::BE_ATTACKED; }

private:
    float currentHp = 0;
};

}  // namespace game
