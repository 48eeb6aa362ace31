#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// Runs a program without a shell, hands it `input` and gives what it printed. Throws with the program's own
// report when it can't be started or fails.
std::string RunCommand(const std::vector<std::string>& command, std::string_view input = {},
                       const std::filesystem::path& folder = {});

// Calls `work(i)` for each i below `count`, on all processors. The first exception is thrown on.
void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace content
