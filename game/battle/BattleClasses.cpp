#include "game/battle/BattleClasses.h"

namespace game {

void AddBattleClasses() {}

void InstallBattle() {}

}  // namespace game
