/*
 * Works out what a match erases. MatchPieceToErase reads the rule manager's MatchResult and
 * spreads from its roots, so _erasedPieceInfo lists the cells by distance. A special piece that is
 * hit can go into ZibuCache::ActiveSpecialList instead; RecordComboPath later takes one such piece
 * per call and records it as the next match. The piece's State carries the progress: EraseBegin
 * when it is listed, then EraseEnd through PieceEraseEnd, or Replaced where a special piece will
 * appear.
 */
#include "game/board/ZibuManager.h"

#include <algorithm>

#include "game/board/ZibuCache.h"
#include "game/tutorial/TutorialManager.h"

// How the board erases a match, and which special pieces go off.
namespace game {

bool ZibuManager::TapSpecialPiece(Int2 cell) {
    PieceHex* piece = GetPieceAt(cell);
    // A quick flick from one special piece to the next is a path, not a tap. A piece that the path has merged
    // into another can't be tapped, either.
    if (!piece || !piece->IsSpecial() || piece->Type != ZibuAttribute::None || GetConnectPath().size() > 1)
        return false;
    if (isTutorial_ && !TutorialManager::Instance()->IsMatchLink(Turn(), cell)) return false;
    _ruleManager.TapSpecialPiece(*piece);
    return IsPathAvailable();
}

// Takes the piece that has waited longest. It must leave the list here, as AddToErasedInfo passes
// over pieces that still wait. Its SpecialActive stays true, and this is what lets AddToErasedInfo
// erase it now instead of queueing it again.
const MatchedPiece& ZibuManager::RecordComboPath() {
    _ruleManager.MatchResult.Reset();
    auto& waiting = ZibuCache::ActiveSpecialList;
    if (!waiting.empty()) {
        PieceHex& next = *waiting.front();
        waiting.erase(waiting.begin());
        _ruleManager.RecordSpecialPiece(next);
    }
    return _ruleManager.MatchResult;
}

const ErasedPieceInfo* ZibuManager::MatchPieceToErase(bool isCreateSpecial) {
    // Emptied even if there is no match, so that the list can't still hold a special piece from
    // the erase before.
    ZibuCache::CreatingSpecialList.clear();
    const MatchedPiece& match = _ruleManager.MatchResult;
    if (!match.IsAvailable) return nullptr;

    _erasedPieceInfo.Reset();
    _erasedPieceSet.fill(false);
    _erasedPieceInfo.SpecialErased = match.SpecialCount;
    _erasedPieceInfo.SpecialCoordinate = match.SpecialCoordinate;
    _erasedPieceInfo.HitBySpecial = match.MatchedBySpecial;
    // The order counts from here on: the neighbours need the finished set of erased cells and the
    // hits copied above, and the total needs the counts that the spreading has made.
    ExpandRootToPiece();
    CollectErasedNeighbour();
    if (match.IsFever)
        for (ErasedPiece& erased : _erasedPieceInfo.ErasedPieces)
            erased.IsFeverClear = match.FeverCleared[CoordToIndex(erased.Coordinate)];
    _erasedPieceInfo.CalculateTotal();
    if (isCreateSpecial) CreateSpecialPieces();
    return &_erasedPieceInfo;
}

// Spreads from the roots cell by cell over the whole board, and so reaches pieces that aren't linked to a
// root, too. Of two roots at the same distance, the first counts.
void ZibuManager::ExpandRootToPiece() {
    const MatchedPiece& match = _ruleManager.MatchResult;
    // A cell is marked as reached when it enters the queue, so no neighbour enters twice. Only the
    // first `count` entries of the queue are ever read.
    std::array<int32_t, BoardCells> queue, distance{};
    CellFlags reached{};
    int32_t count = 0;
    // Matched cells still to be found. At 0 the search ends early, without visiting the rest of
    // the board.
    auto left = std::ranges::count(match.Matched, true);
    for (PieceHex* root : match.Root) {
        // Roots are erased even if Matched doesn't contain them, which is why `left` only falls
        // for those that it does. Only for roots does UseZibuDash decide whether a special piece
        // may wait.
        AddToErasedInfo(*root, 0, ParameterManager::Instance()->Parameters.UseZibuDash);
        if (match.Matched[root->Index()]) --left;
        reached[root->Index()] = true;
        queue[count++] = root->Index();
    }
    for (int32_t i = 0; i < count && left > 0; ++i)
        for (const int32_t cell : ZibuCache::NeighbourIndex(ZibuCache::GetCoordByIndex(queue[i]))) {
            if (cell < 0 || reached[cell]) continue;
            reached[cell] = true;
            distance[cell] = distance[queue[i]] + 1;
            queue[count++] = cell;
            // An unmatched cell isn't erased, but it stays in the queue as a bridge: a matched
            // cell right behind it, two steps from the root, gets distance 2.
            if (!match.Matched[cell]) continue;
            AddToErasedInfo(*GetPieceAt(cell), distance[cell], true);
            --left;
        }
}

// A special piece that is hit may wait: then it goes off after the next drop.
void ZibuManager::AddToErasedInfo(PieceHex& piece, int32_t distance, bool mayWait) {
    auto& waiting = ZibuCache::ActiveSpecialList;
    if (_erasedPieceSet[piece.Index()] || std::ranges::find(waiting, &piece) != waiting.end()) return;
    // The first hit only marks the piece and queues it. When its own turn comes, SpecialActive is
    // already true, so the piece falls through to the erase below.
    if (mayWait && piece.Type != ZibuAttribute::Empty && piece.IsSpecial() && !piece.SpecialActive) {
        piece.SpecialActive = true;
        waiting.push_back(&piece);
        return;
    }
    // Copies the look of the piece now, because PieceEraseEnd resets SpecialType later.
    _erasedPieceInfo.ErasedPieces.push_back({.Coordinate = piece.Coordinate,
                                             .ErasedType = piece.Type,
                                             .SpecialType = piece.SpecialType,
                                             .Distance = distance});
    if (!piece.IsSpecial()) ++_erasedPieceInfo.ErasedAttributeCount[static_cast<int32_t>(piece.Type)];
    piece.SpecialActive = false;
    piece.State = PieceHex::PieceState::EraseBegin;
    _erasedPieceSet[piece.Index()] = true;
}

// Links each cell erased by the path with its erased neighbours. Cells that a special piece's area
// has hit get no links and are not linked to, so the links never cross from the path into such an
// area.
void ZibuManager::CollectErasedNeighbour() {
    const SpecialHits& hits = _erasedPieceInfo.HitBySpecial;
    for (ErasedPiece& erased : _erasedPieceInfo.ErasedPieces) {
        erased.ErasedBySpecial = hits.At(CoordToIndex(erased.Coordinate));
        if (erased.ErasedBySpecial != PieceSpecial::Single) continue;
        const auto& neighbours = ZibuCache::NeighbourIndex(erased.Coordinate);
        for (int32_t i = 0; i < Constants::HEX; ++i)
            if (neighbours[i] >= 0 && _erasedPieceSet[neighbours[i]] && !hits.Has(neighbours[i]))
                erased.ErasedNeighbour[i] = ZibuCache::GetCoordByIndex(neighbours[i]);
    }
}

// The count of plain pieces on the path decides the kind; Single means that it earns none. This
// has to run after the spreading, which would otherwise set State back to EraseBegin.
void ZibuManager::CreateSpecialPieces() {
    const PieceSpecial special = _ruleManager.CreatedSpecial(_erasedPieceInfo.SpecialErased);
    PieceHex* piece = GetPieceAt(_erasedPieceInfo.SpecialCoordinate);
    if (special == PieceSpecial::Single || !piece) return;
    ZibuCache::CreatingSpecialList.push_back({.Coordinate = piece->Coordinate, .SpecialType = special});
    piece->State = PieceHex::PieceState::Replaced;
}

void ZibuManager::PieceEraseEnd() {
    for (PieceHex& piece : pieces_) {
        // Replaced cells are skipped here, and so keep their state and SpecialType.
        if (piece.State != PieceHex::PieceState::EraseBegin) continue;
        piece.State = PieceHex::PieceState::EraseEnd;
        piece.SpecialType = PieceSpecial::Single;
    }
}

}  // namespace game
