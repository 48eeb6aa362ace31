#pragma once

#include "engine/Object.h"

namespace game {

// Moves what can be tapped onto its picture, whose middle counts, wherever that lies.
inline void PutOnto(engine::Object& control, const engine::Object& picture) {
    control.place.SetWorldPosition(picture.place.ToWorld() * picture.place.LocalRect().Center());
}

}  // namespace game
