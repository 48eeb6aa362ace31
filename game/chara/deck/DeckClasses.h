#pragma once

namespace game {

// Part of AddCharaClasses: parties and equipment.
void AddDeckClasses();

}  // namespace game
