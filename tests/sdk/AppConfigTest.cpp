#include "engine/Engine.h"
#include "sdk/account/VobSDKServerConfig.h"
#include "tests/sdk/SdkTest.h"

using game::VobSDKServerConfig;
using nlohmann::json;

namespace {

class AppConfigTest : public SdkTest {
protected:
    // 2026-05-04 12:00 on the configuration's clock
    AppConfigTest() { driver.SetUtc(1777914000000); }
    // These are static and would carry a notice over into the next test.
    ~AppConfigTest() override {
        VobSDKServerConfig::ShouldShowNotify = false;
        VobSDKServerConfig::NotifyContent.clear();
    }

    // The configuration has to be in place before the sign-in. The time at the end lets the answer
    // arrive and a dialog open.
    void Check(const json& config) {
        Decide({{"serverConfig", config}});
        SignIn();
        game::AccountLogin::Get().CheckAppConfig([this] { ++goesOn; }, [this] { ++cancelled; });
        driver.Run(1.5);
    }
    static json Maintenance(const char* from, const char* to) {
        return {{"update", {{"isMaintain", {{"state", "1"}, {"startAt", from}, {"endAt", to}}}}},
                {"messages", {{"content", {{"maintain", "Back soon"}}}}}};
    }

    // Numbers instead of flags, so that a callback which comes twice is noticed.
    int goesOn = 0, cancelled = 0;
};

class AppConfigLetsIn : public AppConfigTest, public testing::WithParamInterface<const char*> {
protected:
    AppConfigLetsIn() {
        EXPECT_TRUE(engine::Files::Write(Folder() / "accounts.json",
                                         R"({"device": "d", "current": "1000000001", "currentType": "guest",
                "accounts": [{"vobId": "1000000001", "accessKey": "k", "bindings": []}]})"));
        UseStandIn();
    }
};
TEST_P(AppConfigLetsIn, Players) {
    Check(json::parse(GetParam()));
    EXPECT_EQ(goesOn, 1);
    EXPECT_EQ(cancelled, 0);
}
// Each of these must let the player in without a question. It is 12:00, so a maintenance until
// 11:59 is over, and one without readable dates doesn't count. Version 99 would force an update on
// other players.
INSTANTIATE_TEST_SUITE_P(
    , AppConfigLetsIn,
    testing::Values(
        "{}",
        // without its blocks
        R"({"update": null, "loginBox": null, "messages": null})",
        R"({"update": {"isMaintain": {"state": "1"}}})",
        // a maintenance that is over, and one whose dates can't be read
        R"({"update": {"isMaintain": {"state": "1", "startAt": "2026-05-04 10:00", "endAt": "2026-05-04 11:59"}}})",
        R"({"update": {"isMaintain": {"state": "1", "startAt": "now", "endAt": "2099-05-04 11:59"}}})",
        // versions that can't be read
        R"({"loginBox": {"forceVersion": "x.y", "version": ""}})",
        // a player of the house
        R"({"loginBox": {"forceVersion": "99", "whiteList": [{"userList": "1000000001"}]}})"));

TEST_F(AppConfigTest, AMaintenanceKeepsPlayersOutUntilItIsOver) {
    // It starts at the very minute to which the clock is set.
    Check(Maintenance("2026-05-04 12:00", "2026-05-04 13:00"));
    EXPECT_TRUE(driver.Shows("Back soon"));
    EXPECT_EQ(goesOn + cancelled, 0);

    for (const char* network : {"none", "silent"}) {  // a retry without an answer changes nothing
        Decide({{"network", network}});
        EXPECT_TRUE(driver.Tap("_yesButton"));
        driver.Run(0.5);
        EXPECT_TRUE(driver.Shows("Back soon"));
        const auto texts = driver.Texts();
        // A little more than a second, so that the countdown must have changed its text.
        driver.Run(1.1);
        EXPECT_NE(driver.Texts(), texts) << "the countdown goes on";
    }
    // Replaces the configuration as well, so the next retry finds no maintenance.
    Decide({});
    EXPECT_TRUE(driver.Tap("_yesButton"));
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("Back soon"));
    EXPECT_EQ(goesOn, 1);
    EXPECT_EQ(cancelled, 0);
}

TEST_F(AppConfigTest, ALateAnswerDoesNotBringTheMaintenanceBack) {
    Check(Maintenance("2026-05-04 12:00", "2026-05-04 13:00"));
    // The driver stops waiting for background work, so the retry is still without an answer when
    // the player cancels. The answer is let in afterwards and must not open the dialog again.
    driver.waitsForWorkers = false;
    EXPECT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(driver.Tap("_noButton"));
    EXPECT_EQ(cancelled, 1);
    driver.waitsForWorkers = true;
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("Back soon"));
}

TEST_F(AppConfigTest, AfterARetryWithoutAnAnswerAnOldVersionStillHasToUpdate) {
    json config = Maintenance("2026-05-04 12:00", "2026-05-04 12:01");
    config["loginBox"] = {{"forceVersion", "99.1"}};
    config["messages"]["content"]["forceUpdate"] = "There is a new version";
    Check(config);
    // The retry brings no new configuration, so the one from before has to be kept: once the
    // minute of maintenance has passed, its forced version still applies.
    Decide({{"network", "none"}});
    EXPECT_TRUE(driver.Tap("_yesButton"));
    driver.Run(70);
    EXPECT_TRUE(driver.Shows("There is a new version"));
    EXPECT_EQ(goesOn, 0);
}

TEST_F(AppConfigTest, AForcedUpdateCancelsTheLogin) {
    // With no messages at all the dialog must still open and have its button.
    Check({{"loginBox", {{"forceVersion", "99.1"}}}, {"messages", nullptr}});
    EXPECT_EQ(goesOn + cancelled, 0);
    EXPECT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    EXPECT_EQ(goesOn, 0);
    EXPECT_EQ(cancelled, 1);
}

// A version that isn't forced leaves the choice to the player, and "no" goes on with the login.
// The notice's period includes the present; its text is stored for later instead of being shown
// here.
TEST_F(AppConfigTest, AnUpdateCanBeLeftForLaterAndANoticeWaits) {
    Check({{"loginBox",
            {{"version", "99"},
             {"showLoginPop", "1"},
             {"startTime", "2026-05-04 12:00:00"},
             {"endTime", "2026-05-05 00:00:00"}}},
           {"messages", {{"content", {{"update", "There is more"}, {"loginTip", "Welcome"}}}}}});
    EXPECT_TRUE(driver.Shows("There is more"));
    EXPECT_TRUE(driver.Tap("_noButton"));
    driver.Run(0.5);
    EXPECT_EQ(goesOn, 1);
    EXPECT_EQ(cancelled, 0);
    EXPECT_TRUE(VobSDKServerConfig::ShouldShowNotify);
    EXPECT_EQ(VobSDKServerConfig::NotifyContent, "Welcome");
}

TEST(Versions, CompareByTheirParts) {
    const auto compare = [](const char* a, const char* b) {
        return VobSDKServerConfig::isGreaterOrEqual(VobSDKServerConfig::getVersion(a),
                                                    VobSDKServerConfig::getVersion(b));
    };
    // Parts are compared as numbers, 10 against 9, where a comparison of texts would find "1.9"
    // greater. If all common parts are equal, the version with more parts is the greater one. An
    // empty version equals "0".
    EXPECT_EQ(compare("1.10", "1.9"), 1);
    EXPECT_EQ(compare("1.2.0", "1.2"), 1);
    EXPECT_EQ(compare("1.2", "1.2.0"), -1);
    EXPECT_EQ(compare("", "0"), 0);
}

}  // namespace
