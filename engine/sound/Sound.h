#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// Sounds are played by events: a bank holds events and clips, and code plays a sound by posting an event on
// an emitter. Without a sound device everything runs in silence, with the same lengths and callbacks.
// SoundBank.h says how banks are made.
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
    // The engine calls this at its start, unless it is headless. False when there is no device.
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

    // `onEnd` is called exactly once, in a later frame, even if the event can't be played or is stopped by
    // StopEvent. After StopAll or StopEmitter it isn't called.
    static void Post(SoundId event, Emitter emitter, std::function<void()> onEnd = {});
    static void StopEvent(SoundId event);
    static void StopEmitter(Emitter emitter);
    static void StopAll();
    static float Length(SoundId event);  // seconds; -1 for one that loops, 0 for an unknown one

    static void SetVolume(Emitter emitter, float volume);  // 0 … 1
    static float Volume(Emitter emitter);
    // States and switches decide which clip of an event plays. A looping event changes its clip at once.
    static void SetState(SoundId group, SoundId state);
    static void SetSwitch(SoundId group, SoundId value, Emitter emitter);
    static void SetParameter(SoundId parameter, float value, Emitter emitter = 0);

    static void Suspend();  // freezes sounds, lengths and callbacks
    static void Resume();
    static bool IsSuspended();
    static double Time();  // seconds since the start, without the time suspended

private:
    friend class Engine;
    static void Start();
    static void Step();
    static void Stop();
};

}  // namespace engine
