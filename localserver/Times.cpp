/*
 * Turns times into the server's days and back, and repairs times in a player's record that a wrong
 * clock has put into the future. ForgetWrongClock goes through the table of Limits by protobuf
 * reflection, which serves single and repeated parts alike. Buildings are handled apart from it by
 * EndLateWork, because how far ahead their times may lie depends on the work.
 */
#include "localserver/Times.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/util/DateTime.h"
#include "localserver/Town.h"

namespace game::localserver {

using google::protobuf::Message;

namespace {

// From midnight to the beginning of a day.
TimeSpan DayBegins() {
    // The table holds hours and minutes as one decimal number: 530 means 5 hours and 30 minutes.
    const int32_t hhmm = LoginBonusMstDataManager::Instance()->DailyLoginBonusResetTime;
    return {hhmm / 100 * Hour + hhmm % 100 * Minute};
}

constexpr int64_t LongestDay = Day + Hour;  // the day on which summer time ends

// How far in the future a time of the player's data may lie. Most of them are of the past, so they have 0.
struct Limit {
    // Names of fields in the schema: `part` in PlayerData, `time` in the message that `part`
    // holds. They are looked up while the program runs, so the compiler doesn't notice when a
    // field is renamed.
    const char* part;
    const char* time;
    int64_t ahead = 0;
};
constexpr Limit Limits[] = {
    {"login_data", "create_time"},
    {"stamina", "quest_stamina_last_updated_time"},
    {"stamina", "guild_boss_stamina_last_updated_time"},
    {"stamina", "pvp_stamina_last_updated_time"},
    {"vip_data", "vip_next_takable_time", LongestDay},
    {"daily_mission_data", "daily_mission_next_reset_time", LongestDay},
    {"daily_mission_data", "seven_days_mission_start_time"},
    {"login_bonus_record_list", "last_update_time"},
    {"daily_free_gacha_record_list", "last_update_time"},
    {"event_gacha_list", "end_time", FestivalLasts},
    {"icon_shop_data", "expired_time", AvatarOffersLast},
    {"daily_dungeon_list", "end_time", LongestDay},
    {"event_dungeon_list", "end_time", EventDungeonLasts},
    {"pvp_log_list", "log_time"},
    {"guild_post_list", "post_time"},
    {"internal_guild_boss_log_list", "log_time"},
};

void ReplaceFutureTime(Message& record, const Limit& limit, int64_t now) {
    const auto* time = record.GetDescriptor()->FindFieldByName(limit.time);
    // The field must be an int64, as GetInt64 reads no other type. A time exactly at the limit
    // stays.
    if (record.GetReflection()->GetInt64(record, time) > now + limit.ahead)
        record.GetReflection()->SetInt64(&record, time, now);
}

// Ends a building's work if it has more time left than work that begins now: it was begun while the clock was
// ahead.
void EndLateWork(Msg::BuildingData& building, int64_t now) {
    const int32_t type = building.type(), task = building.task_id(), count = building.task_value();
    // Without a row the length of the work is unknown, and the time stays. Row times are in
    // seconds: 3 pieces of 60 seconds may end up to 180,000 ms from now.
    const auto isTooLate = [now](int64_t end, const auto* row, int64_t times = 1) {
        return row && end > now + times * row->Time * 1000;
    };
    if (isTooLate(building.upgrade_end_time(), BuildingRules().GetUpgradeMst(type, building.level() + 1)))
        building.set_upgrade_end_time(now);
    // For the Academy, task and count together choose the row, whose time holds for the whole
    // work. Elsewhere the row's time is for one piece and is multiplied by the count.
    if (type == Msg::Academy
            ? isTooLate(building.task_end_time(), BuildingRules().GetAcademySettingMst(task, count))
            : isTooLate(building.task_end_time(), BuildingRules().FindTask(type, task), count))
        building.set_task_end_time(now);
    // A new building begins to gather when it is finished.
    const int64_t latest = std::max(now, building.upgrade_end_time());
    // Uses the upgrade's end as corrected above, so this has to come last.
    if (building.last_collection_time() > latest) building.set_last_collection_time(latest);
}

}  // namespace

int64_t DayOf(int64_t time) {
    const DateTime local = DateTime::Since1970(time).ToLocal();
    // Taking the beginning away before cutting to the date puts the early hours into the day
    // before: with 05:00, 04:59 on the 2nd belongs to the 1st.
    return (local - DayBegins()).Date().MillisecondsSince1970() / Day;
}

int64_t BeginOf(int64_t day) {
    // The product is read as local clock time, not as UTC; ToUniversal makes the change at the
    // end.
    const DateTime midnight = DateTime::Since1970(day * Day, DateTime::Kind::Local);
    return (midnight + DayBegins()).ToUniversal().MillisecondsSince1970();
}

void ForgetWrongClock(Msg::PlayerData& player, int64_t now) {
    const auto* reflection = player.GetReflection();
    for (const Limit& limit : Limits) {
        const auto* part = player.GetDescriptor()->FindFieldByName(limit.part);
        if (!part->is_repeated()) {
            // MutableMessage would create a part that the player hasn't got.
            if (reflection->HasField(player, part))
                ReplaceFutureTime(*reflection->MutableMessage(&player, part), limit, now);
            continue;
        }
        for (int i = 0; i < reflection->FieldSize(player, part); ++i)
            ReplaceFutureTime(*reflection->MutableRepeatedMessage(&player, part, i), limit, now);
    }
    for (Msg::BuildingData& building : *player.mutable_building_list()) EndLateWork(building, now);
}

}  // namespace game::localserver
