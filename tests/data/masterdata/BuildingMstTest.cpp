/*
 * Tests the times, amounts and prices that the building manager derives from its tables and the
 * signed-in player. Improvements() writes the percentages and sets up the manager, and Research()
 * signs in a player whose research level decides how many of them count. Boosts and the VIP state
 * come with the same sign-in and change production and prices. Times in the tables are in seconds,
 * while times left are in milliseconds measured from Now.
 */
#include "data/masterdata/BuildingMstDataManager.h"

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

constexpr int64_t Minute = 60'000;

class BuildingMstTest : public MstTest {
protected:
    BuildingMstTest() {
        Table("building_camp_setting", "n_id,n_time,n_skip_cost\n1,3600,4\n2,7,4\n3,0,4\n");
        Table("building_factory_setting", "n_id,n_time,n_skip_cost\n1,600,4\n");
        Table("building_academy_setting",
              "n_id,n_category,n_rank,n_connexion,n_time,n_skip_cost\n1,4,2,9,3600,100\n");
        Table("building_upgrade",
              "n_id,n_type,n_level,n_time,n_skip_cost\n1,2,2,3600,100\n2,2,2,1,1\n3,2,3,2592000,100\n");
        Table("building_spec",
              "n_id,n_type,n_level,n_storage_material1,n_storage_total1,n_production_per_hour_total1\n"
              "1,2,1,1,5000,100\n2,4,1,1,1000,0\n");
        Table("building_max_setting", "n_id,n_forge\n3,1\n");
        Table("building_walker", "n_id,s_next_id,n_is_spawn\n1,\"12,x,,14\",2\n2,,1\n");
        Table("vip_pass", "n_id,n_skip_time\n1,30\n");
        ShopMstDataManager::Instance()->ShopVipMstList.Read();
        // Comes after the other tables are written, because it also sets up the manager that reads
        // them.
        Improvements("1,4,5\n2,1,10\n3,4,7\n");
        Research(0);
    }
    // Rows of id, kind and per cent.
    void Improvements(const std::string& rows) {
        Table("building_base_setting", "n_id,n_category,n_percentage\n" + rows);
        SetUp<BuildingMstDataManager>();
    }
    // Replaces the whole player, so what isn't passed falls back to its default. A boost that ends
    // at Now + 1 is still running; one that ends at Now is over.
    static void Research(int32_t level, int32_t boost = 0, int64_t boostEnd = Now + 1, int32_t vip = 0) {
        SignIn([&](Msg::PlayerData& data) {
            data.mutable_academy()->set_building_research_level(level);
            data.mutable_vip_data()->set_vip_type(vip);
            data.mutable_vip_data()->set_vip_end_time(Now + 1);
            auto* buff = data.add_buff_list();
            buff->set_type(Msg::BoostItemType_RiceProduction);
            buff->set_value(boost);
            buff->set_end_time(boostEnd);
        });
    }
    struct Building : BuildingDataShadow {
        Building(int32_t type, int32_t level = 1, int32_t task = 0, int32_t value = 0) {
            Set(Type, type);
            Set(Level, level);
            Set(TaskId, task);
            Set(TaskValue, value);
        }
        // Sets the end of both the upgrade and the task, so one building serves for either price.
        // The pointer is to the building itself and lasts as long as it does.
        const BuildingDataShadow* EndingIn(int64_t left) {
            Set(UpgradeEndTime, Now + left);
            Set(TaskEndTime, Now + left);
            return this;
        }
    };
    const BuildingMstDataManager& town = *BuildingMstDataManager::Instance();
};

// The id of a row is the research level that unlocks it, and rows of one kind add up to that
// level: at 3, kind 4 has 5 + 7 = 12. A level without a row gives 0. In the second table the kinds
// 0 and 11 are dropped, and the totals run separately for kind 4 (5, 10, 20) and kind 1 (10).
TEST_F(BuildingMstTest, ImprovementsAddUpByTheirKind) {
    for (const auto& [level, percent] : std::map<int32_t, int32_t>{{0, 0}, {1, 5}, {2, 5}, {3, 12}, {4, 0}})
        EXPECT_EQ(town.GetBuildingBuffValue(4, level), percent) << level;
    Improvements("1,4,5\n2,0,50\n3,4,5\n4,11,50\n5,1,10\n6,4,10\n");
    std::vector<int32_t> totals;
    for (const BaseSettingMst& row : town.BaseSettingList) totals.push_back(row.TotalPercentage);
    EXPECT_EQ(totals, (std::vector<int32_t>{5, 10, 10, 20}));
}

TEST_F(BuildingMstTest, RowsAreFoundByTypeAndLevel) {
    EXPECT_EQ(town.GetBuildingLimit(Msg::Forge, 3), 1);
    EXPECT_EQ(town.GetBuildingLimit(Msg::Forge, 2), 0);
    EXPECT_EQ(town.GetBuildingLimit(Msg::SkyPort, 3), 0);
    EXPECT_EQ(town.GetUpgradeMst(2, 2)->Time, 3600) << "the first row of its kind";
    // Parts of the list that aren't numbers are skipped, and an n_is_spawn of 2 doesn't count as
    // true.
    EXPECT_EQ(town.WalkerMstList.Find(1)->NextIdList, (std::vector<int32_t>{12, 14}));
    EXPECT_FALSE(town.WalkerMstList.Find(1)->IsSpawn);
    EXPECT_EQ(town.GetAcademyRank(4, 9), 2);
    EXPECT_EQ(town.GetAcademyConnexion(4, 2), 9);
    // Setting up again without data must empty the lists instead of keeping the old rows.
    MstDataManager::Data().Reset();
    SetUp<BuildingMstDataManager>();
    EXPECT_TRUE(town.WalkerMstList.empty());
}

// Kind 6 shortens the making of goods: 3600 less 15% is 3060, and 7 less 33% is 4.69, cut to 4.
// Upgrades and academy research don't change with it. A building that has no such table, as the
// mine, gives 0.
TEST_F(BuildingMstTest, ResearchShortensTheWork) {
    Improvements("1,6,15\n2,6,18\n");
    Research(1);
    EXPECT_EQ(town.GetBuildingMakingRequiredTime(Msg::Camp, 1), 3060);
    Research(2);
    EXPECT_EQ(town.GetBuildingMakingRequiredTime(Msg::Camp, 2), 4);
    EXPECT_EQ(town.GetBuildingMakingRequiredTime(Msg::Mine, 2), 0);
    EXPECT_EQ(town.GetUpgradeBuildingRequiredTime(2, 3), 2'592'000) << "a month";
    EXPECT_EQ(town.GetAcademyResearchRequiredTime(4, 2), 3600);
}

TEST_F(BuildingMstTest, PiecesGetReadyOneByOne) {
    // The results are the total, those still in work and those ready. A piece begun counts as in
    // work: 2500 left at 1000 each makes 3. That number is capped at the total, and a piece time
    // of 0 or less keeps all in work until no time is left.
    const struct {
        int64_t left, piece;
        int32_t total;
        BuildingMakingResult result;
    } cases[] = {{2500, 1000, 5, {5, 3, 2}},  {2000, 1000, 5, {5, 2, 3}}, {0, 1000, 5, {5, 0, 5}},
                 {10000, 1000, 5, {5, 5, 0}}, {1, 1000, 0, {0, 0, 0}},    {2500, 0, 5, {5, 5, 0}},
                 {0, 0, 5, {5, 0, 5}},        {2500, -5, 5, {5, 5, 0}},   {2500, 1, 5, {5, 5, 0}}};
    for (const auto& test : cases)
        EXPECT_EQ(town.CalculateMakingResult(Now, Now + test.left, test.piece, test.total), test.result)
            << test.left << " " << test.piece;

    // A piece takes 600 seconds, so 15 minutes left means two of three pieces are still in work.
    Building factory(Msg::Factory, 1, 1, 3);
    EXPECT_EQ(town.CalculateBuildingMakingResult(factory.EndingIn(15 * Minute)),
              (BuildingMakingResult{3, 2, 1}));
    factory.Set(factory.TaskId, 99);
    EXPECT_EQ(town.CalculateBuildingMakingResult(factory.EndingIn(Minute)), (BuildingMakingResult{3, 3, 0}));
    EXPECT_EQ(town.CalculateBuildingMakingResult(factory.EndingIn(-Minute)), (BuildingMakingResult{3, 0, 3}))
        << "an unknown task can still be collected";
}

TEST_F(BuildingMstTest, ProducersGatherUntilTheyAreFull) {
    Improvements("1,2,10\n2,7,25\n");
    Building field(Msg::RiceField);
    const auto gathered = [&](int64_t since) {
        field.Set(field.LastCollectionTime, Now - since);
        return town.GetCollectionInfo(&field)->Amount;
    };
    // Research and boost multiply when goods are gathered: 100 * 1.1 * 1.2 = 132 an hour, so 66 in
    // half an hour. The rate shown adds them instead: 100 + 10 + 20 = 130.
    Research(1, 20);
    EXPECT_EQ(gathered(30 * Minute), 66);
    // The amount is capped at the storage of 5000 but not at 0, so a collection time in the future
    // gives a negative amount.
    EXPECT_EQ(gathered(100 * Hour), 5000);
    EXPECT_EQ(gathered(-Hour), -132);
    EXPECT_EQ(town.GetProductionPerHour(field), 130);
    Research(1, 20, Now);
    EXPECT_EQ(gathered(Hour), 110) << "the boost is over";
    EXPECT_EQ(town.GetProductionPerHour(field), 130) << "but shows until the server takes it away";
    // The 25% of kind 7 apply to the silo, from 1000 to 1250, but not to the field's own storage.
    Research(2);
    EXPECT_EQ(town.GetStorageNum(Msg::Silo, 1), 1250);
    EXPECT_EQ(town.GetStorageNum(Msg::RiceField, 1), 5000);
    const Building unknown(Msg::Arena, 9);
    EXPECT_FALSE(town.GetCollectionInfo(&unknown));
}

// The price is the part of the full cost that matches the time left, cut to a whole number, plus
// 1. Half of 3600 seconds at 100 gems makes 51. Three pieces in the factory take 1800 seconds and
// cost 12, so 1500 seconds left make 10 + 1. With nothing left an upgrade gives -1, but a task 0.
TEST_F(BuildingMstTest, FinishingAtOnceCostsItsPartOfTheTime) {
    Building field(Msg::RiceField), factory(Msg::Factory, 1, 1, 3), academy(Msg::Academy, 1, 4, 2);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(field.EndingIn(30 * Minute)), 51);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(field.EndingIn(0)), -1);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(nullptr), -1);
    EXPECT_EQ(town.GetSkipBuildingTaskRequiredGem(factory.EndingIn(25 * Minute)), 11);
    EXPECT_EQ(town.GetSkipBuildingTaskRequiredGem(factory.EndingIn(0)), 0);
    EXPECT_EQ(town.GetSkipBuildingTaskRequiredGem(academy.EndingIn(30 * Minute)), 51);
    // The pass makes the last 30 minutes free. It isn't a discount, so at 31 minutes the full
    // price is due again: 51.67 cut to 51, plus 1.
    Research(0, 0, 1, 1);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(field.EndingIn(30 * Minute)), 0);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(field.EndingIn(31 * Minute)), 52);
}

TEST_F(BuildingMstTest, WorkThatTakesNoTimeIsLoggedOnceAndCostsAGemToSkip) {
    EXPECT_TRUE(driver.HasLogged("building_camp_setting 3 leaves no time"));
    // Together 60% and 40% take away the whole time of an upgrade, which leaves nothing to take a
    // part of; the price is then 1.
    Improvements("1,4,60\n2,4,40\n");
    EXPECT_TRUE(driver.HasLogged("building_base_setting 2 leaves no time"));
    Research(2);
    Building field(Msg::RiceField);
    EXPECT_EQ(town.GetSkipBuildingUpgradeRequiredGem(field.EndingIn(Hour)), 1);
}

}  // namespace
