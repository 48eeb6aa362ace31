#pragma once

#include <string>

namespace game {

// Writes down all that is logged from now on, also what players never see, with the time of day. False when
// the file can't be written.
bool LogToFile(const std::string& file);

}  // namespace game
