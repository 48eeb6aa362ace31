/*
 * Boots the whole game for a test and steers it through `driver`, while `servers` answers it. The
 * constructor registers the classes once; Install does what each start needs and runs again in
 * Relaunch. SetUp then taps its way from the scene "Starter" to the town. Go, Tap and Change let
 * game time pass until their effect can be seen.
 */
#include "tests/support/GameFixture.h"

#include "app/GameClasses.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Scenes.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/SdkInfo.h"
#include "localserver/LocalServer.h"
#include "sdk/standin/SdkStandIn.h"
#include "tests/support/DownloadCache.h"

using namespace game;

GameFixture::GameFixture() {
    AddGameClasses();
    Install();
}

void GameFixture::Install() {
    standin::SdkStandIn::Use({driver.DataFolder() / "sdk", [this](const standin::SdkStandIn::Sale& sale) {
                                  // The store gives its ids as text; stoll and stoi throw if one
                                  // isn't a number.
                                  servers.Sold(std::stoll(sale.vobId), std::stoi(sale.pcId), sale.order);
                              }});
    InstallGame();
    // Comes after InstallGame, so that this empty hook is the one that stays.
    GameHooks::Get().RunStartPopups = [](bool) {};  // they would lie over what is tested
}

// Runs before `driver` and `servers` are destroyed, so no hook or sale callback can reach them
// afterwards.
GameFixture::~GameFixture() {
    GameHooks::Get() = {};
    PlayerDataHooks::Get() = {};
    SdkInfo::Provide(nullptr);
    AccountLogin::Provide(nullptr);
    standin::SdkStandIn::Remove();
}

void GameFixture::SetUp() {
    GameHooks::Get().ExecuteTutorial = {};  // a player who has learned it all
    DownloadCache::GiveTo(driver.GameData());
    engine::Scenes::Load("Starter");
    // The opening film is skipped, and the download agreed to.
    for (int tries = 0; tries < 200 && !IsAt(TransitionManager::BUILDING_SCENE); ++tries) {
        // A tap on a button that isn't there does nothing, so both can be tried blindly.
        for (const char* button : {"_btnSkip", "_okButton"})
            if (driver.Tap(button)) break;
        driver.Run(0.25);
    }
    ASSERT_TRUE(IsAt(TransitionManager::BUILDING_SCENE))
        << "the player never arrived, sees " << testing::PrintToString(driver.Texts()) << " and reads "
        << testing::PrintToString(driver.Log());
    // Reached only after an arrival, since a failed ASSERT_TRUE leaves SetUp.
    DownloadCache::TakeFrom(driver.GameData());
}

void GameFixture::Relaunch() {
    // Copied before the restart and set again after it, so the new run finds the same servers.
    const std::string login = Deployment::Get("servers.login"), content = Deployment::Get("servers.content");
    standin::SdkStandIn::Remove();  // it would still answer the game that has ended
    driver.Restart();
    Deployment::Set("servers.login", login);
    Deployment::Set("servers.content", content);
    Install();
}

void GameFixture::Restart() {
    Relaunch();
    // Named with its class, so an override in a derived test isn't run a second time.
    GameFixture::SetUp();
}

bool GameFixture::IsAt(std::string_view scene) {
    const auto* transition = TransitionManager::Instance();
    return transition && transition->CurrentSceneName() == scene && !transition->IsChangeScene();
}

void GameFixture::Go(std::string_view scene) {
    // A failed ASSERT_TRUE only leaves Go; the calling test runs on.
    ASSERT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsBusy(); }));
    TransitionManager::Instance()->ChangeScene(scene);
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt(scene); })) << scene;
}

bool GameFixture::Shown(std::string_view object) { return engine::Scenes::Find(object) != nullptr; }

void GameFixture::Tap(std::string_view control) {
    testing::AssertionResult result = testing::AssertionFailure();
    // The condition does the tapping, so the wait ends with the first tap that lands. If none
    // does, `result` keeps the last reason.
    driver.RunUntil([&] { return static_cast<bool>(result = driver.Tap(control)); });
    ASSERT_TRUE(result);
    driver.Run(1);
}

void GameFixture::Change(const std::function<void(Msg::PlayerData&)>& change) {
    // Needs a player who has logged in. The change is made on the server, and the 32 seconds leave
    // time for a sync.
    servers.Game()->Change(PlayerManager::Player()->VobId, change);
    driver.Run(32);
}
