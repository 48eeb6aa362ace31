/*
 * Plays a short made-up film with subtitles and checks when each line shows, how the film is
 * skipped, and that its clock stops with the sound. The fixture registers the film, its texts and
 * a layout as resources, creates the managers, and only then instantiates the layout, so each test
 * begins with a film that is ready but not playing. Time passes only through the driver.
 */
#include "game/boot/IntroVideo.h"

#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "data/masterdata/TextMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/sound/Sound.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

// Lines one and two overlap from 2 to 3 seconds, and the third belongs to a second scene after a
// gap, so one film covers overlap, gap and change of scene.
class IntroVideoTest : public testing::Test {
protected:
    IntroVideoTest() {
        AddGameClasses();
        driver.AddResource("Film.film", "8 Background/sky 0,0,1 1,1,1");
        driver.AddResource("Asset/Video/opening_text.json",
                           R"({"DataList": [{"LocaleList": ["en"], "SceneList": [
            {"LineList": [{"TextId": "first", "StartTime": 0, "EndTime": 3},
                          {"TextId": "second", "StartTime": 2, "EndTime": 5}]},
            {"LineList": [{"TextId": "third", "StartTime": 6, "EndTime": 7}]}]}]})");
        engine::Object::Make("Managers").Add<ParameterManager>();
        engine::Object::Make("Managers").Add<AssetManager>();
        TextMstDataManager::Instance()->SetupDefault();
        driver.AddResource("layouts/Film.xml", R"(
            <Canvas><Object name="Video" component="IntroVideo" anchor="stretch">
              <FilmPlayer name="_player" film="Film" anchor="stretch"/>
              <Object name="_messageRoot" size="400 10"><Text name="_messageLine" anchor="stretch"/></Object>
              <Image name="_btnSkip" component="Button" size="80 80"/>
            </Object></Canvas>)");
        video = engine::Instantiate("Film")->GetBelow<IntroVideo>();
    }

    Driver driver;
    IntroVideo* video = nullptr;
};

TEST_F(IntroVideoTest, SubtitlesAppearOnTimeAndKeepTheirPlaces) {
    ASSERT_TRUE(video->Play());
    const std::pair<double, std::vector<std::string>> moments[] = {
        {1, {"first"}}, {2.5, {"first\nsecond"}}, {4, {"\nsecond"}}, {5.5, {}}, {6.5, {"third"}}, {7.5, {}}};
    double time = 0;
    for (const auto& [at, texts] : moments) {
        // Runs only the time since the previous moment: exchange returns the old value and stores
        // the new one, so 1 is followed by 1.5 to reach 2.5. At 4 the empty first line keeps the
        // second from moving up.
        driver.Run(at - std::exchange(time, at));
        EXPECT_EQ(driver.Texts(), texts) << at;
    }
    EXPECT_TRUE(video->IsPlaying());
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    driver.Run(0.1);
    EXPECT_FALSE(video->IsPlaying());
}

TEST_F(IntroVideoTest, TheFilmPausesWhileTheSoundIsSuspended) {
    ASSERT_TRUE(video->Play());
    driver.Run(1);
    engine::Sound::Suspend();  // as when another program comes to the front
    driver.Run(20);
    EXPECT_EQ(driver.Texts(), std::vector<std::string>{"first"});
    EXPECT_TRUE(video->IsPlaying());
    engine::Sound::Resume();
    // The film stood still for the 20 seconds, so it is now at 7 and still plays. Two more seconds
    // take it past its end.
    driver.Run(6);
    EXPECT_TRUE(video->IsPlaying());
    driver.Run(2);
    EXPECT_FALSE(video->IsPlaying());
}

TEST_F(IntroVideoTest, WithoutSubtitlesTheFilmDoesntStart) {
    // Replaces the texts after the film object was made, which works because Play is what reads
    // them.
    driver.AddResource("Asset/Video/opening_text.json", "{");
    EXPECT_FALSE(video->Play());
    EXPECT_TRUE(driver.HasLogged("can't be read"));
}

}  // namespace
