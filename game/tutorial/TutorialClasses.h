#pragma once

namespace game {

// Makes the components of this part known to the layout files: the steps that lead a new player.
void AddTutorialClasses();

}  // namespace game
