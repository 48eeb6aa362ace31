/*
 * Tests a particle effect by counting its living particles after each frame and by listening to
 * finished. Emitters are parsed from short texts or loaded from resource files, then played,
 * stopped, hidden or moved while the driver steps. Opened adds a way to measure the mesh, which
 * shows where the particles are and not just how many.
 */
#include "engine/motion/Particles.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Builds the mesh on demand, so a test can measure the particles without taking a picture. The
// bounds are relative to the object, not to the world.
class Opened : public Particles {
public:
    Rect Bounds() {
        Mesh mesh;
        Build(mesh);
        return mesh.Bounds();
    }
};

class ParticlesTest : public testing::Test {
public:
    Driver driver;
    Object& object = Object::Make("Effect");
    Opened& particles = object.Add<Opened>();

    // How many live after each of the next frames, which are 0.1 s long.
    std::string Counts(int frames) {
        std::string counts;
        for (int i = 0; i < frames; ++i) {
            driver.Step(1, 0.1);
            counts += std::to_string(particles.Count()) + " ";
        }
        return counts;
    }
};

TEST_F(ParticlesTest, EmitsAsItsFileSays) {
    // Traced for the first case: the five born at 0 are 0.2 s old in the second frame, when three
    // more join them, and past their life of 0.25 in the third. The three last until 0.4. In the
    // second case a rate of 20 gives two a frame, and 0.35 s of it makes 7 in all.
    const struct {
        const char* text;
        const char* counts;
        bool ends;
    } cases[] = {
        {"duration 0.3\nburst 0 5\nburst 0.2 3\nlife 0.25", "5 8 3 3 0 0 0 0 ", true},
        {"duration 0.35\nrate 20\nlife 10", "2 4 6 7 7 7 7 7 ", false},
        {"duration 0.2 loop\nburst 0 1\nlife 0.15", "1 1 1 1 1 1 1 1 ", false},
        {"duration 0\nburst 0 4\nlife 0.15", "4 0 0 0 0 0 0 0 ", true},
        {"duration 0.1", "0 0 0 0 0 0 0 0 ", true},
    };
    for (const auto& test : cases) {
        int ended = 0;
        // The handler of the last case refers to an `ended` that no longer exists, so it must be
        // removed before anything plays.
        particles.finished.Clear();
        particles.finished.Add([&] { ++ended; });
        particles.SetEmitter(Emitter::Parse(test.text));
        particles.Play();
        EXPECT_EQ(Counts(8), test.counts) << test.text;
        // `ends` counts as 0 or 1 here, so finished has to be raised exactly once, not just at
        // some time.
        EXPECT_EQ(ended, test.ends) << test.text;
        EXPECT_EQ(particles.IsPlaying(), !test.ends) << test.text;
    }
}

TEST_F(ParticlesTest, StopsByFinishingOrAtOnceWithAllBelow) {
    Particles& below = Object::Make("Below", &object).Add<Particles>();
    // The list's type is spelled out because the two pointers differ in type, Opened* and
    // Particles*, and couldn't be deduced.
    for (Particles* each : std::initializer_list<Particles*>{&particles, &below}) {
        // Both are kept from starting by themselves and stopped one by one, so that whatever lives
        // later comes from Play on the upper one.
        each->SetPlaysByItself(false);
        each->StopAlone();
        each->SetEmitter(Emitter::Parse("duration 1 loop\nrate 100\nlife 0.25"));
    }
    EXPECT_EQ(Counts(2), "0 0 ");
    particles.Play();
    driver.Step(3, 0.1);
    EXPECT_GT(below.Count(), 10);
    // A plain Stop ends the emitting but leaves the living alone: the count holds right after it
    // and falls to zero once their 0.25 s are over. Clear, further down, removes them at once.
    particles.Stop();
    EXPECT_GT(below.Count(), 10);
    driver.Step(3, 0.1);
    EXPECT_EQ(below.Count() + particles.Count(), 0);
    particles.Play();
    driver.Step(3, 0.1);
    particles.Stop(Particles::StopMode::Clear);
    EXPECT_EQ(below.Count() + particles.Count(), 0);
}

TEST_F(ParticlesTest, BeginsWheneverItIsShownAndIsOverWhenHidden) {
    int ended = 0;
    particles.finished.Add([&] { ++ended; });
    // Play isn't called in this test: being shown starts the effect, the first time as well as
    // after it was hidden.
    particles.SetEmitter(Emitter::Parse("duration 1 loop\nrate 100\nlife 0.25"));
    driver.Step(2, 0.1);
    EXPECT_GT(particles.Count(), 5);
    object.SetActive(false);
    EXPECT_EQ(particles.Count(), 0);
    EXPECT_EQ(ended, 1);
    object.SetActive(true);
    driver.Step(2, 0.1);
    EXPECT_GT(particles.Count(), 5);
    object.Destroy();
    EXPECT_EQ(ended, 1) << "what is destroyed ends silently";
}

TEST_F(ParticlesTest, WithStaysTheyDontMoveWithTheObject) {
    for (const bool stays : {false, true}) {
        object.place.SetPosition({0, 0});
        particles.SetEmitter(
            Emitter::Parse(Format("duration 0\nburst 0 1\nlife 9\nsize 100 100\n{0}", stays ? "stays" : "")));
        particles.Play();
        // The one particle has to be born before the object moves. One that stays is then 5 to the
        // left as seen from the object, the other is still at its centre.
        driver.Step();
        object.place.SetPosition({5, 0});
        driver.Step();
        const Rect bounds = particles.Bounds();
        EXPECT_NEAR(bounds.Center().x, stays ? -5 : 0, 1e-4f);
        EXPECT_NEAR(bounds.width, 1, 1e-4f);
    }
}

TEST_F(ParticlesTest, ADamagedFileIsLoggedOnceAndNotLoaded) {
    // The entry with 1e30 gives only the beginning of its message. Equal key times, as in the last
    // one, are refused too: each has to be later than the one before.
    const struct {
        const char* text;
        const char* line;
    } cases[] = {
        {"rate many", "line 1: \"many\" doesn't fit here"},
        {"life 0.1\nlife", "line 2: something is missing at its end"},
        {"burst 0 1e30", "line 1: "},
        {"from star 3", "line 1: \"star\" is no shape"},
        {"speed 1 2 3", "line 1: there are words left over at its end"},
        {"sparkle 3", "line 1: \"sparkle\" has no meaning here"},
        {"alpha 0:1 0:2", "line 1: the times of its keys don't ascend"},
    };
    int number = 0;
    for (const auto& test : cases) {
        const std::string name = "Damaged" + std::to_string(++number);
        driver.AddResource("motion/" + name + ".particles", test.text);
        driver.ForgetLog();
        particles.LoadEmitter(name);
        // This has to stop the test on failure, because the next check prints the first entry.
        ASSERT_EQ(driver.Log().size(), 1u);
        EXPECT_TRUE(driver.HasLogged("motion/" + name + ".particles: " + test.line)) << driver.Log()[0];
        bool ended = false;
        particles.finished.Add([&] { ended = true; });
        particles.Play();
        driver.Step();
        EXPECT_TRUE(ended) << "so that code waiting for it goes on";
    }
}

}  // namespace
