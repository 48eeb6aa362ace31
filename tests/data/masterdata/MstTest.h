#pragma once

#include <string>
#include <string_view>

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/PlayerManager.h"
#include "tests/data/playerdata/PlayerDataTest.h"
#include "tools/content/Csv.h"
#include "tools/content/Tables.h"

// Master tables written in a test, and a player beside them.
class MstTest : public PlayerDataTest {
protected:
    // A table as in content/tables/: a header line, then a row a line. `values` are its single ones, each as
    // "name,value".
    static void Table(const std::string& name, std::string_view rows, const std::string& values = "") {
        auto table = content::ReadTable(content::Csv::Parse(rows, name + ".csv"));
        if (!values.empty())
            content::ReadValues(content::Csv::Parse("name,value\n" + values, name + ".values.csv"), *table);
        game::MasterData& data = game::MstDataManager::Data();
        if (data.GetTable(name)) {
            game::MasterData others;
            others.AddTable(std::move(table));
            data.Replace(std::move(others));
        } else {
            data.AddTable(std::move(table));
        }
    }
    // Gives the session's player these data and no others. Rows read them by themselves.
    static void SignIn(const std::function<void(Msg::PlayerData&)>& fill) {
        if (!game::PlayerManager::Instance()) engine::Object::Make("Session").Add<game::PlayerManager>();
        Msg::PlayerData data;
        fill(data);
        game::PlayerManager::Player()->UpdateDirtyData(data, game::SyncType::All, true);
    }
    template <class Manager>
    static Manager& SetUp() {
        EXPECT_TRUE(Manager::Instance()->SetupFromMstData());
        return *Manager::Instance();
    }
    // The rules of the game, each as "name,value", and the player's levels.
    static game::PlayerMstDataManager& SetUpRules(const std::string& rules,
                                                  std::string_view levels = "n_level\n1\n") {
        Table("user_level", levels);
        Table("system_const", "n_id\n", rules);
        for (const char* other : {"profile_avatar_id", "guild_avatar"}) Table(other, "n_id\n");
        return SetUp<game::PlayerMstDataManager>();
    }
};
