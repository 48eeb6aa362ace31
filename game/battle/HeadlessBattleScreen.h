#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "game/battle/BattleEffects.h"
#include "game/battle/BattleScreen.h"
#include "game/battle/ClearData.h"

namespace game {

class BattleControls;
class ZibuCombatManager;
struct UnitSkillDamage;

// A screen that shows nothing and calls all callbacks at once. Like the visible screen, it calls the
// functions of BattleControls and BossTemplate: bosses enter, react to hits, change, and have their stories;
// cells change; a tutorial's pages are tapped. Battles without a picture use it, in tests and in the
// simulator.
class HeadlessBattleScreen : public engine::Component, public BattleScreen, public BattleEffects {
public:
    using Action = std::function<void()>;

    // The player's answer when he is asked to go on for gems; by default he gives up.
    std::function<bool()> goesOn = [] { return false; };

    // The arguments with which the end of a battle was shown.
    struct End {
        bool isWin = false;
        std::optional<PuzzleClearData> clear;
        std::optional<PvpClearData> pvp;
    };
    std::vector<End> ends;
    int32_t combo = 0;    // the highest that was shown
    int32_t banners = 0;  // of waves

    void SetupCombatPlayers() override {}
    void BeginPuzzle(Action done) override { done(); }
    void PlayerShowUp(Action done) override { done(); }
    void SetupCombatEnemies() override {}
    void BeginInitialHexagonFlash() override {}
    void MoveBackgroundInit(Action done) override { done(); }
    void EnemyShowupAnimation(Action done) override;

    void ShowWaveInfo(int32_t wave, Action done, bool bossWave) override;
    void MoveBackgroundForward(int32_t currWave, int32_t nextWave, bool bossWave, Action done) override;
    void PlayExtraBackgroundAnim(Action done) override { done(); }

    void EnableUiButtons(bool) override {}
    void EnableStopAutoPlay(bool) override {}
    void EnableFeverButton(bool) override {}
    void EnableLockPanelImage(bool) override {}
    void EnableLockCharaImage(bool) override {}
    void SyncSkillLockTarget(int32_t) override {}
    void OnItemButton(int32_t, bool) override {}
    void CancelItemChoice() override {}

    void SyncAllHp() override {}
    void SyncPlayerRevived() override {}
    void SyncSkillGauge(int32_t, float, ZibuAttribute, bool) override {}
    void SyncEnemySkillGauge(int32_t, float) override {}
    void SetTapCount() override {}
    void UpdateFeverPercentage(float, Action done) override { done(); }
    void ShowCombo(int32_t shown) override { combo = std::max(combo, shown); }
    void CountCollectTreasure() override {}
    void SyncBuffAddEffect() override {}

    void ShowPieceDamage(const EnemyHit& hit) override;
    void SyncEnemyCounterAttack(const EnemyAttackResult&) override {}
    void SyncEnemyAttackResult(const std::array<EnemyAttackInfo, 5>& attacks, Action done) override;
    void BeforeShowEnemyKilled(const Flags& killed, Action done) override;
    void ShowEnemyKilled(const Flags&, Action done) override { done(); }

    void SyncSkillCutin(int32_t, ZibuAttribute, Action done) override { done(); }
    void SyncSkillBeginVfx(const SkillResult&, int32_t, SkillUserType, Action done) override { done(); }
    void SyncSkillEndVfx(const SkillResult&, bool, Action done) override { done(); }
    void SyncSkillResult(const SkillResult& result, Action done, bool checkCounter) override;
    void SyncItemEndVfx(const SkillResult&, Action done) override { done(); }
    void SyncItemResult(const SkillResult& result, Action done) override;
    void SyncItemCount() override {}
    void SyncBuffResult(const BuffUpdateResult& result, Action done) override;

    void CreateEnemyEffect(int32_t, float, Action done) override { done(); }
    void CreateEnemyEffect(std::string_view, int32_t, EffectPosition, Action done) override;
    int32_t CreateEnemyEffectLoop(std::string_view, engine::Vec2, int32_t) override { return 0; }
    void LetEffectLoopRunOut(int32_t) override {}
    void StopEffectLoop(int32_t) override {}
    void CreateEnemySandSmoke(int32_t, bool) override {}
    void PlayEnemySkill(int32_t, float) override {}
    void PlayEnemyAnim(int32_t, std::string_view, bool, float) override {}
    void EnemyFadeIn(int32_t, float) override {}
    void EnableBossRect(int32_t, bool) override {}
    void EnableBossSkeleton(int32_t, bool) override {}
    void SetDelayEnterAnimTime(int32_t, float) override {}
    void SetEnemyPosition(int32_t, engine::Vec3) override {}
    void SetEnemyPosition(int32_t enemy, int32_t formationId, int32_t place) override;
    void ChangeEnemySkeleton(int32_t enemy, int32_t monsterId) override;
    void BackgroundInvertFlash() override {}

    float GetEnemySkillTime(int32_t) const override { return 0; }
    float GetEnemyDieTime(int32_t) const override { return 0; }
    float GetEnemyEnterAnimTime(int32_t) const override { return 0; }
    float GetEnemyEnterAnimTimeByMonsterId(int32_t) const override { return 0; }
    float GetEnemyAnimDuration(std::string_view, int32_t) const override { return 0; }
    bool HasEnemySkeleton(int32_t monsterId) const override { return monsterId > 0; }
    bool IsPlayChangeAnim(int32_t) const override { return false; }

    engine::Vec2 GetEnemyDamagePosition(int32_t) const override { return {}; }
    engine::Vec2 GetInAndDefatPosition(int32_t) const override { return {}; }
    std::vector<engine::Vec2> GetAllSkillOrbPos(ZibuAttribute) const override { return {}; }
    engine::Vec2 GetDropVfxPosition() const override { return {}; }

    void PlayFeverStartEffect() override {}
    void DisableFeverEnemyBg() override {}

    void PlayCoolPopup(engine::Vec2) override {}
    void PlaySuperPopup(engine::Vec2) override {}
    void PlayWonderPopup(engine::Vec2) override {}
    void PlayStonishPopup(engine::Vec2) override {}
    void PlayAstonishPopup(engine::Vec2) override {}
    void PlayAwesomePopup(engine::Vec2) override {}
    void ShakeCamera() override {}

    void UpdateBattleTimer(float) override {}
    void SetBattleCountDown(bool, int32_t) override {}
    void ShowPvpTimewarningMinute(int32_t) override {}
    void ShowPvpTierBreak(Action done) override { done(); }
    void SetPvpFlavour(int32_t) override {}
    void SyncTitanWeakPoint(int32_t) override {}
    void SyncTitanStun(bool) override {}

    void SetTutorialChara(int32_t) override {}
    void ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) override;
    void HideTutorial() override {}
    void ShowFingerMove(const std::vector<engine::Vec2>&) override {}
    bool IsTutorialEnd() const override { return true; }

    void AskContinue(const std::string& content, const std::string& gems, Action yes, Action no) override;
    void PlayVictory(const PuzzleClearData* data) override;
    void PlayDefeat() override;
    void PlayPvpVictory(const PvpClearData& data) override;
    void PlayPvpDefeat(const PvpClearData& data) override;

    void PreloadEffectPrefab(std::string_view) override {}
    void PreloadCombatEffectPrefab() override {}
    void PreloadEraseEffect(Action done) override { done(); }
    void BeginMatchEffect(engine::Vec2, ZibuAttribute, float) override {}
    void BeginMatchEffect(engine::Vec2, ZibuAttribute, float, Action done) override;
    void BeginLinkEffect(engine::Vec2, ZibuAttribute, int32_t, float) override {}
    void BeginFeverClearEffect(engine::Vec2, ZibuAttribute, float) override {}
    void BeginBombEffect(engine::Vec2, float) override {}
    void BeginXBombEffect(engine::Vec2, float) override {}
    void BeginHyperBombEffect(engine::Vec2, float) override {}
    void BeginHyperBlastEffect(engine::Vec2, float) override {}
    void BeginBlastEffect(engine::Vec2, ZibuAttribute, int32_t, float, float, float) override {}
    EffectSetting* BeginTrailEffect(ZibuAttribute, engine::Vec2) override { return nullptr; }
    EffectSetting* BeginEffect(std::string_view, engine::Vec2, std::function<void()> onComplete,
                               float) override;
    void StopFeverFrameEffect() override {}
    void BeginPieceDeath(engine::Vec2, ZibuAttribute) override {}
    void BeginSkillChargeBeam(engine::Vec2, ZibuAttribute, engine::Vec2) override {}
    void BeginSkillBeamHit(engine::Vec2, ZibuAttribute, float) override {}
    void EnableDropSpecial(engine::Vec2, bool) override {}

private:
    void ReportHits(const std::array<UnitSkillDamage, 5>& changes, Flags& killed);
    BattleControls* Controls();
    ZibuCombatManager& Combat();

    // Set by their first use.
    BattleControls* controls_ = nullptr;
    ZibuCombatManager* combat_ = nullptr;
};

}  // namespace game
