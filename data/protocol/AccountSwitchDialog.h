#pragma once

#include <string>

#include "framework/dialog/DialogBehaviour.h"

namespace game {

// What the session asks of the dialog in which players sign in with another account (DialogType
// SwitchAccount).
class AccountSwitchDialog : public DialogBehaviour {
public:
    // The player can close it. After a choice the game ends itself.
    virtual void Set(const std::string& title) = 0;
    // For a player who can't go on with this account: he can't close the dialog. `onSwitched` follows the
    // choice; without one the game ends itself.
    virtual void SetForBlocked(const std::string& title, Action onSwitched) = 0;
};

}  // namespace game
