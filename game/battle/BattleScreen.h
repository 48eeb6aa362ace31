#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "framework/shared/ZibuAttribute.h"
#include "game/tutorial/TutorialPuzzleSetting.h"

// The interface through which a battle is shown. The battle finds this and BattleEffects.h on the root object
// of its scene; a scene without them is played by HeadlessBattleScreen.h, which shows nothing.
//
// An operation with an `Action` calls it exactly once: in a later frame or inside the call, also when there
// is nothing to show. Members and enemies are named by their slots, 0 to 4. Places are world units. The
// functions that the screen calls in the battle are in BattleControls.h.
namespace game {

enum class SkillUserType;
struct BuffUpdateResult;
struct EnemyAttackInfo;
struct EnemyAttackResult;
struct PuzzleClearData;
struct PvpClearData;
struct SkillResult;

// Where an effect plays at an enemy: where it stands, where it is hit, where it comes in and falls.
enum class EffectPosition : int32_t { POSITION = 0, HIT = 1, IN_AND_DEFEAT = 2 };

// Everything but the board: cards, enemies, gauges, banners, and what happens to them.
class BattleScreen {
public:
    using Action = std::function<void()>;
    using Flags = std::array<bool, 5>;

    virtual ~BattleScreen() = default;

    // --- The battle opens, in this order ---
    virtual void SetupCombatPlayers() = 0;       // from the combat manager's units and the battle items
    virtual void BeginPuzzle(Action done) = 0;   // the cover fades
    virtual void PlayerShowUp(Action done) = 0;  // the team's cards
    virtual void SetupCombatEnemies() = 0;       // of each wave, in place of the last one's
    virtual void BeginInitialHexagonFlash() = 0;
    virtual void MoveBackgroundInit(Action done) = 0;
    // Enters the bosses, too: BossTemplate::Enter, then OnEnterAnimeComplete.
    virtual void EnemyShowupAnimation(Action done) = 0;

    // --- Waves, counted from 0 ---
    virtual void ShowWaveInfo(int32_t wave, Action done, bool bossWave) = 0;  // below 0: "fight"
    virtual void MoveBackgroundForward(int32_t currWave, int32_t nextWave, bool bossWave, Action done) = 0;
    virtual void PlayExtraBackgroundAnim(Action done) = 0;

    // --- The player's buttons, and covers over what he can't use ---
    virtual void EnableUiButtons(bool on) = 0;
    virtual void EnableStopAutoPlay(bool on) = 0;  // the button that ends auto-play
    virtual void EnableFeverButton(bool on) = 0;   // off also empties its gauge
    virtual void EnableLockPanelImage(bool on) = 0;
    virtual void EnableLockCharaImage(bool on) = 0;
    virtual void SyncSkillLockTarget(int32_t enemy) = 0;            // -1: none
    virtual void OnItemButton(int32_t slot, bool isDuplicate) = 0;  // as if the player had pressed it
    virtual void CancelItemChoice() = 0;                            // cancels the chosen item, if any

    // --- Gauges and counters, as the units are now ---
    virtual void SyncAllHp() = 0;
    virtual void SyncPlayerRevived() = 0;
    virtual void SyncSkillGauge(int32_t member, float fill, ZibuAttribute attribute, bool isMax) = 0;
    virtual void SyncEnemySkillGauge(int32_t enemy, float fill) = 0;
    virtual void SetTapCount() = 0;  // the enemies' turns until they attack
    virtual void UpdateFeverPercentage(float fill, Action done) = 0;
    virtual void ShowCombo(int32_t combo) = 0;  // from 2 on; -1 hides it
    virtual void CountCollectTreasure() = 0;
    virtual void SyncBuffAddEffect() = 0;  // what has been attached since the last call

    // --- Hits ---
    struct EnemyHit {
        int32_t EnemyId = 0;
        float Damage = 0;  // or a special value: BattleFormulas::HeroMissDamage, InvincibleDamage
        float Remain = 0;  // of its health, from 0 to 1
        ZibuAttribute Attribute = ZibuAttribute::None;
        int32_t HitAttr = 0;  // 1 strong, -1 weak
        bool IsMiss = false, IsCritical = false, IsSkill = false;
    };
    // Calls BattleControls::OnEnemyHit when the hit is seen.
    virtual void ShowPieceDamage(const EnemyHit& hit) = 0;
    virtual void SyncEnemyCounterAttack(const EnemyAttackResult& counter) = 0;  // ignored unless IsValid
    // The enemies' attacks of a turn, by slot. The records don't change before `done` is called.
    virtual void SyncEnemyAttackResult(const std::array<EnemyAttackInfo, 5>& attacks, Action done) = 0;
    // Enemies fall in two steps. When the last one falls, the first step may play a boss's story.
    virtual void BeforeShowEnemyKilled(const Flags& killed, Action done) = 0;
    virtual void ShowEnemyKilled(const Flags& killed, Action done) = 0;

    // --- Skills, buffs and items. A result doesn't change before `done` is called. ---
    virtual void SyncSkillCutin(int32_t member, ZibuAttribute attribute, Action done) = 0;
    virtual void SyncSkillBeginVfx(const SkillResult& result, int32_t user, SkillUserType type,
                                   Action done) = 0;
    virtual void SyncSkillEndVfx(const SkillResult& result, bool useByPlayer, Action done) = 0;
    // Changed cells go through BattleControls::SkillBoardChange.
    virtual void SyncSkillResult(const SkillResult& result, Action done, bool checkCounter) = 0;
    virtual void SyncItemEndVfx(const SkillResult& result, Action done) = 0;
    virtual void SyncItemResult(const SkillResult& result, Action done) = 0;
    virtual void SyncItemCount() = 0;
    virtual void SyncBuffResult(const BuffUpdateResult& result, Action done) = 0;  // read inside the call

    // --- Enemies ---
    // Shows the enemy charging its skill for that time.
    virtual void CreateEnemyEffect(int32_t enemy, float seconds, Action done) = 0;
    virtual void CreateEnemyEffect(std::string_view effect, int32_t enemy, EffectPosition position,
                                   Action done) = 0;
    // Starts an effect that repeats. LetEffectLoopRunOut only stops new particles, StopEffectLoop hides all
    // at once.
    virtual int32_t CreateEnemyEffectLoop(std::string_view effect, engine::Vec2 offset, int32_t enemy) = 0;
    virtual void LetEffectLoopRunOut(int32_t loop) = 0;
    virtual void StopEffectLoop(int32_t loop) = 0;
    virtual void CreateEnemySandSmoke(int32_t enemy, bool up) = 0;
    virtual void PlayEnemySkill(int32_t enemy, float speed) = 0;
    virtual void PlayEnemyAnim(int32_t enemy, std::string_view animation, bool isLoop, float fromTime) = 0;
    virtual void EnemyFadeIn(int32_t enemy, float seconds) = 0;
    virtual void EnableBossRect(int32_t enemy, bool on) = 0;      // the enemy's display
    virtual void EnableBossSkeleton(int32_t enemy, bool on) = 0;  // the enemy's figure
    virtual void SetDelayEnterAnimTime(int32_t enemy, float seconds) = 0;
    virtual void SetEnemyPosition(int32_t enemy, engine::Vec3 position) = 0;  // only the figure
    // Moves the display and the figure, and sets the combat manager's formation.
    virtual void SetEnemyPosition(int32_t enemy, int32_t formationId, int32_t place) = 0;
    // Gives the enemy the figure of that monster; then BattleControls::OnEnemyFormChanged and
    // OnEnemyFormShown.
    virtual void ChangeEnemySkeleton(int32_t enemy, int32_t monsterId) = 0;
    virtual void BackgroundInvertFlash() = 0;

    // Lengths in seconds; 0 when the enemy has no such animation.
    virtual float GetEnemySkillTime(int32_t enemy) const = 0;
    virtual float GetEnemyDieTime(int32_t enemy) const = 0;
    virtual float GetEnemyEnterAnimTime(int32_t enemy) const = 0;
    virtual float GetEnemyEnterAnimTimeByMonsterId(int32_t monsterId) const = 0;
    virtual float GetEnemyAnimDuration(std::string_view animation, int32_t enemy) const = 0;
    virtual bool HasEnemySkeleton(int32_t monsterId) const = 0;  // whether the monster's figure is loaded
    virtual bool IsPlayChangeAnim(int32_t enemy) const = 0;

    // --- Places ---
    virtual engine::Vec2 GetEnemyDamagePosition(int32_t enemy) const = 0;  // where pieces fly
    virtual engine::Vec2 GetInAndDefatPosition(int32_t enemy) const = 0;
    virtual std::vector<engine::Vec2> GetAllSkillOrbPos(ZibuAttribute attribute) const = 0;  // of the living
    virtual engine::Vec2 GetDropVfxPosition() const = 0;  // where the effect for coming special pieces plays

    // --- Fever ---
    virtual void PlayFeverStartEffect() = 0;
    virtual void DisableFeverEnemyBg() = 0;

    // --- Praise, at a cell's place ---
    virtual void PlayCoolPopup(engine::Vec2 place) = 0;
    virtual void PlaySuperPopup(engine::Vec2 place) = 0;
    virtual void PlayWonderPopup(engine::Vec2 place) = 0;
    virtual void PlayStonishPopup(engine::Vec2 place) = 0;
    virtual void PlayAstonishPopup(engine::Vec2 place) = 0;
    virtual void PlayAwesomePopup(engine::Vec2 place) = 0;
    virtual void ShakeCamera() = 0;

    // --- Arena and titan ---
    virtual void UpdateBattleTimer(float seconds) = 0;
    virtual void SetBattleCountDown(bool on, int32_t seconds) = 0;  // the last seconds, large
    virtual void ShowPvpTimewarningMinute(int32_t minutes) = 0;
    virtual void ShowPvpTierBreak(Action done) = 0;
    virtual void SetPvpFlavour(int32_t percent) = 0;  // how much harder enemies hit by now
    virtual void SyncTitanWeakPoint(int32_t weakPoint) = 0;
    virtual void SyncTitanStun(bool isStun) = 0;

    // --- The tutorial ---
    virtual void SetTutorialChara(int32_t flag) = 0;  // the speaker: on the left below 1, else on the right
    virtual void ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) = 0;
    virtual void HideTutorial() = 0;
    virtual void ShowFingerMove(const std::vector<engine::Vec2>& points) = 0;  // a single point: a tap
    virtual bool IsTutorialEnd() const = 0;

    // --- The end. What follows comes from BattleResults.h. ---
    // Asks whether the player goes on for gems. Calls `yes` or `no` once the dialog has closed.
    virtual void AskContinue(const std::string& content, const std::string& gems, Action yes, Action no) = 0;
    virtual void PlayVictory(const PuzzleClearData* data) = 0;  // none after a titan
    virtual void PlayDefeat() = 0;
    virtual void PlayPvpVictory(const PvpClearData& data) = 0;
    virtual void PlayPvpDefeat(const PvpClearData& data) = 0;
};

}  // namespace game
