/*
 * Plays the game at random for a long stretch and fails if it ever leaves the player with nothing
 * to do. DoSomething picks one action and returns a line about it. The test collects these lines,
 * lets a moment pass and waits for a button to appear. From time to time WhatIsStuck answers all
 * panels and checks that no lock or page is left over. All choices come from one generator seeded
 * with the test's parameter.
 */
#include <random>
#include <set>

#include "data/protocol/SessionScreens.h"
#include "engine/controls/EventSystem.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/PageController.h"
#include "framework/scene/PageUIView.h"
#include "framework/scene/SceneController.h"
#include "tests/framework/GlobalScene.h"

using namespace game;

namespace {

// Somebody taps, goes back and changes scenes at random, in the middle of whatever runs. The game may refuse
// what it likes, but it must always come back to where the player can do something.
class WildPlay : public GlobalScene, public testing::WithParamInterface<int> {
protected:
    WildPlay() {
        driver.AddResource("layouts/Page.xml",
                           "<Object component='PageUIView' anchor='stretch'>"
                           "<Use layout='common/Button' name='OfThePage' pos='0 -200'/></Object>");
        for (const char* name : {"Boot", "Title", "Quest", "Chara"})
            AddScene(name,
                     "<Object component='SceneController PageController' anchor='stretch'>"
                     "<Object name='Node' anchor='stretch'/>"
                     "<Use layout='common/Button' name='OfTheScene' pos='0 300'/></Object>");
        // The XML breaks off inside a tag on purpose, so that a change to this scene meets a
        // layout that can't be read.
        driver.AddResource("layouts/scenes/Item.xml", "<Object><Broken");
    }

    // Gives 0 to count - 1, so count must be above zero.
    int Any(int count) { return static_cast<int>(random() % count); }

    std::string DoSomething() {
        // Of twelve numbers the first six have an action each, two are the back key and the
        // remaining four are taps. A third of all actions are therefore taps.
        switch (Any(12)) {
            case 0: {
                static constexpr const char* Scenes[] = {"Boot", "Title", "Quest", "Chara", "Item"};
                const char* scene = Scenes[Any(5)];
                transition()->ChangeScene(scene, {}, {}, 0.3f, Any(2) == 0, Any(2) * 0.2f);
                return std::string("change to ") + scene;
            }
            case 1:
                if (engine::Scenes::Find<PageController>()) {
                    engine::Object* node = Any(3) == 0 ? engine::Scenes::Find("Node") : nullptr;
                    // Drawn before the page is asked for, so it uses up a random number whether or
                    // not a page comes.
                    const bool slides = Any(3) != 0;
                    // None while a page of the other node is opening.
                    if (auto* page = PageUIView::Create<PageUIView>("Page", node))
                        page->IsUseTransition = slides;
                }
                return "open a page";
            case 2: {
                const auto type = static_cast<DialogType>(Any(static_cast<int>(DialogType::Count)));
                // These have no button to close them. HeaderPop and BuildingItemInfo close at a tap anywhere,
                // Loading and Tutorial by their callers. PuzzleLose and PuzzleClear lead to scenes that
                // aren't here.
                static const std::set others{DialogType::Loading,          DialogType::HeaderPop,
                                             DialogType::BuildingItemInfo, DialogType::Tutorial,
                                             DialogType::PuzzleLose,       DialogType::PuzzleClear};
                if (!others.contains(type)) dialogs()->CreateDialog(type);
                // The number is noted even when the dialog was one of the others and wasn't
                // opened.
                return "dialog " + std::to_string(static_cast<int>(type));
            }
            case 3:
                OverlayDialogConfirm::Open(MessageStyle::Ok, "Really?", {}, {}, {});
                return "panel";
            case 4:
                // Destroys the page directly instead of closing it, so the controller has to cope
                // with the loss.
                if (const auto* page = engine::Scenes::Find<PageUIView>()) page->GetObject().Destroy();
                return "lose a page";
            case 5:
                // Only one question is open at a time. Either answer clears the flag, and
                // WhatIsStuck reports a question that is still waiting.
                if (!isAsked) {
                    SessionScreens::Get().AskRetry(
                        "Again?", [this] { isAsked = false; }, [this] { isAsked = false; });
                    isAsked = true;
                }
                return "a request fails";
            case 6:
            case 7:
                driver.PressBack();
                return "back";
            default: {
                const auto buttons = driver.Buttons();
                if (buttons.empty()) return "nothing to tap";
                driver.Tap(buttons[Any(static_cast<int>(buttons.size()))]);
                return "tap";
            }
        }
    }

    // Left alone, with its panels answered, the game comes to rest: nothing stays locked, and the back key
    // leads out of all pages.
    std::string WhatIsStuck() {
        // Ends after ten half seconds without a panel. Each panel that shows up is answered and
        // sets the count back, since the answer may bring another.
        for (int quiet = 0; quiet < 10; ++quiet) {
            driver.Run(0.5);
            if (!dialogs()->OverlayConfirm->IsActive()) continue;
            quiet = 0;
            // The panel opened by DoSomething has only an OK button. Others are answered with no.
            const std::string button = driver.Shows("Really?") ? "_okButton" : "_noButton";
            if (!driver.Tap("OverlayConfirm/_root/Buttons/" + button)) return "a panel";
        }
        // Dialogs may still be open by right, so they are closed before anything left over counts
        // as stuck.
        dialogs()->CloseAllDialog();
        if (isAsked) return "a question";
        if (transition()->IsBusy() || !engine::EventSystem::IsEnabled()) return "a change of scene";
        if (engine::Scenes::Find("UiBlocker") || !InputManager::Instance()->Enabled()) return "the input";
        const std::string& scene = transition()->CurrentSceneName();
        const auto* pages = engine::Scenes::Find<PageController>();
        if (!pages || scene == "Boot" || scene == "Title") return "";
        // The limit ends the loop if a page refuses to close. Each press gets 1.5 seconds to take
        // effect.
        for (int i = 0; i < 40 && pages->IsOpenPage(); ++i) {
            driver.PressBack();
            driver.Run(1.5);
        }
        // Looks for the page itself rather than asking the controller, so one that the controller
        // has forgotten is found too.
        return pages->GetObject().GetBelow<PageUIView>() ? "a page" : "";
    }

    std::mt19937 random;
    bool isAsked = false;
};

TEST_P(WildPlay, AlwaysLeavesSomethingToDo) {
    random.seed(GetParam());
    StartGame();
    std::vector<std::string> done;
    std::string stuck;
    // The 300 seconds are those of the engine's clock.
    for (const double end = engine::Clock::Time() + 300; engine::Clock::Time() < end && stuck.empty();) {
        done.push_back(DoSomething());
        // Waits for 0, 0.25 or 0.5 seconds, so the next action often falls into the middle of an
        // animation or a change of scene.
        driver.Run(Any(3) * 0.25);
        const auto isAnything = [&] { return !driver.Buttons().empty(); };
        if (!driver.RunUntil(isAnything, 10)) driver.Tap(engine::Vec2{320, 40});  // away with a balloon
        // The second wait gives the game ten more seconds after that tap before it counts as
        // stuck.
        if (!driver.RunUntil(isAnything, 10)) {
            stuck = "everything";
        } else if (done.size() % 15 == 0) {
            stuck = WhatIsStuck();
        }
    }
    if (stuck.empty()) return;
    // Lists the last fifteen actions. As WhatIsStuck runs after every fifteenth, they reach back
    // to the last time that all was well.
    for (size_t i = done.size() > 15 ? done.size() - 15 : 0; i < done.size(); ++i) ADD_FAILURE() << done[i];
    driver.KeepPicture("WildPlay");
    FAIL() << stuck << " is stuck at " << transition()->CurrentSceneName();
}
// The end of the range isn't included, so the seeds are 1 to 8.
INSTANTIATE_TEST_SUITE_P(, WildPlay, testing::Range(1, 9));

}  // namespace
