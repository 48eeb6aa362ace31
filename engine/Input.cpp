/*
 * Queues what the window or a test reports and turns it, once a frame, into the state that the
 * game reads. Report and ReportBack only append; Sample applies to each finger as much as one
 * frame can show and leaves the rest queued in order. Everything lives in one shared state, which
 * Clear resets, waiting reports included.
 */
#include "engine/Input.h"

#include <algorithm>

namespace engine {
namespace {

struct State {
    std::vector<Touch> touches;
    std::vector<Touch> reports;
    std::vector<bool> backReports;
    bool multiTouch = true;
    bool backHeld = false, backWentDown = false;
};
State state;

bool IsEnd(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }

// Takes up a report if it can be seen in this frame beside what the finger has done in it already.
bool Apply(const Touch& report, std::vector<int>& seen) {
    const auto touch = std::find_if(state.touches.begin(), state.touches.end(),
                                    [&](const Touch& t) { return t.finger == report.finger; });
    const bool isNew = touch == state.touches.end();
    // True means that the report is used up, so it is dropped here instead of waiting for a later
    // frame.
    if (isNew && report.phase != TouchPhase::Began) return true;  // of a finger that nobody knows
    const bool wasSeen = std::find(seen.begin(), seen.end(), report.finger) != seen.end();
    // Moves merge, and the last position counts. Any other pair would hide a phase: after Began, a
    // Moved in the same frame has to wait.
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
void Input::TakeBack() { state.backHeld = state.backWentDown = false; }

void Input::Report(int finger, TouchPhase phase, Vec2 position) {
    state.reports.push_back({finger, phase, position});
}
void Input::ReportBack(bool down) { state.backReports.push_back(down); }

void Input::Sample() {
    // An ended touch stays readable for one frame and goes before new reports are applied, so the
    // same finger can begin again.
    std::erase_if(state.touches, [](const Touch& touch) { return IsEnd(touch.phase); });
    for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary;
    std::vector<int> seen;
    std::vector<Touch> later;  // what waits holds up the finger's further reports, too
    for (const Touch& report : state.reports) {
        const bool waits = std::any_of(later.begin(), later.end(),
                                       [&](const Touch& t) { return t.finger == report.finger; });
        // Began, Moved and Ended that arrive together take three frames. If Ended didn't queue
        // behind the waiting Moved, their order could be lost.
        if (waits || !Apply(report, seen)) later.push_back(report);
    }
    state.reports = std::move(later);

    state.backWentDown = false;
    if (!state.backReports.empty()) {
        // One report a frame: a press and release between two frames is down in this one and up in
        // the next.
        const bool down = state.backReports.front();
        state.backReports.erase(state.backReports.begin());
        state.backWentDown = down;
        state.backHeld = down;
    }
}

void Input::Clear() { state = {}; }

}  // namespace engine
