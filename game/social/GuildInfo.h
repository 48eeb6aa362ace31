#pragma once

#include <cstdint>

#include "framework/dialog/ClosableDialog.h"

namespace game {

// The dialog about any guild (DialogType SocialGuildInfo).
class GuildInfoDialog : public ClosableDialog {
public:
    virtual void SetGuildId(int64_t guildId) = 0;
};

// Opens the dialog about that guild.
void ShowGuild(int64_t guildId);

}  // namespace game
