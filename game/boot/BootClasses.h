#pragma once

namespace game {

void AddBootClasses();

}  // namespace game
