#pragma once

namespace game {

void AddGuildClasses();

}  // namespace game
