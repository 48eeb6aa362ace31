/*
 * Keeps the timers of components in one list and calls the actions of those that are due. Add
 * appends entries with rising ids, so the list stays sorted and Search can bisect it. Step gathers
 * the due ids first and searches for each one again around every call, because an action may add
 * or stop timers and so move the entries.
 */
#include "engine/objects/Timers.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/objects/Tree.h"

namespace engine {
namespace {

struct Entry {
    uint64_t id;
    Ref<Component> owner;
    double due;
    float period;  // 0: once
    std::shared_ptr<std::function<void()>> action;
};

std::vector<Entry> timers;
uint64_t lastId = 0;
std::vector<std::pair<double, uint64_t>> room;  // the timers that are due; kept to reuse its memory

std::vector<Entry>::iterator Search(uint64_t id) {
    const auto at = std::lower_bound(timers.begin(), timers.end(), id,
                                     [](const Entry& entry, uint64_t wanted) { return entry.id < wanted; });
    return at != timers.end() && at->id == id ? at : timers.end();
}

}  // namespace

void Timer::Stop() { Timers::Stop(id_); }
bool Timer::IsRunning() const { return Timers::IsRunning(id_); }

Timer Timers::Add(Component& owner, float seconds, float period, std::function<void()> action) {
    if (owner.IsForgotten()) return {};
    timers.push_back({++lastId, &owner, Clock::Time() + seconds, period,
                      std::make_shared<std::function<void()>>(std::move(action))});
    return Timer(lastId);
}

void Timers::Stop(uint64_t id) {
    if (const auto at = Search(id); at != timers.end()) timers.erase(at);
}

bool Timers::IsRunning(uint64_t id) {
    const auto at = Search(id);
    return at != timers.end() && at->owner;
}

void Timers::Step() {
    const double now = Clock::Time();
    // With the memory taken out of room, a nested Step would work on a list of its own.
    auto due = std::exchange(room, {});
    due.clear();
    for (const Entry& entry : timers) {
        // A timer without its owner is gathered even before it is due, so that the end of the loop
        // below can erase it.
        if (!entry.owner || entry.due <= now) due.emplace_back(entry.due, entry.id);
    }
    std::sort(due.begin(), due.end());
    for (const auto& [when, id] : due) {
        // A period shorter than the frame ticks several times in it.
        for (auto at = Search(id); at != timers.end() && at->due <= now; at = Search(id)) {
            const Ref<Component> owner = at->owner;
            const auto action = at->action;  // it may stop its own timer
            const bool again = owner && at->period > 0;
            if (again) {
                // Counted from the planned time, not from now, so ticks don't drift: due 1.0 with
                // period 0.5 at 2.1 runs three times and then waits for 2.5.
                at->due += at->period;
            } else {
                // Erased before the call, so IsRunning is already false inside the action.
                timers.erase(at);
            }
            if (owner) Tree::CallSafely(*owner, "a timer", [&](Component&) { (*action)(); });
        }
        if (const auto at = Search(id); at != timers.end() && !at->owner) timers.erase(at);
    }
    room = std::move(due);
}

void Timers::Clear() { timers.clear(); }

}  // namespace engine
