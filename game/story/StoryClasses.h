#pragma once

namespace game {

// Makes the components of this part known to the layout files: stories and their player.
void AddStoryClasses();

}  // namespace game
