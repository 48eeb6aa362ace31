#include "game/battlescreen/BattleScreenClasses.h"

namespace game {

void AddBattleScreenClasses() {}

void InstallBattleScreen() {}

}  // namespace game
