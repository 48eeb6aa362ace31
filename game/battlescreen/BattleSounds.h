#pragma once

#include <string>
#include <string_view>

#include "game/sound/PostSound.h"

namespace game {

// Plays the sound of an effect, whose event is named after the last part of the effect's path.
inline void PostEffectSe(std::string_view effect) {
    const size_t slash = effect.rfind('/');
    PostSe("Play_" + std::string(slash == std::string_view::npos ? effect : effect.substr(slash + 1)));
}

}  // namespace game
