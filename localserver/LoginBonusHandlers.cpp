#include <cstdio>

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

// Counted from 1970 on. Days turn at a time such as 500, which is 5 o'clock.
int64_t DayOf(int64_t time, int32_t resetTime) {
    return (time - (resetTime / 100 * 60 + resetTime % 100) * Minute) / Day;
}

Msg::LoginBonusRecord& RecordOf(Msg::PlayerData& player, Msg::LoginBonusType type, int32_t id) {
    return FindOrAdd(*player.mutable_login_bonus_record_list(), &Msg::LoginBonusRecord::type_id,
                     &Msg::LoginBonusRecord::set_type_id, type << 8 | id);
}

// "2026/07/01"; 0 for what is no date.
int64_t TimeOf(const std::string& date) {
    int year = 0, month = 0, day = 0;
    if (std::sscanf(date.c_str(), "%d/%d/%d", &year, &month, &day) != 3) return 0;
    return DateTime(year, month, day).MillisecondsSince1970();
}

Msg::ResultCode CheckAndTakeLoginBonus(Call& call, const Msg::CheckAndTakeLoginBonusReq&,
                                       Msg::CheckAndTakeLoginBonusAns& answer) {
    const LoginBonusMstDataManager& tables = *LoginBonusMstDataManager::Instance();
    // `count` gifts were taken before; the record tells when the last one was.
    const auto take = [&](Msg::LoginBonusType type, int32_t id, int32_t resetTime, const auto& rewards) {
        Msg::LoginBonusRecord& record = RecordOf(call.player, type, id);
        const bool isNewDay = DayOf(call.now, resetTime) > DayOf(record.last_update_time(), resetTime);
        auto& taken = *answer.add_taken_login_bonus_list();
        taken.set_type(type);
        taken.set_id(id);
        taken.set_is_taken(isNewDay);
        const auto days = static_cast<int32_t>(rewards.size());
        if (!isNewDay) {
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
        const int64_t begin =
            event.StartDateStr.empty() ? call.player.login_data().create_time() : TimeOf(event.StartDateStr);
        const int64_t day = DayOf(call.now, event.ResetTime) - DayOf(begin, event.ResetTime);
        if (event.IsValid && day >= 0 && day < event.RunningDay &&
            RecordOf(call.player, Msg::EventLoginBonus, event.Id).value() < std::ssize(event.RewardList))
            take(Msg::EventLoginBonus, event.Id, event.ResetTime, event.RewardList);
    }
    for (const LoginBonusDailyMst& bonus : tables.LoginBonusDailyMstList)
        if (bonus.IsValid && !bonus.RewardList.empty())
            take(Msg::DailyLoginBonus, bonus.Id, tables.DailyLoginBonusResetTime, bonus.RewardList);
    return Msg::Success;
}

}  // namespace

void AddLoginBonusHandlers(Handlers& handlers) { handlers.Add(CheckAndTakeLoginBonus); }

}  // namespace game::localserver
