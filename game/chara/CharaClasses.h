#pragma once

namespace game {

// Makes the components of this part known to the layout files: characters, their growth and decks.
void AddCharaClasses();
// Fills in the functions through which lower parts call this one.
void InstallChara();

}  // namespace game
