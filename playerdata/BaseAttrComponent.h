#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's own values: name, level, gems, resources, staminas, research, icons, boosts.
class BaseAttrComponent : public PlayerComponent {
public:
    PlayerLoginDataShadow LoginData;
    PlayerPersonalDataShadow PersonalData;
    PlayerBaseDataShadow BaseData;
    PlayerResourceDataShadow Resource;
    PlayerStaminaDataShadow Stamina;
    PlayerAcademyDataShadow Academy;
    PlayerBattleDataShadow Battle;
    PlayerOwnIconsShadow OwnIcons;
    PlayerVipDataShadow VipData;
    PlayerBuffShadowList BuffList;
};

}  // namespace game
