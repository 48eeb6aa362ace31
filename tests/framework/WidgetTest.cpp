/*
 * Drives the widgets as a player would, with taps, presses and drags on small layouts. Make builds
 * a layout from XML and returns the component under test. The test then lets time run through the
 * driver and looks at the widget's state or at what its callbacks noted down. Most callbacks add
 * to a string or a count, so a call too many shows as well as one that is missing. Sounds are
 * caught by a hook and kept in the fixture.
 */
#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "engine/assets/Layout.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Classes.h"
#include "framework/shared/GameHooks.h"
#include "framework/widget/Adjusters.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/CustomToggleGroup.h"
#include "framework/widget/ScrollBars.h"
#include "framework/widget/ScrollPageController.h"
#include "framework/widget/SnapScrollRect.h"
#include "framework/widget/SortMenu.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

class WidgetTest : public testing::Test {
protected:
    WidgetTest() {
        AddGameClasses();
        GameHooks::Get().PostSe = [this](uint32_t event) { sounds.push_back(event); };
    }
    // The sound hook holds a pointer to this fixture, so it must not stay in place after it.
    ~WidgetTest() override { GameHooks::Get() = {}; }

    // Builds the XML inside a Canvas and gives the first T found below it. Two frames pass first,
    // so that the layout has run before a test measures or taps. Whatever is in the log by then
    // counts as a failure.
    template <class T>
    T& Make(const std::string& xml) {
        driver.AddResource("layouts/Widget.xml", "<Canvas>" + xml + "</Canvas>");
        // Each layout is stored under the same name. Without this, one from an earlier test could
        // be built in place of the new XML.
        engine::Layout::DropCache();
        engine::Object* made = engine::Instantiate("Widget");
        driver.Step(2);
        for (const std::string& line : driver.Log()) ADD_FAILURE() << line;
        return *made->GetBelow<T>();
    }
    Driver driver;
    std::vector<uint32_t> sounds;
};

TEST_F(WidgetTest, ABurstOfTapsIsOneCallAndTheSoundComesFirst) {
    auto& button = Make<engine::Button>("<Image component='Button' size='100 100' name='B'/>");
    std::string told;
    // Notes how many sounds have been played when the call comes. A 1 means that the sound was
    // there first and that three quick taps made only one. The tap after the pause adds the 2.
    ButtonExtension::OnClickExt(
        button, [&](engine::Button&) { told += std::to_string(sounds.size()); }, UiSound::Play_ui_select_a);
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(driver.Tap("B"));
    driver.Run(0.1);
    EXPECT_EQ(told, "1");
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("B"));
    driver.Run(0.1);
    EXPECT_EQ(told, "12");
}

TEST_F(WidgetTest, AButtonThatIsSwitchedOffShowsItsTwinAndIsNeverLeftSwollen) {
    auto& button = Make<CustomButton>(
        "<Image name='B' component='CustomButton' size='100 100' _isUseAction='true' _btnDisable='Twin'/>"
        "<Image name='Twin' component='Button' size='100 100' active='false'/>");
    std::string told;
    button.SetBtnEvent([&](engine::Button& tapped) { told += tapped.GetObject().Name(); },
                       UiSound::Play_ui_select_a);
    int longPresses = 0;
    button._onLongPress.Add([&] { ++longPresses; });
    const engine::Vec2 middle = driver.MiddleOf("B");
    driver.Press(middle);
    driver.Run(0.2);
    EXPECT_NEAR(button.GetObject().place.Scale().x, 1.1f, 0.001f);
    // Switched off under the finger, the button must still shrink from 1.1 to its own size. The
    // long press counts once, but letting go is no click, since only Twin is noted at the end.
    button.SetIsInteractable(false);
    driver.Run(1);
    driver.Release();
    driver.Run(0.2);
    EXPECT_NEAR(button.GetObject().place.Scale().x, 1, 0.001f);
    EXPECT_EQ(longPresses, 1);
    // The twin has taken the button's place. Its tap reaches the handler that was set on the
    // button, with the twin as the argument.
    EXPECT_TRUE(driver.Tap("Twin"));
    driver.Run(0.2);
    EXPECT_EQ(told, "Twin");
}

TEST_F(WidgetTest, AShortPressIsAClickAndALongOneIsNot) {
    auto& button = Make<ButtonLongPress>("<Image name='B' component='ButtonLongPress' size='100 100'/>");
    std::string told;
    button.OnClickAction = [&] { told += "click "; };
    button.OnPressAction = [&] { told += "press "; };
    button.OnReleaseAction = [&] { told += "release "; };
    const auto press = [&](double seconds) {
        driver.Press(driver.MiddleOf("B"));
        driver.Run(seconds);
        driver.Release();
    };
    press(0.2);
    driver.Run(0.05);
    press(0.2);  // too soon after the last
    driver.Run(0.5);
    press(0.5);  // neither
    press(1);
    EXPECT_EQ(told, "click press release ");

    driver.Press(driver.MiddleOf("B"));
    // A button that goes away while it is held forgets the press. Neither the release nor the
    // second that follows may call an action.
    button.GetObject().SetActive(false);
    driver.Release();
    button.GetObject().SetActive(true);
    driver.Run(1);
    EXPECT_EQ(told, "click press release ");
}

// A content of 2000 in a view of 400 makes five pages, 0 to 4, with 1600 to scroll. Page 2 is
// therefore at 0.5.
constexpr const char* Pages =
    "<SnapScrollRect size='400 200' vertical='false'>"
    "<TouchArea name='Content' anchor='left' size='2000 200'/></SnapScrollRect>";

TEST_F(WidgetTest, SnapsToThePageThatADragHasReached) {
    auto& view = Make<SnapScrollRect>(Pages);
    view.Refresh();
    view.ScrollTo(2, 0, false);
    EXPECT_EQ(view.Position().x, 0.5f);
    // Begins at page 2. A drag of 0.3 pages is enough to turn to 3, while -0.15 springs back. The
    // long one, -1.5, goes from 3 to 2. The last finds nothing after page 4 and stays.
    const struct {
        float pages;
        int lands;
    } drags[] = {{0.3f, 3}, {-0.15f, 3}, {-1.5f, 2}, {0.9f, 3}, {0.9f, 4}, {0.3f, 4}};
    for (const auto& drag : drags) {
        // The content follows the finger, so a later page is reached by dragging to the left.
        ASSERT_TRUE(driver.Drag("SnapScrollRect", {-drag.pages * 400, 0}));
        driver.Run(1);
        EXPECT_EQ(view.HIndex, drag.lands) << drag.pages;
        EXPECT_NEAR(view.Position().x, static_cast<float>(drag.lands) / 4, 1e-3f);
    }
}

TEST_F(WidgetTest, ComesToRestWhenItWasHiddenInTheMiddleOfADrag) {
    auto& view = Make<SnapScrollRect>(Pages);
    EXPECT_FALSE(view.IsScrolling());  // at rest from the beginning
    view.Refresh();
    const engine::Vec2 middle = driver.MiddleOf("SnapScrollRect");
    driver.Press(middle);
    driver.Move(middle - engine::Vec2{50, 0});
    driver.Move(middle - engine::Vec2{100, 0});
    EXPECT_TRUE(view.IsMoving());
    // The finger is lifted while the view is switched off. If the drag weren't ended all the same,
    // the view would count as moving for good.
    view.GetObject().SetActive(false);
    driver.Release();
    view.GetObject().SetActive(true);
    driver.Run(1);
    EXPECT_FALSE(view.IsMoving());
}

TEST_F(WidgetTest, ShowsALongRowInThreeContainers) {
    auto& pages = Make<ScrollPageController>(
        "<TouchArea component='ScrollPageController' size='640 300' _pageSize='640'>"
        "<HorizontalGroup name='_scrollContent' size='1920 300'><Object name='A' size='640 300'/>"
        "<Object name='B' size='640 300'/><Object name='C' size='640 300'/></HorizontalGroup></TouchArea>");
    std::map<std::string, int> shows;
    pages.OnPreparePage = [&](int page, engine::Object& container) { shows[container.Name()] = page; };
    // Writes the page that each container was last prepared for, from left to right, and then the
    // current page. 123@2 stands for pages 1, 2 and 3 with 2 as the current one.
    const auto inOrder = [&] {
        std::string order;
        for (int i = 0; i < 3; ++i) order += std::to_string(shows[pages.Content().Child(i).Name()]);
        return order + "@" + std::to_string(pages.CurrentPage());
    };
    pages.InitPages(5);
    std::string way = inOrder();
    for (int i = 0; i < 4; ++i) {
        pages.OnPageNext();
        pages.OnPageNext();  // one at a time
        driver.Run(0.3);
        way += " " + inOrder();
    }
    pages.MoveToNext();  // there is none
    pages.MoveToPrev();
    pages.MoveToPrev();
    way += " " + inOrder();
    // The current page is kept in the middle container, except at the ends. There the row stays
    // and only the current page moves on: 012 serves pages 0 and 1, and 234 serves 3 and 4.
    EXPECT_EQ(way, "012@0 012@1 123@2 234@3 234@4 123@2");
    pages.OnPageNext();
    // Starting over drops the move that is under way, so MoveToNext goes from page 0 to 1.
    pages.InitPages(5);  // during the move
    pages.MoveToNext();
    EXPECT_EQ(inOrder(), "012@1");
    // Now the pages form a ring. Page 3 stands to the left of 0, and going back from 0 leads to 3.
    pages.InitPages(4, true);
    EXPECT_EQ(inOrder(), "301@0");
    pages.MoveToPrev();
    EXPECT_EQ(inOrder(), "230@3");

    int taps = 0;
    pages.ClickAction = [&](const engine::PointerEvent&) { ++taps; };
    // From page 3 the first drag goes round to 0. The second is so short that it counts as a tap,
    // and the third is mostly vertical and turns nothing. The last two go back to 3 and then to 2.
    for (const engine::Vec2 way : {engine::Vec2{-150, 30}, {5, 0}, {30, 150}, {150, 0}, {150, 0}}) {
        ASSERT_TRUE(driver.Drag("TouchArea", way));
        driver.Run(0.3);
    }
    EXPECT_EQ(inOrder(), "123@2");
    EXPECT_EQ(taps, 1);
}

TEST_F(WidgetTest, AScrollBarShowsWhileTheListIsDragged) {
    auto& bar = Make<ScrollBarController>(
        "<ScrollView name='List' size='300 400' horizontal='false'><TouchArea name='Content' anchor='top' "
        "size='300 2000'/>"
        "</ScrollView><ScrollBar component='ScrollBarController' direction='up' _scroller='List'/>");
    const auto alpha = [&] { return bar.Get<engine::CanvasGroup>()->Alpha(); };
    EXPECT_EQ(alpha(), 0);
    ASSERT_TRUE(driver.Drag("List", {0, 150}));
    // The bar has to be fully visible a quarter of a second after the drag and gone again 1.2
    // seconds later.
    driver.Run(0.25);
    EXPECT_EQ(alpha(), 1);
    driver.Run(1.2);
    EXPECT_EQ(alpha(), 0);
}

TEST_F(WidgetTest, TabsTellOnlyWhatThePlayerChose) {
    auto& tabs = Make<CustomToggleGroup>(
        "<HorizontalGroup component='CustomToggleGroup' size='400 60'>"
        "<Image component='Toggle' name='A' size='100 60' on='true'/><Image component='Toggle' name='B' "
        "size='100 60'/>"
        "<Image name='NoTab' size='100 60'/><Image component='Toggle' name='C' size='100 "
        "60'/></HorizontalGroup>");
    std::string told;
    tabs.EventDispatcher.Add([&](engine::Toggle& tab) { told += tab.GetObject().Name(); });
    // A choice made by code switches the tab without telling the listeners. The tap on A does tell
    // them.
    tabs.ChangeActiveButton(tabs.Toggles()[1].Get());
    EXPECT_EQ(told, "");
    ASSERT_TRUE(driver.Tap("A"));
    EXPECT_EQ(told, "A");
    EXPECT_EQ(tabs.ActiveToggle()->GetObject().Name(), "A");
}

TEST_F(WidgetTest, ASortMenuKeepsItsKeyAndItsOrder) {
    auto& menu = Make<SortMenu>(
        "<Object component='SortMenu' size='200 60'><Image name='_btnOpen' component='CustomButton' pos='0 "
        "200' "
        "size='200 60'/>"
        "<DropDown name='_dropDown' size='200 60'><Image name='Template' anchor='top' pivot='0.5 1' "
        "size='200 300'>"
        "<VerticalGroup size='200 300'><Text name='SortOrder' component='LocalizeText' size='200 40'/>"
        "<Image name='Switch' component='Button' onClick='OnButtonAscEvent' size='200 40'/>"
        "<Image name='Item' component='Toggle' size='200 40'><Text name='ItemLabel' size='200 40'/></Image>"
        "</VerticalGroup></Image></DropDown></Object>");
    int changes = 0;
    menu.OnSortMenuChangedEvent.Add([&] { ++changes; });
    menu.SetSortMenu({"Level", "Power", "Rarity"});
    // There are three entries, so 7 is brought down to the last index, 2.
    menu.ChangeIndex(7);
    EXPECT_EQ(menu.Index(), 2);
    menu.SetSortMenu({"Level", "Power", "Rarity", "Name"});  // the same list in another language, say
    ASSERT_TRUE(driver.Tap("_btnOpen"));
    driver.Run(0.3);
    // The labels show their text ids here. The one ending in 13 stands for descending order and
    // the one in 12 for ascending, as IsDescSort confirms.
    EXPECT_TRUE(driver.Shows("Social_common_text_13"));
    ASSERT_TRUE(driver.Tap("Switch"));
    EXPECT_TRUE(driver.Shows("Social_common_text_12"));
    EXPECT_FALSE(menu.IsDescSort);
    // The entries are named after the template's Item with their index added, so this is Level.
    ASSERT_TRUE(driver.Tap("Item0"));
    EXPECT_EQ(menu.Index(), 0);
    EXPECT_EQ(changes, 2);

    enum class Key { Level, Power, Rarity };
    // The menu stands at index 0, which must give the first pair, Rarity. Taking the index for the
    // enum's value would give Level.
    menu.SetKeys(std::vector{std::pair(Key::Rarity, "Rarity"), {Key::Level, "Level"}});
    EXPECT_EQ(menu.Key<Key>(), Key::Rarity) << "the menu's order isn't that of the type";
}

// Fields search objects with a component of the game last. A SafeArea doesn't count as one.
TEST_F(WidgetTest, ASafeAreaHidesNothingFromTheFieldsOfTheWhole) {
    struct Page : engine::Component {
        engine::Field<engine::Text> word{this, "Word"};
    };
    engine::Classes::Add<Page>("Page");
    // The first Word lies inside another component of the game and is passed over, though it comes
    // earlier in the tree.
    const auto& page = Make<Page>(
        "<Object component='Page'>"
        "  <Object component='CustomToggleGroup'><Text name='Word' text='of a part'/></Object>"
        "  <Object component='SafeArea'><Text name='Word' text='of the whole'/></Object></Object>");
    EXPECT_EQ(page.word->GetText(), "of the whole");
}

}  // namespace
