#pragma once

namespace game {

// Makes the components for effects, cards and enemies known to the layout files.
void AddEffectClasses();

}  // namespace game
