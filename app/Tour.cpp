#include "app/Tour.h"

#include "engine/Button.h"
#include "engine/Clock.h"
#include "engine/Format.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "framework/TransitionManager.h"

namespace game {
namespace {

engine::Button* FindButton(std::string_view name) {
    engine::Object* object = engine::Scenes::Find(name);
    return object ? object->Get<engine::Button>() : nullptr;
}

}  // namespace

bool Tour::GoesOn() {
    constexpr double Look = 1.5;  // seconds
    const auto* transition = TransitionManager::Instance();
    if (!transition || transition->IsChangeScene()) return true;

    std::string view = transition->CurrentSceneName();
    engine::Button* button = FindButton("_btnSkip");
    if (button) view = "Film";
    if (engine::Button* ok = FindButton("_okButton")) {
        button = ok;
        view = "Question";
    }
    if (view != view_) {
        view_ = view;
        since_ = engine::Clock::Time();
    }
    if (view.empty() || engine::Clock::Time() < since_ + Look) return true;

    if (kept_.insert(view).second) {
        std::filesystem::create_directories(folder_);
        engine::Screen::Capture()->Save(folder_ / engine::Format("{0}-{1}.png", kept_.size(), view));
    }
    if (button) button->onClick();
    return view != TransitionManager::BUILDING_SCENE;
}

}  // namespace game
