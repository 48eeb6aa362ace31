/*
 * Checks how scores are read and how they sound. The first fixture only parses text and compares
 * notes or messages. The second plays a score with two instruments of its own and measures the
 * samples, in some tests after a way through a WAV file and SDL's decoder. Samples of the two
 * channels alternate, which is why the tests step by 2 or halve sizes.
 */
#include <SDL.h>

#include <cmath>

#include "tests/content/ContentTest.h"
#include "tools/content/Synth.h"

using content::ParseScore;
using content::ScoreClip;

namespace {

class ScoreTest : public ContentTest {
protected:
    static std::vector<ScoreClip> Read(const std::string& text) { return ParseScore(text, "a.score"); }
    static std::string Mistake(const std::string& text) {
        try {
            Read(text);
        } catch (const content::Mistake& mistake) {
            // Within this class Mistake alone means the method, so the exception needs its
            // namespace.
            return mistake.what();
        }
        return "no mistake";
    }
};

TEST_F(ScoreTest, NotesAreHeldRepeatedAndPlayedTogether) {
    const auto clips = Read("clip a  step 0.5\n    harp  50%  [ C4+E4 - . ]2 | Bb3\n    +  A4e -\n");
    ASSERT_EQ(clips.size(), 1u);
    const content::ScoreLine& line = clips[0].lines.at(0);
    EXPECT_EQ(line.volume, 0.5f);
    // The bracket has 3 steps and is played twice, Bb3 adds 1 and the continued row 2, which makes
    // 9. The bar line takes no step.
    EXPECT_EQ(line.steps, 9);
    std::string notes;
    for (const auto& note : line.notes)
        notes += std::to_string(note.start) + "/" + std::to_string(note.steps) + "/" +
                 std::to_string(static_cast<int>(note.pitch)) + note.vowel + " ";
    // Each entry is start/steps/pitch and the vowel. Pitches count semitones with 12 to an octave,
    // so C4 is 4 * 12 = 48 and A4 is 57. A note without a vowel gets "a".
    EXPECT_EQ(notes, "0/2/48a 0/2/52a 3/2/48a 3/2/52a 6/1/46a 7/2/57e ");
}

TEST_F(ScoreTest, AMistakeNamesItsRow) {
    EXPECT_EQ(Mistake("clip a\n    harp  H4\n"), "a.score:2: \"H4\" is no note");
    EXPECT_EQ(Mistake("clip a\n    harp  - C4\n"), "a.score:2: there is no note that \"-\" could hold");
    EXPECT_EQ(Mistake("clip a\n    harp  [ C4\n"), "a.score:2: there is no ] for this [");
    EXPECT_EQ(Mistake("clip a speed 3\n"), "a.score:1: \"speed 3\" isn't understood");
    // Lines of unequal length would drift apart when the loop repeats.
    EXPECT_EQ(Mistake("loop a\n    harp  C4 C4\n    bass  C4\n"),
              "a.score:3: this line has 1 steps, but the loop has 2");
}

class SynthTest : public ContentTest {
protected:
    content::Sound Play(const std::string& score) const {
        return content::Play(ParseScore(score, "a.score").at(0), instruments);
    }
    // As the game hears it: decoded by SDL, from -1 to 1.
    static std::vector<float> Decode(const std::string& wav, int& channels) {
        SDL_AudioSpec spec{};
        Uint8* bytes = nullptr;
        Uint32 size = 0;
        // The 1 has SDL close the stream; the decoded bytes belong to SDL until SDL_FreeWAV. On
        // failure the channels stay as they were, so callers begin with 0.
        if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), static_cast<int>(wav.size())), 1, &spec, &bytes,
                            &size))
            return {};
        channels = spec.channels;
        // The size is in bytes, and a sample of 16 bits takes two.
        std::vector<float> samples(size / 2);
        for (size_t i = 0; i < samples.size(); ++i)
            samples[i] = reinterpret_cast<const Sint16*>(bytes)[i] / 32768.f;
        SDL_FreeWAV(bytes);
        return samples;
    }

    const content::Instruments instruments = content::ReadInstruments(
        Write("instruments.csv",
              "name,wave,volume,attack,decay,sustain,release,slide,vibrato,cutoff,pan\n"
              "tone,sine,1,0.01,,1,0.05,,,,\nleft,triangle,1,0.01,,1,0.05,,,,-1\n"));
};

TEST_F(SynthTest, AFileSoundsLikeWhatWasPlayed) {
    const content::Sound sound = Play("clip a  step 0.3\n    tone  A4 C5\n    left  E5 -\n");
    int channels = 0;
    const std::vector<float> heard = Decode(content::ToWav(sound, 2), channels);
    ASSERT_EQ(channels, 2);
    // The file may be longer than the sound, but not shorter, since the loop below reads as many
    // samples as were played.
    ASSERT_GE(heard.size(), sound.samples.size());
    double signal = 0, error = 0;
    for (size_t i = 0; i < sound.samples.size(); ++i) {
        signal += sound.samples[i] * sound.samples[i];
        error += std::pow(sound.samples[i] - heard[i], 2);
    }
    // 25 decibels mean that the signal has about 316 times the energy of the error.
    EXPECT_GT(10 * std::log10(signal / error), 25);  // decibels
    EXPECT_LE(sound.Peak(), 0.9001f);
}

// A drum has high peaks and a voice has none, which says nothing of how loud they are.
TEST_F(SynthTest, AllClipsAreEquallyLoudWithoutClipping) {
    const content::Sound held = Play("clip a  step 1\n    tone  A4\n"),
                         together = Play("clip a  step 1\n    tone  A4+C#5+E5\n    left  A3\n"),
                         hit = Play("clip a  step 0.01\n    tone  A4\n");
    EXPECT_NEAR(held.Loudness(), 0.25f, 0.001f);
    EXPECT_NEAR(together.Loudness(), 0.25f, 0.001f);
    // A note of a hundredth of a second reaches the highest peak allowed, 0.9, before it is as
    // loud as the others, so its volume stops there.
    EXPECT_LT(hit.Loudness(), 0.25f);
    EXPECT_NEAR(hit.Peak(), 0.9f, 0.001f);
}

TEST_F(SynthTest, NotesHaveTheirPitch) {
    const content::Sound sound = Play("clip a  step 1\n    tone  A4\n");
    int rises = 0;
    // Counts in one channel how often the wave rises through zero within a second. A4 has 440 Hz;
    // one more or less may come from where the second cuts the wave.
    for (size_t i = 2; i < 2 * content::Sound::Rate; i += 2)
        rises += sound.samples[i - 2] < 0 && sound.samples[i] >= 0;
    EXPECT_NEAR(rises, 440, 1);
}

// Else there would be a gap, or a click, each time it begins anew.
TEST_F(SynthTest, ALoopFillsItsFileAndJoinsItsBeginning) {
    const content::Sound sound = Play("loop a  step 0.37  hall 0.5\n    tone  A4 - - -\n");
    EXPECT_EQ(sound.samples.size() / 2 % content::WavBlock, 0u);
    // The length is fitted to whole blocks, so it may differ a little from the 1.48 seconds of the
    // score.
    EXPECT_NEAR(sound.Seconds(), 4 * 0.37, 0.04);
    int channels = 0;
    EXPECT_EQ(Decode(content::ToWav(sound, 1), channels).size(), sound.samples.size() / 2);
    // The last sample of the same channel is the one before the very last.
    EXPECT_NEAR(sound.samples.front(), sound.samples[sound.samples.size() - 2], 0.1f);
}

}  // namespace
