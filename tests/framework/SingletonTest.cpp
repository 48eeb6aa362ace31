/*
 * Shows how long shared things live. A component singleton is looked up among the loaded
 * components, while a plain one is made at first use and stays until all are destroyed. The
 * processes of CoroutineBehaviour go on by frames or by time, and don't depend on the scene that
 * started them. Where frames matter, a Driver moves them on by hand.
 */
#include "framework/util/Singleton.h"

#include <gtest/gtest.h>

#include "framework/util/CoroutineBehaviour.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Object;

namespace {

struct Manager : SingletonBehaviour<Manager> {
    void Init() override { ++inits; }
    int inits = 0;
};

TEST(SingletonTest, FindsTheLoadedComponentAndNeverMakesOne) {
    Driver driver;
    EXPECT_EQ(Manager::Instance(), nullptr);
    Manager& first = Object::Make("First").Add<Manager>();
    EXPECT_EQ(Manager::Instance(), &first);
    Manager& second = Object::Make("Second").Add<Manager>();
    EXPECT_EQ(Manager::Instance(), &first);
    EXPECT_EQ(first.inits, 1);
    first.GetObject().Destroy();
    EXPECT_EQ(Manager::Instance(), &second) << "at once, not at the end of the frame";
    driver.Step();
    EXPECT_EQ(Manager::Instance(), &second);
    second.GetObject().Destroy();
    EXPECT_EQ(Manager::Instance(), nullptr);
}

struct Service : Singleton<Service> {
    int uses = 0;
};

TEST(SingletonTest, APlainServiceIsMadeOnFirstUseAndStays) {
    ++Service::Instance()->uses;
    EXPECT_EQ(++Service::Instance()->uses, 2);
    DestroySingletons();
    EXPECT_EQ(Service::Instance()->uses, 0);
    // Leaves no used service behind for a test that runs later in the same process.
    DestroySingletons();
}

TEST(CoroutineBehaviourTest, CallsAfterFramesAndTime) {
    Driver driver;
    std::string calls;
    const auto note = [&](const char* name) { return [&calls, name] { calls += name; }; };
    // With no frames to wait for, or fewer than none, the action runs before the call returns.
    CoroutineBehaviour::CallWaitForFrames(0, note("a"));
    CoroutineBehaviour::CallWaitForFrames(-3, note("b"));
    EXPECT_EQ(calls, "ab");
    CoroutineBehaviour::CallWaitForFrames(2, note("c"));
    CoroutineBehaviour::CallWaitForTime(0.5f, note("d"));
    driver.Step();
    EXPECT_EQ(calls, "ab");
    driver.Step();
    EXPECT_EQ(calls, "abc");
    // Two frames and 0.4 seconds still fall short of the half second that was asked for. The next
    // 0.1 passes it.
    driver.Run(0.4);
    EXPECT_EQ(calls, "abc");
    driver.Run(0.1);
    EXPECT_EQ(calls, "abcd");
}

// Waits before it counts, so nothing is counted in the frame of the start. The counter belongs to
// the caller and has to outlive the routine.
engine::Routine Count(int* steps) {
    for (int i = 0; i < 3; ++i) {
        co_await engine::NextFrame();
        ++*steps;
    }
}

// The pattern of icons that are asked for a new picture before the old one has come.
TEST(CoroutineBehaviourTest, AStoppedProcessNeitherGoesOnNorCallsItsAction) {
    Driver driver;
    int old = 0, fresh = 0;
    std::string ended;
    const auto process = CoroutineBehaviour::StartProcess(Count(&old), [&] { ended += "old"; });
    driver.Step();
    CoroutineBehaviour::StopProcess(process);
    CoroutineBehaviour::StartProcess([&] { return Count(&fresh); }, [&] { ended += "fresh"; });
    driver.Step(2);
    EXPECT_EQ(ended, "");
    driver.Step(3);
    EXPECT_EQ(old, 1);
    EXPECT_EQ(fresh, 3);
    EXPECT_EQ(ended, "fresh");
}

TEST(CoroutineBehaviourTest, ProcessesOutliveTheSceneThatStartedThem) {
    Driver driver;
    driver.AddResource("layouts/scenes/Page.xml", "<Object/>");
    engine::Scenes::Load("Page");
    driver.Step();
    int steps = 0;
    CoroutineBehaviour::StartProcess(Count(&steps));
    // The scene goes before Count has counted once, yet all three steps must still come.
    engine::Scenes::Unload("Page");
    driver.Step(5);
    EXPECT_EQ(steps, 3);
}

}  // namespace
