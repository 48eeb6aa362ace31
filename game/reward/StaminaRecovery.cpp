/*
 * Sends the player to the dialog for using a stamina item if he owns one, and otherwise to the
 * shop where that is possible.
 */
#include "game/reward/StaminaRecovery.h"

#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"

namespace game {

void RecoverStaminaDialog(int32_t itemId) {
    // Other ids are ignored, so callers needn't check them.
    if (itemId != Constants::PVE_FLASK && itemId != Constants::TITAN_FLASK && itemId != Constants::PVP_FLASK)
        return;
    if (PlayerManager::Player()->ItemAttr->GetItemNum(Msg::GeneralItem, itemId) > 0) {
        DialogManager::Instance()->CreateDialog(
            DialogType::ItemUseStaminaRecovery,
            [&](DialogBehaviour& dialog) { dialog.Call("SetItemMstID", std::to_string(itemId)); });
    } else if (itemId != Constants::TITAN_FLASK) {
        // Reset clears what an earlier visit may have left. The display is chosen before the scene
        // is loaded, so that it is in place when the shop starts.
        auto& shop = ParameterManager::Instance()->EnterShopSceneParameter;
        shop.Reset();
        shop.StartDisplay = ShopSceneParamer::Display::Resource;
        TransitionManager::Instance()->LoadShopScene();
    }
}

}  // namespace game
