/*
 * Follows the finger from cell to cell and turns the finished path into a match. The board changes
 * while the path grows: a special piece travels along by trading contents with each plain piece.
 * MovingSpecialStack remembers where each one was taken up, so that StepBack and
 * ReturnStackSpecialPiece can undo this. ConsumePathToMatch or ClearCurrPath ends the path, and
 * all of them share MatchResult.
 */
#include "game/board/ZibuPuzzleRule.h"

#include <algorithm>

#include "game/board/ZibuCache.h"

// Which cells a finger may link, and what happens to the special pieces on its way.
namespace game {
namespace {

// Coordinate isn't swapped: both pieces keep their cells and trade only their contents.
void SwitchPieceData(PieceHex& a, PieceHex& b) {
    std::swap(a.Type, b.Type);
    std::swap(a.SpecialType, b.SpecialType);
    std::swap(a.SpecialActive, b.SpecialActive);
}

bool IsSmall(PieceSpecial special) {
    return special == PieceSpecial::Blast || special == PieceSpecial::Bomb || special == PieceSpecial::XBomb;
}

}  // namespace

MatchedPiece::MatchedPiece() {
    Path.reserve(BoardCells);
    Root.reserve(BoardCells);
    MovingSpecialStack.reserve(BoardCells);
    Reset();
}

// Leaves Path and MovingSpecialStack alone, because ConsumePathToMatch still reads them
// afterwards. IsReturnSpecial stays too, as ClearCurrPath has it set just before.
void MatchedPiece::Reset() {
    IsAvailable = IsFever = false;
    Root.clear();
    MatchedBySpecial.Clear();
    SpecialCount = 0;
    Matched.fill(false);
    Preview.fill(false);
    FeverCleared.fill(false);
    for (const PieceSpecial special : {PieceSpecial::Blast, PieceSpecial::Bomb, PieceSpecial::XBomb})
        SetLinkableSpecial(special, true);
}

bool MatchedPiece::IsLinkableSpecial(PieceSpecial special) const {
    return linkableSpecial_[static_cast<int32_t>(special)];
}

// Ignores the large kinds: a path that already carries a special piece can never take one up.
void MatchedPiece::SetLinkableSpecial(PieceSpecial special, bool isLinkable) {
    if (IsSmall(special)) linkableSpecial_[static_cast<int32_t>(special)] = isLinkable;
}

void MatchedPiece::AddRoot(PieceHex& piece) {
    if (std::ranges::find(Root, &piece) == Root.end()) Root.push_back(&piece);
}

// Judges the contents only; RecordPath checks that the cells are neighbours. A red path takes red
// pieces, and also a special one if its last piece is plain.
bool ZibuPuzzleRule::IsLinkable(const PieceHex& piece) const {
    if (MatchResult.Path.empty() || MatchResult.Path.back() == &piece) return true;
    const PieceHex& last = *MatchResult.Path.back();
    const auto attribute = static_cast<ZibuAttribute>(MatchResult.CurrAttr);
    if (attribute != ZibuAttribute::None) {
        if (piece.Type == attribute || (piece.IsSpecial() && !last.IsSpecial())) return true;
    } else if (last.IsSpecial() && !piece.IsSpecial()) {
        return true;  // the first plain piece beside special ones sets the colour
    }
    // Two special pieces may meet if the new one is small and its kind hasn't been taken on this
    // path.
    return last.IsSpecial() && MatchResult.IsLinkableSpecial(piece.SpecialType);
}

PathUpdate ZibuPuzzleRule::RecordPath(PieceHex& piece) {
    auto& path = MatchResult.Path;
    if (std::ranges::find(path, &piece) != path.end()) {
        // Only the last cell but one means going back. Other cells of the path, such as the last
        // one while the finger rests, change nothing.
        if (path.size() < 2 || path[path.size() - 2] != &piece) return {};
        return StepBack(piece);
    }

    PieceHex* last = path.empty() ? nullptr : path.back();
    bool carries = false;
    if (!last) {
        MatchResult.CurrAttr = static_cast<int32_t>(piece.Type);
    } else {
        const auto& neighbours = ZibuCache::NeighbourCoordinate(last->Coordinate);
        if (!IsLinkable(piece) || std::ranges::find(neighbours, piece.Coordinate) == neighbours.end())
            return {.Path = &path};
        // Has to come before the exchange, after which `piece` no longer holds the colour.
        if (MatchResult.CurrAttr == static_cast<int32_t>(ZibuAttribute::None))
            MatchResult.CurrAttr = static_cast<int32_t>(piece.Type);
        carries = last->IsSpecial() && !piece.IsSpecial();
        // Pulls the special piece along: from a bomb in A to a red piece in B, A becomes red and B
        // the bomb.
        if (carries) SwitchPieceData(*last, piece);
    }
    path.push_back(&piece);
    if (!carries && piece.IsSpecial()) TakeSpecialPiece(piece, last);
    return {.Path = &path, .Change = 1};
}

// The finger went back to the cell before the last one.
PathUpdate ZibuPuzzleRule::StepBack(PieceHex& piece) {
    auto& path = MatchResult.Path;
    auto& taken = MatchResult.MovingSpecialStack;
    PieceHex& last = *path.back();
    // The latest special piece was taken up in this very cell, so it stays and gets back the kind
    // it had before a merge.
    if (last.IsSpecial() && !taken.empty() && taken.back().PrevCoord == last.Coordinate) {
        last.SpecialType = taken.back().PrevType;
        taken.pop_back();
        // That merge emptied the cell before. It gets back what was carried then, which may itself
        // be a merged kind.
        if (piece.Type == ZibuAttribute::Empty && !taken.empty()) {
            piece.Type = ZibuAttribute::None;
            piece.SpecialType = taken.back().CurrType;
        }
        MatchResult.SetLinkableSpecial(last.SpecialType, true);
    } else if (last.IsSpecial()) {
        // The special piece was only carried here, so it goes back by one cell.
        SwitchPieceData(last, piece);
    }
    path.pop_back();

    // The removed piece may have set the colour. If only special pieces are left, the next plain
    // piece sets it anew.
    const auto colored = std::ranges::find_if(path, &PieceHex::IsNormal);
    MatchResult.CurrAttr =
        static_cast<int32_t>(colored == path.end() ? ZibuAttribute::None : (*colored)->Type);
    return {.Path = &path, .Change = -1, .Removed = &last};
}

// A special piece that the path reaches joins it. A special piece that travels with the path already is
// merged into the new one.
void ZibuPuzzleRule::TakeSpecialPiece(PieceHex& piece, PieceHex* last) {
    const PieceSpecial taken = piece.SpecialType;
    if (last && last->IsSpecial()) {
        // The carried kind decides: a Bomb that meets a Blast gives a HyperBomb, which then meets
        // an XBomb and gives a HyperBlast.
        const bool isLarge = !IsSmall(last->SpecialType);
        last->Type = ZibuAttribute::Empty;
        piece.SpecialType = isLarge ? PieceSpecial::HyperBlast : PieceSpecial::HyperBomb;
    }
    MatchResult.MovingSpecialStack.push_back({piece.SpecialType, taken, piece.Coordinate});
    MatchResult.SetLinkableSpecial(taken, false);
}

const CellFlags& ZibuPuzzleRule::PreviewEraseArea() {
    MatchResult.Preview.fill(false);
    const auto length = static_cast<int32_t>(MatchResult.Path.size());
    // A single touched piece gets a preview too, but a longer path only once it has the length for
    // a match.
    if (length == 1 || length >= Parameters().ZibuDashNum)
        for (const PieceHex* piece : MatchResult.Path) PreviewSpecialPiece(*piece);
    return MatchResult.Preview;
}

void ZibuPuzzleRule::ConsumePathToMatch(bool isFever) {
    auto& path = MatchResult.Path;
    MatchResult.Reset();
    MatchResult.IsFever = isFever;
    if (static_cast<int32_t>(path.size()) < Parameters().ZibuDashNum) {
        if (!path.empty()) ReturnStackSpecialPiece();
    } else {
        MatchResult.IsAvailable = true;
        MatchResult.AddRoot(*path.front());
        for (PieceHex* piece : path) {
            if (!piece->IsSpecial()) {
                // Counts the plain pieces of the path, not the special ones.
                ++MatchResult.SpecialCount;
                if (isFever) RecordFeverPath(*piece);
            }
            RecordSpecialPiece(*piece);
            MatchResult.Matched[piece->Index()] = true;
        }
        MatchResult.SpecialCoordinate = path.back()->Coordinate;
    }
    if (isFever) {
        MatchResult.FeverCleared = MatchResult.Matched;
        // What remains are the matched cells beyond the path itself.
        for (const PieceHex* piece : path) MatchResult.FeverCleared[piece->Index()] = false;
    }
    ForgetPath();
}

void ZibuPuzzleRule::ClearCurrPath() {
    // Comes before ForgetPath, which drops the path and the stack that this needs.
    ReturnStackSpecialPiece();
    MatchResult.Reset();
    ForgetPath();
}

void ZibuPuzzleRule::ForgetPath() {
    MatchResult.Path.clear();
    MatchResult.CurrAttr = -1;
    MatchResult.MovingSpecialStack.clear();
}

// Each special piece changes places with the piece that now lies where the path took it up. The plain pieces
// that the special piece has passed stay where they are.
void ZibuPuzzleRule::ReturnStackSpecialPiece() {
    auto& taken = MatchResult.MovingSpecialStack;
    // Noted now, since the loop below empties the stack.
    MatchResult.IsReturnSpecial = !taken.empty();
    std::array<PieceHex*, BoardCells> specials;
    size_t count = 0;
    for (PieceHex* piece : MatchResult.Path)
        if (piece->IsSpecial()) specials[count++] = piece;
    // Goes backwards, so the special piece furthest along meets the top of the stack. A bomb
    // carried from A to C changes places with what now lies in A.
    while (count > 0 && !taken.empty()) {
        PieceHex& piece = *specials[--count];
        piece.Type = ZibuAttribute::None;
        piece.SpecialType = taken.back().PrevType;
        SwitchPieceData(At(taken.back().PrevCoord), piece);
        taken.pop_back();
    }
}

}  // namespace game
