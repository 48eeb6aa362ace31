/*
 * Checks how the shop's tables become packs, avatars, borders and offers, and how these answer for
 * their name, price and ownership. The fixture writes the tables first and then sets up the one
 * shared manager, which the tests ask by id. Ownership and the price of a rice refill are asked
 * for after Own has signed a player in with chosen icon bits. Rows that refer to something absent
 * are there on purpose: they have to give an empty name, a zero or a null pointer.
 */
#include "data/masterdata/ShopMstDataManager.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

// Every text reads as its id with a number in brackets.
class ShopMstTest : public MstTest {
protected:
    ShopMstTest() {
        // The {0} is left in so that a result shows whether a number was put into the text: "x(3)"
        // was formatted, "x({0})" was not.
        GameHooks::Get().GetLocalizeText = [](int32_t, std::string_view id, bool& isExist) {
            isExist = true;
            return std::string(id) + "({0})";
        };
        for (const char* empty : {"gift_pack_list", "gems_shop_new", "battle_items_shop", "growth_fund",
                                  "condition_shop", "pin_emoji_shop"})
            Table(empty, "n_id\n");
        Table("resources_shop",
              "n_id,n_price,n_obj_type,n_obj_id,s_obj_name\n1,10,10,0,\n2,10,21,0,All\n3,5,7,8,\n");
        // Pack 7 has rows 1 and 3, with a row of pack 8 between them, so rows have to be gathered
        // by pack id and not by their neighbours. Groups 0 and 1 end up in the first list and
        // group 3 in the second.
        Table("gift_pack_item",
              "n_id,n_pack_id,n_pack_type,n_pack_group,n_item_type,n_item_id,f_drop_percentage\n"
              "1,7,2,1,32,3,12.5\n2,8,1,0,40,2,0\n3,7,1,3,41,1,0\n");
        Table("vip_pass", "n_id,n_type_1,n_id_1,n_num_1,n_type_2,n_id_2,n_num_2\n3,8,16,5,8,17,5\n");
        // Rows 1 and 2 agree in type and avatar id and differ in the character. Row 3 repeats the
        // avatar id under type 2.
        Avatars("1,10001,1,2\n2,20001,1,2\n3,10001,2,2\n4,10002,1,3\n");
        Table("pin", "n_id,n_default\n1,1\n");
        Table("border", "n_id,s_name,s_border\n5,Gold,gold\n");
        Table("avatar_shop", "n_id,n_type,n_avatar_id\n1,1,2\n2,2,2\n3,3,9\n");
        Table("border_shop", "n_id,n_border_id\n5,3\n");
        SetUp<ShopMstDataManager>();
    }
    static void Avatars(const std::string& rows) {
        Table("avatar", "n_id,n_chara_id,n_type,n_avatar_id\n" + rows);
    }
    static void Own(std::string_view avatars, std::string_view borders) {
        SignIn([&](Msg::PlayerData& data) {
            data.mutable_own_icons()->set_chara_avatar(std::string(avatars));
            data.mutable_own_icons()->set_border_ex(std::string(borders));
            data.mutable_resource()->set_rice_max(100);
        });
    }
    // The reference stays good when a test calls SetUp again, and then shows the newly read
    // tables.
    const ShopMstDataManager& shop = *ShopMstDataManager::Instance();
};

TEST_F(ShopMstTest, APacksItemsComeTogether) {
    const ShopGiftPackItemMst& pack = *shop.GetGiftPackItemMst(7);
    EXPECT_EQ(pack.PackType, ShopGiftPackItemMst::Type::PERCENTAGE);
    ASSERT_EQ(pack.Group1ItemList.size(), 1u);
    EXPECT_EQ(pack.Group1ItemList[0].DropPercentagae, 12.5f);
    EXPECT_EQ(pack.Group2ItemList.size(), 1u);
    EXPECT_EQ(shop.GetGiftPackItemMst(9), nullptr);
}

TEST_F(ShopMstTest, TheFirstRowOfAnAvatarSaysWhomItShows) {
    // Rows 1 and 2 both claim avatar 2; the earlier one, 10001, wins over 20001.
    EXPECT_EQ(shop.AvatarIdToAvatarMstIdList.at(2), 10001);
    // The type is the first argument and the avatar id the second, so this finds row 3 and the
    // next call, with type 3, finds none.
    EXPECT_EQ(shop.GetAvatarMstByAvatarId(2, 2)->Type, 2) << "the same figure among the monsters";
    EXPECT_EQ(shop.GetAvatarMstByAvatarId(3, 2), nullptr);
    EXPECT_EQ(shop.GetShopAvatarMst(1)->GetAvatarID().Icon, 10001);
    // Offer 3 names avatar 9 of type 3, which no row has.
    EXPECT_EQ(shop.GetShopAvatarMst(3)->GetAvatarID().Icon, 0);
    EXPECT_EQ(shop.GetShopAvatarMst(3)->GetItemName(), "");
    // The border is found by the offer's own id, 5, and not by its n_border_id, since the border
    // table has no row 3.
    EXPECT_EQ(shop.GetShopBorderMst(5)->GetItemName(), "Gold({0})");
    EXPECT_EQ(shop.GetShopBorderMst(5)->GetTypeId(), 5 + 2 * 65536);
    Avatars("1,10007,1,2\n");
    SetUp<ShopMstDataManager>();
    // Id holds n_chara_id and not the row's n_id, which is 1.
    EXPECT_EQ(shop.GetAvatarMstByAvatarId(1, 2)->Id, 10007);
}

TEST_F(ShopMstTest, IconsAreHeldByTheirBits) {
    const auto isHeld = [&](int32_t pack) {
        return shop.GetGiftPackItemMst(pack)->Group1ItemList[0].IsHold();
    };
    EXPECT_FALSE(isHeld(8)) << "before a login";
    // Icon n has bit n - 1, so 0x10 is border 5, while pack 7 offers border 3.
    Own("", "\x10");
    EXPECT_FALSE(isHeld(7));
    EXPECT_FALSE(isHeld(8)) << "a monster's";
    EXPECT_FALSE(shop.GetShopAvatarMst(1)->IsHold());
    // 0x02 is avatar 2, which both pack 8 and offer 1 name.
    Own("\x02", "\x10");
    EXPECT_TRUE(isHeld(8));
    EXPECT_TRUE(shop.GetShopAvatarMst(1)->IsHold());
    EXPECT_TRUE((ShopGiftPackItemData{{7, 1, 1}}.IsHold())) << "no icon";

    ShopAvatarId avatar{.Icon = 4, .Border = 5, .Pin = 6, .Type = 1};
    // Each item changes its own part only: pack 7 sets the border to 3, pack 8 sets the icon and
    // the type, and the pin keeps its 6.
    for (const auto& pack : {7, 8}) shop.GetGiftPackItemMst(pack)->Group1ItemList[0].GetAvatar(avatar);
    EXPECT_EQ(avatar.Border, 3);
    EXPECT_EQ(avatar.Icon, 10001);
    EXPECT_EQ(avatar.Type, 2);
    EXPECT_EQ(avatar.Pin, 6);
}

TEST_F(ShopMstTest, OffersSayWhatTheyAreAndCost) {
    EXPECT_EQ(shop.GetShopResourceMst(1)->GetPrice(3), 30);
    EXPECT_EQ(shop.GetShopResourceMst(1)->GetItemName(), "ITEM_GEM_01({0})");
    // A name in s_obj_name goes before the one that the item's type and id would give.
    EXPECT_EQ(shop.GetShopResourceMst(2)->GetItemName(), "All({0})");
    EXPECT_EQ(shop.GetShopResourceMst(2)->GetItemDescription(), "FullRice");
    EXPECT_EQ(shop.GetShopResourceMst(3)->GetItemName(), "") << "there is no such material";
    EXPECT_TRUE(driver.HasLogged("there is no material 8"));
    EXPECT_EQ((ShopItemData{1, 0, 5}.GetItemName()), "Rice");
    Own("", "");
    ItemMstDataManager::Instance()->PurchaseRiceRequiredGemRateList = {10};
    // The count doesn't multiply the price of a full refill; 10 * 3 would be 30.
    EXPECT_EQ(shop.GetShopResourceMst(2)->GetPrice(3), 10);

    EXPECT_EQ(shop.GetShopVipMst(3)->GetItemInfo(0), "Shop_vip_text_03(<color=#33F5C1>5</color>)");
    // The second item differs from the first in its id, 17 instead of 16, and has no text. Index 4
    // lies past the two items of the row and is answered with an empty text too.
    EXPECT_EQ(shop.GetShopVipMst(3)->GetItemInfo(1), "");
    EXPECT_EQ(shop.GetShopVipMst(3)->GetItemInfo(4), "");
    ShopGrowthFundMst reward;
    reward.Value = 3;
    reward.Type = ShopGrowthFundMst::GrowthFundType::AREA;
    EXPECT_EQ(reward.GetConditionString(), "fund_mission_type_1(3)");
    reward.Type = ShopGrowthFundMst::GrowthFundType::NO_CONDITION;
    // Without a condition the text is passed on unformatted, so its {0} remains.
    EXPECT_EQ(reward.GetConditionString(), "fund_mission_type_2({0})");
}

}  // namespace
