/*
 * Keeps a folder in step with one run: Write notes each path and skips unchanged bytes, and
 * Finish, called after the last Write, deletes the files that were not noted.
 */
#include "tools/content/OutputFolder.h"

#include <stdexcept>
#include <vector>

#include "engine/system/Files.h"

namespace content {

void OutputFolder::Write(const std::string& path, std::string_view bytes) {
    const std::filesystem::path file = folder_ / path;
    if (!made_.insert(file).second) throw std::runtime_error(path + " is made twice");
    // The path is already in made_, so Finish spares the file although nothing is written.
    if (const auto old = engine::Files::Read(file); old && *old == bytes) return;
    if (!engine::Files::Write(file, bytes)) throw std::runtime_error("Can't write " + file.string());
}

void OutputFolder::Finish() {
    std::filesystem::create_directories(folder_);
    // Collected first, because deleting entries while the iterator walks the tree could disturb
    // it.
    std::vector<std::filesystem::path> left;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_))
        if (!entry.is_directory() && !made_.contains(entry.path())) left.push_back(entry.path());
    for (const auto& file : left) {
        std::filesystem::remove(file);
        // Climbs through the folders that became empty and stops below folder_, which stays.
        for (auto folder = file.parent_path(); folder != folder_ && std::filesystem::is_empty(folder);
             folder = folder.parent_path())
            std::filesystem::remove(folder);
    }
}

}  // namespace content
