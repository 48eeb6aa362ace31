#pragma once

namespace game {

// Lets the session speak to the player through the game's own dialogs, panels and scenes.
void InstallSessionDialogs();

}  // namespace game
