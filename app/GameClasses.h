#pragma once

namespace game {

// Makes the classes of every room known to the layout files. Called once before the first scene is loaded.
void AddGameClasses();
// Connects the rooms: each answers what those below it ask. Needs an engine.
void InstallGame();

}  // namespace game
