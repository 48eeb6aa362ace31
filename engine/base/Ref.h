#pragma once

#include <cassert>
#include <cstdint>
#include <type_traits>

namespace engine {

// What a Ref can name: an object or a component.
class Entity {
public:
    Entity();
    virtual ~Entity();
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    // From now on every Ref to this reads as none.
    void Forget();
    bool IsForgotten() const;

private:
    template <class T>
    friend class Ref;
    static Entity* Look(uint32_t slot, uint32_t generation) {
        return slots_[slot].generation == generation ? slots_[slot].entity : nullptr;
    }

    struct Slot {
        Entity* entity;
        uint32_t generation;
    };
    static Slot noSlot_;  // slot 0, never given out
    static Slot* slots_;

    uint32_t slot_;
    uint32_t generation_;
};

// A handle that reads as none as soon as what it names is destroyed. Two numbers; copy it freely, and
// keep it in place of a pointer wherever something is remembered beyond the running call.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target) {
            const Entity* entity = target;
            slot_ = entity->slot_;
            generation_ = entity->generation_;
        }
    }
    Ref(T& target) : Ref(&target) {}
    template <class Other>
    requires(std::is_convertible_v<Other*, T*> && !std::is_same_v<Other, T>) Ref(Ref<Other> other)
        : Ref(other.Get()) {}

    T* Get() const { return static_cast<T*>(Entity::Look(slot_, generation_)); }
    T* operator->() const {
        T* target = Get();
        assert(target && "a Ref that is none was used");
        return target;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    uint32_t slot_ = 0;
    uint32_t generation_ = 0;
};

}  // namespace engine
