/*
 * Shows many controls together on one screen and checks that their texts fit, that a press changes
 * the look of the pressed button alone, and that they answer to touch. Gallery, a component of
 * that screen, finds its controls by name and fills them in Start. The fixture registers the class
 * and its Close method before it parses the layout, so that both names are known by then, and
 * afterwards steps the Driver.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "engine/assets/Layout.h"
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/InputField.h"
#include "engine/controls/RecyclingList.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Classes.h"
#include "tests/support/Driver.h"
#include "tests/support/TestFiles.h"

using namespace engine;

namespace {

struct Gallery : Component, Rows<ListCell> {
    // Far more entries than fit on the screen, so the list has to use its rows again for others
    // while it scrolls.
    int GetNumberOfCells(RecyclingList&) override { return 10000; }
    void Start() override {
        // Called with an index from 0, while the names count from 1: index 0 is Entry 1. It is set
        // before the list gets its source, so a row can be filled as soon as the list asks.
        SetRows(*_row, [](ListCell& row, int index) {
            row.GetObject().Find("Name")->Get<Text>()->SetText("Entry " + std::to_string(index + 1));
        });
        _entries->SetSource(this);
        _sort->AddOptions({"Newest first", "Rarity", "Level", "Attribute"});
        _name->SetText("Aurelia 星");
        _empty->SetPlaceholder("Search…");
        _gauge->SetFill(0.6f);
        for (const char* note : {"Notes wrap at the width of their list, and the list grows with them.",
                                 "<color=#ffd040>Gold</color> and <size=30>size</size> <b>nest</b>.",
                                 "日本語の文章も折り返されます。", "简体中文与繁體中文。"}) {
            Object* made = Layout::Clone(*_note, _notes->Content());
            // Switches on the copy alone, so the note it is made from can stay hidden.
            made->SetActive(true);
            made->Get<Text>()->SetText(note);
        }
    }
    void Close() { closed = true; }

    Field<ListCell> _row{this, "Row"};
    Field<RecyclingList> _entries{this, "Entries"};
    Field<DropDown> _sort{this, "Sort"};
    Field<InputField> _name{this, "Name"}, _empty{this, "Empty"};
    Field<ScrollView> _notes{this, "Notes"};
    Field<Object> _note{this, "Note"};
    Field<Image> _gauge{this, "_gauge"};
    bool closed = false;
};

class GalleryTest : public testing::Test {
protected:
    GalleryTest() {
        Classes::Add<Gallery>("Gallery").Method("Close", &Gallery::Close);
        std::ifstream file(TestFiles() / "engine/Gallery.xml");
        std::stringstream text;
        text << file.rdbuf();
        screen = Layout::Parse(text.str(), "Gallery.xml")->Instantiate();
        // Gives Start the time to fill the controls before a test looks at them.
        driver.Step(3);
    }
    Rect OnScreen(std::string_view name) const {
        const Vec2 size = screen->Find(name)->place.Size();
        const Vec2 corner = driver.MiddleOf(name) - size / 2;
        return {corner.x, corner.y, size.x, size.y};
    }
    Driver driver;
    Object* screen;
};

TEST_F(GalleryTest, ShowsEveryControlWhole) {
    EXPECT_TRUE(driver.Log().empty()) << driver.Log().front();
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    EXPECT_TRUE(driver.Shows("Aurelia 星"));
    EXPECT_FALSE(driver.Shows("Entry 20"));
    driver.KeepPicture("gallery");
}

TEST_F(GalleryTest, AControlLooksPressedWhileItIs) {
    const auto before = driver.Picture();
    driver.Press(driver.MiddleOf("Gold"));
    const auto pressed = driver.Picture();
    const std::vector<Color32>&pixels = before->Pixels(), &now = pressed->Pixels();
    const Rect button = OnScreen("Gold");
    int changed = 0, outside = 0;
    for (size_t i = 0; i < pixels.size(); ++i) {
        if (pixels[i] == now[i]) continue;
        // The picture begins with its top row, while places count from below, so y is turned
        // round. In a picture 640 wide, pixel 641 is x = 1 in the second row from the top.
        const int x = static_cast<int>(i) % before->Width(), y = static_cast<int>(i) / before->Width();
        const Vec2 pixel{static_cast<float>(x), static_cast<float>(before->Height() - 1 - y)};
        ++(button.Contains(pixel) ? changed : outside);
    }
    EXPECT_EQ(outside, 0);
    // Not each pixel of the button has to change, but a mere border or a changed label would be
    // too little.
    EXPECT_GT(changed, button.width * button.height * 0.7f);
    driver.Release();
    EXPECT_EQ(driver.Picture()->Pixels(), before->Pixels());
}

TEST_F(GalleryTest, EveryControlAnswers) {
    int clicks = 0;
    screen->Find("Gold")->Get<Button>()->onClick.Add([&] { ++clicks; });
    screen->Find("Off")->Get<Button>()->onClick.Add([&] { ++clicks; });
    EXPECT_TRUE(driver.Tap("Gold"));
    // Tap reports that the finger reached the control, not that the control acted: Off is touched
    // and yet clicks stays at 1. In the same way CheckLocked is touched and stays on.
    EXPECT_TRUE(driver.Tap("Off"));
    EXPECT_EQ(clicks, 1);

    EXPECT_TRUE(driver.Tap("CheckOff"));
    EXPECT_TRUE(driver.Tap("CheckLocked"));
    EXPECT_TRUE(screen->Find("CheckOff")->Get<Toggle>()->IsOn());
    EXPECT_TRUE(screen->Find("CheckLocked")->Get<Toggle>()->IsOn());
    EXPECT_TRUE(driver.Tap("Tab1"));
    EXPECT_FALSE(screen->Find("Tab0")->Get<Toggle>()->IsOn());

    // Much further than the slider is long, so the value must stop at its lower end.
    EXPECT_TRUE(driver.Drag("Volume/Way/Handle", {-400, 0}));
    EXPECT_EQ(screen->Find("Volume")->Get<Slider>()->Value(), 0);

    EXPECT_TRUE(driver.Tap("Empty"));
    driver.Type("sword");
    driver.KeepPicture("gallery-writing");
    EXPECT_TRUE(driver.Shows("sword"));

    EXPECT_TRUE(driver.Tap("Sort"));
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    driver.KeepPicture("gallery-open");
    EXPECT_TRUE(driver.Tap("Item2"));
    EXPECT_TRUE(driver.Shows("Level"));

    // Pulls the list down although it already stands at its beginning; the second that follows
    // gives it time to come back.
    EXPECT_TRUE(driver.Drag("Entries", {0, -200}));
    driver.Run(1);
    EXPECT_THAT(driver.Texts(), testing::Contains("Entry 1")) << "past the beginning it comes back";
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(driver.Drag("Entries", {0, 200}));
    EXPECT_THAT(driver.Texts(), testing::Not(testing::Contains("Entry 10")));
    // Entry 2 itself stands before Entry 10 and is out of view with it. Shows also accepts part of
    // a text, so a later one such as Entry 20 answers here.
    EXPECT_TRUE(driver.Shows("Entry 2"));

    EXPECT_TRUE(driver.Tap("_btnClose"));
    EXPECT_TRUE(screen->Get<Gallery>()->closed);
}

}  // namespace
