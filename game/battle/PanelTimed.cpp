/*
 * Runs the clock of arena and titan battles and reports their outcome to the server.
 * BeginCountDown advances the limit every frame; when it runs out, TimeOutRoutine closes the
 * board, waits for the running action and calls CombatOver. PvpTurnEvent raises the damage factor
 * in late turns. RecordDamage gathers during the battle the sum that TitanQuestOver sends, while
 * PvpQuestOver sends only whether the player won. Both show their end screen only after the server
 * has accepted the request.
 */
#include "game/battle/ZibuPanelController.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Clock.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ClearData.h"
#include "game/reward/RewardDialogs.h"
#include "sdk/PlyxEventManager.h"

using engine::Routine;

// The parts that only arena and titan battles have: the time limit, harder hits in late turns, and their
// ends.
namespace game {

void ZibuPanelController::BeginCountDown() {
    if (!_puzzleParam.IsPvp() && !_puzzleParam.IsTitan()) return;
    _timeLimit.Begin(_puzzleParam.IsPvp(), *_screen);
    OnEveryFrame([this] {
        // Each true from Advance starts another TimeOutRoutine, so it must report the end of the
        // time only once.
        if (_timeLimit.Advance(engine::Clock::Delta())) StartRoutine(TimeOutRoutine());
    });
}

void ZibuPanelController::CloseBoard() {
    _screen->CancelItemChoice();
    // Empty listeners make later touches do nothing, so no new link can start while the last
    // action runs out.
    SetMainRoutine({}, {});
    _screen->EnableUiButtons(false);
    ClearErasablePieces();
    if (!_board) return;
    _board.View()->HideAllHint();
    _board.View()->ClearAllMaskedPiece();
}

// Ends the battle as soon as the running action, and a titan battle's fever, are over.
Routine ZibuPanelController::TimeOutRoutine() {
    // Waits before CloseBoard, because closing would also take away the touch listeners that fever
    // uses.
    if (_puzzleParam.IsTitan()) co_await engine::Until([this] { return !IsFever; });
    CloseBoard();
    co_await engine::Until([this] { return IsIdle() || _isQuestOver; });
    co_await CombatOver();
}

Routine ZibuPanelController::PvpTurnEvent() {
    if (!_puzzleParam.IsPvp() || _isQuestOver || _timeLimit.IsOver()) co_return;
    const auto& rules = GameRules();
    // Counts the turns past the threshold. With a threshold of 10 and an increment of 20, turn 12
    // gives late = 2, percent = 40 and a factor of 1.4. The factor is worked out anew from the
    // turn number, not added to the previous one. The announcement comes only at late = 1.
    const int32_t late = _combatManager->Turn - rules.PvpTierbreakerTurn;
    if (late == 1) co_await Shown([this](Action done) { _screen->ShowPvpTierBreak(done); });
    if (late <= 0) co_return;
    const int32_t percent = rules.PvpTierbreakerIncr * late;
    _combatManager->PvpIncr = static_cast<float>(percent) / 100 + 1;
    _screen->SetPvpFlavour(percent);
}

void ZibuPanelController::RecordDamage(bool isPlayer, int32_t slot, float change) {
    // Only changes to enemy units count towards the reported damage; those to the player's own
    // team are dropped.
    if (!isPlayer) _enemyDamage.Add(slot, change);
}

Routine ZibuPanelController::PvpQuestOver(bool isWin) {
    _touch.Listen(false);
    // A debug battle goes back to the building scene without sending anything to the server.
    if (_puzzleParam.IsPvpDebug) {
        BattleResults::LeaveFor(TransitionManager::BUILDING_SCENE);
        co_return;
    }
    auto message = Report().Make<Msg::EndPvpBattleReq>();
    message.set_is_won(isWin);
    const auto request = WebApiRequest<Msg::EndPvpBattleAns>::Request(std::move(message));
    if (!co_await WasAccepted(request, TransitionManager::BUILDING_SCENE)) co_return;
    const auto answer = request->ResponseData();
    const PvpClearData data{.IsWin = isWin,
                            .GetTrophy = answer->trophy_change(),
                            .GetElixir = answer->elixir_change(),
                            .TrophyStreak = EndPvpBattleExtension::PvpWonTrophys(*answer),
                            .LoseCount = answer->pvp_lose_count()};
    // The length of the streak's trophy list serves as the number of wins in a row.
    const auto wins = static_cast<int32_t>(data.TrophyStreak.size());
    PlyxEventManager::Instance()->sendRaidWin(wins);
    if (wins >= 5) GameHooks::Get().OnPvp5WinStreak();
    isWin ? _screen->PlayPvpVictory(data) : _screen->PlayPvpDefeat(data);
}

// The outcome is ignored: the defeat screen is shown either way, and the caller's flag is cleared.
void ZibuPanelController::DebugPvpQuestOver(bool /*isWin*/, bool& usesDebugData) {
    SettleEnd();
    _screen->PlayDefeat();
    usesDebugData = false;
}

Routine ZibuPanelController::TitanQuestOver(bool isWin) {
    _touch.Listen(false);
    auto message = Report().Make<Msg::EndGuildBossBattleReq>();
    message.set_damage(_enemyDamage.Damage());
    const auto request = WebApiRequest<Msg::EndGuildBossBattleAns>::Request(std::move(message));
    if (!co_await WasAccepted(request, TransitionManager::BUILDING_SCENE)) co_return;
    const auto answer = request->ResponseData();
    // Any drop type other than the first or the last attack gets the title with number 14.
    const char* title = answer->drop_type() == Msg::FirstAttack  ? "GuildTitans_text_13"
                        : answer->drop_type() == Msg::LastAttack ? "GuildTitans_text_15"
                                                                 : "GuildTitans_text_14";
    if (auto* dialogs = DialogManager::Instance())
        co_await Shown([&](Action done) {
            // The cast relies on DialogType::RecieveRewards creating a DialogRecieveRewards, so
            // the two must be changed together.
            const auto setUp = [&](DialogBehaviour& dialog) {
                static_cast<DialogRecieveRewards&>(dialog).Setup(
                    title, EndGuildBossBattleAnsExtensions::GetRewards(*answer),
                    EndGuildBossBattleAnsExtensions::GetOverflows(*answer));
            };
            // If no dialog opens, nobody else will call done, and the routine would wait forever
            // without reaching the end screen.
            if (!dialogs->CreateDialog(DialogType::RecieveRewards, setUp, done)) done();
        });
    isWin ? _screen->PlayVictory(nullptr) : _screen->PlayDefeat();
}

}  // namespace game
