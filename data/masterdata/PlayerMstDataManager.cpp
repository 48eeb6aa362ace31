/*
 * Loads the tables about the player and answers questions on levels, experience and guild avatars
 * from them. SetupFromMstData has to run before the getters are of use: it reads the level and
 * avatar lists, then the rules in SystemConst, some of which need converting or parsing first. The
 * level getters lean on one another, and they take the last row of LevelMstList for the highest
 * level, so the rows must be in rising order.
 */
#include "data/masterdata/PlayerMstDataManager.h"

#include <algorithm>
#include <chrono>
#include <optional>

#include "engine/base/Log.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

// A date such as "2,29", in that year. A day after the month's end stands for its last day.
std::optional<DateTime> ReadMonthDay(std::string_view text, int year) {
    const auto parts = StringExtension::Split(text, ',');
    if (parts.size() != 2) return {};
    const int month = StringExtension::ToInt(parts[0], 0), day = StringExtension::ToInt(parts[1], 0);
    if (month < 1 || month > 12 || day < 1) return {};
    // The calendar supplies the month's length, so leap years count: "2,29" stays the 29th in 2024
    // and becomes the 28th in 2023.
    const std::chrono::year_month_day_last last{
        std::chrono::year(year),
        std::chrono::month_day_last(std::chrono::month(static_cast<unsigned>(month)))};
    return DateTime(year, month, std::min(day, static_cast<int>(static_cast<unsigned>(last.day()))));
}

// "3,1;3,15;12,24;12,31" are two periods.
std::vector<DateTime> ReadPeriods(std::string_view text) {
    const auto dates = StringExtension::Split(text, ';');
    const int year = DateTime::Now().Year();
    std::vector<DateTime> periods;
    // Steps by pairs; a last date without a partner is ignored.
    for (size_t i = 0; i + 1 < dates.size(); i += 2) {
        const auto begin = ReadMonthDay(dates[i], year), end = ReadMonthDay(dates[i + 1], year);
        // One unreadable date drops its whole pair, which keeps begins at even and ends at odd
        // positions.
        if (begin && end) {
            periods.insert(periods.end(), {*begin, *end});
        } else {
            engine::Log::Warning("Master data: {0} to {1} is no period for news", dates[i], dates[i + 1]);
        }
    }
    return periods;
}

}  // namespace

PlayerMstDataManager::PlayerMstDataManager() = default;
PlayerMstDataManager::~PlayerMstDataManager() = default;

void PlayerMstDataManager::Clear() {
    LevelMstList.Clear();
    AvatarMstList.clear();
    GuildAvatarList.Clear();
}

bool PlayerMstDataManager::SetupFromMstData() {
    // Both tables are dereferenced below without a check, so setup must stop here if one is
    // absent.
    if (!HasMstTables({"system_const", "profile_avatar_id"})) return false;
    if (!ReadMstTables(LevelMstList, GuildAvatarList)) return false;

    const MasterTable& avatars = *FindMstTable("profile_avatar_id");
    // Emptied first, or a second setup would list every id twice.
    AvatarMstList.clear();
    for (const MasterRecord& record : avatars.AllRecords()) AvatarMstList.push_back(record.IntID());
    MaxPin = avatars.GetIntAttributeValue("n_pin_max", 1);
    MaxBorder = avatars.GetIntAttributeValue("n_border_max", 1);

    const MasterTable& rules = *FindMstTable("system_const");
    SystemConst.Read(rules);
    // Despite its name the field holds seconds: 2 in the table becomes 120.
    SystemConst.PvpWarningMinute = 60 * rules.GetIntAttributeValue("n_pvp_warning_minute", 1);
    for (int i = 0; i < 7; ++i)
        SystemConst.PvpLeaguePoint[i] = rules.GetIntAttributeValue("n_league_" + std::to_string(i));
    SystemConst.IsReleaseGuild = rules.GetIntAttributeValue("n_guild_release_flag") > 0;
    SystemConst.IsReleaseGlobalChat = rules.GetIntAttributeValue("n_is_release_global_chat") > 0;
    SystemConst.IsOpenFAQ = rules.GetIntAttributeValue("n_faq") == 1;
    // Without a text the periods stay as they were.
    if (const std::string news = rules.GetStringAttributeValue("s_news_date"); !news.empty())
        SystemConst.NewsDate = ReadPeriods(news);
    // This table is optional; without it DefaultBorderId keeps its value.
    if (const MasterTable* start = FindMstTable("player_initialization"))
        SystemConst.DefaultBorderId = start->GetIntAttributeValue("n_default_border");
    return true;
}

const PlayerLevelMstData& PlayerMstDataManager::GetLevelMst(int32_t level) const {
    // Static, so that the reference returned for an empty list outlives the call.
    static const PlayerLevelMstData none;
    if (const PlayerLevelMstData* row = LevelMstList.Find(level)) return *row;
    return LevelMstList.empty() ? none : LevelMstList.back();
}

int32_t PlayerMstDataManager::GetPlayerLevelMax() const {
    return LevelMstList.empty() ? 0 : LevelMstList.back().Level;
}

// Here exp is the total since the start, not the part within the level. If level 3 begins at 100
// and level 4 at 300, a total of 150 gives 50 / 200 = 0.25.
float PlayerMstDataManager::LevelProgress(int32_t level, int64_t exp) const {
    if (level >= GetPlayerLevelMax()) return 1;
    const PlayerLevelMstData* row = LevelMstList.Find(level);
    const int64_t begin = row ? row->AccumulateExp : 0;
    const int64_t length = GetLevelMst(level + 1).AccumulateExp - begin;
    // Avoids a division by zero when the next row begins no later than this one.
    if (length <= 0) return 0;
    return std::clamp(static_cast<float>(exp - begin) / static_cast<float>(length), 0.0f, 1.0f);
}

int32_t PlayerMstDataManager::CalcSumExp(int32_t level) const {
    int64_t sum = 0;
    // The level's own row is left out, since its experience leads to the next level. With 100 and
    // 200 needed for levels 1 and 2, level 3 gives 300 and level 1 gives 0.
    for (const PlayerLevelMstData& row : LevelMstList)
        if (row.Level >= 1 && row.Level < level) sum += row.NecessaryExp;
    return static_cast<int32_t>(sum);
}

// The pointers lead into GuildAvatarList, so they must not be kept past Clear.
std::vector<const GuildAvatarMstData*> PlayerMstDataManager::GetGuildAvatarList(int32_t type) const {
    std::vector<const GuildAvatarMstData*> avatars;
    for (const GuildAvatarMstData& avatar : GuildAvatarList)
        if (avatar.Type == type) avatars.push_back(&avatar);
    return avatars;
}

}  // namespace game
