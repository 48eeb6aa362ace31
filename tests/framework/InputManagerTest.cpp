/*
 * Checks how touches, the back key and the on/off switches of the InputManager become events. The
 * fixture builds the manager from a small layout, and two listeners append what they hear to one
 * string, which Step() empties, lets one driver step fill and returns. So a test reports input
 * first and then compares the text of the next step. A touch reads as finger:state distance+delta.
 */
#include "framework/shared/InputManager.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/system/Input.h"
#include "framework/FrameworkClasses.h"
#include "framework/util/GameEvent.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Input;
using engine::TouchPhase;

namespace {

class InputManagerTest : public testing::Test {
protected:
    InputManagerTest() {
        AddFrameworkClasses();
        driver.AddResource("layouts/Input.xml", R"(
            <Object component="InputManager"><Object name="_uiTouchBlocker" active="false"/></Object>)");
        engine::Object* object = engine::Instantiate("Input");
        input = object->Get<InputManager>();
        blocker = object->FindChild("_uiTouchBlocker");
        input->TouchEvent.Add([this](const InputManager::TouchInfo& info) {
            told +=
                engine::Format("{0}:{1} {2}+{3} ", info.FingerId, info.State, info.MoveDist, info.MoveDelta);
        });
        GameEvent::OnEvent(*input, [this](GameEventType type, int64_t, auto&) {
            if (type == GameEventType::AndroidBackKey) told += "back ";
        });
    }
    std::string Step() {
        told.clear();
        driver.Step();
        return told;
    }

    Driver driver;
    InputManager* input;
    engine::Object* blocker;
    std::string told;
};

TEST_F(InputManagerTest, ReportsEachFingerFromItsFirstUpdateToItsLast) {
    Input::Report(3, TouchPhase::Began, {10, 10});
    EXPECT_EQ(Step(), "3:0 0+0 ");
    Input::Report(3, TouchPhase::Moved, {13, 14});
    EXPECT_EQ(Step(), "3:1 5+5 ");
    // MoveDist is the straight line from where the finger went down, here (3, 4) and so 5, while
    // MoveDelta covers the last step only and drops to 0.
    EXPECT_EQ(Step(), "3:1 5+0 ") << "a resting finger counts as moving";
    Input::Report(5, TouchPhase::Began, {1, 1});
    Input::Report(3, TouchPhase::Canceled, {10, 10});
    // Back at its starting point (10, 10) the finger has distance 0, though it just moved by 5.
    // Finger 5 went down in the same step and stays unreported.
    EXPECT_EQ(Step(), "3:3 0+5 ") << "only the first finger counts";
    // Finger 5 missed its Began report, so it appears in state 1. Its delta is the length of (1,
    // 1).
    EXPECT_EQ(Step(), "5:1 0+1.4142135 ") << "the other one is first now";
    InputManager::SetEnableMultiTouch(true);
    Input::Report(6, TouchPhase::Began, {1, 1});
    EXPECT_EQ(Step(), "5:1 0+0 6:0 0+0 ");
}

TEST_F(InputManagerTest, TheBackKeyWaitsForAllFingersAndForTheInputToBeOn) {
    Input::ReportBack(true);
    EXPECT_EQ(Step(), "back ");
    // A held key is told once, but IsBackKey() stays true as long as it is down.
    EXPECT_EQ(Step(), "");
    EXPECT_TRUE(input->IsBackKey());

    // The release needs a step of its own, or the next press would not count as a new one.
    Input::ReportBack(false);
    Step();
    Input::Report(0, TouchPhase::Began, {1, 1});
    Input::ReportBack(true);
    EXPECT_EQ(Step(), "0:0 0+0 ");
    EXPECT_FALSE(input->IsBackKey());
    Input::Report(0, TouchPhase::Ended, {1, 1});
    Input::ReportBack(false);
    Step();

    input->EnableNativeInput(false);
    Input::ReportBack(true);
    EXPECT_EQ(Step(), "");
}

// While only the first finger counts, the end of the second one isn't reported.
TEST_F(InputManagerTest, AFingerThatWentUnseenDoesNotBlockTheBackKey) {
    // Finger 2 is seen with multi touch on and ends with it off. If the manager still took it for
    // a finger that is down, the back key at the end would stay silent.
    InputManager::SetEnableMultiTouch(true);
    Input::Report(1, TouchPhase::Began, {1, 1});
    Input::Report(2, TouchPhase::Began, {1, 1});
    Step();
    InputManager::SetEnableMultiTouch(false);
    Input::Report(2, TouchPhase::Ended, {1, 1});
    Step();
    Input::Report(1, TouchPhase::Ended, {1, 1});
    Step();
    Input::ReportBack(true);
    EXPECT_EQ(Step(), "back ");
}

// Switching off is counted: after two calls with false the first true changes nothing, and the
// second one removes the blocker.
TEST_F(InputManagerTest, IsOnAgainAfterAsManyCallsAsSwitchedItOff) {
    input->EnableInput(false);
    input->EnableInput(false);
    input->EnableInput(true);
    EXPECT_FALSE(input->Enabled());
    EXPECT_TRUE(blocker->IsActiveSelf());
    input->EnableInput(true);
    EXPECT_TRUE(input->Enabled());
    EXPECT_FALSE(blocker->IsActiveSelf());

    input->ForceEnableUiInput(false);
    // After a forced switch-off a single ordinary call is enough to take the blocker away.
    input->EnableUiInput(true);
    EXPECT_FALSE(blocker->IsActiveSelf());
}

// A scene change resets the input while requests and dialogs of the old scene still hold it.
TEST_F(InputManagerTest, ReleasingALockFromBeforeAResetChangesNothing) {
    InputLock old(InputLock::What::Both);
    EXPECT_FALSE(input->Enabled());
    input->ResetInput();
    EXPECT_TRUE(input->Enabled());
    EXPECT_FALSE(blocker->IsActiveSelf());
    {
        const InputLock fresh(InputLock::What::Both);
        // This lock was taken before the reset, so its release must not use up the count that the
        // fresh lock holds.
        old.Release();
        EXPECT_FALSE(input->Enabled());
        EXPECT_TRUE(blocker->IsActiveSelf());
    }
    EXPECT_TRUE(input->Enabled());
    // Had a stale release pushed the count below zero, one call would not be enough to switch the
    // input off here.
    input->EnableInput(false);
    EXPECT_FALSE(input->Enabled()) << "the count has drifted";
    EXPECT_TRUE(blocker->IsActiveSelf());
}

TEST_F(InputManagerTest, AListenerMaySwitchTheInputOff) {
    input->TouchEvent.Add([this](const InputManager::TouchInfo& info) {
        // Switching off in the middle of the reports lets this listener finish, but finger 2 is
        // not reported any more, not even in the same step.
        if (info.FingerId == 1) input->EnableNativeInput(false);
        told += engine::Format("after {0} ", info.FingerId);
    });
    InputManager::SetEnableMultiTouch(true);
    Input::Report(1, TouchPhase::Began, {1, 1});
    Input::Report(2, TouchPhase::Began, {1, 1});
    EXPECT_EQ(Step(), "1:0 0+0 after 1 ");
    EXPECT_EQ(Step(), "");
}

}  // namespace
