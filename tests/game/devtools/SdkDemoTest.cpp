/*
 * Walks through the demo pages of the account services, and checks the storage of reports and the
 * packing they use. Begin starts the game and loads the demo scene, whose messages are collected
 * in toasts. For the storage a local web server takes the place of the storage centers and records
 * the requests it gets.
 */
#include <gmock/gmock.h>

#include "engine/assets/Scenes.h"
#include "engine/base/Gzip.h"
#include "framework/shared/Deployment.h"
#include "game/devtools/DevtoolsClasses.h"
#include "game/devtools/sdkdemo/VobStorageService.h"
#include "sdk/VobSDKUtils.h"
#include "tests/sdk/SdkTest.h"
#include "tests/support/WebServer.h"

using namespace game;
using testing::HasSubstr;

namespace {

// Developers try the account services.
class SdkDemoTest : public SdkTest {
protected:
    void SetUp() override {
        SdkTest::SetUp();
        AddDevtoolsClasses();
        VobSDKUtils::Instance()->showToastListener = [this](const std::string& text) {
            toasts.push_back(text);
        };
    }
    // Kept apart from SetUp, so that a test can first decide how the services answer. The login
    // takes place while the scene starts.
    void Begin() {
        StartGame();
        engine::Scenes::Load("VobSDKDemo");
        driver.Run(2);
    }
    void Tap(const char* control) {
        ASSERT_TRUE(driver.Tap(control));
        driver.Run(0.6);
    }
    static bool Shown(const char* object) { return engine::Scenes::Find(object) != nullptr; }

    std::vector<std::string> toasts;
};

TEST_F(SdkDemoTest, LeadsFromTheLoginToEachPageAndBack) {
    Begin();
    ASSERT_TRUE(Shown("Main"));
    driver.KeepPicture("sdk-main");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Tap("Main/List/Viewport/Entries/mItemTemplate(Clone)");
    ASSERT_TRUE(Shown("AccountInfo"));
    driver.KeepPicture("sdk-account");
    Tap("AccountInfo/mSwitch");
    ASSERT_TRUE(Shown("SwitchAccount"));
    EXPECT_FALSE(Shown("AccountInfo"));
    driver.KeepPicture("sdk-switch");
    Tap("SwitchAccount/mBack");
    EXPECT_TRUE(Shown("AccountInfo"));
    Tap("AccountInfo/mBack");
    EXPECT_TRUE(Shown("Main"));
}

TEST_F(SdkDemoTest, AfterAFailedLoginAnAccountHasToBeChosen) {
    Decide({{"login", "5:911"}});
    Begin();
    EXPECT_THAT(toasts, testing::Contains("账号被封！"));
    EXPECT_FALSE(Shown("Main"));
}

TEST_F(SdkDemoTest, ReportsAreStoredAndFetchedOnce) {
    Begin();
    WebServer server;
    // All four centers lead to the local server, so it doesn't matter which one is used.
    for (const char* center : {"snd", "tw", "sg", "eu"})
        Deployment::Set("storage." + std::string(center), server.Address());
    // The answer to the upload names the address of a report that lies ready on the server,
    // already packed.
    server.files["/push.php"] =
        R"({"errcode":0,"errmsg":"","data":")" + server.Address() + R"(/kept/report.txt.gz"})";
    server.files["/kept/report.txt.gz"] = engine::Gzip("a battle");
    VobStorageService& storage = VobStorageService::shareInstance();
    std::string address, path;
    // A failure also fills address, so the wait below ends in either case.
    storage.UploadFile(
        VobSDKConstant::VobStorageTime::Three, "report.txt",
        [&](bool isAnswered, const auto* answer) { address = isAnswered ? answer->data : "none"; },
        "a battle", true);
    ASSERT_TRUE(driver.RunUntil([&] { return !address.empty(); }));
    for (int times = 0; times < 2; ++times) {
        path.clear();
        storage.DownloadFile(address,
                             [&](bool, const auto* answer) { path = answer ? answer->data : "none"; });
        ASSERT_TRUE(driver.RunUntil([&] { return !path.empty(); }));
        EXPECT_EQ(engine::Files::Read(path), "a battle");
    }
    // Two downloads led to one request, so the second was served from the file kept by the first.
    // Both times the file held the unpacked text.
    EXPECT_EQ(server.TakeRequests(), (std::vector<std::string>{"/push.php", "/kept/report.txt.gz"}));

    storage.DownloadFile(server.Address() + "/missing.txt",
                         [&](bool, const auto* answer) { path = answer ? "there" : "none"; });
    // For a missing file the callback still comes, but with a null answer.
    EXPECT_TRUE(driver.RunUntil([&] { return path == "none"; }));
}

TEST(GzipTest, ReadsWhatItHasWrittenAndNothingElse) {
    const std::string text(100'000, 'x'), packed = engine::Gzip(text);
    // A text of 100,000 equal letters packs very well, so even this small archive unpacks to far
    // more than the limit of 5000 used below.
    EXPECT_LT(packed.size(), 1000u);
    EXPECT_EQ(engine::Gunzip(packed), text);
    // Half an archive gives no result at all, not the part that could be read.
    EXPECT_FALSE(engine::Gunzip(packed.substr(0, packed.size() / 2)));
    EXPECT_FALSE(engine::Gunzip("no archive"));
    EXPECT_FALSE(engine::Gunzip(packed, 5000)) << "larger than allowed";
}

}  // namespace
