#pragma once

namespace game {

// Makes the components of this room known to the layout files: the player's profile.
void AddSocialClasses();
// Answers what the rooms below ask of this one.
void InstallSocial();

}  // namespace game
