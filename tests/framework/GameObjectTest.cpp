/*
 * Tries the helpers that search, create, attach and delete objects, and the one that fits anchors
 * to the safe area. Trees come from small layouts added by the tests or are made in code under one
 * parent, and the results are read from the objects directly.
 */
#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/system/System.h"
#include "framework/shared/CommonFunc.h"
#include "framework/util/GameObjectUtil.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Object;
using engine::Vec2;

namespace {

// Has nothing of its own; the helper that makes an object for it names the object after the type.
struct Row : engine::Component {};

class GameObjectTest : public testing::Test {
protected:
    Driver driver;
    Object& parent = Object::Make("Parent");
};

TEST_F(GameObjectTest, FindsTheObjectItselfFirstThenDepthFirst) {
    driver.AddResource("layouts/Tree.xml", R"(
        <Object name="Row"><Object name="A" active="false"><Object name="Row"/></Object><Object name="A"/></Object>)");
    Object* tree = engine::Instantiate("Tree");
    EXPECT_EQ(GameObjectExtension::FindChild(*tree, "Row"), tree);
    // Two children are called A. The first one wins even though it is inactive, which is also why
    // just one child counts as active.
    EXPECT_EQ(GameObjectExtension::FindChild(*tree, "A"), &tree->Child(0)) << "inactive ones, too";
    EXPECT_EQ(GameObjectExtension::FindChild(*tree, "B"), nullptr);
    EXPECT_EQ(GameObjectExtension::GetActiveChildrenNum(*tree), 1);
    // Neither the tree itself nor the Row inside A counts here, and the failed search is logged.
    EXPECT_EQ(GameObjectUtil::GetChild(*tree, "Row"), nullptr) << "direct children only";
    EXPECT_TRUE(driver.HasLogged("Fail To seach child gameObject:Row"));
}

TEST_F(GameObjectTest, ANewParentKeepsMarginsAndTakesPlainPointsToItsOrigin) {
    parent.place.SetSize({400, 300});
    parent.place.SetPosition({50, 60});
    parent.SetLayer(2);
    driver.AddResource(
        "layouts/dialog/Page.xml",
        R"(<Object name="Other" anchor="stretch" margin="10 20" scale="3"><Object name="In"/></Object>)");
    Object* page = GameObjectUtil::CreatePrefab("dialog/Page", &parent);
    EXPECT_EQ(page->Name(), "Page");
    EXPECT_EQ(page->Parent(), &parent);
    // Margins of 10 and 20 come off both sides: 400 - 20 = 380 and 300 - 40 = 260. The scale of 3
    // is reset to 1, the name comes from the path instead of the layout, and the parent's layer
    // reaches the page's child, too.
    EXPECT_EQ(page->place.Size(), (Vec2{380, 260}));
    EXPECT_EQ(page->place.Scale(), (Vec2{1, 1}));
    EXPECT_EQ(page->Child(0).Layer(), 2);

    Object& point = Object::Make("Point");
    point.place.SetPosition({7, 7});
    // With false the point keeps its own layer. It has no margins to keep, so its position of 7, 7
    // is dropped.
    GameObjectUtil::SetParent(parent, point, false);
    EXPECT_EQ(point.place.WorldPosition(), parent.place.WorldPosition());
    EXPECT_EQ(point.Layer(), 0);
    EXPECT_EQ(GameObjectUtil::CreatePrefab("Missing", &parent), nullptr);
}

TEST_F(GameObjectTest, MakesAnObjectForAComponent) {
    const Row& row = GameObjectUtil::CreateScriptObj<Row>(&parent);
    EXPECT_EQ(row.GetObject().Name(), "Row");
    // Layer and tag are passed on to the children; the layer of this name is number 2.
    GameObjectUtil::Layer(parent, "UIDialog");
    GameObjectUtil::Tag(parent, "list");
    EXPECT_EQ(row.GetObject().Layer(), 2);
    EXPECT_EQ(row.GetObject().Tag(), "list");
    GameObjectUtil::DeleteChildren(&parent);
    // Null is accepted and does nothing.
    GameObjectUtil::DeleteChildren(nullptr);
    EXPECT_EQ(parent.ChildCount(), 0);
}

TEST_F(GameObjectTest, TheSafeAreaHoldsAnchorsInside) {
    engine::System::SetResolution(1000, 2000, false);
    engine::System::SetSafeArea({0, 100, 1000, 1700});
    parent.place.SetAnchors({0, 0}, {1, 1});
    CommonFunc::ApplySafeArea(parent.place);
    // The area begins at 100 of 2000, which is 0.05, and ends at 100 + 1700 = 1800, which is 0.9.
    // It covers the full width, so x stays at 0 and 1.
    EXPECT_EQ(parent.place.AnchorMin(), (Vec2{0, 0.05f}));
    EXPECT_EQ(parent.place.AnchorMax(), (Vec2{1, 0.9f}));
}

}  // namespace
