/*
 * Measures the board's rules and its picture apart from each other. The bare turn does the same
 * kind of work on arrays and gives a lower mark for the real turn, which runs ZibuManager without
 * any view. The last benchmark adds the view and times whole frames, drawing included. The two
 * that use the game's classes also report the memory requests per iteration, counted only after
 * their setup.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "app/GameClasses.h"
#include "bench/Allocations.h"
#include "engine/Engine.h"
#include "engine/assets/Layout.h"
#include "engine/objects/Object.h"
#include "framework/shared/ParameterManager.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuPuzzleController.h"

using namespace game;

// A turn's rules, compared with the same on plain arrays; and a frame of the board's picture.
namespace {

// The whole first column from y = 0 to 4, so a turn erases five cells and needs five new ones.
const std::vector<Int2> Path{{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}};

// Links five cells, erases them, lets the column rise and looks for a move.
void BareBoardTurn(benchmark::State& state) {
    std::array<int8_t, BoardCells> cells;
    // Not seeded, so it starts from the same default in each run and the cells are the same.
    std::minstd_rand random;
    for (int8_t& cell : cells) cell = static_cast<int8_t>(random() % 5);
    for (auto _ : state) {
        std::array<bool, BoardCells> erased{};
        int last = -1;
        for (const Int2 cell : Path) {
            const int index = CoordToIndex(cell);
            // A negative direction means that the two cells aren't linked, which ends the path.
            if (last >= 0 && ZibuCache::DirectionTo(last, index) < 0) break;
            erased[last = index] = true;
        }
        // All cells in the order of their distance from the first one.
        std::array<int, BoardCells> order{}, distance{};
        // Sets only the first element, the cell with index 0, where the search starts; the others
        // are false. `order` begins with that cell, too, since its elements are zero.
        std::array<bool, BoardCells> reached{true};
        // A breadth-first search in which `order` is also the queue: `count` grows while the loop
        // runs. A cell is marked before it is queued, so none is queued twice and the array can't
        // overflow.
        for (int i = 0, count = 1; i < count; ++i)
            for (const int neighbour : ZibuCache::NeighbourIndex(ZibuCache::GetCoordByIndex(order[i]))) {
                // A negative index stands for a side without a neighbour, at the board's edge.
                if (neighbour < 0 || reached[neighbour]) continue;
                reached[neighbour] = true;
                distance[neighbour] = distance[order[i]] + 1;
                order[count++] = neighbour;
            }
        // Nothing else reads the distances, so without this the compiler could drop the search.
        benchmark::DoNotOptimize(distance);
        for (int x = 0; x < 7; ++x) {
            // The next place to fill, from y = 4 down. It is never below `y`, so no cell is
            // overwritten before it has been read. If only y = 1 were erased, 4, 3 and 2 would
            // stay, 0 would go to 1, and 0 would get a new piece; with `Path`, the first column is
            // filled anew from 4 to 0.
            int to = 4;
            for (int y = 4; y >= 0; --y)
                if (!erased[x + 7 * y]) cells[x + 7 * to--] = cells[x + 7 * y];
            for (; to >= 0; --to) cells[x + 7 * to] = static_cast<int8_t>(random() % 5);
        }
        bool canMove = false;
        for (int i = 0; i < BoardCells && !canMove; ++i) {
            // Counts the cell itself, so two equal neighbours make 1 + 2 = 3, enough for a path
            // through this cell. The search stops at the first such cell.
            int linked = 1;
            for (const int neighbour : ZibuCache::NeighbourIndex(ZibuCache::GetCoordByIndex(i)))
                if (neighbour >= 0 && cells[neighbour] == cells[i]) ++linked;
            canMove = linked >= 3;
        }
        benchmark::DoNotOptimize(canMove);
    }
}
BENCHMARK(BareBoardTurn);

void BoardTurn(benchmark::State& state) {
    engine::Engine engine({.headless = true});
    engine::Object& object = engine::Object::Make("Board");
    object.Add<ParameterManager>();
    ZibuCache::Allocate();
    ZibuManager& board = object.Add<ZibuManager>();
    const int64_t before = Allocations();
    for (auto _ : state) {
        for (const Int2 cell : Path) {
            PieceHex& piece = *board.GetPieceAt(cell);
            // The last turn has filled the column with new pieces, so all five are made alike
            // again; otherwise the path might not hold together.
            piece.Type = ZibuAttribute::Fire;
            piece.SpecialType = PieceSpecial::Single;
            board.RecordThePath(cell);
        }
        // These calls follow a turn from the finished path to the refilled board, each working on
        // what the one before has left. Their order has to stay, and the next turn starts from the
        // result.
        board.MatchZibudashPath(false);
        board.MatchPieceToErase(false);
        board.PieceEraseEnd();
        board.DropPieces();
        board.PieceDropEnd();
        benchmark::DoNotOptimize(board.IsZibudashCanMove());
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(BoardTurn);

// All special pieces glow, and a path of ten cells is drawn.
void FrameOfFullBoard(benchmark::State& state) {
    engine::Engine engine({.headless = true});
    AddGameClasses();
    const auto layout = engine::Layout::Parse(R"(
        <Object component="ParameterManager">
          <Object component="ZibuManager ZibuPuzzleController">
            <Camera name="_mainCamera" view="50"/><Object name="_symbolNormal"/><Object name="_symbolPvp"/>
            <Use layout="battle/Board"/>
          </Object>
        </Object>)",
                                              "bench");
    engine::Object& scene = *layout->Instantiate();
    ZibuManager& board = *scene.GetBelow<ZibuManager>();
    ZibuPuzzleController& view = *scene.GetBelow<ZibuPuzzleController>();
    engine.Step(1.0 / 60);
    for (PieceHex* piece : board.PieceArray()) {
        // The first two columns, ten cells, are for the path; all others get a bomb.
        const bool isOnPath = piece->Coordinate.X < 2;
        piece->Type = isOnPath ? ZibuAttribute::Fire : ZibuAttribute::None;
        piece->SpecialType = isOnPath ? PieceSpecial::Single : PieceSpecial::Bomb;
    }
    bool isReady = false;
    // The setup reports its end through the callback, so frames have to run until then.
    view.InitializeSetup(board.PieceInfos(), [&] { isReady = true; });
    while (!isReady) engine.Step(1.0 / 60);
    // Down one column and back along the next, so that each cell touches the one before.
    for (const Int2 cell :
         {Int2{0, 0}, {0, 1}, {0, 2}, {0, 3}, {0, 4}, {1, 4}, {1, 3}, {1, 2}, {1, 1}, {1, 0}})
        view.DrawZibudashLineConnectHex(board.RecordThePath(cell), board.GetPreview());
    for (int i = 0; i < BoardCells; ++i) view.ActiveSpecialPiece(i);
    // Two seconds of frames go by first, so that what the glow and the path need at their start is
    // neither timed nor counted.
    for (int i = 0; i < 120; ++i) {
        engine.Step(1.0 / 60);
        engine.Draw();
    }

    const int64_t before = Allocations();
    for (auto _ : state) {
        engine.Step(1.0 / 60);
        engine.Draw();
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfFullBoard);

}  // namespace
