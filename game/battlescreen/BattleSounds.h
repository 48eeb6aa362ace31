#pragma once

#include <string>
#include <string_view>

#include "game/sound/SonqSoundManager.h"

// Short ways to what the fight sounds like. What there is no sound for is silent.
namespace game {

inline void PostSe(std::string_view event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::SE);
}

inline void PostVoice(const std::string& event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::VOICE);
}

// Of an effect, which is called like the last part of its path.
inline void PostEffectSe(std::string_view effect) {
    const size_t slash = effect.rfind('/');
    PostSe("Play_" + std::string(slash == std::string_view::npos ? effect : effect.substr(slash + 1)));
}

}  // namespace game
