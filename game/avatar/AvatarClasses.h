#pragma once

namespace game {

// Makes the components of this part known to the layout files: a player's picture and its preview.
void AddAvatarClasses();

}  // namespace game
