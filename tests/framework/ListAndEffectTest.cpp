/*
 * Checks lists whose cells slide in, rows of several icons, and the callbacks of effects and
 * animations. Objects are built from layout strings on top of the GlobalScene fixture, and the
 * driver moves the clock on by steps or seconds. Callbacks write into the list told, mostly
 * through Tell(), so that one comparison covers what was called, in which order and when.
 */
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Classes.h"
#include "framework/widget/AnimatorCallback.h"
#include "framework/widget/EffectSetting.h"
#include "framework/widget/RecycleListView.h"
#include "tests/framework/GlobalScene.h"

using namespace game;
using engine::Object;

namespace {

// A list of 20 cells, each 50 high. In a scroller of height 300 six of them fit, cells 0 to 5.
// List() opens the inherited scroller to the tests.
struct Offers : RecycleListView {
    int GetNumberOfCells(engine::RecyclingList&) override { return 20; }
    float GetCellViewSize(engine::RecyclingList&, int) override { return 50; }
    engine::ListCell* GetCellView(engine::RecyclingList& list, int, int) override {
        return list.TakeCell(*_baseCellView);
    }
    engine::RecyclingList& List() { return *_scroller; }
};

class ListAndEffect : public GlobalScene {
protected:
    ListAndEffect() { engine::Classes::Add<Offers>("Offers"); }
    Object& Make(std::string_view layout) { return *engine::Layout::Parse(layout, "test")->Instantiate(); }

    static bool IsInputOff() { return engine::Scenes::Find("UiBlocker") != nullptr; }

    std::vector<std::string> told;
    // The clock is read when Tell() is called, not when the callback runs, so the noted number is
    // the time between the two, rounded to a tenth of a second.
    auto Tell(const std::string& what) {
        const double start = engine::Clock::Time();
        return
            [=, this] { told.push_back(engine::Format("{0} {1:0.0}", what, engine::Clock::Time() - start)); };
    }
    using Told = std::vector<std::string>;
};

TEST_F(ListAndEffect, AListSlidesInCellByCellAndGivesTheInputBack) {
    StartGame();
    driver.AddResource("motion/Cell.motion", "state In\n  . x 0:100 0.3:0\n");
    Offers& offers =
        *Make(
             "<Offers><RecyclingList name='_scroller' size='100 300' horizontal='false'/>"
             "<ListCell name='_baseCellView' component='Animator' motion='Cell' active='false'/></Offers>")
             .Get<Offers>();
    offers.Refresh();
    EXPECT_FALSE(offers.IsReady());  // nobody is logged in
    driver.Step(2);
    // With true the cells come in one after another, and the input is off until the last one has
    // arrived.
    RecycleScrollerExtension::RefreshList(offers.List(), true);
    const auto alpha = [&](int i) {
        return engine::CanvasGroup::AlphaOf(offers.List().CellAt(i)->GetObject());
    };
    driver.Step();
    // All cells start invisible. Three steps later cell 0 can be seen while cell 3 still waits for
    // its turn.
    EXPECT_EQ(alpha(0), 0);
    driver.Step(3);
    EXPECT_EQ(alpha(0), 1);
    EXPECT_EQ(alpha(3), 0);
    EXPECT_TRUE(IsInputOff());
    // A cell that goes before its turn must neither stop the cells after it nor keep the input
    // off. Cell 5, the last one that fits, still appears.
    offers.List().CellAt(3)->GetObject().Destroy();
    driver.Run(0.55);
    EXPECT_EQ(alpha(5), 1);
    driver.Run(0.1);
    EXPECT_FALSE(IsInputOff());

    // Closed in the middle of it.
    RecycleScrollerExtension::RefreshList(offers.List(), true);
    driver.Step(4);
    // Hiding the list ends the sliding early, so the blocker has to go without the last cell ever
    // arriving.
    offers.GetObject().SetActive(false);
    driver.Step();
    EXPECT_FALSE(IsInputOff());
}

// Ten entries, four to a cell.
struct Shelf : Offers {
    struct Icon : ISetIsVisible {
        // Filling an icon replaces this text. A "?" in the result would mean an icon that was made
        // visible but not filled, or filled too early.
        void SetIsVisible(bool isVisible) override { shown = isVisible ? "?" : "-"; }
        std::string shown;
    };
    // Ten entries at four to a cell need three cells, the last one with two places to spare.
    int GetNumberOfCells(engine::RecyclingList&) override { return 3; }
    engine::ListCell* GetCellView(engine::RecyclingList& list, int, int) override {
        engine::ListCell* cell = list.TakeCell(*_baseCellView);
        const std::vector<int> entries{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
        Icon icons[4];
        const std::vector<Icon*> row{&icons[0], &icons[1], &icons[2], &icons[3]};
        // No row number is passed, so the entries have to be picked by the cell's own position:
        // the second cell gets 5 to 8. The icons live only for this call, which is why their texts
        // are gathered right below.
        RecycleScrollerCellViewExtension::RefreshMultiCell(
            *cell, entries, row, [](int entry, Icon* icon) { icon->shown = std::to_string(entry); });
        for (const Icon& icon : icons) shown += icon.shown + " ";
        return cell;
    }
    std::string shown;
};

TEST_F(ListAndEffect, IconsWithoutAnEntryAreHidden) {
    engine::Classes::Add<Shelf>("Shelf");
    Shelf& shelf = *Make(
                        "<Shelf><RecyclingList name='_scroller' size='100 300' horizontal='false'/>"
                        "<ListCell name='_baseCellView' active='false'/></Shelf>")
                        .Get<Shelf>();
    driver.Step(2);
    EXPECT_EQ(shelf.shown, "1 2 3 4 5 6 7 8 9 10 - - ");
}

TEST_F(ListAndEffect, AnEffectTellsItsHighPointAndItsEnd) {
    driver.AddResource("motion/One.particles", "duration 1\nrate 10\nlife 0.2\n");
    // The particles last 1 second. A high point at 0.4 comes by itself; one at 1.5 lies behind the
    // end and is told together with it, at 1.0. Without a CompleteTime the high point is the end
    // as well, and a time scale of 2 stretches both to 2.0. With _ignoreEvent nothing is told and
    // the object stays visible.
    const struct {
        const char* settings;
        float timeScale;
        Told told;
        bool isShown;
    } cases[] = {
        {"CompleteTime='0.4'", 1, {"high 0.4", "end 1.0"}, false},
        {"CompleteTime='1.5'", 1, {"high 1.0", "end 1.0"}, false},
        {"", 2, {"high 2.0", "end 2.0"}, false},
        {"_ignoreEvent='true'", 1, {}, true},
    };
    for (const auto& [settings, timeScale, expected, isShown] : cases) {
        SCOPED_TRACE(settings);
        Object& made =
            Make(engine::Format("<EffectSetting {0}><Particles emitter='One'/></EffectSetting>", settings));
        auto& effect = *made.Get<EffectSetting>();
        effect.SetTimeScale(timeScale);
        told.clear();
        effect.Play({}, Tell("high"), Tell("end"));
        // Longer than the longest case, which ends at 2.0.
        driver.Run(2.5);
        EXPECT_EQ(told, expected);
        EXPECT_EQ(made.IsActive(), isShown);
    }
}

// The callback for the effect's end has to come in any case, since the game may wait for it.
TEST_F(ListAndEffect, AnEffectThatIsStoppedOrPlayedAgainStillTellsItsEnd) {
    driver.AddResource("motion/One.particles", "duration 1\nrate 10\nlife 0.2\n");
    Object& made = Make("<EffectSetting><Particles emitter='One'/></EffectSetting>");
    auto& effect = *made.Get<EffectSetting>();
    effect.Play({}, {}, Tell("first"));
    driver.Run(0.5);
    // Stopping hides the effect at once, but the first callback is still owed and comes at its own
    // time, 1.0.
    effect.Stop();
    EXPECT_FALSE(made.IsActive());
    effect.Play({}, {}, Tell("second"));
    driver.Run(0.7);
    // This is 1.2 seconds after the first start and 0.7 after the second. The end of the first run
    // has been told by now and must not hide the effect, which is still playing its second.
    EXPECT_TRUE(made.IsActive());
    driver.Run(0.5);
    EXPECT_FALSE(made.IsActive());
    EXPECT_EQ(told, (Told{"first 1.0", "second 1.0"}));
}

TEST_F(ListAndEffect, EveryStateTellsItsEndOnce) {
    driver.AddResource("motion/Two.motion",
                       "state Open\n  . x 0:0 0.5:1\n  event 0.2 OnEvent:cheer\n"
                       "state Close\n  . x 0:0 0.5:1\n  event 0.3 OnFinishEvent:closing\n");
    Object& made = Make("<Object component='Animator AnimatorCallback AnimatorCallback2' motion='Two'/>");
    made.Get<AnimatorCallback2>()->OnFinishAnimation.Add(
        [&](const std::string& name) { told.push_back(name); });
    // Both events write into the same list, so the order between them is checked, too.
    made.Get<AnimatorCallback2>()->OnCustomEvent.Add([&](const std::string& name) { told.push_back(name); });
    made.Get<engine::Animator>()->Play("Open");
    made.Get<AnimatorCallback>()->Set(Tell("played"));
    driver.Run(1);
    made.Get<engine::Animator>()->Play("Close");
    driver.Run(1);
    // Open has no finish event of its own, so its name is told when it ends after 0.5 seconds.
    // Close brings one, "closing", and that replaces the name. The callback given to Set() runs
    // for Open only and isn't called again for Close.
    EXPECT_EQ(told, (Told{"cheer", "Open", "played 0.5", "closing"}));
}

}  // namespace
