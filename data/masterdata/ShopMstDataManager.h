#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "engine/base/Math.h"
#include "framework/util/ThreadSingleton.h"

namespace Msg {
enum PackObjType : int;
}

namespace game {

// Texts of rows are in the player's language. Prices are in gems where nothing else is said.

// What the picture of a player is made of. 0 for a part that isn't meant.
struct ShopAvatarId {
    int32_t Icon = 0;  // a character, monster or titan
    int32_t Border = 0;
    int32_t Pin = 0;
    int32_t Type = 0;  // 1: the icon is a character; 2: a monster; 3: a titan
};

// A thing that is sold or given: its kind (PackObjType), which one, how many.
struct ShopItemData {
    int32_t ObjectType = 0;
    int32_t ObjectID = 0;
    int32_t ObjectNum = 0;

    // Things that have no table are named by their kind: "Rice".
    std::string GetItemName() const;
    std::string GetItemDescription() const;
};

enum class ShopPlace : int32_t { SHOP = 1, HOME_SCREEN = 2, GAME_SHOP = 3, AVATAR_SHOP = 4 };

// Gems for money.
struct ShopGemsMst : MstRow {
    int32_t Id = Int("n_pack_id");
    int32_t PcId = Int("n_pc_id");                                  // the store's product
    int32_t PackIdFirstPurchase = Int("n_pack_id_first_purchase");  // the gift pack that comes with it once
    int32_t Discount = Int("n_discount_pin_nums");
    int32_t DiscountFirstPurchase = Int("n_discount_first_purchase_nums");
    int32_t Order = Int("n_order");
};

// Resources and items for gems.
struct ShopItemMst : MstRow {
    int32_t Id = Int("n_id");
    int32_t Order = Int("n_order");
    int32_t Price = Int("n_price");
    ShopItemData Item{Int("n_obj_type"), Int("n_obj_id"), Int("n_obj_num")};
    // In place of the item's own name, icon and description.
    std::string ItemName = Text("s_obj_name");
    std::string ItemIcon = Text("s_obj_icon");
    std::string ItemDescription = Text("s_obj_info");

    std::string GetItemName() const;
    std::string GetItemDescription() const;
    int32_t GetPrice(int32_t count) const;  // what fills a store costs the same whatever the count
};

struct ShopGiftPackMst : MstRow {
    int32_t Id = Int("n_pack_id");
    std::string PackIcon = Text("s_pack_icon");
    std::string PackName = Text("s_pack_name");
    ShopPlace Place = static_cast<ShopPlace>(Int("n_place"));
    int32_t Group1DropCount = Int("n_group_1_drop_count");  // how many items of each group it gives
    int32_t Group2DropCount = Int("n_group_2_drop_count");
    int32_t WindowColor = Int("n_window_color");

    engine::Color GetWindowColor() const;
};

struct ShopGiftPackItemData {
    ShopItemData ItemData;
    float DropPercentagae = 0;

    // If this item is an icon, a border or a pin, sets that part of `avatar`.
    void GetAvatar(ShopAvatarId& avatar) const;
    bool IsHold() const;  // false only for an icon, a border or a pin that the player lacks
};

// What a gift pack holds.
struct ShopGiftPackItemMst {
    enum class Type { FIXED = 1, PERCENTAGE = 2 };  // all of it, or some by chance

    int32_t GiftPackID = 0;
    Type PackType = Type::FIXED;
    std::vector<ShopGiftPackItemData> Group1ItemList;
    std::vector<ShopGiftPackItemData> Group2ItemList;

    int64_t Key() const { return GiftPackID; }
};

struct ShopVipMst : MstRow {
    int32_t Id = Int("n_id");
    std::array<ShopItemData, 4> ItemList{Benefit(1), Benefit(2), Benefit(3), Benefit(4)};
    int32_t SkipTime = Int("n_skip_time");  // so many minutes of building are finished free
    std::string Info = Text("s_obj_info");

    // A pass is sold as a pack of its own.
    int32_t GetPackID() const { return Id + 10; }
    static int32_t GetShoVipMstID(int32_t packId) { return packId - 10; }
    static bool IsShopVipMstID(int32_t packId) { return packId >= 11 && packId <= 13; }
    int32_t GetDay() const { return Id == 2 ? 365 : 30; }
    std::string GetItemInfo(int32_t index) const;

private:
    static ShopItemData Benefit(int number) {
        return {IntNo("n_type_{0}", number), IntNo("n_id_{0}", number), IntNo("n_num_{0}", number)};
    }
};

struct ShopGrowthFundMst : MstRow {
    enum class GrowthFundType { AREA = 1, NO_CONDITION = 2 };

    int32_t Id = Int("n_id");
    GrowthFundType Type = static_cast<GrowthFundType>(Int("n_text_type"));
    int32_t Value = Int("n_area");  // the area to clear
    ShopItemData Item{Int("n_item_type"), Int("n_item_id"), Int("n_item_num")};

    std::string GetConditionString() const;
};

// What else is sold for money.
struct ShopConditionMst : MstRow {
    static constexpr int32_t GrowthFundPack = 14;

    int32_t PcId = Int("n_pc_id");  // the store's product
    int32_t PackId = Int("n_pack_id");

    int64_t Key() const { return PcId; }
};

// --- Players' pictures -----------------------------------------------------------------------------------

struct AvatarMst : MstRow {
    int32_t Id = Int("n_chara_id");  // the character, monster or titan that it shows
    int32_t Type = Int("n_type");    // which of these, from 1 on
    int32_t AvatarId = Int("n_avatar_id");

    int64_t Key() const { return MstKey(Type, Id); }
};

struct PinMst : MstRow {
    int32_t Id = Int("n_id");
    std::string IconId = Text("s_pin");
    std::string Name = Text("s_name");
    bool IsDefaultIcon = Int("n_default") > 0;  // everybody has it
};

struct BorderMst : PinMst {
    BorderMst() { IconId = Text("s_border"); }
};

// An offer of the icon shop.
struct ShopAvatarMstBase : MstRow {
    enum class AvatarShopType { CHARA_ICON = 0, BORDER = 1, PIN = 2 };

    int32_t Id = Int("n_id");
    int32_t Price = Int("n_gem");

    virtual ~ShopAvatarMstBase() = default;
    virtual AvatarShopType GetAvatarShopType() const = 0;
    virtual ShopAvatarId GetAvatarID() const = 0;
    virtual std::string GetItemName() const = 0;
    virtual int32_t GetTypeId() const = 0;  // by which a purchase names it
    virtual bool IsHold() const = 0;        // the player has it
    virtual Msg::PackObjType GetPackObjType() const = 0;
};

struct ShopAvatarMst : ShopAvatarMstBase {
    int32_t Type = Int("n_type");
    int32_t AvatarId = Int("n_avatar_id");

    AvatarShopType GetAvatarShopType() const override { return AvatarShopType::CHARA_ICON; }
    ShopAvatarId GetAvatarID() const override;
    std::string GetItemName() const override;
    int32_t GetTypeId() const override { return Id | 1 << 16; }
    bool IsHold() const override;
    Msg::PackObjType GetPackObjType() const override;
};

struct ShopBorderMst : ShopAvatarMstBase {
    int32_t BorderId = Int("n_border_id");

    AvatarShopType GetAvatarShopType() const override { return AvatarShopType::BORDER; }
    ShopAvatarId GetAvatarID() const override { return {.Border = BorderId}; }
    std::string GetItemName() const override;
    int32_t GetTypeId() const override { return Id | 2 << 16; }
    bool IsHold() const override;
    Msg::PackObjType GetPackObjType() const override;
};

struct ShopPinMst : ShopAvatarMstBase {
    int32_t PinId = Int("n_pin_id");

    AvatarShopType GetAvatarShopType() const override { return AvatarShopType::PIN; }
    ShopAvatarId GetAvatarID() const override { return {.Pin = PinId}; }
    std::string GetItemName() const override;
    int32_t GetTypeId() const override { return Id | 3 << 16; }
    bool IsHold() const override;
    Msg::PackObjType GetPackObjType() const override;
};

// --- All tables ------------------------------------------------------------------------------------------

class ShopMstDataManager : public ThreadSingleton<ShopMstDataManager> {
public:
    ShopMstDataManager();
    ~ShopMstDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<ShopGiftPackMst> ShopGiftPackMstList{"gift_pack_list"};
    MstList<ShopGiftPackItemMst> ShopGiftPackItemMstList{"gift_pack_item"};
    MstList<ShopGemsMst> ShopGemMstList{"gems_shop_new"};
    MstList<ShopItemMst> ShopResourceMstList{"resources_shop"};
    MstList<ShopItemMst> ShopBattleItemMstList{"battle_items_shop"};
    MstList<ShopVipMst> ShopVipMstList{"vip_pass"};
    MstList<ShopGrowthFundMst> ShopGrowthFundMstList{"growth_fund"};
    MstList<ShopConditionMst> ShopConditionMstList{"condition_shop"};
    MstList<AvatarMst> AvatarMstList{"avatar"};
    MstList<PinMst> PinMstList{"pin"};
    MstList<BorderMst> BorderMstList{"border"};
    MstList<ShopAvatarMst> ShopAvatarMstList{"avatar_shop"};
    MstList<ShopBorderMst> ShopBorderMstList{"border_shop"};
    MstList<ShopPinMst> ShopPinMstList{"pin_emoji_shop"};
    std::map<int32_t, int32_t> AvatarIdToAvatarMstIdList;  // by AvatarId: AvatarMst::Id

    const ShopGiftPackMst* GetGiftPackMst(int32_t id) const { return ShopGiftPackMstList.Find(id); }
    const ShopGiftPackItemMst* GetGiftPackItemMst(int32_t id) const {
        return ShopGiftPackItemMstList.Find(id);
    }
    const ShopGemsMst* GetShopGemsMst(int32_t id) const { return ShopGemMstList.Find(id); }
    const ShopItemMst* GetShopResourceMst(int32_t id) const { return ShopResourceMstList.Find(id); }
    const ShopItemMst* GetBattleItemMst(int32_t id) const { return ShopBattleItemMstList.Find(id); }
    const ShopVipMst* GetShopVipMst(int32_t id) const { return ShopVipMstList.Find(id); }
    const ShopConditionMst* GetShopConditionMst(int32_t pcId) const {
        return ShopConditionMstList.Find(pcId);
    }
    const PinMst* GetPinMst(int32_t id) const { return PinMstList.Find(id); }
    const BorderMst* GetBorderMst(int32_t id) const { return BorderMstList.Find(id); }
    const ShopAvatarMst* GetShopAvatarMst(int32_t id) const { return ShopAvatarMstList.Find(id); }
    const ShopBorderMst* GetShopBorderMst(int32_t id) const { return ShopBorderMstList.Find(id); }
    const ShopPinMst* GetShopPinMst(int32_t id) const { return ShopPinMstList.Find(id); }
    const ShopAvatarMstBase* GetAvatarOffer(int32_t typeId) const;  // by what GetTypeId gives
    const AvatarMst* GetAvatarMst(int32_t type, int32_t charaId) const {
        return AvatarMstList.Find(MstKey(type, charaId));
    }
    const AvatarMst* GetAvatarMstByAvatarId(int32_t type, int32_t avatarId) const;

private:
    std::vector<ShopGiftPackItemMst> ReadGiftPackItems() const;
};

}  // namespace game
