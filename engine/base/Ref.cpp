/*
 * Gives each living entity a slot in one growing table, where a Ref looks it up by slot number and
 * generation. Forgetting or destroying an entity raises the slot's generation. Old handles then
 * stop matching, even after the slot is given out again.
 */
#include "engine/base/Ref.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

namespace engine {
namespace {

uint32_t count = 1, capacity = 1;
std::vector<uint32_t>& FreeSlots() {
    static auto* free = new std::vector<uint32_t>;  // never freed: entities may be destroyed very late
    return *free;
}

}  // namespace

constinit Entity::Slot Entity::noSlot_{nullptr, 0};
constinit Entity::Slot* Entity::slots_ = &Entity::noSlot_;

Entity::Entity() {
    auto& free = FreeSlots();
    if (!free.empty()) {
        slot_ = free.back();
        free.pop_back();
    } else {
        if (count == capacity) {
            const uint32_t wanted = std::max(1024u, capacity * 2);
            auto* larger = static_cast<Slot*>(std::calloc(wanted, sizeof(Slot)));
            std::copy(slots_, slots_ + count, larger);
            // At first slots_ points to the static noSlot_, which must not be freed.
            if (capacity > 1) std::free(slots_);
            slots_ = larger;
            capacity = wanted;
        }
        slot_ = count++;
    }
    slots_[slot_].entity = this;
    generation_ = slots_[slot_].generation;
}

Entity::~Entity() {
    Forget();
    slots_[slot_].entity = nullptr;
    FreeSlots().push_back(slot_);
}

void Entity::Forget() {
    // Raised at most once per entity, so destroying one that was already forgotten adds nothing.
    if (!IsForgotten()) ++slots_[slot_].generation;
}

bool Entity::IsForgotten() const { return slots_[slot_].generation != generation_; }

}  // namespace engine
