#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// Something that others listen to. Listeners are called in the order in which they were added; one that
// is added or removed during a call counts from the next one.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;
    using Id = int;

    // Listens for as long as `owner` lives.
    Id Add(Entity& owner, Handler handler) { return Append(Ref<Entity>(owner), true, std::move(handler)); }
    // Listens until it is removed.
    Id Add(Handler handler) { return Append({}, false, std::move(handler)); }

    void Remove(Id id) {
        std::erase_if(listeners_, [&](const auto& listener) { return listener->id == id; });
    }
    void Clear() { listeners_.clear(); }
    bool IsEmpty() const { return listeners_.empty(); }

    void operator()(Args... args) {
        if (listeners_.empty()) return;
        const auto listeners = listeners_;  // a listener may change the list, or end this event's owner
        bool stale = false;
        for (const auto& listener : listeners) {
            if (listener->owned && !listener->owner) {
                stale = true;
                continue;
            }
            listener->handler(args...);
        }
        if (stale) std::erase_if(listeners_, [](const auto& l) { return l->owned && !l->owner; });
    }

private:
    struct Listener {
        Ref<Entity> owner;
        bool owned;
        Id id;
        Handler handler;
    };

    Id Append(Ref<Entity> owner, bool owned, Handler handler) {
        listeners_.push_back(
            std::make_shared<Listener>(Listener{owner, owned, ++lastId_, std::move(handler)}));
        return lastId_;
    }

    std::vector<std::shared_ptr<Listener>> listeners_;
    Id lastId_ = 0;
};

// A value that tells its listeners at once what it is, and again after every change.
template <class T>
class Observable {
public:
    Observable() = default;
    explicit Observable(T value) : value_(std::move(value)) {}

    const T& Get() const { return value_; }
    operator const T&() const { return value_; }
    Observable& operator=(T value) {
        if (value == value_) return *this;
        value_ = std::move(value);
        changed_(value_);
        return *this;
    }

    void Subscribe(Entity& owner, std::function<void(const T&)> handler) {
        changed_.Add(owner, handler);
        handler(value_);
    }

private:
    T value_{};
    Event<const T&> changed_;
};

}  // namespace engine
