#include "boot/BootClasses.h"

#include "boot/AssetManager.h"
#include "boot/SonqSoundManager.h"
#include "boot/SoundManager.h"
#include "boot/Starter.h"
#include "engine/Classes.h"

using engine::Classes;

namespace game {

void AddBootClasses() {
    Classes::Add<AssetManager>("AssetManager");
    Classes::Add<SonqSoundManager>("SonqSoundManager");
    Classes::Add<SoundManager>("SoundManager");
    Classes::Add<Starter>("Starter");
}

}  // namespace game
