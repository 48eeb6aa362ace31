/*
 * Tests the search for moves: whether there is one, which one auto-play takes and what fever hints
 * at. Boards are filled from text or at random, and the paths found are fed back into
 * RecordThePath, so that the search and the rules for paths can't drift apart.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/board/ZibuCache.h"
#include "tests/game/board/BoardText.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using MovesTest = BoardTest;

TEST_F(MovesTest, AreFoundWhereThreePiecesLink) {
    const struct {
        const char* what;
        Rows rows;
        bool canMove;
    } cases[] = {
        {"no two neighbours", {"rgrgrgr", "bybybyb", "rgrgrgr", "bybybyb", "rgrgrgr"}, false},
        {"two beside one another", {"rrpgrgr", "bybybyb", "rgrgrgr", "bybybyb", "rgrgrgr"}, false},
        {"three in a column", {"rgrgrgr", "rybybyb", "rgrgrgr", "bybybyb", "rgrgrgr"}, true},
        {"a special piece", {"rgrgrgr", "bybybyb", "rgrgrgr", "bybybyb", "rgrgrgI"}, true},
    };
    for (const auto& [what, rows, canMove] : cases) {
        Fill(board, rows);
        EXPECT_EQ(board.IsZibudashCanMove(), canMove) << what;
        const AutoPlayResult& move = board.FindAutoResult();
        // Both searches must agree; a special piece to tap is a move just as a path is.
        EXPECT_EQ(move.SpecialPiece != Int2::Empty || !move.MovablePiece.empty(), canMove) << what;
    }
}

TEST_F(MovesTest, AutoPlayTakesTheWholeLineAndBeginsInOppositeCorners) {
    Fill(board, {"pgrgrgy", "pybybyy", "pgrgrgy", "pybybyb", "pgrgrgr"});
    EXPECT_THAT(board.FindAutoResult().MovablePiece,
                ElementsAre(Int2{0, 0}, Int2{0, 1}, Int2{0, 2}, Int2{0, 3}, Int2{0, 4}));
    // The same board gives another path on the second call, so the order of these calls matters.
    EXPECT_THAT(board.FindAutoResult().MovablePiece,
                ElementsAre(Int2{5, 3}, Int2{6, 4}, Int2{6, 3}, Int2{6, 2}, Int2{5, 1}));
    Fill(board, {"pgrgrgy", "pybybyy", "pgrgrgy", "pybybyb", "pgrgrgB"});
    // Both lines are still there, but a special piece goes before them.
    EXPECT_EQ(board.FindAutoResult().SpecialPiece, (Int2{6, 0}));
}

// Whatever auto-play finds can be traced as a player would.
TEST_F(MovesTest, AutoPlayFindsValidPaths) {
    for (int i = 0; i < 500; ++i) {
        board.InitPieceInfos();
        // A copy, as the board is changed while the path is traced.
        const std::vector<Int2> path = board.FindAutoResult().MovablePiece;
        EXPECT_EQ(path.empty(), !board.IsZibudashCanMove());
        for (const Int2 cell : path) ASSERT_EQ(board.RecordThePath(cell).Change, 1);
        board.MatchZibudashPath(false);
        EXPECT_EQ(board.IsPathAvailable(), !path.empty());
    }
}

TEST_F(MovesTest, FeverHintsAtTwoGroups) {
    Fill(board, {"pgrgrgy", "pybybyy", "pgrrrgy", "bybybyb", "rrgprrr"});
    // Four groups of three or more lie here: purple, yellow and two red ones. Two are marked, and
    // the yellow one isn't among them although it is the largest.
    EXPECT_EQ(Marked(board.GetFeverHint()), (Rows{"x......", "x......", "x.xxx..", ".......", "......."}));
}

}  // namespace
