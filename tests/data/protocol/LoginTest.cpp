/*
 * Takes a player through logins, failures, lost connections and syncs by means of Online, whose
 * server, sign-in and screens a test can alter beforehand or midway. The outcome comes back as
 * game events: the fixture's listener collects the result codes, where 0 is success, and counts
 * lost connections. A test typically sets a fault or a sign-in state, starts the login and lets
 * the driver run until a result is there or some time has passed. Then it compares the codes with
 * the player's state, the screens and the requests the server has seen.
 */
#include <gtest/gtest.h>

#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameEvent.h"
#include "tests/support/Online.h"

using namespace game;
using localserver::Fault;

namespace {

class LoginTest : public ::testing::Test {
protected:
    LoginTest() {
        listener = GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject&) {
            // Logins and reconnects share one list, so a test that wants the result of a reconnect
            // alone has to clear it first.
            if (type == GameEventType::LoginEnded || type == GameEventType::ReconnectingEnded)
                results.push_back(static_cast<int>(param));
            if (type == GameEventType::LostConnectionWithGameServer) ++lostConnections;
        });
    }

    // The listener points to this fixture and has to go before the members it writes to.
    ~LoginTest() override { GameEvent::Remove(listener); }

    // Starts a login, and gives what it reports.
    std::vector<int> LoginResults(double seconds = 60) {
        results.clear();
        // Login() does nothing while somebody is logged in, so any session left over is ended
        // first.
        online.manager.StartOver();
        online.manager.Login();
        online.Until([this] { return !results.empty(); }, seconds);
        return results;
    }

    Online online;
    // Refers into online, which therefore has to be declared above it.
    Player& player = online.player;
    std::vector<int> results;
    int lostConnections = 0;
    int listener;
};

TEST_F(LoginTest, GoesThroughBothServersAndBringsThePlayersData) {
    // Set on the server before the login, so a 1203 found in the player later can only have come
    // over the connection.
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& data) { data.mutable_quest()->set_current_quest_id(1203); });
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(results, std::vector<int>{0});
    EXPECT_EQ(online.manager.LoginResult(), Msg::Success);
    EXPECT_EQ(player.GetLoginState(), LoginState::Logined);
    EXPECT_EQ(player.VobId, Online::Account);
    EXPECT_TRUE(player.IsAllowToSendMsg());
    EXPECT_EQ(player.QuestAttr->QuestData.CurrentQuestId, 1203);
    EXPECT_EQ(player.BuildingAttr->BuildingDataList.Count(), 1);
    // Exactly three requests in this order: login server, game server, then the full data. Other
    // tests count to three to know that the last one is out.
    EXPECT_EQ(online.server.Requests(),
              (std::vector<int>{Msg::PlayerLoginToLSReqType, Msg::PlayerLoginToGSReqType,
                                Msg::LoginRequireFullPlayerDataReqType}));
    // The game's clock now runs with the server's, not with this test's.
    EXPECT_NEAR(static_cast<double>(DateTimeUtil::GetNowTimestamp()),
                static_cast<double>(std::chrono::duration_cast<std::chrono::milliseconds>(
                                        std::chrono::system_clock::now().time_since_epoch())
                                        .count()),
                60'000);
    for (const std::string& line : online.driver.Log())
        EXPECT_EQ(line.find("secret-access-key"), std::string::npos) << line;
}

TEST_F(LoginTest, EveryFailureHasItsCode) {
    struct Case {
        const char* what;
        std::function<void(Online&)> prepare;
        std::vector<int> results;
    };
    // Gives back a function that sets the sign-in state when the case is prepared, not when the
    // table is built.
    const auto sdk = [](AccountLoginState state) { return [state](Online& o) { o.sdk.state = state; }; };
    const auto trouble = [](int type, Fault trouble) {
        return [=](Online& o) { o.server.InjectFault(type, trouble); };
    };
    // Refusals keep a code of their own, such as 153 for ServerIsFull and 156 for ServerIsBusy.
    // Either server hanging up gives 5, while missing data and damaged bytes both give 1. Each
    // list has one entry, so an attempt must report exactly once.
    const Case cases[] = {
        {"no app configuration", sdk(AccountLoginState::AppConfigLoadFailure), {106}},
        {"no sign-in", sdk(AccountLoginState::LoginFailure), {107}},
        {"no agreement", sdk(AccountLoginState::VobAgreementSigingFailure), {108}},
        {"no account", [](Online& o) { o.accountId = "nobody"; }, {7}},
        {"the login server refuses",
         trouble(Msg::PlayerLoginToLSReqType, Fault::Answer(Msg::ServerIsFull)),
         {153}},
        {"the game server refuses",
         trouble(Msg::PlayerLoginToGSReqType, Fault::Answer(Msg::ServerIsBusy)),
         {156}},
        {"no data", trouble(Msg::LoginRequireFullPlayerDataReqType, Fault::Answer(Msg::InternalError)), {1}},
        {"an answer without the data",
         trouble(Msg::LoginRequireFullPlayerDataReqType, Fault::Answer(Msg::Success)),
         {1}},
        {"the login server hangs up", trouble(Msg::PlayerLoginToLSReqType, Fault::Close()), {5}},
        {"the game server hangs up", trouble(Msg::PlayerLoginToGSReqType, Fault::Close()), {5}},
        {"damaged bytes", trouble(Msg::PlayerLoginToGSReqType, Fault::Bytes(std::string(20, '\0'))), {1}},
    };
    for (const Case& c : cases) {
        // Undoes what the case before may have changed; otherwise "nobody" would spoil all that
        // follow. Faults aren't cleared here, but later cases get past the same request, so a
        // fault is used up by one.
        online.accountId = std::to_string(Online::Account);
        online.sdk.state = AccountLoginState::Successful;
        c.prepare(online);
        EXPECT_EQ(LoginResults(), c.results) << c.what;
        EXPECT_EQ(player.GetLoginState(), LoginState::NotLogined) << c.what;
        online.driver.Step(2);
        EXPECT_FALSE(online.screens.panel.empty()) << c.what;
    }
    // OK on the last message starts the next attempt.
    online.screens.Press(online.screens.ok);
    EXPECT_TRUE(online.Until([this] { return player.GetLoginState() == LoginState::Logined; }));
}

TEST_F(LoginTest, ASilentServerCostsFifteenSeconds) {
    online.server.InjectFault(Msg::LoginRequireFullPlayerDataReqType, Fault::Silence());
    online.manager.Login();
    // Waits until the silent request has reached the server, so that the time is measured from
    // there.
    online.Await([&] { return online.server.Requests().size() == 3; });
    online.driver.waitsForWorkers = false;
    // After 14.5 seconds there is no result yet; one more second makes 15.5, past the limit of
    // fifteen, and 101 arrives.
    online.driver.Run(14.5);
    EXPECT_TRUE(results.empty());
    online.driver.Run(1);
    EXPECT_EQ(results, std::vector<int>{101});
}

TEST_F(LoginTest, AServerThatIsNotThereIsTriedThreeTimes) {
    const std::string address = online.server.Address();
    online.manager.Login();
    player.LoginServerPort = 1;  // nobody listens
    online.Until([&] { return !results.empty(); });
    // Through the manager a dead port gives two results, first 5 and then 101. The player's own
    // Login() below ends with the 5 alone.
    EXPECT_EQ(results, (std::vector<int>{5, 101}));
    player.Reset();
    // From here the manager is left out, so the account and the server have to be filled in by
    // hand after the reset.
    player.VobId = 1;
    // Names under .invalid are reserved and never resolve, so this fails at the lookup rather than
    // at the connection.
    player.LoginServerIp = "no.such.host.invalid";
    results.clear();
    player.Login();
    online.Until([&] { return !results.empty(); });
    EXPECT_EQ(results, std::vector<int>{5});
}

TEST_F(LoginTest, SendsNoResultWhileTheAccountSignsInAnew) {
    online.sdk.state = AccountLoginState::NEED_RELOGIN;
    online.manager.Login();
    online.driver.Step(5);
    EXPECT_EQ(player.GetLoginState(), LoginState::NotLogined);
    // The sign-in has been started anew, and meanwhile the login reports neither success nor
    // failure.
    EXPECT_EQ(online.sdk.state, AccountLoginState::Logining);
    EXPECT_TRUE(results.empty());

    // Giving up the choice of another account leads back to "Boot".
    online.sdk.state = AccountLoginState::SESSION_EXPIRED;
    online.manager.Login();
    online.driver.Step(5);
    ASSERT_EQ(online.screens.dialogs.size(), 1u);
    // Cancelling must lead to one "Boot" and still send no result.
    online.screens.cancel();
    online.screens.dialogs.clear();
    online.driver.Step(2);
    EXPECT_EQ(online.screens.boots, 1);
    EXPECT_EQ(online.sdk.state, AccountLoginState::Logining) << "the next login asks anew";
    EXPECT_EQ(player.GetLoginState(), LoginState::NotLogined);
    EXPECT_TRUE(results.empty());

    // The next login cancels the one that still waits.
    online.sdk.state = AccountLoginState::Successful;
    EXPECT_TRUE(online.Login());
    EXPECT_EQ(player.GetLoginState(), LoginState::Logined);
    // None of the three logins may have shown a panel, neither the two that waited nor the one
    // that got through.
    EXPECT_EQ(online.screens.panelsShown, 0);
}

// The player has read that another device has taken over. He isn't asked whether to retry: a single tap would
// take the account back.
TEST_F(LoginTest, AForcedLogoutDuringALoginShowsNoPanel) {
    // Holds the login at its third request, so that the logout arrives in the middle of it.
    online.server.InjectFault(Msg::LoginRequireFullPlayerDataReqType, Fault::Silence());
    online.manager.Login();
    ASSERT_TRUE(online.Await([&] { return online.server.Requests().size() == 3; }));
    ASSERT_TRUE(online.server.Push(Online::Account, Msg::ForcePlayerLogoutNotify()));
    ASSERT_TRUE(online.Await([&] { return online.screens.forcedLogouts > 0; }));
    online.driver.waitsForWorkers = false;
    // Longer than the fifteen seconds after which a silent server would give 101. That no result
    // comes shows that the logout has ended the waiting too.
    online.driver.Run(20);
    EXPECT_TRUE(results.empty());
    EXPECT_EQ(online.screens.panelsShown, 0);
    EXPECT_EQ(player.GetLoginState(), LoginState::NotLogined);
}

// At the first events some of the data are still missing, so a last one has to follow.
TEST_F(LoginTest, PlayerParamsChangedIsRaisedAgainWhenAllDataAreThere) {
    // Stays at -1 if the event is never raised. Each event overwrites it, so a 1 at the end means
    // the last one came when the building was there.
    int32_t buildings = -1;
    const auto news = GameEvent::OnEvent([&](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::PlayerParamsChanged)
            buildings = player.BuildingAttr->BuildingDataList.Count();
    });
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(buildings, 1);
    GameEvent::Remove(news);
}

TEST_F(LoginTest, ABlockedAccountLeadsToAnother) {
    online.server.InjectFault(Msg::PlayerLoginToLSReqType, Fault::Answer(Msg::AccountIsBlocked));
    // The codes don't matter here, only the panel that follows.
    LoginResults();
    online.driver.Step(2);
    EXPECT_EQ(online.screens.panel, "AccountIsBlocked");
    online.screens.Press(online.screens.ok);
    EXPECT_EQ(online.screens.blockedSwitches, 1);
    online.driver.Step(60);
    // The login neither ends nor gives up after the switch, but goes on waiting for the other
    // account.
    EXPECT_TRUE(online.manager.IsLoginPending());
    // The fault was used up by the first attempt, so this one gets through.
    EXPECT_TRUE(online.Login());
}

TEST_F(LoginTest, BootStartsOverWithWhateverSessionIsLeft) {
    ASSERT_TRUE(online.Login());
    // Another account is chosen while the session of the first is still there. The manager's
    // Login() alone starts nothing then, whereas online.Login() gets through and brings the new
    // account.
    online.accountId = "7002";
    EXPECT_FALSE(online.manager.Login().IsRunning()) << "somebody is logged in";
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(player.VobId, 7002);

    online.sdk.state = AccountLoginState::NEED_RELOGIN;
    // StartOver() by itself is enough to start a new sign-in when one is needed.
    online.manager.StartOver();
    EXPECT_EQ(online.sdk.state, AccountLoginState::Logining);
}

TEST_F(LoginTest, ALostConnectionIsTakenUpAgain) {
    ASSERT_TRUE(online.Login());
    EXPECT_FALSE(player.Reconnect()) << "still connected";
    online.server.CloseConnections();
    ASSERT_TRUE(online.Await([&] { return lostConnections > 0; }));
    // Losing the connection doesn't log the player out, unlike a failed login. Reconnect() builds
    // on that.
    EXPECT_EQ(player.GetLoginState(), LoginState::Logined);
    // Drops the 0 of the login; with it still in the list, the wait below would end at once.
    results.clear();
    ASSERT_TRUE(player.Reconnect());
    EXPECT_TRUE(player.IsReconnecting());
    ASSERT_TRUE(online.Until([&] { return !results.empty(); }));
    EXPECT_EQ(results, std::vector<int>{0});
    online.driver.Step();
    EXPECT_TRUE(player.IsAllowToSendMsg());
    // Still the one loss from above: reconnecting must not report another.
    EXPECT_EQ(lostConnections, 1);
}

TEST_F(LoginTest, FetchesChangesAfterThirtySecondsWithoutARequest) {
    ASSERT_TRUE(online.Login());
    // Counted after the login, so that only requests made later make a difference.
    const size_t before = online.server.Requests().size();
    online.server.Change(Online::Account, [](Msg::PlayerData& data) {
        data.mutable_quest()->set_current_quest_id(305);
        data.clear_building_list();
    });
    // At 29.5 seconds nothing has been asked for; one more second makes 30.5 and crosses the
    // thirty.
    online.driver.Run(29.5);
    EXPECT_EQ(online.server.Requests().size(), before);
    online.driver.Run(1);
    EXPECT_EQ(online.server.Requests().back(), Msg::SyncPlayerDataReqType);
    EXPECT_EQ(player.QuestAttr->QuestData.CurrentQuestId, 305);
    // The building that is gone from the server stays in the list, marked as deleted, so code that
    // walks the list has to look at the mark.
    EXPECT_TRUE(player.BuildingAttr->BuildingDataList.GetData(1)->GetDeleted());

    // Sixty seconds would leave room for further syncs. The count stays at the single one from
    // before, so the switch stops them.
    player.SetAutoSendSyncMsg(false);
    online.driver.Run(60);
    EXPECT_EQ(online.server.Requests().size(), before + 1);
}

}  // namespace
