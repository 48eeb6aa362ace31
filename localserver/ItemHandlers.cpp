#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "localserver/Accounts.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Stamina.h"
#include "localserver/Times.h"

// What the player uses from his bag.
namespace game::localserver {
namespace {

// Adds as much stamina as the player can have, on top of what he has.
bool GiveStamina(Msg::PlayerData& player, int32_t kind, int64_t now) {
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    switch (kind) {
        case 1:
            return SpendQuestStamina(player, -rules.GetLevelMst(player.base_data().level()).MaxStaminaNum,
                                     now);
        case 2:
            return SpendTitanStamina(player, -rules.SystemConst.GigantStaminaMax, now);
        case 3:
            return SpendArenaStamina(player, -rules.SystemConst.DuelStaminaMax, now);
        default:
            return false;
    }
}

void StartBoost(Msg::PlayerData& player, const GeneralItemMstData& item, int64_t now) {
    Msg::PlayerBuff& boost = FindOrAdd(*player.mutable_buff_list(), &Msg::PlayerBuff::type,
                                       &Msg::PlayerBuff::set_type, item.EffectType);
    boost.set_value(item.EffectParam2);
    boost.set_end_time(now + item.EffectParam1 * Hour);
    boost.set_item_id(item.Id);
}

// Removes the boosts that have ended after `since`. When the client sees that a boost is gone, it offers
// another one.
void RemoveEndedBoosts(Msg::PlayerData& player, int64_t since, int64_t now) {
    auto& boosts = *player.mutable_buff_list();
    const auto ended = std::ranges::remove_if(boosts, [=](const Msg::PlayerBuff& boost) {
        return boost.end_time() > since && boost.end_time() <= now;
    });
    boosts.erase(ended.begin(), ended.end());
}

void RemoveBoostsEndedSinceLogin(Msg::PlayerData& player, int64_t now) {
    RemoveEndedBoosts(player, player.login_data().last_login_time(), now);
}

// Boosts that ended while the player was away are removed at his first sync, not at the login, since the
// client can't offer another one before.
void RemoveOldBoosts(Call& call, const google::protobuf::Message& request, const google::protobuf::Message&) {
    if (request.GetDescriptor() == Msg::SyncPlayerDataReq::descriptor())
        RemoveEndedBoosts(call.player, 0, call.now);
}

Msg::ResultCode UseGeneralItem(Call& call, const Msg::UseGeneralItemReq& request, Msg::UseGeneralItemAns&) {
    enum : int32_t { Instant = 1, Booster = 2 };
    const GeneralItemMstData* item = ItemMstDataManager::Instance()->GetGeneralItemMst(request.item_id());
    if (!item || !Take(call.player, MakePackObj(Msg::PackObjType_GeneralItem, item->Id, 1)))
        return Msg::ItemIsNotEnough;
    if (item->Type == Booster) {
        StartBoost(call.player, *item, call.now);
        return Msg::Success;
    }
    return item->Type == Instant && GiveStamina(call.player, item->EffectType, call.now)
               ? Msg::Success
               : Msg::ItemIsNotExist;
}

}  // namespace

void GiveFirstItems(Msg::PlayerData& player, int64_t now) {
    enum : int32_t { Pie = 1, Roast = 2, Coffee = 3, SkipTicket = 4, Diary = 41, Scarecrow = 42 };
    for (const auto& [item, num] :
         {std::pair{Pie, 2}, {Roast, 1}, {Coffee, 1}, {SkipTicket, 3}, {Diary, 2}, {Scarecrow, 1}})
        Give(player, MakePackObj(Msg::PackObjType_GeneralItem, item, num), now);
}

void AddItemHandlers(Handlers& handlers) {
    handlers.Add(UseGeneralItem);
    handlers.AddTimedUpdate(RemoveBoostsEndedSinceLogin);
    handlers.AddFollowUp(RemoveOldBoosts);
}

}  // namespace game::localserver
