#pragma once

namespace game {

// Makes the components of this part known to the layout files: the hexagon board.
void AddBoardClasses();

}  // namespace game
