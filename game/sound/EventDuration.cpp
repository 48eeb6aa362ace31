/*
 * Reads a JSON file of sound lengths once, when the singleton is constructed, into a map by sound
 * id that Of searches. If the file can't be read, the map stays empty and each lookup gives no
 * length.
 */
#include "game/sound/EventDuration.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"

namespace game {

EventDuration::EventDuration() {
    constexpr const char* File = "Asset/Sound/EventDuration.json";
    // With exceptions off, unreadable text gives a discarded value, which is_object below rejects.
    const auto lengths = nlohmann::json::parse(engine::Resources::Read(File).value_or(""), nullptr,
                                               /*allow_exceptions=*/false);
    if (!lengths.is_object()) {
        engine::Log::Error("The sounds' lengths can't be read from {0}.", File);
        return;
    }
    // An entry that isn't a number is skipped, so its event counts as unknown.
    for (const auto& [name, seconds] : lengths.items())
        if (seconds.is_number()) EventDurationDict[engine::SoundIdOf(name)] = seconds.get<float>();
}

std::optional<float> EventDuration::Of(engine::SoundId event) {
    const auto& lengths = Instance()->EventDurationDict;
    const auto found = lengths.find(event);
    return found == lengths.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace game
