/*
 * Adds the rewards to what the player holds and compares the sums with the limits of his stores.
 * HasStoreOverflow reduces the resulting list to a yes or no. Both need a current player.
 */
#include "game/item/StoreOverflows.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"

namespace game::item {

std::vector<Msg::PackObjData> StoreOverflows(const std::vector<Msg::PackObjData>& rewards) {
    const PlayerResourceDataShadow& stores = PlayerManager::Player()->BaseAttr->Resource;
    std::vector<Msg::PackObjData> overflows;
    for (const Msg::PackObjType type :
         {Msg::PackObjType_Rice, Msg::PackObjType_Iron, Msg::PackObjType_Recruit, Msg::PackObjType_Elixir}) {
        // Starting from the current amount lets several rewards of one type add up before the
        // limit is applied.
        int32_t amount = PlayerResourceDataShadowEx::Current(stores, type);
        for (const Msg::PackObjData& reward : rewards)
            if (reward.type() == type) amount += reward.num();
        Msg::PackObjData& overflow = overflows.emplace_back();
        overflow.set_type(type);
        // With 900 held, 300 rewarded and a limit of 1000, the result is 200; with a limit of
        // 1500, the -300 becomes 0.
        overflow.set_num(std::max(amount - PlayerResourceDataShadowEx::Max(stores, type), 0));
    }
    return overflows;
}

bool HasStoreOverflow(const std::vector<Msg::PackObjData>& rewards) {
    return std::ranges::any_of(StoreOverflows(rewards),
                               [](const auto& overflow) { return overflow.num() > 0; });
}

}  // namespace game::item
