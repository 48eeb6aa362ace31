/*
 * Checks how rows of the tables and the player's data become the units of a battle: the player's
 * deck, waves of monsters, a monster that changes, opponents of other players and titans. The
 * fixture loads the characters and monsters that the tests share and resets the battle's
 * parameters, from which the loaders take deck, dungeon and titan. Each test adds its own tables,
 * calls a loader and compares the units. The loaders fill the units in place, so a reference taken
 * before a load shows the new values after it.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "game/tutorial/TutorialManager.h"
#include "localserver/Inventory.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class LoadersTest : public CombatTest {
protected:
    LoadersTest() {
        Table("character_table",
              "n_id,n_attribute,n_rarity,n_hp,n_atk,n_def,f_cri,f_dgr,f_hit,n_mana,n_lv1_active_skill_id,"
              "n_lv2_active_skill_id,n_passive_skill_1,s_name_id\n"
              "501,3,4,1000,200,100,1.25,1.5,1.125,20,71,72,81,Rose\n502,1,3,10,10,10,1,1,1,0,,,,\n");
        CharaMstDataManager::Instance()->CharaMstList.Read();
        Table("monster_table", "n_id,s_name_id,n_body_size,s_VFX_end\n60,Slime,2,Splash\n61,Dragon,3,\n");
        CharaMstDataManager::Instance()->MonsterCharaMstList.Read();
        battle.Reset();
    }
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
};

TEST_F(LoadersTest, TheDeckFightsWithItsEquipment) {
    Table("equipment_table", "n_id,f_atk,f_hp\n9,10,50\n8,20,0\n");
    EquipMstDataManager::Instance()->EquipMstList.Read();
    SignIn([&](Msg::PlayerData& data) {
        data.mutable_base_data()->set_level(1);
        for (const auto& [id, mst] : {std::pair(11, 501), {12, 502}, {13, 999}}) {
            auto& chara = *data.add_chara_data_list();
            chara.set_id(id);
            chara.set_chara_mst_id(mst);
            chara.set_level(1);
            chara.set_skill_level(2);
        }
        for (const int32_t id : {8, 9}) {
            auto& equip = *data.add_equip_data_list();
            // Gives the ids 28 and 29, which the packed slot below names after the character 11.
            equip.set_id(20 + id);
            equip.set_equip_mst_id(id);
            equip.set_level(1);
        }
        auto& deck = *data.add_deck_list();
        deck.set_id(3);
        deck.set_slot1(13);  // an unknown character
        deck.set_slot2(localserver::PackSlot({11, 28, 29}));
        deck.set_slot5(12);
    });
    EXPECT_FALSE(combat->LoadPlayer()) << "nobody is in deck 1";
    battle.DeckId = 3;
    ASSERT_TRUE(combat->LoadPlayer());
    // The unknown character leaves his place empty without failing the load. The deck's slot1 is
    // index 0 here.
    for (int32_t slot = 0; slot < 5; ++slot) EXPECT_EQ(combat->Players[slot].IsValid, slot == 1 || slot == 4);
    const ZibuCombatUnit& unit = combat->Players[1];
    EXPECT_EQ(unit.Name, "Rose");
    EXPECT_EQ(unit.Attribute, Wood);
    // Equipment adds percentages to the base: 200 × (1 + 0.20 + 0.10) = 260, and 1000 × 1.5 = 1500
    // HP.
    EXPECT_FLOAT_EQ(unit.Power, 260);
    EXPECT_FLOAT_EQ(unit.CurrHp, 1500);
    EXPECT_FLOAT_EQ(unit.Defense, 100);
    EXPECT_EQ(unit.Critical, 1.25f);
    // The gauge of 100 divided by n_mana: 100 / 20 = 5. An n_mana of 0 gives 0, as for the other
    // hero below.
    EXPECT_EQ(unit.Mana, 5);
    // The skill level 2 selects n_lv2_active_skill_id.
    EXPECT_EQ(unit.SkillId, 72);
    EXPECT_EQ(unit.Passive, 81);
    EXPECT_EQ(combat->Players[4].Mana, 0) << "his gauge never fills";

    // A dungeon can make some characters stronger.
    DungeonAreaMst area;
    area.Id = 6;
    // 2500 ten-thousandths come on top of the equipment: 260 × 1.25 = 325 and 1500 × 1.25 = 1875.
    // Character 502 isn't listed and gets nothing.
    area.specialCharacters = {{501, 0, 2500, {}}};
    DungeonMstDataManager::Instance()->DailyDungeonAreaMstList.Set({area});
    DungeonQuestMst dungeon;
    dungeon.AreaId = 6;
    dungeon.QuestType = Msg::QuestType_DailyDungeon;
    // Only the address is stored, so the dungeon has to outlive the load.
    battle.Dungeon = &dungeon;
    combat->LoadPlayer();
    EXPECT_FLOAT_EQ(unit.Power, 325);
    EXPECT_FLOAT_EQ(unit.CurrHp, 1875);
    EXPECT_FLOAT_EQ(unit.SpBuffRate, 0.25f);
    EXPECT_FALSE(combat->Players[4].IsSpBuff);
}

TEST_F(LoadersTest, MonstersComeInWaves) {
    Table("daily_dungeon_monster_setting",
          "n_id,n_monster_id,n_boss,n_attack_count,n_hp,n_attack,n_skill_id,n_mana,n_attribute,n_level\n"
          "1,60,,3,900,50,0,20,2,7\n2,61,1,1,5000,80,5,20,1,9\n3,99,,1,1,1,1,1,1,1\n");
    DungeonMstDataManager::Instance()->DailyDungeonMonsterList.Read();
    DungeonQuestMst dungeon;
    dungeon.QuestType = Msg::QuestType_DailyDungeon;
    // MonsterId holds row ids of the monsters' table, one for each enemy slot and 0 for an empty
    // one. The fifth wave stays without monsters.
    dungeon.WaveList.resize(5);
    dungeon.WaveList[0].MonsterId = {1, 0, 1};
    dungeon.WaveList[1].MonsterId = {0, 2};
    dungeon.WaveList[1].WaveType = 1;
    dungeon.WaveList[2].MonsterId = {1, 3};  // an unknown monster
    dungeon.WaveList[3].MonsterId = {1, 4};  // a row that doesn't exist

    const ZibuCombatUnit* first = &combat->Enemies[0];
    std::set<int32_t> counts;
    // The first countdown is drawn from 1 to n_attack_count, here 3. If the three are equally
    // likely, 50 loads miss one of them about five times in a billion runs.
    for (int i = 0; i < 50; ++i) {
        ASSERT_TRUE(combat->LoadEnemyDungeonQuest(dungeon, 0));
        counts.insert(first->CurrAp);
    }
    EXPECT_THAT(counts, ElementsAre(1, 2, 3));
    EXPECT_EQ(combat->EnemyStillAlive(), 2);
    EXPECT_EQ(first->Name, "Slime");
    EXPECT_EQ(first->CurrHp, 900);
    EXPECT_EQ(first->Mana, 0) << "it has no skill";
    EXPECT_EQ(first->AttackEffect->EndEffect, "Splash");

    combat->Turn = 8;
    TutorialManager::Instance()->IsFinished = false;
    TutorialPuzzleSetting step;
    // An unfinished tutorial sets the countdowns by slot, so the boss in slot 1 gets 5, although
    // the n_attack_count of its row is 1.
    step.EnemyAp = {4, 5};
    TutorialManager::Instance()->SetSetting(step);
    ASSERT_TRUE(combat->LoadEnemyDungeonQuest(dungeon, 1));
    EXPECT_EQ(combat->Turn, 1);
    EXPECT_EQ(combat->PveWaveType, 1);
    EXPECT_FALSE(first->IsValid) << "the same object, empty now";
    EXPECT_TRUE(combat->IsEnemyBoss(1));
    EXPECT_TRUE(combat->GetEnemyBoss(1));
    EXPECT_EQ(combat->Enemies[1].CurrAp, 5);
    EXPECT_EQ(combat->Enemies[1].Mana, 5);

    // One bad entry fails the whole wave, even beside a good monster: here an unknown monster, a
    // missing row, a wave without monsters, and indexes beyond both ends.
    for (int32_t wave : {2, 3, 4, 5, -1}) EXPECT_FALSE(combat->LoadEnemyDungeonQuest(dungeon, wave)) << wave;
}

TEST_F(LoadersTest, AMonsterCanTurnIntoAnother) {
    Table(
        "normal_area_monster_setting",
        "n_id,n_monster_id,n_boss,n_attack_count,n_hp,n_attack,n_skill_id,n_attribute,n_new_image,n_defense\n"
        "7,61,1,4,8000,300,0,5,61,40\n");
    QuestMstDataManager::Instance()->NormalQuestMonsterList.Read();
    ZibuCombatUnit& enemy = Enemy(2);
    Attach(enemy, BuffType::Attack);
    combat->ChangeEnemyMode(2, 8);
    EXPECT_EQ(enemy.Power, 1000) << "there is no such monster";
    // The new row brings name, maximum and countdown, but neither heals nor cleanses: 1000 HP are
    // left of now 8000, and the buff stays.
    combat->ChangeEnemyMode(2, 7);
    EXPECT_EQ(enemy.Name, "Dragon");
    EXPECT_EQ(enemy.CurrHp, 1000);
    EXPECT_EQ(enemy.MaxHp(), 8000);
    EXPECT_EQ(enemy.CurrAp, 4);
    EXPECT_EQ(enemy.Mana, 0);
    EXPECT_EQ(enemy.BuffAttached.size(), 1u);

    // The reset leads to the values of row 7, not to those from before the change, and it drops
    // the buffs.
    enemy.Power = enemy.Defense = 9999;
    enemy.ResetToDefault();
    EXPECT_EQ(enemy.Power, 300);
    EXPECT_EQ(enemy.Defense, 40);
    EXPECT_TRUE(enemy.BuffAttached.empty());
}

TEST_F(LoadersTest, OpponentsAndTitansFightByTheirOwnRules) {
    std::array<PvpChara, 5> opponents;
    EXPECT_FALSE(combat->LoadEnemyPvpData(opponents));
    opponents[3] = {.IsValid = true, .CharaId = 501, .MaxHp = 700, .Power = 70, .SkillId = 6, .Level = 12};
    ASSERT_TRUE(combat->LoadEnemyPvpData(opponents));
    const ZibuCombatUnit& opponent = combat->Enemies[3];
    EXPECT_EQ(opponent.CurrHp, 700);
    // The character's own f_hit of 1.125 doesn't count here.
    EXPECT_EQ(opponent.Hit, 1);
    EXPECT_EQ(opponent.MaxAp, 2);
    EXPECT_EQ(opponent.Level, 12);
    EXPECT_EQ(opponent.Mana, 5);

    EXPECT_FALSE(combat->LoadTitanData());
    Table("titan_quest", "n_id,n_hp,n_mana,n_attack_count,n_attack_target,n_hit\n20,100000,3,2,7,10000\n");
    QuestMstDataManager::Instance()->TitanDataList.Read();
    battle.TitanId = 20;
    // TitanDamage is taken off at the start, 100000 − 40000 = 60000, while the maximum stays
    // whole.
    battle.TitanDamage = 40000;
    ASSERT_TRUE(combat->LoadTitanData());
    const ZibuCombatUnit& titan = combat->Enemies[0];
    EXPECT_EQ(titan.CurrHp, 60000);
    EXPECT_EQ(titan.MaxHp(), 100000);
    // A titan's n_mana is taken as it is, where a monster's 20 became 100 / 20 = 5.
    EXPECT_EQ(titan.Mana, 3);
    EXPECT_EQ(titan.Hit, 1);
    // Loading the titan has also removed the opponent of the load before.
    EXPECT_FALSE(combat->Enemies[3].IsValid);
    EnemyAttacks attacks;
    for (int32_t slot : {0, 1, 2}) Hero(slot);
    // With the n_attack_target 7, the first attack strikes all three heroes.
    titan.AttackPattern->GetAttackTargetResult(combat->PrepareTargets(true), attacks);
    EXPECT_EQ(attacks.Targets[0].size(), 3u);
}

}  // namespace
