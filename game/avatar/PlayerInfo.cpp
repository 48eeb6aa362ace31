#include "game/avatar/PlayerInfo.h"

#include "framework/DialogManager.h"
#include "framework/OpensLater.h"

namespace game {

void ShowPlayer(int64_t playerId) {
    if (OpensLater::Tell(DialogType::SocialPlayerInfo)) return;
    DialogManager::Instance()->OpenDialog<PlayerInfoDialog>(
        DialogType::SocialPlayerInfo, [playerId](auto& dialog) { dialog.SetPlayerId(playerId); });
}

}  // namespace game
