#pragma once

#include <cstdint>

#include "framework/dialog/ClosableDialog.h"

namespace game {

// The dialog about any guild (DialogType SocialGuildInfo).
class GuildInfoDialog : public ClosableDialog {
public:
    virtual void SetGuildId(int64_t guildId) = 0;
};

// Opens it, from wherever a guild is seen.
void ShowGuild(int64_t guildId);

}  // namespace game
