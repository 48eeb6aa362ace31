#include <random>

#include "framework/PageController.h"
#include "framework/PageUIView.h"
#include "framework/SceneController.h"
#include "framework/dialog/OverlayDialogs.h"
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
                     "<Use layout='common/Button' name='OfTheScene' pos='0 300'/></Object>");
        driver.AddResource("layouts/scenes/Item.xml", "<Object><Broken");
    }

    int Any(int count) { return static_cast<int>(random() % count); }

    std::string DoSomething() {
        switch (Any(10)) {
            case 0: {
                static constexpr const char* Scenes[] = {"Boot", "Title", "Quest", "Chara", "Item"};
                const char* scene = Scenes[Any(5)];
                transition()->ChangeScene(scene, {}, {}, 0.3f, Any(2) == 0, Any(2) * 0.2f);
                return std::string("change to ") + scene;
            }
            case 1:
                if (engine::Scenes::Find<PageController>()) PageUIView::Create<PageUIView>("Page");
                return "open a page";
            case 2: {
                const auto type = static_cast<DialogType>(Any(static_cast<int>(DialogType::VipPopup) + 1));
                // These have no button: a tap anywhere closes the balloon, its opener the waiting sign.
                if (type != DialogType::Loading && type != DialogType::HeaderPop)
                    dialogs()->CreateDialog(type);
                return "dialog " + std::to_string(static_cast<int>(type));
            }
            case 3:
                OverlayDialogConfirm::Open(MessageStyle::Ok, "Really?", {}, {}, {});
                return "panel";
            case 4:
            case 5:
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

    std::mt19937 random;
};

TEST_P(WildPlay, AlwaysLeavesSomethingToDo) {
    random.seed(GetParam());
    StartGame();
    std::vector<std::string> done;
    for (const double end = engine::Clock::Time() + 300; engine::Clock::Time() < end;) {
        done.push_back(DoSomething());
        driver.Run(Any(3) * 0.25);
        if (driver.RunUntil([&] { return !driver.Buttons().empty(); }, 10)) continue;
        for (size_t i = done.size() > 12 ? done.size() - 12 : 0; i < done.size(); ++i)
            ADD_FAILURE() << done[i];
        driver.KeepPicture("WildPlay");
        FAIL() << "nothing can be tapped any more at " << transition()->CurrentSceneName();
    }
}
INSTANTIATE_TEST_SUITE_P(, WildPlay, testing::Range(1, 9));

}  // namespace
