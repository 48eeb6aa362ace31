#pragma once

#include <string>

namespace game {

// Writes all that is logged from now on to a file, with the time of day, also the lines that aren't printed.
// False when the file can't be written.
bool LogToFile(const std::string& file);

}  // namespace game
