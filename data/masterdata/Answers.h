#pragma once

namespace game {

// Gives the framework what it asks of the master data.
void AnswerNeighbours();

}  // namespace game
