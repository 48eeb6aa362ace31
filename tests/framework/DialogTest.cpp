/*
 * Drives dialogs through taps, the back key and passing time, and checks who gets the input and
 * when actions run. The fixture puts a button on the screen below and writes down each answer in
 * order, so a test can tell an action that is missing from one that is early or repeated. Fading
 * takes time, so most tests run the driver for a moment between opening, answering and checking.
 * Session questions, stopped routines and the cutting of long texts are tried as well.
 */
#include "tests/framework/GlobalScene.h"

#include "data/protocol/SessionScreens.h"
#include "framework/dialog/LongText.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OverlayDialogs.h"

using namespace game;

namespace {

class DialogTest : public GlobalScene {
protected:
    void SetUp() override {
        // A tap on this button succeeds only while nothing lies over the screen, which shows
        // whether a dialog still blocks it.
        AddScene("Boot", "<Image name='Below' component='Button' size='200 200'/>");
        StartGame();
    }

    DialogBehaviour* Ask(std::string name, MessageStyle style = MessageStyle::YesNo) {
        // Both functions copy the name, as they run long after Ask has returned. Dialog B answered
        // with ok adds "B:ok " to told.
        const auto tell = [=, this](const char* what) { return [=, this] { told += name + what + " "; }; };
        return dialogs()->CreateOkYesNoDialog(style, name, "Sure?", tell(":ok"), tell(":yes"), tell(":no"));
    }
    std::string told;
};

TEST_F(DialogTest, TheNewestGetsTheBackKeyAndTheScreenBelowGetsNothing) {
    Ask("A");
    Ask("B", MessageStyle::Ok);
    driver.PressBack();  // still fading in
    driver.Run(0.4);
    EXPECT_EQ(told, "");
    EXPECT_FALSE(InputManager::Instance()->Enabled());
    EXPECT_FALSE(driver.Tap("Below")) << "it lies behind the blocker";
    // The back key answers a dialog with one button by ok and a question by no. It reaches one
    // dialog at a time, the newest first.
    driver.PressBack();
    driver.Run(0.4);
    EXPECT_EQ(told, "B:ok ");
    driver.PressBack();
    driver.Run(0.4);
    EXPECT_EQ(told, "B:ok A:no ");
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

// Offers lie on a layer of their own. Questions and the loading sign that come later must still lie above
// them.
TEST_F(DialogTest, TheNewestLiesAboveAllOthers) {
    dialogs()->CreateOverlayDialog(DialogType::Simple);
    driver.Run(0.4);
    Ask("A");
    driver.Run(0.4);
    dialogs()->CreateDialog(DialogType::Loading);
    EXPECT_FALSE(driver.Tap("_yesButton")) << "the game is waiting";
    // The loading sign has no button to close it by, so it is looked up by its type and closed by
    // its id.
    dialogs()->CloseDialog(dialogs()->GetDialog(DialogType::Loading)->Id);
    driver.Run(0.1);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Run(0.4);
    EXPECT_EQ(told, "A:yes ");
}

TEST_F(DialogTest, ADialogThatCannotBeFilledLeavesNothingBehind) {
    EXPECT_FALSE(dialogs()->CreateDialog(DialogType::OkYesNo,
                                         [](DialogBehaviour&) { throw std::runtime_error("no such item"); }));
    // The dialog was already made when its fill function threw, so it has to be taken down again
    // and the input given back.
    driver.Run(0.4);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(InputManager::Instance()->Enabled());
    EXPECT_TRUE(driver.Tap("Below"));
    EXPECT_TRUE(driver.HasLogged("no such item"));

    // A dialog of another class than expected opens, but the function that would fill it isn't called.
    EXPECT_FALSE(dialogs()->OpenDialog<DialogYesNoOk>(DialogType::VipPopup, [](auto&) { FAIL(); }));
    // The null above means that the class didn't match, not that nothing opened: the dialog is
    // there and can be found by its type.
    EXPECT_TRUE(dialogs()->GetDialog(DialogType::VipPopup));
}

TEST_F(DialogTest, ADialogClosesEvenIfItsActionThrows) {
    const auto fail = [] { throw std::runtime_error("no such item"); };
    const DialogBehaviour* dialog = dialogs()->CreateDialog(DialogType::Simple, {}, fail);
    driver.Run(0.4);
    dialogs()->CloseDialog(dialog->Id);
    driver.Run(0.4);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(InputManager::Instance()->Enabled());

    // Now the throwing action belongs to the first of two dialogs, and it must not keep the other
    // one open. CloseAllDialog works at once, so no time passes before the checks.
    dialogs()->CreateDialog(DialogType::Simple, {}, fail);
    Ask("A");
    dialogs()->CloseAllDialog();
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

TEST_F(DialogTest, AButtonRunsItsActionOnceWhenTheDialogHasGone) {
    DialogBehaviour* dialog = Ask("A");
    driver.Run(0.4);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Run(0.1);
    // The tap has already started the fade. This second close must neither run the action early
    // nor lose or double it.
    dialogs()->CloseDialog(dialog->Id);  // closing already
    EXPECT_EQ(told, "");
    driver.Run(0.4);
    EXPECT_EQ(told, "A:yes ");
}

TEST_F(DialogTest, ACloseActionThatClosesAllDialogsRunsOnce) {
    int closed = 0;
    DialogBehaviour* dialog = dialogs()->CreateDialog(DialogType::Simple, {}, [&] {
        // The action asks for all dialogs to be closed while its own is still closing. If that one
        // counted as open, the action would start itself again.
        ++closed;
        dialogs()->CloseAllDialog();
    });
    driver.Run(0.4);
    dialogs()->CloseDialog(dialog->Id);
    driver.Run(0.4);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

// A request waits for its answer with the input off, and would wait for ever.
TEST_F(DialogTest, AQuestionOfTheSessionComesBackWhenAnotherTakesItsPlace) {
    SessionScreens::Get().AskRetry(
        "No answer", [&] { told += "again "; }, [&] { told += "quit "; });
    // Takes over the panel that shows the question. The question comes back once this message has
    // been answered.
    OverlayDialogConfirm::Open(MessageStyle::Ok, "Thank you for buying", {}, {}, {});
    driver.Step(2);
    EXPECT_FALSE(driver.Shows("No answer"));
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Step(2);
    EXPECT_TRUE(driver.Shows("No answer"));
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Step(2);
    EXPECT_EQ(told, "again ");
    EXPECT_FALSE(driver.Shows("No answer"));

    // A question withdrawn by CloseConfirm must not come back by the same way.
    SessionScreens::Get().AskRetry("No answer", {}, {});
    SessionScreens::Get().CloseConfirm();
    driver.Step(2);
    EXPECT_FALSE(driver.Shows("No answer"));
}

TEST_F(DialogTest, AnAnswerForAStoppedRoutineDoesNothing) {
    engine::RoutineRef asking = engine::Routines::Start(
        OverlayDialogConfirm::Ask(MessageStyle::Ok, "Again?", [&] { told += "ok "; }, {}, {}));
    driver.Step();
    asking.Stop();
    // The panel outlives the routine that opened it. A tap still closes it, but the action is
    // dropped, as nobody waits for the answer.
    ASSERT_TRUE(driver.Tap("_okButton"));
    EXPECT_EQ(told, "");
    EXPECT_FALSE(driver.Shows("Again?"));
}

TEST_F(DialogTest, ADialogClosedWhileItFadesInTakesNoMoreTaps) {
    DialogBehaviour* dialog = Ask("A");
    driver.Run(0.2);
    // After 0.2 seconds it is still fading in. Closing it from code isn't an answer either, so
    // none of the three actions runs.
    dialogs()->CloseDialog(dialog->Id);
    driver.Run(0.1);
    EXPECT_FALSE(driver.Tap("_yesButton"));
    driver.Run(0.5);
    EXPECT_EQ(told, "");
    EXPECT_FALSE(dialogs()->IsOpenDialog());
}

TEST_F(DialogTest, ADialogWithABrokenLayoutLeavesNothingBehind) {
    // Replaces the dialog's layout with text that isn't complete XML. The input must be on again
    // right away, without a frame in between.
    driver.AddResource("layouts/dialog/Simple.xml", "<Object><Broken");
    EXPECT_FALSE(dialogs()->CreateDialog(DialogType::Simple));
    EXPECT_TRUE(InputManager::Instance()->Enabled());
    EXPECT_TRUE(driver.Tap("Below"));
}

TEST(LongText, IsCutAtTheEndOfALineOrWord) {
    // Gives the pieces' sizes in bytes. For plain letters these equal UTF-16 units, in which the
    // limit is counted.
    const auto sizes = [](const std::string& text) {
        std::vector<size_t> sizes;
        for (const std::string& piece : LongText::Cut(text)) sizes.push_back(piece.size());
        return sizes;
    };
    const auto with = [](size_t at, char c) {
        std::string text(12000, 'x');
        text[at] = c;
        return text;
    };
    using Sizes = std::vector<size_t>;
    EXPECT_EQ(sizes(std::string(5000, 'x')), (Sizes{5000}));
    EXPECT_EQ(sizes(std::string(12000, 'x')), (Sizes{5000, 5000, 2000}));
    // The search for a good place begins at 5000. A line end at 6000 is taken and stays with the
    // piece before it, hence 6001. One at 7500 is too far, though a space there still serves.
    // Without either, the cut falls at exactly 5000.
    EXPECT_EQ(sizes(with(6000, '\n')), (Sizes{6001, 5000, 999}));
    EXPECT_EQ(sizes(with(7500, '\n')), (Sizes{5000, 5000, 2000}));
    EXPECT_EQ(sizes(with(7500, ' ')), (Sizes{7501, 4499}));
    // 😀 takes two units of UTF-16, and here the cut would fall between them.
    EXPECT_EQ(sizes(std::string(4999, 'x') + "😀" + std::string(100, 'x')), (Sizes{4999, 104}));
}

}  // namespace
