/*
 * Loads the login bonuses, ties each to the rewards of its group, and converts their dates from
 * the server's clock to the device's. SetupFromMstData reads the reward lists first, because the
 * bonuses keep pointers into them. The date functions add the begin of the bonuses' day, which
 * they take from the singleton, so they give proper results only after the setup.
 */
#include "data/masterdata/LoginBonusMstDataManager.h"

#include <algorithm>
#include <optional>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {
namespace {

constexpr const char* SettingTable = "LoginBonus_setting";
constexpr const char* DateFormat = "yyyy/MM/dd";

// From midnight to the begin of the bonuses' day, by the server's clock.
TimeSpan DayBegins() {
    // The hour is in the hundreds: 500 gives 5 hours. The last two digits are dropped.
    return TimeSpan::FromHours(LoginBonusMstDataManager::Instance()->DailyLoginBonusResetTime / 100);
}
// How far the device's local time is ahead of the server's.
TimeSpan ToDevice() {
    // Both offsets are in seconds. A device at +32400 and a server at -18000 give 50400 seconds,
    // or 14 hours.
    return TimeSpan::FromSeconds(DateTimeUtil::ClientTimezoneOffset - DateTimeUtil::ServerTimezoneOffset);
}

std::optional<DateTime> ReadDate(const std::string& text) {
    const auto date = DateTime::Parse(text, DateFormat);
    if (!date)
        engine::LogOnce(engine::Log::Level::Warning,
                        engine::Format("Master data: a login bonus has \"{0}\" for a date", text));
    return date;
}

// The player's first day, by the server's clock; none before a login.
std::optional<DateTime> AccountDay() {
    const Player* player = PlayerManager::Player();
    if (!player) return {};
    // Moving the time back by the begin of the day makes an account created at 3 o'clock, with
    // days that begin at 5, belong to the day before.
    return DateTimeUtil::ConvertUnixTimeToDateTime(player->BaseAttr->LoginData.CreateTime,
                                                   DateTimeUtil::ServerTimezoneOffset) -
           DayBegins();
}

// The rewards are taken in the order of their table, which thus decides which day each is for.
// They must outlive the bonuses that point to them.
template <class Bonus>
void ReadBonuses(MstList<Bonus>& bonuses, const MstList<LoginBonusRewardMst>& rewards) {
    bonuses.Read([&](Bonus& bonus) {
        for (const LoginBonusRewardMst& reward : rewards)
            if (reward.GroupId == bonus.GroupId) bonus.RewardList.push_back(&reward);
        return true;
    });
}

}  // namespace

LoginBonusRewardMst::LoginBonusRewardMst() {
    // The columns are numbered from 1 up to this count, which is capped at 100 whatever the table
    // claims.
    const int kinds = std::min(Attribute("n_item_kind_max", 1), 100);
    for (int i = 1; i <= kinds; ++i) {
        const Item item{IntNo("n_item{0}_id", i), IntNo("n_item{0}_type", i), IntNo("n_item{0}_value", i)};
        // A type of 0 or less marks an unused slot, so ItemList can be shorter than the count.
        if (item.ItemType > 0) ItemList.push_back(item);
    }
}

// The date can change on the way to the device: with days from 5 o'clock and a device 6 hours
// behind the server, "2020/03/09" becomes 23:00 the day before and gives "2020/03/08".
std::string LoginBonusEventMst::GetStartDateFormat() const {
    auto first = Id >= 2 ? ReadDate(StartDateStr) : AccountDay();
    if (!first) return {};
    if (Id >= 2) first = *first + DayBegins();
    return (*first + ToDevice()).Format(DateFormat);
}

// The start counts as a day: 7 days from 2020/03/09 add 6 and end on 2020/03/15, before the shift
// to the device's clock.
std::string LoginBonusEventMst::GetEndDateFormat() const {
    auto first = Id >= 2 ? ReadDate(StartDateStr) : AccountDay();
    if (!first) return {};
    // The first bonus has a day more.
    const TimeSpan length =
        Id >= 2 ? TimeSpan::FromDays(RunningDay - 1) + DayBegins() : TimeSpan::FromDays(RunningDay);
    return (*first + length + ToDevice()).Format(DateFormat);
}

LoginBonusMstDataManager::LoginBonusMstDataManager() = default;
LoginBonusMstDataManager::~LoginBonusMstDataManager() = default;

void LoginBonusMstDataManager::Clear() { ClearMstTables(LoginBonusDailyMstList, LoginBonusEventMstList); }

bool LoginBonusMstDataManager::SetupFromMstData() {
    // The tables named here are dereferenced below without a null test.
    if (!HasMstTables({SettingTable, LoginBonusDailyMstList.Table(), LoginBonusEventMstList.Table()}) ||
        !ReadMstTables(dailyRewards_, eventRewards_))
        return false;
    const MasterTable& setting = *FindMstTable(SettingTable);
    ReleaseStartDate = setting.GetStringAttributeValue("s_release_start_date");
    ReleaseEndDate = setting.GetStringAttributeValue("s_release_end_date");
    // Kept as an attribute of the daily table, but used for the event bonuses too.
    DailyLoginBonusResetTime =
        FindMstTable(LoginBonusDailyMstList.Table())->GetIntAttributeValue("n_reset_time");
    ReadBonuses(LoginBonusDailyMstList, dailyRewards_);
    ReadBonuses(LoginBonusEventMstList, eventRewards_);
    return true;
}

bool LoginBonusMstDataManager::IsRelease() const {
    const auto start = ReadDate(ReleaseStartDate), end = ReadDate(ReleaseEndDate);
    if (!start || !end) return false;
    // The dates and the begin of the day are the server's, so the present time must be as well.
    // With 500, the period runs from 5 o'clock on the start date to 5 o'clock on the end date.
    const DateTime now = DateTimeUtil::ConvertUnixTimeToDateTime(DateTimeUtil::GetNowTimestamp(),
                                                                 DateTimeUtil::ServerTimezoneOffset);
    return *start + DayBegins() <= now && now <= *end + DayBegins();
}

std::string LoginBonusMstDataManager::ResetClientTimeFormat() const {
    // The date is arbitrary, since only the time of day is printed. It lets the sum pass midnight:
    // 5 o'clock and 20 hours more give "01:00".
    return (DateTime(2000, 1, 1) + DayBegins() + ToDevice()).Format("HH:mm");
}

}  // namespace game
