#include "game/battle/BattleClasses.h"

#include "engine/Classes.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuSkillController.h"

using engine::Classes;

namespace game {

void AddBattleClasses() {
    Classes::Add<ZibuCombatManager>("ZibuCombatManager");
    Classes::Add<ZibuItemController>("ZibuItemController");
    Classes::Add<ZibuSkillController>("ZibuSkillController");
}

void InstallBattle() {}

}  // namespace game
