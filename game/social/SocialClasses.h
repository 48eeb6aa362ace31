#pragma once

namespace game {

// Makes the components of this part known to the layout files: the player's profile.
void AddSocialClasses();
// Answers what the parts below ask of this one.
void InstallSocial();

}  // namespace game
