#include "engine/base/Format.h"
#include "framework/shared/Deployment.h"
#include "framework/util/Md5.h"
#include "sdk/MoorlinkSDK.h"
#include "sdk/VobInGameReporting.h"
#include "sdk/VobTranslator.h"
#include "tests/sdk/SdkTest.h"
#include "tests/support/WebServer.h"

using game::VobInGameReporting;
using game::VobSDKLogin;
using game::VobTranslator;

namespace {

TEST_F(SdkTest, AgreementsAreKeptOnceTheyAreKnown) {
    Decide({{"agreement", "77"}});
    SignIn();
    std::vector<size_t> sizes;
    const auto load = [&] {
        login()->LoadAssignedAggremment(
            [&](const VobSDKLogin::Agreements& found) { sizes.push_back(found.size()); });
    };
    // This load fails, and nothing of it may be kept: the callback gets an empty list and the next
    // load asks again.
    load();
    driver.Step(5);
    EXPECT_EQ(sizes, std::vector<size_t>{0});
    EXPECT_FALSE(login()->GetVobAgreement(game::VobAgreementType::TermsOfService));
    Decide({});
    load();
    driver.Step(5);
    // From here on a new request would fail, so the two agreements can only be the ones that were
    // kept. There is no step before the check, as the callback comes before the call returns.
    Decide({{"agreement", "77"}});
    load();  // within the call
    EXPECT_EQ(sizes, (std::vector<size_t>{0, 2, 2}));
    EXPECT_EQ(login()->GetVobAgreement(game::VobAgreementType::TermsOfService)->localizedName(),
              "Terms of service");
    EXPECT_FALSE(login()->GetVobAgreement(game::VobAgreementType::TermsOfSubscription));
}

TEST_F(SdkTest, OnlyAnAgreementThatIsDueHasToBeShown) {
    SignIn();
    EXPECT_FALSE(login()->needShowAgreement);
    // The same player signs in again, now with agreements to renew.
    Decide({{"agreement", "renew"}});
    SignIn();
    EXPECT_TRUE(login()->needShowAgreement);
    EXPECT_EQ(login()->showAgreementDict.size(), 2u);
}

TEST_F(SdkTest, ATranslationCallsBackOnceAlsoWhenItFails) {
    StartSdk();
    std::vector<std::string> translations;
    const auto translate = [&] {
        VobTranslator::TranslateText("Hello", "ja",
                                     [&](const std::string& text) { translations.push_back(text); });
        driver.Step(5);
    };
    translate();
    // A failure is told by an empty text, not by silence.
    Decide({{"translation", "5"}});
    translate();
    VobTranslator("auto", "ja").translateText(game::VobTranslationSource("Hello"), {});  // nobody listens
    driver.Step(5);
    EXPECT_EQ(translations, (std::vector<std::string>{"[ja] Hello", ""}));
}

TEST_F(SdkTest, TheSocialAppTellsOfItsEntranceAndOfNews) {
    // If there is no entrance, nothing is told about news.
    const struct {
        const char* outcome;
        std::vector<std::string> told;
    } cases[] = {
        {"news", {"entrance 1", "news 1"}}, {"quiet", {"entrance 1", "news 0"}}, {"none", {"entrance 0"}}};
    StartSdk();
    for (const auto& [outcome, expected] : cases) {
        Decide({{"socialApp", outcome}});
        std::vector<std::string> told;
        game::MoorlinkSDK::shareInstance().CheckState(
            "1", "Ayla", "7", "key", game::MoorlinkSDK::SkinType::SKIN_DARK,
            [&](bool isShown) { told.push_back(engine::Format("entrance {0}", isShown ? 1 : 0)); },
            [&](bool isNew) { told.push_back(engine::Format("news {0}", isNew ? 1 : 0)); });
        driver.Step(10);
        EXPECT_EQ(told, expected) << outcome;
    }
}

// --- Reports ---

TEST(ReportTest, IsSignedInTheOrderOfItsFields) {
    // The fields are given in reverse. They are joined in the order of their names with their
    // values encoded: the space becomes %20, the é its two bytes in UTF-8, and ~ stays as it is.
    // The signature is the MD5 of that line.
    EXPECT_EQ(
        VobInGameReporting::Sign({{"vobid", "5"},
                                  {"type_id", "1"},
                                  {"timestamp", "1700000000000"},
                                  {"star", "5"},
                                  {"game_id", "2010"},
                                  {"content", "So good! é~"}}),
        game::Md5(
            "content=So%20good%21%20%C3%A9~&game_id=2010&star=5&timestamp=1700000000000&type_id=1&vobid=5"));
}

TEST_F(SdkTest, AReportCallsBackOnceWhateverTheServiceAnswers) {
    SignIn();
    WebServer service;
    // `isGood` means that an answer came and could be read. A refusal by the service, such as code
    // 12, is still good and carries its error; a page of HTML or an error of HTTP isn't.
    const struct {
        const char* answer;  // none: an error of HTTP
        bool isGood;
        int32_t error;
    } cases[] = {{R"({"data": [], "error": {"code": 0, "message": ""}})", true, 0},
                 {R"({"error": {"code": 12, "message": "no"}})", true, 12},
                 {"<html>", false, 0},
                 {nullptr, false, 0}};
    for (const auto& [answer, isGood, error] : cases) {
        SCOPED_TRACE(answer ? answer : "missing");
        service.files.clear();
        if (answer) service.files["/complain/do"] = answer;
        game::Deployment::Set("reports.address", service.Address());
        int ends = 0;
        // The values are captured as copies with names of their own, as not every compiler lets a
        // lambda capture structured bindings directly.
        VobInGameReporting::shareInstance().ReportComplain(
            "77", "Brom", "rude words",
            [&, isGood = isGood, error = error](bool successed, const auto* answered) {
                ++ends;
                EXPECT_EQ(successed, isGood);
                EXPECT_EQ(answered ? answered->error.code : 0, error);
            });
        EXPECT_TRUE(driver.RunUntil([&] { return ends > 0; }, 10));
        // Some more frames after the first call, in which a second one would show.
        driver.Step(5);
        EXPECT_EQ(ends, 1);
    }
    // The last case left the server without files, so this report fails, and that must be fine
    // without a callback.
    VobInGameReporting::shareInstance().ReportScore("so good", 5, {});  // nobody listens
    EXPECT_TRUE(driver.RunUntil([&] { return driver.HasLogged("Send Error"); }, 10));
    driver.Step(5);
    EXPECT_FALSE(driver.HasLogged("ended early"));
}

}  // namespace
