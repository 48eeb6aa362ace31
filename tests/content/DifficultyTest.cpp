/*
 * Plays whole battles on autoplay to check that the strength shown for quests and arena opponents
 * matches how hard they are. A test turns a target strength into a Growth with For, and Train
 * writes that growth to the account on the server. StartQuest then brings the trained heroes to
 * the client, and Fight opens the battle and tells whether it was won. The heroes and isEquipped
 * fields feed both the estimate and the training, so a test sets them before it calls For.
 */
#include <algorithm>
#include <array>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "engine/base/Random.h"
#include "game/chara/CharaUtility.h"
#include "localserver/Bots.h"
#include "localserver/Inventory.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// Before a quest players read how strong its enemies are, and compare that with their party.
class DifficultyTest : public BattleTest {
protected:
    // One of each attribute.
    using Heroes = std::array<int32_t, 5>;
    // The position is the slot: Train writes heroes[i] to the player's hero i.
    static constexpr Heroes Common = {10001, 10002, 10023, 10004, 10005},
                            Rare = {10021, 10017, 10013, 10004, 10015};
    // The framework builds a new fixture for each test, so a test that changes these two fields
    // doesn't affect the next one.
    Heroes heroes = Common;
    bool isEquipped = false;  // with three crowns each, which grow with their heroes

    // Crowns follow from the growth of their hero: grade 2 and level 16 give 1 + 14 + 2 = 17, and
    // the level stays at 30 from there on.
    struct Growth {
        int32_t grade = 0, level = 1;
        int32_t CrownLevel() const { return std::min(30, 1 + 7 * grade + level / 8); }
    };
    // The factor for attack, defense and health together. Three crowns of level 1 give 1 + 3 *
    // 0.12 = 1.36, and three of level 30 give 1 + 3 * 0.555 = 2.665.
    float CrownsRate(Growth growth) const {
        constexpr float Base = 0.12f, PerLevel = Base / 8;
        return isEquipped ? 1 + 3 * (Base + PerLevel * static_cast<float>(growth.CrownLevel() - 1)) : 1;
    }
    // Adds up the power of the five heroes as if they had this growth already, without touching
    // the account. It has to agree with what Train sets up, or For would pick a party of another
    // strength than the one that fights.
    int32_t PowerAt(Growth growth) const {
        const float rate = CrownsRate(growth);
        int32_t sum = 0;
        for (const int32_t id : heroes) {
            const auto param = CharaUtility::CalcCharaParam(id, growth.grade, growth.level);
            const int32_t rarity = CharaLevelUpMstDataManager::Instance()->GetRarity(id);
            // CalcPower gets one running level, so what the table holds for this rarity and grade
            // is added to the level within the grade.
            const int32_t before =
                CharaLevelUpMstDataManager::Instance()->GetGradeLevel(rarity, growth.grade);
            sum += CharaUtility::CalcPower(before + growth.level, param.Atk * rate, param.Def * rate,
                                           param.Hp * rate);
        }
        return sum;
    }
    // The first growth that makes a party as strong.
    Growth For(int32_t power) const {
        // Walks through the growths in order: grade 0 has levels 1 to 20, grade 1 has 1 to 30, and
        // so on. After level 20 of grade 0 comes level 1 of grade 1. Reaching the power is the
        // only way out of the loop, so the power has to be within reach of these heroes.
        Growth growth;
        while (PowerAt(growth) < power)
            if (++growth.level > 20 + 10 * growth.grade) growth = {growth.grade + 1, 1};
        return growth;
    }
    // Replaces the player's equipment by 15 crowns with the ids 1 to 15. Clearing the list first
    // keeps these ids unique when a test trains the party several times.
    static void PutOnCrowns(Msg::PlayerData& player, int32_t level) {
        constexpr int32_t Crown = 5001;
        player.clear_equip_data_list();
        for (int32_t id = 1; id <= 15; ++id) {
            Msg::EquipData& crown = *player.add_equip_data_list();
            crown.set_id(id);
            crown.set_equip_mst_id(Crown);
            crown.set_level(level);
        }
        // Hero 2 wears the crowns 4, 5 and 6, so no crown is worn twice.
        const auto slot = [](int32_t hero) {
            return localserver::PackSlot({hero, 3 * hero - 2, 3 * hero - 1, 3 * hero});
        };
        Msg::Deck& party = *player.mutable_deck_list(0);
        party.set_slot1(slot(1));
        party.set_slot2(slot(2));
        party.set_slot3(slot(3));
        party.set_slot4(slot(4));
        party.set_slot5(slot(5));
    }
    // Changes the account on the server only. The client learns of it with the answer to
    // StartQuest, so that call has to follow.
    void Train(Growth growth) {
        online.server.Change(Online::Account, [&](Msg::PlayerData& player) {
            // A test starts many quests in a row, so stamina is filled up before each of them.
            player.mutable_stamina()->set_quest_stamina(100);
            for (int i = 0; i < 5; ++i) {
                Msg::CharaData& hero = *player.mutable_chara_data_list(i);
                hero.set_chara_mst_id(heroes[i]);
                hero.set_grade_up_count(growth.grade);
                hero.set_level(growth.level);
            }
            if (isEquipped) PutOnCrowns(player, growth.CrownLevel());
        });
    }
    // The area is part of the quest's number: 1215 / 100 is area 12.
    bool Wins(int32_t quest, Growth growth) {
        Train(growth);
        StartQuest(quest / 100, quest);
        return Fight();
    }
    using Team = std::array<const Msg::PvpCharaData*, 5>;
    // The pointers lead into the bot's own deck, so the bot has to outlive the team.
    static Team TeamOf(const localserver::Bot& bot) {
        const Msg::PvpDeckData& deck = bot.deck;
        return {&deck.chara1(), &deck.chara2(), &deck.chara3(), &deck.chara4(), &deck.chara5()};
    }
    // The counterpart of PowerAt for an opponent. It takes the values stored in the deck as they
    // are, with no rate for crowns.
    static int32_t PowerOf(const Team& team) {
        const CharaLevelUpMstDataManager& levels = *CharaLevelUpMstDataManager::Instance();
        int32_t sum = 0;
        for (const Msg::PvpCharaData* hero : team) {
            const int32_t before =
                levels.GetGradeLevel(levels.GetRarity(hero->master_id()), hero->grade_up_count());
            sum += CharaUtility::CalcPower(before + hero->level(), static_cast<float>(hero->atk()),
                                           static_cast<float>(hero->def()), static_cast<float>(hero->hp()));
        }
        return sum;
    }
    bool Beats(const Team& team, Growth growth) {
        Train(growth);
        StartQuest(1, 101);  // the answer brings the trained heroes to the client
        // The quest was started only for its answer. Its parameters are replaced by those of an
        // arena fight, which must happen after StartQuest and before Fight opens the battle.
        Parameter().Reset();
        Parameter().StageType = PuzzleStageType::Pvp;
        const CharaMstDataManager& charas = *CharaMstDataManager::Instance();
        for (size_t slot = 0; slot < team.size(); ++slot) {
            const Msg::PvpCharaData& hero = *team[slot];
            Parameter().CharaData[slot] = {
                .IsValid = true,
                .CharaId = hero.master_id(),
                .MaxHp = static_cast<float>(hero.hp()),
                .Power = static_cast<float>(hero.atk()),
                .Defense = static_cast<float>(hero.def()),
                .Critical = hero.cri_rate(),
                .Dodge = hero.dgr_rate(),
                .SkillId = charas.GetCharaActiveSkillId(hero.master_id(), hero.skill_level()),
                .Grade = hero.grade_up_count(),
                .Level = hero.level()};
        }
        return Fight();
    }
    bool Fight() {
        engine::Random::Seed(7);  // each fight is the same, whichever came before it
        Open();
        EXPECT_TRUE(UntilInput());
        battle->SetAutoplay(true);
        EXPECT_TRUE(UntilEnd());
        // The result is copied before the screen is torn down below.
        const bool isWon = screen->ends.at(0).isWin;
        Wait(1);
        root->Destroy();
        Wait(0.1);
        root = nullptr;
        ZibuCache::Free();
        return isWon;
    }
};

// The upper bound allows a tenth more than the quest's strength, and the last quest of an area
// must also be lost with six tenths of it.
TEST_F(DifficultyTest, APartyThatIsALittleStrongerThanTheEnemiesWins) {
    for (int32_t area = 1; area <= 12; ++area)
        for (const int32_t number : {4, 5, 9, 10, 14, 15}) {
            const int32_t quest = 100 * area + number;
            const int32_t power = QuestMstDataManager::Instance()->GetNormalQuestMst(area, quest)->Power;
            // Whole numbers round down: a strength of 1005 asks for 1105.
            const Growth growth = For(power * 11 / 10);
            EXPECT_TRUE(Wins(quest, growth))
                << "Quest " << quest << " is too hard for its strength, " << power << ": heroes of grade "
                << growth.grade << " and level " << growth.level << " lose it.";
            // For never returns less than level 1 of grade 0, so a party can't be made weaker than
            // that for the first area.
            if (number == 15 && area > 1) {
                EXPECT_FALSE(Wins(quest, For(power * 6 / 10))) << "Quest " << quest << " is too easy.";
            }
        }
}

// Areas 16 to 30 are those of the Hard mode.
TEST_F(DifficultyTest, RareHeroesWithGoodEquipmentBeatTheLastAreas) {
    // PowerAt counts the crowns too, so For reaches the same power with less growth than it would
    // without them.
    heroes = Rare;
    isEquipped = true;
    for (int32_t area = 13; area <= 30; ++area)
        for (const int32_t number : {5, 15}) {
            const int32_t quest = 100 * area + number;
            const int32_t power = QuestMstDataManager::Instance()->GetNormalQuestMst(area, quest)->Power;
            EXPECT_TRUE(Wins(quest, For(power * 15 / 10))) << "Quest " << quest << " is too hard.";
            EXPECT_FALSE(Wins(quest, For(power * 6 / 10))) << "Quest " << quest << " is too easy.";
        }
}

// Opponents are those with as many trophies as the player, and power is shown on both sides.
TEST_F(DifficultyTest, TheArenaHasSomebodyForEveryStrength) {
    const auto& bots = localserver::Bots();
    // These places in the list of bots are fought with the common heroes without crowns, as the
    // fixture begins.
    for (const size_t rung : {8u, 15u, 21u}) {
        const Team team = TeamOf(bots[rung]);
        const int32_t power = PowerOf(team);
        EXPECT_TRUE(Beats(team, For(power * 15 / 10))) << bots[rung].social.name() << " is too strong.";
        EXPECT_FALSE(Beats(team, For(power * 7 / 10))) << bots[rung].social.name() << " is too weak.";
    }
    // The last bot has to be stronger than the last quest of area 12.
    const Team best = TeamOf(bots.back());
    const int32_t power = PowerOf(best);
    EXPECT_GT(power, QuestMstDataManager::Instance()->GetNormalQuestMst(12, 1215)->Power)
        << "nobody is left for those who have come far";
    // For is called again after the change, so the growth is worked out for the rare heroes with
    // their crowns.
    heroes = Rare;
    isEquipped = true;
    EXPECT_TRUE(Beats(best, For(power * 15 / 10))) << "The best of the world can't be beaten.";
}

}  // namespace
