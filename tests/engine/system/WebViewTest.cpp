/*
 * Checks a web view that shows the text of a simple page itself, and for other pages their address
 * with a button for the browser. The fixture turns the view's events into notes, which are
 * compared with what a local server gave. Loading takes time: a test must step the driver before
 * it looks at the notes or the screen.
 */
#include "engine/controls/WebView.h"

#include <gtest/gtest.h>

#include "engine/graphics/Canvas.h"
#include "tests/support/Driver.h"
#include "tests/support/WebServer.h"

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

    // Stands before the driver and so outlives it: the page closed at the driver's end can still
    // add its note.
    Notes notes;
    WebServer server;
    Driver driver;  // closes the page at its end
    Object& host = Object::Make("Host");
    WebView& view = host.Add<WebView>();
};

TEST_F(WebViewTest, ShowsWhatASimplePageSaysAndTheAddressOfOthers) {
    server.files["/news"] = R"(<!doctype html><meta charset="utf-8"><main>
        <section lang="en"><h1>News</h1></section>
        <section lang="ja"><h1>お知らせ</h1><article><p>A
            <b>&amp;</b> B</p><ul><li><p>1</p> <ul><li>2</li></ul></li></ul></article></section></main>)";
    server.files["/broken"] = "<main><p>Half a page</main>";
    const std::string news = server.Address() + "/news", broken = server.Address() + "/broken?key=secret";
    view.SetLanguage("ja");
    view.Show();
    view.Load(news);
    EXPECT_TRUE(notes.empty());
    driver.Step(3);
    EXPECT_EQ(notes, Notes{"200 " + news});
    // The section in the language set above is the one shown. The entity and line breaks become
    // plain text, and the nested item joins its parent's line, as "• 1 2".
    EXPECT_TRUE(driver.Shows("お知らせ\n\nA & B\n\n• 1 2"));
    EXPECT_FALSE(driver.Shows(server.Address()));
    EXPECT_FALSE(view.CanGoBack());
    view.SetTitle("お知らせ");  // of the window around it
    view.Reload();
    driver.Step(3);
    // The heading now equals the window's title and is left out, while the rest stays.
    EXPECT_FALSE(driver.Shows("お知らせ"));
    EXPECT_TRUE(driver.Shows("A & B"));

    view.Load(server.Address() + "/away");
    view.Load(broken);
    driver.Step(3);
    EXPECT_EQ(notes.back(), "200 " + broken);
    // One note each for the first load, the reload and this load. The load of /away adds none, as
    // the next one came before any step.
    EXPECT_EQ(notes.size(), 3u) << "the page before was replaced";
    EXPECT_FALSE(driver.Shows("A & B"));
    EXPECT_TRUE(driver.Shows(server.Address() + "/broken"));
    EXPECT_TRUE(driver.Tap("Browser"));
    EXPECT_TRUE(driver.HasLogged("Opens " + server.Address() + "/broken"));
    EXPECT_FALSE(driver.HasLogged("secret"));
    view.GoBack();
    driver.Step(3);
    // The server has no /away, hence the 404: a load that was replaced still keeps its place in
    // the history.
    EXPECT_EQ(notes.back(), "404 " + view.Address());

    notes.clear();
    host.Destroy();
    driver.Step(3);
    EXPECT_EQ(notes, Notes{"closing"});
}

TEST_F(WebViewTest, ASecretInAnAddressStaysInTheGame) {
    server.files["/secret/news"] = "a page of another kind";
    view.Show();
    // The second address is for the screen and the browser, while the notes give the one really
    // loaded.
    view.Load(server.Address() + "/secret/news", server.Address() + "//news");
    driver.Step(3);
    EXPECT_EQ(notes, Notes{"200 " + server.Address() + "/secret/news"});
    EXPECT_TRUE(driver.Shows(server.Address() + "//news"));
    EXPECT_TRUE(driver.Tap("Browser"));
    EXPECT_TRUE(driver.HasLogged("Opens " + server.Address() + "//news"));
}

TEST_F(WebViewTest, RunsNoScripts) {
    std::string result;
    view.Evaluate("1 + 1",
                  [&](const WebView::ScriptResult& given) { result = given.worked ? "?" : given.text; });
    driver.Step(2);
    EXPECT_EQ(result, "The page can't run scripts");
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
    // The frame starts at x = 100, and its far edge lies at y = 200 + 400 = 600.
    EXPECT_NEAR(canvas.WorldToScreen(corners[0]).x, 100, 0.01);
    EXPECT_NEAR(canvas.WorldToScreen(corners[2]).y, 600, 0.01);

    view.Hide({.fade = true, .edge = WebTransition::Edge::Left, .seconds = 0.2f},
              [this] { notes.push_back("hidden"); });
    driver.Run(0.1);
    // Half of the 0.2 seconds is over: the view still counts as shown and the callback waits.
    EXPECT_TRUE(view.IsShown());
    EXPECT_EQ(notes.size(), 1u);
    driver.Run(0.2);
    EXPECT_FALSE(view.IsShown());
    EXPECT_EQ(notes.back(), "hidden");
}

}  // namespace
