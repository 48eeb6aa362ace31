#pragma once

namespace game {

void AddProtocolClasses();

}  // namespace game
