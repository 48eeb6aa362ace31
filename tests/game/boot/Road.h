#pragma once

#include <string>

// Starts the game at its first scene. Its servers run on this machine, at that address.
void StartGameAt(const std::string& address);

// Runs the game until the process is killed, and confirms all questions: `tests --play ADDRESS FOLDER`. Tests
// start this as a second process, and kill it in the middle of a download.
[[noreturn]] void PlayAt(const std::string& address, const std::string& data);
