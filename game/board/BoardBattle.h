#pragma once

#include <cstdint>

#include "engine/Math.h"
#include "framework/ZibuAttribute.h"

namespace game {

// What the board asks of the battle that is fought on it. The battle's controller answers: it is a component
// of the same object and derives from this.
class BoardBattle {
public:
    virtual ~BoardBattle() = default;

    virtual int32_t Turn() const = 0;  // from 1 on
    // An erased piece that flies at nobody vanishes at this place of the world.
    virtual void PlayPieceVanishEffect(engine::Vec2 position, ZibuAttribute attribute) = 0;
};

}  // namespace game
