#pragma once

#include <string_view>
#include <type_traits>

#include "engine/objects/Object.h"

namespace engine {

[[noreturn]] void ThrowMissing(const Object& object, std::string_view path);

// Finds an object that a layout must have below another one, or its component T. For names that can't be a
// Field: in copies without a class of their own, or known only at run time. A direct child comes before what
// Object::Find gives. Throws when there is none, as using an empty Field does.
template <class T = Object>
T& Need(Object& object, std::string_view path) {
    Object* found = object.FindChild(path);
    if (!found) found = object.Find(path);
    if constexpr (std::is_same_v<T, Object>) {
        if (found) return *found;
    } else if (T* component = found ? found->template Get<T>() : nullptr) {
        return *component;
    }
    ThrowMissing(object, path);
}

}  // namespace engine
