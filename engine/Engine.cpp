/*
 * Starts the engine's subsystems, steps them frame by frame and takes them down again. The quit
 * flag belongs to the whole process: Quit only sets it, and whoever steps the frames has to ask
 * for it.
 */
#include "engine/Engine.h"

#include "engine/Screen.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/controls/EventSystem.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Classes.h"
#include "engine/objects/LayoutSize.h"
#include "engine/objects/Routine.h"
#include "engine/objects/Timers.h"
#include "engine/objects/Tree.h"
#include "engine/sound/Sound.h"
#include "engine/system/Http.h"
#include "engine/system/Input.h"
#include "engine/system/MainThread.h"
#include "engine/system/Settings.h"
#include "engine/system/Workers.h"

namespace engine {
namespace {

bool quitting = false;

}  // namespace

Engine::Engine(EngineOptions options) {
    // The flag outlives an engine; left set, it would make the next one want to quit at once.
    quitting = false;
    Log::Restart();
    Clock::Restart();
    System::Start(std::move(options));
    Settings::Load();
    Sound::Start();
    Classes::AddEngineClasses();
}

Engine::~Engine() {
    // Comes first, while the tree and the subsystems that components may use still stand.
    Tree::ForEachAwake([](Component& component) { component.OnApplicationQuit(); });
    Tree::Clear();
    Routines::Clear();
    Timers::Clear();
    Tweens::Clear();
    Sound::Stop();
    Http::Stop();
    Settings::Save();
    Workers::Stop();
    // Http::Stop ends the running transfers, and each of them posts a callback here, so the queue
    // is emptied only afterwards.
    MainThread::Clear();
    EventSystem::Clear();
    Input::Clear();
    Layout::DropCache();
    Assets::Clear();
}

void Engine::Step(double seconds) {
    Clock::Advance(seconds);
    MainThread::Run();
    Input::Sample();
    EventSystem::Update();
    Sound::Step();
    Tree::RunStarts();
    Tree::RunUpdates();
    Timers::Step();
    Tweens::Step();
    Routines::Step();
    Tree::RunAnimations();
    // What was made since the first call gets its Start before its first LateUpdate, not a frame
    // later.
    Tree::RunStarts();
    Tree::RunLateUpdates();
    Tree::CleanUp();
    Canvas::FitAll();
    ArrangeLayout();
}

void Engine::Draw() { Screen::Draw(); }

void Engine::Quit() { quitting = true; }
bool Engine::WantsToQuit() { return quitting; }

void Engine::NotifyPause(bool paused) {
    Tree::ForEachAwake([=](Component& component) { component.OnApplicationPause(paused); });
}
void Engine::NotifyFocus(bool focused) {
    Tree::ForEachAwake([=](Component& component) { component.OnApplicationFocus(focused); });
}
void Engine::NotifyLowMemory() {
    Tree::ForEachAwake([](Component& component) { component.OnLowMemory(); });
}

}  // namespace engine
