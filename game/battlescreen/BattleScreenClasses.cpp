#include "game/battlescreen/BattleScreenClasses.h"

#include "game/battlescreen/EffectClasses.h"

namespace game {

void AddBattleScreenClasses() { AddEffectClasses(); }

void InstallBattleScreen() {}

}  // namespace game
