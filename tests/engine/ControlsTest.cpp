/*
 * Drives the engine's controls as fingers, a wheel and a keyboard would, and checks what they
 * answer. A test writes a small layout as XML, instantiates it and lets the Driver step, so that
 * the objects stand in place before anything is pressed. Input then goes in through the Driver or
 * Input, and callbacks, values and places show the result. Clicks are collected as names in one
 * string, which checks their number and order at once. Within a test, later steps build on the
 * state that earlier ones left.
 */
#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// One pixel of the screen is one unit here, and places count from its lower left.
class ControlsTest : public testing::Test {
protected:
    Object& Make(const std::string& children) {
        Object* made =
            Layout::Parse("<Canvas name='Screen'>" + children + "</Canvas>", "test")->Instantiate();
        driver.Step();
        // The message is evaluated only when the check fails, so front() is never called on an
        // empty log.
        EXPECT_TRUE(driver.Log().empty()) << driver.Log().front();
        return *made;
    }
    void Listen(Object& screen, std::string_view name) {
        // The callback keeps a view of the name and not a copy, so the text behind it must outlive
        // the button. The string literals passed here do.
        screen.Find(name)->Get<Button>()->onClick.Add([this, name] { clicked += std::string(name) + " "; });
    }

    Driver driver;
    std::string clicked;
};

using EventSystemTest = ControlsTest;

TEST_F(EventSystemTest, AClickIsPressAndReleaseOnTheSameTopmostControl) {
    Object& screen = Make(
        "<Image component='Button' name='Low' anchor='bottom left' size='100 100'>"
        "  <Image name='Sign' anchor='left' size='50 50'/></Image>"
        "<Image component='Button' name='High' anchor='bottom left' pos='60 0' size='100 100'/>"
        "<Image name='Cover' anchor='bottom left' pos='300 0' size='100 100'/>"
        "<Image component='Button' name='Behind' anchor='bottom left' pos='300 0' size='50 50'/>");
    // Moves Behind below its siblings, so that Cover, which is no control itself, lies over it.
    screen.Find("Behind")->SetFirst();
    for (const char* name : {"Low", "High", "Behind"}) Listen(screen, name);

    // Low reaches from 0 to 100 and High from 60 to 160, so at 80 both lie under the finger and
    // High, the later one, takes it. Going from 20,50 to 50,90 leaves Sign, which ends at a height
    // of 75, but not Low, so it is still a click on Low. At 310,10 Cover takes the finger and
    // Behind hears nothing.
    const struct {
        Vec2 down, up;
        const char* clicked;
    } cases[] = {
        {{80, 50}, {80, 50}, "High "}, {{20, 50}, {20, 50}, "Low "},  {{20, 50}, {50, 90}, "Low "},
        {{20, 50}, {80, 50}, ""},      {{20, 50}, {20, 500}, ""},     {{500, 500}, {20, 50}, ""},
        {{310, 10}, {310, 10}, ""},    {{61, 1}, {159, 99}, "High "},
    };
    for (const auto& test : cases) {
        clicked.clear();
        driver.Press(test.down);
        driver.Move(test.up);
        driver.Release();
        EXPECT_EQ(clicked, test.clicked) << test.down.x << " to " << test.up.x;
    }
    clicked.clear();
    driver.Press({80, 50});
    // With High gone, Low is topmost at 80,50, but it wasn't the one pressed, so the release
    // clicks neither.
    screen.Find("High")->SetActive(false);
    driver.Release();
    EXPECT_EQ(clicked, "");
    EXPECT_TRUE(driver.Tap("Low"));
    EXPECT_FALSE(driver.Tap("Behind")) << "covered";
}

TEST_F(EventSystemTest, CanBeSwitchedOffAsAWholeAndForEachCanvas) {
    Object& screen = Make("<Image component='Button' name='Ok' anchor='bottom left' size='100 100'/>");
    Listen(screen, "Ok");
    Button& button = *screen.Find("Ok")->Get<Button>();
    driver.Press({50, 50});
    EXPECT_TRUE(button.IsPressed());
    // Switching off drops the press at once, without waiting for the finger to lift. The press
    // made while all is off must not turn into a click either, even though its release comes after
    // switching on again.
    EventSystem::SetEnabled(false);
    EXPECT_FALSE(button.IsPressed());
    driver.Release();
    driver.Tap({50, 50});
    driver.Press({50, 50});
    EventSystem::SetEnabled(true);
    driver.Release();
    EXPECT_EQ(clicked, "") << "a press from before counts for nothing";
    screen.Get<Canvas>()->SetTouchable(false);
    driver.Tap({50, 50});
    EXPECT_EQ(clicked, "");
    screen.Get<Canvas>()->SetTouchable(true);
    button.SetInteractable(false);
    driver.Tap({50, 50});
    EXPECT_EQ(clicked, "");
    button.SetInteractable(true);
    driver.Tap({50, 50});
    EXPECT_EQ(clicked, "Ok ");
    // Raising the event directly calls the listeners without any touch.
    button.onClick();
    EXPECT_EQ(clicked, "Ok Ok ");
}

TEST_F(ControlsTest, AWhiteOffTintNeverGreysAControl) {
    Object& screen = Make(
        "<Image component='Button' name='Ok' anchor='bottom left' size='100 100' color='#ff8000' "
        "offTint='#ffffff'/>");
    Button& button = *screen.Find("Ok")->Get<Button>();
    const auto before = driver.Picture();
    // The button is switched off and on again, first at rest and then with a finger on it. After
    // the release the whole picture must equal the first one, pixel by pixel.
    for (const bool isPressed : {false, true}) {
        if (isPressed) driver.Press({50, 50});
        for (const bool isOn : {false, true}) {
            button.SetInteractable(isOn);
            driver.Release();
            EXPECT_EQ(driver.Picture()->Pixels(), before->Pixels()) << isPressed << isOn;
        }
    }
}

TEST_F(EventSystemTest, SeveralFingersPressSeveralControlsOnlyWhenWanted) {
    Object& screen = Make(
        "<Image component='Button' name='A' anchor='bottom left' size='100 100'/>"
        "<Image component='Button' name='B' anchor='bottom right' size='100 100'/>");
    for (const char* name : {"A", "B"}) Listen(screen, name);
    for (const bool multiTouch : {true, false}) {
        clicked.clear();
        Input::SetMultiTouch(multiTouch);
        driver.Press({50, 50}, 1);
        driver.Press({600, 50}, 2);
        driver.Release(2);
        driver.Release(1);
        // The second finger lifts first, so B is clicked before A. Without multi-touch the second
        // finger counts for nothing and only A is left.
        EXPECT_EQ(clicked, multiTouch ? "B A " : "A ");
    }
}

TEST_F(EventSystemTest, FingersReachTheWorldBehindTheControls) {
    Object& world = *Layout::Parse(
                         "<Object><Camera view='5'/>"
                         "<TouchArea component='Button' name='House' pos='1 0' size='2 2'/>"
                         "<TouchArea component='Button' name='Tree' pos='2 0' size='2 2' z='-1'/></Object>",
                         "test")
                         ->Instantiate();
    for (const char* name : {"House", "Tree"}) Listen(world, name);
    // House covers 0 to 2 and Tree 1 to 3 in world units. So 0.5 meets House alone, while 1.5
    // meets both and goes to Tree, whose z of -1 brings it nearer to the camera.
    const Vec2 house = Camera::Main()->WorldToScreen({0.5f, 0}),
               both = Camera::Main()->WorldToScreen({1.5f, 0});
    driver.Tap(house);
    driver.Tap(both);
    EXPECT_EQ(clicked, "House Tree ") << "the nearer one counts";
    driver.Press(house);
    EXPECT_FALSE(EventSystem::IsOverControl(0));
    driver.Release();
    // A plain image without any control is enough to keep the finger from the world behind it.
    Make("<Image anchor='stretch'/>");
    clicked.clear();
    driver.Press(house);
    EXPECT_TRUE(EventSystem::IsOverControl(0));
    driver.Release();
    EXPECT_EQ(clicked, "") << "what lies in front takes it";
}

TEST_F(EventSystemTest, TheWorldIsTouchedTheSameOnEveryScreen) {
    System::SetResolution(1280, 2272, false);
    Object& world = *Layout::Parse(
                         "<Object><Camera view='5' pos='1 2'/>"
                         "<TouchArea component='Button' name='House' pos='-1 0' size='2 2'/>"
                         "<Canvas inWorld='true' pos='2 2' scale='0.01' size='200 50'>"
                         "  <Image component='Slider' name='Workers' anchor='stretch'/></Canvas></Object>",
                         "test")
                         ->Instantiate();
    Listen(world, "House");
    const Vec2 house = Camera::Main()->WorldToScreen({-1, 0});
    // The finger moves 15 pixels and it must still be a click, so the distance that makes a drag
    // can't be a small fixed number of pixels.
    driver.Drag(house, house + Vec2{15, 0});
    EXPECT_EQ(clicked, "House ") << "a finger trembles over more pixels there";
    // The canvas is 200 units wide at a scale of 0.01, which makes 2 world units around x = 2,
    // from 1 to 3. A tap at 2.5 is then (2.5 - 1) / 2 = 0.75 of the way.
    driver.Tap(Camera::Main()->WorldToScreen({2.5f, 2}));
    EXPECT_NEAR(world.Find("Workers")->Get<Slider>()->Value(), 0.75f, 0.01f);
}

// A column that scrolls, with a row in it that scrolls sideways, and a button in that.
class ScrollViewTest : public ControlsTest {
protected:
    // The column shows 200 of 1000 units and can scroll by 800; the row shows 200 of 600 and can
    // scroll by 400. The button fills the row, so a finger on it could mean a click, the row or
    // the column.
    ScrollViewTest()
        : screen(Make("<ScrollView name='Column' anchor='bottom left' size='200 200' horizontal='false'>"
                      "  <Image name='Content' anchor='stretch top' size='0 1000'>"
                      "    <ScrollView name='Row' anchor='stretch top' size='0 200' vertical='false'>"
                      "      <Object name='Content' anchor='stretch left' size='600 0'>"
                      "        <Image component='Button' name='Ok' anchor='stretch'/>"
                      "      </Object></ScrollView></Image></ScrollView>")),
          column(*screen.Find("Column")->Get<ScrollView>()),
          row(*screen.Find("Row")->Get<ScrollView>()) {
        Listen(screen, "Ok");
    }
    // The order counts: column and row are looked up in screen, so it has to be declared, and
    // thereby initialised, before them.
    Object& screen;
    ScrollView& column;
    ScrollView& row;
};

TEST_F(ScrollViewTest, BeginsAtItsTopAndCallsOnScroll) {
    std::vector<Vec2> told;
    column.onScroll.Add([&](Vec2 position) { told.push_back(position); });
    EXPECT_EQ(column.Position(), (Vec2{0, 1}));
    column.SetPositionY(0.25f);
    // Positions count from the bottom, 1 being the top: (1 - 0.25) * 800 = 600. Setting the same
    // position again moves nothing and raises no second event.
    EXPECT_EQ(column.Content()->place.Position().y, 600);
    column.SetPositionY(0.25f);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0], (Vec2{0, 0.25f}));
    // The content is now smaller than the 200 units of its view, so the old position has no
    // meaning any more and the view goes back to its beginning.
    column.Content()->place.SetHeight(100);
    driver.Run(1);
    EXPECT_EQ(column.Position(), (Vec2{0, 1}));
    EXPECT_NEAR(column.Content()->place.Position().y, 0, 0.01f) << "what fits stands at its beginning";
}

TEST_F(ScrollViewTest, ADragGoesToTheViewOfItsDirectionAndIsNoClick) {
    driver.Press({100, 100});
    EXPECT_TRUE(screen.Find("Ok")->Get<Button>()->IsPressed());
    driver.Move({105, 103});
    driver.Move({70, 105});
    EXPECT_FALSE(screen.Find("Ok")->Get<Button>()->IsPressed());
    driver.Move({20, 160});
    EXPECT_TRUE(row.IsDragging());
    // Scrolling counts from where the drag was recognised, not from the press: from 70 to 20 makes
    // -50. The finger also rises by 55 on this last move, but the drag already belongs to the row
    // and the column stays.
    EXPECT_EQ(row.Content()->place.Position().x, -50);
    EXPECT_EQ(column.Position().y, 1);
    driver.Release();
    EXPECT_EQ(clicked, "");
    // Takes away what motion the row has left, so that the next drag begins with both views at
    // rest.
    row.Stop();

    // Ten units sideways and a hundred upwards: the larger part decides, and the column takes this
    // one.
    driver.Drag({100, 50}, {110, 150}, 0.5);
    EXPECT_LT(column.Position().y, 1);
    EXPECT_GT(column.Velocity().y, 50) << "it goes on by itself";
    const float left = column.Position().y;
    driver.Step(10);
    EXPECT_LT(column.Position().y, left);
    // The button has moved up with the column, so the press is made close to the upper edge, where
    // the button still is. Stopping the motion doesn't use up the touch: the release still counts
    // as a click.
    driver.Press({100, 195});
    EXPECT_EQ(column.Velocity().y, 0) << "a finger stops it";
    driver.Release();
    EXPECT_EQ(clicked, "Ok ");
}

TEST_F(ScrollViewTest, KeepsItsPlaceWhileADialogGrowsFromNothing) {
    column.SetPositionY(0.5f);
    // At a scale of 0 the view has no extent on the screen. The position must survive that and not
    // be worked out anew from nothing, or the list would jump once the dialog has grown.
    for (const float scale : {0.f, 0.2f, 1.f}) {
        screen.Find("Column")->place.SetScale(scale);
        driver.Step(3);
        EXPECT_EQ(column.Position(), (Vec2{0, 0.5f}));
    }
}

TEST_F(ScrollViewTest, FollowsTheFirstOfSeveralFingers) {
    driver.Press({100, 10}, 1);
    driver.Move({100, 30}, 1);
    driver.Press({50, 100}, 2);
    driver.Move({50, 20}, 2);
    driver.Move({100, 60}, 1);
    // The drag is recognised at 30, so moving on to 60 scrolls by 30, and to 80 by 50. What the
    // second finger does, its release included, changes nothing.
    EXPECT_EQ(column.Content()->place.Position().y, 30);
    driver.Release(2);
    driver.Move({100, 80}, 1);
    EXPECT_EQ(column.Content()->place.Position().y, 50);
    driver.Release(1);
}

TEST_F(ScrollViewTest, GivesWayAtItsEndsAndComesBack) {
    for (const Edges edges : {Edges::Elastic, Edges::Clamped, Edges::Free}) {
        column.SetEdges(edges);
        // Each round starts from the top, whatever the way of treating the edges before it left
        // behind.
        column.SetPositionY(1);
        driver.Press({100, 180});
        // The first step to 170 makes it a drag and the rest, 170 - 70 = 100, pulls the content
        // down past its top. Free follows the whole way, Clamped not at all, and Elastic only in
        // part.
        for (int y = 170; y >= 70; y -= 10) driver.Move({100, static_cast<float>(y)});
        const float past = -column.Content()->place.Position().y;
        if (edges == Edges::Elastic) {
            EXPECT_GT(past, 20);
            EXPECT_LT(past, 60);
        } else {
            EXPECT_NEAR(past, edges == Edges::Clamped ? 0 : 100, 0.01f);
        }
        driver.Release();
        driver.Run(1);
        // After a second Elastic has sprung back and Clamped has never left, while Free is still
        // away from the top.
        EXPECT_EQ(column.Position().y == 1, edges != Edges::Free);
    }
}

TEST_F(ScrollViewTest, TheWheelScrollsWhatLiesBelowIt) {
    Input::ReportWheel(-1, {100, 100});
    driver.Step(2);
    EXPECT_EQ(column.Content()->place.Position().y, 80);
    // The row lies under the pointer too, but it scrolls only sideways, so the wheel passes on to
    // the column.
    EXPECT_EQ(row.Position().x, 0);
    Input::SetMultiTouch(true);
    Input::ReportWheel(1, {400, 400});
    driver.Step();
    driver.Step();
    EXPECT_EQ(Input::Touches().size(), 2u) << "elsewhere it is two fingers that move apart";
    // Lets the two made-up fingers finish. They must not click anything on their way.
    driver.Step(5);
    EXPECT_EQ(clicked, "");
}

TEST_F(ControlsTest, AScrollBarAndItsViewFollowEachOther) {
    Object& screen = Make(
        "<ScrollView name='View' anchor='bottom left' size='200 200'>"
        "  <Object name='Content' anchor='stretch top' size='0 800'/>"
        "  <Image component='ScrollBar' name='VerticalBar' anchor='stretch right' size='20 0' direction='up'>"
        "    <Image name='Handle' anchor='stretch'/></Image></ScrollView>");
    const ScrollView& view = *screen.Find("View")->Get<ScrollView>();
    const Place& handle = screen.Find("Handle")->place;
    // A quarter of the content is in view, 200 of 800, so the handle takes a quarter of the bar:
    // 50 of 200. At the start it stands at the upper end, from 150 to 200.
    EXPECT_EQ(handle.Size(), (Vec2{20, 50}));
    EXPECT_EQ(handle.AnchorMax().y, 1);
    driver.Press({190, 175});
    // The handle has 200 - 50 = 150 units of way. Pulling it down by 75 is half of that and puts
    // the view at 0.5.
    driver.Move({190, 100});
    EXPECT_EQ(view.Position().y, 0.5f);
    driver.Release();
    // Beside the handle, which now covers 75 to 125, a tap moves the view as well, here to the
    // very end.
    driver.Tap({190, 2});
    EXPECT_EQ(view.Position().y, 0);
    EXPECT_EQ(handle.AnchorMin().y, 0);

    // With all in view there is nothing to scroll, also when rounding makes the content a little too large.
    screen.Find("Content")->place.SetSize({200, 200.0002f});
    driver.Step(2);
    EXPECT_FALSE(screen.Find("Handle")->IsActive());
}

TEST_F(ControlsTest, TogglesOfAGroupSwitchOneAnotherOff) {
    Object& screen = Make(
        "<ToggleGroup name='Tabs' anchor='bottom left' size='300 100'>"
        "  <Image component='Toggle' name='A' anchor='left' size='100 100' on='true'><Object "
        "name='On'/></Image>"
        "  <Image component='Toggle' name='B' anchor='center' size='100 100'><Object name='On'/></Image>"
        "  <Image component='Toggle' name='C' anchor='right' size='100 100' on='true'/></ToggleGroup>");
    ToggleGroup& group = *screen.Find("Tabs")->Get<ToggleGroup>();
    Toggle &a = *screen.Find("A")->Get<Toggle>(), &b = *screen.Find("B")->Get<Toggle>(),
           &c = *screen.Find("C")->Get<Toggle>();
    EXPECT_EQ(group.ActiveToggle(), &a);
    EXPECT_FALSE(c.IsOn()) << "only the first can stay on";
    std::string told;
    for (Toggle* toggle : {&a, &b, &c})
        toggle->onChange.Add(
            [&, toggle](bool on) { told += toggle->GetObject().Name() + (on ? "+ " : "- "); });
    group.onChange.Add([&](Toggle& toggle) { told += "=" + toggle.GetObject().Name() + " "; });

    EXPECT_TRUE(driver.Tap("B"));
    // The old toggle reports first, then the new one, and the group last, when both already have
    // their final state.
    EXPECT_EQ(told, "A- B+ =B ");
    EXPECT_FALSE(screen.Find("A/On")->IsActive());
    EXPECT_TRUE(screen.Find("B/On")->IsActive());
    EXPECT_TRUE(driver.Tap("B"));
    EXPECT_TRUE(b.IsOn()) << "the last one stays on";
    // Silent means without events; the rule of the group still holds, so b goes off, and without
    // telling it either.
    a.SetOnSilently(true);
    EXPECT_FALSE(b.IsOn());
    a.SetOn(true);
    EXPECT_EQ(told, "A- B+ =B ") << "neither a silent change nor the same value raises an event";
    group.SetAllowNone(true);
    EXPECT_TRUE(driver.Tap("A"));
    EXPECT_EQ(group.ActiveToggle(), nullptr);
}

TEST_F(ControlsTest, ASliderKeepsItsRangeAndFollowsTheFinger) {
    Object& screen = Make(
        "<Image component='Slider' name='Volume' anchor='bottom left' size='200 40' value='7' whole='true' "
        "min='0' max='10'>"
        "  <Image name='Fill' anchor='stretch'/><Image name='Handle' anchor='stretch' size='40 0'/></Image>");
    Slider& slider = *screen.Find("Volume")->Get<Slider>();
    EXPECT_EQ(slider.Value(), 7) << "whatever the order of the attributes";
    // 7 of 10 on a width of 200 gives 140.
    EXPECT_EQ(screen.Find("Fill")->place.Size().x, 140);
    std::vector<float> told;
    slider.onChange.Add([&](float value) { told.push_back(value); });
    // 12 is cut to 10 and told. 10.4 ends at 10 too, which is no change, and the silent one isn't
    // told, so a single entry remains.
    slider.SetValue(12);
    slider.SetValue(10.4f);
    slider.SetValueSilently(2);
    EXPECT_EQ(told, (std::vector<float>{10}));
    driver.Tap({98, 20});
    EXPECT_EQ(slider.Value(), 5);
    driver.Press({115, 20});  // beside the handle's middle: it doesn't jump there
    // The handle's middle is at 100 for the value 5, and the finger holds it 15 beside that. At
    // 135 the middle is at 120, which gives 6; without keeping the distance it would be 7.
    driver.Move({135, 20});
    EXPECT_EQ(slider.Value(), 6);
    driver.Move({500, 20});
    EXPECT_EQ(slider.Value(), 10);
    driver.Release();
    // Narrowing the range pulls the value from 10 to 4, and that is told like any other change.
    slider.SetMax(4);
    EXPECT_EQ(told, (std::vector<float>{10, 5, 6, 10, 4}));
}

TEST_F(ControlsTest, AnInputFieldTakesWhatIsTyped) {
    Object& screen = Make(
        "<Image component='InputField' name='Name' anchor='bottom left' size='300 40' limit='5'>"
        "  <Text name='Placeholder' anchor='stretch' text='Your name'/>"
        "  <Text name='Text' anchor='stretch'/></Image>"
        "<Image component='Button' name='Ok' anchor='bottom right' size='50 50'/>");
    InputField& field = *screen.Find("Name")->Get<InputField>();
    std::string told, ended;
    field.onChange.Add([&](const std::string& text) { told += text + "|"; });
    field.onEndEdit.Add([&](const std::string& text) { ended += text + "|"; });
    EXPECT_TRUE(driver.Shows("Your name"));
    driver.Type("nobody hears this");
    EXPECT_TRUE(driver.Tap("Name"));
    EXPECT_TRUE(field.IsFocused() && Input::TextArea());
    driver.Type("é漢");
    EXPECT_FALSE(driver.Shows("Your name"));
    // The cursor counts bytes of UTF-8: three for か and one for n, so 4 is the end of the text.
    Input::ReportTyping({.text = "かn", .composing = true, .cursor = 4});
    driver.Step();
    EXPECT_EQ(field.GetText(), "é漢") << "what is being composed doesn't count yet";
    EXPECT_TRUE(driver.Shows("é漢かn"));
    driver.Type("かんじ!");
    // The limit counts characters, not bytes: two were there, three more fit, and the exclamation
    // mark is dropped.
    EXPECT_EQ(field.GetText(), "é漢かんじ") << "five characters";
    // Home and Right put the cursor behind é, and Delete removes 漢. End with the second argument
    // then selects the rest, かんじ, which is copied, deleted and pasted back, each change giving one
    // entry in told.
    driver.Press(Key::Home);
    driver.Press(Key::Right);
    driver.Press(Key::Delete);
    driver.Press(Key::End, true);
    driver.Press(Key::Copy);
    driver.Press(Key::Backspace);
    driver.Press(Key::Paste);
    driver.Press(Key::Enter);
    EXPECT_EQ(told, "é漢|é漢かんじ|éかんじ|é|éかんじ|");
    EXPECT_EQ(field.Keyboard(), KeyboardStatus::Done);
    EXPECT_FALSE(Input::TextArea());

    EXPECT_TRUE(driver.Tap("Name"));
    driver.Press(Key::SelectAll);
    driver.Type("x");
    driver.PressBack();
    EXPECT_EQ(field.GetText(), "éかんじ") << "Escape brings back what was there";
    EXPECT_EQ(field.Keyboard(), KeyboardStatus::Canceled);
    EXPECT_TRUE(driver.Tap("Name"));
    EXPECT_TRUE(driver.Tap("Ok"));
    EXPECT_EQ(field.Keyboard(), KeyboardStatus::LostFocus);
    // Enter, Escape and the loss of focus each end the editing once, and each passes the text that
    // is finally kept.
    EXPECT_EQ(ended, "éかんじ|éかんじ|éかんじ|");
}

TEST_F(ControlsTest, ADropDownUnfoldsAndTellsTheChoice) {
    Object& screen = Make(
        "<Mask anchor='bottom left' size='200 340'>"
        "<Image component='DropDown' name='Sort' anchor='bottom left' size='200 40' pos='0 300'>"
        "  <Text name='Label' anchor='stretch'/>"
        "  <Image name='Template' anchor='stretch bottom' pivot='0.5 1' size='0 100' active='false'>"
        "    <ScrollView name='View' anchor='stretch'>"
        "      <VerticalGroup name='Content' anchor='stretch top' component='SizeFitter' fitHeight='true'>"
        "        <Image component='Toggle' name='Item' size='200 30'><Text name='ItemLabel'"
        " anchor='stretch'/></Image></VerticalGroup></ScrollView></Image></Image></Mask>");
    DropDown& menu = *screen.Find("Sort")->Get<DropDown>();
    menu.AddOptions({"Level", "Rarity"});
    menu.AddOptions({"Newest"});
    std::vector<int> told;
    menu.onChange.Add([&](int value) { told.push_back(value); });
    // There are three options, so 9 is cut to 2, the last. Setting 2 afterwards changes nothing
    // and isn't told.
    menu.SetValue(9);
    menu.SetValue(2);
    EXPECT_TRUE(driver.Shows("Newest"));

    EXPECT_TRUE(driver.Tap("Sort"));
    ASSERT_TRUE(screen.Find("Sort/Dropdown List"));
    // Three entries of 30 make 90, less than the 100 of the template. The four texts are these
    // entries and the label.
    EXPECT_EQ(screen.Find("Dropdown List")->place.Size().y, 90) << "no longer than its entries";
    EXPECT_EQ(driver.Texts().size(), 4u);
    EXPECT_TRUE(driver.Tap("Item1"));
    EXPECT_FALSE(menu.IsOpen());
    EXPECT_TRUE(driver.Shows("Rarity"));
    EXPECT_EQ(told, (std::vector<int>{2, 1}));

    menu.Show();
    driver.Tap({600, 1000});
    EXPECT_FALSE(menu.IsOpen()) << "a tap elsewhere closes it";
    menu.Show();
    driver.PressBack();
    EXPECT_FALSE(menu.IsOpen());
    screen.Find("Sort")->place.SetY(20);
    // The menu now takes up 20 to 60, right to the top of the mask. A list above it lies outside
    // the mask, so the tap works only if the mask doesn't cut the list off.
    screen.Find("Mask")->place.SetHeight(60);
    menu.Show();
    driver.Step();
    EXPECT_TRUE(driver.Tap("Item2")) << "near the lower edge it opens upwards";
    EXPECT_EQ(menu.Value(), 2);
    // Eight entries need 240 units where 100 are shown. Item6 begins 180 below the top, so the
    // list has to open already scrolled.
    menu.AddOptions({"Power", "Name", "Attribute", "Favourites", "Last used"});
    menu.SetValue(6);
    menu.Show();
    driver.Step();
    EXPECT_TRUE(driver.Tap("Item6")) << "what is chosen is in view";
}

}  // namespace
