/*
 * Answers whether the player can move at all, which move to propose, and which groups to highlight
 * for fever. The searches read the pieces and compare neighbouring types through the tables of
 * ZibuCache. FindAutoPlay and GetFeverHint return references to members that their next call
 * overwrites, so a caller that needs a result for longer has to copy it.
 */
#include "game/board/ZibuPuzzleRule.h"

#include <algorithm>

#include "game/board/ZibuCache.h"

// Which moves the board offers.
namespace game {

void AutoPlayResult::Reset() {
    SpecialPiece = Int2::Empty;
    MovablePiece.clear();
}

bool ZibuPuzzleRule::CheckCanMove() const {
    for (const auto& column : pieces_)
        for (const PieceHex* piece : column)
            if (piece->IsSpecial()) return true;
    // A piece and two neighbours of its colour are a path that leads through it.
    const int32_t wanted = Parameters().ZibuDashNum;
    for (const auto& column : pieces_)
        for (const PieceHex* piece : column) {
            // The piece itself counts as the first, so with a wanted length of 3 its second
            // neighbour of the same type settles it.
            int32_t linked = 1;
            for (const Int2 cell : ZibuCache::NeighbourCoordinate(piece->Coordinate))
                if (cell != Int2::Empty && At(cell).Type == piece->Type && ++linked >= wanted) return true;
        }
    return false;
}

// Fills either SpecialPiece or MovablePiece, never both; if both are empty, there is no move. The
// order of `scan` decides which special piece is proposed.
const AutoPlayResult& ZibuPuzzleRule::FindAutoPlay(const std::array<PieceHex*, BoardCells>& scan) {
    AutoResult.Reset();
    if (const auto special = std::ranges::find_if(scan, &PieceHex::IsSpecial); special != scan.end()) {
        AutoResult.SpecialPiece = (*special)->Coordinate;
        return AutoResult;
    }

    // Flips the flag on each search that gets this far, so that proposals come from opposite ends
    // of the board in turn.
    const bool upwards = std::exchange(_autoOrderX, !_autoOrderX);
    for (int32_t i = 0; i < BoardCells; ++i) {
        // By columns from the lower left, or by rows from the upper right.
        const Int2 cell =
            upwards ? Int2{i / BoardSize.Y, i % BoardSize.Y} : ZibuCache::GetCoordByIndex(BoardCells - 1 - i);
        // A failed attempt leaves MovablePiece untouched, so it is still empty when no cell works.
        if (FindAutoPath(cell)) break;
    }
    return AutoResult;
}

// A path that leads through the cell, lengthened at both ends as far as it goes.
bool ZibuPuzzleRule::FindAutoPath(Int2 cell) {
    auto& path = AutoResult.MovablePiece;
    const ZibuAttribute attribute = At(cell).Type;
    // The first two neighbours of the same type, in order of direction. They become the two ends
    // of the path, with the cell between them.
    std::array<Int2, 2> ends;
    size_t count = 0;
    for (const Int2 neighbour : ZibuCache::NeighbourCoordinate(cell))
        if (count < 2 && neighbour != Int2::Empty && At(neighbour).Type == attribute)
            ends[count++] = neighbour;
    if (count < 2) return false;

    path = {ends[1], cell, ends[0]};
    // Takes the first fitting neighbour that isn't on the path yet. It never goes back on a
    // choice, so the path can't be extended further but need not be the longest one.
    const auto next = [&](Int2 from) {
        for (const Int2 neighbour : ZibuCache::NeighbourCoordinate(from))
            if (neighbour != Int2::Empty && At(neighbour).Type == attribute &&
                std::ranges::find(path, neighbour) == path.end())
                return neighbour;
        return Int2::Empty;
    };
    // Each cell is inserted before the next search, which relies on finding it in the path;
    // otherwise the walk could turn back on itself. The back end gets what the front has left
    // over.
    for (Int2 front = next(path.front()); front != Int2::Empty; front = next(front))
        path.insert(path.begin(), front);
    for (Int2 back = next(path.back()); back != Int2::Empty; back = next(back)) path.push_back(back);
    return true;
}

const CellFlags& ZibuPuzzleRule::GetFeverHint() {
    constexpr int32_t Groups = 2;
    _feverHint.fill(false);
    CellFlags seen{};
    int32_t found = 0;
    for (const auto& column : pieces_)
        for (const PieceHex* first : column) {
            // Special and merged pieces have no colour and start no group.
            if (seen[first->Index()] || !first->IsNormal()) continue;
            // Serves as both the queue and the result of the flood fill. It can't overflow,
            // because `seen` lets each cell in only once.
            std::array<int32_t, BoardCells> group{first->Index()};
            int32_t count = 1;
            seen[first->Index()] = true;
            for (int32_t i = 0; i < count; ++i)
                for (const int32_t cell : ZibuCache::NeighbourIndex(ZibuCache::GetCoordByIndex(group[i]))) {
                    // The index is -1 beyond the edge, so this test has to come before the lookup
                    // in `seen`.
                    if (cell < 0 || seen[cell] || At(cell).Type != first->Type) continue;
                    seen[cell] = true;
                    group[count++] = cell;
                }
            // A group that is too small stays marked as seen, so its other cells don't start the
            // same search again.
            if (count < Parameters().ZibuDashNum) continue;
            for (int32_t i = 0; i < count; ++i) _feverHint[group[i]] = true;
            // Stops at the second group that is large enough; later ones aren't marked, even if
            // they are larger.
            if (++found == Groups) return _feverHint;
        }
    return _feverHint;
}

}  // namespace game
