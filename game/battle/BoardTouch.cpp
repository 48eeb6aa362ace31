/*
 * Turns screen touches into moves on the board. Listen converts a touch to a cell and lets tap_
 * judge it before the current listener runs. After ListenForPaths the listeners are OnDown, which
 * extends the path through Link, and OnUp, which taps a special piece or hands the path to Match,
 * then tells the host if a path is ready. ZibuManager holds the path, while the view, which may be
 * missing, only draws it.
 */
#include "game/battle/BoardTouch.h"

#include <algorithm>

#include "game/board/ZibuFeverController.h"
#include "game/board/ZibuInput.h"
#include "game/sound/SonqSoundManager.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

// Must come before any touch or path: the host and the pieces are used unchecked later, whereas
// input, view and fever may be null.
void BoardTouch::Use(const engine::Component& battle) {
    host_ = battle.Get<TouchHost>();
    pieces_ = battle.Get<ZibuManager>();
    board_.Use(battle.Get<ZibuPuzzleController>());
    input_ = battle.Get<ZibuInput>();
    fever_ = battle.Get<ZibuFeverController>();
}

// --- Touches ---

void BoardTouch::Listen(bool on) {
    if (!input_) return;
    if (!on) return input_->SetCallback({}, {});
    // Taps are recognised with any listeners, and also while the input is off. The listeners are copied,
    // since they may call SetListeners.
    input_->SetCallback(
        [this](engine::Vec2 position) {
            const Int2 cell = board_.CellAt(position);
            isShort_ = tap_.Touch(cell);
            if (const Down listener = onDown_) listener(cell, position);
        },
        [this](engine::Vec2 position) {
            const Int2 cell = board_.CellAt(position);
            isTap_ = tap_.Release(cell);
            if (const Up listener = onUp_) listener(cell);
        });
}

void BoardTouch::SetListeners(Down down, Up up) {
    onDown_ = std::move(down);
    onUp_ = std::move(up);
}

void BoardTouch::ListenForPaths() {
    SetListeners([this](Int2 cell, engine::Vec2) { OnDown(cell); }, [this](Int2 cell) { OnUp(cell); });
}

void BoardTouch::OnDown(Int2 cell) {
    if (host_->IsAcceptInput()) Link(cell, !isShort_);  // a quick tap doesn't grey the board
}

void BoardTouch::OnUp(Int2 cell) {
    // Comes before the input check, so a line still on the screen disappears even if the move has
    // ended during the touch.
    HideLine();
    if (!host_->IsAcceptInput()) return;
    if (board_) board_.View()->HideAllHint();

    // In a tutorial a tap counts only on a cell that the script accepts for this turn; otherwise
    // the release just ends the path.
    const bool isTap =
        isTap_ && !(host_->IsTutorial() && !TutorialManager::Instance()->IsMatchLink(host_->Turn(), cell));
    // A tap that TapSpecialPiece turns down falls through to Match, like the end of a drawn path.
    if (!isTap || !pieces_->TapSpecialPiece(cell)) Match(false);

    if (pieces_->IsPathAvailable()) {
        host_->TapBeginMatch();
    } else if (pieces_->IsSpecialPieceReturned()) {
        board_.Sync(pieces_->PieceInfos());
        MaskTutorialPiece();
    }
}

// --- The path ---

bool BoardTouch::Link(Int2 cell, bool isMask) {
    const auto& tutorial = *TutorialManager::Instance();
    const bool isOpen = tutorial.IsFinished || tutorial.IsInLink(host_->Turn(), cell);
    // A cell outside the tutorial's script is passed on as Int2::Empty, so it can't join the path.
    const PathUpdate update = pieces_->RecordThePath(isOpen ? cell : Int2::Empty);
    if (update.Path && !update.Path->empty()) {
        if (board_) board_.View()->DrawZibudashLineConnectHex(update, pieces_->GetPreview());
        if (auto* sounds = SonqSoundManager::Instance(); sounds && update.Change > 0)
            sounds->PostEvent(engine::SoundIdOf("Play_block_piece"), SoundType::SE);
    }
    // The tutorial's mask takes precedence. Without it, a negative RecordingAttribute lifts the
    // mask even when isMask is false.
    if (board_ && !MaskTutorialPiece()) {
        if (pieces_->RecordingAttribute() < 0) {
            board_.View()->ClearAllMaskedPiece();
        } else if (isMask) {
            for (const PieceHex* piece : pieces_->PieceArray()) {
                const bool isLinkable = piece->Type == ZibuAttribute::Empty || pieces_->IsLinkable(*piece);
                board_.View()->MaskRecordingPiece(piece->Index(), !isLinkable);
            }
        }
    }
    return update.Change != 0;
}

void BoardTouch::HideLine() {
    if (board_) board_.View()->ClearZibudashLine();
}

void BoardTouch::Match(bool isFever) {
    if (host_->IsTutorial()) {
        if (!IsTutorialPath()) {  // the player has to draw the script's path again
            if (board_) board_.View()->ClearAllPreview();
            pieces_->ClearZibudashPath();
            return;
        }
        // In a tutorial the caller's isFever is replaced by the fever controller's state, since
        // OnUp passes false even during fever.
        isFever = fever_ && fever_->State() == ZibuFeverController::FeverState::FeverInPlay;
    }
    pieces_->MatchZibudashPath(isFever);
    if (board_) board_.View()->ClearAllMaskedPiece();
}

void BoardTouch::CancelPath() {
    HideLine();
    pieces_->ClearZibudashPath();
    if (board_) {
        board_.View()->HideAllHint();
        board_.View()->ClearAllMaskedPiece();
        // Runs after the path is cleared, so the view is drawn from the pieces as they are without
        // it.
        board_.Sync(pieces_->PieceInfos());
    }
}

bool BoardTouch::IsTutorialPath() const {
    std::vector<int32_t> path;
    for (const PieceHex* piece : pieces_->GetConnectPath()) path.push_back(piece->Index());
    return TutorialManager::Instance()->IsMatchLink(host_->Turn(), path);
}

bool BoardTouch::MaskTutorialPiece() {
    // The script's targets are asked for from 0, one below the turn: turn 1 uses target 0.
    const auto* target = TutorialManager::Instance()->GetTurnLinkTarget(host_->Turn() - 1);
    if (!host_->IsTutorial() || !target) return false;
    // The answer is the same without a view, so callers don't depend on the display.
    if (!board_) return true;
    for (int32_t cell = 0; cell < BoardCells; ++cell) {
        const bool isTarget = std::ranges::find(*target, cell) != target->end();
        board_.View()->MaskRecordingPiece(cell, !isTarget);
        if (!isTarget) board_.View()->StopIdle(cell);
    }
    return true;
}

}  // namespace game
