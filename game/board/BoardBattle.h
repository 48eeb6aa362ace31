#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// What the board calls in its battle. The battle's controller implements it, as a component of the same
// object.
class BoardBattle {
public:
    virtual ~BoardBattle() = default;

    virtual int32_t Turn() const = 0;  // from 1 on
    // Shows how an erased piece vanishes at this place of the world, when it has no enemy to hit.
    virtual void PlayPieceVanishEffect(engine::Vec2 position, ZibuAttribute attribute) = 0;
};

}  // namespace game
