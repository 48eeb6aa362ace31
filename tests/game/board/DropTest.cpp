/*
 * Tests how the columns fill up again after an erase, which pieces come in, and how a shuffle
 * moves them. Drop marks cells as erased and runs DropPieces and PieceDropEnd, in that order; Ways
 * then turns the moves into pairs of rows, and Specials lists the special pieces that lie on the
 * board. The rules come from the fixture's parameters, which a test changes before it drops.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/board/ZibuCache.h"
#include "tests/game/board/BoardText.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class DropTest : public BoardTest {
protected:
    // Erases single cells as if they had been matched.
    const std::vector<DropPieceInfo>& Drop(std::vector<Int2> erased) {
        // No matching runs here, so the state that it would leave is set by hand. The special type
        // goes too, so that Specials doesn't find an erased piece again.
        for (const Int2 cell : erased) {
            PieceHex& piece = *board.GetPieceAt(cell);
            piece.State = PieceHex::PieceState::EraseEnd;
            piece.SpecialType = PieceSpecial::Single;
        }
        // A reference to the board's own list, so a test reads it before the next drop.
        const auto& drops = board.DropPieces();
        board.PieceDropEnd();
        return drops;
    }
    // The moves of a column: from which row to which.
    static std::vector<std::pair<int, int>> Ways(const std::vector<DropPieceInfo>& drops) {
        // The column isn't kept, so the pairs are clear only when one column has moves.
        std::vector<std::pair<int, int>> ways;
        for (const DropPieceInfo& drop : drops)
            ways.emplace_back(drop.CurrentCoordinate.Y, drop.TargetCoordinate.Y);
        return ways;
    }
    // Goes column by column, each from the bottom row up, and leaves plain pieces out.
    std::string Specials() const {
        std::string found;
        for (const auto& column : board.PieceInfos())
            for (const PieceHex* piece : column)
                if (piece->IsSpecial()) found += LetterOf(piece->Type, piece->SpecialType);
        return found;
    }
};

TEST_F(DropTest, NewPiecesPushTheOthersUp) {
    std::array<PieceHex*, 5> pieces;
    // The pointers follow the pieces, not the cells: the erased b and d come back in from below as
    // rows 0 and 1, a moves up from 0 to 2 and c from 2 to 3. The top piece e stays, so it has no
    // move.
    for (int y = 0; y < 5; ++y) pieces[y] = board.GetPieceAt(3, y);
    const auto& [a, b, c, d, e] = pieces;
    EXPECT_THAT(Ways(Drop({{3, 1}, {3, 3}})),
                ElementsAre(std::pair(-2, 0), std::pair(-1, 1), std::pair(0, 2), std::pair(2, 3)));
    EXPECT_THAT(board.PieceInfos()[3], ElementsAre(b, d, a, c, e));
    EXPECT_THAT(Drop({}), IsEmpty());
}

TEST_F(DropTest, NewPiecesFallFromAboveWithDropFromTop) {
    rules.DropFromTop = true;
    EXPECT_THAT(Ways(Drop({{0, 0}})), ElementsAre(std::pair(1, 0), std::pair(2, 1), std::pair(3, 2),
                                                  std::pair(4, 3), std::pair(5, 4)));
}

TEST_F(DropTest, NewPiecesFollowTheirRates) {
    // The third rate belongs to attribute 3, as 0 is no colour. Rates 3 and 1 share 4000 draws as
    // about 3000 and 1000, and the limits leave room for chance.
    rules.DropRate = {0, 0, 3, 1, 0};
    std::array<int, 6> count{};
    for (int i = 0; i < 4000; ++i) ++count[static_cast<size_t>(board.GetRandomAttr())];
    EXPECT_THAT(count, ElementsAre(0, 0, 0, testing::AllOf(testing::Gt(2850), testing::Lt(3150)),
                                   testing::Gt(850), 0));
    rules.DropRate = {};
    EXPECT_EQ(board.GetRandomAttr(), ZibuAttribute::Dark);
}

TEST_F(DropTest, SkillsLetSpecialPiecesFall) {
    const std::vector<Int2> two{{0, 0}, {6, 2}}, four{{0, 0}, {0, 1}, {0, 2}, {0, 3}};
    board.AddDropSkill(1, 2, PieceSpecial::Blast, 0);
    board.AddDropSkill(2, 3, PieceSpecial::Blast, 1);  // in place of the first
    EXPECT_TRUE(board.IsDropSpecial());
    Drop(two);
    EXPECT_EQ(Specials(), "II");  // the third found no room
    // Three Blasts were due and two cells were free. The next drop ends the skill even with
    // nothing erased, so the third doesn't come later.
    Drop({});
    EXPECT_FALSE(board.IsDropSpecial());
    Drop({{3, 0}});
    EXPECT_EQ(Specials(), "II");

    board.InitPieceInfos();
    board.AddDropSkill(1, 1, PieceSpecial::Bomb, 1);
    // Another kind of piece doesn't replace the Bomb: one Bomb and two HyperBombs fall into four
    // cells, and one cell gets a plain piece.
    board.AddDropSkill(1, 2, PieceSpecial::HyperBomb, 1);
    Drop(four);
    EXPECT_EQ(Specials(), "BHH");  // the strongest first, farthest inside
}

TEST_F(DropTest, ShufflingKeepsAllPieces) {
    Fill(board, {"rbgypBX", "IHNrbgy", "prbgypr", "bgyprbg", "yprbgyp"});
    // After a drop the pieces of column 2 no longer lie in the order in which they were filled.
    Drop({{2, 1}});
    const Rows before = Read(board);
    const auto& ways = board.ShufflePieces();
    const Rows after = Read(board);
    for (int i = 0; i < BoardCells; ++i) {
        EXPECT_EQ(board.PieceArray()[i]->Index(), i);
        // ways[i] is the new index of the piece from index i. Index 9 is column 2, row 1, which is
        // text row 3, as the text has the top row first.
        EXPECT_EQ(after[4 - ways[i] / 7][ways[i] % 7], before[4 - i / 7][i % 7]);
    }
    std::vector<int> sorted = ways;
    std::ranges::sort(sorted);
    // Letters repeat, so equal letters alone wouldn't show two pieces sent to one cell.
    EXPECT_EQ(std::ranges::unique(sorted).size(), 0u);
}

}  // namespace
