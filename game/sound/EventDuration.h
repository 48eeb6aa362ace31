#pragma once

#include <optional>
#include <unordered_map>

#include "engine/sound/Sound.h"
#include "framework/util/Singleton.h"

namespace game {

// The length of each of the game's sound events, also while its bank isn't loaded.
class EventDuration : public Singleton<EventDuration> {
public:
    // Seconds; -1 for one that loops, none for an unknown event.
    static std::optional<float> Of(engine::SoundId event);

private:
    friend class Singleton<EventDuration>;
    EventDuration();

    std::unordered_map<engine::SoundId, float> EventDurationDict;
};

}  // namespace game
