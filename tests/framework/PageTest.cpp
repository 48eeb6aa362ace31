/*
 * Checks how pages open over each other, close and lead back, together with their background, the
 * back key and the input blocker. SetUp() brings the game to a scene with a PageController, and
 * Open() creates a page that moves through its states while the driver runs. Many tests repeat one
 * scenario with an interruption at different moments, since the two pages of a change move at the
 * same time. After each change the newest remaining page has to be open and the input free.
 */
#include "tests/framework/GlobalScene.h"

#include "engine/system/Input.h"
#include "framework/scene/PageController.h"
#include "framework/scene/PageUIView.h"
#include "framework/scene/SceneController.h"

using namespace game;
using State = PageUIView::State;

namespace {

// Opens so slowly that pages open before it.
struct SlowBg : PageBgView {
    // Reaches its last line only if the background lives for five seconds, which shows whether the
    // routine goes on after the background has gone.
    engine::Routine OnOpenProcess() override {
        co_await engine::Seconds(5);
        isOpen = true;
    }
    // Static, so that it can be read when the background no longer exists. It keeps its value
    // between tests, so a test sets it to false first.
    static inline bool isOpen;
};

class PageTest : public GlobalScene {
protected:
    void SetUp() override {
        driver.AddResource("layouts/Page.xml", "<Object component=\"PageUIView\"/>");
        driver.AddResource("layouts/Bg.xml", "<Object component=\"PageBgView\"/>");
        // The node "Other" serves as a second parent for pages.
        AddScene("Chara",
                 "<Object component=\"SceneController PageController\"><Object name=\"Other\"/></Object>");
        StartGame();
        transition()->ChangeScene("Chara");
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Chara"); }));
        // The controller belongs to the scene, so it can be found only after the change has
        // arrived.
        pages = engine::Scenes::Find<PageController>();
    }
    PageUIView* Open(engine::Object* parent = nullptr) {
        return PageUIView::Create<PageUIView>("Page", parent);
    }
    // The blocker exists in the scenes only while the input is held back.
    bool IsFree() const { return !engine::Scenes::Find("UiBlocker"); }

    PageController* pages = nullptr;
};

TEST_F(PageTest, SlidesInOverTheLastOneAndGoesBack) {
    PageUIView* first = Open();
    // The input is already off before the first step, so no tap can slip in between creating the
    // page and its sliding.
    EXPECT_EQ(first->PageState(), State::StartWait);
    EXPECT_FALSE(IsFree());
    driver.Run(1);
    EXPECT_EQ(first->PageState(), State::Open);
    EXPECT_TRUE(IsFree());
    engine::Ref<PageUIView> second = Open();
    driver.Run(0.3);
    // A press during the sliding is dropped, not kept for later: a second after it the new page is
    // still there and the first one is paused beneath it.
    driver.PressBack();  // still on its way
    driver.Run(1);
    EXPECT_EQ(first->PageState(), State::Pause);
    EXPECT_FALSE(first->GetObject().IsActive());
    driver.PressBack();
    driver.Run(2);
    // A Ref turns false once its page is destroyed, while a plain pointer would dangle here.
    EXPECT_FALSE(second);
    EXPECT_EQ(first->PageState(), State::Open);
    // The covered page was moved aside, so it has to be back at the origin and not only active.
    EXPECT_EQ(first->GetObject().place.Position(), (engine::Vec2{0, 0}));
    EXPECT_TRUE(IsFree());
    driver.PressBack();
    driver.Run(0.3);
    EXPECT_EQ(first->PageState(), State::CloseAnim);  // the last one goes, too
    driver.Run(1);
    EXPECT_FALSE(pages->IsOpenPage());
}

// Two fingers open two pages at once.
TEST_F(PageTest, OfPagesThatOpenTogetherOneStays) {
    Open();
    driver.Run(2);
    Open();
    const engine::Ref<PageUIView> last = Open();
    driver.Run(3);
    ASSERT_TRUE(last->GetObject().IsActive());
    EXPECT_EQ(last->PageState(), State::Open);
    // Three pages were opened, so three steps back are needed. Before each of them a page must be
    // there to see, and after the last one none is left.
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(engine::Scenes::Find<PageUIView>())
            << "nothing to see after going back " << i << " times";
        driver.PressBack();
        driver.Run(2);
    }
    EXPECT_FALSE(pages->IsOpenPage());
}

TEST_F(PageTest, APageThatClosesItselfWhileItOpensLeavesTheOneBelow) {
    // Closes the new page after 0 to 7 steps, so that the page below is caught before and during
    // its way out. It must return to its place every time.
    for (int frames = 0; frames < 8; ++frames) {
        const engine::Ref<PageUIView> below = Open();
        driver.Run(1);
        PageUIView* brief = Open();
        driver.Step(frames);
        brief->Close(true);
        driver.Run(2);
        EXPECT_EQ(below->PageState(), State::Open) << frames;
        EXPECT_TRUE(below->GetObject().IsActive()) << frames;
        EXPECT_EQ(below->GetObject().place.Position(), (engine::Vec2{0, 0})) << frames;
        EXPECT_TRUE(IsFree()) << frames;
        // Empties the controller, so that the next round starts without pages.
        pages->CloseAllPages(nullptr);
        driver.Run(1);
    }
}

// Two fingers can open two pages, one of which still slides in.
TEST_F(PageTest, OfPagesThatOpenTogetherTheNewestShows) {
    for (const bool slides : {true, false}) {
        // The third page comes after 0, 3, 6 and so on up to 39 steps, which puts it at many
        // points of the other two pages' opening, once with and once without the second one
        // sliding.
        for (int frames = 0; frames < 40; frames += 3) {
            Open();
            // Set before the first step, while the page still waits to start.
            Open()->IsUseTransition = slides;
            driver.Step(frames);
            PageUIView* newest = Open();
            driver.Run(2);
            EXPECT_EQ(newest->PageState(), State::Open) << frames;
            EXPECT_TRUE(newest->GetObject().IsActive()) << frames;
            EXPECT_TRUE(IsFree()) << frames;
            pages->CloseAllPages(nullptr);
            driver.Run(1);
        }
    }
}

// If both opened, each would take the other for the page below it.
TEST_F(PageTest, OfPagesOfTwoNodesTheFirstOneOpens) {
    engine::Object* other = engine::Scenes::Find("Other");
    const PageUIView* first = Open();
    // Create() returns null while a page of another node is waiting or sliding. Once that page is
    // open, the same call succeeds.
    EXPECT_FALSE(Open(other));
    driver.Run(0.4);
    EXPECT_FALSE(Open(other)) << "it still slides in";
    driver.Run(1);
    EXPECT_EQ(first->PageState(), State::Open);
    EXPECT_TRUE(Open(other));
}

TEST_F(PageTest, GoingBackStopsThePageBelowOnItsWayOut) {
    // The upper page can be open a moment before the lower one has finished leaving. Going back 0,
    // 0.02 or 0.04 seconds later has to stop that leaving, or the lower page would hide itself
    // after it was brought back.
    for (const double early : {0.0, 0.02, 0.04}) {
        const PageUIView* below = Open();
        driver.Run(1);
        const PageUIView* above = Open();
        // Stops at the first step in which the page is open; a fixed time would miss the short
        // moment that matters.
        ASSERT_TRUE(driver.RunUntil([&] { return above->PageState() == State::Open; }));
        driver.Run(early);
        pages->PageBack();
        driver.Run(2);
        EXPECT_EQ(below->PageState(), State::Open) << early;
        EXPECT_TRUE(below->GetObject().IsActive()) << early;
        EXPECT_TRUE(IsFree()) << early;
        pages->CloseAllPages();
        driver.Run(1);
    }
}

TEST_F(PageTest, TheBackKeyUncoversAPageWhoseCoverHasGone) {
    const PageUIView* first = Open();
    driver.Run(1);
    PageUIView* second = Open();
    driver.Run(1);
    // The page is destroyed without Close(), so nothing has uncovered the first one yet. The back
    // key has to do that instead of closing the first page.
    second->GetObject().Destroy();
    driver.PressBack();
    driver.Run(1);
    EXPECT_EQ(first->PageState(), State::Open);
}

TEST_F(PageTest, TheBackgroundComesWithTheFirstPageAndGoesWithTheLast) {
    pages->SetBgData(pages->GetObject(), "Bg");
    pages->SetBgData(pages->GetObject(), "Other");  // only the first counts
    Open();
    Open();
    driver.Run(3);
    EXPECT_TRUE(pages->GetBgView());
    // One page is left after this, so the background stays until the second call.
    pages->PageBack();
    driver.Run(2);
    EXPECT_TRUE(pages->GetBgView());
    pages->PageBack();
    driver.Run(2);
    EXPECT_FALSE(pages->GetBgView());
    EXPECT_FALSE(pages->IsOpenPage());
}

TEST_F(PageTest, ABackgroundThatGoesEarlyDoesNothingAfterwards) {
    engine::Classes::Add<SlowBg>("SlowBg");
    driver.AddResource("layouts/SlowBg.xml", "<SlowBg/>");
    SlowBg::isOpen = false;
    pages->SetBgData(pages->GetObject(), "SlowBg");
    Open();
    driver.Run(2);
    pages->PageBack();
    // Together with the 2 seconds before, this is longer than the 5 seconds the background needs,
    // so a routine that outlived it would have set isOpen.
    driver.Run(5);
    EXPECT_FALSE(pages->GetBgView());
    EXPECT_FALSE(SlowBg::isOpen);
}

TEST_F(PageTest, ABackgroundThatFailsToOpenHoldsNoPageUp) {
    struct BrokenBg : PageBgView {
        engine::Routine OnOpenProcess() override {
            // Declares the background not ready and then fails before it could become ready. The
            // page must not wait for it forever.
            SetReady(false);
            co_await engine::NextFrame();
            throw std::runtime_error("no picture");
        }
    };
    engine::Classes::Add<BrokenBg>("BrokenBg");
    driver.AddResource("layouts/BrokenBg.xml", "<BrokenBg/>");
    pages->SetBgData(pages->GetObject(), "BrokenBg");
    const PageUIView* page = Open();
    driver.Run(2);
    EXPECT_EQ(page->PageState(), State::Open);
    EXPECT_TRUE(IsFree());
}

// Whatever happens to a page on its way, the input comes back and the back key works again.
TEST_F(PageTest, APageThatVanishesWhileItMovesBlocksNothing) {
    const auto destroy = [](PageUIView& page) { page.GetObject().Destroy(); };
    const auto close = [](PageUIView& page) { page.Close(false); };
    const auto hide = [](PageUIView& page) { page.GetObject().SetActive(false); };
    // Off and on again without a step between, so the page is active afterwards although its
    // movement was interrupted.
    const auto hideAll = [](PageUIView& page) {
        page.GetObject().Parent()->SetActive(false);
        page.GetObject().Parent()->SetActive(true);
    };
    for (const std::function<void(PageUIView&)>& disturb :
         std::vector<std::function<void(PageUIView&)>>{destroy, close, hide, hideAll}) {
        // The moments lie at the start, in the middle and near the end of the sliding.
        for (const double when : {0.01, 0.2, 0.45}) {
            for (const bool disturbsFirst : {false, true}) {
                // Each round has a node of its own, so hideAll touches only the two pages of this
                // round, and destroying the node leaves nothing for the next.
                engine::Object& node = engine::Object::Make("Node", &pages->GetObject());
                PageUIView* first = Open(&node);
                driver.Run(1);
                PageUIView* second = Open(&node);
                driver.Run(when);
                disturb(disturbsFirst ? *first : *second);
                driver.Run(2);
                EXPECT_TRUE(IsFree());
                // A page that stays marked as processing would keep the back key from working even
                // with the blocker gone.
                EXPECT_FALSE(pages->IsExistProcessingPageUI());
                pages->CloseAllPages(&node);
                node.Destroy();
                driver.Run(1);
            }
        }
    }
}

// The shop has no pages, but the scene below it has.
TEST_F(PageTest, TheBackKeyBelongsToTheSceneOnTop) {
    struct Shop : SceneController {
        // The shop answers the back key by itself. The first press must reach it alone and leave
        // the page below as it is; only the second press, with the shop gone, closes the page.
        void OnGameEvent(GameEventType type, int64_t, const GameEventObject&) override {
            if (type == GameEventType::AndroidBackKey) TransitionManager::Instance()->UnloadShopScene();
        }
    };
    engine::Classes::Add<Shop>("TestShop");
    AddScene("Shop", "<TestShop/>");
    const engine::Ref<PageUIView> page = Open();
    driver.Run(1);
    transition()->LoadShopScene();
    driver.Run(1);
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(engine::Scenes::IsLoaded("Shop"));
    ASSERT_TRUE(page);
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(page);
}

TEST_F(PageTest, ALayoutThatIsNoPageOpensNone) {
    driver.AddResource("layouts/NoPage.xml", "<Object/>");
    // One layout exists but holds no page component, the other doesn't exist. Both give null.
    EXPECT_FALSE(PageUIView::Create<PageUIView>("NoPage"));
    EXPECT_FALSE(PageUIView::Create<PageUIView>("Missing"));
    pages->SetBgData(pages->GetObject(), "Missing");
    PageUIView* page = Open();
    driver.Run(2);
    EXPECT_EQ(page->PageState(), State::Open) << "also without its background";
}

}  // namespace
