#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/BattleScreen.h"
#include "game/battlescreen/BattleStage.h"

namespace game {

// Shows everything about enemies except hits: effects around them, their animations, changes of their figure,
// and how they fall. BattleScreen.h documents the functions of the same names.
class EnemyShow {
public:
    using Action = std::function<void()>;
    using Flags = BattleScreen::Flags;

    static constexpr float ENEMY_KILLED_TIME = 0.3f;  // seconds in which a fallen enemy fades

    explicit EnemyShow(BattleStage& stage) : stage_(stage) {}

    // --- Effects ---
    void CreateEnemyEffect(std::string_view effectName, int index, EffectPosition position,
                           Action onComplete = {});
    void CreateEnemyEffect(int index, float waitTime, Action onComplete);
    int32_t CreateEnemyEffectLoop(std::string_view effectName, engine::Vec2 offset, int index);
    void LetEffectLoopRunOut(int32_t loop);
    void StopEffectLoop(int32_t loop);
    void CreateEnemyDefeatEffect(int index, bool isBoss);
    void CreateEnemySandSmoke(int index, bool up);

    // --- Animations ---
    void ChangeEnemySkeleton(int index, int32_t newImageId);
    void PlayEnemyAttack(int index, float speed, Action onComplete = {});
    void PlayEnemySkill(int index, float speed);  // the attack when it has no animation for skills
    void PlayEnemyAnim(int index, const std::string& animName, bool isloop, float time);
    float GetEnemyAttackTime(int index) const;
    float GetEnemyDieTime(int index) const;
    float GetEnemySkillTime(int index) const;
    float GetEnemyEnterAnimTime(int index) const;
    float GetEnemyAnimDuration(std::string_view animName, int index) const;
    float GetEnemyEnterAnimTimeByMonsterId(int32_t monsterId);
    engine::Vec2 GetInAndDefatPosition(int index) const;

    // --- Enemies fall in two steps. First the display fades, and a boss's last story may play. ---
    void BeforeCreateEnemyKillAnim(int index, Action onComplete);
    void BeforeShowEnemyKilled(const Flags& killedEnemy, Action onFin);
    // Second, they fall, fade, and leave their treasure. A returned sequence starts in the next frame.
    engine::Sequence CreateEnemyKillAnimation(int index);
    engine::Sequence EnemiesKilled(const Flags& killedEnemy);  // together
    void ShowEnemyKilled(const Flags& killedEnemy, Action onComplete);
    // Both steps, as soon as `seq` is over.
    void EnemiesKilledByItr(const Flags& killedEnemy, engine::Tween seq, Action onComplete);
    // The same, falling one after another.
    void delayPlayKillAnim(std::vector<int> indices, engine::Tween waitSeq, Action onComplete);

private:
    engine::Routine KillAfter(std::vector<int> indices, engine::Tween waitFor, bool isTogether,
                              Action onComplete);

    BattleStage& stage_;
    std::map<int32_t, engine::Ref<EffectSetting>> loops_;
    int32_t lastLoop_ = 0;
    std::map<int32_t, float> enterTimes_;  // by monster
};

}  // namespace game
