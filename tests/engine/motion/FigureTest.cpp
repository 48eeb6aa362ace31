/*
 * Plays small animations on a Figure frame by frame and compares its bounds, the position of its
 * hit point and the frames in which completed is raised. Make gives the figure new data and parts,
 * hooks Tell to completed and notes the present frame; Step lets time pass, and Tell adds each
 * name with the frames since then to `told`. Damaged data comes through resource files instead,
 * and is judged by the log.
 */
#include "engine/motion/Figure.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/render/Texture.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// A body of 100 × 100 pixels with a head of the same size on it. Frames are 0.1 s long.
class FigureTest : public testing::Test {
public:
    Driver driver;
    Object& object = Object::Make("Figure");
    Figure& figure = object.Add<Figure>();
    uint64_t begin = 0;
    std::string told;

    FigureTest() { Make("mix 0"); }

    // `more` goes at the end of the figure's text, so a test can choose the mix and add
    // animations. Calling it again starts over: the old completed handlers are cleared before the
    // new one is added, so that no end is told twice, and frames are counted from here.
    void Make(std::string_view more) {
        auto atlas = std::make_shared<SpriteAtlas>();
        for (const char* name : {"body", "head", "hurt"}) {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            sprite->texture = Texture::Make(100, 100, std::vector<Color32>(10000));
            sprite->size = {100, 100};
            sprite->part = {0, 0, 100, 100};
            sprite->pivot = {0.5f, 0};
            atlas->sprites.push_back(std::move(sprite));
        }
        figure.SetFigure(
            FigureData::Parse("part body 0,0\n"
                              "part head 0,100 on body\n"
                              "point hit 0,50 on head\n"
                              "animation idle\n  body y 0:0 0.4:100:Linear\n"
                              "animation attack\n  body x 0:0 0.4:100:Linear\n"
                              "animation nod\n  head rotation 0:0 0.4:90:Linear\n" +
                              std::string(more)));
        figure.SetParts(atlas);
        figure.completed.Clear();
        figure.completed.Add([this](Figure::Playing& playing) { Tell(playing.Name()); });
        begin = Clock::Frame();
    }
    void Tell(const std::string& what) { told += Format("{0}{1} ", what, Clock::Frame() - begin); }
    void Step(int frames = 1) { driver.Step(frames, 0.1); }
    Vec2 Hit() const { return object.FindChild("hit")->place.WorldPosition(); }
};

TEST_F(FigureTest, StandsMovesAndTakesItsPointsAlong) {
    EXPECT_EQ(figure.Bounds(), (Rect{-0.5f, 0, 1, 2}));
    // 100 pixels are one unit: the head sits at 100 and the point 50 above that, so 150 pixels
    // give 1.5.
    EXPECT_EQ(Hit(), (Vec2{0, 1.5f}));
    figure.Play("idle", true);
    Step(2);
    EXPECT_NEAR(figure.Bounds().y, 0.5f, 1e-5f);
    EXPECT_NEAR(Hit().y, 2, 1e-5f);
    figure.Play("nod", false, 1);
    // After six frames the loop is 0.2 s into its second pass, so the body is 0.5 up again. The
    // head's 90 degrees turn the point's offset from (0, 0.5) to (-0.5, 0).
    Step(4);
    EXPECT_NEAR(Hit().x, -0.5f, 1e-4f) << "a higher track turns the head";
    EXPECT_NEAR(Hit().y, 1.5f, 1e-4f) << "and leaves the body to the lower one";
    figure.Clear();
    EXPECT_EQ(figure.Bounds(), (Rect{-0.5f, 0, 1, 2}));
}

TEST_F(FigureTest, CompletedIsRaisedInTheFrameOfEachEnd) {
    const struct {
        const char* name;
        std::function<void(FigureTest&)> play;
        const char* told;
    } cases[] = {
        {"once", [](FigureTest& t) { t.figure.Play("idle"); }, "idle4 "},
        {"loop", [](FigureTest& t) { t.figure.Play("idle", true); }, "idle4 idle8 idle12 "},
        {"replaced",
         [](FigureTest& t) {
             t.figure.Play("idle");
             t.Step(2);
             // Attack runs from frame 2 to 6; the idle it replaces isn't told.
             t.figure.Play("attack");
         },
         "attack6 "},
        {"faster, from a moment on",
         [](FigureTest& t) {
             const auto playing = t.figure.Play("idle", true);
             playing->SetSpeed(2);
             // Five passes of 0.4 s lie before this moment, but they aren't told. At double speed
             // each further pass takes two frames.
             playing->SetTime(2);
         },
         "idle2 idle4 idle6 idle8 idle10 idle12 "},
        {"queued",
         [](FigureTest& t) {
             t.figure.Play("idle");
             // Idle ends at 4, the delay of 0.1 s adds a frame, and attack's first pass runs from
             // 5 to 9. Its second would end at 13, after the test.
             t.figure.Queue("attack", true, 0.1f);
         },
         "idle4 attack9 "},
        {"queued after a loop's present pass",
         [](FigureTest& t) {
             t.figure.Play("idle", true);
             t.Step(5);
             // Five frames in, the loop is in its second pass; attack waits for the end of that
             // one, at 8.
             t.figure.Queue("attack");
         },
         "idle4 idle8 attack12 "},
        {"nothing before it", [](FigureTest& t) { t.figure.Queue("attack", false, 0.1f, 1); }, "attack5 "},
        {"a pause over its end",
         [](FigureTest& t) {
             t.figure.Play("idle", false, 1);
             // The pause begins 0.2 s before the end and fades for 0.2 s, yet idle still tells its
             // end at 4.
             t.figure.QueuePause(0.2f, -0.2f, 1);
         },
         "idle4 "},
        {"frozen",
         [](FigureTest& t) {
             t.figure.Play("idle");
             t.figure.SetSpeed(0);
         },
         ""},
        {"back to idle from its own end",
         [](FigureTest& t) {
             const auto playing = t.figure.Play("attack", true);
             playing->completed.Add([&t](Figure::Playing&) { t.figure.Play("idle", true); });
         },
         "attack4 idle8 idle12 "},
        {"unknown",
         [](FigureTest& t) {
             EXPECT_FALSE(t.figure.Play("dance"));
             EXPECT_TRUE(t.driver.HasLogged("no animation \"dance\""));
         },
         ""},
    };
    for (const auto& test : cases) {
        Make("mix 0");
        // The frozen case sets the speed to 0, which must not reach the case after it.
        figure.SetSpeed(1);
        told.clear();
        test.play(*this);
        // Some cases step by themselves, so only the frames left up to the twelfth are run.
        Step(static_cast<int>(begin + 12 - Clock::Frame()));
        EXPECT_EQ(told, test.told) << test.name;
    }
}

TEST_F(FigureTest, OneAnimationGivesWayToTheNext) {
    Make("mix 0.2\nanimation stand\n  body y 0:0 1:0\nanimation jump\n  body y 0:100 1:100");
    figure.Play("jump", true);
    Step(3);
    EXPECT_NEAR(Hit().y, 2.5f, 1e-5f);
    // With a mix of 0.2 s the change takes two frames: the body goes from 100 pixels to 50 and
    // then to 0.
    figure.Play("stand", true);
    Step();
    EXPECT_NEAR(Hit().y, 2, 1e-5f);
    Step();
    EXPECT_NEAR(Hit().y, 1.5f, 1e-5f);
    // A pause lets the lower track through again.
    figure.Play("jump", true, 1);
    Step(3);
    EXPECT_NEAR(Hit().y, 2.5f, 1e-5f);
    // Jump lasts 1 s and has run for 0.3. The pause begins 0.5 s before its end, so two frames
    // from now; two more and its fade of 0.4 s is half done, which gives 2. After the fade the
    // track is empty.
    figure.QueuePause(0.4f, -0.5f, 1);
    Step(2);
    EXPECT_NEAR(Hit().y, 2.5f, 1e-5f);
    Step(2);
    EXPECT_NEAR(Hit().y, 2, 1e-5f);
    Step(3);
    EXPECT_NEAR(Hit().y, 1.5f, 1e-5f);
    EXPECT_FALSE(figure.Current(1));
}

TEST_F(FigureTest, ReadsLengthsAndRefusesDamage) {
    EXPECT_NEAR(figure.Length("idle"), 0.4f, 1e-6f);
    EXPECT_EQ(figure.Length("dance"), 0);
    const struct {
        const char* text;
        const char* line;
    } cases[] = {
        {"", "line 0: it has no parts"},
        {"part a 0,0\npart b 0,0 on c", "line 2: there is no part \"c\""},
        {"part a 0,0 on b\npart b 0,0 on a", "line 1: \"a\" hangs on itself"},
        {"part a 0,0\nanimation x\n  c y 0:1", "line 3: there is no part \"c\""},
        {"part a zero", "line 1: \"zero\" doesn't fit here"},
        {"part a 0,0\nevent 1 OnHit", "line 2: \"event\" has no meaning here"},
    };
    int number = 0;
    for (const auto& test : cases) {
        const std::string name = "Damaged" + std::to_string(++number);
        driver.AddResource("motion/" + name + ".figure", test.text);
        driver.ForgetLog();
        figure.LoadFigure(name);
        // This has to stop the test on failure, as the next check reads the first entry.
        ASSERT_EQ(driver.Log().size(), 1u);
        EXPECT_EQ(driver.Log()[0], "motion/" + name + ".figure: " + test.line);
        // The figure can still be used, but shows nothing.
        EXPECT_FALSE(figure.Play("idle"));
        EXPECT_EQ(figure.Bounds(), Rect());
        Step();
    }
}

}  // namespace
