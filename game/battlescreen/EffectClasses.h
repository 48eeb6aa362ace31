#pragma once

namespace game {

// Effects, and the places of the fighters, for layout files.
void AddEffectClasses();

}  // namespace game
