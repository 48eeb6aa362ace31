#pragma once

#include <cstdint>
#include <string>

#include "data/playerdata/Icons.h"
#include "engine/objects/Object.h"
#include "game/shop/ShopManager.h"

namespace game {

// What the shop's screens share: prices on buttons, the goals of the growth fund, and pictures of avatars.
class ShopUtility {
public:
    // A price button (Shop/PriceButton) shows gems or the store's own price. It is disabled while a purchase
    // has been paid for, but not delivered yet.
    static void InitButtonWithPriceUI(engine::Object& button, const Msg::EventShop& shop);
    static void InitButtonWithPriceUIByGem(engine::Object& button, int32_t gems);
    static void InitButtonWithPriceByMoney(engine::Object& button, int32_t pcId);
    static std::string GetPriceString(int32_t pcId);  // empty when the store doesn't sell it

    // --- The growth fund ---
    static bool IsGrowthFundAchieve(const ShopGrowthFundMst& tier);
    static int32_t GetClearArea();           // the furthest area that the player has cleared
    static int32_t GetGrowthFundBadgeNum();  // how many rewards can be taken now
    static int32_t GetShopBadgeNum() { return GetGrowthFundBadgeNum(); }

    // --- Avatars ---
    using AvatarShopType = ShopAvatarMstBase::AvatarShopType;
    static AvatarIconData IconOf(const ShopAvatarId& id);
    static AvatarShopType getAvatarShopType(const AvatarIconData& avatar);
    static std::string GetAvatarTypeString(AvatarShopType type);
    static int32_t GetAvatarpackPackType(const AvatarIconData& avatar);  // a PackObjType
    // Wearing all parts that the pack contains.
    static AvatarIconData GetAvatar(const ShopGiftPackItemMst& pack);
    static bool IsHoldAllGiftPackItem(const ShopGiftPackInfo& pack);  // only for packs of avatars
    // Shows how the player would look with that avatar. Missing parts are taken from his present one.
    static void OpenAvatarPreviewWindow(const AvatarIconData& avatar, const engine::Object& target,
                                        const engine::Object& area);
};

}  // namespace game
