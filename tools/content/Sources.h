#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A file's bytes; a Mistake when there is none.
std::string ReadSource(const std::filesystem::path& file);

// The files with this extension in a folder and all below it, sorted. None when the folder is missing.
std::vector<std::filesystem::path> FindSources(const std::filesystem::path& folder,
                                               const std::string& extension);

// The row (from 1) that a place in a text lies in.
int RowOf(std::string_view text, size_t offset);

}  // namespace content
