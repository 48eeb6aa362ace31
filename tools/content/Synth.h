#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/content/Score.h"

namespace content {

// How an instrument sounds: a row of instruments.csv.
struct Instrument {
    enum class Wave { Sine, Triangle, Square, Saw, Noise, Bell, Pluck, Voice };
    Wave wave = Wave::Sine;
    float volume = 1;
    float attack = 0, decay = 0, sustain = 1, release = 0;  // seconds, and the level that is held
    float slide = 0;                                        // semitones that a note glides
    float vibrato = 0;                                      // semitones
    float cutoff = 0;                                       // Hz above which it is dulled; 0: bright
    float pan = 0;                                          // -1 left … 1 right
};
using Instruments = std::map<std::string, Instrument>;
Instruments ReadInstruments(const std::filesystem::path& file);

// Sound as samples of -1 … 1, left and right in turn.
struct Sound {
    static constexpr int Rate = 32000;
    std::vector<float> samples;

    float Seconds() const { return static_cast<float>(samples.size() / 2) / Rate; }
    float Peak() const;
    float Loudness() const;
};

// Plays a clip. All are equally loud, but for those that would clip. `transpose` moves its voices by
// semitones. Throws std::invalid_argument when it names an unknown instrument.
Sound Play(const ScoreClip& clip, const Instruments& instruments, float transpose = 0);

// The bytes of a WAV file, packed to a quarter (IMA ADPCM). One channel holds the middle of both.
std::string ToWav(const Sound& sound, int channels);
// Clips of a multiple of this many samples fill their file to its end, so that a loop has no gap.
constexpr int WavBlock = 2041;

}  // namespace content
