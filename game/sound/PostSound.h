#pragma once

#include <string_view>

#include "game/sound/SonqSoundManager.h"

// Short ways to an effect, and to what the game says. What there is no sound for is silent.
namespace game {

inline void PostSe(engine::SoundId event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::SE);
}
inline void PostSe(std::string_view event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::SE);
}

inline void PostVoice(engine::SoundId event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::VOICE);
}
inline void PostVoice(std::string_view event) {
    if (auto* sounds = SonqSoundManager::Instance()) sounds->PostEvent(event, SoundType::VOICE);
}

}  // namespace game
