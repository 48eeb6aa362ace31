#pragma once

#include <array>
#include <functional>

#include "game/battle/CombatResults.h"
#include "game/battlescreen/DamageShow.h"
#include "game/battlescreen/EnemyShow.h"

namespace game {

// The enemies' turn: all strike at once, blow by blow, and take what comes back.
class AttackShow {
public:
    using Action = std::function<void()>;
    using Attacks = std::array<EnemyAttackInfo, BattleStage::Slots>;

    AttackShow(BattleStage& stage, DamageShow& damage, EnemyShow& enemies)
        : stage_(stage), damage_(damage), enemies_(enemies) {}

    // The records are read until `onComplete`.
    void SyncEnemyAttackResult(const Attacks& attacks, Action onComplete);
    // What a member gets back for its own attack. Nothing when it isn't valid.
    void SyncEnemyCounterAttack(const EnemyAttackResult& result);

private:
    engine::Routine Show(const Attacks* attacks, Action onComplete);
    engine::Sequence Strikes(const EnemyAttackInfo& attack);
    void AfterHit(const EnemyAttackResult& hit);

    BattleStage& stage_;
    DamageShow& damage_;
    EnemyShow& enemies_;
    std::array<float, BattleStage::Slots> leftHp_{};  // by member, after what was seen of this turn
};

}  // namespace game
