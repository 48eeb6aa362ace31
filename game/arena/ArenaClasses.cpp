#include "game/arena/ArenaClasses.h"

#include "engine/Classes.h"
#include "game/arena/DialogTitan.h"
#include "game/arena/DialogTitanMoreLog.h"
#include "game/arena/TitanScene.h"

using engine::Classes;

namespace game {

void AddArenaClasses() {
    Classes::Add<TitanScene, SceneController>("TitanScene");
    Classes::Add<DialogTitan>("DialogTitan");
    Classes::Add<DialogTitanMoreLog>("DialogTitanMoreLog");
    Classes::Add<TitanMoreLog>("TitanMoreLog");
}

void InstallArena() {}

}  // namespace game
