#pragma once

namespace game {

// Gives the framework and the player's data what they ask of the master data: once what they can ask at any
// time, and after every set-up the values that they read.
void AnswerNeighbours();
void TellPlayerData();

}  // namespace game
