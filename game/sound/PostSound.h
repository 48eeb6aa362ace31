#pragma once

#include <string_view>

#include "game/sound/SonqSoundManager.h"

// Shortcuts for effects and voices. They do nothing when the event doesn't exist.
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
