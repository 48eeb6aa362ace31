#pragma once

namespace game {

// Makes the components of this part known to the layout files: the player's bag, and the use of what is in
// it.
void AddItemClasses();

}  // namespace game
