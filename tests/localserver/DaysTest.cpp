/*
 * Checks that a server day begins at five in the morning on the local clock, and that one visit a
 * day is enough for all daily rewards, in several time zones and across clock changes. Visit plays
 * the client: it syncs, sets the client's clock to the test's time, asks for what is on offer and
 * counts what was granted. Calling it twice at the same moment shows that nothing is given twice.
 * A Zone has to live as long as local times are computed, since it changes the whole process.
 */
#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <ostream>

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/base/Clock.h"
#include "framework/shared/DateTimeUtil.h"
#include "localserver/Lists.h"
#include "localserver/Times.h"
#include "tests/localserver/HandlersFixture.h"

using namespace game;
using namespace game::localserver;

namespace {

// These strings hold the rules for the clock changes themselves. Their sign is reversed: EST5 is
// five hours behind universal time, JST-9 nine hours ahead.
constexpr const char *NewYork = "EST5EDT,M3.2.0,M11.1.0", *Berlin = "CET-1CEST,M3.5.0,M10.5.0/3",
                     *Tokyo = "JST-9", *Kolkata = "IST-5:30";

// The time zone of this machine, until the end of the block.
class Zone {
public:
    explicit Zone(const char* name) { Set(name); }
    // An empty former value removes the variable, so one that was set but empty is not told apart
    // from one that was unset.
    ~Zone() { Set(former_.empty() ? nullptr : former_.c_str()); }

private:
    static void Set(const char* name) {
        name ? setenv("TZ", name, 1) : unsetenv("TZ");
        // Makes the C library read the variable again.
        tzset();
    }
    // Initialised before the constructor's body sets the new zone, so it holds the old one. It is
    // a copy because setenv may invalidate the pointer from getenv.
    const std::string former_ = std::getenv("TZ") ? std::getenv("TZ") : "";
};

// Turns a day number and a time on the wall clock into universal milliseconds. In Tokyo, day 0 at
// 5:00 gives 18,000,000 - 32,400,000 = -14,400,000.
int64_t LocalTime(int64_t day, int64_t timeOfDay) {
    return DateTime::Since1970(day * Day + timeOfDay, DateTime::Kind::Local)
        .ToUniversal()
        .MillisecondsSince1970();
}

struct Rewards {
    int passGifts = 0, missionChests = 0, dungeonWins = 0, loginBonuses = 0, freeDraws = 0;
    bool operator==(const Rewards&) const = default;
};
// GoogleTest finds this function by its name and uses it in failure messages.
void PrintTo(const Rewards& rewards, std::ostream* out) {
    *out << rewards.passGifts << " gifts of the pass, " << rewards.missionChests << " mission chests, "
         << rewards.dungeonWins << " dungeon wins, " << rewards.loginBonuses << " login bonuses, "
         << rewards.freeDraws << " free draws";
}

class DaysTest : public HandlersFixture {
protected:
    // Visit changes static clock values that outlive the test, so they are set up anew for the
    // tests after it.
    ~DaysTest() override { DateTimeUtil::Init(); }

    // Takes everything that the server gives, and that the client offers.
    void Visit(Rewards& rewards) {
        ForgetWrongClock(player, now);
        Ask<Msg::SyncPlayerDataAns>(Msg::SyncPlayerDataReq());
        DateTimeUtil::SetServerTimestamp(now);
        // Computed at each visit, because the offset changes with the clocks during the winter.
        DateTimeUtil::ClientTimezoneOffset = DateTimeUtil::ServerTimezoneOffset =
            engine::Clock::UtcOffsetSeconds(now);
        items.UpdateDirtyData(player, SyncType::All, true);

        // The request goes out only if the client would offer the bonus, so a wrong decision on
        // that side costs a reward too.
        if (bonuses.IsEnableReceiveLoginBonus()) {
            bonuses.LastReceivedLoginBonusTime = now;
            const auto answer = Ask<Msg::CheckAndTakeLoginBonusAns>(Msg::CheckAndTakeLoginBonusReq());
            rewards.loginBonuses += answer.taken_login_bonus_list().rbegin()->is_taken();
        }
        rewards.passGifts += Ask<Msg::TakeVipRewardAns>(Msg::TakeVipRewardReq()).result() == Msg::Success;
        rewards.missionChests += OpensLastChest();
        // A copy, since the battles fought in the loop change the player.
        const auto dungeons = player.daily_dungeon_list();
        for (const Msg::DailyDungeon& dungeon : dungeons)
            if (now < dungeon.end_time() && !FindArea(player.daily_dungeon_record_list(), dungeon.area_id()))
                rewards.dungeonWins += WinsIn(dungeon.area_id());
        const TimeSpan reset = GachaMstDataManager::Instance()->GetGachaResetTime().TimeOfDay();
        if (items.CanPlayFreeGacha(1, reset)) rewards.freeDraws += DrawsForFree();
    }
    bool OpensLastChest() {
        player.mutable_daily_mission_data()->set_daily_mission_point(1000);
        Msg::TakeDailyMissionRewardReq request;
        // Each pass overwrites the id, so the last chest of the list is the one that is asked for.
        for (const auto& chest : DailyMissionDataManager::Instance()->DailyMissionBounsMstList)
            request.set_reward_id(chest.id);
        return Ask<Msg::TakeDailyMissionRewardAns>(request).result() == Msg::Success;
    }
    bool WinsIn(int32_t dungeon) {
        player.mutable_stamina()->set_quest_stamina(100);
        Msg::StartQuestBattleExReq start;
        start.set_quest_type(Msg::QuestType_DailyDungeon);
        start.set_quest_id(dungeon * 100 + 1);
        Msg::EndQuestBattleExReq end;
        end.set_quest_type(start.quest_type());
        end.set_quest_id(start.quest_id());
        end.set_is_won(true);
        // The end is sent only if the start was accepted.
        return Ask<Msg::StartQuestBattleExAns>(start).result() == Msg::Success &&
               Ask<Msg::EndQuestBattleExAns>(end).result() == Msg::Success;
    }
    bool DrawsForFree() {
        Msg::PlayGachaReq request;
        request.set_event_gacha_id(1);
        request.set_play_gacha_by(Msg::ByDailyFreeGacha);
        return Ask<Msg::PlayGachaAns>(request).result() == Msg::Success;
    }

    // What the client knows, and decides by.
    ItemComponent items;
    RewardComponent bonuses;
};

TEST_F(DaysTest, BeginAtFiveOnTheClocksOfTheMachine) {
    for (const char* name : {NewYork, Berlin, Tokyo, Kolkata}) {
        const Zone zone(name);
        const int64_t first = DayOf(now);
        // 366 days take in both changes of the clocks, where a day lasts 23 or 25 hours.
        for (int64_t day = first; day < first + 366; ++day) {
            EXPECT_EQ(BeginOf(day), LocalTime(day, 5 * Hour)) << name;
            EXPECT_EQ(DayOf(BeginOf(day)), day) << name;
            // One millisecond before five still belongs to the day before.
            EXPECT_EQ(DayOf(BeginOf(day) - 1), day - 1) << name;
        }
    }
}

// The player comes once a day, a little earlier or later each time, in a winter with both changes of the
// clocks.
TEST_F(DaysTest, OneVisitADayBringsAllDailyRewards) {
    constexpr int Days = 170;
    const Msg::PlayerData newPlayer = player;
    // Hours between which the visits fall. 23 to 25 runs past midnight, which is still the same
    // server day; 5 to 6 touches its very begin.
    for (const auto& [name, from, to] :
         {std::tuple{NewYork, 18, 21}, {NewYork, 23, 25}, {Tokyo, 8, 10}, {Tokyo, 12, 13}, {Berlin, 5, 6}}) {
        const Zone zone(name);
        const int64_t first = DateTime(2023, 10, 15).MillisecondsSince1970() / Day;
        player = newPlayer;
        player.mutable_vip_data()->set_vip_type(2);
        // The pass ends just as the day after the last visit begins, so it covers each visited
        // day.
        player.mutable_vip_data()->set_vip_end_time(BeginOf(first + Days));
        bonuses.LastReceivedLoginBonusTime = 0;
        Rewards rewards;
        for (int64_t day = first; day < first + Days; ++day) {
            // The minute moves on by 47 a day and wraps within the span. From 18 to 21, day 19645
            // gives 95 minutes (19:35), the next 142 (20:22), then 9 (18:09), so visits lie more
            // or less than 24 hours apart.
            now = LocalTime(day, from * Hour + day * 47 % ((to - from) * 60) * Minute);
            Visit(rewards);
            Visit(rewards);  // brings nothing more
        }
        // Two dungeons are open on each day, hence twice as many wins.
        EXPECT_EQ(rewards, (Rewards{Days, Days, 2 * Days, Days, Days})) << name << " from " << from;
    }
}

// They let the next gift of a pass wait for 24 hours, and stored the times of the free draws themselves.
TEST_F(DaysTest, SavesOfEarlierVersionsLoseNoReward) {
    const Zone zone(Berlin);
    const int64_t today = DayOf(now);
    now = LocalTime(today, 19 * Hour);
    Msg::PlayerVipData& pass = *player.mutable_vip_data();
    pass.set_vip_type(2);
    pass.set_vip_end_time(now + 30 * Day);
    pass.set_vip_take_reward_time(LocalTime(today - 1, 21 * Hour));
    // At 19:00 this time is still two hours off, yet the gift is due, because a new day began at
    // five.
    pass.set_vip_next_takable_time(LocalTime(today, 21 * Hour));
    Msg::DailyFreeGachaRecord& draw = *player.add_daily_free_gacha_record_list();
    draw.set_event_gacha_id(1);
    // Eight is after today's begin, so taken as a real draw it would use up the one of today.
    draw.set_last_update_time(LocalTime(today, 8 * Hour));  // before the free draws came back
    Rewards rewards;
    Visit(rewards);
    Visit(rewards);
    EXPECT_EQ(rewards.passGifts, 1);
    EXPECT_EQ(rewards.freeDraws, 1);
}

TEST_F(DaysTest, AMissedDayLosesNoWelcomeGift) {
    constexpr int32_t LastGift = 10004;  // a hero
    int gifts = 0;
    // Fifteen visits, on days 0 to 28, with a missed day after each.
    for (int day = 0; day < 30; day += 2, now += 2 * Day) {
        const auto answer = Ask<Msg::CheckAndTakeLoginBonusAns>(Msg::CheckAndTakeLoginBonusReq());
        for (const auto& taken : answer.taken_login_bonus_list())
            gifts += taken.type() == Msg::EventLoginBonus && taken.is_taken();
    }
    EXPECT_EQ(gifts, 12);
    // The hero is counted in the save itself, to show that the last gift arrived, and just once.
    EXPECT_EQ(std::ranges::count(player.chara_data_list(), LastGift, &Msg::CharaData::chara_mst_id), 1);
}

}  // namespace
