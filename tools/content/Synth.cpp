/*
 * Renders a score to stereo samples by adding up synthesized notes. Play lays out the clip's
 * length and calls PlayNote for each note, which multiplies a Tone by an Envelope and mixes it
 * into the shared buffer. Hall, fade and volume follow in that order, each working on the result
 * of the one before. The buffer holds left and right in turn, so its size must stay even. Nothing
 * depends on chance or time, and the same recipe gives the same samples again.
 */
#include "tools/content/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/base/FromText.h"
#include "engine/base/Names.h"
#include "tools/content/Csv.h"
#include "tools/content/Mistake.h"

namespace content {
namespace {

constexpr float Rate = Sound::Rate;
constexpr float Turn = 2 * std::numbers::pi_v<float>;

// The same noise every time, so that a clip changes only with its recipe.
class Noise {
public:
    float operator()() {
        // The unsigned product wraps around at 32 bits, which is well defined. Read as signed and
        // divided by 2^31, the state gives -1 to 1. Each new Noise starts from the same state.
        state_ = state_ * 1664525u + 1013904223u;
        return static_cast<float>(static_cast<int32_t>(state_)) / 2147483648.f;
    }

private:
    uint32_t state_ = 12345;
};

// Lets a band pass, or what is below it.
class Filter {
public:
    // The cap keeps f_ at 1 or below: at a sixth of the rate it is 2 * sin(30°) = 1. With the low
    // sharpness of a Tone's `dull_`, a factor much above that would make the feedback grow without
    // end.
    Filter(float frequency, float sharpness)
        : f_(2 * std::sin(Turn / 2 * std::min(frequency, Rate / 6) / Rate)), damping_(1 / sharpness) {}
    // Low and Band both move the filter on by a sample, so only one of them may be called for
    // each.
    float Low(float in) {
        Step(in);
        return low_;
    }
    float Band(float in) {
        Step(in);
        // The band gets louder as the filter gets sharper; the damping evens that out at its
        // middle.
        return band_ * damping_;
    }

private:
    void Step(float in) {
        low_ += f_ * band_;
        band_ += f_ * (in - low_ - damping_ * band_);
    }
    float f_, damping_, low_ = 0, band_ = 0;
};

// Takes the edge off the jump of a saw or square, which would ring otherwise.
float Smooth(float phase, float step) {
    // `step` is how far the phase moves in one sample, so only the samples right beside the jump
    // are changed. The result goes from -1 to 0 after the jump and from 0 to 1 before it. A saw
    // thus passes through 0 there instead of leaping from 1 to -1.
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}
float Saw(float phase, float step) { return 2 * phase - 1 - Smooth(phase, step); }

// The mouth: three bands that make a vowel of a plain buzz.
std::array<Filter, 3> Mouth(char vowel) {
    // In Hz. Every letter but e, i, o and u keeps these.
    std::array<float, 3> bands{850, 1610, 2850};
    if (vowel == 'e') bands = {530, 1840, 2480};
    if (vowel == 'i') bands = {320, 2300, 3010};
    if (vowel == 'o') bands = {500, 1000, 2800};
    if (vowel == 'u') bands = {370, 950, 2670};
    return {Filter(bands[0], 7), Filter(bands[1], 9), Filter(bands[2], 10)};
}

// A string: a short burst of noise that runs round and is dulled a little each time.
std::vector<float> String(float frequency, size_t count) {
    // One round lasts one period of the note: at 320 Hz it is 100 samples. Two are the least, so
    // that each has a neighbour.
    std::vector<float> string(static_cast<size_t>(std::max(2.f, Rate / frequency)));
    Noise noise;
    float last = 0, sum = 0;
    for (float& sample : string) {
        sample = last = 0.5f * (last + noise());
        sum += sample;
    }
    // Its mean would never fade.
    for (float& sample : string) sample -= sum / static_cast<float>(string.size());
    std::vector<float> samples(count);
    for (size_t i = 0; i < count; ++i) {
        float& here = string[i % string.size()];
        samples[i] = here;
        // Averaging with the next sample dulls the high tones first. The factor just below a half
        // also takes 0.3 percent off everything in each round, so that the string falls silent.
        here = 0.4985f * (here + string[(i + 1) % string.size()]);
    }
    return samples;
}

// The sound of a note before its envelope, one sample after the other.
class Tone {
public:
    // Keeps a reference to the instrument, which must outlive the tone. `count` is how often Next
    // may be called, since a plucked string is rendered in advance with just so many samples.
    Tone(const Instrument& instrument, const Note& note, size_t count)
        : instrument_(instrument),
          frequency_(16.3516f * std::exp2(note.pitch / 12)),
          mouth_(Mouth(note.vowel)),
          dull_(instrument.cutoff, 0.8f) {
        if (instrument.wave == Wave::Pluck) string_ = String(frequency_, count);
    }

    // `bend` moves it by semitones.
    float Next(float bend) {
        // Stays below half a turn for each sample; from there on, the two ranges in Smooth would
        // overlap.
        const float step = std::min(0.4f, frequency_ * std::exp2(bend / 12) / Rate);
        phase_ += step;
        phase_ -= std::floor(phase_);
        const float sample = Sample(step);
        ++count_;
        return instrument_.cutoff > 0 ? dull_.Low(sample) : sample;
    }

private:
    using Wave = Instrument::Wave;

    float Sample(float step) {
        switch (instrument_.wave) {
            case Wave::Sine:
                return std::sin(Turn * phase_);
            case Wave::Triangle:
                return 4 * std::abs(phase_ - 0.5f) - 1;
            case Wave::Square:
                // Two saws half a turn apart leave 1 or -1 when subtracted, and both jumps are
                // smoothed already.
                return (Saw(phase_, step) - Saw(phase_ < 0.5f ? phase_ + 0.5f : phase_ - 0.5f, step)) * 0.7f;
            case Wave::Saw:
                return Saw(phase_, step);
            case Wave::Noise:
                return noise_();
            case Wave::Bell: {
                const float time = static_cast<float>(count_) / Rate;
                // The second sine goes by time rather than by the phase, so a bend moves only the
                // first. It fades quickly, which leaves a pure tone after a bright strike.
                return std::sin(Turn * phase_ +
                                1.6f * std::exp(-6 * time) * std::sin(Turn * 3.5f * frequency_ * time));
            }
            case Wave::Pluck:
                // The string was made beforehand, so neither slide nor vibrato changes it.
                return 1.6f * string_[count_];
            case Wave::Voice: {
                const float buzz = Saw(phase_, step) + 0.1f * noise_();
                return 2.4f * mouth_[0].Band(buzz) + 1.5f * mouth_[1].Band(buzz) +
                       0.8f * mouth_[2].Band(buzz);
            }
        }
        return 0;
    }

    const Instrument& instrument_;
    float frequency_, phase_ = 0;
    size_t count_ = 0;  // of the samples so far
    Noise noise_;
    std::array<Filter, 3> mouth_;
    Filter dull_;
    std::vector<float> string_;
};

float Envelope(const Instrument& instrument, float time, float length) {
    // The level stops changing when the note ends, so the release starts from wherever it was,
    // even in the middle of the attack.
    const float held = std::min(time, length);
    float level = instrument.sustain;
    if (held < instrument.attack) {
        level = held / instrument.attack;
    } else if (instrument.decay > 0) {
        // After the decay time less than 1 percent of the way to the sustained level is left. With
        // a sustain of 0.5 it is then at 0.503.
        level += (1 - level) * std::exp(-5 * (held - instrument.attack) / instrument.decay);
    }
    if (time <= length) return level;
    return instrument.release > 0 ? level * std::max(0.f, 1 - (time - length) / instrument.release) : 0;
}

// The instrument is a copy, because its release is changed here.
void PlayNote(const Note& note, Instrument instrument, float start, float length, float volume,
              std::vector<float>& samples) {
    // A click at the end of an instrument without release is worse than 5 ms too many.
    instrument.release = std::max(instrument.release, 0.005f);
    const auto begin = static_cast<size_t>(start * Rate);
    const auto count = static_cast<size_t>((length + instrument.release) * Rate);
    // The squares of both sides add up to the square of the volume, so a sound is equally strong
    // wherever it stands. In the middle each side gets 0.707 of it.
    const float left = volume * std::sqrt(0.5f * (1 - instrument.pan)),
                right = volume * std::sqrt(0.5f * (1 + instrument.pan));
    Tone tone(instrument, note, count);
    for (size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / Rate;
        // The slide grows over the length of the note and is held during its release. The vibrato
        // takes a quarter of a second to reach its full depth.
        const float bend = instrument.slide * std::min(1.f, time / length) +
                           instrument.vibrato * std::sin(Turn * 5.5f * time) * std::min(1.f, time * 4);
        const float sample = tone.Next(bend) * Envelope(instrument, time, length);
        // A loop's last notes fade out over its first ones.
        const size_t at = 2 * (begin + i) % samples.size();
        samples[at] += left * sample;
        samples[at + 1] += right * sample;
    }
}

// Echoes of a room, from a few delays that feed back. A loop is run through twice, so that it begins with the
// echo of its end.
void AddHall(std::vector<float>& samples, float amount, bool loop) {
    constexpr std::array<size_t, 4> Delays{1103, 1289, 1423, 1597};
    std::array<std::vector<float>, 8> lines;
    // Even lines are the left side, odd ones the right. The right ones are 37 samples longer, so
    // that the two sides sound different.
    for (size_t i = 0; i < lines.size(); ++i) lines[i].resize(Delays[i / 2] + i % 2 * 37);
    std::array<float, 8> dull{};
    std::vector<float> echoes(samples.size());
    for (size_t n = 0; n < samples.size() * (loop ? 2 : 1); ++n) {
        const size_t at = n % samples.size(), side = n % 2;
        float echo = 0;
        for (size_t i = side; i < lines.size(); i += 2) {
            // Each line is a ring: what was written one round ago is read, and then replaced by
            // the new input and a duller, weaker echo. The factor of 0.82 must stay below 1, or
            // the echoes would never die away.
            float& here = lines[i][n / 2 % lines[i].size()];
            echo += here;
            dull[i] += 0.6f * (here - dull[i]);
            here = samples[at] + 0.82f * dull[i];
        }
        // In a loop's second round this replaces what the first one left, while the delay lines go
        // on with what they hold. `samples` stays untouched until the end, so both rounds hear the
        // dry sound.
        echoes[at] = echo;
    }
    for (size_t i = 0; i < samples.size(); ++i) samples[i] += 0.25f * amount * echoes[i];
}

void FadeOut(std::vector<float>& samples, float seconds) {
    const auto count = std::min(samples.size(), static_cast<size_t>(2 * seconds * Rate));
    // Runs backwards from the last sample, which becomes 0. With a count of 0 nothing is divided.
    for (size_t i = 0; i < count; ++i)
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(count);
}

}  // namespace

Instruments ReadInstruments(const std::filesystem::path& file) {
    const Csv csv = Csv::Read(file);
    Instruments instruments;
    for (const Csv::Record& record : csv.Records()) {
        Instrument instrument;
        // The names stand in the order of Instrument::Wave; a new wave must be added at the same
        // place in both.
        if (!engine::FromNames(record.cells[csv.Column("wave")],
                               {"sine", "triangle", "square", "saw", "noise", "bell", "pluck", "voice"},
                               instrument.wave))
            throw Mistake(file, record.row, "there is no such wave");
        const std::pair<const char*, float*> numbers[] = {
            {"volume", &instrument.volume},   {"attack", &instrument.attack},   {"decay", &instrument.decay},
            {"sustain", &instrument.sustain}, {"release", &instrument.release}, {"slide", &instrument.slide},
            {"vibrato", &instrument.vibrato}, {"cutoff", &instrument.cutoff},   {"pan", &instrument.pan}};
        for (const auto& [column, number] : numbers) {
            const std::string& cell = record.cells[csv.Column(column)];
            // An empty cell keeps the default from Instrument, such as a volume of 1.
            if (!cell.empty() && !engine::FromText(cell, *number))
                throw Mistake(file, record.row, "\"" + cell + "\" is no number");
        }
        if (!instruments.emplace(record.cells[csv.Column("name")], instrument).second)
            throw Mistake(file, record.row, "this instrument exists already");
    }
    return instruments;
}

// The highest of the means over 0.4 seconds, as the ear weighs them: it hears little of deep sounds, and high
// ones best.
float Sound::Loudness() const {
    // Counts the samples of both sides: 25600 for 0.4 seconds. Rate is Sound::Rate here, a whole
    // number, and not the float above.
    constexpr size_t Window = 2 * Rate * 2 / 5;
    constexpr float Deep = 60, High = 1500, More = 0.6f;
    const auto step = [](float frequency) { return 1 - std::exp(-Turn * frequency / Rate); };
    const float deepStep = step(Deep), highStep = step(High);

    std::array<float, 2> deep{}, low{};
    std::vector<double> squares(samples.size());
    double sum = 0, highest = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const size_t side = i % 2;
        deep[side] += deepStep * (samples[i] - deep[side]);
        const float heard = samples[i] - deep[side];
        low[side] += highStep * (heard - low[side]);
        const double weighed = heard + More * (heard - low[side]);
        sum += squares[i] = weighed * weighed;
        // The sum slides along: the sample that has just left the window is taken off again.
        if (i >= Window) sum -= squares[i - Window];
        highest = std::max(highest, sum);
    }
    // Divided by the whole window even when the clip is shorter, so that a short sound counts as
    // quieter.
    return static_cast<float>(std::sqrt(highest / (Window / 2)));
}

float Sound::Peak() const {
    float peak = 0;
    for (const float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

Sound Play(const ScoreClip& clip, const Instruments& instruments, float transpose) {
    float step = clip.step, tail = clip.hall > 0 ? 0.5f : 0;
    float length = step * static_cast<float>(clip.Steps());
    if (clip.loop) {
        // The loop is rounded to whole blocks, at least one, and its steps are stretched to fit.
        // 16 steps of 0.25 seconds are 128000 samples or 62.7 blocks; 63 blocks make 128583
        // samples and steps of 0.2511 seconds. Its tail is 0, since PlayNote wraps it around to
        // the start.
        const float blocks = std::max(1.f, std::round(length * Rate / WavBlock));
        step *= blocks * WavBlock / (length * Rate);
        length = blocks * WavBlock / Rate;
        tail = 0;
    } else {
        for (const ScoreLine& line : clip.lines)
            if (const auto found = instruments.find(line.instrument); found != instruments.end())
                tail = std::max(tail, found->second.release);
    }

    Sound sound;
    // The 256 extra samples on each side have room for the 160 of the shortest release in
    // PlayNote. Without them, a last note without a release of its own would wrap around to the
    // start.
    sound.samples.resize(2 * static_cast<size_t>(std::round((length + tail) * Rate) + (clip.loop ? 0 : 256)));
    for (const ScoreLine& line : clip.lines) {
        const auto found = instruments.find(line.instrument);
        if (found == instruments.end())
            throw std::invalid_argument("there is no instrument \"" + line.instrument + "\"");
        const Instrument& instrument = found->second;
        for (Note note : line.notes) {
            if (instrument.wave == Instrument::Wave::Voice) note.pitch += transpose;
            PlayNote(note, instrument, step * static_cast<float>(note.start),
                     step * static_cast<float>(note.steps), line.volume * instrument.volume, sound.samples);
        }
    }
    // The echoes come before the fade, so that they end with it, and before the volume, which must
    // be measured on the finished sound.
    if (clip.hall > 0) AddHall(sound.samples, clip.hall, clip.loop);
    if (!clip.loop) FadeOut(sound.samples, 0.75f * tail);
    constexpr float HighestPeak = 0.9f, UsualLoudness = 0.25f;
    if (const float peak = sound.Peak(); peak > 0) {
        // The smaller factor wins. With a peak of 0.5 and a loudness of 0.1, the peak allows 1.8
        // and the loudness asks for 2.5, so it is 1.8. A silent clip is skipped, as its peak would
        // be divided by.
        const float volume = std::min(HighestPeak / peak, UsualLoudness / sound.Loudness());
        for (float& sample : sound.samples) sample *= volume;
    }
    return sound;
}

}  // namespace content
