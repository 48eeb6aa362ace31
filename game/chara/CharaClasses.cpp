#include "game/chara/CharaClasses.h"

namespace game {

void AddCharaClasses() {}

void InstallChara() {}

}  // namespace game
