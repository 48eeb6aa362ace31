#pragma once

namespace game {

// Makes the components of this room known to the layout files: the hexagon board.
void AddBoardClasses();

}  // namespace game
