/*
 * Keeps the list of game event handlers and calls them in the order of registration. Registering
 * and removing swap in a changed copy of the list, while Trigger walks the copy it loaded. Store
 * and Restore set the whole list aside and bring it back.
 */
#include "framework/GameEvent.h"

#include <atomic>
#include <memory>
#include <vector>

namespace game {
namespace {

struct Entry {
    GameEvent::Id id;
    // Tells a handler that never had an owner from one whose owner is gone; both have an empty
    // reference.
    bool owned;
    engine::Ref<engine::Entity> owner;
    GameEventHandler handler;
};
using List = std::vector<std::shared_ptr<const Entry>>;

// Lists are never changed in place, so a delivery goes on over the one that it began with, and other threads
// may register meanwhile.
std::atomic<std::shared_ptr<const List>> handlers{std::make_shared<const List>()};
std::shared_ptr<const List> registeredEvent;
std::atomic<GameEvent::Id> lastId = 0;

template <class Change>
void Replace(Change change) {
    // If another thread was faster, the exchange loads its list into now and the change runs again
    // on a new copy. So a change must bear being repeated.
    auto now = handlers.load();
    while (true) {
        auto next = std::make_shared<List>(*now);
        change(*next);
        if (handlers.compare_exchange_weak(now, std::move(next))) return;
    }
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
    const auto list = handlers.load();
    bool stale = false;
    for (const auto& entry : *list) {
        if (entry->owned && !entry->owner) {
            stale = true;
            continue;
        }
        entry->handler(eventType, param, userObj);
    }
    if (stale)
        Replace([](List& list) { std::erase_if(list, [](const auto& e) { return e->owned && !e->owner; }); });
}

void GameEvent::StoreGameEventAndClear() {
    // An empty list is stored as null, and RestoreGameEvent then leaves the current handlers
    // alone.
    const auto now = handlers.exchange(std::make_shared<const List>());
    registeredEvent = now->empty() ? nullptr : now;
}

void GameEvent::RestoreGameEvent() {
    if (registeredEvent) handlers = registeredEvent;
}

}  // namespace game
