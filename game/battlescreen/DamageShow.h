#pragma once

#include <functional>

#include "game/battle/BattleScreen.h"
#include "game/battle/SkillResults.h"
#include "game/battlescreen/BattleStage.h"

namespace game {

// Shows a change of health or energy on one fighter: the hit, the number, the bars. A tween that is returned
// starts in the next frame, unless the caller adds it to a sequence before.
class DamageShow {
public:
    using Action = std::function<void()>;

    explicit DamageShow(BattleStage& stage) : stage_(stage) {}

    // --- Enemies ---
    void ShowPieceDamage(const BattleScreen::EnemyHit& hit);
    engine::Sequence EnemyHpChange(const UnitSkillDamage& unit, bool isSkill);
    engine::Tween EnemyMpChange(const UnitSkillDamage& unit);
    void SyncEnemySkillGauge(int index, float percent);

    // --- Members ---
    struct PlayerHit {
        int PlayerId = 0;
        int EnemyId = -1;           // the attacker; -1: nobody
        bool IsShowSplash = false;  // with an effect on the card
        int32_t HitAttr = 0;
        int32_t Damage = 0;
        bool IsMiss = false, IsCritical = false;
    };
    // Shrinks the card for a moment and shows the damage. For a miss, or when the member is invincible, only
    // that word appears. `onComplete` is called at the end.
    void PlayerOnHitEffect(const PlayerHit& hit, Action onComplete);
    void PlayerOnKillEffect(int index);
    // Plays the sound of a hit, and the member's voice when the hit takes him to half of his health.
    void PostPlayerHurt(int index, float before, float after);

    // `simple`: the bars change at once.
    engine::Sequence PlayerHpChange(const UnitSkillDamage& unit, Action onHeal, bool simple);
    engine::Tween PlayerMpChange(const UnitSkillDamage& unit);
    void SyncSkillGauge(int index, float percent, ZibuAttribute attr, bool isMax);
    void SyncPlayerRevived();

    void SyncAllHp();  // shows the present HP of both sides

    // --- The effects of an enemy's attack. They return the seconds until the effect's high point. ---
    float syncEnemyAttackBeginVFX(const EnemyAttackEffect& effect, int playerIndex, int enemyIndex);
    float syncEnemyAttackEndVFX(const EnemyAttackEffect& effect, int playerIndex);

private:
    BattleStage& stage_;
};

}  // namespace game
