#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

// What one day brings.
struct LoginBonusRewardMst : MstRow {
    struct Item {
        int32_t ItemId = 0;
        int32_t ItemType = 0;
        int32_t ItemValue = 0;
    };

    LoginBonusRewardMst();

    int32_t Id = RecordId();
    int32_t GroupId = Int("n_item_group_id");    // the days of a bonus are a group
    std::string IconFile = Text("s_icon_file");  // in place of the item's own
    bool IsSpecial = Int("n_special_flag") > 0;
    std::vector<Item> ItemList;
};

struct LoginBonusDailyMst : MstRow {
    int32_t Id = RecordId();
    std::string TitleId = Text("s_title_text_id");
    std::string DescId = Text("s_description_text_id");
    std::string BgName = Text("s_loginbonus_bg");
    bool IsValid = Int("n_valid") > 0;
    int32_t GroupId = Int("n_item_group_id");
    std::vector<const LoginBonusRewardMst*> RewardList;  // a day each
};

// A bonus that runs for some days from a date on. The first one runs from the account's creation.
struct LoginBonusEventMst : MstRow {
    int32_t Id = RecordId();
    std::string TitleId = Text("s_title_text_id");
    std::string DescId = Text("s_description_text_id");
    std::string AssetDir = Text("s_loginbonus_asset");
    std::string ImageColorCode = Text("s_image_color");
    std::string StartDateStr = Text("s_start_date");
    int32_t ResetTime = Int("n_reset_time");  // unused: all bonuses' days begin at DailyLoginBonusResetTime
    int32_t RunningDay = Int("n_running_days");
    bool IsValid = Int("n_valid") > 0;
    int32_t GroupId = Int("n_item_group_id");
    std::vector<const LoginBonusRewardMst*> RewardList;  // a day each

    // Its first and last day as the device's calendar has them: "2020/03/09". Empty while unknown.
    std::string GetStartDateFormat() const;
    std::string GetEndDateFormat() const;
};

class LoginBonusMstDataManager : public ThreadSingleton<LoginBonusMstDataManager> {
public:
    LoginBonusMstDataManager();
    ~LoginBonusMstDataManager();

    static constexpr int32_t DailyLoginBonusGroupCount = 7;

    bool SetupFromMstData();
    void Clear();

    MstList<LoginBonusDailyMst> LoginBonusDailyMstList{"D_LoginBonus"};
    MstList<LoginBonusEventMst> LoginBonusEventMstList{"E_LoginBonus"};
    std::string ReleaseStartDate, ReleaseEndDate;  // by the server's calendar: "2020/01/31"
    // When the server's day begins for these bonuses: 500 is 5 o'clock.
    int32_t DailyLoginBonusResetTime = 0;

    const LoginBonusDailyMst* GetLoginBonusDailyMst(int32_t id) const {
        return LoginBonusDailyMstList.Find(id);
    }
    const LoginBonusEventMst* GetLoginBonusEventMst(int32_t id) const {
        return LoginBonusEventMstList.Find(id);
    }
    bool IsRelease() const;                     // there are login bonuses at present
    std::string ResetClientTimeFormat() const;  // when the day begins by the device's clock: "06:00"

private:
    MstList<LoginBonusRewardMst> dailyRewards_{"D_LoginBonus_item"};
    MstList<LoginBonusRewardMst> eventRewards_{"E_LoginBonus_item"};
};

}  // namespace game
