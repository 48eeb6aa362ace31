/*
 * Sets up a player with its managers and hooks, feeds it hand-made player data and records the
 * events this raises. Sync and FullSync both go through Take, which fills a message, passes it to
 * the player and returns the events in the order they came. The hooks are shared by the whole
 * process, so the destructor puts them back to empty for the next test.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "data/masterdata/MstDataManager.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/objects/Object.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "tests/support/Driver.h"

// A player's data without a server: the test hands in what the server would send. Every text reads as its id
// with two numbers.
class PlayerDataTest : public testing::Test {
protected:
    static constexpr int64_t Now = 1'600'000'000'000;  // 2020-09-13 12:26:40
    static constexpr int64_t Second = 1000, Hour = 3600 * Second, Day = 24 * Hour;
    using Events = std::vector<game::GameEventType>;

    PlayerDataTest() {
        driver.SetUtc(Now);
        game::DateTimeUtil::Init();
        engine::Object::Make("Parameters").Add<game::ParameterManager>();
        engine::Object::Make("MasterData").Add<game::MstDataManager>().LoadMstData();
        game::GameHooks::Get().GetLocalizeText = [](int32_t, std::string_view id, bool& isExist) {
            isExist = true;
            return std::string(id) + " {0} {1}";
        };
        player.VobId = 7;
        player.Init();
        listener = game::GameEvent::OnEvent([this](game::GameEventType type, int64_t,
                                                   const game::GameEventObject&) { events.push_back(type); });
    }
    ~PlayerDataTest() override {
        // The listener holds a pointer to this fixture and must be gone before the fixture is.
        game::GameEvent::Remove(listener);
        game::GameHooks::Get() = {};
        // Tests install lambdas here that refer to their own locals, so these may not outlive the
        // test.
        game::PlayerDataHooks::Get() = {};
    }

    // What an answer changes. Gives the events that this raised.
    Events Sync(const std::function<void(Msg::PlayerData&)>& fill) {
        return Take(fill, game::SyncType::ClientServerTrust | game::SyncType::ServerTrust, false);
    }
    // All the player's data, as they come after a login.
    Events FullSync(const std::function<void(Msg::PlayerData&)>& fill) {
        // Unlike Sync, this forces the update, so records without a dirty flag are taken too and
        // lists lose what the message lacks.
        return Take(fill, game::SyncType::All, true);
    }

    Driver driver;
    game::Player player;
    game::PlayerDataHooks& tables = game::PlayerDataHooks::Get();

private:
    Events Take(const std::function<void(Msg::PlayerData&)>& fill, game::SyncType type, bool isForced) {
        // Clearing first keeps events of earlier calls out of the result.
        events.clear();
        Msg::PlayerData data;
        fill(data);
        player.UpdateDirtyData(data, type, isForced);
        return events;
    }

    Events events;
    int listener;
};
