/*
 * Mirrors the player's mails and login bonus records from the server's data, and tells whether the
 * daily bonus can be taken now. The two lists arrive through OnUpdateDirtyData, while the time of
 * the last bonus travels through the common save, so OnReset empties the lists and leaves that
 * time alone.
 */
#include "data/playerdata/RewardComponent.h"

#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {

bool RewardComponent::IsEnableReceiveLoginBonus() const {
    const LoginBonusMstDataManager& bonuses = *LoginBonusMstDataManager::Instance();
    if (!bonuses.IsRelease()) return false;
    if (LastReceivedLoginBonusTime == 0) return true;

    // 500 stands for 5.0 hours, and a hundredth of an hour has 36,000 ms.
    const TimeSpan dayBegins{bonuses.DailyLoginBonusResetTime * int64_t{36'000}};
    // Moving a time back by the reset hour makes the bonus day begin at midnight of the shifted
    // clock. With 500, a bonus taken at 04:50 on 10 March counts for 9 March, so the next is ready
    // at 05:00.
    const auto dayOf = [&](int64_t time) {
        return DateTimeUtil::ConvertUnixTimeToDateTime(time, DateTimeUtil::ServerTimezoneOffset) - dayBegins;
    };
    const DateTime last = dayOf(LastReceivedLoginBonusTime), now = dayOf(DateTimeUtil::GetNowTimestamp());
    return now.Year() > last.Year() || now.Month() > last.Month() || now.Day() > last.Day();
}

void RewardComponent::OnReset() {
    MailList.Reset();
    LoginBonusRecordList.Reset();
}

void RewardComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                        bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    update(MailList, dataFrom.mail_list());
    update(LoginBonusRecordList, dataFrom.login_bonus_record_list());
}

void RewardComponent::OnSaveData(SaveDataType dataType, SaveLoadData& data) {
    if (dataType == SaveDataType::Common) data.LastReceivedLoginBonusTime = LastReceivedLoginBonusTime;
}
void RewardComponent::OnLoadData(SaveDataType dataType, const SaveLoadData& data) {
    if (dataType == SaveDataType::Common) LastReceivedLoginBonusTime = data.LastReceivedLoginBonusTime;
}

}  // namespace game
