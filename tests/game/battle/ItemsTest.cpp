/*
 * Checks that battle items take effect through the same heal, damage and buff tables as skills,
 * and that their number is limited. The fixture writes four items into tables, and Pack signs in a
 * player whose deck holds them and adds the controller that the tests use. UseItem takes a place
 * in the deck and the slot of a target, and refuses with an empty result. A table has to be
 * written before the Read or SetUp that loads it.
 */
#include <gmock/gmock.h>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "game/battle/ZibuItemController.h"
#include "localserver/Inventory.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class ItemsTest : public CombatTest {
protected:
    ItemsTest() {
        for (const char* none : {"character_skill_main", "enemy_skill_main", "skill_board", "skill_buff"})
            Table(none, "n_id\n");
        Table("skill_damage_heal",
              "n_id,n_target_type,n_hp_or_mana,n_damage_or_heal,n_damage_value,n_damage_reference,n_damage_"
              "percentage\n"
              "901,0,1,1,300,1,10000\n902,0,1,0,500,,\n");
        Table("buff_library",
              "n_id,n_skill_id,n_buff_type,n_turn,n_buff_percentage\n1,1,38,3,5000\n2,2,0,3,10000\n");
        SetUp<ZibuSkillManager>();
        Table("item_setting", "n_id,n_max_num\n1,3\n2,3\n3,3\n4,3\n");
        Table("item_library",
              "n_id,n_target_type1,n_buff_1,n_buff_2,n_item_function,s_VFX_end,n_enemy_ap,n_shuffle\n"
              "1,1,,,901,Heal,,\n2,4,,,902,,,\n3,0,1,2,,,,\n4,6,,,,,2,1\n");
        items.BattleItemMstList.Read();
        items.BattleItemEffectMstList.Read();
    }
    // The deck holds these items, 0 for none, and the player has `owned` of each.
    ZibuItemController& Pack(const std::array<int32_t, 4>& ids, int32_t owned) {
        SignIn([&](Msg::PlayerData& data) {
            data.mutable_base_data()->set_level(1);
            auto& deck = *data.add_deck_list();
            deck.set_id(2);
            deck.set_items(localserver::PackSlot(ids));
            for (int32_t id = 1; id <= 4; ++id) {
                auto& item = *data.add_item_data_list();
                // The inventory counts its items from Msg::BattleItem on, while the deck and the
                // tables use the plain ids 1 to 4.
                item.set_id(Msg::BattleItem + id);
                item.set_num(owned);
            }
        });
        ParameterManager::Instance()->EnterPuzzleParameter.DeckId = 2;
        // Deck and stock have to be in place first, as the controller has already read them when
        // Pack returns.
        return combat->GetObject().Add<ZibuItemController>();
    }
    ItemMstDataManager& items = *ItemMstDataManager::Instance();
};

TEST_F(ItemsTest, ItemsAreUsedUp) {
    Hero(0);
    Hero(3).CurrHp = 100;
    ZibuItemController& some = Pack({1, 0, 2, 0}, 7);
    EXPECT_THAT(host->sounds, ElementsAre("Heal", ""));
    EXPECT_EQ(some.GetMasterId(1), -1);
    EXPECT_FALSE(some.UseItem(1, 0));
    EXPECT_TRUE(some.CurrentItems[2].IsTargetEnemy());
    // Seven are owned, but n_max_num allows three, so the fourth use fails. 100 HP and 3 × 300
    // make 1000.
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(some.GetMasterId(0), 1);
        EXPECT_TRUE(some.UseItem(0, 3));
    }
    EXPECT_FALSE(some.UseItem(0, 3));
    EXPECT_EQ(combat->Players[3].CurrHp, 1000) << "300 each, and nothing of the hero's own strength";

    EXPECT_EQ(Pack({1, 0, 0, 0}, 1).CurrentItems[0].UsableCount, 1);
}

TEST_F(ItemsTest, EachItemHasItsEffect) {
    ZibuItemController& all = Pack({1, 2, 3, 4}, 3);
    Enemy(0);
    ZibuCombatUnit& enemy = Enemy(2);
    enemy.Defense = 9999;
    Attach(enemy, BuffType::Counter, 1);
    SkillResultRef result = all.UseItem(1, 2);
    EXPECT_EQ(enemy.CurrHp, 500) << "whatever its defence";
    // ItemId is the place in the deck, 1, and not the id 2 of the item that lies there.
    EXPECT_EQ(result->ItemId, 1);
    EXPECT_FALSE(result->CounterPlayer[0].IsValid) << "nobody stands there";
    Hero(0);
    result = all.UseItem(1, 2);
    EXPECT_FALSE(result->CounterPlayer[0].IsValid) << "it has fallen";

    result = all.UseItem(2, 0);
    EXPECT_EQ(result->PieceUpTurn, 3);
    EXPECT_EQ(result->PieceUpRate, 0.5f);
    EXPECT_THAT(result->PlayerAddBuff[0], ElementsAre(2));
    // Buff 1 strengthens the pieces and appears only in the result, so buff 2 alone is attached to
    // the hero.
    EXPECT_EQ(combat->Players[0].BuffAttached.size(), 1u);

    result = all.UseItem(3, 0);
    EXPECT_TRUE(result->IsShuffle);
    EXPECT_EQ(result->EnemyApChange, 2);
    // The living enemy has to wait longer, 3 + 2 = 5, while the fallen one keeps its 3.
    EXPECT_EQ(combat->Enemies[0].CurrAp, 5);
    EXPECT_EQ(enemy.CurrAp, 3);
}

}  // namespace
