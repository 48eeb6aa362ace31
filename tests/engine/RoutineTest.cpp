/*
 * Tests of the engine's coroutines: when a routine runs, what a wait returns, and how a routine
 * ends. A test starts routines on a component or through Routines::Start, drives frames with
 * driver.Step, and compares the lines they wrote into the shared `note`. The order of those lines
 * is the main evidence, so a change in the order of stepping shows up here. Two tests also step a
 * routine by hand, without the scheduler.
 */
#include "engine/objects/Routine.h"

#include <gtest/gtest.h>

#include "engine/objects/Object.h"
#include "engine/system/MainThread.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Handed to routines by pointer, because a coroutine copies its parameters into its frame; a Note
// passed by value would collect its lines unseen.
struct Note {
    std::vector<std::string> lines;
    void operator()(std::string line) { lines.push_back(std::move(line)); }
};
using Lines = std::vector<std::string>;

class RoutineTest : public testing::Test {
protected:
    Driver driver;
    Note note;
    Component& owner = Object::Make("Owner").Add<Component>();
};

// Takes `name` by value, so that the text lives in the coroutine and outlasts the expression that
// started it. With "a" and 2 frames it writes "a begins" before its first wait, then "a1" and
// "a2", one per frame.
Routine Write(Note* note, std::string name, int frames) {
    (*note)(name + " begins");
    for (int i = 0; i < frames; ++i) {
        co_await NextFrame();
        (*note)(name + std::to_string(i + 1));
    }
}

TEST_F(RoutineTest, RunsToItsFirstWaitAtOnceAndThenOncePerFrameInTheOrderOfStarting) {
    owner.StartRoutine(Write(&note, "a", 2));
    owner.StartRoutine(Write(&note, "b", 1));
    EXPECT_EQ(note.lines, (Lines{"a begins", "b begins"}));
    driver.Step();
    driver.Step();
    EXPECT_EQ(note.lines, (Lines{"a begins", "b begins", "a1", "b1", "a2"}));
}

// A caller that waits goes on in the frame in which the other ended, whoever was started first.
TEST_F(RoutineTest, AWaiterGoesOnInTheFrameOfTheEnd) {
    RoutineRef later;
    const auto wait = [](Note* note, RoutineRef* other) -> Routine {
        co_await NextFrame();
        (*note)(co_await *other ? "completed" : "cut");
    };
    // Started before `later` refers to anything. The lambda gets a pointer and reads the handle
    // after its first frame, when the next statement has filled it; a copy would have stayed
    // empty.
    owner.StartRoutine(wait(&note, &later));
    later = owner.StartRoutine(Write(&note, "b", 3));
    driver.Step(3);
    EXPECT_EQ(note.lines, (Lines{"b begins", "b1", "b2", "b3", "completed"}));
}

TEST_F(RoutineTest, WaitsTellWhetherTheyWereCompleted) {
    const auto fail = []() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("no such page");
    };
    const auto outer = [](Note* note, Component* owner, Routine inner) -> Routine {
        (*note)(co_await std::move(inner) ? "fine" : "failed");
        RoutineRef other = owner->StartRoutine(Write(note, "x", 100));
        owner->After(0.1f, [=]() mutable { other.Stop(); });
        (*note)(co_await other ? "completed" : "cut");
        (*note)(co_await RoutineRef() ? "none" : "?");
        // A worker's result comes as an optional: 6 here, and empty in the next wait, where the
        // function throws.
        const std::optional<int> six = co_await Worker([] { return 6; });
        (*note)(std::to_string(*six));
        const std::optional<int> thrown = co_await Worker([]() -> int { throw std::runtime_error("bad"); });
        (*note)(thrown ? "?" : "no result");
    };
    owner.StartRoutine(outer(&note, &owner, fail()));
    driver.Run(1);
    EXPECT_TRUE(driver.HasLogged("no such page"));
    std::erase_if(note.lines, [](const std::string& line) { return line.starts_with("x"); });
    EXPECT_EQ(note.lines, (Lines{"failed", "cut", "none", "6", "no result"}));
}

TEST_F(RoutineTest, ReturnsAValueToItsCaller) {
    const auto find = [](int frames) -> RoutineOf<std::string> {
        // Frames(0) doesn't cost a frame: the first answer comes on starting and the second two
        // frames later, so Step(2) is enough for both.
        co_await Frames(frames);
        if (frames > 3) throw std::runtime_error("it takes too long");
        co_return "found after " + std::to_string(frames);
    };
    const auto ask = [](Note* note, auto find) -> Routine {
        // There is no string to hand on when find(9) throws, so unlike a wait for a plain Routine
        // this one ends the caller with it.
        for (const int frames : {0, 2, 9}) (*note)(co_await find(frames));
    };
    owner.StartRoutine(ask(&note, find));
    driver.Step(2);
    EXPECT_EQ(note.lines, (Lines{"found after 0", "found after 2"}));
    driver.Step(9);
    EXPECT_EQ(note.lines.size(), 2u);
    EXPECT_TRUE(driver.HasLogged("it takes too long")) << "its exception ends the caller, too";

    RoutineRef cut = owner.StartRoutine(ask(&note, find));
    cut.Stop();
    driver.Step(3);
    EXPECT_EQ(note.lines.size(), 3u);
}

TEST_F(RoutineTest, TimeAndTests) {
    bool open = false;
    const auto wait = [](Note* note, bool* open) -> Routine {
        co_await Seconds(0);
        (*note)("a frame");
        co_await Seconds(0.1f);
        (*note)("a tenth");
        co_await Until([=] { return *open; });
        (*note)("open");
        // The condition already holds, so this wait takes no frame, and "still" comes together
        // with "open".
        co_await Until([=] { return *open; });
        (*note)("still");
    };
    owner.StartRoutine(wait(&note, &open));
    EXPECT_TRUE(note.lines.empty());
    driver.Step();
    EXPECT_EQ(note.lines.size(), 1u);
    // Five steps of 1/60 s fall short of 0.1 s and seven are past it, so rounding at the sixth
    // doesn't matter.
    driver.Step(5);
    EXPECT_EQ(note.lines.size(), 1u);
    driver.Step(2);
    EXPECT_EQ(note.lines.back(), "a tenth");
    open = true;
    driver.Step();
    EXPECT_EQ(note.lines, (Lines{"a frame", "a tenth", "open", "still"}));
}

TEST_F(RoutineTest, AWaitThatThrowsEndsItsOwnRoutineAlone) {
    bool isBroken = false, wentOn = false;
    int steps = 0;
    const auto wait = [&isBroken]() -> Routine {
        co_await Until([&isBroken] { return isBroken ? throw std::runtime_error("no such field") : false; });
        ADD_FAILURE() << "went on";
    };
    // Started before the other two, so that an exception escaping from its step would keep them
    // from running in that frame.
    const RoutineRef broken = Routines::Start(wait());
    Routines::Start(
        [](RoutineRef broken, bool* wentOn) -> Routine { *wentOn = !co_await broken; }(broken, &wentOn));
    Routines::Start([](int* steps) -> Routine {
        while (true) {
            ++*steps;
            co_await NextFrame();
        }
    }(&steps));
    Routine byHand = wait();
    EXPECT_TRUE(byHand.Step());

    isBroken = true;
    driver.Step();
    EXPECT_FALSE(byHand.Step());
    EXPECT_FALSE(broken.IsRunning());
    EXPECT_TRUE(wentOn) << "the routine that waited for it";
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(driver.HasLogged("no such field"));
}

// A routine may stop itself, or destroy or deactivate its owner. Its step still runs to the next wait, and
// nothing after that.
TEST_F(RoutineTest, MayEndItselfFromInsideItsOwnStep) {
    enum class Way { Stop, Destroy, Deactivate, Event, OtherRoutine };
    for (const Way way : {Way::Stop, Way::Destroy, Way::Deactivate, Way::Event, Way::OtherRoutine}) {
        note.lines.clear();
        Object& object = Object::Make("Victim");
        Component& victim = object.Add<Component>();
        // Passed on by pointer, since the handle is filled when StartRoutine returns, while inner
        // reads it a frame later.
        RoutineRef running;
        Event<> event;
        event.Add([&] { object.Destroy(); });
        const auto inner = [](Note* note, Way way, Object* object, RoutineRef* running,
                              Event<>* event) -> Routine {
            // Lives in the coroutine's frame, with its text on the heap. It is read after the
            // routine has been ended, so the frame must last until the step is over.
            const std::string captured = "a text that is long enough for the heap";
            co_await NextFrame();
            if (way == Way::Stop) running->Stop();
            if (way == Way::Destroy) object->Destroy();
            if (way == Way::Deactivate) object->SetActive(false);
            if (way == Way::Event) (*event)();
            (*note)(captured.substr(0, 6));
            co_await Frames(3);
            (*note)("never");
        };
        const auto outer = [](Note* note, Routine inner) -> Routine {
            co_await std::move(inner);
            (*note)("never");
        };
        // The handle belongs to outer, which waits for inner; ending it from within inner has to
        // end both.
        running = victim.StartRoutine(outer(&note, inner(&note, way, &object, &running, &event)));
        const auto other = [](Object* object) -> Routine {
            // Two frames, so that the victim is in its three-frame wait when it is destroyed from
            // elsewhere.
            co_await NextFrame();
            co_await NextFrame();
            object->Destroy();
        };
        if (way == Way::OtherRoutine) owner.StartRoutine(other(&object));
        driver.Step(5);
        EXPECT_EQ(note.lines, (Lines{"a text"}));
        EXPECT_FALSE(running.IsRunning());
    }
    EXPECT_EQ(Routines::Count(), 0);
}

TEST_F(RoutineTest, StoppingEndsWhatItCalledButNotWhatItStartedOnAnother) {
    const auto outer = [](Note* note, Component* other) -> Routine {
        co_await other->StartRoutine(Write(note, "other", 2));
        (*note)("never");
    };
    Component& other = Object::Make("Other").Add<Component>();
    RoutineRef ref = owner.StartRoutine(outer(&note, &other));
    driver.Step();
    ref.Stop();
    driver.Step(3);
    EXPECT_EQ(note.lines, (Lines{"other begins", "other1", "other2"}));
}

TEST_F(RoutineTest, CannotStartOnAnInactiveObject) {
    owner.GetObject().SetActive(false);
    EXPECT_FALSE(owner.StartRoutine(Write(&note, "a", 1)).IsRunning());
    EXPECT_TRUE(note.lines.empty());
    EXPECT_TRUE(driver.HasLogged("inactive"));
}

TEST_F(RoutineTest, ACapturingLambdaLivesAsLongAsItsRoutine) {
    {
        const std::string name = "a name that is long enough for the heap";
        // The lambda itself is handed over, not the routine it makes: captures live in the lambda,
        // and both this temporary and `name` are gone before the step below.
        owner.StartRoutine([this, name]() -> Routine {
            co_await NextFrame();
            note(name);
        });
    }
    driver.Step();
    EXPECT_EQ(note.lines, (Lines{"a name that is long enough for the heap"}));
}

TEST_F(RoutineTest, ByHandItMayDropItselfFromItsOwnStep) {
    Routine slot;
    const auto drop = [](Note* note, Routine* slot) -> Routine {
        (*note)("begins");
        co_await NextFrame();
        *slot = Routine();
        (*note)("dropped");
        co_await NextFrame();
        (*note)("never");
    };
    slot = drop(&note, &slot);
    EXPECT_TRUE(note.lines.empty());
    // The first step runs to the first wait. In the second, the routine empties the slot that
    // holds it, still runs on to its next wait, and then counts as ended.
    EXPECT_TRUE(slot.Step());
    EXPECT_FALSE(slot.Step());
    EXPECT_FALSE(slot);
    EXPECT_EQ(note.lines, (Lines{"begins", "dropped"}));
}

TEST_F(RoutineTest, AThousandInnerRoutinesWithoutAWaitDoNotFillTheStack) {
    const auto outer = [](int* done) -> Routine {
        for (int i = 0; i < 100000; ++i) {
            // Ends without a wait, so each return to the caller happens within the one call of
            // StartRoutine. Were these returns nested, 100000 of them would exhaust the stack.
            co_await [](int* done) -> Routine {
                ++*done;
                co_return;
            }(done);
        }
    };
    int done = 0;
    owner.StartRoutine(outer(&done));
    EXPECT_EQ(done, 100000);
}

TEST_F(RoutineTest, SignalsMayBeRaisedBeforeTheyAreAwaited) {
    Signal raised = Signal::Raised(), cut;
    cut.Cut();
    int calls = 0;
    // Both signals are over before someone listens. Then on the raised one calls at once; on the
    // cut one it stays silent, even after the late Raise, so `calls` is 1.
    raised.Then([&] { ++calls; });
    cut.Then([&] { ++calls; });
    cut.Raise();
    EXPECT_EQ(calls, 1);
    owner.StartRoutine([&]() -> Routine {
        note(co_await raised ? "raised" : "cut");
        note(co_await cut ? "raised" : "cut");
    });
    EXPECT_EQ(note.lines, (Lines{"raised", "cut"}));
}

}  // namespace
