/*
 * Runs a fever from the count-in to the team's attack. PlayFever is the main thread of control: it
 * waits for the count-in, opens the input, and waits until the time is over and no erase is
 * running. Meanwhile Update counts the time down, and the touch handlers record paths and start
 * BeginFeverMatch. Both sides meet in _feverState and in _isPuzzlePlaying. Each erase adds its
 * pieces to _collectAttackAttribute, which has to be complete before BeginFeverAttack is awaited.
 */
#include "game/board/ZibuFeverController.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/base/Clock.h"
#include "game/board/ZibuCache.h"

using engine::Routine;
using engine::Seconds;
using engine::Signal;
using engine::Until;

namespace game {

void ZibuFeverController::Awake() {
    _puzzleManager = Get<ZibuManager>();
    _puzzleController = Get<ZibuPuzzleController>();
    _effectController = Get<BoardEffects>();
    _panelController = Get<FeverBattle>();
}

void ZibuFeverController::EnterFever() {
    if (_feverState != FeverState::FeverNone) return;
    PrepareCharacterBanners();
    // The collection is filled during play, so leftovers of the previous fever have to go before
    // the first erase.
    for (auto& column : _collectAttackAttribute) column.clear();
    _feverState = FeverState::FeverEnter;
    _puzzleController->SetFeverHint(_puzzleManager->GetFeverHint());
    StartRoutine(PlayFever());
}

Routine ZibuFeverController::PlayFever() {
    Signal counted;
    _feverCountDown->BeginCount([counted] { counted.Raise(); });
    // Update counts only in FeverInPlay, so the full time is shown during the count-in and none of
    // it is lost.
    _feverPlayTimer = GameRules().FeverElapse;
    _feverCountDown->ShowTime(_feverPlayTimer);
    co_await counted;

    _panelController->EnableLockCharaImage(true);
    _feverState = FeverState::FeverInPlay;
    _panelController->SetMainRoutine([this](Int2 cell, engine::Vec2) { OnFeverTouchDown(cell); },
                                     [this](Int2 cell) { OnFeverTouchUp(cell); });
    _isAcceptInput = true;
    // An erase that began in time is played to its end with all its combos, so that its pieces
    // still count.
    co_await Until([this] { return _feverState == FeverState::FeverTimeOver && !_isPuzzlePlaying; });

    _feverCountDown->CloseTimer();
    if (_effectController) _effectController->StopFeverFrameEffect();
    _puzzleController->HideFeverHint();
    // A path that the finger is still drawing counts, too.
    _panelController->ClearErasablePieces();
    _puzzleController->HideAllHint();
    _panelController->MatchZibudashPath(true);
    if (_puzzleManager->IsPathAvailable()) {
        // Awaited here rather than started on its own, so that the attack can't begin before the
        // last erase has been collected. The state is still FeverTimeOver, which keeps touches out
        // even when the match reopens the input.
        co_await BeginFeverMatch();
    } else {
        _puzzleController->ClearAllMaskedPiece();
        ShowReturnedPieces();
    }
    // From here on State() reports that no fever is running, although the attack is still to come.
    _feverState = FeverState::FeverNone;
    co_await BeginFeverAttack();
}

void ZibuFeverController::Update() {
    if (_feverState != FeverState::FeverInPlay) return;
    // The time also runs on during erases and drops, while the input is closed.
    _feverPlayTimer -= engine::Clock::Delta();
    _feverCountDown->ShowTime(_feverPlayTimer);
    if (_feverPlayTimer < 0) _feverState = FeverState::FeverTimeOver;
}

// --- The player's finger ---------------------------------------------------------------------------------

void ZibuFeverController::OnFeverTouchDown(Int2 cell) {
    if (_feverState != FeverState::FeverInPlay || !_isAcceptInput) return;
    _puzzleController->HideFeverHint();
    _panelController->RecordThePath(cell, !_tap.Touch(cell));
}

void ZibuFeverController::OnFeverTouchUp(Int2 cell) {
    // Done before the check, so that lifting the finger clears the marks even when the touch
    // itself no longer counts.
    _panelController->ClearErasablePieces();
    if (_feverState != FeverState::FeverInPlay || !_isAcceptInput) return;
    _puzzleController->HideAllHint();
    // A tap on a special piece sets it off. If the touch was no tap, or the cell held nothing to
    // set off, the recorded path is matched instead.
    if (!_tap.Release(cell) || !_puzzleManager->TapSpecialPiece(cell))
        _panelController->MatchZibudashPath(true);
    if (_puzzleManager->IsPathAvailable())
        StartRoutine(BeginFeverMatch());
    else
        ShowReturnedPieces();
}

// Redraws the board when a path that was too short has returned its special pieces to their cells.
void ZibuFeverController::ShowReturnedPieces() {
    if (_puzzleManager->IsSpecialPieceReturned())
        _puzzleController->SyncAllPuzzlePieces(_puzzleManager->PieceInfos());
}

// --- Erasing ---------------------------------------------------------------------------------------------

Routine ZibuFeverController::BeginFeverMatch() {
    // Tells PlayFever to wait, while the next flag keeps touches off the board as its pieces move.
    _isPuzzlePlaying = true;
    _isAcceptInput = false;
    co_await PieceErase(true);
    co_await _panelController->PieceDrop();
    // After each drop, looks for a further match and repeats until there is none. Only the
    // player's own erase passes true for creating special pieces; the combos pass false.
    while (_puzzleManager->RecordComboPath().IsAvailable) {
        co_await Seconds(0.3f);
        co_await PieceErase(false);
        co_await _panelController->PieceDrop();
    }
    // The input reopens only after this, so the player never gets a board without a move.
    co_await _panelController->ShuffleUntilCanMove();
    _isPuzzlePlaying = false;
    _isAcceptInput = true;
}

Routine ZibuFeverController::PieceErase(bool isCreateSpecial) {
    _puzzleController->StopAllActivedSpecialPiece();
    const ErasedPieceInfo* info = _puzzleManager->MatchPieceToErase(isCreateSpecial);
    // Nothing matched: leaves before anyone is told of an erase and before PieceEraseEnd.
    if (!info) co_return;
    _panelController->TellErased(*info);
    // Sorts the erased types by the column they came from.
    for (const ErasedPiece& piece : info->ErasedPieces)
        _collectAttackAttribute[piece.Coordinate.X].push_back(piece.ErasedType);

    Signal erased;
    _puzzleController->PieceEraseAnimation(*info, {}, [erased] { erased.Raise(); });
    co_await erased;
    // Pieces move between cells, so the index is asked for now instead of being remembered from
    // earlier.
    for (const PieceHex* piece : ZibuCache::ActiveSpecialList)
        _puzzleController->ActiveSpecialPiece(piece->Index());
    _panelController->PraisePath(*info);
    // Closes the erase after the last use of `info` and before the caller lets the pieces drop.
    _puzzleManager->PieceEraseEnd();
}

}  // namespace game
