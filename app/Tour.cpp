/*
 * Walks through the game by looking at the screen once a frame and pressing a button when one is
 * due. Look names what is there and finds its button; GoesOn waits until the view has been up for
 * a while, saves its first picture, and presses. Before the town only questions and films are
 * answered; from there on the steps of the road are taken in order. The caller stops at the first
 * false, and HasSeenAll then tells success from a timeout.
 */
#include "app/Tour.h"

#include "engine/Screen.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "game/tutorial/TutorialManager.h"

namespace game {
namespace {

// Null both when there is no such object and when the object has no button, so a caller can simply
// try one name after another.
engine::Button* FindButton(std::string_view name) {
    engine::Object* object = engine::Scenes::Find(name);
    return object ? object->Get<engine::Button>() : nullptr;
}

// The buttons that the tour presses from the town on, each as soon as it appears.
struct Step {
    const char* view;
    const char* button;
};
constexpr Step Road[]{{"Town", "_btnMap"},     {"World", "_area/1/AreaNode/Body/_areaBtn"},
                      {"Area", "_questBtn"},   {"Party", "_btnNext"},
                      {"Guests", "_btnFight"}, {"Battle", "_autoButton"}};

constexpr double Timeout = 60;  // seconds

}  // namespace

// `pressed_` starts at the present time, so the minute without a button counts from here. The
// hooks are replaced before the first scene loads, which keeps the tutorial and the greetings from
// getting in the way.
Tour::Tour(std::filesystem::path folder) : folder_(std::move(folder)), pressed_(engine::Clock::Time()) {
    GameHooks::Get().ExecuteTutorial = {};
    GameHooks::Get().RunStartPopups = [](bool) {};
    TutorialManager::Instance()->Launch101 = [] {};
}

bool Tour::HasSeenAll() const { return step_ == std::size(Road); }

Tour::Sight Tour::Look() {
    // Questions and films go before the road, as they can come up at any step and have to be
    // answered first. They don't advance the road.
    for (const char* answer : {"_layout/_btnClose", "_yesButton", "_okButton"})
        if (engine::Button* button = FindButton(answer)) return {"Question", button};
    if (engine::Button* button = FindButton("_btnSkip")) return {"Film", button};
    const std::string& scene = TransitionManager::Instance()->CurrentSceneName();
    // Stays true once set, since the road leads on to other scenes.
    hasArrived_ |= scene == TransitionManager::BUILDING_SCENE;
    if (!hasArrived_) return {scene};
    // `step_` has to be below the road's length here, so GoesOn mustn't be called again after the
    // last step.
    engine::Button* button = FindButton(Road[step_].button);
    return button ? Sight{Road[step_].view, button, /*isOnRoad=*/true} : Sight{};
}

bool Tour::GoesOn() {
    if (engine::Clock::Time() > pressed_ + Timeout) return false;
    const auto* transition = TransitionManager::Instance();
    if (!transition || transition->IsChangeScene()) return true;
    const Sight sight = Look();
    // `view_` and `since_` are kept, so a view that is gone for a moment doesn't have to wait
    // anew.
    if (sight.view.empty()) return true;
    if (sight.view != view_) {
        view_ = sight.view;
        since_ = engine::Clock::Time();
    }
    const double look = view_ == "Battle" ? 8 : 1.5;  // seconds; the enemies come first
    if (engine::Clock::Time() < since_ + look) return true;

    // The insertion succeeds only for a view without a picture. It comes before the name is made,
    // so the numbers start at 1, as in "1-Question.png".
    if (saved_.insert(view_).second) {
        std::filesystem::create_directories(folder_);
        engine::Screen::Capture()->Save(folder_ / engine::Format("{0}-{1}.png", saved_.size(), view_));
    }
    // The last step ends the tour before its button is pressed: the battle only has to be seen.
    if (sight.isOnRoad && ++step_ == std::size(Road)) return false;
    if (!sight.button) return true;
    pressed_ = engine::Clock::Time();
    sight.button->onClick();
    return true;
}

}  // namespace game
