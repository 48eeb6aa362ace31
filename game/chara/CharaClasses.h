#pragma once

namespace game {

// Makes the components of this part known to the layout files: characters, their growth and decks.
void AddCharaClasses();
// Answers what the parts below ask of this one.
void InstallChara();

}  // namespace game
