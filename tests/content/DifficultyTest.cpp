#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "engine/Random.h"
#include "game/chara/CharaUtility.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// Before a quest players read how strong its enemies are, and compare that with their party.
class DifficultyTest : public BattleTest {
protected:
    // One of each attribute, of three and four stars.
    static constexpr int32_t Heroes[] = {10001, 10002, 10023, 10004, 10005};

    struct Growth {
        int32_t grade = 0, level = 1;
    };
    static int32_t PowerAt(Growth growth) {
        int32_t sum = 0;
        for (const int32_t id : Heroes) {
            const auto param = CharaUtility::CalcCharaParam(id, growth.grade, growth.level);
            const int32_t rarity = CharaLevelUpMstDataManager::Instance()->GetRarity(id);
            const int32_t before =
                CharaLevelUpMstDataManager::Instance()->GetGradeLevel(rarity, growth.grade);
            sum += CharaUtility::CalcPower(before + growth.level, param.Atk, param.Def, param.Hp);
        }
        return sum;
    }
    // The first growth that makes a party as strong.
    static Growth For(int32_t power) {
        Growth growth;
        while (PowerAt(growth) < power)
            if (++growth.level > 20 + 10 * growth.grade) growth = {growth.grade + 1, 1};
        return growth;
    }
    bool Wins(int32_t quest, Growth growth) {
        online.server.Change(Online::Account, [&](Msg::PlayerData& player) {
            player.mutable_stamina()->set_quest_stamina(100);
            for (int i = 0; i < 5; ++i) {
                Msg::CharaData& hero = *player.mutable_chara_data_list(i);
                hero.set_chara_mst_id(Heroes[i]);
                hero.set_grade_up_count(growth.grade);
                hero.set_level(growth.level);
            }
        });
        StartQuest(quest / 100, quest);
        Open();
        EXPECT_TRUE(UntilInput());
        engine::Random::Seed(7);
        battle->SetAutoplay(true);
        EXPECT_TRUE(UntilEnd());
        const bool isWon = screen->ends.at(0).isWin;
        Wait(1);
        root->Destroy();
        Wait(0.1);
        root = nullptr;
        ZibuCache::Free();
        return isWon;
    }
};

TEST_F(DifficultyTest, WhoeverIsALittleStrongerThanTheEnemiesBeatsThem) {
    for (int32_t area = 1; area <= 12; ++area)  // those beyond need rarer heroes
        for (const int32_t number : {4, 5, 9, 10, 14, 15}) {
            const int32_t quest = 100 * area + number;
            const int32_t power = QuestMstDataManager::Instance()->GetNormalQuestMst(area, quest)->Power;
            const Growth growth = For(power * 11 / 10);
            EXPECT_TRUE(Wins(quest, growth))
                << "Quest " << quest << " is too hard for its strength, " << power << ": heroes of grade "
                << growth.grade << " and level " << growth.level << " lose it.";
            if (number == 15 && area > 1) {
                EXPECT_FALSE(Wins(quest, For(power * 6 / 10))) << "Quest " << quest << " is too easy.";
            }
        }
}

}  // namespace
