#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "data/masterdata/PackObj.h"
#include "framework/util/ThreadSingleton.h"

namespace Msg {
enum DailyMissionState : int;
}

namespace game {

struct DailyMissionRecordShadow;

// A task that comes again every day.
struct DailyMissionMst : MstRow {
    int32_t id = RecordId();
    int32_t category = Int("n_category");
    int32_t type = Int("n_type");
    int32_t value = Int("n_value");  // how much of it is asked for
    int32_t point = Int("n_point");
    std::string icon_id = Text("s_icon_id");
    std::string text = Text("s_text");
    std::string error_text = Text("s_error_text");
    std::string link = Text("s_link");  // where the player can do it

    int64_t Key() const { return id; }
    // How far the present player is; none before a login.
    std::shared_ptr<DailyMissionRecordShadow> Record() const;
    bool IsEnable() const;  // false when there is nothing left to build or upgrade
    static bool IsAllBuildingLevelMax();
};

// What the day's points are worth.
struct DailyMissionBounsMst : MstRow {
    DailyMissionBounsMst();

    int32_t id = RecordId();
    int32_t category = Int("n_category");
    int32_t point = Int("n_point");
    std::vector<PackObj> rewards;

    int64_t Key() const { return id; }
    bool Taken() const;
    bool Takable() const;
};

// A task of a new player's first days.
struct SevenDaysMissionMst : MstRow {
    int32_t id = RecordId();
    int32_t day = Int("n_Days");  // on which it opens, from 1 on
    int32_t type = Int("n_type");
    int32_t value = Int("n_value");
    int32_t value2 = Int("n_value_2");
    PackObj reward{Int("n_item_type"), Int("n_item_id"), Int("n_item_num")};
    std::string icon_id = Text("s_icon_id");
    std::string text = Text("s_text");
    std::string error_text = Text("s_error_text");
    std::string link = Text("s_link");

    int64_t Key() const { return id; }
    std::shared_ptr<DailyMissionRecordShadow> Record() const;
    int32_t Count() const;  // how often it must be done
    // The values in its text: a number, a quest's area and stage, a research, a building. The first value is
    // missing when there is no such research.
    std::optional<std::string> ValueText_1() const;
    std::string ValueText_2() const;
};

// The missions of the day and of a new player's first days.
class DailyMissionDataManager : public ThreadSingleton<DailyMissionDataManager> {
public:
    DailyMissionDataManager();
    ~DailyMissionDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<DailyMissionMst> DailyMissionMstList{"daily_mission"};
    MstList<DailyMissionBounsMst> DailyMissionBounsMstList{"daily_mission_bouns"};
    MstList<SevenDaysMissionMst> SevenDaysMissionMstList{"7_days_mission"};
    PackObj LastRewardFor7DaysMission;  // for completing all missions of the first days
    int32_t SevenDaysMissionRunningDays = 10;

    const DailyMissionMst* FindDailyMissionMst(int32_t id) const { return DailyMissionMstList.Find(id); }
    const DailyMissionBounsMst* FindDailyMissionBounsMst(int32_t id) const {
        return DailyMissionBounsMstList.Find(id);
    }
    const SevenDaysMissionMst* FindSevenDaysMissionMst(int32_t id) const {
        return SevenDaysMissionMstList.Find(id);
    }

    // --- Of the present player ---
    int32_t GetBadgeNum() const;             // what can be taken
    int64_t NextRefreshTime() const;         // when missions change next, in milliseconds since 1970
    bool SevenDaysMissionEnable() const;     // the first days aren't over
    int32_t SevenDaysMissionOpened() const;  // 0 to 7
    int32_t GetSevenDaysBadgeNum(std::optional<int32_t> day = {}) const;  // of one day, or of all open ones
    Msg::DailyMissionState SevenDayLastRewardState() const;
    // A day has opened that the player hasn't seen.
    bool SevenDaysMissionShowNew() const;
    void SetSevenDaysMissionShowed() const;
};

}  // namespace game
