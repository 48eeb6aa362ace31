#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

#include "engine/objects/Routine.h"
#include "framework/shared/ZibuAttribute.h"
#include "game/battle/BossFeature.h"

namespace game {

class BattleScreen;
class BossConditionAction;
class ZibuCombatManager;
struct NormalQuestMonsterMst;
struct NormalQuestMst;
struct ZibuCombatUnit;

// What distinguishes a boss from other enemies: once a condition has come true, the boss hits harder, changes
// its place or its figure, or casts a skill. Each pair of a condition and a feature is a setting, and all
// settings are checked at every BossActionState. This class also shows how the boss enters, plays the stories
// around the boss, and shows the change of its mode.
//
// `wait` is set to the seconds that the battle has to wait for the boss's animation.
class BossTemplate {
public:
    // For a quest's boss, and for a dungeon's, which has no settings and no stories.
    BossTemplate(const NormalQuestMst& quest, const NormalQuestMonsterMst& monster, int32_t slot,
                 ZibuCombatManager& combat);
    BossTemplate(int32_t slot, ZibuCombatManager& combat);
    virtual ~BossTemplate();

    // To be called once, when the whole wave has been loaded.
    void Initialize();

    static constexpr int32_t Unlimited = -1;
    // A feature that is added at a moment of the battle acts from the next moment on.
    void AddBossFeature(std::unique_ptr<BossConditionAction> condition, std::unique_ptr<IBossFeature> feature,
                        int32_t maxUseNum = Unlimited);
    void RemoveBossFeature(BossFeatureType type);

    // --- The moments of the battle ---
    BossActionState BossAction() const { return bossAction_; }  // the last one
    // Returns the damage as the boss changes it. `combo` is the number of the erase in its turn; below 0 for
    // skills and in fever.
    float BeforeReceiveDamage(ZibuAttribute attribute, float damage, bool isSkill, int32_t combo,
                              float& wait);
    float BeforeGiveDdamage(bool isSkill, float damage, float& wait);
    void OnTurnFin(float& wait) { wait = InvokBossFeature(BossActionState::TURN_FIN); }
    void OnPlayerFinAttack(float& wait) { wait = InvokBossFeature(BossActionState::PLAYER_FIN_ATTACK); }
    void OnAfterAttack(const ZibuCombatUnit& attacker, float& wait);
    void OnAfterReceiveDamage(float& wait);
    void OnEnemyDead(float& wait);

    // --- How the boss enters and leaves: BossEntry.cpp ---
    using Action = std::function<void()>;
    virtual void Enter();
    // With isPlayStory, the quest's story about the boss plays first. Then `done` is called, and the boss
    // does what its row in the monsters' table says for its arrival.
    void OnEnterAnimeComplete(bool isPlayStory, Action done);
    bool IsPlayStoryOnExit() const;
    void OnExit(Action done);
    bool storyIsPlaying = false;
    // The boss whose last story has to play when that enemy falls: no other enemy stands, and the player
    // hasn't seen the story yet.
    static std::shared_ptr<BossTemplate> DueToExit(const ZibuCombatManager& combat, int32_t killed);

    // --- Called by features ---
    BattleScreen* Screen() const;  // none when the scene has no screen
    void StartRoutine(std::function<engine::Routine()> routine);
    // Uses the skill in the next frame, since another skill or attack may be running now.
    void UseSkillSoon(int32_t skillId);

private:
    struct BossFeatureSetting {
        std::unique_ptr<BossConditionAction> Condition;
        std::shared_ptr<IBossFeature> Feature;
        int32_t MaxUseNum = Unlimited;
        int32_t TotalUseNum = 0;

        bool IsCanInvokeAt(BossActionState state);
    };
    enum class ModeChangeState { NORMAL, NEED_CHANGE, CHANGED };

    void AddSettings(const NormalQuestMonsterMst& monster);
    std::unique_ptr<BossConditionAction> createBossCoditionAction(int32_t kind, int32_t parameter) const;
    float InvokBossFeature(BossActionState state, BossFeatureDamageData& value);
    float InvokBossFeature(BossActionState state);

    void onActionChange1Occured();
    void onChangeMode(float& wait);
    void playStory(int32_t storyId, Action done);
    ZibuCombatUnit& Unit() const;

    const int32_t _id;
    const NormalQuestMst* questMst = nullptr;
    ZibuCombatManager& combatManager;
    std::deque<BossFeatureSetting> featureSettingList;
    BossActionState bossAction_ = BossActionState::NONE;
    ModeChangeState isChangeMode = ModeChangeState::NORMAL;
    int32_t appearAction = 0, appearSkill = 0;
};

// The class of all bosses so far.
class Boss00000 : public BossTemplate {
public:
    using BossTemplate::BossTemplate;
    void Enter() override;
};

}  // namespace game
