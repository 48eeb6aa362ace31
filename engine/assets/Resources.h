#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files that come with the game, as the content tool made them.
class Resources {
public:
    static bool Has(std::string_view path);
    static std::optional<std::string> Read(std::string_view path);
    // The files directly in a folder, by name without the folder, in alphabetical order.
    static std::vector<std::string> List(std::string_view folder);
    // Where it lies on disk, for libraries that open files themselves.
    static std::optional<std::filesystem::path> Find(std::string_view path);

    // Adds a folder that is searched before the game's own, the newest first. Tests add their files this way;
    // programs without an engine have no other folders.
    static void AddFolder(std::filesystem::path folder);
    static void ClearFolders();
};

}  // namespace engine
