/*
 * Takes the game from its first scene to the town against a local game server and content server,
 * and breaks the way there at many points. The fixture owns both servers and the driver; tests
 * stop a server, stall it at a chosen file or kill a second game process, then check that the game
 * reports the loss or continues. What was downloaded is judged from the content server's list of
 * requests. Servers come back at the same address, so a running game can reach them again.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <map>
#include <optional>

#include "data/masterdata/MstDataManager.h"
#include "data/protocol/AccountLogin.h"
#include "engine/assets/Scenes.h"
#include "engine/system/System.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/SdkInfo.h"
#include "game/assets/AssetManager.h"
#include "game/sound/SonqSoundManager.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"
#include "sdk/VobServerConfig.h"
#include "tests/game/boot/Road.h"
#include "tests/support/Await.h"
#include "tests/support/Driver.h"

using namespace game;
using localserver::ContentServer;
using localserver::LocalServer;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr int64_t Account = 7001;

// Runs the whole game from the first scene to the town, with real servers and the game's real files.
class RoadTest : public testing::Test {
protected:
    // The work is in a function of its own because ASSERT_TRUE returns from the function it stands
    // in, which a constructor doesn't allow.
    RoadTest() { StartServers(); }
    ~RoadTest() override {
        GameHooks::Get() = {};
        SdkInfo::Provide(nullptr);
    }

    // Also brings back whatever a test has stopped. The game server is made only if there is none,
    // with the address and folder of the one before; on the first call the address is still empty
    // and is then taken from the server. The content server is always replaced, and emplace
    // destroys the old one first, which frees its port for the new one.
    void StartServers() {
        if (!server)
            server.emplace(
                LocalServer::Options{.address = address, .folder = driver.DataFolder() / "accounts"});
        address = server->Address();
        content.emplace(address,
                        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content-server");
        ASSERT_TRUE(server->IsRunning() && content->IsRunning());
    }
    void StartGame() const { StartGameAt(address); }
    // Waits until the scene is current and its transition is over. The manager can still be null
    // in the first frames.
    bool Reaches(std::string_view scene) {
        return driver.RunUntil([&] {
            const auto* transition = TransitionManager::Instance();
            return transition && transition->CurrentSceneName() == scene && !transition->IsBusy();
        });
    }
    bool Sees(std::string_view text) {
        return driver.RunUntil([&] { return driver.Shows(text); });
    }
    // Starts the game in a process of its own, which a test can kill.
    pid_t StartOtherGame() const {
        const std::string data = driver.GameData().string();
        const char* arguments[] = {"tests", "--play", address.c_str(), data.c_str(), nullptr};
        pid_t process = 0;
        posix_spawn(&process, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(arguments), environ);
        return process;
    }
    testing::AssertionResult Presses(std::string_view button) {
        driver.Run(0.4);  // a button takes no second tap right after the first
        return driver.Tap(button);
    }
    // The files that have been downloaded since the last call.
    std::vector<std::string> Downloads() {
        std::vector<std::string> files;
        const auto requests = content->Requests();
        for (; seen < requests.size(); ++seen)
            if (requests[seen].starts_with("GET") && !requests[seen].ends_with(".txt") &&
                !requests[seen].ends_with(".json"))
                files.push_back(requests[seen]);
        return files;
    }

    std::string address;
    std::optional<LocalServer> server;
    std::optional<ContentServer> content;
    size_t seen = 0;
    // Declared last and so destroyed first, while the servers are still running.
    Driver driver;
};

TEST_F(RoadTest, ANewPlayerSeesTheFilmAgreesToTheDownloadAndIsGreeted) {
    StartGame();
    ASSERT_TRUE(Reaches("Boot"));
    ASSERT_TRUE(Reaches("Title"));
    ASSERT_TRUE(Sees("Long ago"));
    driver.KeepPicture("Film");
    const auto hears = [](engine::SoundId music) {
        return SonqSoundManager::Instance()->IsPlaying(music, SoundType::BGM);
    };
    EXPECT_TRUE(hears(SoundEventType::Play_Bgm_Opening));
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    ASSERT_TRUE(Sees("new content will be downloaded"));
    EXPECT_FALSE(hears(SoundEventType::Play_Bgm_Opening));
    EXPECT_TRUE(hears(SoundEventType::Play_Bgm_Login));
    driver.KeepPicture("Question");
    // Nothing may be downloaded before the player agrees, so this has to be checked ahead of the
    // tap.
    EXPECT_THAT(Downloads(), IsEmpty());

    ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(Sees("%"));
    driver.KeepPicture("Title");
    ASSERT_TRUE(Reaches("BuildingScene"));
    driver.KeepPicture("Town");
    EXPECT_TRUE(driver.Shows("Player 7001"));
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(MstDataManager::IsLoaded());
    EXPECT_TRUE(AssetManager::Instance()->LoadCharacterIcon(10001));
    std::vector<std::string> banks;
    SonqSoundManager::Instance()->LoadBank(10026, banks);
    EXPECT_GT(engine::Sound::Length(engine::SoundIdOf("Play_10026_APP")), 0);
    // This call also moves on past the files of the first start, so the check after the restart
    // sees only what the second one asks for.
    EXPECT_THAT(Downloads(), Contains(HasSubstr("Sound/Windows/Vo_10026.bnk")));

    // The next time all of it is there.
    driver.Restart();
    StartGame();
    ASSERT_TRUE(Reaches("BuildingScene"));
    EXPECT_THAT(Downloads(), IsEmpty());
    EXPECT_TRUE(AssetManager::Instance()->LoadCharacterIcon(10001));
}

// A file from the middle of each of the three downloads: assets, sounds, tables.
const std::vector<std::string> Places{"/build/item", "/Vo_10010.bnk", "/master_data.bytes"};

// Three processes are killed, each while it waits for one of the Places, and then this test's own
// game finishes the download. Each process must get beyond the place where the one before was
// stopped, so Places has to follow the order of the downloads.
TEST_F(RoadTest, AKilledGameContinuesItsDownload) {
    server->Change(Account, [](auto& player) { player.mutable_quest()->set_tutorial_id(0); });
    std::map<std::string, int> times;
    const auto count = [&] {
        for (const std::string& file : Downloads()) ++times[file];
    };
    for (const std::string& place : Places) {
        content->StallAt(place);
        const pid_t client = StartOtherGame();
        EXPECT_TRUE(Await([&] { return content->IsStalling(); }));
        kill(client, SIGKILL);
        // Waits until the process is really gone, so that two games never work on the same folder.
        waitpid(client, nullptr, 0);
        count();
    }
    content->StallAt("");
    driver.Restart();
    StartGame();
    // The question is optional here, since little may be left to download.
    if (Sees("new content will be downloaded")) ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(Reaches("BuildingScene"));
    count();
    // Makes sure that the loop below has a real download to judge.
    EXPECT_GT(times.size(), 40u);
    for (const auto& [file, count] : times) {
        const bool wasStalled = std::any_of(Places.begin(), Places.end(),
                                            [&](const std::string& place) { return file.ends_with(place); });
        // A stalled file is asked for by the killed process and again by the next one, which makes
        // 2. A finished file must not be asked for again. This count is the number from the map
        // and hides the lambda of that name.
        EXPECT_EQ(count, wasStalled ? 2 : 1) << file;
    }
    EXPECT_TRUE(AssetManager::Instance()->LoadCharacterIcon(10001));
    EXPECT_TRUE(MstDataManager::IsLoaded());
}

TEST_F(RoadTest, EveryLostConnectionIsShownAndCanBeRetried) {
    const std::string retry = "Try again", agree = "new content will be downloaded";
    const auto stopGameServer = [&] { server.reset(); };

    stopGameServer();
    StartGame();
    ASSERT_TRUE(Sees("The server took too long to answer"));
    EXPECT_TRUE(driver.Shows(retry));
    driver.KeepPicture("NoServer");
    StartServers();
    ASSERT_TRUE(Presses("_okButton"));

    ASSERT_TRUE(Sees("Long ago"));
    content.reset();
    ASSERT_TRUE(Presses("_btnSkip"));
    ASSERT_TRUE(Sees("Connection error"));
    EXPECT_TRUE(driver.Shows(retry));
    driver.KeepPicture("NoContent");
    StartServers();
    // Set before the retry, or the download could pass the place before the server knows of it.
    content->StallAt(Places.front());
    ASSERT_TRUE(Presses("_okButton"));
    ASSERT_TRUE(Sees(agree));
    ASSERT_TRUE(Presses("_okButton"));

    for (size_t i = 0; i < Places.size(); ++i) {
        // A stalled download keeps its worker busy, so steps that wait for workers would not come
        // back. Waiting is turned on again once the server is gone and the download can fail.
        driver.waitsForWorkers = false;
        while (!content->IsStalling()) driver.Step();
        content.reset();
        driver.waitsForWorkers = true;
        ASSERT_TRUE(Sees("Connection error")) << Places[i];
        EXPECT_TRUE(driver.Shows(retry));
        StartServers();
        // After the stall in the assets comes the one in the sounds, then the one in the tables.
        // The last round names no further place.
        content->StallAt(i + 1 < Places.size() ? Places[i + 1] : "");
        ASSERT_TRUE(Presses("_okButton"));
    }

    stopGameServer();
    ASSERT_TRUE(Sees(retry));
    driver.KeepPicture("LostServer");
    StartServers();
    // A connection lost this late is answered with another button than the earlier errors.
    ASSERT_TRUE(Presses("_yesButton"));
    ASSERT_TRUE(Reaches("BuildingScene"));
    EXPECT_TRUE(driver.Shows("Player 7001"));
}

TEST_F(RoadTest, AFilmThatCantStartIsSkipped) {
    // The broken texts keep the film from starting, so the question has to come without a tap on
    // the skip button.
    driver.AddResource("Asset/Video/opening_text.json", "{");
    StartGame();
    EXPECT_TRUE(Sees("new content will be downloaded"));
}

TEST_F(RoadTest, AVersionUnderReviewPlaysOnServersOfItsOwnAndItsPlayersReadTheNotice) {
    struct Reviewed : SdkInfo {
        std::string GameId() const override { return "77"; }
        std::string AccountId() const override { return std::to_string(Account); }
        const VobServerConfig* AppConfig() const override { return &config; }
        VobServerConfig config;
    };
    struct Services : AccountLogin {
        std::string Notice() const override { return "Happy new year!"; }
    };
    server->Change(Account, [](auto& player) { player.mutable_quest()->set_tutorial_id(0); });
    StartGame();
    // StartGame has just set the working addresses, so they can be overwritten only after it, and
    // before the first step. With nobody at these, the game can get to the title only through the
    // addresses in the config, whose version is that of the running program.
    Deployment::Set("servers.login", "127.0.0.1");  // where nobody is
    Deployment::Set("servers.content", "http://127.0.0.1:1");
    auto info = std::make_unique<Reviewed>();
    info->config.reviewCheck = {engine::System::AppVersion(), address, "",
                                content->Address() + "/Production"};
    SdkInfo::Provide(std::move(info));
    AccountLogin::Provide(std::make_unique<Services>());

    ASSERT_TRUE(Reaches("Title"));
    EXPECT_TRUE(driver.Shows("Happy new year!"));
    EXPECT_TRUE(Sees("new content will be downloaded"));
    driver.KeepPicture("Notice");
    // The fixture's destructor resets the hooks and SdkInfo but not this.
    AccountLogin::Provide(nullptr);
}

}  // namespace
