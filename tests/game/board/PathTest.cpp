/*
 * Tests how a path grows, shrinks and ends while a finger moves from cell to cell. RecordThePath
 * takes one cell at a time and answers with a change of 1, 0 or -1; MatchZibudashPath closes the
 * path and ClearZibudashPath drops it. Special pieces move and merge on the board itself during
 * recording, so each way back has to restore them, which the tests check by comparing boards as
 * text.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "game/board/ZibuCache.h"
#include "tests/game/board/BoardText.h"

using namespace game;

namespace {

// As numbers, since RecordingAttribute returns one: None while the path has no colour yet, and -1
// when nothing is recorded.
constexpr int None = static_cast<int>(ZibuAttribute::None), Fire = static_cast<int>(ZibuAttribute::Fire);

class PathTest : public BoardTest {
protected:
    int Touch(int x, int y) { return board.RecordThePath({x, y}).Change; }
};

// An index is row times 7 plus column, so (3, 2) is 17 and the cell above it 24. Odd columns lie
// half a cell higher: the right-hand neighbours of (3, 2) are in rows 3 and 2, those of an even
// column in its own row and the one below.
TEST(BoardCellsTest, LieBesideOneAnother) {
    constexpr int No = -1;
    const struct {
        Int2 cell;
        std::array<int, 6> neighbours;  // clockwise from above
    } cases[] = {
        {{0, 0}, {7, 1, No, No, No, No}},
        {{6, 4}, {No, No, No, 27, 26, 33}},
        {{1, 0}, {8, 9, 2, No, 0, 7}},
        {{3, 2}, {24, 25, 18, 10, 16, 23}},
    };
    for (const auto& [cell, neighbours] : cases)
        EXPECT_EQ(ZibuCache::NeighbourIndex(cell), neighbours) << cell.ToString();
    for (int from = 0; from < BoardCells; ++from)
        for (int direction = 0; direction < 6; ++direction) {
            const int to = ZibuCache::NeighbourIndex(ZibuCache::GetCoordByIndex(from))[direction];
            // The target comes first, then the cell it is seen from.
            if (to >= 0) EXPECT_EQ(ZibuCache::DirectionTo(to, from), Constants::HEX_N[direction]);
        }
    // The board has 35 cells, so 34 is the last index.
    EXPECT_EQ(ZibuCache::GetCoordByIndex(35), Int2::Empty);
    EXPECT_EQ(ZibuCache::GetIndexByCoord({7, 0}), -1);
}

TEST_F(PathTest, GrowsAlongOneColourAndShrinksByMovingBack) {
    Fill(board, {"bbbbbbb", "bbbbbbb", "rbbbbbb", "rybbbbb", "rbbbbbb"});
    EXPECT_EQ(Touch(0, 0), 1);
    EXPECT_EQ(Touch(0, 2), 0);  // not beside it
    EXPECT_EQ(Touch(1, 0), 0);  // another colour
    EXPECT_EQ(Touch(0, 1), 1);
    EXPECT_EQ(Touch(0, 2), 1);
    EXPECT_FALSE(board.RecordThePath({0, 2}).Path);  // the last one again
    EXPECT_FALSE(board.RecordThePath({0, 0}).Path);  // too far back
    // Touching the last cell but one takes the last one off; this is the one way to shorten a
    // path.
    const PathUpdate back = board.RecordThePath({0, 1});
    EXPECT_EQ(back.Change, -1);
    EXPECT_EQ(back.Removed, board.GetPieceAt(0, 2));
    EXPECT_EQ(board.GetConnectPath().size(), 2u);

    EXPECT_EQ(Touch(0, 2), 1);
    board.MatchZibudashPath(false);
    EXPECT_TRUE(board.IsPathAvailable());
    // Closing ends the recording, but a path of three stays available for the erase.
    EXPECT_EQ(board.RecordingAttribute(), -1);
}

TEST_F(PathTest, CarriesASpecialPieceAlong) {
    const Rows before{"bbbbbbb", "rbbbbbb", "rbbbbbb", "Bbbbbbb", "rbbbbbb"};
    Fill(board, before);
    for (int y = 0; y < 4; ++y) EXPECT_EQ(Touch(0, y), 1);
    // The Bomb changes places with each next piece, so it lies at the end of the path and the red
    // ones have moved down by one.
    EXPECT_EQ(Read(board), (Rows{"bbbbbbb", "Bbbbbbb", "rbbbbbb", "rbbbbbb", "rbbbbbb"}));
    // The Bomb's area around (0, 3), cut off at the edge. The path's first two cells lie outside
    // it and aren't shown.
    EXPECT_EQ(Marked(board.GetPreview()), (Rows{"x......", "xx.....", "xx.....", ".......", "......."}));
    for (int y = 2; y >= 0; --y) EXPECT_EQ(Touch(0, y), -1);
    EXPECT_EQ(Read(board), before);
}

TEST_F(PathTest, TakesItsColourFromTheFirstPlainPiece) {
    Fill(board, {"bbbbbbb", "bbbbbbb", "bbbbbbb", "rbbbbbb", "Xbbbbbb"});
    Touch(0, 0);
    EXPECT_EQ(board.RecordingAttribute(), None);
    EXPECT_EQ(Touch(0, 1), 1);
    EXPECT_EQ(board.RecordingAttribute(), Fire);
    EXPECT_EQ(Touch(0, 2), 0);
    EXPECT_EQ(Touch(0, 0), -1);
    // Without its plain piece the path has no colour again, so another colour could follow.
    EXPECT_EQ(board.RecordingAttribute(), None);
}

TEST_F(PathTest, MergesEachSmallSpecialPieceOnce) {
    const Rows before{"bbbbbbb", "Bbbbbbb", "Ibbbbbb", "Xbbbbbb", "Bbbbbbb"};
    Fill(board, before);
    EXPECT_EQ(Touch(0, 0), 1);
    EXPECT_EQ(Touch(0, 1), 1);
    // Bomb and XBomb make a HyperBomb; the Blast then turns it into a HyperBlast. The merged cells
    // are left empty.
    EXPECT_EQ(Read(board)[3][0], 'H');
    EXPECT_EQ(Touch(0, 2), 1);
    EXPECT_EQ(Read(board), (Rows{"bbbbbbb", "Bbbbbbb", "Nbbbbbb", ".bbbbbb", ".bbbbbb"}));
    EXPECT_EQ(Touch(0, 3), 0);  // a second bomb
    EXPECT_EQ(Touch(0, 1), -1);
    EXPECT_EQ(Touch(0, 0), -1);
    // Each step back takes one merge apart, so all three pieces are back in their cells.
    EXPECT_EQ(Read(board), before);
}

// A path without a special piece may take up a large one. A path that carries one already may not.
TEST_F(PathTest, NeverMergesLargeSpecialPieces) {
    Fill(board, {"bbbbbbb", "bbbbbbb", "bbbbbbb", "HHbbbbb", "rBbbbbb"});
    Touch(0, 0);
    EXPECT_EQ(Touch(0, 1), 1);
    // Puts the HyperBomb down again, so that the path can take up the Bomb instead.
    EXPECT_EQ(Touch(0, 0), -1);
    EXPECT_EQ(Touch(1, 0), 1);
    EXPECT_EQ(Touch(1, 1), 0);
}

TEST_F(PathTest, PutsSpecialPiecesBackWhenItIsTooShort) {
    const Rows before{"bbbbbbb", "bbbbbbb", "bbbbbbb", "rbbbbbb", "Bbbbbbb"};
    Fill(board, before);
    Touch(0, 0);
    Touch(0, 1);
    EXPECT_NE(Read(board), before);
    // Two cells are too few. Closing the path moves the Bomb back by itself, and
    // IsSpecialPieceReturned tells that it did.
    board.MatchZibudashPath(false);
    EXPECT_FALSE(board.IsPathAvailable());
    EXPECT_TRUE(board.IsSpecialPieceReturned());
    EXPECT_EQ(Read(board), before);
}

// Whatever a finger does before the path is dropped: each special piece lies where it lay, and none is lost.
TEST_F(PathTest, CancelledPathsLoseNoSpecialPieces) {
    // A fixed seed gives the same boards on each run, so the number in a failure message can be
    // played again.
    std::mt19937 random(7);
    for (int game = 0; game < 300; ++game) {
        Rows before(5, std::string(7, ' '));
        // Four of the twelve letters are r and three b, so that paths of one colour come about
        // often enough.
        for (std::string& row : before)
            for (char& piece : row) piece = "rrrrbbbBXIHN"[random() % 12];
        Fill(board, before);
        Int2 finger{static_cast<int>(random() % 7), static_cast<int>(random() % 5)};
        for (int step = 0; step < 25; ++step) {
            board.RecordThePath(finger);
            const Int2 next = ZibuCache::NeighbourCoordinate(finger)[random() % 6];
            // At the edge the finger stays where it is and touches the same cell again, which must
            // do no harm either.
            if (next != Int2::Empty) finger = next;
        }
        board.ClearZibudashPath();
        Rows after = Read(board);
        for (size_t y = 0; y < after.size(); ++y)
            for (size_t x = 0; x < after[y].size(); ++x)
                if (SpecialLetters.find(before[y][x]) != std::string_view::npos)
                    ASSERT_EQ(after[y][x], before[y][x]) << game;
        std::string all[2];
        for (int y = 0; y < 5; ++y) all[0] += before[y], all[1] += after[y];
        for (std::string& pieces : all) std::ranges::sort(pieces);
        // Sorted letters show that no piece was lost or doubled; the places of plain pieces aren't
        // compared.
        ASSERT_EQ(all[0], all[1]) << game;
    }
}

}  // namespace
