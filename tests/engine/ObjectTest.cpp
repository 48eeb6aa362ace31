/*
 * Checks the life of objects and their components: the order of callbacks, destruction, timers,
 * routines, placement and searches. Recorder components write each callback as a line into one
 * shared list, which the tests take and compare after stepping the driver. Much depends on what
 * happens at once and what waits for the frame, so the places where a test steps, and where it
 * empties the list, are part of what it checks.
 */
#include "engine/objects/Object.h"

#include <gtest/gtest.h>

#include "engine/assets/Scenes.h"
#include "engine/base/Clock.h"
#include "engine/objects/Need.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

using Lines = std::vector<std::string>;
// Shared by components and tests, and not part of the fixture, so it carries over from one test to
// the next unless it is emptied.
Lines lines;

class Recorder : public Component {
public:
    explicit Recorder(std::string name = "r", int order = 0) : name_(std::move(name)), order_(order) {}
    void Awake() override { Say("awake"); }
    void OnEnable() override { Say("enable"); }
    void Start() override { Say("start"); }
    void Update() override { Say("update"); }
    void LateUpdate() override { Say("late"); }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
    // Lower numbers go first, in Update as well as in LateUpdate.
    int UpdateOrder() const override { return order_; }

private:
    void Say(const char* what) { lines.push_back(name_ + " " + what); }
    std::string name_;
    int order_;
};

class ObjectTest : public testing::Test {
protected:
    ObjectTest() { lines.clear(); }
    Driver driver;

    // Hands over the lines so far and leaves the list empty, so that each comparison covers just
    // what has happened since the last one.
    Lines Take() { return std::exchange(lines, {}); }
};

TEST_F(ObjectTest, CallsTheMethodsOfItsLifeInOrder) {
    Object& object = Object::Make("A");
    object.Add<Recorder>();
    // Waking and enabling happen inside Add, while Start waits for the first frame.
    EXPECT_EQ(Take(), (Lines{"r awake", "r enable"}));
    driver.Step();
    EXPECT_EQ(Take(), (Lines{"r start", "r update", "r late"}));
    object.SetActive(false);
    driver.Step();
    object.SetActive(true);
    driver.Step();
    // Nothing was updated in the frame spent inactive, and Start doesn't come a second time after
    // the object is enabled again.
    EXPECT_EQ(Take(), (Lines{"r disable", "r enable", "r update", "r late"}));
    object.Destroy();
    // OnDisable comes during the call to Destroy, OnDestroy only with the frame that follows.
    EXPECT_EQ(Take(), (Lines{"r disable"}));
    driver.Step();
    EXPECT_EQ(Take(), (Lines{"r destroy"}));
}

TEST_F(ObjectTest, AnInactiveOneWakesWhenItIsFirstActivatedAndWholeTreesWakeBeforeTheyAreEnabled) {
    Object& top = Object::Make("Top");
    top.SetActive(false);
    Object& below = Object::Make("Below", &top);
    top.Add<Recorder>("top");
    below.Add<Recorder>("below");
    driver.Step();
    EXPECT_TRUE(lines.empty());
    top.SetActive(true);
    // Both wake before either is enabled, so an OnEnable can rely on the rest of its tree having
    // been through Awake.
    EXPECT_EQ(Take(), (Lines{"top awake", "below awake", "top enable", "below enable"}));
}

TEST_F(ObjectTest, AMissingObjectEndsOnlyTheRoutineThatNeedsIt) {
    Object& panel = Object::Make("Panel");
    Object::Make("Icon", &Object::Make("Group", &panel));
    Object& icon = Object::Make("Icon", &panel);
    // Group was made first and has an Icon too, so a plain search in depth would find the wrong
    // one.
    EXPECT_EQ(&Need(panel, "Icon"), &icon) << "its own child, before those further below";
    EXPECT_EQ(&Need(panel, "Group/Icon"), &panel.Child(0).Child(0));

    // The object comes as a parameter because a coroutine copies its parameters into its frame;
    // captures would stay in the lambda object and be lost with it.
    const auto seek = [](Object* object) -> Routine {
        // The Icon is there but has no Recorder, which counts as missing. The routine ends here,
        // so "found" must not appear among the lines.
        Need<Recorder>(*object, "Icon");
        lines.push_back("found");
        co_return;
    };
    Recorder& other = panel.Add<Recorder>();
    Take();
    other.StartRoutine(seek(&panel));
    driver.Step();
    EXPECT_TRUE(driver.HasLogged("Panel has no Icon"));
    EXPECT_EQ(Take(), (Lines{"r start", "r update", "r late"}));
}

// Destroys its child in OnDisable, as a menu does with its open list.
class Closer : public Component {
public:
    // Takes for granted that there is a child, so an object needs one before it is disabled with
    // this component on it.
    void OnDisable() override { GetObject().Child(0).Destroy(); }
};

TEST_F(ObjectTest, AnObjectThatAnOnDisableDestroysStillGetsOnDisableAndOnDestroy) {
    // The list is disabled both through its parent and through its own destruction; in either case
    // it must get each callback once, in the same order.
    for (const bool destroys : {false, true}) {
        Object& menu = Object::Make("Menu");
        Object::Make("List", &menu).Add<Recorder>();
        menu.Add<Closer>();
        driver.Step();
        Take();
        if (destroys) {
            menu.Destroy();
        } else {
            menu.SetActive(false);
        }
        driver.Step();
        EXPECT_EQ(Take(), (Lines{"r disable", "r destroy"}));
    }
}

TEST_F(ObjectTest, UpdatesGoByOrderAndThenByWaking) {
    Object& object = Object::Make("A");
    object.Add<Recorder>("second");
    object.Add<Recorder>("third");
    object.Add<Recorder>("first", -1);
    driver.Step();
    // Drops the first frame, which would add the start lines, so that the next one holds nothing
    // but updates.
    Take();
    driver.Step();
    EXPECT_EQ(Take(), (Lines{"first update", "second update", "third update", "first late", "second late",
                             "third late"}));
}

TEST_F(ObjectTest, RefsReadAsNoneAtOnceWhileTheObjectStaysUntilTheFrameEnds) {
    struct Killer : Component {
        void Update() override {
            const Ref<Object> self = &GetObject();
            GetObject().Destroy();
            // The reference already reads as none and the search finds nothing, yet the object's
            // name can still be read, since the memory is kept until the frame ends.
            lines.push_back(self || Scenes::Find("Victim") ? "still there" : GetObject().Name() + " is gone");
        }
    };
    Object::Make("Victim").Add<Killer>();
    // Two frames but one line: a destroyed object isn't updated again.
    driver.Step(2);
    EXPECT_EQ(Take(), (Lines{"Victim is gone"}));

    Ref<Object> old = Object::Make("Old");
    old->Destroy();
    Object& next = Object::Make("Next");
    driver.Step();
    // May land where the old object was. The stale reference must not take the new object for its
    // own, while one to an object that still lives stays good.
    Object::Make("Reuses the memory");
    EXPECT_FALSE(old);
    EXPECT_TRUE(Ref<Object>(next));
}

TEST_F(ObjectTest, TimersGoOnWhileHiddenAndEndWithTheirObject) {
    Object& object = Object::Make("A");
    Component& component = object.Add<Component>();
    int once = 0, ticks = 0, frames = 0;
    component.After(0.1f, [&] { ++once; });
    // The callback stops its own timer, so it takes the variable by reference: the timer is
    // assigned only after the lambda has been made.
    Timer every = component.Every(0.1f, [&] {
        if (++ticks == 3) every.Stop();
    });
    component.OnEveryFrame([&] { ++frames; });
    driver.Step(2);
    object.SetActive(false);
    driver.Run(0.25);
    EXPECT_EQ(once, 1);
    // The hidden time still counts for timers, which tick at 0.1 and 0.2, while the per-frame
    // callback stays at the two frames from before.
    EXPECT_EQ(ticks, 2);
    EXPECT_EQ(frames, 2);
    driver.Run(1);
    // A whole second would allow many more ticks; the timer stopped itself at the third.
    EXPECT_EQ(ticks, 3);
    component.After(0.1f, [&] { ++once; });
    object.Destroy();
    driver.Run(1);
    EXPECT_EQ(once, 1);
}

TEST_F(ObjectTest, AnExceptionInOneComponentStopsNoOther) {
    struct Thrower : Component {
        void Update() override { throw std::runtime_error("table is missing"); }
    };
    Object& object = Object::Make("A");
    // Added first, so it throws before the Recorder's turn comes, and the Recorder has to get
    // through its whole frame regardless.
    object.Add<Thrower>();
    object.Add<Recorder>();
    driver.Step();
    EXPECT_TRUE(driver.HasLogged("table is missing"));
    EXPECT_EQ(lines.back(), "r late");
}

TEST_F(ObjectTest, APlaceHangsInItsParentsRectangle) {
    Object& screen = Object::Make("Screen");
    screen.place.SetSize({640, 1136});
    Object& bar = Object::Make("Bar", &screen);
    // Both anchors lie on the parent's top edge, so the width follows the parent, 640-10-10=620,
    // and the height comes from the offsets alone. The pivot at the middle of the top puts the bar
    // at half of 1136, which is 568.
    bar.place.SetAnchors({0, 1}, {1, 1});
    bar.place.SetPivot({0.5f, 1});
    bar.place.SetOffsets({10, -100}, {-10, 0});
    EXPECT_EQ(bar.place.Size(), (Vec2{620, 100}));
    EXPECT_EQ(bar.place.WorldPosition(), (Vec2{0, 568}));
    screen.place.SetWidth(1000);
    EXPECT_EQ(bar.place.Size(), (Vec2{980, 100}));
    screen.place.SetScale(0.01f);
    EXPECT_NEAR(bar.place.WorldPosition().y, 5.68f, 1e-5f);

    // A new parent keeps the place in the world, turned and scaled as that is.
    Object& turned = Object::Make("Turned");
    turned.place.SetRotation(90);
    turned.place.SetScale(2);
    Object& child = Object::Make("Child", &turned);
    child.place.SetPosition({3, 0});
    // A quarter turn and a scale of 2 take (3, 0) to (0, 6).
    EXPECT_NEAR(child.place.WorldPosition().y, 6, 1e-5f);
    child.SetParent(nullptr);
    EXPECT_NEAR(child.place.WorldPosition().y, 6, 1e-5f);
    EXPECT_NEAR(child.place.Rotation(), 90, 1e-3f);
    EXPECT_NEAR(child.place.Scale().x, 2, 1e-5f);
    // Only the local values are kept this time. They are (0, 6) since the object was freed, and
    // doubling and turning them gives (-12, 0).
    child.SetParent(&turned, Object::Keep::Local);
    EXPECT_NEAR(child.place.WorldPosition().x, -12, 1e-4f);
}

TEST_F(ObjectTest, SearchesFindWhatTheyShould) {
    Object& window = Object::Make("Window");
    Object& group = Object::Make("Group", &window);
    Object& bar = Object::Make("Bar", &group);
    bar.SetActive(false);
    // A search from an object finds inactive ones too, and its path may start with that object's
    // own name; a search through the scenes leaves the inactive out.
    EXPECT_EQ(window.Find("Bar"), &bar);
    EXPECT_EQ(window.Find("Group/Bar"), &bar);
    EXPECT_EQ(window.Find("Window/Group/Bar"), &bar);
    EXPECT_EQ(Scenes::Find("Group/Bar"), nullptr);
    bar.SetActive(true);
    EXPECT_EQ(Scenes::Find("Group/Bar"), &bar);
    // Here a path may begin anywhere in the tree, but its steps must be direct children, and Group
    // lies in between.
    EXPECT_EQ(Scenes::Find("Window/Bar"), nullptr);
    window.DestroyChildren();
    // Destroyed children are gone from the count and from searches without waiting for a frame.
    EXPECT_EQ(window.ChildCount(), 0);
    EXPECT_EQ(Scenes::Find("Bar"), nullptr);
}

}  // namespace
