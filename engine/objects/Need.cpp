/*
 * Ends a failed search with an exception that names the object and the path.
 */
#include "engine/objects/Need.h"

#include <stdexcept>

#include "engine/base/Format.h"

namespace engine {

void ThrowMissing(const Object& object, std::string_view path) {
    throw std::runtime_error(Format("{0} has no {1}", object.Name(), path));
}

}  // namespace engine
