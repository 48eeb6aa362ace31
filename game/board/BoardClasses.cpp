#include "game/board/BoardClasses.h"

#include "engine/Classes.h"
#include "game/board/PuzzleSprite.h"
#include "game/board/ZibuFeverController.h"
#include "game/board/ZibuFeverCountDown.h"
#include "game/board/ZibuInput.h"
#include "game/board/ZibuManager.h"
#include "game/board/ZibuPuzzleController.h"

using engine::Classes;

namespace game {

void AddBoardClasses() {
    Classes::Add<ZibuInput>("ZibuInput");
    Classes::Add<ZibuManager>("ZibuManager");
    Classes::Add<ZibuPuzzleController>("ZibuPuzzleController");
    Classes::Add<PuzzleSprite>("PuzzleSprite");
    Classes::Add<ZibuFeverController>("ZibuFeverController");
    Classes::Add<ZibuFeverCountDown>("ZibuFeverCountDown")
        .Method("CountDownSe", &ZibuFeverCountDown::CountDownSe)
        .Method("OnComplete", &ZibuFeverCountDown::OnComplete);
}

void InstallBoard() {}

}  // namespace game
