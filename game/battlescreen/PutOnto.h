#pragma once

#include "engine/objects/Object.h"

namespace game {

// Moves a control to the middle of its picture, wherever the picture's pivot is.
inline void PutOnto(engine::Object& control, const engine::Object& picture) {
    control.place.SetWorldPosition(picture.place.ToWorld() * picture.place.LocalRect().Center());
}

}  // namespace game
