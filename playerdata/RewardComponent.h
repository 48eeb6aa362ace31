#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's mails and login bonuses.
class RewardComponent : public PlayerComponent {
public:
    MailDataShadowList MailList;
    LoginBonusRecordShadowList LoginBonusRecordList;

    // When the daily bonus was last taken on this device; 0: never.
    int64_t LastReceivedLoginBonusTime = 0;
};

}  // namespace game
