/*
 * Checks the start language, the saved options and the resetting of the ParameterManager, and how
 * a PuzzleParameter finds its waves. Managers are created by Make() under a Driver, and a second
 * manager shows what a new start would read back. The wave test needs no manager: it replaces the
 * global GameHooks with small functions in place of the game's tables.
 */
#include "framework/shared/ParameterManager.h"

#include <gtest/gtest.h>

#include "framework/shared/GameHooks.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::SystemLanguage;

namespace {

ParameterManager& Make() { return engine::Object::Make("Parameters").Add<ParameterManager>(); }

TEST(ParameterManagerTest, BeginsInTheDevicesLanguage) {
    const struct {
        const char* device;
        int32_t index;
        SystemLanguage language;
    } cases[] = {{"fr_FR.UTF-8", 0, SystemLanguage::English},
                 {"ja_JP.UTF-8", 1, SystemLanguage::Japanese},
                 {"zh_CN.UTF-8", 2, SystemLanguage::ChineseSimplified},
                 {"zh.UTF-8", 2, SystemLanguage::ChineseSimplified},
                 {"zh_TW.UTF-8", 3, SystemLanguage::ChineseTraditional}};
    for (const auto& test : cases) {
        // The language is taken when the manager is created, so the variable has to be set before.
        // French isn't offered and falls back to English; a bare "zh" counts as simplified
        // Chinese.
        setenv("LANG", test.device, 1);
        Driver driver;
        const ParameterManager& parameters = Make();
        EXPECT_EQ(parameters.GameOptions.LanguageIndex, test.index) << test.device;
        EXPECT_EQ(parameters.GetLanguage(), test.language);
    }
    // The environment belongs to the whole process and would otherwise reach the tests that
    // follow.
    setenv("LANG", "C", 1);
}

TEST(ParameterManagerTest, KeepsTheOptionsOnceTheyAreSaved) {
    Driver driver;
    ParameterManager& first = Make();
    first.GameOptions.MessageSpeed = 2;
    first.GameOptions.EnableSound = false;
    // Nothing has been saved so far, so this manager finds no options and logs it.
    Make();
    EXPECT_TRUE(driver.HasLogged("Not found global option setting save data."));
    first.SaveGameOptions();
    // Clears that message, so that the empty log below speaks for the last manager alone.
    driver.ForgetLog();
    const ParameterManager& second = Make();
    EXPECT_EQ(second.GameOptions.MessageSpeed, 2);
    EXPECT_FALSE(second.GameOptions.EnableSound);
    EXPECT_TRUE(driver.Log().empty());
}

TEST(ParameterManagerTest, ResettingLeavesThePendingStoryAlone) {
    Driver driver;
    ParameterManager& parameters = Make();
    parameters.StoryParameter.NextScene = "Quest";
    parameters.EnterPuzzleParameter.StageType = PuzzleStageType::Titan;
    parameters.EnterPuzzleParameter.CharaData[4].IsValid = true;
    parameters.EnterSocialSceneParameter.Category = SocialSceneParameter::TopCategory::Gigant;
    parameters.Parameters.DropRate[0] = 0.5f;
    parameters.Parameters.ZibuDashNum = 9;
    // Between them these two calls reset the puzzle and social parameters and bring ZibuDashNum
    // from 9 back to 3. The story and the drop rates have to survive both.
    parameters.ResetEnterSceneParams();
    parameters.LoadInGameParameters();
    EXPECT_EQ(parameters.StoryParameter.NextScene, "Quest");
    EXPECT_TRUE(parameters.EnterPuzzleParameter.IsNormal());
    EXPECT_FALSE(parameters.EnterPuzzleParameter.CharaData[4].IsValid);
    EXPECT_EQ(parameters.EnterSocialSceneParameter.Category, std::nullopt);
    EXPECT_EQ(parameters.Parameters.DropRate[0], 0.5f) << "the developers' weights stay";
    EXPECT_EQ(parameters.Parameters.ZibuDashNum, 3);
}

// The records are the tables' own; here only their addresses count.
TEST(PuzzleParameterTest, ReadsTheWavesOfTheDungeonOrElseOfTheQuest) {
    // The hooks are global, so they are kept here and put back at the end. Until then all of them
    // start out empty.
    const GameHooks before = GameHooks::Get();
    GameHooks& hooks = GameHooks::Get() = {};
    // Two bytes give two different addresses. They are compared and passed on but never read as
    // records.
    char rows[2];
    const auto* quest = reinterpret_cast<const NormalQuestMst*>(&rows[0]);
    const auto* dungeon = reinterpret_cast<const DungeonQuestMst*>(&rows[1]);
    PuzzleParameter parameter;
    parameter.Reset();
    EXPECT_EQ(parameter.MaxWave(), -1) << "without tables";

    hooks.FirstQuest = [] { return GameHooks::QuestId{3, 301}; };
    hooks.GetNormalQuestMst = [=](int32_t areaId, int32_t questId) {
        return areaId == 3 && questId == 301 ? quest : nullptr;
    };
    hooks.QuestWaves = [](const NormalQuestMst&) {
        return std::vector<GameHooks::Wave>{{0, {11, 12}}, {1, {13}}};
    };
    hooks.DungeonWaves = [](const DungeonQuestMst&) { return std::vector<GameHooks::Wave>{{5, {21}}}; };
    // Reset() takes the first quest, area 3 and quest 301, which has two waves.
    parameter.Reset();
    EXPECT_EQ(parameter.MaxWave(), 2);
    EXPECT_EQ(parameter.WaveType(1), 1);
    // Waves count from 0, so 2 is past the end and gives -1.
    EXPECT_EQ(parameter.WaveType(2), -1);
    EXPECT_EQ(parameter.MonsterIds(0), (std::vector<int32_t>{11, 12}));
    // A dungeon goes before the quest: Quest() turns null, and the single wave comes from
    // DungeonWaves.
    parameter.Dungeon = dungeon;
    EXPECT_EQ(parameter.Quest(), nullptr);
    EXPECT_EQ(parameter.MaxWave(), 1);
    EXPECT_EQ(parameter.MonsterIds(0), (std::vector<int32_t>{21}));
    // Drops the dungeon, which would otherwise still supply its wave. Quest 999 is unknown to the
    // hook, so the result is -1 again.
    parameter.Reset();
    parameter.QuestId = 999;
    EXPECT_EQ(parameter.MaxWave(), -1);
    GameHooks::Get() = before;
}

}  // namespace
