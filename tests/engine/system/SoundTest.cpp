/*
 * Checks events, banks, emitters, switches and plain audio sources, and finally the samples that
 * reach a device. Generated tones are packed into banks and served as the driver's resources; a
 * test loads a bank, posts events and runs frames. Most tests don't listen at all: callbacks add
 * names to a list, and the order and time of those names tell what played and for how long. The
 * last test opens a device that writes to a file and measures the loudness there.
 */
#include "engine/sound/Sound.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <numbers>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/base/Bytes.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundBank.h"
#include "engine/system/Files.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// A tone of one channel, 8 kHz, 16 bits.
// Whole waves, so that the end joins the beginning.
std::string Wav(double seconds, uint16_t rate = 8000) {
    // The number of samples, of two bytes each. One wave takes 20 samples, so 0.1 seconds at 8000
    // are 800 samples or 40 whole waves.
    const auto count = static_cast<uint32_t>(seconds * rate);
    ByteWriter wav;
    wav.bytes = "RIFF";
    // The size of what follows: 36 bytes of headers and the samples.
    wav.Write(36 + count * 2);
    wav.bytes += "WAVEfmt ";
    wav.Write(uint32_t{16});
    // The rate and the bytes per second are 32-bit fields, written here as a low half and a zero
    // high half. So twice the rate has to stay below 65536; the 32000 used below gives 64000.
    for (const uint16_t value : {uint16_t{1}, uint16_t{1}, rate, uint16_t{0}, static_cast<uint16_t>(2 * rate),
                                 uint16_t{0}, uint16_t{2}, uint16_t{16}})
        wav.Write(value);
    wav.bytes += "data";
    wav.Write(count * 2);
    for (uint32_t i = 0; i < count; ++i)
        wav.Write(static_cast<int16_t>(8000 * std::sin(i * std::numbers::pi / 10)));
    return wav.bytes;
}

constexpr SoundId Tap = SoundIdOf("Play_tap"), Voice1 = SoundIdOf("Play_voice"),
                  Town = SoundIdOf("Play_Bgm_Town");

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        // The event named 1234 can be posted by that plain number, without going through
        // SoundIdOf.
        WriteBank("UI", {{"Play_tap", {{"tap"}}}, {"Play_voice", {{"voice"}}}, {"1234", {{"tap"}}}},
                  {{"tap", Wav(0.1)}, {"voice", Wav(1)}});
        // The last true makes the event loop. The night clip asks for Time to be Night; day has no
        // condition.
        WriteBank("Bgm", {{"Play_Bgm_Town", {{"day"}, {"night", {{"Time", "Night"}}}}, true}},
                  {{"day", Wav(7)}, {"night", Wav(0.25)}});
    }
    void WriteBank(const std::string& name, std::vector<SoundEvent> events, std::vector<Bundle::File> clips) {
        driver.AddResource("sounds/" + name + ".bnk", SoundBank::Write(std::move(events), std::move(clips)));
    }
    // The callback keeps its own copy of the name but points to the fixture's list.
    std::function<void()> Note(const std::string& name) {
        return [=, this] { notes.push_back(name); };
    }
    using Notes = std::vector<std::string>;

    Driver driver;
    Notes notes;
    Sound::Emitter effects = Sound::AddEmitter("SE"), voices = Sound::AddEmitter("VOICE");
};

TEST_F(SoundTest, EveryPostCallsBackOnceAfterTheLengthOfItsClip) {
    ASSERT_TRUE(Sound::LoadBank("UI"));
    Sound::Post(Tap, effects, Note("tap"));
    Sound::Post(Voice1, voices, Note("voice"));
    Sound::Post(SoundIdOf("Play_unknown"), effects, Note("unknown"));
    Sound::Post(1234, effects, Note("by number"));
    EXPECT_TRUE(notes.empty());
    driver.Step();
    EXPECT_EQ(notes, Notes{"unknown"}) << "what can't be played ends in the next frame";
    // After about 0.2 seconds both taps of 0.1 seconds are over. The next run reaches about 0.9,
    // still short of the voice's full second, and the one after it passes 1.1.
    driver.Run(0.2);
    EXPECT_EQ(notes, (Notes{"unknown", "tap", "by number"}));
    driver.Run(0.7);
    EXPECT_EQ(notes.size(), 3u);
    driver.Run(0.2);
    EXPECT_EQ(notes.back(), "voice");
    // Two more seconds show that no callback comes twice.
    driver.Run(2);
    EXPECT_EQ(notes.size(), 4u);
}

TEST_F(SoundTest, StoppingAnEventCallsBackAndStoppingAnEmitterOrAllDoesNot) {
    Sound::LoadBank("UI");
    Sound::Post(Voice1, voices, Note("stopped"));
    driver.Step();
    Sound::StopEvent(Voice1);
    // The callback isn't made inside StopEvent but in the next frame, so a caller needn't expect
    // to be entered again.
    EXPECT_TRUE(notes.empty());
    driver.Step();
    EXPECT_EQ(notes, Notes{"stopped"});

    Sound::Post(Voice1, voices, Note("on the emitter"));
    Sound::Post(Tap, effects, Note("tap"));
    // Silences the voice and drops its callback, while the tap on the other emitter still reports
    // its end.
    Sound::StopEmitter(voices);
    driver.Run(2);
    EXPECT_EQ(notes, (Notes{"stopped", "tap"}));

    // Even when other callbacks of the same frame are already due.
    for (int i = 0; i < 2; ++i)
        Sound::Post(SoundIdOf("Play_unknown"), effects, [&] {
            notes.push_back("stops all");
            Sound::StopAll();
        });
    driver.Run(1);
    EXPECT_EQ(notes, (Notes{"stopped", "tap", "stops all"}));
}

TEST_F(SoundTest, LoopsGoOnUntilTheyAreStoppedOrTheirBankGoes) {
    Sound::LoadBank("Bgm");
    Sound::LoadBank("Bgm");
    // A loop has no end, which shows as -1; 0 stands for an event that isn't loaded.
    EXPECT_EQ(Sound::Length(Town), -1);
    EXPECT_EQ(Sound::Length(Tap), 0) << "its bank isn't loaded";
    Sound::Post(Town, effects, Note("town"));
    // Nearly three times the 7 seconds of the clip, without a callback.
    driver.Run(20);
    EXPECT_TRUE(notes.empty());
    Sound::UnloadBank("Bgm");
    driver.Run(1);
    EXPECT_TRUE(notes.empty()) << "it was loaded twice";
    // Loads are counted, so only the second unload removes the bank; that ends the loop and calls
    // back.
    Sound::UnloadBank("Bgm");
    driver.Run(1);
    EXPECT_EQ(notes, Notes{"town"});
    EXPECT_EQ(Sound::Length(Town), 0);
}

TEST_F(SoundTest, SuspendingPausesClipsAndCallbacks) {
    Sound::LoadBank("UI");
    Sound::Post(Voice1, voices, Note("voice"));
    driver.Run(0.5);
    Sound::Suspend();
    Sound::Post(SoundIdOf("Play_unknown"), voices, Note("unknown"));
    // Ten seconds pass, but the voice stays at 0.5 of its one second. After Resume it reaches 0.8,
    // then 1.1, where it ends.
    driver.Run(10);
    EXPECT_TRUE(notes.empty());
    Sound::Resume();
    driver.Run(0.3);
    EXPECT_EQ(notes, Notes{"unknown"});
    driver.Run(0.3);
    EXPECT_EQ(notes.back(), "voice");
}

// The clip that meets most conditions counts; its length tells which one was chosen.
TEST_F(SoundTest, SwitchesAndStatesChooseTheClip) {
    const SoundId event = SoundIdOf("Play_battle"), land = SoundIdOf("Land"), mood = SoundIdOf("Mood");
    WriteBank("Battle",
              {{"Play_battle",
                {{"any"}, {"sea", {{"Land", "Sea"}}}, {"boss", {{"Land", "Sea"}, {"Mood", "Boss"}}}}}},
              {{"any", Wav(0.5)}, {"sea", Wav(1.5)}, {"boss", Wav(2.5)}});
    Sound::LoadBank("Battle");
    // Plays the event to its end and gives the whole seconds, at 60 frames each. The clips of 0.5,
    // 1.5 and 2.5 seconds thus give 0, 1 and 2, with half a second to spare against rounding.
    const auto seconds = [&] {
        notes.clear();
        Sound::Post(event, effects, Note("end"));
        int frames = 0;
        for (; notes.empty(); ++frames) driver.Step();
        return frames / 60;
    };
    EXPECT_EQ(seconds(), 0);
    Sound::SetSwitch(land, SoundIdOf("Sea"), effects);
    EXPECT_EQ(seconds(), 1);
    Sound::SetState(mood, SoundIdOf("Boss"));
    EXPECT_EQ(seconds(), 2);
    // The state still says Boss, but that clip needs the Sea as well, so only the clip without
    // conditions is left. A switch is set for one emitter, a state without naming any.
    Sound::SetSwitch(land, SoundIdOf("Sky"), effects);
    EXPECT_EQ(seconds(), 0);
}

TEST_F(SoundTest, DownloadedBanksComeFirstAndDamagedOnesAreLeftOut) {
    const auto folder = driver.DataFolder() / "banks";
    // False while there is nothing in it, yet the folder is remembered: the bank written next is
    // found there.
    EXPECT_FALSE(Sound::AddFolder(folder));
    Files::Write(folder / "UI.bnk", SoundBank::Write({{"Play_new", {{"new"}}}}, {{"new", Wav(0.1)}}));
    // The name works with and without its ending.
    EXPECT_TRUE(Sound::LoadBank("UI.bnk"));
    EXPECT_GT(Sound::Length(SoundIdOf("Play_new")), 0);
    // Otherwise the bank would still be loaded and the damaged file not read.
    Sound::UnloadAllBanks();

    // A readable bundle whose events are wrong: clips is a number instead of a list. So the damage
    // is found only when the events are read.
    Files::Write(folder / "UI.bnk", Bundle::Write({{"events.json", "{\"Play_tap\": {\"clips\": 3}}"}}));
    EXPECT_TRUE(Sound::LoadBank("UI"));
    EXPECT_TRUE(driver.HasLogged("UI.bnk is damaged"));
    EXPECT_GT(Sound::Length(Tap), 0) << "the one that came with the game is left";
    EXPECT_FALSE(std::filesystem::exists(folder / "UI.bnk")) << "so that the next download brings it again";
    EXPECT_FALSE(Sound::LoadBank("Nowhere"));
}

TEST_F(SoundTest, ABankIsRefusedWhenItsPartsDontFit) {
    // An event must not name a clip that the bank lacks, and a clip has to be a readable WAV. Both
    // are found when writing, before such a bank can be loaded.
    EXPECT_THROW(SoundBank::Write({{"Play_a", {{"missing"}}}}, {}), std::invalid_argument);
    EXPECT_THROW(SoundBank::Write({}, {{"a", "no wav"}}), std::invalid_argument);
}

TEST_F(SoundTest, SourcesPlayPlainClips) {
    driver.AddResource("Asset/Sound/Se/efx_ok.wav", Wav(0.5));
    driver.AddResource("broken.wav", "RIFF");
    EXPECT_EQ(Assets::Load<AudioClip>("broken"), nullptr);
    const auto clip = Assets::Load<AudioClip>("Asset/Sound/Se/efx_ok");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->length, 0.5f);

    auto& source = Object::Make("Sounds").Add<AudioSource>();
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "there is no clip yet";
    source.SetClip(clip);
    // Waiting counts as playing. The clip of 0.5 seconds starts after 1 second, so it is heard at
    // 1.25 and over at 1.75.
    source.PlayDelayed(1);
    EXPECT_TRUE(source.IsPlaying());
    driver.Run(1.25);
    EXPECT_TRUE(source.IsPlaying());
    driver.Run(0.5);
    EXPECT_FALSE(source.IsPlaying());
    source.SetLooping(true);
    source.Play();
    driver.Run(5);
    EXPECT_TRUE(source.IsPlaying());
    source.SetClip(clip);
    EXPECT_FALSE(source.IsPlaying()) << "a new clip stops the old one";
    source.Play();
    // An inactive object silences its source.
    source.GetObject().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

// SDL's "disk" device writes what is heard into a file.
TEST_F(SoundTest, ADeviceHearsWhatPlays) {
    const std::string heard = (driver.DataFolder() / "heard.raw").string();
    // These variables matter while the device is opened. They are removed right after, so that
    // later tests don't write to a file too. The short delay lets the file grow fast.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    ASSERT_TRUE(Sound::OpenDevice());
    for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE", "SDL_DISKAUDIODELAY"}) unsetenv(name);

    // Bytes for one moment of sound: two channels of 16 bits.
    constexpr size_t Frame = 4;
    // One second at 32000 has to become exactly 44100 frames; one too few or too many would break
    // the wave where a loop starts over.
    EXPECT_EQ(engine::AudioClip::Read(Wav(1, 32000))->samples.size(), 44100 * Frame)
        << "a loop would stumble";

    // The loudest sample of what comes next. The first buffers may still hold what came before.
    const auto loudness = [&] {
        // Skips 12288 bytes that may still be old and then reads at least 8192 more. That is about
        // 46 milliseconds, or some 18 waves of the tone, so a peak is among them. The loop ends
        // only if the device goes on writing, even when there is silence.
        const size_t begin = Files::Read(heard).value_or("").size() + 3 * 4096;
        std::string bytes;
        while (bytes.size() < begin + 8192) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            bytes = Files::Read(heard).value_or("");
        }
        int loudest = 0;
        // Widened to int before abs, since -32768 has no positive counterpart in 16 bits.
        for (ByteReader reader(std::string_view(bytes).substr(begin)); reader.Left() >= 2;)
            loudest = std::max(loudest, std::abs(int{reader.Read<int16_t>()}));
        return loudest;
    };
    Sound::LoadBank("Bgm");
    driver.Step(3);
    EXPECT_EQ(loudness(), 0);
    Sound::Post(Town, effects);
    driver.Step(2);  // a long clip is read when it is wanted
    EXPECT_NEAR(loudness(), 8000, 500);
    // A quarter of the tone's peak of 8000 is 2000. The volume belongs to the emitter and still
    // holds for the hits below.
    Sound::SetVolume(effects, 0.25f);
    EXPECT_NEAR(loudness(), 2000, 200);
    Sound::Suspend();
    EXPECT_EQ(loudness(), 0);
    Sound::Resume();
    EXPECT_NEAR(loudness(), 2000, 200);
    Sound::StopAll();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // fades out
    EXPECT_EQ(loudness(), 0);

    // Long enough to be still playing while the loudness is measured.
    WriteBank("Hits", {{"Play_hit", {{"hit"}}}}, {{"hit", Wav(60)}});
    Sound::LoadBank("Hits");
    // Added up, three hits would reach about 6000.
    for (int i = 0; i < 3; ++i) Sound::Post(SoundIdOf("Play_hit"), effects);
    driver.Step(2);
    EXPECT_NEAR(loudness(), 2000, 200) << "three hits in one frame are no louder than one";
    Sound::StopAll();
    driver.Step();
}

}  // namespace
