/*
 * Ties the battle's interface to the parts that draw it. Short calls are answered inline: they
 * read a card or an enemy, or pass straight on to damage_, enemies_, attacks_ or skills_, which
 * get this object by reference and so can reach back to it. The longer ones are defined in source
 * files. A call with an Action may return before its show is over; the end is reported through the
 * Action. The controller itself remembers little between calls: the chosen target, the camera's
 * shake and the hero sprites, while day or night is shared by the whole program.
 */
#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "game/battle/BattleScreen.h"
#include "game/battlescreen/AttackShow.h"
#include "game/battlescreen/BattleStage.h"
#include "game/battlescreen/DamageShow.h"
#include "game/battlescreen/EnemyShow.h"
#include "game/battlescreen/SkillShow.h"
#include "game/battlescreen/UnitDetail.h"
#include "game/battlescreen/ZibuCutinEvent.h"

namespace game {

// Forward declarations are enough, since this header holds none of these as a member; a change in
// one of them doesn't by itself reach the files that include this header.
class BattleButtons;
class BattleGround;
class BattleTutorial;
class ComboCounter;
class FeverGauge;
class ItemTargets;
class PraisePopups;
class RivalPanel;
class TreasureCounters;
class WaveBanners;
class ZibuDefeatAnimation;
class ZibuVictoryAnimation;

// The battle's screen. This class sets up the fighters and shows how they enter. DamageShow, EnemyShow,
// AttackShow and SkillShow show what happens to them, and the other components on the same object everything
// around the fight. BattleScreen.h documents the functions.
class ZibuUiController : public BattleStage, public BattleScreen {
public:
    using Vec2 = engine::Vec2;

    static constexpr float ENEMY_SHOWUP_DELAY = 0.2f, ENEMY_SHOWUP_TIME = 0.3f;

    // Whether quests and their battles are shown by day or by night.
    static inline bool IsDay = true;

    void Awake() override;

    // --- The fighters' set-up and entry (TeamSetup.cpp, EnemySetup.cpp) ---
    void SetupCombatPlayers() override;
    void BeginPuzzle(Action done) override;
    void PlayerShowUp(Action done) override;
    void SetupCombatEnemies() override;
    void BeginInitialHexagonFlash() override;
    void EnemyShowupAnimation(Action done) override;
    void EnemyFadeIn(int32_t enemy, float seconds) override;
    void EnableBossRect(int32_t enemy, bool on) override;
    void EnableBossSkeleton(int32_t enemy, bool on) override;
    void SetDelayEnterAnimTime(int32_t enemy, float seconds) override;
    void SetEnemyPosition(int32_t enemy, engine::Vec3 position) override;
    void SetEnemyPosition(int32_t enemy, int32_t formationId, int32_t place) override;
    void SetAtkBg(int enemy) override;
    void SetTapCount() override;
    // Looks up a monster's id, not a slot: the answer depends on whether _enemyPrefabs has an
    // entry for that monster, and not on whether an enemy on the stage shows it.
    bool HasEnemySkeleton(int32_t monsterId) const override { return _enemyPrefabs.contains(monsterId); }
    bool IsPlayChangeAnim(int32_t enemy) const override;

    // --- Places ---
    Vec2 GetPlayerPositions(int index) const { return Card(index).Position(); }
    Vec2 GetPlayerEffectHitPos(int index, bool isCenter) const { return Card(index).EffectHitPos(isCenter); }
    // The places are returned by value as they are at the moment of the call. A result doesn't
    // follow an enemy that moves, so ask again rather than keep it.
    Vec2 GetEnemyPosition(int index) const { return Enemy(index).Position(); }
    Vec2 GetEnemyEffectHitPos(int index, bool isCenter) const { return Enemy(index).EffectHitPos(isCenter); }
    Vec2 GetEnemyDamagePosition(int32_t enemy) const override { return Enemy(enemy).DamagePosition(); }
    std::vector<Vec2> GetAllSkillOrbPos(ZibuAttribute attribute) const override;
    Vec2 GetDropVfxPosition() const override;
    engine::SpriteRef GetPlayerSprite(int index) const { return Card(index)._playerCards->GetSprite(); }

    // --- The player's target, and who is held ---
    void SyncSkillLockTarget(int32_t enemy) override;
    void ClearSkillLockTarget();  // hides the mark; the target stays
    // -1 until the first SyncSkillLockTarget; afterwards the index last passed to it, even while
    // the mark is hidden.
    int SkillLockIndex() const { return _skillLockIndex; }
    void ShowDetail(int index, bool isPlayer);
    void HideDetail();

    // --- Around the fight ---
    void EnableUiButtons(bool on) override;
    void EnableStopAutoPlay(bool on) override;
    void EnableFeverButton(bool on) override;
    // Calls aren't counted: a single false hides the image after two calls with true. The panel
    // and the characters have separate images, so one can be shown without the other.
    void EnableLockPanelImage(bool on) override { _lockPanelImage->SetActive(on); }
    void EnableLockCharaImage(bool on) override { _lockPlayerImage->SetActive(on); }
    void OnItemButton(int32_t slot, bool isDuplicate) override;
    void CancelItemChoice() override;
    void SyncItemCount() override;
    void MoveBackgroundInit(Action done) override;
    void MoveBackgroundForward(int32_t currWave, int32_t nextWave, bool bossWave, Action done) override;
    void PlayExtraBackgroundAnim(Action done) override;
    void BackgroundInvertFlash() override;
    // `done` stands before `bossWave` here, the other way round than in MoveBackgroundForward.
    void ShowWaveInfo(int32_t wave, Action done, bool bossWave) override;
    void UpdateFeverPercentage(float fill, Action done) override;
    void PlayFeverStartEffect() override;
    void DisableFeverEnemyBg() override;
    void ShowCombo(int32_t combo) override;
    void CountCollectTreasure() override;
    void FlyTreasure(int enemy, bool isBox) override;
    void ShakeCamera() override;
    void PlayCutin(const ZibuCombatUnit& member, const char* state, std::function<void()> done) override;

    void PlayCoolPopup(Vec2 place) override;
    void PlaySuperPopup(Vec2 place) override;
    void PlayWonderPopup(Vec2 place) override;
    void PlayStonishPopup(Vec2 place) override;
    void PlayAstonishPopup(Vec2 place) override;
    void PlayAwesomePopup(Vec2 place) override;

    void UpdateBattleTimer(float seconds) override;
    void SetBattleCountDown(bool on, int32_t seconds) override;
    void ShowPvpTimewarningMinute(int32_t minutes) override;
    void ShowPvpTierBreak(Action done) override;
    void SetPvpFlavour(int32_t percent) override;
    void SyncTitanWeakPoint(int32_t weakPoint) override;
    void SyncTitanStun(bool isStun) override;

    void SetTutorialChara(int32_t flag) override;
    void ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) override;
    void HideTutorial() override;
    void ShowFingerMove(const std::vector<Vec2>& points) override;
    bool IsTutorialEnd() const override;

    void AskContinue(const std::string& content, const std::string& gems, Action yes, Action no) override;
    void PlayVictory(const PuzzleClearData* data) override;
    void PlayDefeat() override;
    void PlayPvpVictory(const PvpClearData& data) override;
    void PlayPvpDefeat(const PvpClearData& data) override;

    // --- What happens to the fighters ---
    void SyncAllHp() override { damage_.SyncAllHp(); }
    void SyncPlayerRevived() override { damage_.SyncPlayerRevived(); }
    void SyncSkillGauge(int32_t member, float fill, ZibuAttribute attribute, bool isMax) override {
        damage_.SyncSkillGauge(member, fill, attribute, isMax);
    }
    void SyncEnemySkillGauge(int32_t enemy, float fill) override { damage_.SyncEnemySkillGauge(enemy, fill); }
    void ShowPieceDamage(const EnemyHit& hit) override { damage_.ShowPieceDamage(hit); }
    void SyncEnemyCounterAttack(const EnemyAttackResult& counter) override {
        attacks_.SyncEnemyCounterAttack(counter);
    }
    // The Action is moved on here and in the calls below, so this object keeps no copy, and the
    // part that receives it is alone responsible for calling it.
    void SyncEnemyAttackResult(const std::array<EnemyAttackInfo, 5>& attacks, Action done) override {
        attacks_.SyncEnemyAttackResult(attacks, std::move(done));
    }
    void BeforeShowEnemyKilled(const Flags& killed, Action done) override {
        enemies_.BeforeShowEnemyKilled(killed, std::move(done));
    }
    void ShowEnemyKilled(const Flags& killed, Action done) override {
        enemies_.ShowEnemyKilled(killed, std::move(done));
    }

    // The interface also passes an attribute. It stays unnamed because skills_ is given only the
    // member.
    void SyncSkillCutin(int32_t member, ZibuAttribute, Action done) override {
        skills_.SyncSkillCutin(member, std::move(done));
    }
    void SyncSkillBeginVfx(const SkillResult& result, int32_t user, SkillUserType type,
                           Action done) override {
        skills_.SyncSkillBeginVfx(result, user, type, std::move(done));
    }
    void SyncSkillEndVfx(const SkillResult& result, bool useByPlayer, Action done) override {
        skills_.SyncSkillEndVfx(result, useByPlayer, std::move(done));
    }
    void SyncSkillResult(const SkillResult& result, Action done, bool checkCounter) override {
        skills_.SyncSkillResult(result, std::move(done), checkCounter);
    }
    // Items use the same SkillResult as skills, but carry neither useByPlayer nor checkCounter.
    void SyncItemEndVfx(const SkillResult& result, Action done) override {
        skills_.SyncItemEndVfx(result, std::move(done));
    }
    void SyncItemResult(const SkillResult& result, Action done) override {
        skills_.SyncItemResult(result, std::move(done));
    }
    void SyncBuffAddEffect() override { skills_.SyncBuffAddEffect(); }
    void SyncBuffResult(const BuffUpdateResult& result, Action done) override {
        skills_.SyncBuffResult(result, std::move(done));
    }

    void CreateEnemyEffect(int32_t enemy, float seconds, Action done) override {
        enemies_.CreateEnemyEffect(enemy, seconds, std::move(done));
    }
    void CreateEnemyEffect(std::string_view effect, int32_t enemy, EffectPosition position,
                           Action done) override {
        enemies_.CreateEnemyEffect(effect, enemy, position, std::move(done));
    }
    // The number returned is what LetEffectLoopRunOut and StopEffectLoop take. The caller has to
    // keep it, because those two are not told the enemy's slot.
    int32_t CreateEnemyEffectLoop(std::string_view effect, Vec2 offset, int32_t enemy) override {
        return enemies_.CreateEnemyEffectLoop(effect, offset, enemy);
    }
    void LetEffectLoopRunOut(int32_t loop) override { enemies_.LetEffectLoopRunOut(loop); }
    void StopEffectLoop(int32_t loop) override { enemies_.StopEffectLoop(loop); }
    void CreateEnemySandSmoke(int32_t enemy, bool up) override { enemies_.CreateEnemySandSmoke(enemy, up); }
    void PlayEnemySkill(int32_t enemy, float speed) override { enemies_.PlayEnemySkill(enemy, speed); }
    // The name is copied into a std::string here, so the caller's view has to last only for this
    // call and needs no terminating zero.
    void PlayEnemyAnim(int32_t enemy, std::string_view animation, bool isLoop, float fromTime) override {
        enemies_.PlayEnemyAnim(enemy, std::string(animation), isLoop, fromTime);
    }
    void ChangeEnemySkeleton(int32_t enemy, int32_t monsterId) override {
        enemies_.ChangeEnemySkeleton(enemy, monsterId);
    }
    float GetEnemySkillTime(int32_t enemy) const override { return enemies_.GetEnemySkillTime(enemy); }
    float GetEnemyDieTime(int32_t enemy) const override { return enemies_.GetEnemyDieTime(enemy); }
    float GetEnemyEnterAnimTime(int32_t enemy) const override {
        return enemies_.GetEnemyEnterAnimTime(enemy);
    }
    // Takes a monster's id instead of a slot, so the question can be put without naming an enemy
    // on the stage.
    float GetEnemyEnterAnimTimeByMonsterId(int32_t monsterId) const override {
        return enemies_.GetEnemyEnterAnimTimeByMonsterId(monsterId);
    }
    float GetEnemyAnimDuration(std::string_view animation, int32_t enemy) const override {
        return enemies_.GetEnemyAnimDuration(animation, enemy);
    }
    Vec2 GetInAndDefatPosition(int32_t enemy) const override { return enemies_.GetInAndDefatPosition(enemy); }

    // --- For developers ---
    void SyncDebugResult();       // after the fighters were changed by hand
    engine::Routine TestChara();  // all characters of the arena, one after another

private:
    // Runs from Awake and again at each change of the screen's resolution, so it has to bear
    // repeating: it sets the anchors anew and adds nothing to the old ones.
    void CalculateSafeArea();
    void SetupEnemy(int slot);
    void ChooseStatusBar(int slot, int32_t size);
    void LoadFigures(const ZibuCombatUnit& unit);
    void ShowUp(int slot);
    void ShowUpBosses(const std::vector<int>& bosses, Action done);
    // Shared by PlayDefeat and PlayPvpDefeat, which call it before their animation starts.
    void GreyOutTeam();

    // The order matters. Members are built from top to bottom, and attacks_ and skills_ are given
    // damage_ and enemies_, so these two have to come first; they are also destroyed last. *this
    // is passed while the controller is still being built, so the constructors may keep the
    // reference but must not use the fields declared further down through it.
    DamageShow damage_{*this};
    // Mutable lets const functions such as GetEnemySkillTime call functions of EnemyShow that are
    // not const themselves.
    mutable EnemyShow enemies_{*this};
    AttackShow attacks_{*this, damage_, enemies_};
    SkillShow skills_{*this, damage_, enemies_};

    // Each Part passes its owner and a string to engine::Field. The string is separate from the
    // member's C++ name, so renaming a member leaves it as it was.
    template <class T>
    using Part = engine::Field<T>;
    Part<engine::Object> _initialFade{this, "_initialFade"};
    engine::Fields<engine::Object> _initialHexagon{this, "_initialHexagon"};
    Part<engine::Object> _lockPanelImage{this, "_lockPanelImage"}, _lockPlayerImage{this, "_lockPlayerImage"};
    Part<engine::Object> DropVfxPve{this, "DropVfxPve"}, DropVfxPvp{this, "DropVfxPvp"};
    Part<UnitDetail> _detailRect{this, "_detailRect"};
    // Needs an Animator on the same object, because PlayCutin starts its state there.
    Part<ZibuCutinEvent> _skillCutin{this, "_skillCutin"};

    std::map<int32_t, engine::SpriteRef> _heroSprites;  // kept, so that cut-ins don't have to load them
    // Held for two uses: ShakeCamera asks it whether a shake is still running, and a change of
    // resolution kills it before the camera is fitted again.
    engine::Tween _cameraShake;
    // -1 matches no slot, so it stands for no target until one is chosen.
    int _skillLockIndex = -1;
};

}  // namespace game
