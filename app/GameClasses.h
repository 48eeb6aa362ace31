#pragma once

namespace game {

// Makes the classes of every part known to the layout files. Called once before the first scene is loaded.
void AddGameClasses();
// Connects the parts: sets the functions of higher parts that lower ones call. Needs an engine.
void InstallGame();

}  // namespace game
