#include "game/social/GuildInfo.h"

#include "framework/DialogManager.h"
#include "framework/OpensLater.h"

namespace game {

void ShowGuild(int64_t guildId) {
    if (OpensLater::Tell(DialogType::SocialGuildInfo)) return;
    DialogManager::Instance()->OpenDialog<GuildInfoDialog>(
        DialogType::SocialGuildInfo, [guildId](auto& dialog) { dialog.SetGuildId(guildId); });
}

}  // namespace game
