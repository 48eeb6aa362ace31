#pragma once

namespace game {

// Changes to the battle's scene, whose battle ParameterManager's EnterPuzzleParameter describes. `isReload`
// loads the scene anew when it is open already, as for the next battle in a row.
void EnterBattle(bool isReload = false);

}  // namespace game
