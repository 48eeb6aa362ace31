/*
 * Chains the fields of a component together and finds the objects that they name.
 */
#include "engine/Fields.h"

namespace engine {

// Each field puts itself in front, so the chain runs backwards: after a, b and c it begins with c.
// `next_` must take the old head before the body replaces it.
FieldBase::FieldBase(Component* owner, const char* name, bool required)
    : name_(name), next_(owner->fields_), required_(required) {
    owner->fields_ = this;
}

FieldBase* FieldBase::First(const Component& component) { return component.fields_; }

Object* FieldBase::FindField(Object& below, std::string_view name) {
    const auto search = [&](auto& self, Object& object, bool insideParts) -> Object* {
        for (const auto& child : object.children_) {
            if (child->name_ == name) return child.get();
            if (child->ofGame_ && !insideParts) continue;
            if (Object* found = self(self, *child, insideParts)) return found;
        }
        return nullptr;
    };
    // The first search matches objects marked `ofGame_` but doesn't enter them, so a name outside
    // them wins over the same name inside.
    if (Object* found = search(search, below, false)) return found;
    return search(search, below, true);
}

Object* FieldBase::FindPath(Object& from, std::string_view path) {
    if (path == ".") return &from;
    // What lies below comes first, then what lies beside, further and further away.
    for (Object* object = &from; object; object = object->parent_)
        for (const auto& child : object->children_)
            if (Object* found = child->Find(path)) return found;
    return nullptr;
}

}  // namespace engine
