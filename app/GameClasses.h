#pragma once

namespace game {

// Makes the classes of every room known to the layout files. Called once before the first scene is loaded.
void AddGameClasses();

}  // namespace game
