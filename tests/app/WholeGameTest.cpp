/*
 * Plays the start of the game with account services whose answers come from a file. One test buys
 * the same pack twice and follows the gems, the callback and the dialog. The others make the
 * sign-in or the settings fail, wait for the message, take the reason away and tap on until the
 * story begins. SetUp loads the first scene, so a test that wants a refusal must write it before
 * it lets the game run.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Scenes.h"
#include "engine/system/Files.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/SdkInfo.h"
#include "sdk/VobPayment.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The game as `./play` starts it, for a player who has learned it all.
class WholeGame : public GameFixture {
protected:
    void SetUp() override {
        // An empty hook keeps the tutorial from starting. It is cleared before the scene loads.
        GameHooks::Get().ExecuteTutorial = {};
        engine::Scenes::Load("Starter");
    }
    // What the account services answer from now on.
    void Decide(std::string_view outcomes) {
        ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/outcomes.json", outcomes));
    }
};

TEST_F(WholeGame, ANewGuestBuysGemsAndHasThem) {
    ASSERT_TRUE(Sees("Long ago"));
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    ASSERT_TRUE(Sees("new content will be downloaded"));
    ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(driver.RunUntil([this] { return driver.Shows("Player " + SdkInfo::Get().AccountId()); }));

    // A function and not a value, since the balance has to be read afresh at each check.
    const auto owned = [] { return PlayerManager::Player()->BaseAttr->Gem(); };
    const int32_t before = owned();
    // Both sums count from the balance before the first purchase: 60 doubled makes 120, and the
    // second pack adds its plain 60, which makes 180.
    for (const int32_t gems : {120, 180}) {  // a pack of 60, doubled the first time
        int ends = 0;
        ASSERT_TRUE(VobPayment::Instance()->buyItem("1001", [&](const VobException& error, bool) {
            EXPECT_FALSE(error.isOccurred());
            ++ends;
        }));
        // The gems and the callback may come in either order, so it waits for both. The check
        // after it finds a callback that came twice.
        EXPECT_TRUE(driver.Await([&] { return owned() == before + gems && ends > 0; })) << owned();
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(Sees("Handful of Gems"));
        driver.Run(0.4);
        EXPECT_TRUE(driver.Shows("×60"));
        driver.KeepPicture("Bought");
        ASSERT_TRUE(driver.Tap("_btnOk"));
        driver.Run(0.5);
    }
}

struct Refusal {
    const char *outcomes, *message;
};
void PrintTo(const Refusal& refusal, std::ostream* out) { *out << refusal.message; }  // the test's name
class RefusedSignIn : public WholeGame, public testing::WithParamInterface<Refusal> {};

// The game says why a player can't sign in. Once the reason is gone, a few taps lead into the game.
TEST_P(RefusedSignIn, LeavesAWayOn) {
    Decide(GetParam().outcomes);
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows(GetParam().message); }, 40));
    Decide("{}");
    // Each failure may leave other dialogs, so there are up to five rounds. A round taps the first
    // of the three buttons that can be tapped, then gives the story eight seconds to appear.
    for (int taps = 0; taps < 5 && !driver.Shows("Long ago"); ++taps) {
        for (const char* button : {"_okButton", "_btnClose", "CloseBtn"})
            if (driver.Tap(button)) break;
        driver.RunUntil([&] { return driver.Shows("Long ago"); }, 8);
    }
    EXPECT_TRUE(driver.Shows("Long ago"));
}
// The tests are named by their index, because test names may hold only letters, digits and
// underscores, and the messages have spaces and brackets.
INSTANTIATE_TEST_SUITE_P(, RefusedSignIn,
                         testing::Values(Refusal{R"({"login": "none"})", "Your login has expired"},
                                         Refusal{R"({"login": "4711"})", "The login has failed (4711)"},
                                         Refusal{R"({"login": "1:911"})", "This account is locked"},
                                         Refusal{R"({"network": "none"})", "The login has failed (network)"},
                                         Refusal{R"({"network": "silent"})", "settings can't be loaded"}),
                         [](const auto& info) { return std::to_string(info.index); });

}  // namespace
