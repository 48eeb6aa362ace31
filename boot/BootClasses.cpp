/*
 * Registers the start-up's classes with engine::Classes, each under a name given as text.
 */
#include "boot/BootClasses.h"

#include "boot/AssetManager.h"
#include "boot/IntroVideo.h"
#include "boot/PageLoading.h"
#include "boot/PageLogo.h"
#include "boot/SceneBoot.h"
#include "boot/SceneGreeting.h"
#include "boot/SceneTitle.h"
#include "boot/ScreenEffects.h"
#include "boot/SonqSoundManager.h"
#include "boot/SoundManager.h"
#include "boot/Starter.h"
#include "engine/Classes.h"

using engine::Classes;

namespace game {

// The compiler doesn't compare a name with the type beside it, so both must be kept in step by
// hand. A class that is to be found by name needs its own line here.
void AddBootClasses() {
    Classes::Add<AssetManager>("AssetManager");
    Classes::Add<IntroVideo>("IntroVideo");
    Classes::Add<PageLoading>("PageLoading");
    Classes::Add<PageLoadingTitle>("PageLoadingTitle");
    Classes::Add<PageLogo>("PageLogo");
    Classes::Add<SceneBoot>("SceneBoot");
    Classes::Add<SceneGreeting>("SceneGreeting");
    Classes::Add<SceneTitle>("SceneTitle");
    Classes::Add<SimpleWater>("SimpleWater");
    Classes::Add<SonqSoundManager>("SonqSoundManager");
    Classes::Add<SoundManager>("SoundManager");
    Classes::Add<Starter>("Starter");
    Classes::Add<TapEffectController>("TapEffectController");
}

}  // namespace game
