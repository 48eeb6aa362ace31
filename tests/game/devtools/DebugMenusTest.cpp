/*
 * Fills in the developers' menus and checks their effect on the running game: a duel against a
 * chosen team, a presentation with a chosen number of cards, and the form for the arena's teams.
 * Open puts a menu on a canvas of its own, and Type writes into a field that is found by its path.
 * The effects are then read from the battle, the rules or the units that PvpDebug fills.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/controls/InputField.h"
#include "engine/graphics/Text.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/arena/PvpScene.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuPanelController.h"
#include "game/devtools/PvpDebug.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// What developers change in the running game.
class DebugMenusTest : public GameFixture {
protected:
    static void Type(std::string_view field, const std::string& text) {
        engine::Scenes::Find(field)->Get<engine::InputField>()->SetText(text);
    }
    engine::Object& Open(std::string_view layout) {
        engine::Object& canvas = engine::Object::Make("Menus");
        // A high place in the order of the popups' layer keeps the menu above the scene.
        canvas.Add<engine::Canvas>().SetSorting({engine::SortingLayer::PopupDialog, 100});
        engine::Object* menu = engine::Instantiate(layout, &canvas);
        driver.Run(0.5);
        return *menu;
    }
};

TEST_F(DebugMenusTest, ADuelIsFoughtAgainstAnyTeamAndChangedWhileItRuns) {
    const engine::Ref<engine::Object> first = Open("Debug/PuzzleDebugMenu");
    driver.KeepPicture("debug-puzzle");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Type("Peer1/Id", "10002");
    Type("Peer1/Level", "10");
    // Calls the handler directly, so it doesn't matter whether the button could be tapped.
    engine::Scenes::Find("EnterPvp")->Get<engine::Button>()->onClick();
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }, 60));
    EXPECT_FALSE(first) << "it went with the scene";
    auto* panel = engine::Scenes::Find<ZibuPanelController>();
    // The battle has to accept input before its units are read and changed.
    ASSERT_TRUE(driver.RunUntil([&] { return panel->IsAcceptInput(); }, 60));

    auto& battle = *engine::Scenes::Find<ZibuCombatManager>();
    const CharaMstData& mst = *CharaMstDataManager::Instance()->GetMstById(10002);
    EXPECT_FALSE(battle.Enemies[0].IsValid);
    // Peer1 has become the enemy with index 1, and its power is that of level 10 as typed. Nothing
    // was typed for index 0, so that place stays empty.
    EXPECT_EQ(battle.Enemies[1].Power, mst.GetAtk(10, 0));

    engine::Object& menu = Open("Debug/PuzzleDebugMenu");
    driver.KeepPicture("debug-puzzle-battle");
    Type("Enemy1/Hp", "1234567");
    Type("Player0/Hp", "1234567");
    Type("Player0/Mp", "250");
    Type("FeverReadyNum", "7");
    // The values are compared after the menu is gone, so they have to outlast it.
    menu.Destroy();
    EXPECT_EQ(battle.Enemies[1].CurrHp, 1234567);
    EXPECT_EQ(battle.Players[0].CurrHp, battle.Players[0].MaxHp()) << "no more than it can have";
    // The gauge is limited as well: 250 becomes 100. The enemy's 1234567 is taken as it is.
    EXPECT_EQ(battle.Players[0].SkillGauge, 100);
    EXPECT_EQ(GameRules().FeverCount, 7);
}

TEST_F(DebugMenusTest, APresentationIsPlayedWithAnyCards) {
    Open("Debug/EnhanceDirectionDebugMenu");
    Type("_inputCardNumber", "3");
    driver.KeepPicture("debug-growth");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    ASSERT_TRUE(driver.Tap("_playTimelineButton"));
    driver.Run(0.5);
    EXPECT_FALSE(Shown("Canvas_PlayParameter"));
    ASSERT_TRUE(Sees("Tap to go on"));
    Tap("_btnTouch");
    EXPECT_TRUE(Shown("Canvas_PlayParameter"));
}

TEST_F(DebugMenusTest, TheArenasTeamsAreWrittenInAForm) {
    Go(TransitionManager::PVP_SCENE);
    PvpDebug& debug = *PvpDebug::Instance();
    debug.SetPvpScene(*engine::Scenes::Find<PvpScene>());
    debug.ShowDebugButton();
    // A second call must not add another menu.
    debug.ShowDebugButton();
    EXPECT_EQ(engine::Scenes::FindAll<PvpDebugMenu>().size(), 1u);
    Tap("ShowDebugButtonGo");
    for (const char* team : {"Hero", "Enemy"})
        for (int i = 1; i <= 5; ++i)
            for (const char* field : {"/CharacterID", "/HeroLv", "/SkillLv"})
                Type(team + std::to_string(i) + field, "1");
    Type("Hero2/CharacterID", "10003");
    // One field that isn't a number keeps the whole form open, although the other 29 are filled in
    // properly.
    Type("Enemy5/SkillLv", "many");
    driver.KeepPicture("debug-arena");
    Tap("BtnOk");
    EXPECT_TRUE(Shown("DebugUIGo")) << "one of them isn't a number";
    Type("Enemy5/SkillLv", "1");
    Tap("BtnOk");
    EXPECT_FALSE(Shown("DebugUIGo"));

    ZibuCombatUnit nobody, hero;
    // The index counts from 0, so this is Hero1, whose character id 1 gives no valid unit. Index 1
    // is Hero2 with 10003.
    debug.GetZibuUnitData(true, 0, nobody);
    EXPECT_FALSE(nobody.IsValid);
    debug.GetZibuUnitData(true, 1, hero);
    const CharaMstData& mst = *CharaMstDataManager::Instance()->GetMstById(10003);
    EXPECT_TRUE(hero.IsValid);
    EXPECT_EQ(hero.BaseHp, mst.Hp[0]);
    EXPECT_EQ(hero.SkillId, mst.GetActiveSkillId(1));
}

}  // namespace
