#pragma once

#include <functional>
#include <string_view>

#include "framework/dialog/MessageBox.h"

namespace game::chara {

// Automatic filling replaces what the deck holds, so the player has to confirm it.
inline void AskForAutoEdit(std::string_view titleId, std::function<void()> onYes) {
    AskYesNo(titleId, "DeckModificationScreen_text_43", std::move(onYes));
}

}  // namespace game::chara
