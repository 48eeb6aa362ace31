/*
 * Owns the pieces of the board, fills it at random or from the tutorial's script, and shuffles it.
 * The pieces live in pieces_; _pieceInfos finds them by cell, and _pieceArray holds the same
 * pointers in an order of its own. Tracing a path is left to _ruleManager.
 */
#include "game/board/ZibuManager.h"

#include "engine/objects/Object.h"
#include "framework/shared/CommonFunc.h"
#include "framework/util/Collections.h"
#include "game/board/ZibuCache.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

ZibuManager::ZibuManager() : _ruleManager(_pieceInfos) {
    dropResult_.reserve(BoardCells);
    shuffleList_.reserve(BoardCells);
    for (int32_t i = 0; i < BoardCells; ++i) {
        const Int2 cell = ZibuCache::GetCoordByIndex(i);
        pieces_[i].Coordinate = cell;
        // Both tables point into this object's own pieces_, so a plain copy of them would still
        // point here.
        _pieceInfos[cell.X][cell.Y] = _pieceArray[i] = &pieces_[i];
    }
}

void ZibuManager::Awake() {
    battle_ = GetObject().Get<BoardBattle>();
    isTutorial_ = ParameterManager::Instance()->EnterPuzzleParameter.IsTutorial();
    InitPieceInfos();
    _canMovePuzzle = true;
}

// The list is static, and would point to destroyed pieces.
void ZibuManager::OnDestroy() { ZibuCache::ActiveSpecialList.clear(); }

void ZibuManager::InitPieceInfos() {
    // The old path goes first, as returning its special pieces writes to the board that is
    // refilled below.
    ClearZibudashPath();
    ZibuCache::ActiveSpecialList.clear();
    ZibuCache::CreatingSpecialList.clear();
    for (int32_t x = 0; x < BoardSize.X; ++x)
        for (int32_t y = 0; y < BoardSize.Y; ++y) {
            PieceHex& piece = *_pieceInfos[x][y];
            // Replaces the whole piece, so nothing of its former state outlives the refill.
            piece = {.Type = GetRandomAttr(), .Coordinate = {x, y}};
            const TutorialPieceDrop scripted =
                isTutorial_ ? TutorialManager::Instance()->GetTutorialPiece(x, y) : TutorialPieceDrop();
            // A default entry scripts nothing for this cell, and the random piece stays.
            if (scripted != TutorialPieceDrop()) {
                piece.Type = scripted.Attribute;
                piece.SpecialType = scripted.Special;
            }
            _pieceArray[piece.Index()] = &piece;
        }
}

// Draws from the running sums of the rates. Rates that begin 1, 2, 1 give the sums 1, 3, 4, and a
// draw of 2.5 takes the second attribute.
ZibuAttribute ZibuManager::GetRandomAttr() const {
    const auto& rates = ParameterManager::Instance()->Parameters.DropRate;
    std::array<float, Constants::ATTRIBUTE_MAX> sums;
    float total = 0;
    for (int32_t i = 0; i < Constants::ATTRIBUTE_MAX; ++i) sums[i] = total += rates[i];
    const float drawn = CommonFunc::RandomFloat(0, total);
    // The last attribute is also taken when `drawn` is the total itself.
    int32_t i = 0;
    while (i < Constants::ATTRIBUTE_MAX - 1 && drawn >= sums[i]) ++i;
    return Constants::ATTRIBUTE_POOL[i];
}

PieceHex* ZibuManager::GetPieceAt(Int2 cell) const {
    return IsInside(cell) ? _pieceInfos[cell.X][cell.Y] : nullptr;
}
PieceHex* ZibuManager::GetPieceAt(int32_t index) const {
    return GetPieceAt(ZibuCache::GetCoordByIndex(index));
}

PathUpdate ZibuManager::RecordThePath(Int2 cell) {
    PieceHex* piece = GetPieceAt(cell);
    return piece ? _ruleManager.RecordPath(*piece) : PathUpdate();
}

// Moves the contents while the piece objects keep their cells. If the list begins with 5, what lay
// in cell 0 goes to cell 5.
const std::vector<int32_t>& ZibuManager::ShufflePieces() {
    shuffleList_.clear();
    for (const PieceHex* piece : _pieceArray) shuffleList_.push_back(piece->Index());
    ListExtension::Shuffle(shuffleList_);

    std::array<std::pair<ZibuAttribute, PieceSpecial>, BoardCells> contents;
    for (const auto& column : _pieceInfos)
        for (PieceHex* piece : column) {
            _pieceArray[piece->Index()] = piece;
            // All contents are copied before the first is written, because each cell is both
            // source and target.
            contents[piece->Index()] = {piece->Type, piece->SpecialType};
        }
    for (int32_t i = 0; i < BoardCells; ++i) {
        PieceHex& target = *_pieceArray[shuffleList_[i]];
        std::tie(target.Type, target.SpecialType) = contents[i];
    }
    return shuffleList_;
}

}  // namespace game
