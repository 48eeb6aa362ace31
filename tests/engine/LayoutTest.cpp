/*
 * Checks how layout XML becomes a tree of objects with components, and how whole layouts serve as
 * scenes. The fixture registers small component classes under the names that the XML uses, and the
 * tests hand the driver XML under resource paths before they instantiate it. Attributes then reach
 * setters, fields are bound to children by name, and events are joined to methods. Mistakes in a
 * layout are expected to show up in the driver's log while the rest of the tree is still made.
 */
#include "engine/assets/Layout.h"

#include <gtest/gtest.h>

#include "engine/assets/Scenes.h"
#include "engine/objects/Classes.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

struct Knob : Component {
    void SetValue(int v) { value = v; }
    int value = 0;
    Event<> clicked;
};

class Stars : public Component {
public:
    Field<Knob> _first{this, "_first"};
};

class Window : public Component {
public:
    // Records whether the children were bound by this time, so that a component may use its fields
    // in Awake.
    void Awake() override { boundWhenAwake = _title && _close; }
    void OnClose() { closed += "closed "; }
    void OnTab(int tab) { closed += "tab" + std::to_string(tab) + " "; }

    Field<Object> _title{this, "_title"};
    Field<Knob> _close{this, "_close"};
    // Optional, so a window without a badge is not reported, whereas a missing _close is.
    Field<Knob> _badge{this, "_badge", Optional};
    // Gathers children by prefix and number, here _tab0 and _tab1, wherever they lie below the
    // window.
    Fields<Knob> _tabs{this, "_tab"};
    Setting<float> _fade{this, "_fade", 0.2f};
    Setting<std::vector<int>> _prices{this, "_prices"};
    std::string closed;
    bool boundWhenAwake = false;
};

// Has an attribute of the same name as Knob's but is no relation of it, which lets one object
// carry two components that both answer to "value".
struct Dial : Component {
    void SetValue(float to) { value = to; }
    float value = 0;
};

// Uses an optional field without a check.
struct Hasty : Component {
    Field<Knob> _knob{this, "_knob", Optional};
    // The number goes in place of {0}, so this looks for Card0/Hp, Card1/Hp and so on.
    Fields<Knob> _bars{this, "Card{0}/Hp"};
    void Update() override {
        ++updates;
        // The field is unbound in the test, so this line ends the update: updates has been counted
        // by then, finished never is.
        _knob->SetValue(1);
        ++finished;
    }
    int updates = 0, finished = 0;
};

class LayoutTest : public testing::Test {
protected:
    // Runs again before each test, which also puts "Dial" back to the class above after a test has
    // registered its own under that name.
    LayoutTest() {
        Classes::Add<Knob>("Knob").Attribute("value", &Knob::SetValue).Listen("onClick", &Knob::clicked);
        Classes::Add<Stars>("Stars");
        Classes::Add<Dial>("Dial").Attribute("value", &Dial::SetValue);
        Classes::Add<Window>("Window").Method("OnClose", &Window::OnClose).Method("OnTab", &Window::OnTab);
    }
    Driver driver;
};

TEST_F(LayoutTest, MakesATreeWithItsFieldsBound) {
    driver.AddResource("layouts/common/Stars.xml", R"(
        <Object component="Stars"><Knob name="_first" value="5"/><Knob name="_close" value="9"/></Object>)");
    // The title is stretched across the 500 of the window less a margin of 10 on both sides, which
    // gives 480. The 4 in "OnTab:4" is handed to the method as its argument.
    driver.AddResource("layouts/dialog/Shop.xml", R"(
        <Window size="500 300" _fade="0.5" _prices="10 20 30">
          <Use layout="common/Stars" name="Rating" pos="0 7"/>
          <Object name="_title" anchor="stretch top" margin="10" size="0 40"/>
          <Knob name="_close" value="1" onClick="OnClose"/>
          <Object name="Tabs"><Knob name="_tab0" onClick="OnTab:4"/><Knob name="_tab1"/></Object>
        </Window>)");
    Object* object = Instantiate("dialog/Shop");
    ASSERT_TRUE(object);
    EXPECT_TRUE(driver.Log().empty()) << driver.Log().front();
    Window& window = *object->Get<Window>();
    EXPECT_TRUE(window.boundWhenAwake);
    // The root has no name attribute and takes the name of its layout file.
    EXPECT_EQ(object->Name(), "Shop");
    // The used Stars layout comes first and holds a _close of its own with the value 9; the window
    // must still get the one written in its own file.
    EXPECT_EQ(window._close->value, 1) << "a part's own names don't hide those of the whole";
    EXPECT_EQ(object->Find("Rating")->Get<Stars>()->_first->value, 5);
    EXPECT_EQ(object->Find("Rating")->place.Position(), (Vec2{0, 7}));
    EXPECT_EQ(window._tabs.Count(), 2);
    EXPECT_EQ(window._fade.Get(), 0.5f);
    EXPECT_EQ(window._prices->at(2), 30);
    EXPECT_EQ(window._title->place.Size(), (Vec2{480, 40}));
    window._close->clicked();
    window._tabs[0]->clicked();
    EXPECT_EQ(window.closed, "closed tab4 ");

    Object* copy = Layout::Clone(*object);
    EXPECT_EQ(copy->Name(), "Shop(Clone)");
    // The copy's field has to point into the copy. Were it still bound to the original, closing
    // one window would act on the other.
    EXPECT_EQ(&copy->Get<Window>()->_close->GetObject(), copy->FindChild("_close"));
}

TEST_F(LayoutTest, AUserCanRefineWhatAnotherLayoutMakes) {
    struct Dial : Knob {};
    // This local Dial derives from Knob, and naming the base when registering makes the value
    // attribute work for it as well.
    Classes::Add<Dial, Knob>("Dial");
    driver.AddResource("layouts/common/Knob.xml",
                       "<Knob value='5' size='10 10'><Object name='Face'/></Knob>");
    Object* object = Layout::Parse(
                         "<Object><Use layout='common/Knob' component='Dial' size='20 20'>"
                         "<Object name='Label'/></Use></Object>",
                         "test")
                         ->Instantiate();
    Object* knob = object->FindChild("Knob");
    ASSERT_TRUE(knob && knob->FindChild("Face") && knob->FindChild("Label"));
    EXPECT_EQ(knob->place.Size(), (Vec2{20, 20}));
    // The user's component takes the place of the Knob instead of joining it, and still receives
    // the value that the common layout sets.
    ASSERT_EQ(knob->Components().size(), 1u) << "a Dial is a Knob already";
    EXPECT_EQ(knob->Get<Dial>()->value, 5);

    // A layout whose root is itself a Use: the attributes pass through both levels, the outer
    // value 7 wins over 5, and the children of both levels are kept.
    driver.AddResource("layouts/common/Big.xml",
                       "<Use layout='common/Knob' value='7'><Object name='Rim'/></Use>");
    object = Layout::Parse(
                 "<Object size='90 90'><Use layout='common/Big' name='A' anchor='stretch'/>"
                 "<Use layout='common/Big'/></Object>",
                 "test")
                 ->Instantiate();
    knob = object->FindChild("A");
    ASSERT_TRUE(knob && knob->FindChild("Rim") && knob->FindChild("Face"));
    EXPECT_EQ(knob->Get<Knob>()->value, 7);
    EXPECT_EQ(knob->place.Size(), (Vec2{90, 90})) << "stretched, whatever its usual size";
    // Without an anchor the size from the innermost layout holds, and the name comes from the
    // layout that was used directly, not from the Knob beneath it.
    EXPECT_EQ(object->FindChild("Big")->place.Size(), (Vec2{10, 10}));
}

TEST_F(LayoutTest, SaysWhatIsWrongWithAFileAndGoesOn) {
    // Each report is a part of the expected message. Where a line number is given, the line breaks
    // in the XML put the mistake on that line.
    const struct {
        const char* xml;
        const char* report;
    } cases[] = {
        {"<Window>\n<Object name='_title'/></Window>", "Window lacks _close"},
        {"<Object>\n\n<Knbo/></Object>", "layouts/Bad.xml:3: there is no class \"Knbo\""},
        {"<Object>\n<Knob value='much'/></Object>", "layouts/Bad.xml:2: value=\"much\" can't be read"},
        {"<Object colour='red'/>", "has no attribute colour"},
        {"<Knob onClick='OnClos'/>", "nothing above has a method"},
        {"<Object>\n<Use layout='Nowhere'/></Object>", "layouts/Bad.xml:2: layout \"Nowhere\" can't be read"},
        {"<Object><Use layout='Bad'/><Use layout='Bad'/></Object>", "uses itself"},
        {"<Object size='3 4 5'/>", "size=\"3 4 5\" can't be read"},
        {"<Knob component='Dial' value='3'/>", "more than one component has an attribute value"},
    };
    for (const auto& test : cases) {
        driver.ForgetLog();
        // The same path gets new content in each round, so a layout kept from the round before
        // would hide it.
        Layout::DropCache();
        driver.AddResource("layouts/Bad.xml", test.xml);
        // A mistake of these kinds costs an attribute or a part, not the whole object.
        EXPECT_TRUE(Instantiate("Bad"));
        EXPECT_TRUE(driver.HasLogged(test.report)) << test.report << "\n"
                                                   << (driver.Log().empty() ? "" : driver.Log()[0]);
    }
    Layout::DropCache();
    // Markup that can't be parsed is different: there is no tree to go on with, so nothing is
    // made, though the line is still reported.
    driver.AddResource("layouts/Bad.xml", "<Object>\n<Object</Object>");
    EXPECT_FALSE(Instantiate("Bad"));
    EXPECT_TRUE(driver.HasLogged("layouts/Bad.xml:2"));
    EXPECT_FALSE(Instantiate("Missing"));
}

TEST_F(LayoutTest, ScenesLoadBesideOneAnotherAndGoByName) {
    driver.AddResource("layouts/scenes/One.xml",
                       "<Object><Object name='A'/><Object name='B' active='false'/></Object>");
    driver.AddResource("layouts/scenes/Two.xml", "<Knob name='A'/>");
    const Signal started = Scenes::Load("One");
    EXPECT_TRUE(Scenes::IsLoaded("One"));
    // The scene counts as loaded at once, but its signal is raised only after a frame.
    EXPECT_FALSE(started.IsEnded());
    driver.Step();
    EXPECT_TRUE(started.IsRaised());
    Scenes::Load("Two");
    EXPECT_EQ(Scenes::Loaded(), (std::vector<std::string>{"One", "Two"}));
    // Loading a second scene doesn't make it the active one, and new objects join the active
    // scene.
    EXPECT_EQ(Object::Make("Free").SceneName(), "One");
    EXPECT_TRUE(Scenes::SetActive("Two"));
    EXPECT_EQ(Object::Make("Free").SceneName(), "Two");

    const Signal gone = Scenes::Unload("One");
    // Both scenes have an A. The one being unloaded is no longer found, although the scene itself
    // counts as loaded until the frame has passed.
    EXPECT_EQ(Scenes::Find("A")->SceneName(), "Two");
    EXPECT_TRUE(Scenes::IsLoaded("One"));
    driver.Step();
    EXPECT_TRUE(gone.IsRaised());
    EXPECT_FALSE(Scenes::IsLoaded("One"));

    const Signal missing = Scenes::Load("Three");
    // A scene that doesn't exist gives a signal that has ended without being raised, so whoever
    // waits can tell failure from success.
    EXPECT_TRUE(missing.IsEnded());
    EXPECT_FALSE(missing.IsRaised());
    EXPECT_FALSE(Scenes::Exists("Three"));
}

TEST_F(LayoutTest, AnAttributeCanBeForOneComponentAlone) {
    // Prefixing the class name settles which component is meant; a plain value here would be
    // reported as belonging to more than one.
    driver.AddResource("layouts/Both.xml", "<Knob component='Dial' Knob.value='3' Dial.value='5'/>");
    const Object* both = Instantiate("Both");
    EXPECT_EQ(both->Get<Knob>()->value, 3);
    EXPECT_EQ(both->Get<Dial>()->value, 5);
    EXPECT_TRUE(driver.Log().empty());
}

TEST_F(LayoutTest, UsingAFieldThatIsMissingEndsOnlyThatUpdate) {
    Classes::Add<Hasty>("Hasty");
    // In Card1 the Hp lies one unnamed object deeper and is found nonetheless, so a path may skip
    // levels when fields are bound.
    driver.AddResource("layouts/Hasty.xml",
                       "<Hasty><Object name='Card0'><Knob name='Hp'/></Object>"
                       "<Object name='Card1'><Object><Knob name='Hp'/></Object></Object></Hasty>");
    const Hasty& hasty = *Instantiate("Hasty")->Get<Hasty>();
    EXPECT_EQ(hasty._bars.Count(), 2);
    driver.Step(2);
    // The failed update doesn't switch the component off: it is called again in the next frame and
    // fails at the same place.
    EXPECT_EQ(hasty.updates, 2);
    EXPECT_EQ(hasty.finished, 0);
    EXPECT_TRUE(driver.HasLogged("Hasty has no _knob"));
}

}  // namespace
