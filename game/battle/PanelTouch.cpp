/*
 * Turns touches into a path of linked pieces and starts the match when the finger lifts. The
 * input's callbacks pass through OnTouchDown and OnTouchUp to a replaceable pair of listeners,
 * which SetMainRoutine swaps. The main pair records the path in the puzzle manager while touching,
 * then on release decides between a tapped special piece and a linked path. The tutorial can
 * filter cells, set its own mask or hold back a match.
 */
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuInput.h"
#include "game/sound/SonqSoundManager.h"
#include "game/tutorial/TutorialManager.h"

// What the finger does on the board. Its touches go to whoever is listening: the player's links here, fever's
// own, or nobody.
namespace game {

void ZibuPanelController::ListenToTouches(bool on) {
    if (!_puzzleInput) return;
    if (on) {
        _puzzleInput->SetCallback([this](engine::Vec2 position) { OnTouchDown(position); },
                                  [this](engine::Vec2 position) { OnTouchUp(position); });
    } else {
        _puzzleInput->SetCallback({}, {});
    }
}

void ZibuPanelController::OnTouchDown(engine::Vec2 position) {
    // Calls a copy, because a listener may itself call SetMainRoutine, which would otherwise
    // destroy the function while it is running.
    if (const TouchDown listener = _onTouchDown) listener(_board.CellAt(position), position);
}

void ZibuPanelController::OnTouchUp(engine::Vec2 position) {
    if (const TouchUp listener = _onTouchUp) listener(_board.CellAt(position));
}

void ZibuPanelController::SetMainRoutine(TouchDown down, TouchUp up) {
    _onTouchDown = std::move(down);
    _onTouchUp = std::move(up);
}

void ZibuPanelController::SetMainTouches() {
    SetMainRoutine([this](Int2 cell, engine::Vec2) { OnMainTouchDown(cell); },
                   [this](Int2 cell) { OnMainTouchUp(cell); });
}

void ZibuPanelController::OnMainTouchDown(Int2 cell) {
    if (!_isAcceptInput) return;
    RecordThePath(cell, !_tap.Touch(cell));  // a quick tap doesn't grey the board
}

bool ZibuPanelController::RecordThePath(Int2 cell, bool isMask) {
    const PathUpdate update = _puzzleManager->RecordThePath(FilterTutorialLink(cell));
    if (update.Path && !update.Path->empty()) {
        if (_board) _board.View()->DrawZibudashLineConnectHex(update, _puzzleManager->GetPreview());
        // The sound plays only when the path grows. The return value also reports a path that got
        // shorter.
        if (auto* sounds = SonqSoundManager::Instance(); sounds && update.Change > 0)
            sounds->PostEvent(engine::SoundIdOf("Play_block_piece"), SoundType::SE);
    }
    if (_board && !MaskTutorialPiece()) {
        // A negative attribute means that no link is being recorded, so nothing stays greyed.
        // Otherwise, without isMask, the present masks are left as they are.
        if (_puzzleManager->RecordingAttribute() < 0) {
            _board.View()->ClearAllMaskedPiece();
        } else if (isMask) {
            for (const PieceHex* piece : _puzzleManager->PieceArray()) {
                const bool isOpen = piece->Type == ZibuAttribute::Empty || _puzzleManager->IsLinkable(*piece);
                _board.View()->MaskRecordingPiece(piece->Index(), !isOpen);
            }
        }
    }
    return update.Change != 0;
}

void ZibuPanelController::OnMainTouchUp(Int2 cell) {
    // Comes before the input check, so that the drawn line disappears even if input was closed
    // while the finger was down.
    ClearErasablePieces();
    if (!_isAcceptInput) return;
    if (_board) _board.View()->HideAllHint();

    // In a tutorial, a tap counts only on a cell that the script accepts for this turn; elsewhere
    // the release is handled as a link.
    const bool isTap = _tap.Release(cell) && !(_puzzleParam.IsTutorial() &&
                                               !TutorialManager::Instance()->IsMatchLink(Turn(), cell));
    // The path is matched after a drag, and also after a tap that hit no special piece.
    if (!isTap || !_puzzleManager->TapSpecialPiece(cell)) MatchZibudashPath(false);

    if (_puzzleManager->IsPathAvailable()) {
        TapBeginMatch();
    } else if (_puzzleManager->IsSpecialPieceReturned()) {
        _board.Sync(_puzzleManager->PieceInfos());
        MaskTutorialPiece();
    }
}

void ZibuPanelController::ClearErasablePieces() {
    if (_board) _board.View()->ClearZibudashLine();
}

void ZibuPanelController::MatchZibudashPath(bool isFever) {
    // When the tutorial takes over the release, both the recorded path and the masks stay
    // untouched.
    if (MatchTutorialPiece()) return;
    _puzzleManager->MatchZibudashPath(isFever);
    if (_board) _board.View()->ClearAllMaskedPiece();
}

// Takes the path from under the finger, and puts back what it has carried.
void ZibuPanelController::DropPath() {
    ClearErasablePieces();
    _puzzleManager->ClearZibudashPath();
    if (_board) {
        _board.View()->HideAllHint();
        _board.View()->ClearAllMaskedPiece();
        _board.Sync(_puzzleManager->PieceInfos());
    }
    _tap = {};
}

void ZibuPanelController::TapBeginMatch() {
    // Both flags are set before the routine starts, so that they hold from its first step.
    _shouldCreateSpecial = true;
    SetAcceptInput(false);
    StartRoutine(BeginPieceMatchProcess());
}

}  // namespace game
