#pragma once

#include <string>

// Begins the whole game at its first scene, with the servers at this address of the machine.
void StartGameAt(const std::string& address);

// Plays it without end, agreeing to whatever is asked: `tests --play ADDRESS FOLDER`. Tests start this beside
// themselves, and kill it.
[[noreturn]] void PlayAt(const std::string& address, const std::string& data);
