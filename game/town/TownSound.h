/*
 * Posts a sound, or stays silent while there is no sound manager.
 */
#pragma once

#include "game/sound/SonqSoundManager.h"

namespace game {

inline void PlayTownSound(engine::SoundId event, SoundType type = SoundType::SE) {
    if (auto* sound = SonqSoundManager::Instance()) sound->PostEvent(event, type);
}

}  // namespace game
