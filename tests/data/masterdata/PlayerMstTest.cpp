/*
 * Checks the player's and the items' master tables: experience sums, constants, news dates, and
 * the gem prices for filling stores and buying room. The fixtures write small tables and set the
 * managers up from them. ItemMstTest builds on PlayerMstTest, because the item prices also use the
 * player's rules, which it sets up before the item manager. The managers are singletons, so a
 * reference taken early in a test shows the new values after a later setup.
 */
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

class PlayerMstTest : public MstTest {
protected:
    // Leaves out system_const, which the player's manager also needs. SetUpWith writes it, so it
    // has to run before a test reads levels or avatars.
    PlayerMstTest() {
        Table("user_level", "n_level,n_necessary_exp,n_gem\n1,10,0\n2,20,5\n3,30,6\n");
        Table("profile_avatar_id", "n_id\n10001\n10002\n", "n_pin_max,12\n");
        Table("guild_avatar", "n_id,n_type,s_icon_name\n1,1,a\n2,2,b\n3,1,c\n");
    }
    PlayerMstDataManager& SetUpWith(const std::string& rules) {
        // Replaces the constants of an earlier call as a whole; nothing is merged at the level of
        // the table.
        Table("system_const", "n_id\n", rules);
        return SetUp<PlayerMstDataManager>();
    }
};

TEST_F(PlayerMstTest, LevelsAddUpAndEndWithTheLastRow) {
    const PlayerMstDataManager& levels = SetUpWith("n_ap,1\n");
    EXPECT_EQ(levels.GetPlayerLevelMax(), 3);
    // The sum of the rows below the level: 10 + 20 + 30 for level 4, which is one past the last
    // row, and just 10 for level 2.
    EXPECT_EQ(levels.CalcSumExp(4), 60);
    EXPECT_EQ(levels.CalcSumExp(2), 10);
    EXPECT_EQ(levels.CalcSumExp(-1), 0);
    EXPECT_EQ(levels.GetLevelMst(2).Gem, 5);
    // A level beyond the table gets the last row.
    EXPECT_EQ(levels.GetLevelMst(99).Gem, 6);
    EXPECT_EQ(levels.AvatarMstList, (std::vector<int32_t>{10001, 10002}));
    EXPECT_EQ(levels.GetGuildAvatarList(1).back()->IconName, "c");
    EXPECT_EQ(levels.MaxPin, 12);
    // The tables name no border limit, so this is the default.
    EXPECT_EQ(levels.MaxBorder, 1);

    Table("user_level", "n_level,n_gem\n");
    SetUp<PlayerMstDataManager>();
    EXPECT_EQ(levels.GetPlayerLevelMax(), 0);
    // With no rows at all the lookup still returns a row, one of zeros, so callers needn't check.
    EXPECT_EQ(levels.GetLevelMst(1).Gem, 0);
}

TEST_F(PlayerMstTest, AConstantHasOneValueBeforeATableAndAnotherWithoutIt) {
    // A reference to the live constants, so every setup below shows through it.
    const PlayerSystemConst& rules = GameRules();
    EXPECT_EQ(rules.FeverCount, 60);
    EXPECT_EQ(rules.PvpWarningMinute, 1);
    SetUpWith("n_pvp_ap,7\nn_pvp_warning_minute,2\nn_faq,2\nn_guild_release_flag,2\nn_league_6,900\n");
    EXPECT_EQ(rules.FeverCount, 80);
    EXPECT_EQ(rules.FeverTimeScale, 0.5f);
    // The table's number times 60: 2 gives 120. Without the column it counts as 1 and gives 60,
    // while before any table the value is a plain 1.
    EXPECT_EQ(rules.PvpWarningMinute, 120);
    EXPECT_EQ(rules.PvpLeaguePoint[6], 900);
    // Both flags were given 2, yet one is true and the other false, so they aren't read by the
    // same rule.
    EXPECT_TRUE(rules.IsReleaseGuild);
    EXPECT_FALSE(rules.IsOpenFAQ);
    // This table is optional: the setup above went through without it.
    Table("player_initialization", "n_id\n", "n_default_border,4\n");
    SetUpWith("n_fever_num,50\n");
    // The new table doesn't name it. Some constants then keep their value, while others, such as
    // PvpWarningMinute, go back to a default.
    EXPECT_EQ(rules.PvpAp, 7) << "kept";
    EXPECT_EQ(rules.FeverCount, 50);
    EXPECT_EQ(rules.PvpWarningMinute, 60);
    EXPECT_EQ(rules.DefaultBorderId, 4);
}

TEST_F(PlayerMstTest, NewsPeriodsLieInThisYear) {
    driver.SetUtc(1'614'500'000'000);  // February 2021
    // Dates count in pairs. An odd last one is dropped, and a bad half takes its partner along, so
    // 3,1 goes with 13,1 and 3,2 with x. A day past the month's end is moved to its last day, as
    // 2,29 becomes 02-28 in 2021. Spaces don't matter.
    const struct {
        const char *text, *periods;
    } cases[] = {
        {"3,1;3,15;12,24", "03-01 03-15 "},
        {"2,29;4,31;12,24;12,31", "02-28 04-30 12-24 12-31 "},
        {"13,1;3,1;x;3,2;0,1;1,0; 5,6 ;7, 8", "05-06 07-08 "},
        {";;;", ""},
    };
    for (const auto& test : cases) {
        std::string periods;
        for (const DateTime& date :
             SetUpWith("s_news_date,\"" + std::string(test.text) + "\"\n").SystemConst.NewsDate)
            periods += date.Format("MM-dd ");
        EXPECT_EQ(periods, test.periods) << test.text;
    }
    EXPECT_EQ(SetUpWith("s_news_date,\"3,1;3,15\"\n").SystemConst.NewsDate.size(), 2u);
    // An empty value leaves the two dates of the line above, whereas ";;;" in the cases clears
    // them.
    EXPECT_EQ(SetUpWith("s_news_date,\n").SystemConst.NewsDate.size(), 2u) << "kept";
}

TEST_F(PlayerMstTest, WithoutATableNothingChanges) {
    SetUpWith("n_pvp_ap,7\n");
    MstDataManager::Data().Reset();
    // Just one of the needed tables is back, and with a single level. The maximum must stay 3, so
    // a failed setup may not take over the part that it found.
    Table("user_level", "n_level\n1\n");
    PlayerMstDataManager& tables = *PlayerMstDataManager::Instance();
    EXPECT_FALSE(tables.SetupFromMstData());
    EXPECT_EQ(tables.GetPlayerLevelMax(), 3);
    EXPECT_TRUE(driver.HasLogged("Fail to load mst table:"));
}

class ItemMstTest : public PlayerMstTest {
protected:
    ItemMstTest() {
        Table("general", "n_id,n_rarity\n1,4\n");
        Table("item_library", "n_id,n_target_type1,n_shuffle\n1,0,1\n2,-1,2\n");
        Table("item_setting", "n_id,n_library_id,n_max_num\n1,1,5\n2,2,5\n3,9,5\n");
        Table("material", "n_id,n_material_type\n5,1\n6,2\n7,1\n");
        Table("building_resource_curve", "n_id,n_type,n_curve\n1,4,10\n2,4,20\n3,5,0\n4,1,7\n");
        SetUpWith(
            "n_required_gem_for_chara_extension_initial,50\nn_increase_cost_each_5_chara_buy,10\n"
            "n_max_extra_chara_num,55\nn_max_extra_deck_num,4\n");
        SetUp<ItemMstDataManager>();
    }
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
};

TEST_F(ItemMstTest, BattleItemsNeedAnEffect) {
    // Item 1 uses a library row with target 0 and is released, item 2 one with -1 and isn't. Item
    // 3 names library row 9, which doesn't exist, and so gets no entry.
    EXPECT_TRUE(items.GetBattleItemMstById(1)->IsRelease);
    EXPECT_FALSE(items.GetBattleItemMstById(2)->IsRelease);
    EXPECT_EQ(items.GetBattleItemMstById(3), nullptr);
    EXPECT_TRUE(items.GetBattleItemEffectMstById(1)->IsShuffle);
    EXPECT_FALSE(items.GetBattleItemEffectMstById(2)->IsShuffle);
    EXPECT_EQ(items.GetMatelialListByType(1).back()->Id, 7);
    EXPECT_TRUE(items.GetMatelialListByType(3).empty());
}

TEST_F(ItemMstTest, StoresAreFilledByTheirLevel) {
    SetUp<ItemMstDataManager>();  // the curves don't grow
    // The price is what is missing divided by the curve of the silo's level. With -1 of 100 in
    // store, 101 are missing; at 10 a gem that costs 10, or 5 for half. A single missing unit
    // still costs 1, an overfull store costs nothing, and level 9 uses the last curve, 20.
    const struct {
        int32_t rice, level, half, full;
    } cases[] = {{100, 0, 0, 0},   {99, 1, 1, 1},    {-1, 1, 5, 10},
                 {-101, 2, 5, 10}, {-101, 9, 5, 10}, {110, 1, 0, 0}};
    for (const auto& test : cases) {
        Sync([&](Msg::PlayerData& data) {
            auto* resource = data.mutable_resource();
            resource->set_dirty_flag(1);
            resource->set_rice_max(100);
            resource->set_rice(test.rice);
            resource->set_iron_max(100);
            auto* silo = data.add_building_list();
            silo->set_place_id(1);
            silo->set_type(Msg::Silo);
            silo->set_level(test.level);
        });
        EXPECT_EQ(items.GetRequiredGemeForPurchaseRice(player, true), test.half) << test.rice;
        EXPECT_EQ(items.GetRequiredGemeForPurchaseRice(player, false), test.full) << test.rice;
    }
    EXPECT_EQ(items.GetRequiredGemRateForPurchaseIron(player, false), 1) << "a rate of 0";
}

TEST_F(ItemMstTest, MoreRoomCostsMoreEachTime) {
    Sync([](Msg::PlayerData& data) {
        data.mutable_base_data()->set_dirty_flag(1);
        data.mutable_base_data()->set_extra_chara_num(40);
        data.mutable_base_data()->set_extra_deck_num(2);
    });
    EXPECT_EQ(items.GetRequiredGemForPurchaseCharaCapacity(player, 3), 190);
    EXPECT_EQ(items.GetRequiredGemForPurchaseExtraCharaCapaciy(player, 3), 190);
    // From 40, three steps of five places reach 55, the most allowed. A fourth would pass it, and
    // 0 stands for a purchase that can't be made.
    EXPECT_EQ(items.GetRequiredGemForPurchaseExtraCharaCapaciy(player, 4), 0);
    EXPECT_EQ(items.GetRequiredGemForPurchaseDeckCapaciy(player, 2), 450);
    EXPECT_EQ(items.GetRequiredGemForPurchaseExtraDeckCapaciy(player, 2), 450);
    // Two decks more reach the limit of 4, a third would pass it, and buying none also gives 0.
    EXPECT_EQ(items.GetRequiredGemForPurchaseExtraDeckCapaciy(player, 3), 0);
    EXPECT_EQ(items.GetRequiredGemForPurchaseExtraDeckCapaciy(player, 0), 0);
}

}  // namespace
