#include <thread>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobLogin.h"
#include "tests/sdk/SdkTest.h"

using game::SdkInfo;
using game::VobException;
using game::VobLogin;
using game::VobSDK;
using game::VobSession;
using nlohmann::json;

namespace {

TEST_F(SdkTest, CallbacksComeToTheMainThreadOneAFrame) {
    StartGame();
    VobSDK::shareInstance();
    std::vector<int> order;
    // The thread is joined before the first frame, so all three callbacks are waiting by then and
    // still come one at a time, in their order.
    std::thread([&] {
        for (int i = 0; i < 3; ++i) VobSDK::RunInMainThread([&order, i] { order.push_back(i); });
    }).join();
    for (size_t frame = 1; frame <= 3; ++frame) {
        driver.Step();
        EXPECT_EQ(order.size(), frame);
    }
    EXPECT_EQ(order, (std::vector{0, 1, 2}));
}

TEST_F(SdkTest, ANewDeviceGetsAGuestAccountAndKeepsIt) {
    SignIn();
    const std::string account = SdkInfo::Get().AccountId();
    EXPECT_GT(std::stoll(account), 0);
    EXPECT_FALSE(SdkInfo::Get().AccessKey().empty());
    EXPECT_EQ(SdkInfo::Get().GameId(), "2010");
    // The server's time is in seconds, the clock's in milliseconds.
    EXPECT_NEAR(*SdkInfo::Get().ServerTime(), engine::Clock::UtcMilliseconds() / 1000., 1.5);

    UseStandIn();  // as after a new start
    EXPECT_EQ(SdkInfo::Get().AccountId(), account);
}

// Several devices may use the same server. The players whom the server invents have ids from 9'000'000'001
// on.
TEST_F(SdkTest, EachDeviceHasAnAccountOfItsOwn) {
    SignIn();
    const int64_t account = std::stoll(SdkInfo::Get().AccountId());
    // The upper limit keeps the accounts of devices below the ids of invented players.
    EXPECT_GE(account, 1'000'000'000);
    EXPECT_LE(account, 9'000'000'000);
    std::filesystem::remove_all(Folder());
    UseStandIn();
    // Otherwise the wait below would end at once, with the state of the first sign-in.
    login()->State = LoginState::Logining;
    login()->Login();
    ASSERT_TRUE(driver.RunUntil([&] { return login()->State == LoginState::Successful; }));
    EXPECT_NE(SdkInfo::Get().AccountId(), std::to_string(account));
}

// The player's progress is stored under that number.
TEST_F(SdkTest, TheAccountKeepsItsIdWhenTheListOfAccountsIsDamaged) {
    SignIn();
    const std::string account = SdkInfo::Get().AccountId();
    // The file is damaged twice. The second copy gets another name, so the first one isn't lost.
    for (const char* aside : {"accounts.json.damaged", "accounts.json.damaged-2"}) {
        const std::string whole = *engine::Files::Read(Folder() / "accounts.json");
        // Cut in the middle it is no longer valid JSON. The sign-in has to write a whole file
        // again, or the second round would have nothing to halve.
        const std::string half = whole.substr(0, whole.size() / 2);
        ASSERT_TRUE(engine::Files::Write(Folder() / "accounts.json", half));
        UseStandIn();
        login()->State = LoginState::Logining;
        login()->Login();
        ASSERT_TRUE(driver.RunUntil([&] { return login()->State == LoginState::Successful; }));
        EXPECT_EQ(SdkInfo::Get().AccountId(), account);
        EXPECT_EQ(engine::Files::Read(Folder() / aside), half);
    }
}

TEST_F(SdkTest, AFailedSignInTellsThePlayerWhy) {
    StartSdk();
    const struct {
        const char* outcome;
        const char* text;
        LoginState state;
    } cases[] = {
        {"none", "SessionExpired", LoginState::SESSION_EXPIRED},
        {"111303", "CancelBindTooManyTime", LoginState::LoginFailure},
        {"1:911", "AccountLockout", LoginState::Account_Locked},
        {"4711", "LoginFailure", LoginState::LoginFailure},
    };
    for (const auto& [outcome, text, state] : cases) {
        SCOPED_TRACE(outcome);
        login()->State = LoginState::Logining;
        Decide({{"login", outcome}});
        login()->Login();
        // A text with a place for it also shows the code, so the player can pass it on.
        const std::string shown = engine::Format(game::Localize(text), outcome);
        EXPECT_TRUE(driver.RunUntil([&] { return driver.Shows(shown); }, 5)) << shown;
        // Longer than the half minute after which a sign-in without an answer fails. While the
        // dialog is open, that limit must not change the state.
        driver.Run(31);
        EXPECT_EQ(login()->State, LoginState::Logining);  // until the player has read it
        EXPECT_TRUE(driver.Tap("_okButton"));
        EXPECT_TRUE(driver.RunUntil([&] { return login()->State == state; }, 5));
        driver.Run(0.5);
    }
}

TEST_F(SdkTest, TheSignInFailsWhenTheServicesDontAnswer) {
    StartSdk();
    Decide({{"network", "silent"}});
    login()->Login();
    // The limit lies between 29.5 and 30.5 seconds: just before it the login is still waiting.
    driver.Run(29.5);
    EXPECT_EQ(login()->State, LoginState::Logining);
    driver.Run(1);
    EXPECT_EQ(login()->State, LoginState::LoginFailure);
}

TEST_F(SdkTest, AnExpiredSessionIsReportedOnce) {
    SignIn();
    Decide({{"session", "expired"}});
    login()->State = LoginState::Logining;
    // Both the restart and the login after it run into the expired session, yet the text may be on
    // the screen just once.
    login()->Restart();
    driver.Run(0.5);
    login()->Login();
    driver.Run(1);
    const auto texts = driver.Texts();
    EXPECT_EQ(std::count(texts.begin(), texts.end(), game::Localize("SessionExpired")), 1);
}

// The services may accept this login, or not answer at all.
TEST_F(SdkTest, ANewLoginAfterAnExpiredSessionLeadsBackToTheStart) {
    SignIn();
    const std::string question = game::Localize("SessionExpired");
    Decide({{"session", "expired"}});
    login()->Restart();
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows(question); }));
    driver.Run(0.5);
    // The first try gets no answer. For 29 seconds there is no dialog, then the time runs out and
    // the same question comes back.
    Decide({{"network", "silent"}});
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Run(29);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows(question); }, 3));
    driver.Run(0.5);
    Decide({});
    ASSERT_TRUE(driver.Tap("_yesButton"));
    // Even an accepted login doesn't end in Successful here: the player has to start over.
    EXPECT_TRUE(driver.RunUntil([&] { return login()->State == LoginState::NEED_RELOGIN; }, 5));
    EXPECT_FALSE(dialogs()->IsOpenDialog());
}

TEST_F(SdkTest, AFailedSignInAfterALostConnectionDoesntDisturbThePlayer) {
    SignIn();
    // Unlike in the tests above, the state isn't set back to Logining. A failure that meets a
    // player who is already signed in opens no dialog and leaves the state alone.
    Decide({{"login", "4711"}});
    login()->Login();  // as after a lost connection
    driver.Run(1);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_EQ(login()->State, LoginState::Successful);
}

TEST_F(SdkTest, AnExceptionInACallbackDoesntStopLaterCallbacks) {
    StartGame();
    VobSDK::shareInstance();
    bool isHeard = false;
    // The call on an empty object throws. Callbacks come one a frame, so the second step is the
    // one in which the next callback must be heard.
    VobSDK::RunInMainThread([] { game::AndroidObject().Call("getVobId"); });
    VobSDK::RunInMainThread([&] { isHeard = true; });
    driver.Step(2);
    EXPECT_TRUE(isHeard);
}

// --- Other services' accounts ---

class OtherServices : public SdkTest {
protected:
    struct Outcome {
        bool isFailed = false;
        std::string vobId;
    };
    // Empty until a listener has been called, which tells "nothing came yet" from an answer with
    // an empty id.
    std::optional<Outcome> outcome;
    // Forgets the last outcome at once, when the listener is made and not when it is called. Make
    // a new one for every login: a second call of the same listener counts as an error.
    VobLogin::Listener Entered() {
        outcome.reset();
        return [this](const VobException& error, const VobSession& session) {
            EXPECT_FALSE(outcome) << "told twice";
            outcome = {error.isOccurred(), session.getVobId()};
        };
    }
    VobLogin::BindListener Bound() {
        outcome.reset();
        return [this](const VobException& error, const std::string& vobId) {
            outcome = {error.isOccurred(), vobId};
        };
    }
    // If nothing comes, a failed outcome is returned so that the test can go on and its messages
    // say why. `outcome` keeps its value afterwards and may still be read.
    Outcome Await() {
        EXPECT_TRUE(driver.RunUntil([&] { return outcome.has_value(); }, 10));
        return outcome.value_or(Outcome{true, "nothing came"});
    }
    static VobLogin& logins() { return *VobLogin::Instance(); }
    // Without a box to ask in, the logins go ahead by themselves.
    void SignInAndDecideAlone() {
        SignIn();
        logins().setCheckStateBox({});
    }
};

TEST_F(OtherServices, ABoundServiceLeadsBackToItsAccount) {
    SignInAndDecideAlone();
    const std::string guest = SdkInfo::Get().AccountId();
    logins().BindToFacebook(Bound());
    EXPECT_EQ(Await().vobId, guest);

    logins().SwitchToGooglePlay(Entered());  // a new account
    const Outcome google = Await();
    EXPECT_FALSE(google.isFailed);
    EXPECT_NE(google.vobId, guest);

    // The player is now in the Google account. The binding fails, and the listener is told the id
    // of the account that has the service already.
    logins().BindToFacebook(Bound());  // it's the guest's
    EXPECT_TRUE(Await().isFailed);
    EXPECT_EQ(outcome->vobId, guest);

    logins().SwitchToFacebook(Entered());
    EXPECT_EQ(Await().vobId, guest);
    // Passport wasn't bound, so it leads away from the guest, and the guest login has to find the
    // way back.
    logins().SwitchToVobPassport(Entered());
    EXPECT_NE(Await().vobId, guest);
    logins().GuestLogin(Entered());
    EXPECT_EQ(Await().vobId, guest);
}

TEST_F(OtherServices, BindingDoesntSwitchAccountsEvenWithoutAListener) {
    SignInAndDecideAlone();
    const std::string guest = SdkInfo::Get().AccountId();
    // Pointers to the three methods, called in turn without a listener. The bindings must still be
    // made, which the switch at the end shows.
    for (const auto bind :
         {&VobLogin::BindToVobPassport, &VobLogin::BindToFacebook, &VobLogin::BindToGooglePlay}) {
        (logins().*bind)({});
        driver.Run(0.5);
        EXPECT_EQ(SdkInfo::Get().AccountId(), guest);
    }
    logins().SwitchToGooglePlay(Entered());
    EXPECT_EQ(Await().vobId, guest) << "it is bound";
}

TEST_F(OtherServices, ACancelledLoginGivesNeitherASessionNorAnError) {
    SignInAndDecideAlone();
    const std::string guest = SdkInfo::Get().AccountId();
    // No login and no tokens: all three services act as if the player had gone back. That is
    // neither a failure nor a session, and the account in use stays.
    Decide({{"login", "none"}, {"facebookToken", ""}, {"googleToken", ""}});
    logins().setCheckStateBox([](const auto&...) { FAIL() << "there is nothing to ask about"; });
    for (const auto enter :
         {&VobLogin::SwitchToVobPassport, &VobLogin::SwitchToFacebook, &VobLogin::SwitchToGooglePlay}) {
        (logins().*enter)(Entered());
        EXPECT_FALSE(Await().isFailed);
        EXPECT_EQ(outcome->vobId, "");
        EXPECT_EQ(SdkInfo::Get().AccountId(), guest);
    }
}

TEST_F(OtherServices, TheLogHasNoKeys) {
    SignInAndDecideAlone();
    const std::string accounts = *engine::Files::Read(Folder() / "accounts.json");
    const std::string device = json::parse(accounts)["device"], key = SdkInfo::Get().AccessKey();
    game::VobUserProfile profile = game::VobAccountManagementGuideline::Instance()->getUserProfile();
    EXPECT_EQ(profile.getDeviceBindState(), game::VobSDKConstant::GuestBindState::BIND_CURRENT_DEVICE);
    // Written to the log on purpose: these texts describe bindings and the session, and must leave
    // out the keys.
    for (const auto& binding : profile.getBindingProfiles()) engine::Log::Info("{0}", binding.ToString());
    engine::Log::Info("{0}", VobSession::currentSession().ToString());
    Decide({{"facebookToken", "a-long-secret-token"}});
    logins().SwitchToFacebook(Entered());
    Await();
    // The access key is read a second time, because the switch may have brought another one. The
    // token came in through the login itself.
    for (const std::string& secret :
         {device, key, SdkInfo::Get().AccessKey(), std::string("a-long-secret-token")})
        EXPECT_FALSE(driver.HasLogged(secret)) << secret;
}

TEST_F(SdkTest, ABuildMayOfferNoAccountsAtAll) {
    StartGame();
    VobSDK& sdk = VobSDK::shareInstance();
    EXPECT_FALSE(sdk.supportTypes().empty()) << "the usual ones";
    // An empty list means no accounts, and must not fall back to the usual ones.
    sdk.setSupportTypes({});
    EXPECT_TRUE(sdk.supportTypes().empty());
}

TEST_F(SdkTest, PasswordsNeedLettersAndDigits) {
    StartGame();
    // Both entries must be equal and contain letters as well as digits. Eight characters are
    // enough, seven are too few, and the 17 of the last case are too many.
    const struct {
        const char *first, *second;
        bool isGood;
    } cases[] = {
        {"", "", false},
        {"abcdefg1", "abcdefg1", true},
        {"abcdef1", "abcdef1", false},
        {"12345678", "12345678", false},
        {"abcdefgh", "abcdefgh", false},
        {"abcdefg1", "abcdefg2", false},
        {"abcdefg1", "", false},
        {"abcdefghijklmno1x", "abcdefghijklmno1x", false},
    };
    for (const auto& [first, second, isGood] : cases)
        EXPECT_EQ(game::VobSDKUtils::Instance()->checkPassword(first, second), isGood)
            << first << " " << second;
}

}  // namespace
