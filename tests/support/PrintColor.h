#pragma once

#include <ostream>

#include "engine/render/Mesh.h"

// How failed tests write a colour.
namespace engine {

inline void PrintTo(Color32 c, std::ostream* out) {
    *out << '(' << int(c.r) << ", " << int(c.g) << ", " << int(c.b) << ", " << int(c.a) << ')';
}

}  // namespace engine
