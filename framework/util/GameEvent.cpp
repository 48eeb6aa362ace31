#include "framework/util/GameEvent.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "framework/util/CatchAndLog.h"

namespace game {
namespace {

struct Entry {
    GameEvent::Id id;
    bool owned;
    engine::Ref<engine::Entity> owner;
    GameEventHandler handler;
};
using List = std::vector<std::shared_ptr<const Entry>>;

// A list is never changed, but replaced by a new one. So each event is delivered to all handlers of the list
// that was there when it began, and other threads may register meanwhile.
std::mutex mutex;  // for the pointer
std::shared_ptr<const List> handlers = std::make_shared<List>();
std::shared_ptr<const List> registeredEvent;
std::atomic<GameEvent::Id> lastId = 0;

std::shared_ptr<const List> Handlers() {
    const std::lock_guard lock(mutex);
    return handlers;
}

template <class Change>
void Replace(Change change) {
    std::shared_ptr<const List> old;  // freed after the lock, since a handler's destructor may remove others
    const std::lock_guard lock(mutex);
    auto next = std::make_shared<List>(*handlers);
    change(*next);
    old = std::exchange(handlers, std::move(next));
}

GameEvent::Id Append(Entry entry) {
    entry.id = ++lastId;
    const auto added = std::make_shared<const Entry>(std::move(entry));
    Replace([&](List& list) { list.push_back(added); });
    return added->id;
}

}  // namespace

GameEvent::Id GameEvent::OnEvent(GameEventHandler handler) {
    return Append({0, false, {}, std::move(handler)});
}

GameEvent::Id GameEvent::OnEvent(engine::Entity& owner, GameEventHandler handler) {
    return Append({0, true, &owner, std::move(handler)});
}

void GameEvent::Remove(Id id) {
    Replace([&](List& list) { std::erase_if(list, [&](const auto& entry) { return entry->id == id; }); });
}

void GameEvent::Trigger(GameEventType eventType, int64_t param, const GameEventObject& userObj) {
    const auto list = Handlers();
    bool stale = false;
    for (const auto& entry : *list) {
        if (entry->owned && !entry->owner) {
            stale = true;
            continue;
        }
        CatchAndLog("in a listener", [&] { entry->handler(eventType, param, userObj); });
    }
    if (stale)
        Replace([](List& list) { std::erase_if(list, [](const auto& e) { return e->owned && !e->owner; }); });
}

void GameEvent::StoreGameEventAndClear() {
    registeredEvent = Handlers()->empty() ? nullptr : Handlers();
    Replace([](List& list) { list.clear(); });
}

void GameEvent::RestoreGameEvent() {
    if (registeredEvent) Replace([](List& list) { list = *registeredEvent; });
}

}  // namespace game
