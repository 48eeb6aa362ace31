/*
 * Opens the popup with a character's details in the ways the game does and checks its texts,
 * modes, input locks, figure and gestures. Tests give the player characters with Own, open the
 * popup with Show or as an introduction, and pass it through Wait before they touch anything. Show
 * takes the id of an owned character, which is 1 for the first one, and not the number from the
 * master data. Many checks ask whether an object can be found in the scene, so they come after
 * enough time for it to appear or go.
 */
#include <fstream>

#include <gmock/gmock.h>

#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/system/System.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/InputManager.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/CharaIconView.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/PopupManager.h"
#include "tests/game/chara/CharaTest.h"

using namespace game;
using testing::IsEmpty;

namespace {

class CharaDetailTest : public CharaTest {
protected:
    // Waits until the popup is open.
    PopupCharaDetail* Wait(PopupCharaDetail* popup) {
        EXPECT_TRUE(driver.RunUntil([&] { return popup->State() == PopupState::Open; }));
        driver.Run(1);
        return popup;
    }
    static PopupCharaDetail* Show(int32_t id, CharaDisplayMode mode = CharaDisplayMode::Detail) {
        return PopupCharaDetail::Open(id, false, true, mode);
    }
    void Look(const std::string& name) {
        driver.KeepPicture(name);
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name;
    }
    static CharaView* Figure() { return engine::Scenes::Find<CharaView>(); }
};

// Also the names of all heroes on the cards of lists, which have the least room for them.
TEST_F(CharaDetailTest, AllTextsFitInEveryLanguage) {
    Own({{10014, 20}});
    for (const CharaMstData& hero : CharaMstDataManager::Instance()->CharaMstList) Own({{hero.Id}});
    for (int language = 0; language < Languages; ++language) {
        Speak(language);
        PopupCharaDetail* popup = Wait(Show(1));
        Look("CharaDetail-" + std::to_string(language));
        // The card is a child of the popup and goes when the popup does, so each language gets a
        // new one.
        auto* card = GameObjectUtil::CreatePrefab<CharaIconView>("Chara/CharaIcon", &popup->GetObject());
        for (const auto& hero : charas().CharaDataList.AllData()) {
            // Changes the hero inside the open popup, which spares opening it once for every hero
            // and language.
            engine::Scenes::Find<CharaUIMenuView>()->SetupForPossessionChara(hero->Id);
            card->SetData(CharaIconMode::Base, CharaSortType::Id, hero->Id);
            EXPECT_THAT(driver.CutTexts(), IsEmpty()) << "hero " << hero->CharaMstId;
        }
        popup->Close(true);
        driver.Run(0.3);
    }
}

TEST_F(CharaDetailTest, AtTheHighestLevelTheBarIsFull) {
    Own({{10014, CharaMstDataManager::Instance()->CalcLevelMax(10014, 0)}});
    Wait(Show(1));
    EXPECT_TRUE(driver.Shows("Highest level"));
    // The gauge is drawn by its horizontal scale, where 1 is full.
    EXPECT_EQ(engine::Scenes::Find("_expGauge")->place.Scale().x, 1);
}

TEST_F(CharaDetailTest, FillsTallAndWideScreens) {
    Own({{10002}});
    for (const auto& [width, height] : {std::pair{640, 1386}, {1280, 720}}) {
        engine::System::SetResolution(width, height, false);
        PopupCharaDetail* popup = Wait(Show(1));
        Look("CharaDetail-" + std::to_string(width));
        popup->Close(true);
        driver.Run(0.3);
    }
}

// The popup keeps the mode that the player has chosen, but not one that its caller has asked for.
TEST_F(CharaDetailTest, RemembersTheDisplayModeThatThePlayerChose) {
    Own({{10001}});
    const auto mode = [] { return engine::Scenes::Find<CharaUIMenuView>()->CurrentDisplayMode; };
    const auto close = [this](PopupCharaDetail* popup) {
        popup->Close(false);
        ASSERT_TRUE(driver.RunUntil([] { return !engine::Scenes::Find<PopupCharaDetail>(); }));
    };
    PopupCharaDetail* popup = Wait(Show(1, CharaDisplayMode::Simple));
    EXPECT_EQ(mode(), CharaDisplayMode::Simple);
    Look("CharaDetail-simple");
    ASSERT_TRUE(driver.Tap("_btnParamSlide"));
    driver.Run(0.5);
    close(popup);
    // Asks for Simple again, but the player's switch to Detail wins. The third opening asks for
    // Detail itself, and the fourth still shows Simple: a mode that was asked for isn't carried
    // over, and by then the old choice no longer counts.
    popup = Wait(Show(1, CharaDisplayMode::Simple));
    EXPECT_EQ(mode(), CharaDisplayMode::Detail);
    close(popup);
    close(Wait(Show(1, CharaDisplayMode::Detail)));
    Wait(Show(1, CharaDisplayMode::Simple));
    EXPECT_EQ(mode(), CharaDisplayMode::Simple);
}

TEST_F(CharaDetailTest, AnIntroductionHasNoControls) {
    CharaDisplayParam param(10005);  // rarity 4: grade D to A, 60 levels
    param.ConvertToMaxParam();
    EXPECT_EQ(param.Level, 60);
    // From D by way of C and B to A takes three steps.
    EXPECT_EQ(param.GradeUpCount, 3);
    EXPECT_EQ(param.SkillLevel, 9);
    int closed = 0;
    PopupCharaDetail* popup = PopupCharaDetail::OpenCharaIntroduction(param, [&] { ++closed; });
    popup->ShowLevelMaxText(true);
    Wait(popup);
    Look("CharaIntroduction");
    for (const char* control : {"_btnToLevelUp", "_btnToAscension", "_btnLock", "_btnFavor"})
        EXPECT_FALSE(engine::Scenes::Find(control)) << control;
    ASSERT_TRUE(driver.Tap("_btnClose"));
    driver.Run(1);
    // The callback has to come exactly once, which a flag could not show.
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(Figure());
}

// The player opens the popup from a dialog, such as the one with his rewards.
TEST_F(CharaDetailTest, CoversOpenDialogsUntilItCloses) {
    dialogs()->CreateOkYesNoDialog(MessageStyle::Ok, "", "CharacterScreen_text_19", {}, {}, {});
    driver.Run(0.5);
    Wait(PopupCharaDetail::OpenCharaIntroduction(CharaDisplayParam(10001)));
    driver.KeepPicture("CharaOverDialog");
    // The dialog's button lies under the popup and must not be reached.
    EXPECT_FALSE(driver.Tap("_okButton"));
    ASSERT_TRUE(driver.Tap("_btnClose"));
    ASSERT_TRUE(driver.RunUntil([] { return !engine::Scenes::Find<PopupCharaDetail>(); }));
    driver.Run(0.1);
    // The dialog is still open and holds the input, so closing the popup may give back only what
    // the popup itself has taken. Input returns when the dialog closes.
    EXPECT_FALSE(InputManager::Instance()->Enabled());
    EXPECT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

TEST_F(CharaDetailTest, ClosingDuringAnAnimationReleasesTheInputLock) {
    Own({{10001}});
    PopupCharaDetail* popup = Wait(Show(1));
    ASSERT_TRUE(driver.Tap("_btnScale"));
    // Stops in the middle of the change to full view, while the blocker is up. If closing left it
    // behind, it would go on catching touches after the popup is gone.
    driver.Run(0.2);
    EXPECT_TRUE(engine::Scenes::Find("_uiTouchBlocker"));
    popup->Close(true);
    driver.Run(1);
    EXPECT_FALSE(engine::Scenes::Find("_uiTouchBlocker"));
}

TEST_F(CharaDetailTest, AFigureIsDestroyedWithItsPopupOrRequest) {
    Own({{10001}});
    // Closes without waiting for the popup to open. The two seconds give a figure that is still
    // loading time to arrive, and it must not stay in the scene.
    Show(1)->Close(true);
    driver.Run(2);
    EXPECT_FALSE(Figure());

    auto request = CharaView::Create(10001, 0, false);
    ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
    request = nullptr;  // destroyed before Take
    driver.Step();
    EXPECT_FALSE(Figure());
}

TEST_F(CharaDetailTest, OpensWithoutAFigureWhenNoneCanBeLoaded) {
    // Neither the character's own figure nor the substitute for missing figures can be loaded.
    const auto file = driver.DataFolder() / "bundle";
    // Both layouts are replaced by a bare object that has no CharaView. The stream is a temporary,
    // so the file is complete and closed before the next statement opens it.
    std::ofstream(file) << engine::Bundle::Write(
        {{engine::AssetBundle::StemOf("Asset/Chara/Chara_10001/BustUp/Chara") + ".xml", "<Object/>"},
         {engine::AssetBundle::StemOf("Asset/Chara/Chara_12001/BustUp/Chara") + ".xml", "<Object/>"}});
    const auto bundle = engine::AssetBundle::Open(file, "damaged");
    Own({{10001}});
    Wait(Show(1));
    EXPECT_FALSE(Figure());
    EXPECT_TRUE(driver.Shows("Asha"));
    // Into full view, back again and out: each button must work with no figure to move.
    for (const char* button : {"_btnScale", "_btnScale", "_btnClose"}) {
        ASSERT_TRUE(driver.Tap(button));
        driver.Run(1);
    }
    EXPECT_FALSE(engine::Scenes::Find<PopupCharaDetail>());
}

// In full view one finger moves the figure up to 300 pixels, and two scale it from a half to one and a half.
TEST_F(CharaDetailTest, FingersMoveAndScaleTheFigureWithinLimits) {
    Own({{10001}});
    Wait(Show(1));
    engine::Place& place = Figure()->CharaTrans().place;
    // Copies, because place refers to the live figure and changes with every gesture.
    const engine::Vec2 home = place.LocalPosition(), size = place.Scale();
    driver.Drag({320, 560}, {420, 560});
    EXPECT_EQ(place.LocalPosition(), home);  // not while the texts are shown

    ASSERT_TRUE(driver.Tap("_btnScale"));
    driver.Run(1);
    driver.KeepPicture("CharaDetail-full");
    driver.Drag({320, 560}, {420, 560});
    EXPECT_NEAR(place.LocalPosition().x, home.x + 100, 1);
    // Another 500 pixels would make 600 in all, so the figure has to stop at the limit of 300.
    driver.Drag({100, 560}, {600, 560}, 1);
    EXPECT_LE(place.LocalPosition().x, home.x + 300);
    EXPECT_GT(place.LocalPosition().x, home.x + 250);

    // Both fingers are reported before each step, so they move in the same frame. They are lifted
    // where they were last, so that letting go adds no movement.
    const auto pinch = [&](float from, float to) {
        using engine::TouchPhase;
        for (const auto& [phase, distance] :
             {std::pair{TouchPhase::Began, from}, {TouchPhase::Moved, to}, {TouchPhase::Ended, to}}) {
            engine::Input::Report(0, phase, {320, 560 - distance / 2});
            engine::Input::Report(1, phase, {320, 560 + distance / 2});
            driver.Step();
        }
        driver.Step();
    };
    pinch(100, 400);
    // Spreading the fingers by 300 pixels adds 0.2, so the scale follows the difference of the
    // distances and not their ratio of 4. At that rate the next pinch, 900 pixels wider, would add
    // 0.6 and reach 1.8, but it ends at the limit of 1.5.
    EXPECT_FLOAT_EQ(place.Scale().x, size.x * 1.2f);
    pinch(100, 1000);
    EXPECT_FLOAT_EQ(place.Scale().x, size.x * 1.5f);

    ASSERT_TRUE(driver.Tap("_btnScale"));
    driver.Run(1);
    // Leaving full view has to undo both gestures exactly, or the figure would stand wrong beside
    // the texts.
    EXPECT_EQ(place.LocalPosition(), home);
    EXPECT_EQ(place.Scale(), size);
}

}  // namespace
