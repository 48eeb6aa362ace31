/*
 * Compares a stamina pool with the price of a quest or a duel and, when it falls short, opens the
 * recovery dialog as a side effect of answering false.
 */
#include "game/quest/StaminaCheck.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/Constants.h"
#include "game/reward/StaminaRecovery.h"

namespace game {

bool StaminaCheck::HasForQuest(int32_t price) {
    const Player* player = PlayerManager::Player();
    // Without player data the check passes and Has is not reached, so Has can rely on a player
    // being there.
    return !player || Has(player->BaseAttr->GetStamina(), price, Constants::PVE_FLASK);
}

bool StaminaCheck::HasForDuel() {
    const Player* player = PlayerManager::Player();
    return !player || Has(player->BaseAttr->GetDuelStamina(), 1, Constants::PVP_FLASK);
}

bool StaminaCheck::Has(const StaminaData& stamina, int32_t price, int32_t itemId) {
    // Equal is enough: 10 stamina pays a price of 10.
    if (stamina.CurrentStamina >= price) return true;
    const bool hasItem = PlayerManager::Player()->ItemAttr->GetItemNum(Msg::GeneralItem + itemId) > 0;
    AskYesNo("Dialog_stamina_not_enough_title",
             hasItem ? "Dialog_stamina_not_enough_use_item" : "Dialog_stamina_not_enough_go_shop",
             [itemId] { RecoverStaminaDialog(itemId); });
    return false;
}

}  // namespace game
