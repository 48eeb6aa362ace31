/*
 * Opens the guild dialog and hands it the guild's id before it is used.
 */
#include "game/social/GuildInfo.h"

#include "framework/dialog/DialogManager.h"

namespace game {

void ShowGuild(int64_t guildId) {
    DialogManager::Instance()->OpenDialog<GuildInfoDialog>(
        DialogType::SocialGuildInfo, [guildId](auto& dialog) { dialog.SetGuildId(guildId); });
}

}  // namespace game
