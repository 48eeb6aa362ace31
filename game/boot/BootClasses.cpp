/*
 * Enters the boot, title, asset and sound classes into the engine's class registry, each under a
 * string name. Each string spells the class name exactly, so renaming a class means changing both
 * halves of its line. A new component that is to be found by name needs a line of its own here.
 */
#include "game/boot/BootClasses.h"

#include "engine/objects/Classes.h"
#include "game/assets/AssetManager.h"
#include "game/boot/IntroVideo.h"
#include "game/boot/PageLoading.h"
#include "game/boot/PageLogo.h"
#include "game/boot/SceneBoot.h"
#include "game/boot/SceneTitle.h"
#include "game/boot/ScreenEffects.h"
#include "game/boot/Starter.h"
#include "game/sound/SonqSoundManager.h"
#include "game/sound/SoundManager.h"

using engine::Classes;

namespace game {

void AddBootClasses() {
    Classes::Add<AssetManager>("AssetManager");
    Classes::Add<IntroVideo>("IntroVideo");
    Classes::Add<PageLoading>("PageLoading");
    Classes::Add<PageLoadingTitle>("PageLoadingTitle");
    Classes::Add<PageLogo>("PageLogo");
    Classes::Add<SceneBoot>("SceneBoot");
    Classes::Add<SceneTitle>("SceneTitle");
    Classes::Add<SimpleWater>("SimpleWater");
    Classes::Add<SonqSoundManager>("SonqSoundManager");
    Classes::Add<SoundManager>("SoundManager");
    Classes::Add<Starter>("Starter");
    Classes::Add<TapEffectController>("TapEffectController");
}

}  // namespace game
