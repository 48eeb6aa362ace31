/*
 * Carries a turn from the last erased piece to the next input. BeginCombatProgress runs the
 * enemies' round and then awaits CombatOver, which asks Outcome whether the wave is decided and
 * leaves the rest to EndWave: the next wave or the ending that fits the kind of battle. The shared
 * latch is _isQuestOver. Once SettleEnd has set it, input stays locked and CombatOver does nothing
 * more.
 */
#include "game/battle/ZibuPanelController.h"

#include <algorithm>

#include "game/board/ZibuManager.h"
#include "game/sound/SonqSoundManager.h"
#include "game/tutorial/TutorialManager.h"

using engine::Routine;

// The second half of a turn: the enemies act, then the battle is won, lost, or goes on, perhaps with the next
// wave.
namespace game {

// The outcome is read once, before the enemies act, and steers the whole method.
// TutorialBossForceUseSkill is therefore asked once per call: up front if the battle isn't lost
// yet, otherwise after the deaths have been reported.
engine::RoutineOf<bool> ZibuPanelController::BeginCombatProgress(Alive alive) {
    co_await EnemyBuffUpdate();
    SyncBuffUi();
    const GameClear before = _combatManager->CheckGameClear();
    if (before != GameClear::Lose && TutorialBossForceUseSkill()) co_return false;
    if (before == GameClear::None) {
        _screen->CountCollectTreasure();
        const bool isAttack = _combatManager->CombatRoundAdvance();
        _screen->SetTapCount();
        if (isAttack) {
            _screen->EnableLockPanelImage(true);
            co_await ParseTutorialCmd(TutorialManager::ON_ENEMY);
            co_await LaunchEnemySkill();
            // The skills may already have decided the battle, or the time may have run out
            // meanwhile; then the normal attacks are dropped.
            if (!IsBattleClear()) co_await LaunchEnemyAttack();
            _screen->SetTapCount();
            _screen->EnableLockPanelImage(false);
        }
        co_await PlayerBuffUpdate();
        SyncBuffUi();
    }
    const Alive now = GetAllPlayersIfAlive();
    // Only those who stood at the start of the turn and no longer do are reported. {true, true,
    // false} turning into {true, false, false} is one death; the third member had fallen before.
    for (size_t i = 0; i < alive.size(); ++i)
        if (alive[i] && !now[i]) _questStarMissionMgr.OnPlayerDead();
    if (before == GameClear::Lose && TutorialBossForceUseSkill()) co_return false;

    // Has to precede ReenableInput: if the battle ends here, _isQuestOver is set and the input
    // stays locked.
    co_await CombatOver();
    co_await ShuffleUntilCanMove();
    if (_puzzleParam.IsPvp()) co_await PvpTurnEvent();
    ReenableInput();
    _screen->SetTapCount();
    UseTutorialSpecialCommand();
    co_return true;
}

// SetAcceptInput refuses to unlock after the end, so calling this then is harmless to the lock and
// merely stops the automatic play.
void ZibuPanelController::ReenableInput() {
    SetAcceptInput(true);
    if (_isQuestOver) StopAutoPlay(true);
}

// Time running out turns an undecided battle into a loss but doesn't take away a win. In the
// simulator a battle is never decided.
GameClear ZibuPanelController::Outcome() const {
    if (_isSimulator) return GameClear::None;
    const GameClear outcome = _combatManager->CheckGameClear();
    return outcome == GameClear::None && _timeLimit.IsOver() ? GameClear::Lose : outcome;
}

bool ZibuPanelController::IsBattleClear() const { return Outcome() != GameClear::None; }

// Looks at the first valid boss, dead or alive. Without a boss the answer is false.
bool ZibuPanelController::isBossAlive() const {
    const auto isBoss = [](const ZibuCombatUnit& enemy) { return enemy.IsValid && enemy.IsBoss; };
    const auto boss = std::ranges::find_if(_combatManager->Enemies, isBoss);
    return boss != _combatManager->Enemies.end() && boss->IsAlive();
}

// Only the first caller gets true. GiveupQuest relies on this to avoid ending a battle that is
// already ending.
bool ZibuPanelController::SettleEnd() {
    if (_isQuestOver) return false;
    _isQuestOver = true;
    _timeLimit.Stop();
    SetAcceptInput(false);
    return true;
}

// Not a coroutine itself: it picks the routine that the caller awaits, and an empty one if the
// battle has already been settled.
Routine ZibuPanelController::CombatOver() {
    if (_isQuestOver) return {};
    _screen->CountCollectTreasure();
    _screen->SyncSkillLockTarget(_combatManager->SelectedEnemy());
    const GameClear outcome = Outcome();
    return outcome == GameClear::None ? ParseTutorialBeforeMove() : EndWave(outcome);
}

Routine ZibuPanelController::EndWave(GameClear outcome) {
    const bool isWin = outcome == GameClear::Win;
    // Waves count from 0. With three waves, a win in wave 0 or 1 leads on, and a win in wave 2
    // ends the quest.
    const bool hasNextWave = isWin && _puzzleWaveId + 1 < _maxWaveCount;
    // Done before the delay, so that the clock stands still and fleeing is refused while the
    // player waits for the result.
    if (!hasNextWave) SettleEnd();
    co_await engine::Seconds(COMBAT_DELAY);

    auto* sounds = SonqSoundManager::Instance();
    if (_puzzleParam.IsPvp()) {
        const char* voice = isWin ? "Play_SYS_0044" : _timeLimit.IsOver() ? "Play_SYS_0046" : "Play_SYS_0045";
        if (sounds) sounds->PostEvent(voice, SoundType::VOICE);
        co_await PvpQuestOver(isWin);
    } else if (_puzzleParam.IsTitan()) {
        co_await TitanQuestOver(isWin);
    } else {
        if (isWin && !TutorialManager::Instance()->IsFreeQuest())
            co_await ParseTutorialCmd(TutorialManager::ON_CLEAR);
        if (hasNextWave) {
            // The player may have fled during the waits above.
            if (!_isQuestOver) co_await MoveNextWave(_puzzleWaveId + 1);
        } else if (_puzzleParam.IsTutorial()) {
            co_await TutorialQuestOver(isWin);
        } else {
            co_await QuestOver(isWin);
        }
    }
}

Routine ZibuPanelController::MoveNextWave(int32_t nextWave) {
    auto& tutorial = *TutorialManager::Instance();
    const bool isScripted = _puzzleParam.IsTutorial() && !tutorial.IsFreeQuest();
    if (isScripted) {
        co_await tutorial.MoveForwardRoutine(false);
        _puzzleManager->InitPieceInfos();
        _board.Sync(_puzzleManager->PieceInfos());
    }
    // The wave number changes before loading, while the old one is kept for the background, which
    // moves from one to the other.
    const int32_t currWave = std::exchange(_puzzleWaveId, nextWave);
    if (!LoadWave(nextWave)) {
        co_await LeaveForMissingData();
        co_return;
    }
    const bool isBossWave = _puzzleParam.WaveType(nextWave) == 1;
    // Needs the new wave to be loaded, since the choice of music depends on its enemies.
    if (isBossWave) PlayBossMusic();
    co_await Shown(
        [=, this](Action done) { _screen->MoveBackgroundForward(currWave, nextWave, isBossWave, done); });
    _screen->SetupCombatEnemies();
    co_await Shown([this](Action done) { _screen->PlayExtraBackgroundAnim(done); });
    co_await Shown([this](Action done) { _screen->EnemyShowupAnimation(done); });
    _combatManager->UseEnemyAppearSkill();
    if (isScripted) co_await ParseTutorialBeforeMove();
}

// The first enemy that is ok decides between the two pieces of music; a listed id further back has
// no effect.
void ZibuPanelController::PlayBossMusic() {
    static constexpr int32_t FinalBosses[] = {90011, 90015};

    auto* sounds = SonqSoundManager::Instance();
    if (!sounds) return;
    sounds->LoadBank(SoundBankType::Bgm);
    const auto first = std::ranges::find_if(_combatManager->Enemies, &ZibuCombatUnit::IsOk);
    const bool isFinal = first != _combatManager->Enemies.end() &&
                         std::ranges::find(FinalBosses, first->MasterId) != std::end(FinalBosses);
    sounds->PostEvent(isFinal ? "Play_Bgm_Battle_Boss_Final" : "Play_Bgm_Battle_Boss", SoundType::BGM, true);
    if (isFinal)
        sounds->SetSwitch(SoundSwitchType::Bgm_Battle_Boss::GroupID,
                          SoundSwitchType::Bgm_Battle_Boss::Boss_Battle, SoundType::BGM);
}

}  // namespace game
