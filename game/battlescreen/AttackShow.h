#pragma once

#include <array>
#include <functional>

#include "game/battle/CombatResults.h"
#include "game/battlescreen/DamageShow.h"
#include "game/battlescreen/EnemyShow.h"

namespace game {

// The enemies' turn: all strike at the same time, blow by blow, and take the counter-attacks.
class AttackShow {
public:
    using Action = std::function<void()>;
    using Attacks = std::array<EnemyAttackInfo, BattleStage::Slots>;

    AttackShow(BattleStage& stage, DamageShow& damage, EnemyShow& enemies)
        : stage_(stage), damage_(damage), enemies_(enemies) {}

    // The records are read until `onComplete`.
    void SyncEnemyAttackResult(const Attacks& attacks, Action onComplete);
    // Shows how an enemy hits back after a member's attack. Does nothing when the result isn't valid.
    void SyncEnemyCounterAttack(const EnemyAttackResult& result);

private:
    engine::Routine Show(const Attacks* attacks, Action onComplete);
    engine::Sequence Strikes(const EnemyAttackInfo& attack);
    void AfterHit(const EnemyAttackResult& hit);

    BattleStage& stage_;
    DamageShow& damage_;
    EnemyShow& enemies_;
    std::array<float, BattleStage::Slots> leftHp_{};  // by member, after the hits shown in this turn
};

}  // namespace game
