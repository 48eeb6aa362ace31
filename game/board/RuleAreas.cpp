/*
 * Works out which cells a special piece takes and writes them into MatchResult. ForEachCellOf
 * walks the area and hands each cell on; recording marks cells for erasing, previewing marks them
 * for display only. The Record methods add to what is already there, so several pieces can be
 * gathered into one result, and a caller that wants a fresh one resets it first, as
 * TapSpecialPiece does.
 */
#include "game/board/ZibuPuzzleRule.h"

#include "game/board/ZibuCache.h"

// What special pieces erase.
namespace game {
namespace {

constexpr int32_t Up = 0, Down = 3;

// Calls `take` for each cell of a special piece's area, in order. The piece's own cell may be missing: the
// callers add it. The flag tells whether the cell counts as hit by the special piece.
template <class Take>
void ForEachCellOf(PieceSpecial special, Int2 root, Take take) {
    // Once a walk has left the board it stays at Int2::Empty, which must not be used as an index
    // into the neighbour table.
    const auto next = [](Int2 cell, int32_t direction) {
        return cell == Int2::Empty ? cell : ZibuCache::NeighbourCoordinate(cell)[direction];
    };
    const auto hit = [&](Int2 cell) {
        if (cell != Int2::Empty) take(CoordToIndex(cell), true);
    };
    const auto line = [&](int32_t direction) {
        Int2 cell = root;
        for (int32_t i = 0; i < Constants::BLAST_LEN; ++i) hit(cell = next(cell, direction));
    };

    switch (special) {
        case PieceSpecial::Single:
            break;
        case PieceSpecial::Bomb:
            for (int32_t direction = 0; direction < Constants::HEX; ++direction) hit(next(root, direction));
            break;
        case PieceSpecial::XBomb:
            // Every direction except Up and Down, which gives the four slanting arms.
            for (const int32_t direction : {1, 2, 4, 5}) line(direction);
            break;
        case PieceSpecial::Blast: {
            Int2 up = root, down = root;
            // Takes turns upwards and downwards, so that the cells come in order of their distance
            // from the piece.
            for (int32_t i = 0; i < Constants::BLAST_LEN; ++i) {
                hit(up = next(up, Up));
                hit(down = next(down, Down));
            }
            break;
        }
        case PieceSpecial::HyperBomb:
            for (int32_t direction = 0; direction < Constants::HEX; ++direction) line(direction);
            break;
        case PieceSpecial::HyperBlast: {
            // The piece's own column and the nearest ones, right before left.
            const auto column = [&](int32_t x) {
                if (x < 0 || x >= BoardSize.X) return 0;
                // The lowest row is taken as well, but with the flag false: RecordSpecialPiece
                // then marks it as matched without adding it to MatchedBySpecial.
                for (int32_t y = 0; y < BoardSize.Y; ++y) take(CoordToIndex({x, y}), y > 0);
                return 1;
            };
            int32_t count = column(root.X);
            // A column beyond the edge counts 0, so the other side makes up for it. If three
            // columns were wanted from column 0, the order would be 0, 1, 2. The loop ends only if
            // the board has at least HYPER_BLAST_COL columns.
            for (int32_t away = 1; count < Constants::HYPER_BLAST_COL; ++away) {
                count += column(root.X + away);
                if (count < Constants::HYPER_BLAST_COL) count += column(root.X - away);
            }
            break;
        }
    }
}

}  // namespace

void ZibuPuzzleRule::RecordSpecialPiece(PieceHex& piece) {
    // A special piece that was merged on a path has the type Empty and is passed over here, so it
    // doesn't go off by itself.
    if (piece.Type != ZibuAttribute::None || !piece.IsSpecial()) return;
    piece.SpecialActive = true;
    MatchResult.IsAvailable = true;
    MatchResult.AddRoot(piece);
    MatchResult.Matched[piece.Index()] = true;
    ForEachCellOf(piece.SpecialType, piece.Coordinate, [&](int32_t cell, bool isHit) {
        MatchResult.Matched[cell] = true;
        if (isHit) MatchResult.MatchedBySpecial.Add(cell, piece.SpecialType);
    });
}

void ZibuPuzzleRule::PreviewSpecialPiece(const PieceHex& piece) {
    if (piece.Type != ZibuAttribute::None || !piece.IsSpecial()) return;
    MatchResult.Preview[piece.Index()] = true;
    ForEachCellOf(piece.SpecialType, piece.Coordinate,
                  [&](int32_t cell, bool) { MatchResult.Preview[cell] = true; });
}

// Treats the piece as the centre of a Bomb area, whatever its own type is. Unlike
// RecordSpecialPiece it leaves SpecialActive alone.
void ZibuPuzzleRule::RecordFeverPath(PieceHex& piece) {
    MatchResult.IsAvailable = true;
    MatchResult.AddRoot(piece);
    MatchResult.Matched[piece.Index()] = true;
    ForEachCellOf(PieceSpecial::Bomb, piece.Coordinate, [&](int32_t cell, bool) {
        MatchResult.Matched[cell] = true;
        MatchResult.MatchedBySpecial.Add(cell, PieceSpecial::Bomb);
    });
}

void ZibuPuzzleRule::TapSpecialPiece(PieceHex& piece) {
    // Has to come before the recording, which only adds marks; otherwise cells of an earlier path
    // would be erased too.
    MatchResult.Reset();
    ForgetPath();
    RecordSpecialPiece(piece);
}

// Picks the entry with the highest count that the path reaches. With entries for 5 and 8, for
// example, 7 pieces give the one for 5, and 4 pieces give Single. Of entries with equal counts the
// first one met wins.
PieceSpecial ZibuPuzzleRule::CreatedSpecial(int32_t plainPieces) const {
    PieceSpecial best = PieceSpecial::Single;
    int32_t most = 0;
    for (const auto& [special, count] : Parameters().SpecialCountDict)
        if (count <= plainPieces && count > most) {
            best = special;
            most = count;
        }
    return best;
}

}  // namespace game
