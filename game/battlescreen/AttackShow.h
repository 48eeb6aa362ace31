#pragma once

#include <array>
#include <functional>

#include "game/battle/CombatResults.h"
#include "game/battlescreen/DamageShow.h"
#include "game/battlescreen/EnemyShow.h"

namespace game {

// Shows the enemies' turn: all attack at the same time, hit by hit, then the counter-attacks hit them.
class AttackShow {
public:
    using Action = std::function<void()>;
    using Attacks = std::array<EnemyAttackInfo, BattleStage::Slots>;

    AttackShow(BattleStage& stage, DamageShow& damage, EnemyShow& enemies)
        : stage_(stage), damage_(damage), enemies_(enemies) {}

    // `attacks` must not change before `onComplete` is called.
    void SyncEnemyAttackResult(const Attacks& attacks, Action onComplete);
    // Shows how an enemy hits back after a member's attack. Does nothing when the result isn't valid.
    void SyncEnemyCounterAttack(const EnemyAttackResult& result);

private:
    engine::Routine Show(const Attacks* attacks, Action onComplete);
    engine::Sequence AnimateAttack(const EnemyAttackInfo& attack);
    void AfterHit(const EnemyAttackResult& hit);

    BattleStage& stage_;
    DamageShow& damage_;
    EnemyShow& enemies_;
    std::array<float, BattleStage::Slots> leftHp_{};  // by member, after the hits shown in this turn
};

}  // namespace game
