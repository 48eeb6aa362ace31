/*
 * Holds the rules that the shop's screens share and keeps no state of its own: the player's data,
 * the master data and the store are read anew on each call. Price buttons end up in ShowPrice,
 * whichever currency they use. The growth fund's badge builds on the area derived from the
 * player's quests. Avatars are reduced to an icon, a border and a pin, where an id of 0 means that
 * the part is missing.
 */
#include "game/shop/ShopUtility.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Need.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/DialogAvatarPreview.h"
#include "sdk/VobPayment.h"

namespace game {
namespace {

// The button holds two layouts, of which one is shown: "Container" with its own "Text" for gems,
// or a "Text" directly under the button for money.
void ShowPrice(engine::Object& button, bool isInGems, const std::string& price, bool isSold = true) {
    // Comes before the check of the children, so that the button is enabled or disabled even if it
    // lacks the two layouts.
    if (auto* control = button.Get<engine::Button>()) control->SetInteractable(isSold);
    engine::Object* gems = button.FindChild("Container");
    engine::Object* money = button.FindChild("Text");
    if (!gems || !money) return;
    gems->SetActive(isInGems);
    money->SetActive(!isInGems);
    Need<engine::Text>(isInGems ? *gems : button, "Text").SetText(price);
}

}  // namespace

// --- Prices ----------------------------------------------------------------------------------------------

void ShopUtility::InitButtonWithPriceUI(engine::Object& button, const Msg::EventShop& shop) {
    if (shop.purchase_by() == Msg::PurchaseByCurrency)
        InitButtonWithPriceByMoney(button, shop.pc_id());
    else
        InitButtonWithPriceUIByGem(button, shop.gem_price());
}

// Leaves isSold at its default, so a price in gems always enables the button.
void ShopUtility::InitButtonWithPriceUIByGem(engine::Object& button, int32_t gems) {
    ShowPrice(button, true, std::to_string(gems));
}

void ShopUtility::InitButtonWithPriceByMoney(engine::Object& button, int32_t pcId) {
    ShowPrice(button, false, GetPriceString(pcId), !ShopManager::IsOnItsWay(pcId));
}

// The store knows its items by the decimal text of pcId.
std::string ShopUtility::GetPriceString(int32_t pcId) {
    const VobGameItem* item = VobPayment::Instance()->GetGameItem(std::to_string(pcId));
    return item ? item->getPurchase().getCurrentShopPirce() : std::string();
}

// --- The growth fund -------------------------------------------------------------------------------------

bool ShopUtility::IsGrowthFundAchieve(const ShopGrowthFundMst& tier) {
    using Type = ShopGrowthFundMst::GrowthFundType;
    // Tiers of a type other than these two are never achieved.
    return tier.Type == Type::NO_CONDITION || (tier.Type == Type::AREA && GetClearArea() >= tier.Value);
}

// The hundreds of a quest id are its area. The area of the current quest counts only if that quest
// is the last one cleared: with current quest 512 and last cleared quest 511 the result is 5 - 1 =
// 4, with 512 for both it is 5. Before the first quest it is 0.
int32_t ShopUtility::GetClearArea() {
    const auto& quest = CurrentPlayer().QuestAttr->QuestData;
    if (quest.CurrentQuestId < 1) return 0;
    const bool isLastOne = quest.CurrentQuestId == quest.LastClearedQuestId;  // then all quests are cleared
    return quest.CurrentQuestId / 100 - (isLastOne ? 0 : 1);
}

// Counts the tiers that are achieved but not taken. Without the fund, or once its end has passed,
// the result is 0 even if rewards are left; at the very millisecond of the end they still count.
int32_t ShopUtility::GetGrowthFundBadgeNum() {
    const ItemComponent& items = *CurrentPlayer().ItemAttr;
    if (!items.IsFundItemPurchased() || DateTimeUtil::GetNowTimestamp() > ShopManager::GetGrowthFundEnd())
        return 0;
    return static_cast<int32_t>(std::ranges::count_if(
        ShopMstDataManager::Instance()->ShopGrowthFundMstList,
        [&](const auto& tier) { return IsGrowthFundAchieve(tier) && !items.IsFundRewardTaken(tier.Id); }));
}

// --- Avatars ---------------------------------------------------------------------------------------------

AvatarIconData ShopUtility::IconOf(const ShopAvatarId& id) {
    // A type below 1 is raised to 1, so an id whose type was left at 0 still gets a valid kind of
    // avatar.
    AvatarIconData avatar;
    avatar.SetData(id.Icon, id.Border, id.Pin, static_cast<AvatarIconData::AvatarType>(std::max(id.Type, 1)));
    return avatar;
}

// The first part present decides, in the order icon, border, pin. An avatar with both an icon and
// a border counts as CHARA_ICON, and one without either as PIN.
ShopUtility::AvatarShopType ShopUtility::getAvatarShopType(const AvatarIconData& avatar) {
    return avatar.IconId > 0     ? AvatarShopType::CHARA_ICON
           : avatar.BorderId > 0 ? AvatarShopType::BORDER
                                 : AvatarShopType::PIN;
}

std::string ShopUtility::GetAvatarTypeString(AvatarShopType type) {
    switch (type) {
        case AvatarShopType::CHARA_ICON:
            return Localize("PlayerProfile_text_08");
        case AvatarShopType::BORDER:
            return Localize("PlayerProfile_text_09");
        case AvatarShopType::PIN:
            return Localize("PlayerProfile_text_10");
    }
    return {};
}

// Only icons are told apart by the avatar's type; borders and pins have one pack type each.
int32_t ShopUtility::GetAvatarpackPackType(const AvatarIconData& avatar) {
    if (avatar.IconId <= 0) return avatar.BorderId > 0 ? Msg::PackObjType_Border : Msg::PackObjType_Pin;
    switch (avatar.Type) {
        case AvatarIconData::AvatarType::Player:
            return Msg::PackObjType_Avarar;
        case AvatarIconData::AvatarType::ENEMY:
            return Msg::PackObjType_EnemyAvarar;
        case AvatarIconData::AvatarType::TITAN:
            return Msg::PackObjType_TitanAvarar;
        default:
            return Msg::PackObjType_Pin;
    }
}

// The items of both groups are handed the same id one after the other, so that parts spread over
// several items end up in one avatar.
AvatarIconData ShopUtility::GetAvatar(const ShopGiftPackItemMst& pack) {
    ShopAvatarId avatar{.Type = 1};
    for (const auto* group : {&pack.Group1ItemList, &pack.Group2ItemList})
        for (const ShopGiftPackItemData& item : *group) item.GetAvatar(avatar);
    return IconOf(avatar);
}

// Packs sold elsewhere than in the avatar shop are never reported as held. A group without items
// doesn't stand in the way, as all_of is true for an empty range.
bool ShopUtility::IsHoldAllGiftPackItem(const ShopGiftPackInfo& pack) {
    return pack.Mst->Place == ShopPlace::AVATAR_SHOP &&
           std::ranges::all_of(pack.ItemMst->Group1ItemList, &ShopGiftPackItemData::IsHold) &&
           std::ranges::all_of(pack.ItemMst->Group2ItemList, &ShopGiftPackItemData::IsHold);
}

// Fills each missing part from the player's own picture. An avatar with only border 7, for a
// player who wears icon 3 and pin 5, is previewed as icon 3, border 7 and pin 5. The type belongs
// to the icon, so it is taken over only together with the avatar's icon.
void ShopUtility::OpenAvatarPreviewWindow(const AvatarIconData& avatar, const engine::Object& target,
                                          const engine::Object& area) {
    const BaseAttrComponent& own = *CurrentPlayer().BaseAttr;
    AvatarIconData worn;
    worn.SetData(avatar.IconId ? avatar.IconId : own.Avatar(),
                 avatar.BorderId ? avatar.BorderId : own.Background(),
                 avatar.PinId ? avatar.PinId : own.Pin(),
                 avatar.IconId ? avatar.Type : AvatarIconData::AvatarType::Player);
    DialogManager::Instance()->OpenOverlayDialog<DialogAvatarPreview>(
        DialogType::AvatarPreview, [&](auto& dialog) { dialog.Set(worn, target, area); });
}

}  // namespace game
