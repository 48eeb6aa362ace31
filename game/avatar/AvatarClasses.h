#pragma once

namespace game {

// Makes the components of this room known to the layout files: a player's picture and its preview.
void AddAvatarClasses();

}  // namespace game
