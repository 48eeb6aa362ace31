/*
 * Links the fields of a component into a list and finds the objects they stand for. FindField
 * looks below an object for a name, and FindPath looks for a path from an object outwards, level
 * by level.
 */
#include "engine/objects/Fields.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/objects/Classes.h"

namespace engine {

FieldBase::FieldBase(Component* owner, const char* name, bool required)
    : owner_(owner), name_(name), next_(owner->fields_), required_(required) {
    // The newest field becomes the head, so the list runs from the field declared last to the
    // first.
    owner->fields_ = this;
}

FieldBase* FieldBase::First(const Component& component) { return component.fields_; }

Object* FieldBase::FindField(Object& below, std::string_view name) {
    // For "Card0/Hp/Fill", Card0 is searched below the object, then FindPath looks for "Hp/Fill"
    // starting from Card0.
    if (const size_t slash = name.find('/'); slash != std::string_view::npos) {
        Object* first = FindField(below, name.substr(0, slash));
        return first ? FindPath(*first, name.substr(slash + 1)) : nullptr;
    }
    const auto search = [&](auto& self, Object& object, bool insideParts) -> Object* {
        for (const auto& child : object.children_) {
            // The name is compared before the check for game components: the first pass finds such
            // an object itself, but not what is below it.
            if (child->name_ == name) return child.get();
            if (child->ofGame_ && !insideParts) continue;
            if (Object* found = self(self, *child, insideParts)) return found;
        }
        return nullptr;
    };
    if (Object* found = search(search, below, false)) return found;
    return search(search, below, true);
}

std::string FieldBase::Numbered(int number) const {
    const std::string name = name_;
    // With number 2, "_star" becomes "_star2" and "Card{0}/Hp/Fill" becomes "Card2/Hp/Fill".
    return name.find("{0}") == std::string::npos ? name + std::to_string(number) : Format(name, number);
}

void FieldBase::ThrowMissing() const {
    const ClassInfo* info = Classes::Of(*owner_);
    throw std::runtime_error(Format("{0} has no {1}", info ? info->name : "A component", name_));
}

Object* FieldBase::FindPath(Object& from, std::string_view path) {
    if (path == ".") return &from;
    // Searches below `from` first, then below its parent, and so on upwards.
    for (Object* object = &from; object; object = object->parent_)
        for (const auto& child : object->children_)
            if (Object* found = child->Find(path)) return found;
    return nullptr;
}

}  // namespace engine
