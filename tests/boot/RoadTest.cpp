/*
 * Takes a new player from the first scene to the town, against a login server and a content server
 * that really run, and then does it again with the files already there. The fixture starts the
 * servers, and StartGame points the game at them before it loads the first scene. The test follows
 * the scenes and texts on the screen, while Downloads tells from the content server's log which
 * files were fetched in between. So it shows both that nothing is fetched before the player agrees
 * and that nothing is fetched twice.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

#include "app/GameClasses.h"
#include "boot/AssetManager.h"
#include "boot/SonqSoundManager.h"
#include "engine/Files.h"
#include "engine/Scenes.h"
#include "framework/Deployment.h"
#include "framework/Neighbours.h"
#include "framework/SdkInfo.h"
#include "framework/TransitionManager.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"
#include "masterdata/MstDataManager.h"
#include "tests/support/Driver.h"

using namespace game;
using localserver::ContentServer;
using localserver::LocalServer;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr int64_t Account = 7001;

// Stands in for a player who has signed in already, so the game gets its account at once and no
// sign-in is shown.
struct SignedIn : SdkInfo {
    std::string GameId() const override { return "77"; }
    std::string AccountId() const override { return std::to_string(Account); }
    std::string AccessKey() const override { return "secret-access-key"; }
};

// The whole game as a player meets it, from the first scene to the town, with real servers and their real
// files.
class RoadTest : public testing::Test {
protected:
    RoadTest() {
        AddGameClasses();
        StartServers();
    }
    // Both settings are global and would otherwise reach into the next test.
    ~RoadTest() override {
        Neighbours::Get() = {};
        SdkInfo::Provide(nullptr);
    }

    void StartServers() {
        // A login server that exists is kept, and only the content server is made anew. Its
        // address is read back after the start and then used for both, so they share one.
        if (!server)
            server.emplace(
                LocalServer::Options{.address = address, .folder = driver.DataFolder() / "accounts"});
        address = server->Address();
        // The content server is a program of its own, expected in the same folder as the running
        // test. The link under /proc leads there, whatever the working directory is.
        content.emplace(address,
                        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content-server");
        ASSERT_TRUE(server->IsRunning() && content->IsRunning());
    }
    // Everything the game asks for while it boots has to be set before the scene is loaded. It is
    // called again after a restart.
    void StartGame() {
        Neighbours::Get() = {};
        SdkInfo::Provide(std::make_unique<SignedIn>());
        Deployment::Set("servers.login", address);
        Deployment::Set("servers.content", "http://" + address + ":" + std::to_string(ContentServer::Port));
        engine::Scenes::Load("Starter");
    }
    bool Reaches(std::string_view scene) {
        return driver.RunUntil([&] {
            // There may be no manager yet in the first steps. A scene counts as reached only when
            // the change to it is over, so that a tap doesn't fall into the transition.
            const auto* transition = TransitionManager::Instance();
            return transition && transition->CurrentSceneName() == scene && !transition->IsBusy();
        });
    }
    bool Sees(std::string_view text) {
        return driver.RunUntil([&] { return driver.Shows(text); });
    }
    // The files that have been downloaded since the last call.
    std::vector<std::string> Downloads() {
        std::vector<std::string> files;
        // The index moves past each request it looks at, so the next call starts behind it. Only
        // GET requests count, and texts and JSON files are passed over, since these may be asked
        // for even when no content is loaded.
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
    Driver driver;
};

TEST_F(RoadTest, ANewPlayerSeesTheFilmAgreesToTheDownloadAndIsGreeted) {
    StartGame();
    ASSERT_TRUE(Reaches("Boot"));
    ASSERT_TRUE(Reaches("Title"));
    ASSERT_TRUE(Sees("Long ago"));
    driver.KeepPicture("Film");
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    ASSERT_TRUE(Sees("new content will be downloaded"));
    driver.KeepPicture("Question");
    // The question is on the screen but not answered, so no content may have been fetched yet.
    EXPECT_THAT(Downloads(), IsEmpty());

    ASSERT_TRUE(driver.Tap("_okButton"));
    // Seen on the way, this shows that progress is displayed while the files come in.
    ASSERT_TRUE(Sees("50%"));
    driver.KeepPicture("Title");
    ASSERT_TRUE(Reaches("BuildingScene"));
    driver.KeepPicture("Town");
    EXPECT_TRUE(driver.Shows("Welcome, Player 7001!"));
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(MstDataManager::IsLoaded());
    EXPECT_TRUE(AssetManager::Instance()->LoadCharacterIcon(10001));
    std::vector<std::string> banks;
    // The voice bank is loaded by its number, then one of its sounds must have a length. Its file
    // must be among the downloads since the question.
    SonqSoundManager::Instance()->LoadBank(10026, banks);
    EXPECT_GT(engine::Sound::Length(engine::SoundIdOf("Play_10026_APP")), 0);
    EXPECT_THAT(Downloads(), Contains(HasSubstr("Sound/Windows/Vo_10026.bnk")));

    // The next time all of it is there.
    driver.Restart();
    StartGame();
    // The new start goes straight to the town here: no film and no question have to be tapped
    // away.
    ASSERT_TRUE(Reaches("BuildingScene"));
    // The call before has moved past the first run's requests, so this list holds only those of
    // the second.
    EXPECT_THAT(Downloads(), IsEmpty());
    EXPECT_TRUE(AssetManager::Instance()->LoadCharacterIcon(10001));
}

}  // namespace
