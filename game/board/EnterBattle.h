#pragma once

namespace game {

// Leads into the battle that ParameterManager's EnterPuzzleParameter tells of; with `isReload` also from the
// last one.
void EnterBattle(bool isReload = false);

}  // namespace game
