/*
 * Runs the game's requests against a local server and checks how they end: with an answer, an
 * error panel, a new login or a logout. Requests go through one queue in order, and while one is
 * open the input is off and a loading dialog is shown. Most tests first inject a fault for a type
 * of request, then send, let the game run until a condition holds, and count what reached the
 * server. Each injected fault is used up by one request, so a repeated request meets a healthy
 * server again. The fixture has logged in once before a test begins, which is why two logins in a
 * count mean one new login.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "framework/shared/InputManager.h"
#include "framework/util/GameEvent.h"
#include "tests/support/Online.h"

using namespace game;
using localserver::Fault;

namespace {

class RequestTest : public ::testing::Test {
protected:
    // The members are set up before the body runs, so the InputManager exists when the login
    // starts.
    RequestTest() : input(engine::Object::Make("InputManager").Add<InputManager>()) { online.Login(); }

    // Sends the request that most tests use. It has little effect of its own, and a test can tell
    // its requests apart by the channel. The callback is captured by value because it runs long
    // after this call has returned.
    static auto SetChannel(int channel, bool isErrorLogout = false, std::function<void()> done = {}) {
        Msg::SetGlobalChatChannelReq message;
        message.set_channel(static_cast<Msg::GlobalChannelType>(channel));
        return WebApiRequest<Msg::SetGlobalChatChannelAns>::Request(
            message,
            [done](auto&) {
                if (done) done();
            },
            true, isErrorLogout);
    }
    template <class Request>
    bool UntilDone(const Request& request, double seconds = 60) {
        return online.Until([&] { return request->IsDone; }, seconds);
    }
    // Counts what arrived at the server, so a request that was repeated counts twice and one that
    // never left the client not at all.
    int CountOf(int type) {
        const std::vector<int32_t> all = online.server.Requests();
        return static_cast<int>(std::count(all.begin(), all.end(), type));
    }

    // Has to stay before screens, which refers to a part of it.
    Online online;
    Online::Screens& screens = online.screens;
    InputManager& input;
};

TEST_F(RequestTest, ComesBackWithItsAnswerAndTheChangedData) {
    // Changed on the server alone, so the client can learn of it just through the answer.
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& data) { data.mutable_quest()->set_current_quest_id(404); });
    int calls = 0;
    const auto request = SetChannel(3, false, [&] {
        ++calls;
        // The changed data are applied before the callback runs, so a callback may read the
        // player's components.
        EXPECT_EQ(online.player.QuestAttr->QuestData.CurrentQuestId, 404);
    });
    EXPECT_FALSE(input.Enabled());
    EXPECT_EQ(screens.dialogs.size(), 1u);
    ASSERT_TRUE(UntilDone(request));
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(request->IsError);
    ASSERT_NE(request->ResponseData(), nullptr);
    EXPECT_EQ(request->ResponseData()->sync_data().base_data().channel(), 3);
    EXPECT_TRUE(input.Enabled());
    EXPECT_TRUE(screens.dialogs.empty());
}

engine::Routine Ask(bool* done) {
    // The type in the template says how the caller wants to see the answer, not which answer is
    // awaited. Another type is no error; ResponseData is then null.
    const auto request =
        WebApiRequest<Msg::QuitGuildAns>::Request(std::make_shared<Msg::SyncPlayerDataReq>());
    co_await *request;
    EXPECT_FALSE(request->IsError);
    EXPECT_EQ(request->ResponseData(), nullptr) << "it isn't of that type";
    *done = true;
}

TEST_F(RequestTest, ARoutineWaitsForItAndTheAnswersTypeIsFree) {
    bool done = false;
    // The routine writes through the pointer when the answer is in, so the flag must live as long
    // as the routine.
    engine::Routines::Start(Ask(&done));
    EXPECT_TRUE(online.Until([&] { return done; }));
}

// A button that leaves the screen acts only while no request is open. Otherwise it could end the routine that
// awaits the answer, which goes on at the end of the frame.
TEST_F(RequestTest, CountsAsOpenToTheEndOfItsLastFrame) {
    ASSERT_TRUE(UntilDone(SetChannel(1)));
    EXPECT_TRUE(ServerRequests::Instance()->AreOpen());
    online.driver.Step();
    EXPECT_FALSE(ServerRequests::Instance()->AreOpen());
}

TEST_F(RequestTest, AMessageThatIsNoRequestFailsAtOnce) {
    const auto none = WebApiRequest<Msg::QuitGuildAns>::Request(MessagePointer());
    const auto record = WebApiRequest<Msg::QuitGuildAns>::Request(Msg::PlayerData());
    // Both are finished when Request returns, without a single frame: one has no message, and the
    // other's message has no id for an answer.
    for (const auto& request : {none, record}) {
        EXPECT_TRUE(request->IsDone && request->IsError);
        EXPECT_EQ(request->Result, Msg::InternalError);
    }
    EXPECT_TRUE(online.driver.HasLogged("API: response is null!! type=QuitGuildAns"));
    EXPECT_TRUE(online.driver.HasLogged("Want to send a msg but has no mapping reply msg, msg=PlayerData"));
    EXPECT_EQ(screens.panelsShown, 0);
}

TEST_F(RequestTest, RequestsGoOneAfterTheOther) {
    std::vector<int> order;
    std::vector<std::shared_ptr<WebApiRequest<Msg::SetGlobalChatChannelAns>>> requests;
    // The index is captured by value, since the loop has ended by the time the callbacks run.
    for (int i = 0; i < 5; ++i) requests.push_back(SetChannel(i, false, [&order, i] { order.push_back(i); }));
    EXPECT_EQ(screens.dialogs.size(), 1u) << "one for each type of answer";
    // The last one is enough to wait for, because requests finish in the order in which they were
    // made.
    ASSERT_TRUE(UntilDone(requests.back()));
    EXPECT_EQ(order, (std::vector<int>{0, 1, 2, 3, 4}));
    EXPECT_TRUE(input.Enabled());
}

// Without the loading dialog an impatient player would tap again, and send the request twice.
TEST_F(RequestTest, ThePlayerWaitsAlsoWhileAnotherAnswerIsSlow) {
    online.server.InjectFault(Msg::SyncPlayerDataReqType, Fault::Delay(0.2));
    online.player.SendSyncMsgToServer();
    const auto request = SetChannel(1);
    // The dialog is there although this request still waits behind the delayed one and hasn't been
    // sent.
    EXPECT_EQ(screens.dialogs.size(), 1u);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SyncPlayerDataReqType) == 1; }));
    EXPECT_EQ(screens.dialogs.size(), 1u);
    ASSERT_TRUE(UntilDone(request));
    EXPECT_TRUE(screens.dialogs.empty());
}

TEST_F(RequestTest, SomeResultsAreLeftToTheCaller) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::GemIsNotEnough));
    // Even with isErrorLogout set, this result causes neither a panel nor a logout. The request
    // ends with IsError, and the caller has to look at Result.
    const auto request = SetChannel(1, true);
    ASSERT_TRUE(UntilDone(request));
    EXPECT_EQ(request->Result, Msg::GemIsNotEnough);
    EXPECT_TRUE(request->IsError);
    EXPECT_FALSE(request->IsLogout);
    EXPECT_EQ(screens.panelsShown, 0);
    EXPECT_TRUE(online.driver.HasLogged("GemIsNotEnough"));
}

TEST_F(RequestTest, OnePanelAsksForAllThatFailed) {
    // One fault for each of the two requests, so that both fail at their first try.
    for (int i = 0; i < 2; ++i)
        online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::ServiceIsNotReady));
    const auto first = SetChannel(1), second = SetChannel(2);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 2; }));
    // Some frames more, in which a second panel would have time to appear.
    online.driver.Step(5);
    EXPECT_EQ(screens.panelsShown, 1);
    EXPECT_EQ(screens.panel, "ServiceIsNotReady");
    EXPECT_FALSE(input.Enabled());
    screens.Press(screens.retry);
    ASSERT_TRUE(UntilDone(second));
    EXPECT_TRUE(first->IsDone && !first->IsError && !second->IsError);
    // Two failed tries and two repeated ones: a single press of retry sends both again.
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 4);
    EXPECT_TRUE(input.Enabled());
}

TEST_F(RequestTest, GivingUpLogsOutWhenTheCallerWantsIt) {
    for (const bool isErrorLogout : {false, true}) {
        online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::InternalError));
        int calls = 0;
        const auto request = SetChannel(1, isErrorLogout, [&] { ++calls; });
        ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
        // Set before the button is pressed, so that the logout meets a change of scene that is
        // still running.
        screens.isChangingScene = isErrorLogout;
        screens.Press(screens.quit);
        // The button ends the request at once, with no frame in between.
        EXPECT_TRUE(request->IsDone && request->IsError);
        EXPECT_EQ(request->Result, Msg::InternalError);
        EXPECT_EQ(request->IsLogout, isErrorLogout);
        // The callback runs after a plain failure but not when the failure logs out, so cleaning
        // up can't rely on it.
        EXPECT_EQ(calls, isErrorLogout ? 0 : 1);
        EXPECT_TRUE(input.Enabled());
    }
    online.driver.Step(30);
    // Just the second pass of the loop logs out.
    EXPECT_EQ(CountOf(Msg::PlayerLogoutReqType), 1);
    EXPECT_EQ(screens.boots, 0) << "another change of scene still runs";
    // The boot was put off, not dropped: it follows as soon as the other change of scene is over.
    screens.isChangingScene = false;
    online.driver.Step(2);
    EXPECT_EQ(screens.boots, 1);
}

TEST_F(RequestTest, ALostConnectionIsMendedByOneNewLogin) {
    online.server.CloseConnections();
    ASSERT_TRUE(online.Await([&] { return !online.player.IsConnected(); }));
    const auto first = SetChannel(1), second = SetChannel(2);
    // Another type of answer than the first two, to show that the new login is shared by the whole
    // queue and not by type.
    const auto third = WebApiRequest<Msg::QuitGuildAns>::Request(Msg::QuitGuildReq());
    ASSERT_TRUE(UntilDone(third));
    EXPECT_TRUE(first->IsDone && second->IsDone);
    EXPECT_FALSE(first->IsError || second->IsError || third->IsError);
    EXPECT_EQ(CountOf(Msg::PlayerLoginToLSReqType), 2) << "the first login, and one more";
    EXPECT_EQ(online.player.VobId, Online::Account);
    EXPECT_EQ(screens.panelsShown, 0);
    EXPECT_TRUE(input.Enabled());
}

// The session logs "SendMsg" when it has found the connection open, right before it hands the request over.
// Here the connection ends in between.
TEST_F(RequestTest, AConnectionThatEndsDuringARequestIsMendedSilently) {
    bool hasEnded = false;
    const int sink = engine::Log::AddSink([&](engine::Log::Level, std::string_view line) {
        // The repeated request logs the same line again. The exchange is reached just for matching
        // lines and lets the first one through, so the connection is closed once.
        if (line.find("SendMsg: msg=SetGlobalChatChannelReq") != line.npos && !std::exchange(hasEnded, true))
            online.player.CloseConnection();
    });
    const auto request = SetChannel(1);
    // EXPECT and not ASSERT, which would leave the test at a failure and skip the removal of the
    // sink, whose captured variables would then be gone.
    EXPECT_TRUE(UntilDone(request));
    engine::Log::RemoveSink(sink);
    EXPECT_FALSE(request->IsError);
    EXPECT_EQ(screens.panelsShown, 0);
    EXPECT_EQ(CountOf(Msg::PlayerLoginToLSReqType), 2);
    // The first try never reached the server, so it saw the request once.
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 1);
}

TEST_F(RequestTest, DamagedBytesCostNoMoreThanTheConnection) {
    // Zeros read as a package size of 0, which is below the 14 bytes of a header, so the reader
    // reports a corrupt header.
    online.server.InjectFault(Msg::SyncPlayerDataReqType, Fault::Bytes(std::string(64, '\0')));
    online.player.SendSyncMsgToServer();
    ASSERT_TRUE(online.Await([&] { return !online.player.IsConnected(); }));
    EXPECT_TRUE(online.driver.HasLogged("package header may corrupt"));
    const auto request = SetChannel(1);
    ASSERT_TRUE(UntilDone(request));
    EXPECT_FALSE(request->IsError);
    EXPECT_EQ(screens.panelsShown, 0);
}

TEST_F(RequestTest, TheSameMessageAgainAfterATimeOutOrAnExpiredSession) {
    // The answer to an expired session leads to a new login and a second try, without a panel.
    // That makes two requests of this type, and the silent one below is the third.
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    const auto expired = SetChannel(1);
    ASSERT_TRUE(UntilDone(expired));
    EXPECT_FALSE(expired->IsError);

    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Silence());
    const auto unanswered = SetChannel(2);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 3; }));
    // The answer will never come, so the driver mustn't wait for it while the time-out runs down.
    // 15.2 seconds are just enough for the client to give up.
    online.driver.waitsForWorkers = false;
    online.driver.Run(15.2);
    online.driver.waitsForWorkers = true;
    ASSERT_TRUE(UntilDone(unanswered));
    EXPECT_FALSE(unanswered->IsError);
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 4);
    // The fixture's login, one for the expired session and one for the time-out.
    EXPECT_EQ(CountOf(Msg::PlayerLoginToLSReqType), 3);
}

TEST_F(RequestTest, ARequestWhoseAnswerIsLostIsntDoneTwice) {
    const auto rename = [&] {
        Msg::UpdatePlayerNameReq message;
        message.set_name("Ann");
        const auto request = WebApiRequest<Msg::UpdatePlayerNameAns>::Request(message);
        EXPECT_TRUE(UntilDone(request));
        return request->Result;
    };
    // The server carries out the renaming, but its answer doesn't arrive, so the client sends the
    // same request again.
    online.server.InjectFault(Msg::UpdatePlayerNameReqType, Fault::LoseAnswer());
    // Carrying it out twice would give PlayerNameIsNotChanged, because the name is "Ann" after the
    // first time. Success shows that the server knew the repeated request.
    EXPECT_EQ(rename(), Msg::Success);
    EXPECT_EQ(CountOf(Msg::UpdatePlayerNameReqType), 2);
    EXPECT_EQ(rename(), Msg::PlayerNameIsNotChanged) << "this is a new request";
}

// The server answers after the client's time-out, but before the client has logged in anew.
TEST_F(RequestTest, ARequestAnsweredTooLateIsntDoneTwice) {
    constexpr double Late = 0.5;
    online.server.InjectFault(Msg::UpdatePlayerNameReqType, Fault::Delay(Late));
    Msg::UpdatePlayerNameReq message;
    message.set_name("Ann");
    const auto request = WebApiRequest<Msg::UpdatePlayerNameAns>::Request(message);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::UpdatePlayerNameReqType) == 1; }));
    online.driver.waitsForWorkers = false;
    // The driver's time passes faster than real time, while the server's delay is real. So the
    // client's time-out is over first, and the sleep then lets the late answer come in before the
    // next frame.
    online.driver.Run(15.05);
    std::this_thread::sleep_for(std::chrono::duration<double>(Late + 0.1));
    online.driver.waitsForWorkers = true;
    ASSERT_TRUE(UntilDone(request));
    EXPECT_EQ(request->Result, Msg::Success);
}

// A slow disk or a stopped process holds up the game, not the server.
TEST_F(RequestTest, AStandstillOfTheGameIsntTakenForTheServersSilence) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Delay(0.2));
    const auto request = SetChannel(1);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 1; }));
    online.driver.waitsForWorkers = false;
    // One frame of 20 seconds, longer than the time-out. It mustn't count as waiting for the
    // server, so the request is neither given up nor sent again.
    online.driver.Step(1, 20);
    online.driver.Step(2);  // the answer isn't there yet
    online.driver.waitsForWorkers = true;
    ASSERT_TRUE(UntilDone(request));
    EXPECT_FALSE(request->IsError);
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 1);
}

// An answer that takes long tells of an older state than what the server has sent since.
TEST_F(RequestTest, ChangesArriveInTheOrderInWhichTheServerMadeThem) {
    const int32_t gems = online.player.BaseAttr->Gem();
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Delay(0.1));
    const auto slow = SetChannel(1);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 1; }));
    // The purchase happens while the older answer is held back. If that answer's data were applied
    // last, the gems would fall back to the old number.
    online.server.Sell(Online::Account, {.pcId = 1001, .number = "120 gems"});
    ASSERT_TRUE(UntilDone(slow));
    EXPECT_TRUE(online.Await([&] { return online.player.BaseAttr->Gem() == gems + 120; }));
}

// Pages read the player's data all the time. If these were empty for a moment, a page might stay empty.
TEST_F(RequestTest, ThePlayersDataStayReadableDuringANewLogin) {
    SocialComponent& social = *online.player.SocialAttr;
    social.LastFollowerIdList = {42};  // not on the disk yet
    const int32_t gems = online.player.BaseAttr->Gem();
    // With no gems at the start, an emptied component would look the same as an untouched one.
    ASSERT_GT(gems, 0);

    // Both are gone from the server's data, so what the client still shows of them after the new
    // login could just be left over from the old one.
    online.server.Change(Online::Account, [](Msg::PlayerData& data) {
        data.clear_chara_data_list();
        data.clear_personal_data();
    });
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    const auto request = SetChannel(2);
    // The check inside the condition runs each time the condition is tried, so it also covers the
    // moments in the middle of the login.
    ASSERT_TRUE(online.Until([&] {
        EXPECT_EQ(online.player.BaseAttr->Gem(), gems);
        return request->IsDone;
    }));
    EXPECT_EQ(online.player.CharaAttr->CharaDataList.Count(), 0) << "nothing old is left";
    EXPECT_EQ(online.player.BaseAttr->PersonalData.Name_Str, "");
    EXPECT_EQ(social.LastFollowerIdList, (std::vector<int64_t>{42}));
}

TEST_F(RequestTest, ARequestThatWaitsForANewLoginIsntGrantedToAnotherAccount) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    const auto waiting = SetChannel(1);
    // The login that the request waits for now signs in another account.
    online.accountId = "7002";
    ASSERT_TRUE(online.Until([&] { return online.player.VobId == 7002; }));
    const auto late = SetChannel(2);  // on a screen that still shows the first account
    ASSERT_TRUE(UntilDone(waiting) && UntilDone(late));
    // The waiting request keeps the result that sent it into the queue, while the one made for the
    // old account is refused as disconnected. Neither is sent under the new account.
    EXPECT_EQ(waiting->Result, Msg::RequireToLoginAgain);
    EXPECT_EQ(late->Result, Msg::ClientIsDisconnected);
    EXPECT_TRUE(input.Enabled());

    const auto next = SetChannel(3);
    ASSERT_TRUE(UntilDone(next));
    EXPECT_FALSE(next->IsError);
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 2) << "the first, and the one of the new account";
}

TEST_F(RequestTest, AFailedNewLoginIsThePlayersToDecideAbout) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    // The new login that the first fault causes fails as well, and it is that result which the
    // panel shows.
    online.server.InjectFault(Msg::PlayerLoginToLSReqType, Fault::Answer(Msg::ServerIsFull));
    const auto first = SetChannel(1);
    ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
    EXPECT_EQ(screens.panel, "ServerIsFull");
    const auto second = SetChannel(2);  // waits for the same answer
    // Long enough for a second panel or another try, neither of which may come while the player
    // hasn't decided.
    online.driver.Step(30);
    EXPECT_EQ(screens.panelsShown, 1);
    EXPECT_EQ(CountOf(Msg::PlayerLoginToLSReqType), 2);

    online.server.InjectFault(Msg::PlayerLoginToLSReqType, Fault::Answer(Msg::ServerIsFull));
    screens.Press(screens.retry);
    ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
    screens.Press(screens.quit);
    // Quitting ends the whole queue with the login's result, not with the one that made the login
    // necessary.
    EXPECT_TRUE(first->IsDone && second->IsDone);
    EXPECT_EQ(first->Result, Msg::ServerIsFull);
    EXPECT_EQ(second->Result, Msg::ServerIsFull);

    // Giving up isn't final: the next request tries a login of its own.
    const auto third = SetChannel(3);
    ASSERT_TRUE(UntilDone(third));
    EXPECT_FALSE(third->IsError);
}

TEST_F(RequestTest, ABlockedAccountEndsAllThatWait) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    // This fault hits the second step of the login, PlayerLoginToGSReq, after the first has
    // succeeded.
    online.server.InjectFault(Msg::PlayerLoginToGSReqType, Fault::Answer(Msg::AccountIsBlocked));
    const auto first = SetChannel(1), second = SetChannel(2);
    ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
    EXPECT_EQ(screens.panel, "AccountIsBlocked");
    // The requests stay open until the player has confirmed the panel, and then end together.
    EXPECT_FALSE(first->IsDone);
    screens.Press(screens.ok);
    EXPECT_EQ(screens.blockedSwitches, 1);
    EXPECT_EQ(screens.panelsShown, 1);
    for (const auto& request : {first, second}) {
        EXPECT_TRUE(request->IsDone);
        EXPECT_EQ(request->Result, Msg::AccountIsBlocked);
    }
}

TEST_F(RequestTest, NothingTakesASessionBackFromAnotherDevice) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Silence());
    // One request has been sent and stays unanswered, and the other is still in the queue. Both
    // states must end in the same way.
    const auto open = SetChannel(1, true), waiting = SetChannel(2);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 1; }));
    Msg::ForcePlayerLogoutNotify notify;
    notify.set_reason(Msg::PlayerLoginType_KickedBecauseMultpleDevicesLogin);
    ASSERT_TRUE(online.server.Push(Online::Account, notify));
    ASSERT_TRUE(online.Await([&] { return screens.forcedLogouts > 0; }));
    online.driver.Step(2);
    const auto late = SetChannel(3);
    for (const auto& request : {open, waiting, late}) {
        EXPECT_TRUE(request->IsDone);
        // Disconnected, but without a logout, even for the request that was made with
        // isErrorLogout.
        EXPECT_EQ(request->Result, Msg::ClientIsDisconnected);
        EXPECT_FALSE(request->IsLogout);
    }
    EXPECT_TRUE(input.Enabled());
    EXPECT_EQ(screens.panelsShown, 0);
    EXPECT_EQ(online.player.GetLoginState(), LoginState::Logined) << "so that quitting still saves";
    // Far beyond the time-out, which would otherwise start a new login and throw out the other
    // device. The count below is still that of the fixture's login.
    online.driver.Run(60);
    EXPECT_EQ(CountOf(Msg::PlayerLoginToLSReqType), 1);

    // A login that is asked for is allowed again, and requests then work as before.
    ASSERT_TRUE(online.Login());
    const auto next = SetChannel(4);
    ASSERT_TRUE(UntilDone(next));
    EXPECT_FALSE(next->IsError);
}

TEST_F(RequestTest, BootEndsWhatWasLeftOpen) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::ServiceIsNotReady));
    const auto asking = SetChannel(1);
    ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
    // Logging in anew closes the panel and ends the request with the result it had failed with. It
    // isn't sent again.
    ASSERT_TRUE(online.Login());
    EXPECT_TRUE(screens.panel.empty());
    EXPECT_EQ(asking->Result, Msg::ServiceIsNotReady);
    EXPECT_EQ(CountOf(Msg::SetGlobalChatChannelReqType), 1) << "perhaps it is another account's now";

    // The same when a new login is given up without a message.
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Answer(Msg::RequireToLoginAgain));
    const auto waiting = SetChannel(2);
    // The account itself now needs to sign in again, so the new login can't go through. The
    // request ends with the result that asked for it, and no panel is needed.
    online.sdk.state = AccountLoginState::NEED_RELOGIN;
    ASSERT_TRUE(UntilDone(waiting));
    EXPECT_EQ(waiting->Result, Msg::RequireToLoginAgain);
    EXPECT_TRUE(input.Enabled());
}

TEST_F(RequestTest, AnAnswerWithoutAResultEndsAllTheSame) {
    Msg::HelloWorldReq hello;
    hello.set_text("hello");
    online.server.InjectFault(Msg::HelloWorldReqType, Fault::Silence());
    const auto request = WebApiRequest<Msg::HelloWorldAns>::Request(hello, {}, true, false);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::HelloWorldReqType) == 1; }));
    online.driver.waitsForWorkers = false;
    online.driver.Run(15.2);  // its time-out leads to a new login and another try
    online.driver.waitsForWorkers = true;
    // The second try is answered, but HelloWorldAns brings no result, which counts as
    // InternalError. The answer itself can be read all the same.
    ASSERT_TRUE(online.Until([&] { return !screens.panel.empty(); }));
    EXPECT_EQ(screens.panel, "InternalError");
    EXPECT_EQ(request->ResponseData()->text(), "hello");
    screens.Press(screens.quit);
    EXPECT_TRUE(request->IsDone);
    // The session must be free for the next message after this, or the queue would stand still.
    online.driver.Step(2);
    EXPECT_FALSE(online.player.IsMsgSending());
}

TEST_F(RequestTest, PushesAreAppliedWhileAnAnswerIsAwaited) {
    online.server.InjectFault(Msg::SetGlobalChatChannelReqType, Fault::Silence());
    const auto request = SetChannel(1);
    ASSERT_TRUE(online.Await([&] { return CountOf(Msg::SetGlobalChatChannelReqType) == 1; }));
    Msg::MarketPurchaseResultNotify push;
    // Marks the quest's data as changed; what isn't marked is no news to the client.
    push.mutable_sync_data()->mutable_quest()->set_dirty_flag(1);
    push.mutable_sync_data()->mutable_quest()->set_current_quest_id(909);
    ASSERT_TRUE(online.server.Push(Online::Account, push));
    ASSERT_TRUE(online.Await([&] { return online.player.QuestAttr->QuestData.CurrentQuestId == 909; }));
    EXPECT_FALSE(request->IsDone);
    // The server stays silent, so the test sends the answer itself. It is accepted by its type,
    // and a result that isn't set counts as Success.
    ASSERT_TRUE(online.server.Push(Online::Account, Msg::SetGlobalChatChannelAns()));
    ASSERT_TRUE(UntilDone(request));
    EXPECT_FALSE(request->IsError);
}

TEST_F(RequestTest, EveryRequestOfTheSchemaHasAnAnswer) {
    int answered = 0;
    // Walks the ids and lets the schema decide which are requests, so a new one is covered without
    // a change here. HelloWorldReq is left out because its answer has no result and would open a
    // panel.
    for (int id = 1017; id < 4000; ++id) {
        const auto* message = MsgHelper::GetMsgParser(id);
        if (!message || MsgHelper::GetReplyMsgTypeValue(*message) == 0 || id == Msg::HelloWorldReqType)
            continue;
        // New makes an empty message of the same type, which the MessagePointer then owns.
        // SyncPlayerDataAns stands for the various answers, since their type doesn't matter for
        // finishing.
        const auto request = WebApiRequest<Msg::SyncPlayerDataAns>::Request(MessagePointer(message->New()));
        ASSERT_TRUE(UntilDone(request)) << id;
        ++answered;
    }
    // Guards against a loop that skips nearly everything and still passes.
    EXPECT_GE(answered, 84);
    EXPECT_EQ(screens.panelsShown, 0);
}

// The server needs longer to save than the client waits for the answer, so the client repeats the request.
TEST(SlowDiskTest, ARequestThatTookLongToSaveIsntDoneTwice) {
    // The process id keeps test runs at the same time out of each other's folder.
    const auto folder =
        std::filesystem::path(testing::TempDir()) / ("hexhaven-slow-disk-" + std::to_string(getpid()));
    // The server's clock, in milliseconds. It reads the account's file and jumps ahead by 20
    // seconds once the new name is in it, as if the writing had taken that long. That is more than
    // the roughly 15 seconds after which the client gives up.
    const auto clock = [file = folder / "accounts" / (std::to_string(Online::Account) + ".txt")] {
        constexpr int64_t Start = 1'700'000'000'000, Writing = 20'000;
        const auto kept = engine::Files::Read(file);
        return kept && kept->find("\"Ann\"") != kept->npos ? Start + Writing : Start;
    };
    {
        // In a block of its own, so that the server has ended before its folder is removed.
        Online online({.folder = folder, .clock = clock});
        ASSERT_TRUE(online.Login());
        Msg::UpdatePlayerNameReq message;
        message.set_name("Ann");
        online.server.InjectFault(Msg::UpdatePlayerNameReqType, Fault::LoseAnswer());
        const auto request = WebApiRequest<Msg::UpdatePlayerNameAns>::Request(message);
        ASSERT_TRUE(online.Until([&] { return request->IsDone; }));
        // The server must still know the request after those 20 seconds. Doing it again would find
        // the name unchanged and fail.
        EXPECT_EQ(request->Result, Msg::Success);
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
