#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>

namespace content {

// A mistake in a source file: one line that names the file, the row and what is wrong. It stops the build.
class Mistake : public std::runtime_error {
public:
    // Row 0 stands for the whole file.
    Mistake(const std::filesystem::path& file, int row, const std::string& what)
        : std::runtime_error(file.string() + (row > 0 ? ":" + std::to_string(row) : "") + ": " + what) {}
};

}  // namespace content
