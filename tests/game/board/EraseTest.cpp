/*
 * Tests which cells an erase takes and which special pieces it leaves or sets off. A path or a tap
 * comes first; Erase then runs MatchPieceToErase, keeps its result in info and returns the cells
 * as text. PieceEraseEnd, DropPieces and PieceDropEnd finish the round in that order before the
 * next one begins. Special pieces that are to be created or still have to go off wait in the lists
 * of ZibuCache.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/board/ZibuCache.h"
#include "tests/game/board/BoardText.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Has no special piece, so only the one that a case puts in can go off.
const Rows Plain{"bgybgyb", "ybgybgy", "gybgybg", "bgybgyb", "ybgybgy"};

class EraseTest : public BoardTest {
protected:
    // Each cell must lengthen the path by one, so a mistake in a test's path is reported with its
    // cell. The path is closed here, before Erase.
    void Trace(const std::vector<Int2>& path, bool isFever = false) {
        for (const Int2 cell : path) EXPECT_EQ(board.RecordThePath(cell).Change, 1) << cell.ToString();
        board.MatchZibudashPath(isFever);
    }
    // Without a result from the board no cell is marked, and the text is all dots.
    Rows Erase(bool isCreateSpecial = true) {
        info = board.MatchPieceToErase(isCreateSpecial);
        std::vector<Int2> cells;
        if (info)
            for (const ErasedPiece& piece : info->ErasedPieces) cells.push_back(piece.Coordinate);
        return Marked(cells);
    }
    // The cell must be among those of the last Erase, as the search isn't checked for a miss.
    const ErasedPiece& At(Int2 cell) const {
        return *std::ranges::find(info->ErasedPieces, cell, &ErasedPiece::Coordinate);
    }

    const ErasedPieceInfo* info = nullptr;
};

TEST_F(EraseTest, SpecialPiecesTakeTheirAreas) {
    // Areas are cut off at the edge: a Bomb in the corner takes 3 cells of its 7. A HyperBlast's
    // five columns move inwards instead: around column 1 they would be -1 to 3, and they are 0 to
    // 4.
    const struct {
        char piece;
        Int2 cell;
        Rows area;
    } cases[] = {
        {'B', {0, 0}, {".......", ".......", ".......", "x......", "xx....."}},
        {'B', {3, 2}, {".......", "..xxx..", "..xxx..", "...x...", "......."}},
        {'X', {3, 2}, {".......", ".xx.xx.", "..xxx..", ".x...x.", "......."}},
        {'I', {2, 0}, {".......", ".......", "..x....", "..x....", "..x...."}},
        {'I', {2, 2}, {"..x....", "..x....", "..x....", "..x....", "..x...."}},
        {'H', {3, 2}, {"...x...", ".xxxxx.", "..xxx..", ".x.x.x.", "...x..."}},
        {'N', {1, 3}, {"xxxxx..", "xxxxx..", "xxxxx..", "xxxxx..", "xxxxx.."}},
        {'N', {6, 0}, {"..xxxxx", "..xxxxx", "..xxxxx", "..xxxxx", "..xxxxx"}},
    };
    for (const auto& [piece, cell, area] : cases) {
        Rows rows = Plain;
        rows[4 - cell.Y][cell.X] = piece;
        Fill(board, rows);
        EXPECT_TRUE(board.TapSpecialPiece(cell));
        EXPECT_EQ(Erase(), area) << piece << " at " << cell.ToString();
        // A tapped piece leaves no new one behind, even though Erase allows it by default.
        EXPECT_TRUE(ZibuCache::CreatingSpecialList.empty());
        board.PieceEraseEnd();
        board.DropPieces();
        board.PieceDropEnd();
    }
}

TEST_F(EraseTest, SpreadsFromTheBeginningOverTheBoard) {
    Fill(board, {"bgybgyb", "ybgybgy", "gybgybg", "rgybgyb", "rrgybgy"});
    Trace({{0, 0}, {0, 1}, {1, 0}});
    Erase();
    EXPECT_EQ(At({0, 0}).Distance, 0);
    EXPECT_EQ(At({0, 1}).Distance, 1);
    // Counted over neighbours from the first cell, not along the path: this cell is third in the
    // path and still at distance 1.
    EXPECT_EQ(At({1, 0}).Distance, 1);
    constexpr Int2 No = Int2::Empty;
    // Six places, clockwise from above, with Empty where no erased piece lies.
    EXPECT_THAT(At({0, 0}).ErasedNeighbour, ElementsAre(Int2{0, 1}, Int2{1, 0}, No, No, No, No));
    EXPECT_EQ(info->TotalErasedPieces, 3);
    EXPECT_EQ(info->ErasedAttributeCount[1], 3);
}

TEST_F(EraseTest, LongPathsLeaveASpecialPiece) {
    const std::vector<Int2> way{{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}, {1, 4}, {1, 3}};
    // The length of the path and the piece it leaves; 0 stands for none.
    const std::pair<size_t, char> cases[] = {{3, 0}, {4, 'I'}, {5, 'B'}, {6, 'X'}, {7, 'X'}};
    for (const auto& [length, special] : cases) {
        Fill(board, {"rrybgyb", "rrgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
        Trace({way.begin(), way.begin() + length});
        Erase();
        board.PieceEraseEnd();
        board.DropPieces();
        board.PieceDropEnd();
        // The whole board is searched, as the drop may have moved the new piece.
        std::string found;
        for (const std::string& row : Read(board))
            for (const char piece : row)
                if (SpecialLetters.find(piece) != std::string_view::npos) found += piece;
        EXPECT_EQ(found, special ? std::string(1, special) : "") << length;
    }
}

// The area of the bomb that was carried, and five plain pieces besides.
TEST_F(EraseTest, APathWithASpecialPieceErasesItsAreaAndCreatesAnother) {
    Fill(board, {"rgybgyb", "rrgybgy", "rybgybg", "rgybgyb", "Bbgybgy"});
    Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}, {1, 3}});
    EXPECT_EQ(Erase(), (Rows{"xxx....", "xxx....", "xx.....", "x......", "x......"}));
    EXPECT_EQ(info->SpecialErased, 5);
    ASSERT_EQ(ZibuCache::CreatingSpecialList.size(), 1u);
    // The carried Bomb doesn't count towards the length: six cells less one make five, which gives
    // a Bomb and not an XBomb. It comes where the path ended.
    EXPECT_EQ(ZibuCache::CreatingSpecialList[0].SpecialType, PieceSpecial::Bomb);
    EXPECT_EQ(ZibuCache::CreatingSpecialList[0].Coordinate, (Int2{1, 3}));
}

// Special pieces that an erase hits go off one after another, where the drop has moved them.
TEST_F(EraseTest, SpecialPiecesSetOffOneAnother) {
    Fill(board, {"bgybgyb", "ybgybgy", "Iybgybg", "Xgybgyb", "Bbgybgy"});
    ASSERT_TRUE(board.TapSpecialPiece({0, 0}));
    // The Bomb reaches the XBomb above it but doesn't erase it. That one is put on the list and
    // goes off in the next round.
    EXPECT_EQ(Erase(), (Rows{".......", ".......", ".......", ".......", "xx....."}));
    PieceHex* waiting = board.GetPieceAt(0, 1);
    EXPECT_THAT(ZibuCache::ActiveSpecialList, ElementsAre(waiting));
    board.PieceEraseEnd();
    board.DropPieces();
    board.PieceDropEnd();
    // The gap was below it and new pieces come in from below, so it hasn't moved.
    EXPECT_EQ(waiting->Coordinate, (Int2{0, 1}));

    // The XBomb doesn't reach the Blast above it.
    EXPECT_TRUE(board.RecordComboPath().IsAvailable);
    EXPECT_EQ(Erase(false), (Rows{".......", ".......", "..x....", "xx.....", ".xx...."}));
    board.PieceEraseEnd();
    board.DropPieces();
    board.PieceDropEnd();
    // Nothing has hit the Blast at (0, 2), so no piece is waiting and the chain ends.
    EXPECT_FALSE(board.RecordComboPath().IsAvailable);
}

TEST_F(EraseTest, OnlyATapSetsASpecialPieceOff) {
    Fill(board, {"bgybgyb", "ybgybgy", "gybgybg", "XgybgyB", "Bbgybgy"});
    EXPECT_FALSE(board.TapSpecialPiece({1, 0}));
    EXPECT_FALSE(board.TapSpecialPiece({7, 0}));
    // A quick flick from one to the next, released where it began.
    board.RecordThePath({0, 0});
    board.RecordThePath({0, 1});
    // Two cells are already recorded, so this is a path and no tap. It is too short as well, and
    // closing it undoes the merge of the two pieces.
    EXPECT_FALSE(board.TapSpecialPiece({0, 0}));
    board.MatchZibudashPath(false);
    EXPECT_EQ(Read(board)[3], "XgybgyB");
    EXPECT_TRUE(board.TapSpecialPiece({0, 0}));
}

TEST_F(EraseTest, FeverTakesTheNeighboursAlong) {
    Fill(board, {"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    Trace({{0, 0}, {0, 1}, {0, 2}}, true);
    // Seven cells: the three of the path and the four that touch them, (0, 3), (1, 0), (1, 1) and
    // (1, 2).
    EXPECT_EQ(Erase(), (Rows{".......", "x......", "xx.....", "xx.....", "xx....."}));
    EXPECT_FALSE(At({0, 1}).IsFeverClear);
    EXPECT_TRUE(At({1, 1}).IsFeverClear);
}

}  // namespace
