#include "app/GameClasses.h"

#include "boot/BootClasses.h"
#include "framework/FrameworkClasses.h"
#include "masterdata/MasterDataClasses.h"
#include "protocol/ProtocolClasses.h"
#include "reward/RewardClasses.h"
#include "sdk/AccountServices.h"

namespace game {

void AddGameClasses() {
    AddFrameworkClasses();
    AddProtocolClasses();
    AddMasterDataClasses();
    AddRewardClasses();
    AddSdkClasses();
    AddBootClasses();
}

}  // namespace game
