/*
 * Checks and takes a player's login bonuses in a single request. The handler walks the event
 * campaigns and then the daily bonuses of the master data, and hands those that are open to one
 * shared lambda. What was given is remembered in a record for each bonus: the number of gifts so
 * far and the time of the last one. A second request on the same day reports the gift again but
 * gives nothing.
 */
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/util/DateTime.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Times.h"

// The login bonuses: one that never ends, and those of events. Each gives one day's gift a day.
namespace game::localserver {
namespace {

Msg::LoginBonusRecord& RecordOf(Msg::PlayerData& player, Msg::LoginBonusType type, int32_t id) {
    // Type and id share one key, so bonuses of different types may have the same id: type 2 with
    // id 3 gives 515. The ids must stay below 256 for that.
    return FindOrAdd(*player.mutable_login_bonus_record_list(), &Msg::LoginBonusRecord::type_id,
                     &Msg::LoginBonusRecord::set_type_id, type << 8 | id);
}

// A campaign without a date begins when the account is made.
int64_t FirstDayOf(const LoginBonusEventMst& event, const Msg::PlayerData& player) {
    if (event.StartDateStr.empty()) return DayOf(player.login_data().create_time());
    return DateTime::Parse(event.StartDateStr, "yyyy/MM/dd").value_or(DateTime()).MillisecondsSince1970() /
           Day;
}

Msg::ResultCode CheckAndTakeLoginBonus(Call& call, const Msg::CheckAndTakeLoginBonusReq&,
                                       Msg::CheckAndTakeLoginBonusAns& answer) {
    const LoginBonusMstDataManager& tables = *LoginBonusMstDataManager::Instance();
    const int64_t today = DayOf(call.now);
    const auto take = [&](Msg::LoginBonusType type, int32_t id, const auto& rewards) {
        Msg::LoginBonusRecord& record = RecordOf(call.player, type, id);
        // A clock that was set back to an earlier day gives no gift either.
        const bool isNewDay = today > DayOf(record.last_update_time());
        auto& taken = *answer.add_taken_login_bonus_list();
        taken.set_type(type);
        taken.set_id(id);
        taken.set_is_taken(isNewDay);
        const auto days = static_cast<int32_t>(rewards.size());
        if (!isNewDay) {
            // The value already counts today's gift, so the index steps back by one: value 7 of 7
            // days gives 13 % 7 = 6, the last gift.
            taken.set_index((record.value() + days - 1) % days);
            return;
        }
        taken.set_index(record.value() % days);
        for (const auto& item : rewards[static_cast<size_t>(taken.index())]->ItemList)
            Give(call.player,
                 MakePackObj(static_cast<Msg::PackObjType>(item.ItemType), item.ItemId, item.ItemValue),
                 call.now);
        record.set_value(record.value() + 1);
        record.set_last_update_time(call.now);
    };

    for (const LoginBonusEventMst& event : tables.LoginBonusEventMstList) {
        const int64_t day = today - FirstDayOf(event, call.player);
        // The bound on the value ends an event after its last gift, where a daily bonus starts
        // again at index 0. It also keeps an empty list away from the `%` in `take`.
        if (event.IsValid && day >= 0 && day < event.RunningDay &&
            RecordOf(call.player, Msg::EventLoginBonus, event.Id).value() < std::ssize(event.RewardList))
            take(Msg::EventLoginBonus, event.Id, event.RewardList);
    }
    for (const LoginBonusDailyMst& bonus : tables.LoginBonusDailyMstList)
        if (bonus.IsValid && !bonus.RewardList.empty())
            take(Msg::DailyLoginBonus, bonus.Id, bonus.RewardList);
    return Msg::Success;
}

}  // namespace

void AddLoginBonusHandlers(Handlers& handlers) { handlers.Add(CheckAndTakeLoginBonus); }

}  // namespace game::localserver
