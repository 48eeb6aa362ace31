/*
 * Base for the reward tests: starts the game with real tables and asset bundles and a new player,
 * and offers short ways to make a reward, change the language and open or close a dialog. SetUp
 * works in a fixed order, from files on disk through the started game and its tables to the
 * player. Derived fixtures call it first and add their own parts.
 */
#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PackObj.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "game/reward/RewardClasses.h"
#include "localserver/Accounts.h"
#include "tests/framework/GlobalScene.h"

// The game with its own tables and pictures, and a new player.
class RewardTest : public GlobalScene {
protected:
    void SetUp() override {
        // Found from the place of the running program, not from the working directory, so the
        // tests can be started anywhere. The link under /proc exists on Linux.
        const auto content =
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content-server/Production";
        std::filesystem::create_directories(game::ParameterManager::MasterDataPath());
        // Without options this copies the files directly in MasterData and throws if one of them
        // is already there. It must come before LoadMstData.
        std::filesystem::copy(content / "MasterData", game::ParameterManager::MasterDataPath());
        StartGame();
        for (const auto& file : std::filesystem::directory_iterator(content / "AssetBundles/Android/build"))
            bundles_.push_back(engine::AssetBundle::Open(file.path(), file.path().filename()));
        game::MstDataManager::Instance()->LoadMstData();
        game::InstallRewards();
        player().UpdateDirtyData(game::localserver::NewPlayer(7, 0), game::SyncType::All, true);
    }
    // The hooks are global, so they are emptied for the next test.
    ~RewardTest() override { game::PlayerDataHooks::Get() = {}; }

    static game::Player& player() { return *game::PlayerManager::Player(); }
    // Valid indexes for Speak are 0 to 3.
    static constexpr int Languages = 4;
    static void Speak(int language) {
        game::ParameterManager::Instance()->GameOptions.LanguageIndex = language;
    }
    static Msg::PackObjData Reward(Msg::PackObjType type, int32_t id, int32_t num) {
        return game::PackObj{type, id, num};
    }

    // Opens a dialog, lets `fill` set it up, and waits until its animation has ended.
    template <class Dialog>
    void Open(game::DialogType type, const std::function<void(Dialog&)>& fill) {
        // The cast is to a reference, so a dialog type that makes another class throws
        // std::bad_cast.
        const auto* dialog = dialogs()->CreateDialog(
            type, [&](game::DialogBehaviour& made) { fill(dynamic_cast<Dialog&>(made)); });
        ASSERT_TRUE(dialog);
        driver.Run(0.4);
    }
    void Close() {
        dialogs()->CloseAllDialog();
        // One step lets the closing take effect before the next dialog opens.
        driver.Step();
    }

private:
    // Keeps the bundles open for as long as the fixture lives.
    std::vector<std::shared_ptr<engine::AssetBundle>> bundles_;
};
