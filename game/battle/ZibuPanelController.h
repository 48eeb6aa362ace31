#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/protocol/ResultCode.h"
#include "engine/base/Event.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "framework/shared/PuzzleParameter.h"
#include "game/battle/BattleControls.h"
#include "game/battle/BattleEffects.h"
#include "game/battle/BattleReport.h"
#include "game/battle/BattleScreen.h"
#include "game/battle/BoardTouch.h"
#include "game/battle/BoardView.h"
#include "game/battle/CombatHost.h"
#include "game/battle/DamageTally.h"
#include "game/battle/QuestStar.h"
#include "game/battle/QuestTreasure.h"
#include "game/battle/TimeLimit.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuCombatUnit.h"
#include "game/board/BoardBattle.h"
#include "game/board/BoardTap.h"
#include "game/board/FeverBattle.h"

namespace Msg {
class EndQuestBattleExAns;
}  // namespace Msg

namespace game {

class ServerRequest;
class ZibuFeverController;
class ZibuItemController;
class ZibuManager;
struct PuzzleClearData;

// Controls one battle, from the moment its scene opens until the server has got its result. This class
// decides what happens next, and calls the other components of the scene's root object: the board, the
// fighters, the items, fever, and the screen.
//
// A turn: the player links pieces; they are erased and hit the enemies, and new pieces fall, which repeats as
// long as special pieces go off (PanelMatch.cpp); then the enemies act, a wave may be over, and the player
// has his move again (PanelProgress.cpp). One action runs at a time: it turns the input off at its beginning,
// and on again at its end.
//
// A battle ends only once (SettleEnd). When the time runs out, the player flees and the last enemy falls at
// the same moment, the first of these counts, and the others do nothing.
class ZibuPanelController : public engine::Component,
                            public BattleControls,
                            public CombatHost,
                            public BoardBattle,
                            public TouchHost,
                            public FeverBattle {
public:
    using Action = std::function<void()>;

    // The key of a stored number. When it is above 0, the next battle begins with auto-play.
    static constexpr const char* AUTO_PVE = "AutoPlayPve";
    static constexpr float FLY_SPEED = 90;                  // of pieces, in world units a second
    static constexpr float CLICK_TIME = BoardTap::Longest;  // the longest tap, in seconds
    static constexpr float COMBAT_DELAY = 0.5f;             // before an end, a new wave or an automatic move
    static constexpr float AUTO_ELAPSE = 0.15f;             // between two cells of an automatic path

    ZibuPanelController();
    ~ZibuPanelController() override;

    // --- Events and state for other classes ---
    engine::Event<const ErasedPieceInfo&> OnErased;  // also in fever
    engine::Event<int32_t> OnCombo;                  // the number of the erase in its turn, from 1 on
    engine::Event<> OnFever;
    bool IsQuestOver() const { return _isQuestOver; }  // after SettleEnd
    bool IsFeverReady() const { return _feverReadyGo; }
    int32_t Wave() const { return _puzzleWaveId; }
    const QuestStar& Stars() const { return _questStarMissionMgr; }
    void ApplyDebugChange();  // draws the board anew after a developers' tool has changed it
    // Ends a duel that developers have put together, always as a defeat, without telling the server.
    // usesDebugData becomes false.
    void DebugPvpQuestOver(bool isWin, bool& usesDebugData);

    // --- BattleControls ---
    bool IsAcceptInput() const override { return _isAcceptInput; }
    void SetAcceptInput(bool on) override;
    bool IsAutoPlay() const override { return _isAutoPlay; }
    void SetAutoplay(bool on) override;
    void LaunchPlayerSkill(int32_t member) override;
    void LaunchGuestSkill() override;
    void LaunchBattleItem(int32_t item, int32_t target) override;
    void SwitchToFever() override;
    void GiveupQuest() override;
    bool IsPvpTimeOut() const override { return _puzzleParam.IsPvp() && _timeLimit.IsOver(); }
    bool IsTitanTimeOut() const override { return _puzzleParam.IsTitan() && _timeLimit.IsOver(); }
    void ForceTutorialFeverMax() override;
    void ForceTutorialSkillMax() override;
    void OnEnemyHit(int32_t enemy, float remain) override;
    void OnEnemyFormChanged(int32_t enemy, int32_t monsterId) override;
    void OnEnemyFormShown(int32_t enemy, int32_t monsterId) override;
    engine::Sequence SkillBoardChange(int32_t cell, int32_t boardSkillType, ZibuAttribute attribute,
                                      PieceSpecial special) override;
    void CheckSpecialDropVFX() override;
    const QuestTreasureInfo* GetMonsterTreasure(int32_t enemy) const override;

    // --- CombatHost ---
    void RecordDamage(bool isPlayer, int32_t slot, float change) override;
    void StartEnemySkill(ZibuCombatUnit& enemy, int32_t skillId) override;
    void PreloadSoundBank(const std::string& effect) override;

    // --- TouchHost ---
    bool IsTutorial() const override { return _puzzleParam.IsTutorial(); }

    // --- BoardBattle ---
    int32_t Turn() const override { return _combatManager->Turn; }
    void PlayPieceVanishEffect(engine::Vec2 position, ZibuAttribute attribute) override;

    // --- FeverBattle ---
    void SetMainRoutine(TouchDown down, TouchUp up) override {
        _touch.SetListeners(std::move(down), std::move(up));
    }
    bool RecordThePath(Int2 cell, bool isMask) override { return _touch.Link(cell, isMask); }
    void ClearErasablePieces() override { _touch.HideLine(); }
    void MatchZibudashPath(bool isFever) override { _touch.Match(isFever); }
    engine::Routine PieceDrop() override;
    engine::Routine ShuffleUntilCanMove() override;
    void TellErased(const ErasedPieceInfo& info) override { OnErased(info); }
    void PraisePath(const ErasedPieceInfo& info) override;
    std::vector<Hero> FeverHeroes() const override;
    void SetFeverAttack() override;
    bool IsEnemyOk(int32_t enemy) const override { return _combatManager->IsEnemyOk(enemy); }
    int32_t FindFeverTarget() const override { return _combatManager->FindFeverTarget(); }
    float FeverPieceDamage(int32_t enemy) override;
    bool ApplyFeverPieceDamage(int32_t enemy, float damage) override;
    void SyncSkillGauge() override;
    void BackFromFeverCombat() override { StartRoutine(FeverCombatOver()); }
    void EnableLockCharaImage(bool isLocked) override { _screen->EnableLockCharaImage(isLocked); }
    void EnableLockPanelImage(bool isLocked) override { _screen->EnableLockPanelImage(isLocked); }
    void DisableFeverEnemyBg() override { _screen->DisableFeverEnemyBg(); }
    void ShowFeverDamage(int32_t enemy, float damage, ZibuAttribute attribute) override;
    void onFlyPieceFin(const std::array<bool, 5>& killed, Action onComplete) override;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    enum class ContinueOption { GiveUp, Continue, LoggedOut };
    using Alive = std::array<bool, 5>;

    // Runs an animation: `start` gets the callback for its end. co_await the result to wait for that. This is
    // no engine::Signal, which would allocate memory at every step of a battle.
    template <class Start>
    engine::Until Shown(Start start) {
        const int32_t step = ++_lastStep;
        _runningSteps.push_back(step);
        start([self = engine::Ref(this), step] {
            if (self) std::erase(self->_runningSteps, step);
        });
        return engine::Until(
            [this, step] { return std::ranges::find(_runningSteps, step) == _runningSteps.end(); });
    }
    // The same for a question; co_await returns true for yes.
    static engine::Signal AskAndWait(const std::function<void(Action yes, Action no)>& ask);

    // --- The battle opens: PanelSetup.cpp ---
    engine::Routine Open();
    bool PrepareQuestMonster();
    bool InitializeCombatData();
    engine::Routine LeaveForMissingData();  // the battle can't be fought: back to the town
    engine::Routine Preload();
    void PreloadVoice();
    void preloadHeroSkillSE(const ZibuCombatManager::Units& units);
    void PreloadEffects(const ZibuCombatManager::Units& units);
    bool LoadWave(int32_t wave);

    // --- A match: PanelMatch.cpp ---
    void TapBeginMatch() override;
    engine::Routine BeginPieceMatchProcess();
    engine::Routine PieceErase(int32_t combo);
    void AttackWithPiece(Int2 cell, int32_t index, ZibuAttribute attribute, int32_t combo);
    engine::Signal FlyPieces();
    void MarkLastColumnPiece();
    void ShowAttack(const PieceAttackInfo& attack);
    void Praise(const ErasedPieceInfo& info);
    Alive GetAllPlayersIfAlive() const;
    float UpdateBosses(BossActionState state);  // lets bosses act; returns the seconds to wait for them

    // --- What follows: PanelProgress.cpp ---
    engine::RoutineOf<bool> BeginCombatProgress(Alive alive);  // false: the tutorial takes the turn over
    engine::Routine CombatOver();
    engine::Routine EndWave(GameClear outcome);
    engine::Routine MoveNextWave(int32_t nextWave);
    void PlayBossMusic();
    bool IsBattleClear() const;
    bool isBossAlive() const;
    GameClear Outcome() const;
    bool IsIdle() const { return _isAcceptInput || _isAutoWaiting; }  // no action runs
    // Ends the battle, so that no further action can begin. True for the first caller only.
    bool SettleEnd();

    // --- Auto-play, shuffles, fever: PanelAutoPlay.cpp ---
    void ApplyAutoPlay();
    void BeginAutoPlay();
    void StopAutoPlay(bool isForce);
    void NextAutoMove();  // cancels a move that is still waiting
    engine::Routine AutoPlayMove(int32_t number);
    bool LaunchReadySkill();
    void EnterFever();
    engine::Routine FeverCombatOver();
    engine::Routine Shuffle();
    engine::Routine ForceShuffle();

    // --- Skills and items: PanelSkills.cpp ---
    bool UsePlayerSkill(int32_t member);
    engine::Routine PlayPlayerSkill(int32_t member, SkillResultRef result);
    engine::Routine ShowPlayerSkill(int32_t member, SkillResultRef result);
    engine::Routine FinishSkill(SkillResultRef result);
    engine::Routine SettleBoard();
    engine::Routine PlayGuestSkill(SkillResultRef result);
    engine::Routine PlayBattleItem(SkillResultRef result);
    void ReenableInput();
    void playSkillHitSE(int32_t skillId);
    void PlaySkillBeamHit(ZibuAttribute attribute, float delay);
    void SyncBuffUi() { _screen->SyncBuffAddEffect(); }

    // --- Enemies and buffs: PanelEnemies.cpp ---
    engine::Routine LaunchEnemyAttack();
    engine::Routine LaunchEnemySkill();  // of all enemies whose skills are ready
    engine::Routine PrepareEnemySkill(int32_t enemy);
    // Another routine, despite its name: one skill, outside of the enemies' turn.
    engine::Routine LanuchEnemySkill(int32_t enemy, int32_t skillId);
    engine::Routine FollowUpEnemySkill(bool isBoardChanged);
    engine::Routine BossForceSkillRoutine();
    engine::Until PlayerBuffUpdate();
    engine::Until EnemyBuffUpdate();

    // --- How quests end: PanelQuestEnd.cpp ---
    engine::Routine QuestOver(bool isWin);
    engine::RoutineOf<ContinueOption> OfferContinue();
    engine::RoutineOf<ContinueOption> QuestContinue();
    engine::Routine Giveup();
    engine::Routine ShowServerError(Msg::ResultCode result);
    // Waits for the server's answer to the request `end`; true when it was accepted. After an error the
    // player is told, and led to sceneAfterError, unless he was logged out.
    engine::RoutineOf<bool> WasAccepted(std::shared_ptr<ServerRequest> end, const char* sceneAfterError);
    BattleReport Report() const;
    PuzzleClearData GetQuestDrop(const Msg::EndQuestBattleExAns& answer) const;
    PuzzleClearData GetDailyDrop(const Msg::EndQuestBattleExAns& answer) const;
    int32_t GetKilledEnemies() const;

    // --- Arena and titan: PanelTimed.cpp ---
    void BeginCountDown();
    void CloseBoard();  // cancels what the player is doing, and disables the buttons
    engine::Routine TimeOutRoutine();
    engine::Routine PvpTurnEvent();
    engine::Routine PvpQuestOver(bool isWin);
    engine::Routine TitanQuestOver(bool isWin);

    // --- The tutorial's script: PanelTutorial.cpp. Other battles have none, and go on at once. ---
    engine::Routine ParseTutorialCmd(const char* timing, bool checkWave = true);
    engine::Routine ParseTutorialBeforeMove();
    void UseTutorialSpecialCommand();
    engine::Routine UseTutorialSkillRoutine();
    bool TutorialBossForceUseSkill();
    engine::Routine TutorialQuestOver(bool isWin);

    // A cover that lies over everything while the battle is loaded, and the camera that shows it.
    engine::Field<engine::Image> _preloadScreen{this, "_preloadScreen", engine::Optional};
    engine::Field<engine::Camera> _preloadCamera{this, "_preloadCamera", engine::Optional};
    engine::Field<engine::Camera> _mainCamera{this, "_mainCamera", engine::Optional};

    BattleScreen* _screen = nullptr;
    BattleEffects* _effects = nullptr;
    BoardView _board;
    BoardTouch _touch;
    ZibuManager* _puzzleManager = nullptr;
    ZibuCombatManager* _combatManager = nullptr;
    ZibuItemController* _itemController = nullptr;
    ZibuFeverController* _feverController = nullptr;

    // --- The battle ---
    PuzzleParameter _puzzleParam;
    bool _isSimulator = false;
    int32_t _puzzleWaveId = 0;
    std::pair<int32_t, int32_t> _lastToldMove;  // wave and turn for which the tutorial's script ran last
    int32_t _maxWaveCount = 0;                  // 0 in arena and titan battles
    QuestTreasure _questTreasure;
    QuestStar _questStarMissionMgr;
    DamageTally _enemyDamage;
    TimeLimit _timeLimit;
    int32_t _playerLevel = 0;  // when the battle began
    std::vector<std::string> loadBankNameList;

    // --- What may happen now ---
    bool _isAcceptInput = false;
    bool _isQuestOver = false;
    bool _currAuto = false;            // auto-play is wanted …
    bool _isAutoPlay = false;          // … and runs
    int32_t _autoMove = 0;             // the number of the latest automatic move
    bool _isAutoWaiting = false;       // that move hasn't begun
    int32_t _enemySkillFollowUps = 0;  // calls of FollowUpEnemySkill that have begun to act
    bool IsFever = false;

    // --- The animations that are running, by number: Shown ---
    int32_t _lastStep = 0;
    std::vector<int32_t> _runningSteps;

    // --- The present erase ---
    bool _shouldCreateSpecial = false;
    std::vector<PieceAttackInfo> _pieceAttackInfo;  // in the order of the animation
    ZibuCombatManager::Attackers _pieceAttacker{};
    Alive _killedEnemy{}, _alivedEnemy{};

    // --- Fever ---
    int32_t _feverChargedPoints = 0;
    bool _feverReadyGo = false;

    // --- Counted for the server ---
    int32_t _curPieceErased = 0, _maxPieceErased = 0;  // in one turn
    int32_t _maxCombo = 0;
    std::vector<std::pair<int32_t, int32_t>> _usedBattleItem;  // ids and numbers, by first use
};

}  // namespace game
