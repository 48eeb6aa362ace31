/*
 * Checks how a player links, switches, loses and regains an account, mostly through the account
 * dialogs and the game's first scenes. Outcomes of the SDK are arranged in a file through Decide,
 * and refusals by the server through InjectFault; both must be set before the step that meets
 * them. Success shows in SdkInfo's account id, in the texts, and in whether the game wants to quit
 * or returns to the town. One test leaves the screens aside and logs in over a connection of its
 * own.
 */
#include <nlohmann/json.hpp>

#include "data/protocol/GameConnection.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/objects/Object.h"
#include "engine/system/Files.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/SdkInfo.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class Accounts : public GameFixture {
protected:
    static std::string Current() { return SdkInfo::Get().AccountId(); }
    void Open(DialogType type) {
        DialogManager::Instance()->CreateDialog(type);
        driver.Run(0.6);
    }
    // Writes what the SDK is to answer from now on. ASSERT_TRUE leaves only this helper when it
    // fails, not the test that called it; the same holds for Choose.
    void Decide(const nlohmann::json& outcomes) {
        ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/outcomes.json", outcomes.dump()));
    }
    void Choose(const char* login) {
        ASSERT_TRUE(driver.Tap(std::string("SnsScrollView/") + login));
        driver.Run(0.6);
    }
    // Plays the game's first scenes, confirms their questions, and waits for the town.
    testing::AssertionResult ComesBack() {
        // Up to 200 rounds of 0.25 each give the start about 50 in game time before this fails.
        for (int tries = 0; tries < 200; ++tries) {
            // The town alone isn't enough: a dialog that is still open there has to be confirmed
            // first.
            if (IsAt(TransitionManager::BUILDING_SCENE) && !DialogManager::Instance()->IsOpenDialog())
                return testing::AssertionSuccess();
            // At most one button is tapped in a round, with skipping preferred, since a tap may
            // change the scene and what can be tapped next.
            for (const char* button : {"_btnSkip", "_okButton"})
                if (driver.Tap(button)) break;
            driver.Run(0.25);
        }
        return testing::AssertionFailure() << "the player never came back";
    }
};

TEST_F(Accounts, ALinkedLoginMakesTheAccountSafe) {
    Open(DialogType::Acount);
    driver.KeepPicture("Account");
    EXPECT_TRUE(driver.CutTexts().empty());
    EXPECT_TRUE(driver.Shows(Current()));
    EXPECT_TRUE(driver.Shows("on this device only"));
    // The path names the login's row, because a bare button name wouldn't say which login is
    // meant.
    ASSERT_TRUE(driver.Tap("VOB_PASSPORT/BindButton"));
    EXPECT_TRUE(Sees("The account is linked."));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("on this device only"));
    EXPECT_TRUE(driver.Shows("player@passport.example"));
    driver.KeepPicture("AccountLinked");
}

TEST_F(Accounts, AnotherAccountIsChosenAfterAQuestionAndEndsTheGame) {
    const std::string before = Current();
    Open(DialogType::Acount);
    ASSERT_TRUE(driver.Tap("_btnSwitch"));
    driver.Run(0.6);
    driver.KeepPicture("AccountSwitch");
    Choose("GOOGLE_PLAY");
    EXPECT_TRUE(Sees("Create a new one?"));
    driver.Run(0.5);
    // Refusing keeps the account and returns to the list of logins, where the same choice can be
    // made again.
    ASSERT_TRUE(driver.Tap("_noButton"));
    driver.Run(1);
    EXPECT_EQ(Current(), before);

    Choose("GOOGLE_PLAY");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(Sees("The account was switched."));
    EXPECT_NE(Current(), before);
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_okButton"));
    // Confirming the switch ends the game, so the new account begins with a fresh start.
    EXPECT_TRUE(driver.RunUntil([] { return engine::Engine::WantsToQuit(); }, 2));
}

TEST_F(Accounts, ABlockedPlayerGoesOnWithAnotherAccount) {
    const std::string before = Current();
    servers.Game()->InjectFault(Msg::PlayerLoginToLSReqType,
                                localserver::Fault::Answer(Msg::AccountIsBlocked));
    // The boot scene logs in anew, and that login meets the fault set above.
    TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE);
    ASSERT_TRUE(Sees("This account has been blocked."));
    driver.Run(0.5);
    driver.KeepPicture("AccountIsBlocked");
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.6);
    driver.KeepPicture("AccountBlocked");
    EXPECT_TRUE(driver.Shows("Logged in with: Guest"));
    driver.PressBack();  // there is no way back
    driver.Run(0.6);
    // This works only if the list of logins is still open after the back key.
    Choose("FACEBOOK");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(driver.RunUntil([&] { return Current() != before; }, 10));
    // Unlike a switch from within the town, this one goes on to the town without ending the game.
    EXPECT_TRUE(ComesBack());
}

TEST_F(Accounts, TheBackKeyLeadsABlockedPlayerOn) {
    servers.Game()->InjectFault(Msg::PlayerLoginToLSReqType,
                                localserver::Fault::Answer(Msg::AccountIsBlocked));
    TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE);
    ASSERT_TRUE(Sees("This account has been blocked."));
    driver.Run(0.5);
    // The back key does the same as the OK button here, so a blocked player can't get past the
    // choice of another account.
    driver.PressBack();
    driver.Run(0.6);
    EXPECT_TRUE(driver.Shows("Logged in with: Guest"));
}

// Every program on the same machine can connect to the local server, so an account needs a key.
TEST_F(Accounts, ALoginNeedsTheAccountsKey) {
    // Logs in over a separate connection and returns the server's verdict, so that ids and keys
    // can be tried which the game itself would not send.
    const auto login = [this](int64_t vobId, const std::string& key) {
        GameConnection connection;
        EXPECT_TRUE(connection.Connect({servers.Game()->Address()}, localserver::LocalServer::LoginPort));
        EXPECT_TRUE(driver.Await([&] {
            // Nothing else drives this connection, so each wait has to update it.
            connection.Update();
            return connection.IsConnected();
        }));
        Msg::PlayerLoginToLSReq message;
        message.set_vobid(vobId);
        message.set_access_token(key);
        connection.SendMsg(message);
        MessagePointer answer;
        EXPECT_TRUE(driver.Await([&] {
            connection.Update();
            // The message is taken and kept in the same step, as asking again would look for the
            // next one.
            return (answer = connection.QueryReceivedMsg()) != nullptr;
        }));
        return static_cast<const Msg::PlayerLoginToLSAns&>(*answer).result();
    };
    const int64_t account = PlayerManager::Player()->VobId;
    const std::string key = SdkInfo::Get().AccessKey();
    EXPECT_EQ(login(account, key), Msg::Success);
    EXPECT_EQ(login(account, ""), Msg::AccessTokenIsInvalidOrExpired);
    // The key must match as a whole: one character more is refused, and so is the right key with
    // the neighbouring id.
    EXPECT_EQ(login(account, key + "0"), Msg::AccessTokenIsInvalidOrExpired);
    EXPECT_EQ(login(account + 1, key), Msg::AccessTokenIsInvalidOrExpired);
}

TEST_F(Accounts, AForcedLogoutShowsTheReasonAndEndsTheGame) {
    ASSERT_TRUE(servers.Game()->Push(PlayerManager::Player()->VobId, Msg::ForcePlayerLogoutNotify()));
    ASSERT_TRUE(driver.Await([] { return engine::Scenes::IsLoaded("ForceLogout"); }));
    driver.Run(0.5);
    driver.KeepPicture("ThrownOut");
    // Only the notice's own button may be reachable, so the player can't go on in the town.
    EXPECT_EQ(driver.Buttons().size(), 1u) << "the town's buttons lie below the notice";
    ASSERT_TRUE(driver.Tap("_okButton"));
    EXPECT_TRUE(driver.RunUntil([] { return engine::Engine::WantsToQuit(); }, 2));
}

// The player gets back into the game whether the new login succeeds, fails, or brings no session.
TEST_F(Accounts, AnExpiredSessionLeadsBackThroughTheStart) {
    const struct {
        const char* login;
        const char* message;  // above the start
    } cases[] = {{"ok", ""}, {"4711", "The login has failed (4711)"}, {"none", ""}};
    for (const auto& [login, message] : cases) {
        SCOPED_TRACE(login);
        // The first outcome makes the account dialog find the session expired, the second decides
        // how the login that follows ends.
        Decide({{"session", "expired"}, {"login", login}});
        Open(DialogType::Acount);
        ASSERT_TRUE(Sees("Your login has expired."));
        driver.Run(0.5);
        driver.KeepPicture("AccountExpired");
        ASSERT_TRUE(driver.Tap("_yesButton"));
        // ComesBack is content with the town and no open dialog, so the town must be left first.
        // Otherwise it could succeed before the restart had begun.
        ASSERT_TRUE(driver.RunUntil([&] { return !IsAt(TransitionManager::BUILDING_SCENE); }, 10));
        driver.Run(0.5);
        if (*message) {
            EXPECT_TRUE(driver.Shows(message));
            driver.KeepPicture("AccountReloginFailed");
        }
        // Takes the arranged outcomes back, so that even after a failed login the next attempt can
        // lead into the town.
        Decide({});
        EXPECT_TRUE(ComesBack());
    }
}

}  // namespace
