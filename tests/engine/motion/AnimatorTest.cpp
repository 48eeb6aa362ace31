/*
 * Plays motions written as text on small objects and checks which events arrive in which frame,
 * what pose the tracks give, and what is reported when a state ends or is left. EventRecorder and
 * the finished and stopped signals write into one shared string, each entry with its frame number,
 * so a single comparison covers content, order and timing. Frames are 0.1 s long in most steps,
 * which turns times in the motions directly into frame counts. The second half does the same for
 * Timeline, where the states of a motion run as tracks with their own starts.
 */
#include "engine/motion/Animator.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Timeline.h"
#include "engine/objects/Classes.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Both are shared by all tests. The fixture empties the string, but a test has to set the starting
// frame itself, before it plays.
std::string recorded;
uint64_t begin;

// An event "a" in the second frame after the start is written as "a2 ", with a space behind it.
void Record(std::string_view what) { recorded += Format("{0}{1} ", what, Clock::Frame() - begin); }

// Records the events of a motion.
class EventRecorder : public Component {
public:
    void OnMoment(const std::string& text) { Record(text); }
    void OnHide() {
        Record("hide");
        GetObject().SetActive(false);
    }
    void OnLeave() {
        Record("leave");
        GetObject().Destroy();
    }
    // Takes seconds, while Play wants a fraction of the state's length, hence the division.
    void OnJump(float to) {
        Record("jump");
        Animator& animator = *Get<Animator>();
        animator.Play(animator.State(), to / animator.Length());
    }
    // Starts another state from inside an event, while the animator is still working through the
    // current one.
    void OnAgain(const std::string& state) { Get<Animator>()->Play(state); }
};

class AnimatorTest : public testing::Test {
public:
    Driver driver;
    Ref<Object> object;
    Animator* animator = nullptr;

    AnimatorTest() {
        // Motions and layouts call these by name, so the class and its methods have to be
        // registered before a layout that mentions them is made.
        Classes::Add<EventRecorder>("EventRecorder")
            .Method("OnMoment", &EventRecorder::OnMoment)
            .Method("OnHide", &EventRecorder::OnHide)
            .Method("OnLeave", &EventRecorder::OnLeave)
            .Method("OnJump", &EventRecorder::OnJump)
            .Method("OnAgain", &EventRecorder::OnAgain);
        recorded.clear();
    }
    // Builds the object that most tests animate. The picture starts half transparent, so that a
    // test can tell whether a motion keeps that. Ends of states are written with a slash, as in
    // "/A4".
    void Make(std::string_view motion) {
        object = Layout::Parse(
                     "<Object component='Animator EventRecorder'>"
                     "<Image name='Picture' pos='1 2' color='#ffffff80'/>"
                     "<Object name='Group'/></Object>",
                     "Test")
                     ->Instantiate();
        animator = object->Get<Animator>();
        animator->SetMotion(Motion::Parse(motion));
        animator->finished.Add([](const std::string& state) { Record("/" + state); });
        driver.Step();
    }
    // Frames are 0.1 s long here.
    void Step(int frames = 1) { driver.Step(frames, 0.1); }
};

TEST_F(AnimatorTest, EventsAndEndsComeInTheirFrames) {
    // "from" is a fraction of the length: 0.5 of 0.4 s starts at 0.2 s, so the event there still
    // comes and the one at 0.1 doesn't. A loop of 0.3 s reports its end in frames 3 and 6 and its
    // event in 1, 4 and 7. When an event plays another state, the old one's remaining events and
    // its end are dropped, and B, begun in frame 1 and 0.2 s long, ends in frame 3.
    const struct {
        const char* name;
        const char* motion;
        float from;
        const char* recorded;
    } cases[] = {
        {"events", "state A length 0.4\nevent 0 OnMoment:a\nevent 0.2 OnMoment:b\nevent 0.4 OnMoment:c", 0,
         "a1 b2 c4 /A4 "},
        {"loop", "state A loop length 0.3\nevent 0.1 OnMoment:a", 0, "a1 /A3 a4 /A6 a7 "},
        {"from a part on", "state A length 0.4\nevent 0.1 OnMoment:a\nevent 0.2 OnMoment:b", 0.5f, "b1 /A2 "},
        {"from the end", "state A length 0.4\nevent 0.1 OnMoment:a", 1, "/A1 "},
        {"a jump leaves out what lies between",
         "state A length 1\nevent 0.1 OnJump:0.8\nevent 0.5 OnMoment:no\nevent 0.8 OnMoment:yes", 0,
         "jump1 yes2 /A3 "},
        {"shorter than a frame", "state A\nevent 0.01 OnMoment:a\nevent 0.02 OnMoment:b", 0, "a1 b1 /A1 "},
        {"a missing state", "state B length 5", 0, "/A1 "},
        {"an event plays another",
         "state A length 0.3\nevent 0.1 OnAgain:B\nevent 0.1 OnMoment:no\nstate B length 0.2", 0, "/B3 "},
        {"an event ends it", "state A length 0.3\nevent 0.1 OnLeave\nevent 0.1 OnMoment:no", 0, "leave1 "},
        {"what it passes still comes when it hides",
         "state A length 0.1\nevent 0.1 OnHide\nevent 0.1 OnMoment:a", 0, "hide1 a1 /A1 "},
    };
    for (const auto& test : cases) {
        Make(test.motion);
        // Whatever came while the object was made doesn't count, and the next frame to run is
        // number 1.
        recorded.clear();
        begin = Clock::Frame();
        animator->Play("A", test.from);
        EXPECT_EQ(recorded, "") << "nothing comes inside the call";
        Step(8);
        EXPECT_EQ(recorded, test.recorded) << test.name;
        // In the case where the event destroys the object, the reference is already empty here.
        if (object) object->Destroy();
    }
}

TEST_F(AnimatorTest, MovesEverythingThatItsTracksName) {
    // A track names a child, or the animated object itself with a dot. State A gives no length, so
    // its last key at 1 s sets it.
    Make(
        "state A loop\n"
        "  Picture pos 0:0,0 1:10,20:Linear\n"
        "  Picture color 0:#000000 1:#ff0000:Linear\n"
        "  Group rotation 0:0 1:90:Linear\n"
        "  Group alpha 0:0 0.5:1:Linear\n"
        "  Group active 0:false 0.25:true\n"
        "  . scale 0:1 1:3,2:Linear\n"
        "state B\n  Picture x 0:5\n  Picture alpha 0:0.2\n  Nothing x 0:1");
    Object& picture = *object->Find("Picture");
    Object& group = *object->Find("Group");
    animator->Play("A");
    EXPECT_EQ(picture.place.Position(), (Vec2{0, 0})) << "the pose is taken at once";
    EXPECT_FALSE(group.IsActive());
    // After 0.5 s everything with keys at 0 and 1 is halfway: position 5,10, red 0.5, rotation 45,
    // scale 2,1.5. The group's alpha has just reached 1, and it has been active since 0.25 s.
    Step(5);
    EXPECT_NEAR(picture.place.Position().x, 5, 1e-4f);
    EXPECT_NEAR(picture.place.Position().y, 10, 1e-4f);
    EXPECT_NEAR(picture.Get<Image>()->GetColor().r, 0.5f, 1e-4f);
    // The colours of the track name no alpha, so the picture keeps its own of 0x80, about 0.5.
    EXPECT_NEAR(picture.Get<Image>()->Alpha(), 0.5f, 0.01f);
    EXPECT_NEAR(group.place.Rotation(), 45, 1e-3f);
    EXPECT_EQ(group.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_TRUE(group.IsActive());
    EXPECT_NEAR(object->place.Scale().x, 2, 1e-4f);
    EXPECT_NEAR(object->place.Scale().y, 1.5f, 1e-4f);
    Step(10);
    // Time counts in lengths of the state and isn't wrapped in a loop: half a length past the
    // first round reads 1.5.
    EXPECT_NEAR(animator->Time(), 1.5f, 1e-4f);
    animator->Play("B");
    EXPECT_NEAR(picture.place.Position().x, 5, 1e-4f);
    // The alpha of a track goes into a CanvasGroup and not into the image's colour, so the two
    // can't overwrite each other.
    EXPECT_NEAR(CanvasGroup::AlphaOf(picture), 0.2f, 1e-4f);
    EXPECT_NEAR(picture.Get<Image>()->Alpha(), 0.5f, 0.01f) << "a translucent picture stays one";
    // A track whose object doesn't exist is logged, and the other tracks of the state still apply.
    EXPECT_TRUE(driver.HasLogged("nothing named \"Nothing\""));
}

TEST_F(AnimatorTest, ItsEventsCallMethodsOfObjectsAbove) {
    Object& page =
        *Layout::Parse("<Object component='EventRecorder'><Object component='Animator'/></Object>", "Test")
             ->Instantiate();
    // The animator's own object has no such method, so the call has to climb to its parent.
    Animator& panel = *page.GetBelow<Animator>();
    panel.SetMotion(Motion::Parse("state In\n  event 0.1 OnMoment:here"));
    begin = Clock::Frame();
    panel.Play("In");
    Step(3);
    EXPECT_EQ(recorded, "here1 ");
}

// A state is left when it has ended, when another one takes its place, and when the object is hidden.
TEST_F(AnimatorTest, TellsWhenAStateIsLeftHoweverThatComes) {
    Make("state Brief length 0.1\nstate Long length 5");
    std::string left;
    animator->left.Add(*animator, [&](const std::string& state) { left += state + " "; });
    animator->Play("Brief");
    driver.Run(0.5);
    EXPECT_EQ(left, "Brief ") << "at its end";
    animator->Play("Long");
    // Starting the same state again counts as leaving it. The first of these two calls adds
    // nothing, since Brief had already been reported at its end.
    animator->Play("Long");
    EXPECT_EQ(left, "Brief Long ") << "replaced early";
    object->SetActive(false);
    EXPECT_EQ(left, "Brief Long Long ") << "hidden";
}

TEST_F(AnimatorTest, TellsWhatPlaysAndHowFar) {
    Make("state A length 0.5");
    // Before anything was played, the time is past the end, just as for a state that has finished.
    EXPECT_GT(animator->Time(), 1);
    EXPECT_FALSE(animator->IsPlaying());
    animator->Play("A");
    EXPECT_EQ(animator->State(), "A");
    EXPECT_EQ(animator->Time(), 0);
    EXPECT_EQ(animator->Length(), 0.5f);
    Step(5);
    EXPECT_FALSE(animator->IsPlaying());
    Step(5);
    // Ten frames are 1 s, which is two lengths of 0.5 s.
    EXPECT_NEAR(animator->Time(), 2, 1e-4f) << "it goes on growing";
    animator->Play("Missing");
    // A missing state is still named as the current one, but it counts as ended from the start.
    EXPECT_EQ(animator->State(), "Missing");
    EXPECT_GT(animator->Time(), 1);
    animator->Play("A");
    animator->SetSpeed(0);
    Step(3);
    EXPECT_EQ(animator->Time(), 0);
}

TEST_F(AnimatorTest, LayoutsAndMotionsCanPlayByName) {
    Make("state A\nevent 0.1 Play:B\nstate B length 1");
    EXPECT_TRUE(object->Call("Play", "A"));
    Step(2);
    EXPECT_EQ(animator->State(), "B");
    // Frame 1 reaches the event and starts B at 0, and frame 2 takes it to 0.1 s of its 1 s.
    EXPECT_NEAR(animator->Time(), 0.1f, 1e-4f);
}

TEST_F(AnimatorTest, TheFirstStateBeginsWheneverItIsShown) {
    driver.AddResource("motion/Shown.motion", "state In length 1\nstate Out length 1");
    Object& shown =
        *Layout::Parse("<Object component='Animator' motion='Shown' play='In'/>", "Test")->Instantiate();
    Animator& own = *shown.Get<Animator>();
    EXPECT_EQ(own.State(), "In");
    own.Play("Out");
    Step(3);
    // Disabling only stops the clock: the three steps before it made 0.3, the three after it add
    // nothing.
    own.SetEnabled(false);
    Step(3);
    own.SetEnabled(true);
    EXPECT_EQ(own.State(), "Out") << "switched off, it holds its pose";
    EXPECT_NEAR(own.Time(), 0.3f, 1e-4f);
    // Hiding the object is different from disabling the component: shown again, it starts over
    // with the state named by "play". A Play made while hidden takes precedence over that.
    shown.SetActive(false);
    shown.SetActive(true);
    EXPECT_EQ(own.State(), "In");
    shown.SetActive(false);
    own.Play("Out");
    shown.SetActive(true);
    EXPECT_EQ(own.State(), "Out") << "what was asked for meanwhile counts";
}

TEST_F(AnimatorTest, ADamagedFileIsLoggedOnceAndNotLoaded) {
    // Line numbers count from 1 and include empty lines, as the third case shows. "nan" is refused
    // although common number parsers accept it, and times may neither be negative nor repeat.
    const struct {
        const char* text;
        const char* line;
    } cases[] = {
        {". x 0:1", "line 1: it doesn't begin with a state"},
        {"state A\n. x 0:1 0:2", "line 2: the times of its keys don't ascend"},
        {"state A\n\n. size 0:1", "line 3: \"size\" is nothing that can move"},
        {"state A\n. x 0:one", "line 2: \"one\" is no x"},
        {"state A\n. x 0:nan", "line 2: \"nan\" is no x"},
        {"state A\n. x -1:0", "line 2: \"-1\" is no time"},
        {"state A\n. x", "line 2: it has no keys"},
        {"state A\n. x 0:1:Fast", "line 2: there is no ease \"Fast\""},
        {"state A\nevent 1", "line 2: the event calls nothing"},
    };
    int number = 0;
    for (const auto& test : cases) {
        // Each case gets a file name of its own, so no case can meet the result of an earlier one.
        const std::string name = "Damaged" + std::to_string(++number);
        driver.AddResource("motion/" + name + ".motion", test.text);
        driver.ForgetLog();
        Make("");
        animator->LoadMotion(name);
        EXPECT_EQ(animator->GetMotion(), nullptr);
        ASSERT_EQ(driver.Log().size(), 1u);
        EXPECT_EQ(driver.Log()[0], "motion/" + name + ".motion: " + test.line);
    }
}

// --- Timelines -------------------------------------------------------------------------------------------

class TimelineTest : public AnimatorTest {
public:
    Timeline* timeline = nullptr;

    // Takes the place of Make here, so the inherited animator stays null. The states become tracks
    // 0, 1 and 2 in the order of the text, and each lasts 0.2 s, up to its last key. "Last" is
    // deliberately the first, so that order in the file and order in time differ.
    void MakeTimeline() {
        object = Layout::Parse(
                     "<Object component='Timeline EventRecorder'><Object name='A'/><Object name='B'/>"
                     "<Object name='C'/></Object>",
                     "Test")
                     ->Instantiate();
        timeline = object->Get<Timeline>();
        timeline->SetMotion(
            Motion::Parse("state Last\n A x 0:1 0.2:2:Linear\n event 0.2 OnMoment:last\n"
                          "state One\n B x 0:1 0.2:2:Linear\n event 0.1 OnMoment:one\n"
                          "state Two\n C x 0:1 0.2:2:Linear\n event 0.1 OnMoment:two"));
        timeline->stopped.Add([] { Record("stopped"); });
        driver.Step();
        begin = Clock::Frame();
    }
    float X(std::string_view name) const { return object->Find(name)->place.Position().x; }
};

TEST_F(TimelineTest, TracksBeginWhenTheyAreTold) {
    MakeTimeline();
    timeline->SetStart(1, 0.1f);
    timeline->SetStart(timeline->FindTrack("Two"), 0.3f);
    timeline->SetStart(0, 0.5f);
    // The track that ends latest decides: 0.5 + 0.2.
    EXPECT_NEAR(timeline->Duration(), 0.7f, 1e-5f);
    timeline->Play();
    Step(4);
    // At 0.4 s track B ended at 0.3 and holds its last value, while C is 0.1 s into its 0.2 and so
    // halfway from 1 to 2.
    EXPECT_NEAR(X("B"), 2, 1e-4f);
    EXPECT_NEAR(X("C"), 1.5f, 1e-4f);
    EXPECT_EQ(X("A"), 0) << "not begun";
    Step(6);
    // An event's time counts from the start of its track: 0.1 + 0.1 is frame 2, 0.3 + 0.1 frame 4
    // and 0.5 + 0.2 frame 7. The end follows in that same frame.
    EXPECT_EQ(recorded, "one2 two4 last7 stopped7 ");
    EXPECT_FALSE(timeline->IsPlaying());
    // It has already ended by itself, so stopping it now must not report a second end.
    timeline->Stop();
    EXPECT_EQ(recorded, "one2 two4 last7 stopped7 ");
}

TEST_F(TimelineTest, MutedStoppedAndSetByHand) {
    MakeTimeline();
    timeline->SetMuted(1, true);
    timeline->Play();
    Step(1);
    // A muted track neither moves its object nor sends its event, so B keeps the 0 of the layout.
    EXPECT_EQ(X("B"), 0);
    timeline->Stop();
    Step(5);
    EXPECT_EQ(recorded, "two1 stopped1 ") << "once, inside the call";
    // Setting the time poses the objects at once, without playing: 0.15 of 0.2 s is three quarters
    // of the way from 1 to 2.
    timeline->SetTime(0.15f);
    EXPECT_NEAR(X("A"), 1.75f, 1e-4f);
    EXPECT_EQ(X("B"), 0);
    timeline->SetSpeed(0.5f);
    timeline->Play();
    Step(1);
    // Play goes on from the time set by hand, and at half speed one frame adds 0.05 s.
    EXPECT_NEAR(timeline->Time(), 0.2f, 1e-5f);
}

}  // namespace
