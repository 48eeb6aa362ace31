#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/assets/Bundle.h"
#include "engine/sound/Sound.h"

namespace engine {

struct AudioClip;

// An event of the game's sound: what is heard when it is posted.
struct SoundEvent {
    struct Clip {
        std::string name;  // of a clip in the same bank
        // Groups and the states or switches that they must have: {"Bgm_Battle_Land", "Land01"}.
        std::vector<std::pair<std::string, std::string>> when{};
        float length = 0;  // seconds; the bank's writer fills it in
    };
    std::string name;         // or its id in decimal digits, where only that is known
    std::vector<Clip> clips;  // one of those that fit the moment is played, at random
    bool loop = false;
    float volume = 1;
    std::string fader{};  // a parameter that turns the volume down, from 100 to 0

    SoundId Id() const;
};

// A bank of sounds: a bundle (NAME.bnk) of clips, with their events in a JSON file "events.json":
//
//     {"Play_Bgm_Battle_Land": {"loop": true, "clips": [
//         {"name": "land01", "length": 24.5, "when": {"Bgm_Battle_Land": "Land01"}}, …]}}
class SoundBank {
public:
    // The bytes of a bank. A clip's name is the one that the events use, its bytes are a WAV's. Throws
    // std::invalid_argument when an event names a clip that isn't there, or a clip is no WAV.
    static std::string Write(std::vector<SoundEvent> events, std::vector<Bundle::File> clips);
    // None, with a log line, when the file is missing or damaged.
    static std::shared_ptr<const SoundBank> Open(const std::filesystem::path& file);

    const std::vector<SoundEvent>& Events() const { return events_; }
    // None, with a log line, when it is damaged. From any thread.
    std::shared_ptr<const AudioClip> Read(std::string_view clip) const;

private:
    std::string name_;  // in reports
    std::shared_ptr<const Bundle> archive_;
    std::vector<SoundEvent> events_;
};

}  // namespace engine
