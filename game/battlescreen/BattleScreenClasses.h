#pragma once

namespace game {

// Makes the components of this part known to the layout files: what a battle shows.
void AddBattleScreenClasses();

}  // namespace game
