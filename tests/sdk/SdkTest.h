#pragma once

#include <nlohmann/json.hpp>

#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/AccountLogin.h"
#include "engine/system/Files.h"
#include "framework/shared/SdkInfo.h"
#include "game/reward/RewardClasses.h"
#include "sdk/AccountServices.h"
#include "sdk/VobSDK.h"
#include "sdk/account/VobSDKLogin.h"
#include "sdk/standin/SdkStandIn.h"
#include "tests/framework/GlobalScene.h"

// The game with the SDK's stand-in on its Android side.
class SdkTest : public GlobalScene {
protected:
    using Sale = game::standin::SdkStandIn::Sale;

    SdkTest() {
        UseStandIn();
        game::InstallAccountServices();
        game::InstallRewards();
    }
    ~SdkTest() override {
        game::SdkInfo::Provide(nullptr);
        game::AccountLogin::Provide(nullptr);
        game::PlayerDataHooks::Get() = {};
        game::standin::SdkStandIn::Remove();
    }

    // Can be called again within a test, which acts like a new start on the same folder.
    void UseStandIn() {
        game::standin::SdkStandIn::Use({Folder(), [this](const Sale& sale) { sales.push_back(sale); }});
    }
    std::filesystem::path Folder() const { return driver.DataFolder() / "sdk"; }

    // Sets what the stand-in answers from now on, such as {"login": "none"} (SdkStandIn::Outcomes).
    void Decide(const nlohmann::json& outcomes) {
        // The whole file is replaced: outcomes from an earlier call are gone unless they are
        // repeated.
        ASSERT_TRUE(engine::Files::Write(Folder() / "outcomes.json", outcomes.dump()));
    }

    void StartSdk() {
        StartGame();
        login()->Initialize();
        ASSERT_TRUE(driver.RunUntil([&] { return login()->IsInit(); }));
    }
    void SignIn() {
        StartSdk();
        login()->Login();
        ASSERT_TRUE(driver.RunUntil([&] { return login()->State == LoginState::Successful; }));
        driver.Step(10);  // the store's items
    }
    static game::VobSDKLogin* login() { return game::VobSDKLogin::Instance(); }
    using LoginState = game::VobSDKLogin::LoginState;

    std::vector<Sale> sales;
};
