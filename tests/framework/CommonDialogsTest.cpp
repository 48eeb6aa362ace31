/*
 * Opens the game's dialogs in a started game and leaves them by the back key, by their buttons or
 * by closing them all. The driver plays the player: it lets time pass, taps and presses keys, and
 * the tests then ask the dialog manager, the callbacks and the game's hooks what happened. Time
 * must pass between opening, pressing and checking, because dialogs open and close over several
 * frames.
 */
#include "framework/dialog/CommonDialogs.h"

#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "framework/dialog/MessageBox.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/StringExtension.h"
#include "tests/framework/GlobalScene.h"

#include <set>

using namespace game;

namespace {

class CommonDialogsTest : public GlobalScene {
protected:
    void SetUp() override { StartGame(); }
};

// Every dialog can be left by the back key, except the one that waits for the game itself, and those whose
// buttons are the ways on: after a battle or a draw, at a new level, in the tutorial, where tickets are
// spent, and where agreements are accepted. What tells of players and guilds asks the server first, which
// isn't there.
TEST_F(CommonDialogsTest, TheBackKeyLeadsOutOfAllThatMayBeLeft) {
    const std::set stay{
        DialogType::Loading,           DialogType::PuzzleLose,       DialogType::PuzzleClear,
        DialogType::QuestSkip,         DialogType::Tutorial,         DialogType::TutorialCircle,
        DialogType::PlayerLevelup,     DialogType::AppAgreement,     DialogType::AppAgreementSimple,
        DialogType::LoginBonus,        DialogType::PvpResult,        DialogType::PvpRank,
        DialogType::EventPopup,        DialogType::SocialPlayerInfo, DialogType::SocialGuildInfo,
        DialogType::SocialGuildSearch, DialogType::GachaPopup};
    // Runs up to Count, so a newly added type is tested too and must either close by the back key
    // or join the set above.
    for (int type = 0; type < static_cast<int>(DialogType::Count); ++type) {
        driver.ForgetLog();
        DialogBehaviour* dialog = dialogs()->CreateDialog(static_cast<DialogType>(type));
        ASSERT_TRUE(dialog) << type;
        driver.Run(0.4);
        driver.PressBack();
        driver.Run(0.6);
        EXPECT_EQ(dialogs()->IsOpenDialog(), stay.contains(static_cast<DialogType>(type))) << type;
        // Those that stay open would otherwise still be there when the next type is checked.
        dialogs()->CloseAllDialog();
        driver.Step();
        // A dialog may open and close as expected and still fail here, if the log names something
        // under layouts/ meanwhile.
        for (const std::string& line : driver.Log())
            EXPECT_EQ(line.find("layouts/"), std::string::npos) << type << ": " << line;
    }
}

TEST_F(CommonDialogsTest, CloseButtonsOfAllNamesCloseTheirDialogOnce) {
    struct Case {
        DialogType type;
        const char* button;
        engine::SoundId sound;
    };
    // The first element names Case because the list's type is deduced from it. The others are bare
    // braces, from which nothing can be deduced, and are converted to it.
    for (const auto& [type, button, sound] : {
             Case{DialogType::Simple, "_okButton", UiSound::Play_ui_select_a},
             {DialogType::TitanMoreLog, "_okButton", UiSound::Play_ui_select_a},
             {DialogType::CirclingDungeonInfo, "okButton", UiSound::Play_ui_select_a},
             {DialogType::CirclingDungeonRewardList, "okButton", UiSound::Play_ui_select_a},
             {DialogType::GiftBoxRecieve, "_closeButton", UiSound::Play_ui_cancel},
             {DialogType::LoginBonusGetReward, "_btnOk", UiSound::Play_ui_cancel},
             {DialogType::LoginBonusGetRewardOne, "_btnOk", UiSound::Play_ui_cancel},
             {DialogType::DailyMissionRewardPop, "_okButton", UiSound::None},
             {DialogType::ShopVipDesc, "_btnClose", UiSound::None},
             {DialogType::ChargeFreeGem, "CloseBtn", UiSound::Play_ui_cancel},
         }) {
        // Starts as None anew for each dialog, so the rows that expect None fail if another sound
        // is played.
        engine::SoundId heard = UiSound::None;
        GameHooks::Get().PostSe = [&](engine::SoundId played) { heard = played; };
        int closed = 0;
        ASSERT_TRUE(dialogs()->CreateDialog(type, {}, [&] { ++closed; }));
        driver.Run(0.4);
        EXPECT_TRUE(driver.Tap(button)) << button;
        // The dialog is already on its way out, so this key must not run the close callback a
        // second time.
        driver.PressBack();  // while it is closing
        driver.Run(0.6);
        EXPECT_EQ(closed, 1) << button;
        EXPECT_EQ(heard, sound) << button;
    }
    // The hook above refers to a variable of the loop, which is gone by now, so a harmless one
    // takes its place.
    GameHooks::Get().PostSe = [](engine::SoundId) {};
}

TEST_F(CommonDialogsTest, ABlockedAccountIsOfferedAnotherOneFromTheFirstTimeOn) {
    // Nothing in this test has shown the overlay before, so the text has to appear after the very
    // first Set.
    dialogs()->OverlayAccountBlock->Get<OverlayAccountBlock>()->Set(MessageStyle::Ok, {}, "AccountLockout",
                                                                    "Option_text_63", {}, {}, {}, {}, {});
    driver.Step();
    EXPECT_TRUE(driver.Shows(Localize("Option_text_63")));
}

// Else quick fingers buy twice while the server takes its time.
TEST_F(CommonDialogsTest, NothingBelowTheWaitingSignCanBePressed) {
    int presses = 0;
    dialogs()->CreateOkYesNoDialog(MessageStyle::Ok, {}, {}, [&] { ++presses; }, {}, {});
    driver.Run(1);
    // Even with its background hidden, the waiting dialog has to keep taps from what lies below.
    const auto* loading = dialogs()->OpenDialog<DialogLoading>(
        DialogType::Loading, [](DialogLoading& dialog) { dialog.SetIsVisibleBg(false); });
    driver.Run(1);
    EXPECT_FALSE(driver.Tap("_okButton"));
    // Closes this one by its id, so the dialog below stays open for the next tap.
    dialogs()->CloseDialog(loading->Id);
    driver.Run(1);
    EXPECT_TRUE(driver.Tap("_okButton"));
    driver.Run(1);
    // The tap made during the wait is lost, not kept for later: 0 presses then, 1 after the second
    // tap.
    EXPECT_EQ(presses, 1);
}

TEST_F(CommonDialogsTest, ATapOnABalloonStillPressesTheButtonInTheFooter) {
    // Footer lies inside BarLower and Other outside of it, which is the difference this test is
    // about.
    AddScene("Quest",
             "<Object name='BarLower' size='640 200'><Use layout='common/Button' name='Footer' pos='0 "
             "0'/></Object>"
             "<Use layout='common/Button' name='Other' pos='0 300'/>");
    transition()->ChangeScene("Quest");
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    std::string pressed;
    // The name is captured by value, because the handlers run long after the loop variable has
    // gone.
    for (const char* name : {"Footer", "Other"})
        engine::Scenes::Find(name)->Get<engine::Button>()->onClick.Add([&pressed, name] { pressed += name; });
    for (const char* name : {"Other", "Footer"}) {
        // Found before the balloon opens. The tap then goes to this point, whatever lies above it.
        const engine::Vec2 place = driver.MiddleOf(name);
        dialogs()->CreateDialog(DialogType::HeaderPop, [](DialogBehaviour& dialog) {
            static_cast<DialogHeaderPopup&>(dialog).Set({20, -20}, "Rice grows on the fields", true, false);
        });
        driver.Run(0.4);
        driver.Tap(place);
        driver.Run(0.4);
        EXPECT_FALSE(dialogs()->IsOpenDialog());
    }
    // Both taps closed the balloon, but the one on Other went no further. Had it done so, this
    // would read "OtherFooter".
    EXPECT_EQ(pressed, "Footer");
}

TEST_F(CommonDialogsTest, MusicWithoutFocusEndsWithTheWebPage) {
    bool plays = false;
    GameHooks::Get().PlayWithoutFocus = [&](bool on) { plays = on; };
    dialogs()->CreateDialog(DialogType::Webview);
    driver.Run(0.4);
    EXPECT_TRUE(plays);
    // The permission must also end when all dialogs are closed from outside, not just when the
    // player leaves the page.
    dialogs()->CloseAllDialog();
    driver.Step();
    EXPECT_FALSE(plays);
}

TEST_F(CommonDialogsTest, ErrorsOfShortageOfferTheShopAndConnectionErrorsShowNothing) {
    int called = 0;
    const auto call = [&] { ++called; };
    WebApiResponseErrorHandler::HandleSimpleError(Msg::ClientIsDisconnected, call);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    WebApiResponseErrorHandler::HandleSimpleError(Msg::ItemIsNotEnough, call);
    EXPECT_EQ(called, 1);
    WebApiResponseErrorHandler::HandleSimpleErrorOverlay(Msg::ItemIsNotEnough, call);
    // The two calls before ran the callback once between them. This one, in the overlay, has not
    // run it by the time it returns.
    EXPECT_EQ(called, 1);
    driver.Run(0.4);
    dialogs()->CloseAllDialog();

    // The yes button leads to this scene, so it has to exist before the tap.
    AddScene("Shop");
    WebApiResponseErrorHandler::HandleSimpleError(Msg::GemIsNotEnough, call);
    driver.Run(0.4);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Run(0.5);
    EXPECT_EQ(called, 2);
    EXPECT_TRUE(engine::Scenes::IsLoaded("Shop"));
}

}  // namespace
