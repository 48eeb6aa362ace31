#include <random>
#include <set>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/Engine.h"
#include "framework/TransitionManager.h"
#include "tests/support/Playing.h"

using namespace game;

namespace {

// A rich player taps on whatever there is, wherever it leads, and now and then beside it.
class WildGame : public Playing, public testing::WithParamInterface<int> {
protected:
    void SetUp() override {
        Playing::SetUp();
        Change([](Msg::PlayerData& data) {
            data.mutable_base_data()->set_level(30);
            data.mutable_base_data()->set_free_gem(99'999);
            data.mutable_resource()->set_rice(90'000);
            data.mutable_resource()->set_iron(90'000);
            data.mutable_quest()->set_current_quest_id(505);
            for (int type = Msg::RiceField; type <= Msg::Academy; ++type) {
                Msg::BuildingData& building = *data.add_building_list();
                building.set_place_id(type == Msg::Academy ? 35 : type == Msg::Arena ? 36 : type + 2);
                building.set_type(static_cast<Msg::BuildingType>(type));
                building.set_level(1);
            }
        });
    }
    int Any(int count) { return static_cast<int>(random_() % count); }
    void DoSomething() {
        const auto buttons = driver.Buttons();
        const engine::Vec2 anywhere{static_cast<float>(Any(640)), static_cast<float>(Any(1136))};
        const int what = Any(20);
        if (what == 0) {
            driver.PressBack();
        } else if (what == 1) {
            driver.Drag(anywhere, {static_cast<float>(Any(640)), static_cast<float>(Any(1136))});
        } else {
            driver.Tap(buttons.empty() || what < 5 ? anywhere
                                                   : buttons[Any(static_cast<int>(buttons.size()))]);
        }
        driver.Run(Any(4) * 0.4);
    }

private:
    std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

TEST_P(WildGame, ThereIsAlwaysSomethingToDoAndToRead) {
    std::set<std::string> cut;
    for (int i = 0; i < 500; ++i) {
        DoSomething();
        if (engine::Engine::WantsToQuit()) Restart();
        // Balloons and talks have no buttons: a tap anywhere ends them.
        const bool goesOn = driver.RunUntil([&] {
            if (!driver.Buttons().empty()) return true;
            driver.Tap(engine::Vec2{320, 600});
            return false;
        });
        if (!goesOn) driver.KeepPicture("WildGame");
        ASSERT_TRUE(goesOn) << "stuck at " << TransitionManager::Instance()->CurrentSceneName()
                            << ", where one sees " << testing::PrintToString(driver.Texts());
        for (const std::string& text : driver.CutTexts())
            if (cut.insert(text).second) ADD_FAILURE() << "cut off: " << text;
    }
}
INSTANTIATE_TEST_SUITE_P(, WildGame, testing::Range(1, 7));

}  // namespace
