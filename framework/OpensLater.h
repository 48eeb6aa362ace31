#pragma once

#include <string_view>

#include "framework/DialogType.h"

namespace game {

// For buttons that lead to what the game hasn't got yet:
//
//     if (OpensLater::Tell(TransitionManager::SHOP_SCENE)) return;
//
// True when there is no such scene, page or dialog; then the player has been told that it opens later.
struct OpensLater {
    static bool Tell(std::string_view sceneName);
    static bool TellPage(std::string_view layout);
    static bool Tell(DialogType type);
};

}  // namespace game
