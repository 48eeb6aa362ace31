#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/Assets.h"

namespace game {

// Picture, name and number of anything that can be given or owned. Names and descriptions are text ids, which
// may be empty.
struct ItemInfo {
    int32_t Type = 0;  // a PackObjType
    int32_t Id = 0;    // in the master data; 0 for kinds of which there is only one
    engine::SpriteRef Icon;
    std::string NameId, DescId;
    int32_t Rarity = 0;         // in stars
    int32_t PossessionNum = 0;  // how much of it the player has
};

// What has come to the bag since the player last left it.
struct ItemBadgeData {
    int32_t Id = 0;      // an item's record, a kind of equipment, or 0 for a whole tab
    bool IsNew = false;  // the player had none before
    int32_t AddNum = 0;
};

// The tabs of the player's bag.
enum class InventoryItemType : int32_t { Battle = 0, Equip = 1, Material = 2, General = 3 };

// Looks up rewards and costs, whatever they are.
class ItemUtility {
public:
    // The type is a PackObjType. Small icons are for lines of text; only resources have them.
    static ItemInfo GetItemInfo(int32_t type, int32_t id, bool isSmall);
    static ItemInfo Describe(int32_t type, int32_t id);  // the same without icon and count
    static bool IsResourceItem(int32_t type);            // the town's resources, and gems
    // The quest areas where a material is found.
    static std::vector<int32_t> GetMaterialDropAreaIdList(int32_t materialMstId);

    // Of rice, iron, recruits and elixir; none for all else.
    static engine::SpriteRef GetResourceIcon(int32_t type, bool isSmall);

    // --- New things, compared with the last visit to the bag ---
    static ItemBadgeData GetDiffCountBadge(int32_t itemDataId);
    // For all pieces of equipment of the same kind and level.
    static ItemBadgeData GetEquipDiffCountBadge(int32_t equipMstId, int32_t level);
    // A badge for each item of the tab of which the player has more than before. The tab of equipment has a
    // single badge, with the number of such kinds.
    static std::vector<ItemBadgeData> getDiffCountCategoryBadgeList(InventoryItemType category);
    static int32_t getAllItemDiffCountBadgeNum();
};

}  // namespace game
