#pragma once

namespace game {

// Makes the components of this part known to the layout files: the player's profile.
void AddSocialClasses();
// Fills in the function through which lower parts open the profile.
void InstallSocial();

}  // namespace game
