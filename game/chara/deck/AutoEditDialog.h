#pragma once

#include <functional>
#include <string_view>

#include "framework/dialog/MessageBox.h"

namespace game::chara {

// Filling a deck at a tap replaces what is in it, so the player is asked before.
inline void AskForAutoEdit(std::string_view titleId, std::function<void()> onYes) {
    AskYesNo(titleId, "DeckModificationScreen_text_43", std::move(onYes));
}

}  // namespace game::chara
