#include "game/board/BoardClasses.h"

namespace game {

void AddBoardClasses() {}

void InstallBoard() {}

}  // namespace game
