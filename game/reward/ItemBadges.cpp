/*
 * Works out the badges for new things in the bag by comparing what the player holds now with the
 * state recorded earlier. Items are compared by record, through the numbers in
 * PreviousItemNumList; equipment is first grouped by kind and level from the present pieces and
 * the ids in PrevEquipDataIdList. Both ways meet in Compare for single badges. The lists for whole
 * tabs build on this, and the total for the bag is summed from those lists. Nothing here changes
 * the recorded state.
 */
#include "game/reward/ItemUtility.h"

#include <algorithm>
#include <map>

#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"

namespace game {
namespace {

// Seen 0 and held 4 gives a new badge with 4; seen 2 and held 5 gives 3, not new. When the number
// is the same or has dropped, AddNum stays 0.
ItemBadgeData Compare(int32_t id, int32_t seen, int32_t held) {
    if (held <= seen) return {id};
    return {id, seen == 0, held - seen};
}

ItemBadgeData BadgeOf(const ItemComponent& items, int32_t itemDataId) {
    const auto seen = items.PreviousItemNumList.find(itemDataId);
    // An item without an earlier number counts as seen 0, so it is new as soon as one is held.
    return Compare(itemDataId, seen == items.PreviousItemNumList.end() ? 0 : seen->second,
                   items.GetItemNum(itemDataId));
}

struct Count {
    int32_t seen = 0, held = 0;
};

// Counts equipment by kind and level. A piece that was seen and has grown since counts as seen at its present
// level.
std::map<std::pair<int32_t, int32_t>, Count> CountEquipment(const CharaComponent& charas) {
    std::map<std::pair<int32_t, int32_t>, Count> counts;
    for (const auto& equip : charas.EquipDataList.AllData())
        if (!equip->GetDeleted()) ++counts[{equip->EquipMstId, equip->Level}].held;
    // The list holds ids of single pieces, and those that can't be found any more are skipped. A
    // piece seen at level 3 and now at 4 adds one to both seen and held at level 4, so it raises
    // no badge.
    for (const int32_t id : charas.PrevEquipDataIdList)
        if (const auto equip = charas.GetEquipById(id)) ++counts[{equip->EquipMstId, equip->Level}].seen;
    return counts;
}

}  // namespace

ItemBadgeData ItemUtility::GetDiffCountBadge(int32_t itemDataId) {
    const Player* player = PlayerManager::Player();
    return player ? BadgeOf(*player->ItemAttr, itemDataId) : ItemBadgeData{itemDataId};
}

ItemBadgeData ItemUtility::GetEquipDiffCountBadge(int32_t equipMstId, int32_t level) {
    const Player* player = PlayerManager::Player();
    if (!player) return {equipMstId};
    // A kind and level that isn't in the map is inserted with zeros, which Compare turns into an
    // empty badge.
    const Count count = CountEquipment(*player->CharaAttr)[{equipMstId, level}];
    return Compare(equipMstId, count.seen, count.held);
}

std::vector<ItemBadgeData> ItemUtility::getDiffCountCategoryBadgeList(InventoryItemType category) {
    const Player* player = PlayerManager::Player();
    std::vector<ItemBadgeData> badges;
    if (category == InventoryItemType::Equip) {
        const auto counts =
            player ? CountEquipment(*player->CharaAttr) : decltype(CountEquipment(*player->CharaAttr))();
        badges.push_back({0, false, static_cast<int32_t>(std::ranges::count_if(counts, [](const auto& entry) {
                              return entry.second.held > entry.second.seen;
                          }))});
        return badges;
    }
    if (!player) return badges;
    const Msg::ItemType type = category == InventoryItemType::Battle     ? Msg::BattleItem
                               : category == InventoryItemType::Material ? Msg::Material
                                                                         : Msg::GeneralItem;
    for (const auto& item : player->ItemAttr->GetItemListByType(type)) {
        const ItemBadgeData badge = BadgeOf(*player->ItemAttr, item->Id);
        if (badge.AddNum > 0) badges.push_back(badge);
    }
    return badges;
}

// Counts kinds, not pieces: two kinds of equipment with more than before and one battle item that
// grew by 5 make 3. Taking front() relies on the equipment tab returning its one badge even
// without a player.
int32_t ItemUtility::getAllItemDiffCountBadgeNum() {
    int32_t sum = getDiffCountCategoryBadgeList(InventoryItemType::Equip).front().AddNum;
    for (const auto category :
         {InventoryItemType::Battle, InventoryItemType::Material, InventoryItemType::General})
        sum += static_cast<int32_t>(getDiffCountCategoryBadgeList(category).size());
    return sum;
}

}  // namespace game
