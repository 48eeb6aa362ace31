#pragma once

namespace game {

// Makes the classes of every part known to the layout files. Called once before the first scene is loaded.
void AddGameClasses();
// Connects the parts: each answers what those below it ask. Needs an engine.
void InstallGame();

}  // namespace game
