/*
 * Turns sound events into an archive of WAV files with a JSON list of the events, and back. Write
 * measures each clip and checks that the events name clips of the same bank, so that an open bank
 * knows the lengths without unpacking a sound. Open reads just the list, and Read unpacks one clip
 * when asked. Both return null on damage, while Write throws.
 */
#include "engine/sound/SoundBank.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/sound/AudioClip.h"

namespace engine {
namespace {

using Json = nlohmann::json;

constexpr std::string_view EventFile = "events.json";

std::string FileOf(std::string_view clip) { return std::string(clip) + ".wav"; }

Json ToJson(const std::vector<SoundEvent>& events) {
    Json all = Json::object();
    for (const SoundEvent& event : events) {
        Json clips = Json::array();
        for (const auto& clip : event.clips) {
            Json& json = clips.emplace_back(Json{{"name", clip.name}, {"length", clip.length}});
            // A clip without conditions gets no "when" at all, which FromJson allows for.
            for (const auto& [group, value] : clip.when) json["when"][group] = value;
        }
        all[event.name] = {
            {"clips", clips}, {"loop", event.loop}, {"volume", event.volume}, {"fader", event.fader}};
    }
    return all;
}

// Throws a JSON exception where something is missing or of the wrong kind.
std::vector<SoundEvent> FromJson(const Json& all) {
    std::vector<SoundEvent> events;
    for (const auto& [name, json] : all.get_ref<const Json::object_t&>()) {
        SoundEvent event{name, {}};
        // A missing loop, volume or fader gets a default, while missing clips, names or lengths
        // throw.
        event.loop = json.value("loop", false);
        event.volume = std::clamp(json.value("volume", 1.f), 0.f, 1.f);
        event.fader = json.value("fader", "");
        for (const Json& part : json.at("clips")) {
            auto& clip = event.clips.emplace_back(SoundEvent::Clip{part.at("name").get<std::string>()});
            clip.length = std::max(part.at("length").get<float>(), 0.f);
            if (part.contains("when"))
                for (const auto& [group, value] : part["when"].items())
                    clip.when.emplace_back(group, value.get<std::string>());
        }
        events.push_back(std::move(event));
    }
    return events;
}

}  // namespace

SoundId SoundEvent::Id() const {
    SoundId id = 0;
    // A name that is a whole decimal number is the id itself: "1234" gives 1234. "1234a" leaves a
    // rest and "4294967296" doesn't fit into 32 bits, so both are hashed as names.
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
    return error == std::errc() && end == name.data() + name.size() ? id : SoundIdOf(name);
}

std::string SoundBank::Write(std::vector<SoundEvent> events, std::vector<Bundle::File> clips) {
    std::vector<std::pair<std::string, float>> lengths;
    for (auto& clip : clips) {
        const auto read = AudioClip::Read(clip.bytes);
        if (!read) throw std::invalid_argument("The clip " + clip.name + " is no WAV file");
        // Noted under the bare name, which the events use, before the clip gets its file ending.
        // The length is known even without a sound device.
        lengths.emplace_back(clip.name, read->length);
        clip.name = FileOf(clip.name);
    }
    for (SoundEvent& event : events) {
        for (auto& clip : event.clips) {
            const auto found = std::find_if(lengths.begin(), lengths.end(),
                                            [&](const auto& entry) { return entry.first == clip.name; });
            if (found == lengths.end())
                throw std::invalid_argument("The event " + event.name +
                                            " names no clip of its bank: " + clip.name);
            // Replaces whatever length the caller gave.
            clip.length = found->second;
        }
    }
    clips.push_back({std::string(EventFile), ToJson(events).dump(1)});
    return Bundle::Write(std::move(clips));
}

std::shared_ptr<const SoundBank> SoundBank::Open(const std::filesystem::path& file) {
    const auto bank = std::make_shared<SoundBank>();
    bank->name_ = file.string();
    bank->archive_ = Bundle::Open(file);
    if (!bank->archive_) return nullptr;
    const auto text = bank->archive_->Read(EventFile);
    if (!text && bank->archive_->Has(EventFile)) return nullptr;  // Read has reported the damage
    try {
        bank->events_ = FromJson(Json::parse(text.value_or("")));
    } catch (const Json::exception& error) {
        Log::Error("The sound bank {0} is damaged: {1}", bank->name_, error.what());
        return nullptr;
    }
    return bank;
}

// Runs on a worker when GetSamples asks for a clip. Null, for a missing or damaged clip, becomes
// an empty clip there, so the post runs its full time in silence.
std::shared_ptr<const AudioClip> SoundBank::Read(std::string_view clip) const {
    const auto bytes = archive_->Read(FileOf(clip));
    if (!bytes) return nullptr;
    auto read = AudioClip::Read(*bytes);
    if (!read) Log::Error("The clip {0} of the sound bank {1} is damaged", clip, name_);
    return read;
}

}  // namespace engine
