#pragma once

#include <cstdint>

#include "framework/dialog/ClosableDialog.h"

namespace game {

// The dialog about another player (DialogType SocialPlayerInfo).
class PlayerInfoDialog : public ClosableDialog {
public:
    virtual void SetPlayerId(int64_t playerId) = 0;
};

// Opens it, from wherever another player is seen.
void ShowPlayer(int64_t playerId);

}  // namespace game
