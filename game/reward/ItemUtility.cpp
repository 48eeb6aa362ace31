/*
 * Turns a type and id into something the interface can show: name, description, rarity, picture
 * and the number owned. Describe reads the texts from the master table for the type, or from
 * PlainKinds for types without a table. GetItemInfo starts from Describe and adds the picture and
 * count, with plain kinds taking a path of their own. The rest answers narrower questions about
 * resources and about the areas where a material drops. Missing rows, players or asset managers
 * leave the defaults of ItemInfo in place.
 */
#include "game/reward/ItemUtility.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "game/assets/AssetManager.h"

namespace game {
namespace {

// Kinds that have no table of their own: their pictures in the common atlas, and the text ids of their names.
struct PlainKind {
    // The key for FindPlainKind, which returns the first match, so a type should have one row
    // only.
    Msg::PackObjType type;
    // The icons may be null for a kind without a picture; the name is expected in each row, as
    // Describe assigns it to a string.
    const char *smallIcon, *largeIcon, *name;
};
constexpr PlainKind PlainKinds[] = {
    {Msg::PackObjType_Rice, "icon_rice_s", "icon_rice_l", "Resource_Rice"},
    {Msg::PackObjType_Iron, "icon_iron_s", "icon_iron_l", "Resource_Iron"},
    {Msg::PackObjType_Recruit, "icon_human_s", "icon_human_l", "Resource_Human"},
    {Msg::PackObjType_Elixir, "icon_eric_s", "icon_eric_l", "Resource_Elixir"},
    {Msg::PackObjType_Gem, "icon_gem", "icon_gem", "Resource_Gem"},
    {Msg::PackObjType_PaidGem, "icon_gem", "icon_gem", "Resource_Gem"},
    {Msg::PackObjType_FullQuestStamina, "common_head_pve", "common_head_pve", "Resource_world_enegy"},
    {Msg::PackObjType_FullGuildBossStamina, "common_head_gigant", "common_head_gigant",
     "Resource_gigant_enegy"},
    {Msg::PackObjType_FullPvpStamina, "common_head_pvp", "common_head_pvp", "Resource_pvp_enegy"},
    {Msg::PackObjType_CharacterCapacity, nullptr, nullptr, "Resource_Cara_cap"},
};

// Null means that the type isn't a plain kind, which is how GetItemInfo and Describe tell the two
// groups apart.
const PlainKind* FindPlainKind(int32_t type) {
    const auto* found = std::ranges::find(PlainKinds, type, &PlainKind::type);
    return found != std::end(PlainKinds) ? found : nullptr;
}

engine::SpriteRef IconOf(const PlainKind& kind, bool isSmall) {
    const char* name = isSmall ? kind.smallIcon : kind.largeIcon;
    // A kind without a picture doesn't load the atlas at all, and the null atlas then gives an
    // empty sprite.
    const auto atlas = name ? engine::Assets::Load<engine::SpriteAtlas>("AtlasUI/common") : nullptr;
    return atlas ? atlas->Find(name) : nullptr;
}

int32_t OwnedOfPlainKind(int32_t type) {
    const Player* player = PlayerManager::Player();
    if (!player) return 0;
    // Both gem types report the same number, the one from Gem(). The other plain kinds are looked
    // up among the player's resources.
    if (type == Msg::PackObjType_Gem || type == Msg::PackObjType_PaidGem) return player->BaseAttr->Gem();
    return PlayerResourceDataShadowEx::Current(player->BaseAttr->Resource, type);
}

template <class Mst>
void CopyTexts(ItemInfo& info, const Mst* mst) {
    if (!mst) return;
    info.NameId = mst->NameId;
    info.Rarity = mst->Rarity;
    // Decided at compile time, so the member isn't even named for CharaMstData. Characters
    // therefore keep an empty DescId.
    if constexpr (!std::is_same_v<Mst, CharaMstData>) info.DescId = mst->DescId;
}

// Gives 0 both when there is no player and when the player has no record of the item.
int32_t OwnedItems(Msg::ItemType type, int32_t id) {
    const Player* player = PlayerManager::Player();
    const auto item = player ? player->ItemAttr->GetItem(type, id) : nullptr;
    return item ? item->Num : 0;
}

}  // namespace

ItemInfo ItemUtility::Describe(int32_t type, int32_t id) {
    ItemInfo info;
    info.Type = type;
    info.Id = id;
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    switch (type) {
        case Msg::PackObjType_Character:
            CopyTexts(info, CharaMstDataManager::Instance()->GetMstById(id));
            break;
        case Msg::PackObjType_Equipment:
            CopyTexts(info, EquipMstDataManager::Instance()->GetEquipMst(id));
            break;
        case Msg::PackObjType_Material:
            CopyTexts(info, items.GetMaterialMstById(id));
            break;
        case Msg::PackObjType_GeneralItem:
            CopyTexts(info, items.GetGeneralItemMst(id));
            break;
        case Msg::PackObjType_BattleItem:
            CopyTexts(info, items.GetBattleItemMstById(id));
            break;
        default:
            // A type found neither here nor above keeps its empty texts; only Type and Id are
            // filled in.
            if (const PlainKind* kind = FindPlainKind(type)) info.NameId = kind->name;
    }
    return info;
}

ItemInfo ItemUtility::GetItemInfo(int32_t type, int32_t id, bool isSmall) {
    ItemInfo info = Describe(type, id);
    // Plain kinds are finished here. The size matters only for them, as the pictures loaded below
    // don't depend on isSmall.
    if (const PlainKind* kind = FindPlainKind(type)) {
        info.Icon = IconOf(*kind, isSmall);
        info.PossessionNum = OwnedOfPlainKind(type);
        return info;
    }
    // The count is filled in even when there is no asset manager to give a picture.
    const auto takeItem = [&](Msg::ItemType itemType) {
        if (auto* assets = AssetManager::Instance()) info.Icon = assets->LoadItemIcon(id, itemType);
        info.PossessionNum = OwnedItems(itemType, id);
    };
    AssetManager* assets = AssetManager::Instance();
    switch (type) {
        case Msg::PackObjType_Material:
            takeItem(Msg::Material);
            break;
        case Msg::PackObjType_GeneralItem:
            takeItem(Msg::GeneralItem);
            break;
        case Msg::PackObjType_BattleItem:
            takeItem(Msg::BattleItem);
            break;
        // Characters, equipment, borders and pins get a picture only, so their PossessionNum stays
        // 0.
        case Msg::PackObjType_Character:
            if (assets) info.Icon = assets->LoadCharacterIcon(id);
            break;
        case Msg::PackObjType_Equipment:
            if (assets) info.Icon = assets->LoadEquipIcon(id);
            break;
        case Msg::PackObjType_Border:
            if (assets) info.Icon = assets->LoadAvatarBorder(id);
            break;
        case Msg::PackObjType_Pin:
            if (assets) info.Icon = assets->LoadAvatarPin(id);
            break;
        default:
            break;
    }
    return info;
}

bool ItemUtility::IsResourceItem(int32_t type) {
    // The range test relies on the numbering of PackObjType: the resources must stay together
    // between Rice and Elixir. The gems are named separately.
    return (type >= Msg::PackObjType_Rice && type <= Msg::PackObjType_Elixir) ||
           type == Msg::PackObjType_Gem || type == Msg::PackObjType_PaidGem;
}

std::vector<int32_t> ItemUtility::GetMaterialDropAreaIdList(int32_t materialMstId) {
    std::vector<int32_t> areas;
    // Scans all normal areas on each call. An area is added at most once, and the result keeps the
    // order of the master list.
    for (const NormalAreaMst& area : QuestMstDataManager::Instance()->NormalAreaMstList)
        if (std::ranges::find(area.DropMaterialMstIdList, materialMstId) != area.DropMaterialMstIdList.end())
            areas.push_back(area.Id);
    return areas;
}

engine::SpriteRef ItemUtility::GetResourceIcon(int32_t type, bool isSmall) {
    const bool isStored = type >= Msg::PackObjType_Rice && type <= Msg::PackObjType_Elixir;
    // The pointer is dereferenced without a test, so each type numbered from Rice to Elixir needs
    // a row in PlainKinds.
    return isStored ? IconOf(*FindPlainKind(type), isSmall) : nullptr;
}

}  // namespace game
