/*
 * Registers the board's component classes under text names, so that data can refer to them without
 * knowing the C++ types. Some also register methods by name.
 */
#include "game/board/BoardClasses.h"

#include "engine/objects/Classes.h"
#include "game/board/PuzzleSprite.h"
#include "game/board/ZibuFeverController.h"
#include "game/board/ZibuFeverCountDown.h"
#include "game/board/ZibuFeverEffects.h"
#include "game/board/ZibuInput.h"
#include "game/board/ZibuManager.h"
#include "game/board/ZibuPuzzleController.h"

using engine::Classes;

namespace game {

// The text names are separate from the C++ names: renaming a class or method leaves them as they
// are, and the compiler does not compare the two.
void AddBoardClasses() {
    Classes::Add<ZibuInput>("ZibuInput");
    Classes::Add<ZibuManager>("ZibuManager");
    Classes::Add<ZibuPuzzleController>("ZibuPuzzleController");
    Classes::Add<PuzzleSprite>("PuzzleSprite");
    Classes::Add<ZibuFeverController>("ZibuFeverController");
    Classes::Add<ZibuFeverCountDown>("ZibuFeverCountDown")
        .Method("CountDownSe", &ZibuFeverCountDown::CountDownSe)
        .Method("OnComplete", &ZibuFeverCountDown::OnComplete);
    Classes::Add<ZibuFeverCutinEffect>("ZibuFeverCutinEffect");
    // These methods are reachable by name as well as from code, so a search for direct calls may
    // not find every use.
    Classes::Add<ZibuFeverPieceCollect>("ZibuFeverPieceCollect")
        .Method("BeginCollect", &ZibuFeverPieceCollect::BeginCollect)
        .Method("CollectPiece", &ZibuFeverPieceCollect::CollectPiece)
        .Method("BeginAttack", &ZibuFeverPieceCollect::BeginAttack)
        .Method("CloseAll", &ZibuFeverPieceCollect::CloseAll);
    Classes::Add<ZibuFeverVideo>("ZibuFeverVideo");
}

}  // namespace game
