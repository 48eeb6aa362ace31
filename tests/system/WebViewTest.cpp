/*
 * Checks the WebView through its signals, which the fixture collects as lines in `notes`. The
 * first test covers loading, history, the address shown, scripts and closing; the second covers
 * the frame and the transitions. Loads and hiding finish only while the driver runs, so what is
 * expected depends on the steps before it.
 */
#include "engine/WebView.h"

#include <gtest/gtest.h>

#include "engine/Canvas.h"
#include "engine/Text.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

class WebViewTest : public testing::Test {
protected:
    WebViewTest() {
        view.pageFinished.Add([this](int status, const std::string& address) {
            notes.push_back(std::to_string(status) + " " + address);
        });
        view.closing.Add([this] { notes.push_back("closing"); });
    }
    using Notes = std::vector<std::string>;

    // Declared before the driver and so destroyed after it: a "closing" at the driver's end still
    // has somewhere to go.
    Notes notes;
    Driver driver;  // closes the page at its end
    Object& host = Object::Make("Host");
    WebView& view = host.Add<WebView>();
};

TEST_F(WebViewTest, TellsTheSameAsARealPage) {
    view.Load("https://example.com/news");
    EXPECT_TRUE(notes.empty());
    driver.Step(3);
    EXPECT_EQ(notes, Notes{"200 https://example.com/news"}) << "also while it is hidden";
    EXPECT_FALSE(view.CanGoBack());
    // No step between the two loads, so only the second reports. The first still enters the
    // history, and GoBack finds it below.
    view.Load("https://example.com/a?key=secret");
    view.Load("https://example.com/b");
    driver.Step(3);
    EXPECT_EQ(notes.back(), "200 https://example.com/b");
    EXPECT_EQ(notes.size(), 2u) << "the page before was replaced";
    view.GoBack();
    EXPECT_EQ(view.Address(), "https://example.com/a?key=secret");
    // What the user and the log see ends before the "?", while Address() keeps the whole address.
    EXPECT_EQ(host.Find("Address")->Get<Text>()->GetText(), "https://example.com/a");
    view.Show();
    driver.Step();
    EXPECT_TRUE(driver.Tap("Browser"));
    EXPECT_TRUE(driver.HasLogged("Opens https://example.com/a"));
    EXPECT_FALSE(driver.HasLogged("secret"));

    std::string result;
    view.Evaluate("1 + 1",
                  [&](const WebView::ScriptResult& given) { result = given.worked ? "?" : given.text; });
    driver.Step(2);
    EXPECT_EQ(result, "The page can't run scripts");
    notes.clear();
    host.Destroy();
    driver.Step(3);
    EXPECT_EQ(notes, Notes{"closing"});
}

TEST_F(WebViewTest, ComesAndGoesAtItsPlace) {
    EXPECT_FALSE(view.IsShown());
    view.SetFrame({100, 200, 300, 400});
    view.Show({}, [this] { notes.push_back("shown"); });
    EXPECT_EQ(notes, Notes{"shown"}) << "at once without a transition";
    driver.Step();
    Vec2 corners[4];
    host.Find("WebView/Page")->place.WorldCorners(corners);
    const Canvas& canvas = *Canvas::RootOf(host);
    EXPECT_NEAR(canvas.WorldToScreen(corners[0]).x, 100, 0.01);
    // Top 200 plus height 400.
    EXPECT_NEAR(canvas.WorldToScreen(corners[2]).y, 600, 0.01);

    view.Hide({.fade = true, .edge = WebTransition::Edge::Left, .seconds = 0.2f},
              [this] { notes.push_back("hidden"); });
    // Halfway through the 0.2 seconds it still counts as shown, and "hidden" hasn't been told.
    driver.Run(0.1);
    EXPECT_TRUE(view.IsShown());
    EXPECT_EQ(notes.size(), 1u);
    driver.Run(0.2);
    EXPECT_FALSE(view.IsShown());
    EXPECT_EQ(notes.back(), "hidden");
}

}  // namespace
