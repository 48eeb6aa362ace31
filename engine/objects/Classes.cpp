/*
 * Keeps one registry of component classes that is reached both by name and by C++ type. Insert
 * fills the two maps, while Find and Of only read them and give null for what isn't registered. A
 * derived class copies the entries of its base at the moment it is inserted, so the base has to be
 * registered, with its entries, before it.
 */
#include "engine/objects/Classes.h"

#include <map>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

struct State {
    // Entries of a std::map never move, so the pointers in byType and in ClassInfo::base stay
    // valid while more classes are added.
    std::map<std::string, ClassInfo, std::less<>> byName;
    std::unordered_map<std::type_index, ClassInfo*> byType;
};

State& Get() {
    static State state;
    return state;
}

template <class Entries>
auto Search(const Entries& entries, std::string_view name) -> decltype(entries.data()) {
    // Searches from the end: a class's own entries come after those of its base class, and replace them.
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
        if (entry->name == name) return &*entry;
    return nullptr;
}

}  // namespace

bool Classes::addingEngine_ = false;

const ClassInfo::Attribute* ClassInfo::FindAttribute(std::string_view name) const {
    return Search(attributes, name);
}
const ClassInfo::EventEntry* ClassInfo::FindEvent(std::string_view name) const {
    return Search(events, name);
}
const ClassInfo::MethodEntry* ClassInfo::FindMethod(std::string_view name) const {
    return Search(methods, name);
}

// Starts at the base, so a class doesn't count as derived from itself.
bool ClassInfo::DerivesFrom(const ClassInfo& other) const {
    for (const ClassInfo* info = base; info; info = info->base)
        if (info == &other) return true;
    return false;
}

const ClassInfo* Classes::Find(std::string_view name) {
    const auto found = Get().byName.find(name);
    return found == Get().byName.end() ? nullptr : &found->second;
}

const ClassInfo* Classes::Of(const Component& component) {
    // typeid gives the actual class of the object: an unregistered subclass of a registered class
    // finds nothing.
    const auto found = Get().byType.find(typeid(component));
    return found == Get().byType.end() ? nullptr : found->second;
}

ClassInfo& Classes::Insert(std::string name, const std::type_info& type, const std::type_info* base,
                           std::function<std::unique_ptr<Component>()> make) {
    State& state = Get();
    ClassInfo& info = state.byName[name];
    // A name that is registered again is emptied in place, so its entries aren't doubled and
    // pointers to it still hold.
    info = {};
    if (base) {
        if (const auto found = state.byType.find(*base); found != state.byType.end()) {
            info.attributes = found->second->attributes;
            info.events = found->second->events;
            info.methods = found->second->methods;
            info.base = found->second;
        }
    }
    info.name = std::move(name);
    info.make = std::move(make);
    info.ofEngine = addingEngine_;
    state.byType[type] = &info;
    return info;
}

}  // namespace engine
