#include "game/quest/StaminaCheck.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "game/reward/StaminaRecovery.h"

namespace game {

bool StaminaCheck::HasForQuest(int32_t price) {
    constexpr int32_t QuestStaminaItem = 1;
    const Player* player = PlayerManager::Player();
    if (!player || player->BaseAttr->GetStamina().CurrentStamina >= price) return true;
    const bool hasItem = player->ItemAttr->GetItemNum(Msg::GeneralItem + QuestStaminaItem) > 0;
    DialogManager::Instance()->CreateOkYesNoDialog(
        MessageStyle::YesNo, "Dialog_stamina_not_enough_title",
        hasItem ? "Dialog_stamina_not_enough_use_item" : "Dialog_stamina_not_enough_go_shop", {},
        [] { RecoverStaminaDialog(QuestStaminaItem); }, {});
    return false;
}

}  // namespace game
