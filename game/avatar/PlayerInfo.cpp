/*
 * Opens the social player dialog and gives it the player's id through a callback.
 */
#include "game/avatar/PlayerInfo.h"

#include "framework/dialog/DialogManager.h"

namespace game {

void ShowPlayer(int64_t playerId) {
    DialogManager::Instance()->OpenDialog<PlayerInfoDialog>(
        DialogType::SocialPlayerInfo, [playerId](auto& dialog) { dialog.SetPlayerId(playerId); });
}

}  // namespace game
