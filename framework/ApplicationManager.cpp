/*
 * Steers the game from start to end. StartProcess prepares clock and random numbers, waits for the
 * sound, and moves on to the boot scene if no other scene was started. After that Update watches
 * the screen size, and the handlers for pause, quit and low memory save the options or free
 * assets. The resolution helpers here change the screen first and tell their listeners afterwards.
 */
#include "framework/ApplicationManager.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/sound/Sound.h"
#include "engine/system/System.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/InputManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/util/GameEvent.h"

namespace game {

using engine::Log;
using engine::Routine;
using engine::System;

std::string ApplicationDefine::GetAppVersion() { return "version: " + System::AppVersion(); }

std::string ApplicationDefine::GetStoreUrl() {
    // Platforms other than Android get the iOS entry, Linux included.
    return Deployment::Get(System::CurrentPlatform() == engine::Platform::Android ? "store.android"
                                                                                  : "store.ios");
}

engine::Event<const Resolution&>& ScreenExtensions::ResolutionChanged() {
    // Created on first use, so it exists no matter who asks for it first.
    static engine::Event<const Resolution&> changed;
    return changed;
}

void ScreenExtensions::ApplyToScreen(const Resolution& resolution, bool isFullScreen) {
    System::SetResolution(resolution.width, resolution.height, isFullScreen);
    // Listeners hear of the change a frame later. The lambda holds a copy, since the caller's
    // resolution may be gone by then.
    CoroutineBehaviour::CallWaitForFrames(1, [resolution] { ResolutionChanged()(resolution); });
}

// Without this first value, the first Update would take the starting size for a change.
void ApplicationManager::Init() { _currentSceenSize = System::ScreenSize(); }

void ApplicationManager::Start() { StartRoutine(StartProcess()); }

Routine ApplicationManager::StartProcess() {
    // Keeps the player's input out during the waits below, until the Release further down.
    InputLock input(InputLock::What::Both);
    DateTimeUtil::Init();
    // Needs the clock from the line above. The cast keeps the lower 32 bits of the time, which is
    // enough for a seed.
    engine::Random::Seed(static_cast<uint32_t>(DateTimeUtil::GetNowTimestamp()));
    Log::SetEnabled(false);
    // Without a sound device this is true as well, so nobody is kept from playing.
    co_await engine::Until([] { return GameHooks::Get().IsSoundReady(); });
    co_await engine::NextFrame();  // by then the scene that loaded this one is gone
    GameHooks::Get().ShowHomeMenu(false);
    input.Release();
    ScreenExtensions::ResolutionChanged().Add(*this, [](const Resolution& resolution) {
        Log::Info("Call screen change event: {0} x {1} @ {2}Hz", resolution.width, resolution.height,
                  resolution.refreshRate);
    });
    // Set after the waits, and before the scene changes, so the boot scene already finds it true.
    isInitialize_ = true;
    // A developer may have started the game from another scene.
    if (engine::Scenes::Loaded().size() <= 1 && TransitionManager::Instance())
        TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE);
}

// Players can resize the window. Components that fit themselves to the screen listen to this event.
void ApplicationManager::Update() {
    const engine::Vec2 size = System::ScreenSize();
    // Compares sizes instead of relying on a window event, so it notices a resize by the player as
    // well as one by SetResolution. The new size is stored before the event goes out, so one
    // change triggers it once.
    if (size == _currentSceenSize) return;
    _currentSceenSize = size;
    GameEvent::Trigger(GameEventType::ScreenResolutionChanged);
}

void ApplicationManager::SaveData() {
    // The manager may not exist, and then there is nothing to save.
    if (auto* parameters = ParameterManager::Instance()) parameters->SaveGameOptions();
}

void ApplicationManager::OnApplicationPause(bool isPause) {
    // Mobile systems can end a paused game without a quit call, so this may be the last chance to
    // save.
    if (isPause) SaveData();
}

void ApplicationManager::OnApplicationQuit() {
    SaveData();
    Log::Info("-------------------------End----------------------------------------------");
}

void ApplicationManager::OnLowMemory() {
    GameHooks::Get().UnloadNonPlayingClips();
    GameHooks::Get().UnloadAssets();
}

}  // namespace game
