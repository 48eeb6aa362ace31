/*
 * Turns the shop's master data tables into rows and gives each row its names, prices and pictures
 * as the player sees them. SetupFromMstData fills the lists, groups the items of gift packs and
 * builds the map from avatar ids to AvatarMst ids; it has to succeed before the lookups can find
 * anything. The rows' methods come back to that shared manager, and to those of characters,
 * equipment, items and quests, to turn ids into texts. What the player owns and what capacity or a
 * refill costs now is read from the current Player, so those answers change while the tables stay
 * the same.
 */
#include "data/masterdata/ShopMstDataManager.h"

#include <algorithm>
#include <iterator>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ShortName.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"

namespace game {
namespace {

// False as well when there is no current player, so nothing counts as owned then.
bool PlayerHas(Msg::PlayerIconType type, int32_t id) {
    const Player* player = PlayerManager::Player();
    return player && player->BaseAttr->ContainsIcon(type, id);
}

// The text that a row names; empty, with a log line, when there is no such row.
std::string TextOf(const std::string* textId, const char* what, int32_t id) {
    if (textId) return Localize(*textId);
    engine::LogOnce(engine::Log::Level::Warning,
                    engine::Format("Master data: there is no {0} {1}", what, id));
    return {};
}

// The lambda takes rows of any type that has NameId and DescId, so one switch serves names and
// descriptions. A null row goes on to TextOf as a null text id, which gives the log line and an
// empty text. Gems and the kinds in the default branch have one text, whichever of the two is
// asked for.
std::string ItemText(const ShopItemData& item, bool isName) {
    const auto text = [&](const auto* row, const char* what) {
        return TextOf(!row ? nullptr : isName ? &row->NameId : &row->DescId, what, item.ObjectID);
    };
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    switch (item.ObjectType) {
        case Msg::PackObjType_Character:
            return text(CharaMstDataManager::Instance()->GetMstById(item.ObjectID), "character");
        case Msg::PackObjType_Equipment:
            return text(EquipMstDataManager::Instance()->GetEquipMst(item.ObjectID), "equipment");
        case Msg::PackObjType_Material:
            return text(items.GetMaterialMstById(item.ObjectID), "material");
        case Msg::PackObjType_GeneralItem:
            return text(items.GetGeneralItemMst(item.ObjectID), "item");
        case Msg::PackObjType_BattleItem:
            return text(items.GetBattleItemMstById(item.ObjectID), "battle item");
        case Msg::PackObjType_Gem:
        case Msg::PackObjType_PaidGem:
            return Localize("ITEM_GEM_01");
        default:
            return ShortName(static_cast<Msg::PackObjType>(item.ObjectType));
    }
}

}  // namespace

// --- Things that are sold --------------------------------------------------------------------------------

std::string ShopItemData::GetItemName() const { return ItemText(*this, true); }
std::string ShopItemData::GetItemDescription() const { return ItemText(*this, false); }

// ItemName holds the id of a text and not the text itself, hence Localize; when it is empty, the
// name comes from the item's own table.
std::string ShopItemMst::GetItemName() const {
    return ItemName.empty() ? Item.GetItemName() : Localize(ItemName);
}

std::string ShopItemMst::GetItemDescription() const {
    return ItemDescription.empty() ? Item.GetItemDescription() : Localize(ItemDescription);
}

// Refills of rice and iron are priced from the player's state and whether it is a half or a full
// one, and ignore both count and Price. Extra capacity passes count on, as its price is worked out
// from the player and the number together. Other kinds, and any kind while there is no player,
// cost count times Price: 3 of a row priced 20 cost 60.
int32_t ShopItemMst::GetPrice(int32_t count) const {
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    if (const Player* player = PlayerManager::Player()) {
        switch (Item.ObjectType) {
            case Msg::PackObjType_HalfRice:
                return items.GetRequiredGemeForPurchaseRice(*player, true);
            case Msg::PackObjType_FullRice:
                return items.GetRequiredGemeForPurchaseRice(*player, false);
            case Msg::PackObjType_HalfIron:
                return items.GetRequiredGemRateForPurchaseIron(*player, true);
            case Msg::PackObjType_FullIron:
                return items.GetRequiredGemRateForPurchaseIron(*player, false);
            case Msg::PackObjType_CharacterCapacity:
                return items.GetRequiredGemForPurchaseExtraCharaCapaciy(*player, count);
            case Msg::PackObjType_DeckCapacity:
                return items.GetRequiredGemForPurchaseExtraDeckCapaciy(*player, count);
            default:
                break;
        }
    }
    return count * Price;
}

engine::Color ShopGiftPackMst::GetWindowColor() const {
    constexpr const char* colors[] = {"#F60D39", "#06B3E5", "#F6D744", "#EF1CFD", "#0DF680"};
    // WindowColor counts from 1: 1 takes the first colour, 5 the last, and 0, 6 or anything else
    // outside gives black.
    return WindowColor >= 1 && WindowColor <= std::ssize(colors)
               ? ColorExtensions::ToColorFromHtmlString(colors[WindowColor - 1])
               : engine::Color::Black();
}

// Only the part that the item stands for is written, so a caller can pass the same avatar through
// several items of a pack and collect an icon, a border and a pin in it.
void ShopGiftPackItemData::GetAvatar(ShopAvatarId& avatar) const {
    switch (ItemData.ObjectType) {
        case Msg::PackObjType_Avarar:
            avatar.Type = 1;
            break;
        case Msg::PackObjType_EnemyAvarar:
            avatar.Type = 2;
            break;
        case Msg::PackObjType_TitanAvarar:
            avatar.Type = 3;
            break;
        case Msg::PackObjType_Border:
            avatar.Border = ItemData.ObjectID;
            return;
        case Msg::PackObjType_Pin:
            avatar.Pin = ItemData.ObjectID;
            return;
        default:
            return;
    }
    // ObjectID is an avatar id here, while Icon wants the id of the character, monster or titan
    // shown, so it is translated through the avatar table. The type has to be set before this,
    // because it is part of the key. Without a row, Icon keeps the value it came with.
    const auto* row = ShopMstDataManager::Instance()->GetAvatarMstByAvatarId(avatar.Type, ItemData.ObjectID);
    if (row) avatar.Icon = row->Id;
}

// The three kinds of icon share one set of owned ids, so the player's icons are searched by avatar
// id without regard to the type.
bool ShopGiftPackItemData::IsHold() const {
    switch (ItemData.ObjectType) {
        case Msg::PackObjType_Avarar:
        case Msg::PackObjType_EnemyAvarar:
        case Msg::PackObjType_TitanAvarar:
            return PlayerHas(Msg::PlayerIconType_CharaAvatar, ItemData.ObjectID);
        case Msg::PackObjType_Border:
            return PlayerHas(Msg::PlayerIconType_Border, ItemData.ObjectID);
        case Msg::PackObjType_Pin:
            return PlayerHas(Msg::PlayerIconType_Pin, ItemData.ObjectID);
        default:
            return true;
    }
}

// Gives an empty text for an index outside 0 to 3 and for a benefit that has no line in the table
// below. General items are told apart by id, the other kinds by type alone.
std::string ShopVipMst::GetItemInfo(int32_t index) const {
    if (index < 0 || index >= std::ssize(ItemList)) return {};
    const ShopItemData& benefit = ItemList[static_cast<size_t>(index)];
    constexpr struct {
        int32_t type, id;  // -1: any id
        const char* text;
    } texts[] = {{Msg::PackObjType_Rice, -1, "Shop_vip_rice"},
                 {Msg::PackObjType_Iron, -1, "Shop_vip_iron"},
                 {Msg::PackObjType_Gem, -1, "Shop_vip_text_01"},
                 {Msg::PackObjType_GeneralItem, 4, "Shop_vip_text_02"},
                 {Msg::PackObjType_GeneralItem, 16, "Shop_vip_text_03"},
                 {Msg::PackObjType_GeneralItem, 22, "Shop_vip_text_04"},
                 {Msg::PackObjType_GeneralItem, 19, "Shop_vip_text_05"},
                 {Msg::PackObjType_GeneralItem, 25, "Shop_vip_text_06"}};
    for (const auto& [type, id, textId] : texts) {
        if (benefit.ObjectType != type || (id >= 0 && benefit.ObjectID != id)) continue;
        std::string text = Localize(textId);
        constexpr std::string_view number = "{0}", coloured = "<color=#33F5C1>{0}</color>";
        // The replacement contains "{0}" itself, so the search must go on behind it, or it would
        // find the same place again without end. In "{0} rice" the match at 0 grows from 3 to 26
        // characters, and the next search starts at 26. The number is put in afterwards by Format,
        // which leaves the colour tags around it.
        for (size_t at = 0; (at = text.find(number, at)) != text.npos; at += coloured.size())
            text.replace(at, number.size(), coloured);
        return engine::Format(text, benefit.ObjectNum);
    }
    return {};
}

// The text id ends in the number of the type: AREA reads "fund_mission_type_1" and has Value put
// in, while NO_CONDITION reads "fund_mission_type_2" and is returned as it is.
std::string ShopGrowthFundMst::GetConditionString() const {
    const std::string text = Localize("fund_mission_type_" + std::to_string(static_cast<int32_t>(Type)));
    return Type == GrowthFundType::AREA ? engine::Format(text, Value) : text;
}

// --- Players' pictures -----------------------------------------------------------------------------------

ShopAvatarId ShopAvatarMst::GetAvatarID() const {
    // An offer names its picture by type and avatar id, and the avatar table gives the id of what
    // is shown. Icon is 0 if there is no such row; Border and Pin stay 0.
    const AvatarMst* avatar = ShopMstDataManager::Instance()->GetAvatarMstByAvatarId(Type, AvatarId);
    return {.Icon = avatar ? avatar->Id : 0, .Type = Type};
}

std::string ShopAvatarMst::GetItemName() const {
    // The names belong to what the icon shows, so the lookups below need the translated id and not
    // AvatarId. If the avatar row is missing they run with 0. A type outside 1 to 3 gives an empty
    // name without a log line.
    const int32_t id = GetAvatarID().Icon;
    const auto name = [id](const auto* row, const char* what) {
        return TextOf(row ? &row->NameId : nullptr, what, id);
    };
    if (Type == 1) return name(CharaMstDataManager::Instance()->GetMstById(id), "character");
    if (Type == 2) return name(CharaMstDataManager::Instance()->GetMonsterMstById(id), "monster");
    if (Type == 3) return name(QuestMstDataManager::Instance()->GetTitanData(id), "titan");
    return {};
}

// Ownership is recorded by avatar id, which differs from both the offer's Id and the Icon of
// GetAvatarID.
bool ShopAvatarMst::IsHold() const { return PlayerHas(Msg::PlayerIconType_CharaAvatar, AvatarId); }
Msg::PackObjType ShopAvatarMst::GetPackObjType() const {
    return Type == 2   ? Msg::PackObjType_EnemyAvarar
           : Type == 3 ? Msg::PackObjType_TitanAvarar
                       : Msg::PackObjType_Avarar;
}

std::string ShopBorderMst::GetItemName() const {
    const BorderMst* border = ShopMstDataManager::Instance()->GetBorderMst(Id);
    return TextOf(border ? &border->Name : nullptr, "border", Id);
}
bool ShopBorderMst::IsHold() const { return PlayerHas(Msg::PlayerIconType_Border, BorderId); }
// Not PackObjType_Border, but only ShopManager::CanBuy reads it, and treats both alike.
Msg::PackObjType ShopBorderMst::GetPackObjType() const { return Msg::PackObjType_EnemyAvarar; }

std::string ShopPinMst::GetItemName() const {
    const PinMst* pin = ShopMstDataManager::Instance()->GetPinMst(Id);
    return TextOf(pin ? &pin->Name : nullptr, "pin", Id);
}
bool ShopPinMst::IsHold() const { return PlayerHas(Msg::PlayerIconType_Pin, PinId); }
Msg::PackObjType ShopPinMst::GetPackObjType() const { return Msg::PackObjType_Pin; }

// --- All tables ------------------------------------------------------------------------------------------

ShopMstDataManager::ShopMstDataManager() = default;
ShopMstDataManager::~ShopMstDataManager() = default;

void ShopMstDataManager::Clear() {
    ClearMstTables(ShopGiftPackMstList, ShopGiftPackItemMstList, ShopGemMstList, ShopResourceMstList,
                   ShopBattleItemMstList, ShopVipMstList, ShopGrowthFundMstList, ShopConditionMstList,
                   AvatarMstList, PinMstList, BorderMstList, ShopAvatarMstList, ShopBorderMstList,
                   ShopPinMstList);
    // This map is derived from AvatarMstList, so the two must be emptied together, or it would
    // name rows that are gone.
    AvatarIdToAvatarMstIdList.clear();
}

bool ShopMstDataManager::SetupFromMstData() {
    // These two tables are read separately below, so their presence is checked before any list is
    // touched. ReadGiftPackItems relies on it, as it dereferences its table without a check.
    if (!HasMstTables({ShopGiftPackItemMstList.Table(), ShopBattleItemMstList.Table()})) return false;
    if (!ReadMstTables(ShopGiftPackMstList, ShopGemMstList, ShopResourceMstList, AvatarMstList, PinMstList,
                       BorderMstList, ShopVipMstList, ShopGrowthFundMstList, ShopConditionMstList,
                       ShopAvatarMstList, ShopBorderMstList, ShopPinMstList))
        return false;
    // With the three texts empty, GetItemName and GetItemDescription fall back to the item's own.
    ShopBattleItemMstList.Read([](ShopItemMst& row) {
        // Battle items are sold under their own names, whatever columns the table brings.
        row.ItemName = row.ItemIcon = row.ItemDescription = {};
        return true;
    });
    ShopGiftPackItemMstList.Set(ReadGiftPackItems());
    // try_emplace doesn't overwrite, so entries of an earlier set-up must go first. For the same
    // reason the first row met keeps an avatar id that occurs twice.
    AvatarIdToAvatarMstIdList.clear();
    for (const AvatarMst& avatar : AvatarMstList)
        AvatarIdToAvatarMstIdList.try_emplace(avatar.AvatarId, avatar.Id);
    return true;
}

// A pack's items are rows of their own.
std::vector<ShopGiftPackItemMst> ShopMstDataManager::ReadGiftPackItems() const {
    struct Row : MstRow {
        int32_t PackId = Int("n_pack_id");
        int32_t PackType = Int("n_pack_type");
        int32_t Group = Int("n_pack_group");
        ShopGiftPackItemData Item{{Int("n_item_type"), Int("n_item_id"), Int("n_item_num")},
                                  Float("f_drop_percentage")};
    };
    std::vector<ShopGiftPackItemMst> packs;
    for (const Row& row : MstRow::ReadAll<Row>(*FindMstTable(ShopGiftPackItemMstList.Table()))) {
        // A pack is created at its first row, which also decides its type; later rows only add
        // items and needn't be adjacent. Rows for packs 7, 9 and 7 with groups 1, 1 and 2 give two
        // packs, the first with one item in each group. Groups below 2, 0 included, go to the
        // first list.
        auto pack = std::ranges::find(packs, row.PackId, &ShopGiftPackItemMst::GiftPackID);
        if (pack == packs.end())
            pack = packs.insert(pack,
                                {row.PackId, static_cast<ShopGiftPackItemMst::Type>(row.PackType), {}, {}});
        (row.Group < 2 ? pack->Group1ItemList : pack->Group2ItemList).push_back(row.Item);
    }
    return packs;
}

// Undoes GetTypeId: the kind is in bits 16 to 23 and the offer's id in the lowest 8. Border offer
// 5 is 2 << 16 | 5 = 131077, which splits into 2 and 5 again. Ids of offers therefore have to stay
// within 0 to 255, and the kinds that GetTypeId writes must agree with PlayerIconType.
const ShopAvatarMstBase* ShopMstDataManager::GetAvatarOffer(int32_t typeId) const {
    const int32_t id = typeId & 0xff;
    switch (typeId >> 16 & 0xff) {
        case Msg::PlayerIconType_CharaAvatar:
            return GetShopAvatarMst(id);
        case Msg::PlayerIconType_Border:
            return GetShopBorderMst(id);
        case Msg::PlayerIconType_Pin:
            return GetShopPinMst(id);
        default:
            return nullptr;
    }
}

// Takes two steps, because the avatar table is keyed by type and shown id: the map turns the
// avatar id into the shown id, then the pair finds the row. Null if either step fails.
const AvatarMst* ShopMstDataManager::GetAvatarMstByAvatarId(int32_t type, int32_t avatarId) const {
    const auto chara = AvatarIdToAvatarMstIdList.find(avatarId);
    return chara != AvatarIdToAvatarMstIdList.end() ? GetAvatarMst(type, chara->second) : nullptr;
}

}  // namespace game
