#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "game/battle/CombatResults.h"
#include "game/battle/SkillResults.h"
#include "game/battlescreen/DamageShow.h"
#include "game/battlescreen/EnemyShow.h"

namespace game {

// Shows skills, battle items and buffs: the cut-in, the effects, and the changes on the fighters.
// BattleScreen.h documents the functions of the same names.
class SkillShow {
public:
    using Action = std::function<void()>;
    using Vec2 = engine::Vec2;

    SkillShow(BattleStage& stage, DamageShow& damage, EnemyShow& enemies)
        : stage_(stage), damage_(damage), enemies_(enemies) {}

    void SyncSkillCutin(int userId, Action onComplete);
    void SyncSkillBeginVfx(const SkillResult& result, int userId, SkillUserType userType, Action onComplete);
    void SyncSkillEndVfx(const SkillResult& result, bool useByPlayer, Action onComplete);
    void SyncSkillResult(const SkillResult& result, Action onComplete, bool checkCounter);

    void SyncItemEndVfx(const SkillResult& result, Action onComplete);
    void SyncItemResult(const SkillResult& result, Action onComplete);

    void SyncBuffAddEffect();  // plays the effects of newly attached buffs
    void SyncBuffResult(const BuffUpdateResult& result, Action onComplete);
    void SyncFeverAttackResult(const std::array<FeverAttackResult, BattleStage::Slots>& results,
                               Action onComplete);

private:
    using Flags = EnemyShow::Flags;

    Vec2 MiddleOf(bool isPlayers) const;  // of the members, or of the enemies
    // The first effect that begins takes over the callback, and leaves `onComplete` empty.
    void BeginOnPlayers(const std::string& effect, const SkillResult& result, Action& onComplete);
    void BeginOnEnemies(const std::string& effect, const SkillResult& result, Action& onComplete);
    EffectSetting* BeginAt(const std::string& effect, Vec2 center, Vec2 bottom, Action& onComplete);

    void AppendBoard(engine::Sequence& steps, const SkillResult& result);
    bool AppendEnemies(engine::Sequence& steps, const SkillResult& result);
    bool AppendCounters(engine::Sequence& steps, const SkillResult& result);
    Action PlayRecovery(int member);
    bool ShowNewBuffs(ZibuCombatUnit& unit, Vec2 center, Vec2 bottom);
    // Bosses, and an enemy whose fall starts a boss's last story, fall last and one after another.
    bool FallsLast(int enemy) const;
    void EndWith(engine::Sequence steps, std::vector<int> last, Action onComplete);

    BattleStage& stage_;
    DamageShow& damage_;
    EnemyShow& enemies_;
};

}  // namespace game
