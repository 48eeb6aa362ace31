#include "engine/Engine.h"

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Classes.h"
#include "engine/Clock.h"
#include "engine/EventSystem.h"
#include "engine/Http.h"
#include "engine/Input.h"
#include "engine/Layout.h"
#include "engine/LayoutSize.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Routine.h"
#include "engine/Screen.h"
#include "engine/Settings.h"
#include "engine/Sound.h"
#include "engine/Timers.h"
#include "engine/Tree.h"
#include "engine/Tween.h"
#include "engine/Workers.h"

namespace engine {
namespace {

bool quitting = false;

}  // namespace

Engine::Engine(EngineOptions options) {
    quitting = false;
    Log::Restart();
    Clock::Restart();
    System::Start(std::move(options));
    Settings::Load();
    Sound::Start();
    Classes::AddEngineClasses();
}

Engine::~Engine() {
    Tree::ForEachAwake([](Component& component) { component.OnApplicationQuit(); });
    Tree::Clear();
    Routines::Clear();
    Timers::Clear();
    Tweens::Clear();
    Sound::Stop();
    Http::Stop();
    Settings::Save();
    Workers::Stop();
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
