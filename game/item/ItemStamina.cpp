/*
 * Maps an item's effect type to the matching stamina of the player, reading the present value from
 * his own data and the maximum from the tables. Both are read anew at each call, so a result is a
 * snapshot that a later use of an item doesn't update.
 */
#include "game/item/ItemStamina.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

std::optional<ItemStamina> ItemStamina::Of(int32_t effectType) {
    enum : int32_t { QuestStamina = 1, RaidStamina = 2, DuelStamina = 3 };
    const BaseAttrComponent& own = *PlayerManager::Player()->BaseAttr;
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    switch (effectType) {
        case QuestStamina:
            // This maximum depends on the player's level; the other two are constants of the
            // system.
            return ItemStamina{Msg::PackObjType_FullQuestStamina, own.GetStamina().CurrentStamina,
                               rules.GetLevelMst(own.BaseData.Level).MaxStaminaNum, own.IsStaminaMax()};
        case RaidStamina:
            return ItemStamina{Msg::PackObjType_FullGuildBossStamina, own.GetGigantStamina().CurrentStamina,
                               rules.SystemConst.GigantStaminaMax, own.IsGigantStaminaMax()};
        case DuelStamina:
            return ItemStamina{Msg::PackObjType_FullPvpStamina, own.GetDuelStamina().CurrentStamina,
                               rules.SystemConst.DuelStaminaMax, own.IsDuelStaminaMax()};
        default:
            // An unknown effect type is no error: callers test the result before they use it.
            return {};
    }
}

}  // namespace game
