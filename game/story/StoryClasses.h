#pragma once

namespace game {

// Makes the components of this room known to the layout files: stories and their player.
void AddStoryClasses();

}  // namespace game
