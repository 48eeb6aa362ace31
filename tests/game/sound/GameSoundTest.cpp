/*
 * Plays events and clips through the two sound managers and checks what is heard, how loud and for
 * how long. The fixture builds the managers on objects of their own, without the rest of the game,
 * and time passes only when a test lets the driver run. Volumes are read from the engine, so they
 * include the lowering during a voice. Further tests cover the table of sound names and the choice
 * of music when scenes change.
 */
#include <gtest/gtest.h>

#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "game/sound/EventDuration.h"
#include "game/sound/SceneMusic.h"
#include "game/sound/SonqSoundManager.h"
#include "game/sound/SoundManager.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

// The music that is already playing when a test asks whether other music replaces it.
constexpr auto Music = SoundEventType::Play_Bgm_Login;

// SonqSoundManager (`events`) and SoundManager (`clips`), with the game's real banks and clips.
class GameSoundTest : public testing::Test {
protected:
    template <class T>
    static T& Make() {
        return engine::Object::Make("Manager").Add<T>();
    }

    // Members are made in this order: the driver comes before the first object, and the parameters
    // and assets are there before the sound managers.
    Driver driver;
    ParameterManager& parameters = Make<ParameterManager>();
    AssetManager& assets = Make<AssetManager>();
    SonqSoundManager& events = Make<SonqSoundManager>();
    SoundManager& clips = Make<SoundManager>();
};

TEST_F(GameSoundTest, MusicGoesOnUntilItIsStoppedAndEffectsAreCounted) {
    events.LoadBank(SoundBankType::Bgm);
    events.PostEvent(Music, SoundType::BGM);
    events.PostEvent(SoundEventType::Play_ui_select_a, SoundType::SE);
    events.PostEvent(SoundEventType::Play_ui_select_a, SoundType::SE);
    EXPECT_TRUE(events.IsPlaying(SoundType::SE));
    EXPECT_FALSE(events.IsPlaying(SoundType::VOICE));

    // The same music again is no new start, so stopOthers has no effect and the select sounds go
    // on to their own end.
    events.PostEvent(Music, SoundType::BGM, /*stopOthers=*/true);
    EXPECT_TRUE(events.IsPlaying(SoundType::SE)) << "music that is there already stops nothing";
    driver.Run(3);
    EXPECT_FALSE(events.IsPlaying(SoundType::SE));
    EXPECT_TRUE(events.IsPlaying(Music, SoundType::BGM));

    // Other music does replace the first.
    events.PostEvent(SoundEventType::Play_Bgm_Pvp, SoundType::BGM, /*stopOthers=*/true);
    EXPECT_FALSE(events.IsPlaying(Music, SoundType::BGM));
    events.Stop(SoundType::BGM);
    EXPECT_FALSE(events.IsPlaying(SoundType::BGM));
    // The event that was just stopped can be posted again; a stop doesn't leave it marked as
    // playing.
    events.PostEvent(SoundEventType::Play_Bgm_Pvp, SoundType::BGM);
    EXPECT_TRUE(events.IsPlaying(SoundType::BGM));
}

TEST_F(GameSoundTest, EventsThatCantBePlayedEndToo) {
    // An id is accepted without a check and counts as playing until time has passed. Code that
    // waits for the end of a voice therefore goes on even if the voice doesn't exist.
    events.PostEvent(engine::SoundIdOf("Play_nothing"), SoundType::VOICE);
    EXPECT_TRUE(events.IsPlaying(SoundType::VOICE));
    driver.Step(2);
    EXPECT_FALSE(events.IsPlaying(SoundType::VOICE));
    events.PostEvent("Play_nothing", SoundType::VOICE);
    EXPECT_FALSE(events.IsPlaying(SoundType::VOICE)) << "a name that nobody knows is no event";
}

TEST_F(GameSoundTest, CharactersSpeakWhenTheirBankIsLoaded) {
    driver.Step(3);  // until the names are there
    std::vector<std::string> loaded;
    events.LoadBank(10001, loaded);
    // Loading a bank again doesn't list it twice, and 55555, which has no bank, adds nothing. The
    // list keeps one name.
    events.LoadBank(10001, loaded);
    events.LoadBank(55555, loaded);
    EXPECT_EQ(loaded, std::vector<std::string>{"Vo_10001"});
    EXPECT_TRUE(events.IsContainEvent("Play_10001_APP"));
    events.PlayCharaVoice(10001, "APP", false);
    EXPECT_TRUE(events.IsPlaying(engine::SoundIdOf("Play_10001_APP"), SoundType::VOICE));
    events.PlayCharaVoice(10001, "SING", false);
    EXPECT_TRUE(driver.HasLogged("Error SING"));
}

TEST_F(GameSoundTest, MusicReturnsToThePresentVolumeAfterAVoice) {
    const auto music = events.RegisterGameObject(*engine::Scenes::Find("BGM"));
    const auto voice = engine::SoundIdOf("Play_10001_APP");
    // The steps below are parts of this length, so the test holds for a voice of another length
    // too.
    const float length = *EventDuration::Of(voice);
    parameters.GameOptions.BgmVolume = 0.5f;
    events.LowerBGM(voice);
    // Lowered music has 0.3 of its volume: 0.5 * 0.3 = 0.15.
    EXPECT_FLOAT_EQ(engine::Sound::Volume(music), 0.15f);
    driver.Run(length / 2);
    events.LowerBGM("Play_10001_APP");  // another one begins before the first has ended
    // With length L, the first voice ends at L and the second, begun at 0.5 L, at 1.5 L. This
    // check comes at 1.3 L, when the first end must not have raised the volume. The next comes at
    // 1.7 L, after both.
    driver.Run(length * 0.8);
    EXPECT_FLOAT_EQ(engine::Sound::Volume(music), 0.15f);
    driver.Run(length * 0.4);
    EXPECT_FLOAT_EQ(engine::Sound::Volume(music), 0.5f) << "nobody has set it";

    events.LowerBGM(voice);
    // Muted while the music is lowered. The end of the voice must go back to the present setting,
    // which is silence, and not to the volume from before.
    events.SetVolume(SoundType::BGM, 0.5f, /*isMute=*/true);
    driver.Run(length + 0.1);
    EXPECT_EQ(engine::Sound::Volume(music), 0);
}

// The music is the source that plays, loops and isn't muted, which leaves out effects and voices
// that sound once. Gives 0 both for silent music and for none, and the first match if two pieces
// overlap in a crossfade.
float MusicVolume(SoundManager& clips) {
    for (const auto* source : clips.GetObject().GetAll<engine::AudioSource>())
        if (source->IsPlaying() && source->IsLooping() && !source->IsMuted()) return source->Volume();
    return 0;
}

TEST_F(GameSoundTest, ClipMusicCrossfadesAndIsLoweredForVoices) {
    clips.ApplyBgmVolume(0.8f, false);
    clips.PlayBgm(SoundPath::BgmMap);
    // New music starts silent and has reached the chosen volume 0.4 seconds later.
    EXPECT_EQ(MusicVolume(clips), 0);
    driver.Run(0.4);
    EXPECT_FLOAT_EQ(MusicVolume(clips), 0.8f);

    clips.PlayVoice(SoundPath::VxRedChara, true, /*isLowerBgm=*/true);
    driver.Step();
    // 0.8 * 0.3 = 0.24, the same share as for events.
    EXPECT_FLOAT_EQ(MusicVolume(clips), 0.24f);
    clips.ApplyBgmVolume(0.5f, false);  // the player's choice while the voice is heard
    // Just past the end of the voice. The music must return to 0.5, the choice made meanwhile, and
    // not to the 0.8 it had when the voice began.
    driver.Run(clips.LoadSeClip(SoundPath::VxRedChara)->length + 0.1);
    EXPECT_FLOAT_EQ(MusicVolume(clips), 0.5f);

    // When new music begins during a fade-out, only the old music stops.
    clips.FadeOutCurrBgm();
    driver.Run(0.1);
    clips.PlayBgm(SoundPath::BgmBoss);
    driver.Run(0.5);
    EXPECT_FLOAT_EQ(MusicVolume(clips), 0.5f);
    clips.FadeOutCurrBgm();
    driver.Run(0.5);
    EXPECT_EQ(MusicVolume(clips), 0);
}

TEST_F(GameSoundTest, ClipsThatPlayAreKept) {
    // Puts the same silent recording under both names, so that the clips can be loaded.
    for (const char* name : {"efx_ok", "efx_victory"})
        driver.AddResource(engine::Format("Asset/Sound/Se/{0}.wav", name),
                           *engine::Resources::Read("Asset/Sound/silent.wav"));
    clips.PlaySe(SoundPath::SeOk);
    // Weak pointers don't keep a clip alive. Once this statement is over, a clip lives on only if
    // the sound manager or a source holds it, so expired() tells whether it was let go.
    const std::weak_ptr<const engine::AudioClip> plays = clips.LoadSeClip(SoundPath::SeOk),
                                                 waits = clips.LoadSeClip(SoundPath::SeVictory);
    clips.UnloadNonPlayingClips();
    EXPECT_FALSE(plays.expired());
    EXPECT_TRUE(waits.expired());
}

TEST_F(GameSoundTest, ADamagedTableOfNamesGivesWhatStandsBeforeTheDamage) {
    // A name is stored as one byte for its length and then its characters. That holds for the
    // short names used here.
    const auto text = [](std::string_view name) {
        return static_cast<char>(name.size()) + std::string(name);
    };
    // A stray name, then two sections of names, each name followed by a number of four bytes with
    // the lowest first. The length 4 is given because the string would otherwise end at the first
    // zero byte. Play_a stands there twice, and the first number, 1, counts.
    const std::string table = text("stray") + text("SoundEventType") + text("Play_a") +
                              std::string("\1\0\0\0", 4) + text("Play_a") + std::string("\2\0\0\0", 4) +
                              text("SoundBankType") + text("Vo_a") + std::string("\3\0\0\0", 4);
    auto names = SonqSoundManager::ReadSoundData(table);
    EXPECT_EQ(names["SoundEventType"]["Play_a"], 1u);
    EXPECT_EQ(names["SoundBankType"]["Vo_a"], 3u);
    // Cuts the table at every length short of the whole. The number of Vo_a is the last thing in
    // it, so that entry must be missing each time.
    for (size_t size = 0; size < table.size(); ++size) {
        names = SonqSoundManager::ReadSoundData(std::string_view(table).substr(0, size));
        EXPECT_FALSE(names["SoundBankType"].contains("Vo_a")) << size;
        // The first entry is complete at byte 32: 6 for "stray", 15 for "SoundEventType", 7 for
        // "Play_a" and 4 for its number. Below that the section is empty. From there on it has one
        // entry, as the second Play_a adds none.
        EXPECT_EQ(names["SoundEventType"].size(), size >= 32) << size;
    }
    EXPECT_TRUE(SonqSoundManager::ReadSoundData(std::string(50, '\xff')).empty());
}

TEST_F(GameSoundTest, ScenesHaveTheirMusic) {
    using Scene = TransitionManager;
    struct {
        const char *scene, *previous;
        engine::SoundId music;  // 0: the music doesn't change
    } const cases[] = {
        {Scene::BUILDING_SCENE, Scene::TITLE_SCENE, SoundEventType::Play_Bgm_Main_City},
        {Scene::BUILDING_SCENE, Scene::ZIBU_SCENE, SoundEventType::Play_Bgm_Main_City},
        {Scene::BUILDING_SCENE, Scene::CHARA_SCENE, 0},
        {Scene::ARENA_SCENE, Scene::BUILDING_SCENE, SoundEventType::Play_Bgm_Pvp},
        {Scene::PVP_SCENE, Scene::ARENA_SCENE, 0},
        {Scene::GACHA_SCENE, Scene::BUILDING_SCENE, SoundEventType::Play_Bgm_Lotto},
        {Scene::ZIBU_SCENE, Scene::BUILDING_SCENE, SoundEventType::Play_Bgm_Battle_Land},
        {Scene::ZIBU_SCENE, Scene::QUEST_SCENE, 0},
    };
    for (const auto& [scene, previous, music] : cases) {
        // Each case starts with the login music alone, whatever the one before has left playing.
        events.StopAll();
        events.PostEvent(Music, SoundType::BGM);
        PlaySceneMusic(scene, previous);
        EXPECT_TRUE(events.IsPlaying(music ? music : Music, SoundType::BGM)) << previous << " to " << scene;
        // The login music must have gone if the scene brings its own. Without this check, two
        // pieces playing at once would pass.
        EXPECT_EQ(events.IsPlaying(Music, SoundType::BGM), music == 0) << previous << " to " << scene;
    }
}

}  // namespace
