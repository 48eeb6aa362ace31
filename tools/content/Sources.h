#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A file's text; a Mistake when there is none, or when it isn't UTF-8.
std::string ReadSource(const std::filesystem::path& file);

// The files with this extension in a folder and all below it, sorted. None when the folder is missing; a
// Mistake when a file's extension has capitals (.CSV), since the file would be overlooked.
std::vector<std::filesystem::path> FindSources(const std::filesystem::path& folder,
                                               const std::string& extension);

// The row (from 1) that a place in a text lies in.
int RowOf(std::string_view text, size_t offset);

}  // namespace content
