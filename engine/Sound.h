#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// Sounds are played by events: a bank brings events and clips, and whoever wants to be heard posts an event
// on an emitter. Without a sound device everything runs in silence, with the same lengths and notices. How
// banks are made stands in SoundBank.h.
using SoundId = uint32_t;

// The id of a name: 32-bit FNV-1 of its lower-case letters.
constexpr SoundId SoundIdOf(std::string_view name) {
    SoundId hash = 2166136261u;
    for (const char c : name) {
        hash *= 16777619u;
        hash ^= static_cast<uint8_t>(c >= 'A' && c <= 'Z' ? c + 32 : c);
    }
    return hash;
}

class Sound {
public:
    using Emitter = uint32_t;  // 0 is none

    static bool IsReady();
    // The engine does it at its start, unless it is headless. False when there is none.
    static bool OpenDevice();
    static bool HasDevice();

    static Emitter AddEmitter(std::string name);
    static void RemoveEmitter(Emitter emitter);

    // Where downloaded banks lie. False when it isn't a folder yet; banks are found there as soon as it is.
    static bool AddFolder(std::filesystem::path folder);
    // NAME.bnk from the downloaded banks, the newest folder first, then from the resources' "sounds" folder.
    // A bank that was loaded twice stays until it is unloaded twice. What still plays from it ends then.
    static bool LoadBank(std::string_view name);
    static void UnloadBank(std::string_view name);
    static void UnloadAllBanks();

    // Every post has exactly one end notice, in a later frame; also one that could not be played or was
    // stopped by its event. StopAll and StopEmitter drop the notices.
    static void Post(SoundId event, Emitter emitter, std::function<void()> onEnd = {});
    static void StopEvent(SoundId event);
    static void StopEmitter(Emitter emitter);
    static void StopAll();
    static float Length(SoundId event);  // seconds; -1 for one that loops, 0 for an unknown one

    static void SetVolume(Emitter emitter, float volume);  // 0 … 1
    static float Volume(Emitter emitter);
    // Choose among an event's clips. A looping one changes over at once.
    static void SetState(SoundId group, SoundId state);
    static void SetSwitch(SoundId group, SoundId value, Emitter emitter);
    static void SetParameter(SoundId parameter, float value, Emitter emitter = 0);

    static void Suspend();  // freezes sounds, lengths and notices
    static void Resume();
    static double Time();  // seconds since the start, without the time suspended

private:
    friend class Engine;
    static void Start();
    static void Step();
    static void Stop();
};

}  // namespace engine
