/*
 * Gathers what happens between two frames and turns it into a state that stays the same while a
 * frame runs. Touches, back presses and typing wait in queues, and wheel turns add up, until
 * Sample carries them over to what the reading methods return. A touch report that would hide an
 * earlier one of the same finger stays queued for a later Sample. Nothing here takes a lock, so
 * reports and reads belong on one thread.
 */
#include "engine/system/Input.h"

#include <algorithm>
#include <utility>

namespace engine {
namespace {

// Clear replaces this as a whole, which also turns multi-touch on again and forgets the text area
// and the reports that wait.
struct State {
    std::vector<Touch> touches;
    std::vector<Touch> reports;
    std::vector<bool> backReports;
    bool multiTouch = true;
    bool backHeld = false, backWentDown = false;
    float wheel = 0, wheelReport = 0;
    Vec2 wheelPosition;
    std::vector<Typing> typed, typingReports;
    std::optional<Rect> textArea;
};
State state;

bool IsEnd(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }

// Applies a report. False when the finger has already done something else in this frame: the report then
// waits for the next one.
bool Apply(const Touch& report, std::vector<int>& seen) {
    const auto touch = std::find_if(state.touches.begin(), state.touches.end(),
                                    [&](const Touch& t) { return t.finger == report.finger; });
    const bool isNew = touch == state.touches.end();
    if (isNew && report.phase != TouchPhase::Began) return true;  // drops it: this touch never began
    const bool wasSeen = std::find(seen.begin(), seen.end(), report.finger) != seen.end();
    // Moves within one frame merge into the last one. If Began, Moved, Moved and Ended arrive
    // together, the first frame shows Began, the second the last position as Moved, and the third
    // Ended.
    const bool onlyMoves = !isNew && touch->phase == TouchPhase::Moved && report.phase == TouchPhase::Moved;
    if (wasSeen && !onlyMoves) return false;
    seen.push_back(report.finger);
    if (isNew) {
        state.touches.push_back(report);
    } else {
        *touch = report;
    }
    return true;
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return state.touches; }
bool Input::IsMultiTouch() { return state.multiTouch; }
void Input::SetMultiTouch(bool enabled) { state.multiTouch = enabled; }
bool Input::IsBackHeld() { return state.backHeld; }
bool Input::BackWentDown() { return state.backWentDown; }
// Leaves the queued reports alone, so a press that still waits there counts as a new one.
void Input::TakeBack() { state.backHeld = state.backWentDown = false; }

void Input::Report(int finger, TouchPhase phase, Vec2 position) {
    state.reports.push_back({finger, phase, position});
}
void Input::ReportBack(bool down) { state.backReports.push_back(down); }

float Input::Wheel() { return state.wheel; }
Vec2 Input::WheelPosition() { return state.wheelPosition; }
void Input::ReportWheel(float steps, Vec2 position) {
    state.wheelReport += steps;
    // Takes effect at once, while the steps wait for Sample.
    state.wheelPosition = position;
}

void Input::Pinch(Vec2 center, float steps) {
    // The distance between the fingers is 100 pixels at its smallest, so they can't cross. With 2
    // steps it grows from 100 to 140, with -2 it shrinks from 140 to 100.
    const float before = steps > 0 ? 100 : 100 - steps * 20, after = before + steps * 20;
    for (int side : {-1, 1}) {
        const int finger = side < 0 ? 1000 : 1001;
        // Apply lets one of these three phases through per frame, so a pinch takes at least three
        // frames.
        Report(finger, TouchPhase::Began, center + Vec2{side * before / 2, 0});
        Report(finger, TouchPhase::Moved, center + Vec2{side * after / 2, 0});
        Report(finger, TouchPhase::Ended, center + Vec2{side * after / 2, 0});
    }
}

const std::vector<Typing>& Input::Typed() { return state.typed; }
void Input::ReportTyping(Typing typing) { state.typingReports.push_back(std::move(typing)); }
const std::optional<Rect>& Input::TextArea() { return state.textArea; }
void Input::SetTextArea(std::optional<Rect> area) { state.textArea = area; }

void Input::Sample() {
    // Ended touches go first: they were visible for one frame, and a finger with the same number
    // can now begin again as a new touch at the end of the list.
    std::erase_if(state.touches, [](const Touch& touch) { return IsEnd(touch.phase); });
    // A finger without a report in this frame rests; Apply overwrites this for the others.
    for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary;
    std::vector<int> seen;
    std::vector<Touch> later;  // a report that waits holds up the finger's further ones, too
    for (const Touch& report : state.reports) {
        const bool waits = std::any_of(later.begin(), later.end(),
                                       [&](const Touch& t) { return t.finger == report.finger; });
        if (waits || !Apply(report, seen)) later.push_back(report);
    }
    state.reports = std::move(later);

    state.wheel = std::exchange(state.wheelReport, 0);
    state.typed = std::exchange(state.typingReports, {});

    state.backWentDown = false;
    if (!state.backReports.empty()) {
        // Takes one report per frame, so that a press and a release between two frames are both
        // seen, in two frames.
        const bool down = state.backReports.front();
        state.backReports.erase(state.backReports.begin());
        state.backWentDown = down;
        state.backHeld = down;
    }
}

void Input::Clear() { state = {}; }

}  // namespace engine
