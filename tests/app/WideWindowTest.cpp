/*
 * Opens page after page in windows that are much wider or narrower than a phone, and checks where
 * things lie. The first test wants the buttons within a phone's width around the middle, the
 * second wants a page's ground under each corner of the window, and the third taps far outside
 * that width to close the menu. Small helpers open the pages that need more than a scene's name.
 * They set the parameters of a scene before they go there, as the scene is to start with them.
 */
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/graphics/Graphic.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ClearData.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

constexpr float Width = 1920, Height = 1080;

// Pages fill a phone. In a maximised window they stay as wide, in its middle.
class WideWindowTest : public GameFixture {
protected:
    // The window is widened after the fixture's setup, so the game is already there when its size
    // changes.
    void SetUp() override {
        GameFixture::SetUp();
        engine::System::SetResolution(static_cast<int>(Width), static_cast<int>(Height), false);
    }
    void GoToSocial(SocialSceneParameter::Display half) {
        ParameterManager::Instance()->EnterSocialSceneParameter.StartDisplay = half;
        Go(TransitionManager::SOCIAL_SCENE);
    }
    void OpenDungeon() {
        Go(TransitionManager::EVENT_DUNGEON_SCENE);
        // Takes the first dungeon in the player's daily list, whichever that is today, and builds
        // the button's name from its number. The list must not be empty.
        const int32_t today = PlayerManager::Player()->QuestAttr->DailyDungeonList.begin()->first;
        Tap("Dungeon" + std::to_string(today) + "/btn");
    }
    void Draw() {
        Go(TransitionManager::GACHA_SCENE);
        Tap("_btnFreeGacha");
        Tap("skipBtn");
    }
    // Shows the page of a won battle without fighting one. The parameters and the gains name the
    // same area and quest, and the level is 1 before and after, so there is no rise in level to
    // show.
    void Win() {
        PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
        battle.Reset();
        PuzzleClearData gains;
        battle.AreaId = gains.AreaId = 1;
        battle.QuestId = gains.QuestId = 101;
        gains.PrevLevel = gains.CurrLevel = 1;
        BattleResults::Get().ShowClear(&gains);
        ASSERT_TRUE(driver.RunUntil([] { return Shown("_buttonNext"); }));
    }
};

TEST_F(WideWindowTest, PagesStayAsWideAsAPhone) {
    const auto scene = [this](const char* name) { return [this, name] { Go(name); }; };
    const auto dialog = [](DialogType type) {
        return [type] { DialogManager::Instance()->CreateDialog(type); };
    };
    // The pages are opened in this order, one after the other in the same game. Each entry holds a
    // function, since some need a scene, some a dialog and some several taps.
    const struct {
        const char* name;
        std::function<void()> open;
        const char* atItsEdge = nullptr;  // where no button is
    } pages[] = {
        {"awards", scene(TransitionManager::ACHIEVEMENT_SCENE)},
        {"missions", scene(TransitionManager::DAILY_MISSION_SCENE)},
        {"bag", scene(TransitionManager::ITEM_SCENE)},
        {"presents", scene(TransitionManager::MAILBOX_SCENE)},
        {"summons", scene(TransitionManager::GACHA_SCENE)},
        {"summoned", [this] { Draw(); }},
        {"guild", [this] { GoToSocial(SocialSceneParameter::Display::Social); }},
        {"titan", scene(TransitionManager::TITAN_SCENE)},
        {"chat", [this] { GoToSocial(SocialSceneParameter::Display::Chat); }},
        {"arena", scene(TransitionManager::PVP_SCENE)},
        {"arena's building", scene(TransitionManager::ARENA_SCENE)},
        {"dungeon", [this] { OpenDungeon(); }},
        {"passes", dialog(DialogType::ShopVip)},
        {"growth fund", dialog(DialogType::GrowthFund)},
        {"avatars", dialog(DialogType::ShopAvator)},
        {"rankings", dialog(DialogType::SocialLeaderBoard)},
        {"victory", [this] { Win(); }, "_expNum"},
        {"shop", [] { TransitionManager::Instance()->LoadShopScene(); }},
    };
    // A phone page is 640 by 1136. At a height of 1080 it is about 608 wide, so half of it is 304,
    // and places from about 656 to 1264 are accepted in a window 1920 wide.
    constexpr float HalfAPhone = 640 * Height / 1136 / 2;
    for (const auto& page : pages) {
        SCOPED_TRACE(page.name);
        // A failed ASSERT in a helper such as Win only leaves that helper. This passes the failure
        // on and ends the test.
        ASSERT_NO_FATAL_FAILURE(page.open());
        driver.Run(1);
        driver.KeepPicture(std::string("wide-") + page.name);
        std::vector<engine::Vec2> places = driver.Buttons();
        // Without buttons the loop below would check nothing and the page would pass.
        EXPECT_FALSE(places.empty());
        if (page.atItsEdge) places.push_back(driver.MiddleOf(page.atItsEdge));
        for (const engine::Vec2 place : places)
            EXPECT_NEAR(place.x, Width / 2, HalfAPhone) << "at a height of " << place.y;
        // A dialog left open would lie over the next page and add its buttons to those that are
        // checked.
        DialogManager::Instance()->CloseAllDialog();
    }
}

// Beside a page its background is seen, not the map with its buttons, whatever shape the window has.
TEST_F(WideWindowTest, GroundsReachTheEdgesOfAnyWindow) {
    const auto expectGround = [this](const char* page, const std::string& ground) {
        // Two windows are wider than a phone, the second more than six times as wide as high, and
        // the last is narrower. The game stays on the same page while they change.
        for (const engine::Vec2 window : {engine::Vec2{2400, 1000}, {3840, 600}, {600, 2000}}) {
            engine::System::SetResolution(static_cast<int>(window.x), static_cast<int>(window.y), false);
            driver.Step(2);
            driver.KeepPicture(engine::Format("edges-{0}-{1}", page, window.x));
            // The corners are taken one unit inside the window. At 2400 by 1000 they are (1, 1),
            // (1, 999), (2399, 1) and (2399, 999).
            for (const engine::Vec2 corner :
                 {engine::Vec2{1, 1}, {1, window.y - 1}, {window.x - 1, 1}, window - engine::Vec2{1, 1}}) {
                const auto touched = engine::Graphic::At(corner);
                ASSERT_FALSE(touched.empty());
                // Only the front graphic counts: a ground that lies there but is covered by
                // something else fails.
                EXPECT_EQ(touched.front()->GetObject().Name(), ground)
                    << page << ", window " << window.x << " x " << window.y << ", corner " << corner.x << ", "
                    << corner.y;
            }
        }
    };
    Change([](Msg::PlayerData& player) {
        player.mutable_quest()->set_quest_id_ex(303);
        player.mutable_quest()->set_current_quest_id(304);
        player.mutable_quest()->set_main_scenior_id(9'999'999);  // no stories on the way
    });
    // The scene is told its area before it is entered; the quest tapped below is one of that
    // area's map.
    ParameterManager::Instance()->EnterQuestSceneParameter.AreaId = 1;
    Go(TransitionManager::QUEST_SCENE);
    Tap("_quest/Quest10/_questBtn");
    driver.Run(1);
    expectGround("quest", "Night");
    Tap("_btnNext");
    driver.Run(1);
    expectGround("guests", "Night");
    // Goes back from the guests to the quest, because the party is reached from there.
    driver.PressBack();
    driver.Run(1);
    Tap("IconDeck/_btnIcon");
    driver.Run(1);
    expectGround("party", "Ground");

    TransitionManager::Instance()->LoadShopScene();
    driver.Run(1);
    expectGround("shop", "Ground");
    const engine::Object* season = engine::Scenes::Find("DecoGround");
    // The decoration may be scaled, so its width times its scale is compared with the width of its
    // parent. At this point the window is still the narrow one that the last check left.
    EXPECT_FLOAT_EQ(season->place.Size().x * season->place.Scale().x, season->Parent()->place.Size().x);
}

TEST_F(WideWindowTest, ATapFarBesideTheMenuClosesIt) {
    // At a height of 1000 a phone page is about 563 wide, so it ends some 282 from the middle at
    // 1920. The tap at 3800 is 1880 away from it.
    engine::System::SetResolution(3840, 1000, false);
    Tap("_btnMenu");
    ASSERT_TRUE(Shown("_menuPanel"));
    driver.Tap({3800, 500});
    driver.Run(1);
    EXPECT_FALSE(Shown("_menuPanel"));
}

}  // namespace
