#include "game/battle/BattleClasses.h"

#include "engine/Classes.h"
#include "game/battle/QuietScreen.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/battle/ZibuSkillController.h"

using engine::Classes;

namespace game {

void AddBattleClasses() {
    Classes::Add<QuietScreen>("QuietScreen");
    Classes::Add<ZibuCombatManager>("ZibuCombatManager");
    Classes::Add<ZibuItemController>("ZibuItemController");
    Classes::Add<ZibuPanelController>("ZibuPanelController");
    Classes::Add<ZibuSkillController>("ZibuSkillController");
}

void InstallBattle() {}

}  // namespace game
