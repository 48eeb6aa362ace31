/*
 * Feeds touch and back-key reports in ahead of a frame, then steps the driver and checks what a
 * reader sees in each frame.
 */
#include "engine/system/Input.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Writes a touch as its finger and a letter, so 7b is finger 7 in Began. The phase's numeric value
// picks the letter, so the string must keep the enum's order.
std::string Seen() {
    std::string seen;
    for (const Touch& touch : Input::Touches())
        seen += Format("{0}{1}", touch.finger, std::string(1, "bmsec"[static_cast<int>(touch.phase)]));
    return seen;
}

TEST(InputTest, ShowsEveryFingerOncePerFrameAndLosesNothing) {
    Driver driver;
    Input::Report(7, TouchPhase::Began, {1, 1});
    Input::Report(7, TouchPhase::Moved, {2, 2});
    Input::Report(7, TouchPhase::Moved, {3, 3});
    Input::Report(7, TouchPhase::Ended, {4, 4});
    Input::Report(7, TouchPhase::Began, {5, 5});  // a second quick tap
    Input::Report(2, TouchPhase::Began, {6, 6});
    Input::Report(9, TouchPhase::Moved, {7, 7});  // never came down
    std::string frames;
    // Finger 7's began, moved, ended and second began take a frame each, so the second tap shows
    // in the fourth, while finger 2, reported once, reads as stationary from the second on.
    for (int i = 0; i < 6; ++i) {
        driver.Step();
        frames += Seen() + " ";
        if (i == 1) EXPECT_EQ(Input::Touches()[0].position, (Vec2{3, 3})) << "moves within a frame are one";
    }
    EXPECT_EQ(frames, "7b2b 7m2s 7e2s 2s7b 2s7s 2s7s ");
}

TEST(InputTest, AllCanReadTheBackKeyUntilOneTakesIt) {
    Driver driver;
    Input::ReportBack(true);
    driver.Step();
    EXPECT_TRUE(Input::BackWentDown() && Input::IsBackHeld());
    driver.Step();
    EXPECT_TRUE(!Input::BackWentDown() && Input::IsBackHeld());
    Input::TakeBack();
    driver.Step();
    EXPECT_FALSE(Input::IsBackHeld());
    // Both reports come before one frame, yet the press isn't swallowed: it shows in the second of
    // the two frames.
    Input::ReportBack(false);
    Input::ReportBack(true);
    driver.Step(2);
    EXPECT_TRUE(Input::BackWentDown());
}

}  // namespace
