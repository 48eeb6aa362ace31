/*
 * Runs the puzzle board without the rest of a battle, with StageBattle taking the touches and
 * playing turns. Touching cells records a path; letting go matches it or sets off a special piece,
 * and a coroutine then erases, drops and repeats while combos remain, shuffling if no move is
 * left. `isBusy` keeps touches out of a running turn. BoardStage builds the scene and gives tests
 * ways to lay out pieces, draw paths and wait for the turn's end.
 */
#include "tests/game/board/BoardStage.h"

#include "app/GameClasses.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/objects/Classes.h"
#include "game/board/ZibuCache.h"

using namespace game;
using engine::Routine;
using engine::Signal;
using engine::Vec2;

void StageBattle::Start() {
    SetMainRoutine({}, {});
    // The handlers are looked up at each touch, so SetMainRoutine can swap them later without
    // setting the callback again.
    Get<ZibuInput>()->SetCallback(
        [this](Vec2 at) {
            if (down_) down_(Get<ZibuPuzzleController>()->GetTouchPieceCoordinate(at), at);
        },
        [this](Vec2 at) {
            if (up_) up_(Get<ZibuPuzzleController>()->GetTouchPieceCoordinate(at));
        });
}

// Without `down` and `up`, this class handles the touches itself.
void StageBattle::SetMainRoutine(TouchDown down, TouchUp up) {
    down_ = down ? std::move(down) : [this](Int2 cell, Vec2 at) { OnTouchDown(cell, at); };
    up_ = up ? std::move(up) : [this](Int2 cell) { OnTouchUp(cell); };
}

void StageBattle::OnTouchDown(Int2 cell, Vec2) {
    if (isBusy) return;
    // Only the first cell of a touch is kept, to tell a tap from a path on release.
    if (first_ == Int2::Empty) first_ = cell;
    RecordThePath(cell, false);
}

void StageBattle::OnTouchUp(Int2 cell) {
    ClearErasablePieces();
    if (isBusy) return;
    ZibuManager& board = *Get<ZibuManager>();
    Get<ZibuPuzzleController>()->HideAllHint();
    // Letting go on the starting cell first tries a special piece; if there is none to tap, or the
    // finger ended elsewhere, the path is matched. The exchange comes first so that the starting
    // cell is cleared either way.
    if (cell != std::exchange(first_, Int2::Empty) || !board.TapSpecialPiece(cell)) MatchZibudashPath(false);
    if (board.IsPathAvailable())
        StartRoutine(PlayTurn());
    else if (board.IsSpecialPieceReturned())
        Get<ZibuPuzzleController>()->SyncAllPuzzlePieces(board.PieceInfos());
}

// Returns whether the path changed. With `isMask`, pieces that can't be linked next are masked
// after each cell.
bool StageBattle::RecordThePath(Int2 cell, bool isMask) {
    ZibuManager& board = *Get<ZibuManager>();
    const PathUpdate update = board.RecordThePath(cell);
    if (update.Path) Get<ZibuPuzzleController>()->DrawZibudashLineConnectHex(update, board.GetPreview());
    if (isMask)
        for (const PieceHex* piece : board.PieceArray())
            Get<ZibuPuzzleController>()->MaskRecordingPiece(piece->Index(), !board.IsLinkable(*piece));
    return update.Change != 0;
}

void StageBattle::ClearErasablePieces() { Get<ZibuPuzzleController>()->ClearZibudashLine(); }

void StageBattle::MatchZibudashPath(bool isFever) {
    Get<ZibuManager>()->MatchZibudashPath(isFever);
    Get<ZibuPuzzleController>()->ClearAllMaskedPiece();
}

Routine StageBattle::PlayTurn() {
    isBusy = true;
    ++turns;
    // Only the player's own match may create special pieces; the combos that follow pass false.
    co_await Erase(true);
    co_await PieceDrop();
    // Each drop can form new matches, so the board is asked again until it finds none.
    while (Get<ZibuManager>()->RecordComboPath().IsAvailable) {
        co_await Erase(false);
        co_await PieceDrop();
    }
    co_await ShuffleUntilCanMove();
    isBusy = false;
}

Routine StageBattle::Erase(bool isCreateSpecial) {
    ZibuManager& board = *Get<ZibuManager>();
    ZibuPuzzleController& view = *Get<ZibuPuzzleController>();
    view.StopAllActivedSpecialPiece();
    const ErasedPieceInfo& info = *board.MatchPieceToErase(isCreateSpecial);
    TellErased(info);
    Signal gone;
    // Flights are collected during the erase animation and started after it; the callback fills
    // this local list, which the coroutine keeps alive while it waits.
    std::vector<ZibuPuzzleController::Flight> flights;
    view.PieceEraseAnimation(
        info,
        [&](Int2, int32_t index, ZibuAttribute attribute) {
            flights.push_back({.Index = index,
                               .Destination = 30,
                               .Duration = 0.5f,
                               .Attribute = attribute,
                               .IsHit = !enemies.empty()});
        },
        [gone] { gone.Raise(); });
    co_await gone;
    for (const PieceHex* piece : ZibuCache::ActiveSpecialList) view.ActiveSpecialPiece(piece->Index());
    engine::Sequence all(*this);
    // All are inserted at time 0, so they fly side by side and the wait lasts as long as the
    // longest.
    for (const auto& flight : flights) all.Insert(0, view.PieceFlyAnimation(flight, {}));
    co_await all;
    // The board closes the step only now, after the view has finished showing it.
    board.PieceEraseEnd();
}

Routine StageBattle::PieceDrop() {
    Signal down;
    Get<ZibuPuzzleController>()->PieceDropAnimation(Get<ZibuManager>()->DropPieces(),
                                                    [down] { down.Raise(); });
    co_await down;
    Get<ZibuManager>()->PieceDropEnd();
}

Routine StageBattle::ShuffleUntilCanMove() {
    // A shuffle may again leave no move, so the check is repeated; each attempt adds an entry to
    // `asked`.
    while (!Get<ZibuManager>()->IsZibudashCanMove()) {
        asked.push_back("shuffle");
        Signal done;
        Get<ZibuPuzzleController>()->ExchangeShuffledPieces(
            Get<ZibuManager>()->ShufflePieces(), [this, done] {
                // The view is brought in line with the board before the waiting coroutine goes on.
                Get<ZibuPuzzleController>()->SyncAllPuzzlePieces(Get<ZibuManager>()->PieceInfos());
                done.Raise();
            });
        co_await done;
    }
}

void StageBattle::TellErased(const ErasedPieceInfo& info) {
    // Holds the latest erase only, so after a combo the earlier cells are gone.
    erased.clear();
    for (const ErasedPiece& piece : info.ErasedPieces) erased.push_back(piece.Coordinate);
}

// Gives the touches back to this class, whoever had them during fever.
void StageBattle::BackFromFeverCombat() {
    isBack = true;
    SetMainRoutine({}, {});
}

// 40 damage to enemy 2 is noted as "enemy 2 -40".
void StageBattle::ShowFeverDamage(int32_t enemy, float damage, ZibuAttribute) {
    asked.push_back(engine::Format("enemy {0} -{1:0}", enemy, damage));
}

// Completes at once, with no animation; `onComplete` must hold a function.
void StageBattle::onFlyPieceFin(const std::array<bool, 5>& killed, std::function<void()> onComplete) {
    for (size_t i = 0; i < killed.size(); ++i)
        if (killed[i]) asked.push_back(engine::Format("enemy {0} falls", i));
    onComplete();
}

// The order matters: classes and resources have to be known before the scene that names them is
// loaded, and the components can be looked up only after that.
BoardStage::BoardStage() {
    AddGameClasses();
    engine::Classes::Add<StageBattle>("StageBattle");
    driver.AddResource("layouts/scenes/BoardStage.xml", R"(
        <Object>
          <Object component="ParameterManager InputManager AssetManager">
            <Object name="_uiTouchBlocker" active="false"/>
          </Object>
          <Object name="Battle" component="StageBattle ZibuManager ZibuInput ZibuPuzzleController ZibuFeverController">
            <Camera name="_mainCamera" view="50" background="#22356a"/>
            <Object name="_symbolNormal" pos="0 -4.2"/>
            <Object name="_symbolPvp" pos="0 -3"/>
            <Use layout="battle/Board"/>
            <Canvas>
              <Object name="_feverCountDown" component="ZibuFeverCountDown Animator" motion="StageCountDown">
                <Object name="_timerObject" active="false"><Text name="FeverTime" font="40" size="200 50"/></Object>
              </Object>
              <Object name="_feverBannerChild0" active="false">
                <Object name="_feverBannerRect0">
                  <Image name="_feverBanners0" size="128 900"/><Image name="_feverCharas0" size="480 620"/>
                </Object>
              </Object>
            </Canvas>
          </Object>
        </Object>)");
    driver.AddResource("motion/StageCountDown.motion",
                       "state CountDown\n  event 1 CountDownSe:1\n  event 2 OnComplete\n");
    ZibuCache::Allocate();
    engine::Scenes::Load("BoardStage");
    driver.Step();
    driver.ForgetLog();  // there are no options yet
    battle = engine::Scenes::Find<StageBattle>();
    board = battle->Get<ZibuManager>();
    view = battle->Get<ZibuPuzzleController>();
    fever = battle->Get<ZibuFeverController>();
}

// Returns once the view has set the pieces up, so touches made afterwards meet a finished board.
void BoardStage::Show(const Rows& rows) {
    Fill(*board, rows);
    bool isReady = false;
    view->InitializeSetup(board->PieceInfos(), [&] { isReady = true; });
    ASSERT_TRUE(driver.RunUntil([&] { return isReady; }, 3));
    driver.Run(0.1);
}

Vec2 BoardStage::ScreenOf(Int2 cell) const {
    return engine::Camera::Main()->WorldToScreen(view->GetPiecePosition(cell));
}

// `path` needs at least one cell. Each cell gets three steps, so the touch is seen there before it
// moves on. Without `releases` the finger stays down, which lets a test look at a half-drawn path.
void BoardStage::Trace(const std::vector<Int2>& path, bool releases) {
    driver.Press(ScreenOf(path[0]));
    for (const Int2 cell : path) {
        driver.Move(ScreenOf(cell));
        driver.Step(3);
    }
    if (releases) driver.Release();
}

// False means that the turn was still running after 20 seconds.
bool BoardStage::Finish() {
    return driver.RunUntil([&] { return !battle->isBusy; }, 20);
}
