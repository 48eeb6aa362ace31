/*
 * Checks how the puzzle board is laid out, animated and touched, and whether the sprites agree
 * with the board's own pieces. The tests on BoardStage lay out a board from strings, let the
 * driver pass time or send touches, then ask the board, the battle or the scene for the result.
 * Layouts list the highest row first, so the last string is row 0 and its first letter is cell (0,
 * 0). Run times matter, since several checks and pictures fall in the middle of an animation.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/assets/Scenes.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/board/BoardGeometry.h"
#include "game/board/ZibuCache.h"
#include "tests/game/board/BoardStage.h"

using namespace game;
using engine::Vec2;
using testing::IsEmpty;

namespace {

const Rows Mixed{"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"};

TEST(BoardGeometryTest, FindsTheNearestCell) {
    const BoardGeometry geometry(0.01f, 2);
    EXPECT_NEAR(geometry.PositionOf({3, 2}).y, -0.355f, 1e-4);
    EXPECT_NEAR(geometry.PositionOf({5, 0}).x, 1.64f, 1e-4);
    EXPECT_NEAR(geometry.PositionOf({5, 0}).y, -2.239f, 1e-4);
    // Columns are 0.82 apart and rows 0.942, as (-0.355 + 2.239) / 2 shows. Take column 4 as half
    // a row lower than column 3: the first point is then 0.59 from the centre of (3, 0) but 0.42
    // from that of (4, 1), so the nearer centre wins. The last two points lie 0.42 beyond the
    // outer columns at 2.46 and -2.46, just over half a column.
    const struct {
        Vec2 point;
        Int2 cell;
    } cases[] = {
        {{0.40f, -1.80f}, {4, 1}},                                // in the rectangle of (3, 0)
        {{0, -3}, Int2::Empty},                                   // below the lowest cell of a raised column
        {{0.82f, -3}, {4, 0}},     {{0.82f, 1.8f}, Int2::Empty},  // above the highest one of another
        {{2.88f, 0}, Int2::Empty}, {{-2.88f, 0}, Int2::Empty},
    };
    for (const auto& [point, cell] : cases)
        EXPECT_EQ(geometry.CellAt(point), cell) << point.x << " " << point.y;
}

using ViewTest = BoardStage;

TEST_F(ViewTest, ComesInRowByRow) {
    Fill(*board, Mixed);
    bool isReady = false;
    view->InitializeSetup(board->PieceInfos(), [&] { isReady = true; });
    driver.Run(0.2);
    driver.KeepPicture("board-enters-1");
    driver.Run(0.3);
    driver.KeepPicture("board-enters-2");
    // This brings the total to 1.3 seconds, when the last pieces must still be moving. The
    // callback has to come within the next 0.1.
    driver.Run(0.8);
    EXPECT_FALSE(isReady);
    driver.Run(0.1);
    EXPECT_TRUE(isReady);
    EXPECT_THAT(driver.Log(), IsEmpty());
}

TEST_F(ViewTest, ATracedPathIsErasedAndFilledAgain) {
    Show({"bgybgyb", "rbgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    driver.KeepPicture("board");
    // The first letters of the last four strings are all r, which makes a path of four pieces and
    // three links. The false leaves the finger down, so the path is erased only after Release.
    Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}}, false);
    driver.Run(0.4);
    driver.KeepPicture("board-path");
    driver.Release();
    driver.Run(0.08);
    driver.KeepPicture("board-erase");
    ASSERT_TRUE(battle->isBusy);
    ASSERT_TRUE(Finish());
    EXPECT_EQ(battle->Count("match"), 4);
    EXPECT_EQ(battle->Count("link 3"), 3);  // each pair once, from above
    EXPECT_EQ(battle->Count("vanish"), 4);
    EXPECT_EQ(Read(*board)[0][0], 'b');
    EXPECT_NE(Read(*board)[1][0], 'r');
    driver.Run(0.5);
    driver.KeepPicture("board-after");
    EXPECT_THAT(driver.Log(), IsEmpty());
}

TEST_F(ViewTest, TappedSpecialPiecesGoOffOneAfterAnother) {
    Show({"bgyNgyb", "ybgybgH", "Iybgybg", "XgybgyB", "Bbgybgy"});
    driver.Run(0.3);
    driver.KeepPicture("board-specials");
    // The tapped piece is the B that begins the last string. The X directly above it has to go off
    // without a tap of its own.
    driver.Tap(ScreenOf({0, 0}));
    driver.Run(0.5);
    driver.KeepPicture("board-chain");
    ASSERT_TRUE(Finish());
    EXPECT_TRUE(battle->Asked("Bomb"));
    EXPECT_TRUE(battle->Asked("XBomb"));
}

// A piece that a finger leaves and takes up again quickly keeps its background.
TEST_F(ViewTest, ThePathShowsWhatIsOnIt) {
    Show({"bgybgyb", "rbgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    const auto isShown = [&](std::string_view name) { return engine::Scenes::Find(name) != nullptr; };
    // Names hold the cell's index, row * 7 + column, so (0, 1) is 7 and (0, 2) is 14. The finger
    // ends on (0, 2) after leaving it once, and the wait gives a late removal from that first
    // visit time to show.
    Trace({{0, 0}, {0, 1}, {0, 2}, {0, 1}, {0, 2}}, false);
    driver.Run(0.4);
    EXPECT_TRUE(isShown("ConnectBg14"));
    EXPECT_TRUE(isShown("ConnectLine(07, 0)"));
    driver.Move(ScreenOf({0, 1}));
    driver.Run(0.4);
    EXPECT_FALSE(isShown("ConnectBg14"));
    EXPECT_FALSE(isShown("ConnectLine(07, 0)"));
    EXPECT_TRUE(isShown("Move Spot"));
    // A battle may take the line away while the path goes on.
    battle->ClearErasablePieces();
    driver.Move(ScreenOf({0, 0}));
    driver.Run(0.4);
    EXPECT_TRUE(isShown("ConnectBg0"));
    EXPECT_FALSE(isShown("ConnectBg7"));
    driver.Release();
    driver.Run(0.4);
    EXPECT_FALSE(isShown("ConnectBg0"));
    EXPECT_FALSE(isShown("Move Spot"));
}

TEST_F(ViewTest, ShufflesWhenNoMoveIsLeft) {
    // Even columns hold only r and b, odd ones only g and y, and colours alternate within each
    // column. No two neighbours are equal, so no path can begin.
    Show({"rgrgrgr", "bybybyb", "rgrgrgr", "bybybyb", "rgrgrgr"});
    battle->StartRoutine(battle->ShuffleUntilCanMove());
    driver.Run(0.25);
    driver.KeepPicture("board-shuffle");
    driver.Run(5);
    EXPECT_TRUE(battle->Asked("shuffle"));
    EXPECT_TRUE(board->IsZibudashCanMove());
}

// Fingers that do anything at any time, fever in between: the board goes on, and shows what lies on it.
TEST_F(ViewTest, WildGesturesLeaveAPlayableBoard) {
    Show({"bgyNgyb", "ybgrrrH", "IrbgXbg", "XgyXgyB", "BbgIgrr"});
    battle->enemies = {1e9f};
    // The fixed seed gives the same gestures in every run, so a failure can be repeated.
    std::mt19937 random(11);
    for (int gesture = 0; gesture < 150; ++gesture) {
        // True for gestures 20, 70 and 120, so fever starts three times at most, and not while the
        // battle is busy.
        if (gesture % 50 == 20 && !battle->isBusy &&
            fever->State() == ZibuFeverController::FeverState::FeverNone)
            fever->EnterFever();
        // Every other one begins with a good move.
        std::vector<Int2> cells{ZibuCache::GetCoordByIndex(random() % BoardCells)};
        if (gesture % 2) {
            const AutoPlayResult& move = board->FindAutoResult();
            if (!move.MovablePiece.empty()) cells = move.MovablePiece;
            // A special piece takes precedence over a path when the board offers both.
            if (move.SpecialPiece != Int2::Empty) cells = {move.SpecialPiece};
        }
        Trace(cells, false);
        Vec2 finger = ScreenOf(cells.back());
        for (int step = random() % 3 * 3; step > 0; --step) {
            // Each step moves the finger by -80 to 80 pixels both ways. Braces fix the order of
            // the two draws, which the repeatable sequence depends on.
            finger += Vec2{static_cast<float>(random() % 161) - 80, static_cast<float>(random() % 161) - 80};
            driver.Move(finger);
            driver.Step(random() % 4);
        }
        driver.Release();
        driver.Run(random() % 20 * 0.1);
    }
    // Fever has to end before the board can be expected to come to rest, and the sprite checks
    // below need a board at rest.
    ASSERT_TRUE(
        driver.RunUntil([&] { return fever->State() == ZibuFeverController::FeverState::FeverNone; }));
    ASSERT_TRUE(Finish());
    driver.Run(5);
    EXPECT_GT(battle->turns, 10);
    EXPECT_TRUE(board->IsZibudashCanMove());
    const Rows rows = Read(*board);
    for (const std::string& row : rows) EXPECT_EQ(row.find_first_of(" .?"), std::string::npos) << row;
    PieceSprites sprites;
    sprites.Load("AtlasUI/puzzle");
    // Finds each sprite's cell from where it is drawn, not from what it was told, so a sprite left
    // in the wrong place is compared with another piece and fails.
    for (const auto* cell : engine::Scenes::FindAll<PuzzleSprite>()) {
        const PieceHex* piece = board->GetPieceAt(view->GetTouchPieceCoordinate(
            engine::Camera::Main()->WorldToScreen(cell->GetObject().place.WorldPosition())));
        ASSERT_TRUE(piece);
        EXPECT_EQ(cell->MainSprite->GetSprite(), sprites.GetPieceSprite(piece->Type, piece->SpecialType))
            << piece->Coordinate.ToString();
        EXPECT_EQ(cell->MainSprite->Alpha(), 1);
    }
}

}  // namespace
