/*
 * Tests how achievement tables and a player's records combine into the tier that is shown, its
 * state and its rewards. Achievements() writes the tables and sets up the shared manager, and
 * Reach() signs in a player with given progress; the manager is then asked for results. Both
 * replace what was there before, so a test can go through several tables and states in turn. The
 * order matters: a table must be set up before its results are read, and progress stays until the
 * next sign-in.
 */
#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

constexpr auto PlayerLevel = Msg::AchievementType_PlayerLevelUpTo;
constexpr auto HeroLevel = Msg::AchievementType_CharaLevelUpTo;
constexpr auto Area1 = Msg::AchievementType_GetTotalStarNumOnArea1;
constexpr auto Area2 = Msg::AchievementType_GetTotalStarNumOnArea2;

class AchievementMstTest : public MstTest {
protected:
    AchievementMstTest() {
        // Three tiers for the player's level, the last hidden once it is done; two for heroes, behind the
        // first.
        Achievements(
            "1,Player_level,1,0,3,1,5,0\n2,Player_level,2,0,-1,1,5,0\n3,Player_level,3,0,-1,1,5,1\n"
            "4,Nobody_knows,1,0,0,9,0,0\n5,Hero_level,2,1,3,2,4,0\n6,Hero_level,3,0,3,2,4,0\n");
    }
    // Returns whether the setup succeeded. The standard rewards are written too, so a test that
    // wants others must call Loot() afterwards and set up again.
    static bool Achievements(const std::string& rows) {
        Table("achievement_ex",
              "n_id,s_type,n_step,n_precondiction,n_show,n_category,n_rank,n_hide_after_completed\n" + rows);
        Loot("");
        return AchievementExMstDataManager::Instance()->SetupFromMstData();
    }
    // Writes rewards for the ids 1 to 19; a tier with a higher id has none. Only the first row
    // varies: the text given fills its columns from s_id_1 to n_quantity_2 and must end with a
    // comma.
    static void Loot(const std::string& first) {
        std::string rows = "n_id,n_rice,n_gem,s_id_1,n_quantity_1,s_id_2,n_quantity_2,s_id_6\n1,100,0," +
                           (first.empty() ? "n_chara_12,1,-1,1," : first) + "\n";
        for (int id = 2; id < 20; ++id) rows += std::to_string(id) + ",5,0,,0,,0,\n";
        Table("achievement_loot", rows);
    }
    // For each type: how many steps are fulfilled, and for how many the reward was taken.
    static void Reach(const std::map<int32_t, std::pair<int32_t, int32_t>>& steps) {
        SignIn([&](Msg::PlayerData& data) {
            data.mutable_base_data()->set_level(7);
            for (const auto& [type, step] : steps) {
                auto* record = data.add_achievement_list();
                record->set_type(static_cast<Msg::AchievementType>(type));
                record->set_current_step(step.first);
                record->set_reached_step(step.second);
            }
        });
    }
    // The tier and what holds for it: visible, takable, completed.
    std::string Result(Msg::AchievementType type) const {
        // The result is dereferenced even for a type without tiers, where it leads to an entry
        // with the ID 0.
        const auto result = achievements.GetAchievementResult(*PlayerManager::Player(), type);
        return std::to_string(result.TargetAchievementInfo->ID) + (result.IsVisible ? " visible" : "") +
               (result.IsTakable ? " takable" : "") + (result.IsCompleted ? " completed" : "");
    }
    const AchievementExMstDataManager& achievements = *AchievementExMstDataManager::Instance();
};

// The reward taken last decides the tier, and the steps fulfilled decide whether it is takable.
// With {2, 1} the first reward is taken, so tier 2 is next, and its step 2 is fulfilled. With {3,
// 3} nothing is left, and the last tier is hidden by n_hide_after_completed.
TEST_F(AchievementMstTest, ThePlayerClimbsTierByTier) {
    const struct {
        int32_t current, reached;
        const char* result;
    } cases[] = {
        {0, 0, "1 visible"}, {2, 1, "2 visible takable"}, {1, 1, "2 visible"}, {3, 3, "3 completed"}};
    Reach({});
    EXPECT_EQ(Result(PlayerLevel), "1 visible");
    for (const auto& test : cases) {
        Reach({{PlayerLevel, {test.current, test.reached}}});
        EXPECT_EQ(Result(PlayerLevel), test.result);
        // Only {2, 1} leaves a reward to take, so the comparison stands for a count of 1 or 0.
        EXPECT_EQ(achievements.GetTakableCount(), test.current == 2);
    }
    // The value is the player's level from the base data, not the 3 in the record.
    EXPECT_EQ(achievements.GetAchievementResult(*PlayerManager::Player(), PlayerLevel).CurrentValue, 7);
    EXPECT_EQ(Result(Msg::AchievementType_MineLevelUpTo), "0") << "a type without tiers";
    EXPECT_TRUE(driver.HasLogged("Unknown achievement type found, name=Nobody_knows"));
}

// Nine steps would be enough for tier 5, but it stays hidden until the reward of achievement 1 is
// taken; fulfilling that one, as {1, 0} does, isn't enough. Tier 6 has no precondition of its own
// and takes over that of tier 5.
TEST_F(AchievementMstTest, APreconditionHidesAllBehindIt) {
    Reach({{HeroLevel, {9, 0}}});
    EXPECT_EQ(Result(HeroLevel), "5");
    Reach({{HeroLevel, {9, 2}}, {PlayerLevel, {1, 0}}});
    EXPECT_EQ(Result(HeroLevel), "6") << "inherited from the tier before";
    Reach({{HeroLevel, {9, 2}}, {PlayerLevel, {1, 1}}});
    EXPECT_EQ(Result(HeroLevel), "6 visible takable");
}

TEST_F(AchievementMstTest, TheHomeScreenShowsOne) {
    EXPECT_FALSE(achievements.GetQuickAchivement()) << "before a login";
    Reach({{PlayerLevel, {1, 0}}});
    EXPECT_EQ(achievements.GetQuickAchivement()->TargetAchievementInfo->ID, 1);
    // Tier 2 has -1 in n_show and is passed over, so the choice falls on the hero's tier, whose
    // precondition is now met.
    Reach({{PlayerLevel, {1, 1}}});
    EXPECT_EQ(achievements.GetQuickAchivement()->TargetAchievementInfo->ID, 5)
        << "the next one is never shown";

    ASSERT_TRUE(Achievements("1,Player_level,1,0,0,1,5,0\n2,Hero_level,1,0,7,1,5,0\n"));
    Reach({{PlayerLevel, {1, 0}}, {HeroLevel, {1, 0}}});
    EXPECT_EQ(achievements.GetQuickAchivement()->TargetAchievementInfo->ID, 1) << "its reward waits";
    Reach({{PlayerLevel, {1, 1}}, {HeroLevel, {1, 0}}});
    EXPECT_EQ(achievements.GetQuickAchivement()->TargetAchievementInfo->ID, 2) << "the first is completed";
    Reach({{PlayerLevel, {1, 1}}, {HeroLevel, {1, 1}}});
    EXPECT_FALSE(achievements.GetQuickAchivement()) << "all are completed";

    // The last sign-in still holds, so Hero_level is completed in the tables below and can't be
    // recommended.
    ASSERT_TRUE(
        Achievements("1,Player_level,2,0,0,1,5,0\n2,Hero_level,1,0,0,1,6,0\n3,Gradeup_times,1,0,0,1,4,0\n"
                     "4,Collect_Rice,9,0,0,1,1,0\n"));
    EXPECT_EQ(achievements.GetRecommentedAchievement(1)->TargetAchievementInfo->ID, 4)
        << "held: the lowest type";
    ASSERT_TRUE(
        Achievements("1,Player_level,2,0,0,1,5,0\n2,Hero_level,1,0,0,1,6,0\n3,Gradeup_times,1,0,0,1,4,0\n"));
    EXPECT_EQ(achievements.GetRecommentedAchievement(1)->TargetAchievementInfo->ID, 3)
        << "lower in step and rank";
    EXPECT_FALSE(achievements.GetRecommentedAchievement(2));
    EXPECT_EQ(achievements.GetCategoryByIndex(0), 1);
    // An index behind the last category gives 0.
    EXPECT_EQ(achievements.GetCategoryByIndex(1), 0);
}

TEST_F(AchievementMstTest, RewardsAreReadUntilOneIsUnknown) {
    // Returns a copy of the list, so it stays valid when the manager is set up again.
    const auto rewards = [&](size_t tier) {
        return achievements.AchievememtInfoListSet()[0].second[tier]->RewardList;
    };
    // The gems with the amount 0 and the id -1 add nothing, which leaves the rice and the
    // character 12.
    EXPECT_EQ(rewards(0),
              (std::vector<PackObj>{{Msg::PackObjType_Rice, 0, 100}, {Msg::PackObjType_Character, 12, 1}}));
    EXPECT_EQ(rewards(1).size(), 1u);
    // A name needs the prefix n_, a known kind and a number. The mistake is in the first row, and
    // reading stops there, so the second tier gets no reward either.
    for (const char* unknown : {"n_x_5", "n_chara_", "chara_5", "n_5"}) {
        Loot(std::string(unknown) + ",1,,0,");
        EXPECT_FALSE(AchievementExMstDataManager::Instance()->SetupFromMstData());
        EXPECT_TRUE(driver.HasLogged(std::string("achievement_loot, type=") + unknown));
        EXPECT_TRUE(rewards(1).empty());
    }
    EXPECT_FALSE(Achievements("99,Player_level,1,0,0,1,1,0\n"));
    EXPECT_TRUE(driver.HasLogged("reward is not defined, id=99"));
}

// For stars the step is the place in the chain of preconditions, even across areas: 3 follows 2,
// which follows 1, so its step is 3 although n_step says 1. Other types keep their n_step, as the
// 7 shows.
TEST_F(AchievementMstTest, StarsOfAreasFollowOneAnother) {
    ASSERT_TRUE(
        Achievements("1,Complete_Area_star_1,1,0,0,1,1,0\n2,Complete_Area_star_1,9,1,0,1,1,0\n"
                     "3,Complete_Area_star_2,1,2,0,1,1,0\n4,Player_level,7,0,0,1,1,0\n"));
    EXPECT_EQ(achievements.GetStep(3), 3);
    EXPECT_EQ(achievements.RootAchievementId(3), 1);
    EXPECT_EQ(achievements.GetTierCount(Area2), 3);
    EXPECT_EQ(achievements.GetStep(4), 7);
    EXPECT_EQ(achievements.GetTierCount(PlayerLevel), 1);
}

// Walking back along the preconditions must stop at a tier that was already counted, or it would
// never end. From 1 the way leads to 2 and then to 2 again, which makes two steps; from 3 it leads
// to 4 and back to 3, also two.
TEST_F(AchievementMstTest, ACircleEndsWhereItBegan) {
    // The second tier would inherit itself; the third and fourth stand before each other.
    ASSERT_TRUE(
        Achievements("1,Complete_Area_star_1,1,2,0,1,1,0\n2,Complete_Area_star_1,2,0,0,1,1,0\n"
                     "3,Complete_Area_star_2,1,4,0,1,1,0\n4,Complete_Area_star_2,2,3,0,1,1,0\n"));
    EXPECT_EQ(achievements.GetStep(1), 2);
    EXPECT_EQ(achievements.GetTierCount(Area1), 2);
    EXPECT_EQ(achievements.GetStep(3), 2);
    EXPECT_EQ(achievements.GetTierCount(Area2), 2);
}

}  // namespace
