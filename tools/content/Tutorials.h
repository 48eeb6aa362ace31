#pragma once

#include <filesystem>

#include "tools/content/Texts.h"

namespace content {

// A Mistake for the first of the tutorial's scripts that says a text that isn't there, or begins a battle
// with a board on which the first link that it asks for can't be traced: nobody would get any further.
void CheckTutorials(const std::filesystem::path& folder, const Texts& texts);

}  // namespace content
