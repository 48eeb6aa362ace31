/*
 * Plays at random and checks that the game can go on after each step. WildGame draws its actions
 * from a generator seeded with the test's parameter, taps, drags and waits, and restarts the game
 * when it wants to quit. RandomFaults inherits all this and mixes in faults of the server, the
 * clock and the process. At its end it brings the game back online and compares what the client
 * holds with what the server has stored. In both, GoesOn has to succeed after each step, or the
 * test stops there.
 */
#include <random>
#include <set>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "framework/scene/TransitionManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using localserver::Fault;

namespace {

// A rich player taps on whatever there is, wherever it leads, and now and then beside it.
class WildGame : public GameFixture, public testing::WithParamInterface<int> {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Change([](Msg::PlayerData& data) {
            data.mutable_base_data()->set_level(30);
            data.mutable_base_data()->set_free_gem(99'999);
            data.mutable_resource()->set_rice(90'000);
            data.mutable_resource()->set_iron(90'000);
            data.mutable_quest()->set_current_quest_id(505);
            // Adds one building of each type in this range, which relies on the enum's numbers
            // being consecutive. Its place is its type plus 2, but the arena and the academy have
            // fixed places, 36 and 35.
            for (int type = Msg::RiceField; type <= Msg::Academy; ++type) {
                Msg::BuildingData& building = *data.add_building_list();
                building.set_place_id(type == Msg::Academy ? 35 : type == Msg::Arena ? 36 : type + 2);
                building.set_type(static_cast<Msg::BuildingType>(type));
                building.set_level(1);
            }
        });
    }
    // Gives a number from 0 to count - 1. The count must be above 0, as a remainder by zero is
    // undefined.
    int Any(int count) { return static_cast<int>(random_() % count); }
    // A point on a phone page of 640 by 1136.
    engine::Vec2 Anywhere() { return {static_cast<float>(Any(640)), static_cast<float>(Any(1136))}; }
    engine::Vec2 AnyButton() {
        const auto buttons = driver.Buttons();
        // One time in six it is a point anywhere, although there are buttons. The test for
        // emptiness comes first, so that Any is never asked to choose among no buttons.
        return buttons.empty() || Any(6) == 0 ? Anywhere() : buttons[Any(static_cast<int>(buttons.size()))];
    }

    void DoSomething() {
        // Four of the twenty numbers have an action of their own, one in twenty each. The other
        // sixteen are plain taps.
        switch (Any(20)) {
            case 0:
                driver.PressBack();
                break;
            case 1:
                driver.Drag(Anywhere(), Anywhere());
                break;
            case 2: {  // as fast as one can
                const engine::Vec2 button = AnyButton();
                driver.Tap(button);
                driver.Tap(button);
                break;
            }
            // Two fingers are down at once, on buttons drawn one after the other, which may be the
            // same. They are lifted in the order they came.
            case 3:
                driver.Press(AnyButton(), 0);
                driver.Press(AnyButton(), 1);
                driver.Release(0);
                driver.Release(1);
                break;
            default:
                driver.Tap(AnyButton());
        }
        // Waits 0, 0.4, 0.8 or 1.2 seconds, so that the next action also comes in the midst of
        // what this one has started.
        driver.Run(Any(4) * 0.4);
        // A step may lead out of the game. It is started again, so that the walk can go on from
        // there.
        if (engine::Engine::WantsToQuit()) Restart();
    }
    // Succeeds as soon as there is a button. Until then it taps near the middle on each try, and
    // if that leads nowhere it keeps a picture and reports the scene and its texts.
    testing::AssertionResult GoesOn() {
        // Balloons and talks have no buttons: a tap anywhere ends them.
        if (driver.RunUntil([&] {
                if (!driver.Buttons().empty()) return true;
                driver.Tap(engine::Vec2{320, 600});
                return false;
            }))
            return testing::AssertionSuccess();
        driver.KeepPicture("WildGame");
        return testing::AssertionFailure() << "stuck at " << TransitionManager::Instance()->CurrentSceneName()
                                           << ", where one sees " << testing::PrintToString(driver.Texts());
    }

private:
    // The seed is the test's parameter, so a test draws the same numbers in each run and a failure
    // can be sought again under its number.
    std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

TEST_P(WildGame, ThereIsAlwaysSomethingToDoAndToRead) {
    // Remembers the texts already reported, so a cut text that stays on the screen is one failure
    // and not hundreds.
    std::set<std::string> cut;
    for (int i = 0; i < 500; ++i) {
        DoSomething();
        ASSERT_TRUE(GoesOn()) << "after step " << i;
        for (const std::string& text : driver.CutTexts())
            if (cut.insert(text).second) ADD_FAILURE() << "cut off: " << text;
    }
}
// The end of the range is left out: the seeds are 1 to 6.
INSTANTIATE_TEST_SUITE_P(, WildGame, testing::Range(1, 7));

// Besides, connections break, answers get lost, and the game is ended at any moment.
class RandomFaults : public WildGame {
protected:
    // Picks one of ten mishaps with equal chance. Most are faults handed to the server, the rest
    // strike the client.
    void SomethingGoesWrong() {
        localserver::LocalServer& server = *servers.Game();
        switch (Any(10)) {
            case 0:
                return server.CloseConnections();
            case 1:
                return server.InjectFault(0, Fault::Close());
            case 2:
                return server.InjectFault(0, Fault::LoseAnswer());
            case 3:
                return server.InjectFault(0, Fault::Delay(0.02));
            case 4:
                // An answer of 64 zero bytes in place of a proper message.
                return server.InjectFault(0, Fault::Bytes(std::string(64, '\0')));
            case 5:
                return server.InjectFault(0, Fault::Answer(Msg::InternalError));
            case 6:
                return server.InjectFault(0, Fault::Answer(Msg::RequireToLoginAgain));
            case 7:
                // Sets the clock on by 86,400,000 milliseconds, which is one day.
                return driver.SetUtc(engine::Clock::UtcMilliseconds() + 86'400'000);
            case 8:
                // The game takes a step while it is paused, then wakes up again.
                engine::Engine::NotifyPause(true);
                driver.Step(1, 1000);
                return engine::Engine::NotifyPause(false);
            default:
                return Restart();
        }
    }
    // Gets the game back to the server, through whatever dialogs the bad luck has left.
    void GetOnline() {
        // The faults go first. One that is still waiting would otherwise break the connection that
        // is to be restored.
        servers.Game()->ClearFaults();
        // There may be no player for a while after a restart, so the pointer is tested first. A
        // message still on its way counts as not online, since its answer could change the data.
        const auto isOnline = [] {
            const Player* player = PlayerManager::Player();
            return player && player->GetLoginState() == LoginState::Logined && player->IsConnected() &&
                   !player->IsMsgSending();
        };
        // Each round does something at random to get past a dialog, then sends a request and waits
        // up to five seconds for it. After 100 rounds without success the test fails.
        for (int i = 0; i < 100 && !isOnline(); ++i) {
            DoSomething();
            // A lost connection comes back with the next request.
            const auto request =
                WebApiRequest<Msg::SelectRandomSocialPlayerAns>::Request(Msg::SelectRandomSocialPlayerReq());
            driver.RunUntil([&] { return request->IsDone; }, 5);
        }
        ASSERT_TRUE(isOnline()) << "sees " << testing::PrintToString(driver.Texts());
    }
};

TEST_P(RandomFaults, NeitherStopsTheGameNorCostsAnything) {
    for (int i = 0; i < 100; ++i) {
        // About one step in six is a mishap, the others are ordinary play.
        if (Any(6) == 0) {
            SomethingGoesWrong();
        } else {
            DoSomething();
        }
        ASSERT_TRUE(GoesOn()) << "after step " << i;
    }
    // GetOnline asserts inside a helper, which wouldn't end this test by itself. Offline, the
    // comparison below would mean nothing.
    ASSERT_NO_FATAL_FAILURE(GetOnline());
    // Purchases may still be under way. This waits for them, so that the client's data and the server's can
    // be compared.
    Change([](const Msg::PlayerData&) {});
    const Player& player = *PlayerManager::Player();
    Msg::PlayerData server;
    // Copies the server's record out of the callback and changes nothing in it.
    servers.Game()->Change(player.VobId, [&](const Msg::PlayerData& data) { server = data; });
    // The client keeps deleted records and marks them, so only unmarked ones are counted against
    // the server's lists.
    const auto count = [](const auto& records) {
        return std::ranges::count_if(records.AllData(),
                                     [](const auto& record) { return !record->GetDeleted(); });
    };
    // The server stores free and paid gems apart, the client's figure is compared with their sum.
    EXPECT_EQ(player.BaseAttr->Gem(), server.base_data().free_gem() + server.base_data().paid_gem());
    EXPECT_EQ(count(player.CharaAttr->CharaDataList), server.chara_data_list_size());
    EXPECT_EQ(count(player.CharaAttr->EquipDataList), server.equip_data_list_size());
    EXPECT_EQ(count(player.ItemAttr->ItemDataList), server.item_data_list_size());
}
// The seeds are 1 to 3.
INSTANTIATE_TEST_SUITE_P(, RandomFaults, testing::Range(1, 4));

}  // namespace
