#pragma once

namespace game {

// Sets the functions through which the framework uses the master data.
void AnswerNeighbours();

}  // namespace game
