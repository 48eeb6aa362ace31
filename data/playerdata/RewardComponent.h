#pragma once

#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/Records.h"

namespace game {

// The player's mails and login bonuses.
class RewardComponent : public PlayerComponent {
public:
    MailDataShadowList MailList;
    LoginBonusRecordShadowList LoginBonusRecordList;

    // When the daily bonus was last taken on this device; 0: never.
    int64_t LastReceivedLoginBonusTime = 0;
    // Whether the daily bonus hasn't been taken today. Its day begins at its own hour of the server's clock.
    bool IsEnableReceiveLoginBonus() const;

protected:
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
    void OnSaveData(SaveDataType dataType, SaveLoadData& data) override;
    void OnLoadData(SaveDataType dataType, const SaveLoadData& data) override;
};

}  // namespace game
