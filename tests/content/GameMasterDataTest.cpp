#include <gtest/gtest.h>

#include "engine/Object.h"
#include "engine/Sprite.h"
#include "framework/ParameterManager.h"
#include "masterdata/CharaLevelUpMstDataManager.h"
#include "masterdata/CharaMstDataManager.h"
#include "masterdata/MstDataManager.h"
#include "masterdata/QuestMstDataManager.h"
#include "tests/support/Driver.h"

using namespace game;

// The game's own tables, made by the content tool, as the client reads them.
namespace {

class GameMasterDataTest : public testing::Test {
protected:
    GameMasterDataTest() {
        const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        std::filesystem::create_directories(ParameterManager::MasterDataPath());
        std::filesystem::copy(program / "content-server/Production/MasterData",
                              ParameterManager::MasterDataPath(), std::filesystem::copy_options::recursive);
        engine::Object::Make("Parameters").Add<ParameterManager>();
        driver.ForgetLog();
        engine::Object::Make("MasterData").Add<MstDataManager>().LoadMstData();
    }
    Driver driver;
};

TEST_F(GameMasterDataTest, EveryManagerIsSetUp) {
    EXPECT_TRUE(MstDataManager::IsLoaded());
    EXPECT_TRUE(driver.Log().empty()) << driver.Log()[0];
}

// Whoever has reached his highest level can ascend, and comes out of it no weaker.
TEST_F(GameMasterDataTest, CharactersGrowUpToTheirLastGrade) {
    const auto& charas = *CharaMstDataManager::Instance();
    const auto& levels = *CharaLevelUpMstDataManager::Instance();
    EXPECT_EQ(charas.CharaMstList.size(), 30u);
    for (const CharaMstData& chara : charas.CharaMstList) {
        for (int grade = 0; grade < charas.GetGradeUpCountMax(chara.Id); ++grade) {
            const int top = charas.CalcLevelMax(chara.Id, grade);
            EXPECT_TRUE(levels.GetGradeUpData(chara.Id, grade, top)) << chara.Id << " at grade " << grade;
            EXPECT_GE(chara.GetHp(1, grade + 1), chara.GetHp(top, grade))
                << chara.Id << " at grade " << grade;
            EXPECT_GE(chara.GetAtk(1, grade + 1), chara.GetAtk(top, grade))
                << chara.Id << " at grade " << grade;
        }
        if (!chara.IsTrainer()) {
            EXPECT_EQ(chara.GetActiveSkillLevelMax(), 9) << chara.Id;
        }
    }
}

TEST_F(GameMasterDataTest, EveryQuestHasEnemiesAndSomethingToFind) {
    const auto& quests = *QuestMstDataManager::Instance();
    for (int area = quests.FirstAreaId; area <= quests.LastAreaId; ++area) {
        const NormalAreaMst* mst = quests.GetNormalAreaMst(area);
        ASSERT_TRUE(mst) << area;
        for (int id = area * 100 + 1; id <= area * 100 + 15; ++id) {
            const auto enemies = quests.GetAllMostersInQuest(area, id);
            EXPECT_GE(enemies.size(), 8u) << id;
            EXPECT_EQ(
                std::any_of(enemies.begin(), enemies.end(), [](const auto* enemy) { return enemy->IsBoss; }),
                id % 5 == 0)
                << id;
            EXPECT_FALSE(quests.GetQuestDropMaterialList(id).empty()) << id;
        }
    }
}

}  // namespace
