/*
 * Builds small trees of layout groups from XML, lets the driver run a frame so that the groups
 * arrange their children, and compares the resulting rectangles as text. Make and Places do the
 * two halves of that work, with the fixture's driver supplying the frames. The later tests change
 * a tree after it has been arranged, and use either another frame or RebuildNow to bring it up to
 * date.
 */
#include "engine/controls/LayoutGroups.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

class LayoutGroupsTest : public testing::Test {
protected:
    // The groups have done their work by the time this returns, because of the step. A logged
    // message fails the test, so a misspelt attribute can't pass unnoticed.
    Object& Make(const std::string& xml) {
        Object* made = Layout::Parse(xml, "test")->Instantiate();
        driver.Step();
        EXPECT_TRUE(driver.Log().empty()) << driver.Log().front();
        return *made;
    }
    // From the parent's upper left corner: left, top, width, height of each child.
    static std::string Places(const Object& object) {
        std::string text;
        const Rect around = object.place.LocalRect();
        for (int i = 0; i < object.ChildCount(); ++i) {
            const Place& place = object.Child(i).place;
            if (!object.Child(i).IsActiveSelf()) continue;
            // The local rectangle is measured from the pivot, so adding its left edge and top
            // gives the corner for any pivot. As y grows upwards, the distance down is the
            // parent's top minus the corner's y.
            const Vec2 at = place.LocalPosition() + Vec2{place.LocalRect().x, place.LocalRect().Top()};
            text += Format("{0} {1} {2} {3}|", at.x - around.x, around.Top() - at.y, place.Size().x,
                           place.Size().y);
        }
        return text;
    }
    Driver driver;
};

TEST_F(LayoutGroupsTest, ArrangeTheirChildren) {
    // Three active children of 10, 20 and 30 take part; the inactive and the ignored one must
    // leave no gap. In the first case they start at 2, 2+10+5=17 and 17+20+5=42. Centred in a
    // height of 80, 60 plus two gaps of 4 leaves 12, hence the 6 above. A grid 50 wide fits two
    // cells, as 20+5+20 is 45.
    const struct {
        const char* group;
        const char* places;
    } cases[] = {
        {"<HorizontalGroup size='100 40' spacing='5' padding='2 3'>", "2 3 10 10|17 3 20 20|42 3 30 30|"},
        {"<HorizontalGroup size='100 40' align='bottom right'>", "40 30 10 10|50 20 20 20|70 10 30 30|"},
        {"<HorizontalGroup size='120 40' childWidth='fill' childHeight='fill'>",
         "0 0 40 40|40 0 40 40|80 0 40 40|"},
        {"<VerticalGroup size='100 80' align='center' spacing='4'>", "45 6 10 10|40 20 20 20|35 44 30 30|"},
        {"<VerticalGroup component='SizeFitter' fitHeight='true' size='100 7' spacing='1' childWidth='fill'>",
         "0 0 100 10|0 11 100 20|0 32 100 30|"},
        {"<GridGroup size='50 100' cell='20 15' spacing='5 5'>", "0 0 20 15|25 0 20 15|0 20 20 15|"},
        {"<GridGroup size='50 100' cell='10 10' columns='1' align='top right'>",
         "40 0 10 10|40 10 10 10|40 20 10 10|"},
    };
    for (const auto& test : cases) {
        std::string xml = test.group;
        xml +=
            "<Object size='10 10' pivot='0 1'/><Object size='99 99' active='false'/>"
            "<Object size='20 20' anchor='bottom'/><Object size='30 30'/>"
            "<LayoutElement ignored='true' active='false'/></";
        // Cuts the tag's name out of the opening tag to close it: for "<GridGroup size" the first
        // space is at 10, so 9 characters are taken from position 1.
        xml += std::string(test.group, 1, xml.find(' ') - 1) + ">";
        EXPECT_EQ(Places(Make(xml)), test.places) << test.group;
    }
}

TEST_F(LayoutGroupsTest, ShareOutWhatIsLeftAndTakeWhatIsMissing) {
    const std::string children =
        "<LayoutElement preferredWidth='40' minWidth='10'/>"
        "<LayoutElement preferredWidth='20' flexibleWidth='0' minWidth='20'/>"
        "<LayoutElement preferredWidth='40' flexibleWidth='3'/></HorizontalGroup>";
    // The preferred widths add up to 100, which leaves 40 to share by flexibility 1, 0 and 3: the
    // children gain 10, 0 and 30.
    EXPECT_EQ(Places(Make("<HorizontalGroup size='140 9' childWidth='fill'>" + children)),
              "0 0 50 0|50 0 20 0|70 0 70 0|");
    // Now 35 are missing. The children can give up 30, 0 and 40 before they reach their minimum,
    // 70 together, so each gives half of that: 15, 0 and 20.
    EXPECT_EQ(Places(Make("<HorizontalGroup size='65 9' childWidth='fill'>" + children)),
              "0 0 25 0|25 0 20 0|45 0 20 0|");
}

TEST_F(LayoutGroupsTest, FollowWhatChangesInsideThem) {
    Object& list = Make(
        "<VerticalGroup component='SizeFitter' fitHeight='true' size='100 0'>"
        "  <VerticalGroup name='Inner' component='SizeFitter' fitHeight='true' size='100 0'>"
        "    <Object name='Row' size='10 10'/><Object size='10 20'/></VerticalGroup>"
        "  <Object name='Last' size='10 5'/></VerticalGroup>");
    EXPECT_EQ(list.place.Size().y, 35);
    // A change two levels down has to pass through the inner fitter to the outer one: 50+20 makes
    // the inner group 70, and with Last's 5 the list is 75.
    list.Find("Row")->place.SetHeight(50);
    driver.Step();
    EXPECT_EQ(list.place.Size().y, 75);
    EXPECT_EQ(Places(list), "0 0 100 70|0 70 10 5|");
    list.Find("Row")->Destroy();
    RebuildNow(list);
    EXPECT_EQ(list.place.Size().y, 25) << "at once";

    Object& last = *list.FindChild("Last");
    last.place.SetX(77);  // as a tween does
    // An unrelated object changes the scene but not this list, so the frame must not put Last back
    // to 0.
    Object::Make("Elsewhere");
    driver.Step();
    EXPECT_EQ(last.place.Position().x, 77) << "only a change of the arrangement moves it back";

    // With its group disabled, the list leaves Last where it is even though a sibling's height
    // changes.
    list.Get<VerticalGroup>()->SetEnabled(false);
    list.Find("Inner")->place.SetHeight(90);
    driver.Step();
    EXPECT_EQ(last.place.Position().x, 77);
}

TEST_F(LayoutGroupsTest, CanBeMeasuredWhileInactive) {
    Object& row = Make(
        "<VerticalGroup component='SizeFitter' fitHeight='true' active='false' size='10 0' padding='0 3'>"
        "<Object size='10 10'/></VerticalGroup>");
    EXPECT_EQ(row.place.Size().y, 0);
    // An inactive group is passed over by frames, so its height is still 0; asked directly it is
    // measured all the same, 10 plus 3 of padding above and below.
    RebuildNow(row);
    EXPECT_EQ(row.place.Size().y, 16);
}

}  // namespace
