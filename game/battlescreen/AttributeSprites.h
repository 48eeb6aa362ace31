#pragma once

#include "engine/assets/Assets.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// The battle's pictures in an element's colour. Any other attribute gets the pictures of fire.
engine::SpriteRef AttributeOrb(ZibuAttribute attribute);
engine::SpriteRef AttributeOrbFrame(ZibuAttribute attribute);
engine::SpriteRef AttributeCard(ZibuAttribute attribute);
engine::SpriteRef AttributeRing(ZibuAttribute attribute);

}  // namespace game
