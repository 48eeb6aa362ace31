#pragma once

namespace game {

// Makes the components of this room known to the layout files: what a battle shows.
void AddBattleScreenClasses();

}  // namespace game
