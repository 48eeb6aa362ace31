/*
 * Looks files up in a list of added folders and in the resources folder from the system's options.
 * Has and Read go through Find, so they agree on which file a path means, while List merges the
 * names from every folder.
 */
#include "engine/assets/Resources.h"

#include <set>

#include "engine/system/Files.h"
#include "engine/system/System.h"

namespace engine {
namespace {

std::vector<std::filesystem::path> folders;

}  // namespace

bool Resources::Has(std::string_view path) { return Find(path).has_value(); }

std::optional<std::filesystem::path> Resources::Find(std::string_view path) {
    std::error_code ignored;
    // Backwards, so that the folder added last hides files of the same path in older ones and in
    // the resources.
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder)
        if (auto file = *folder / path; std::filesystem::is_regular_file(file, ignored)) return file;
    if (auto file = System::Options().resources / path; std::filesystem::is_regular_file(file, ignored))
        return file;
    return {};
}

std::optional<std::string> Resources::Read(std::string_view path) {
    const auto file = Find(path);
    return file ? Files::Read(*file) : std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder) {
    // The set sorts the names and keeps one that lies in several folders only once.
    std::set<std::string> names;
    const auto add = [&](const std::filesystem::path& root) {
        // With an error code, a root that lacks this folder gives an empty iteration instead of an
        // exception.
        std::error_code ignored;
        for (const auto& entry : std::filesystem::directory_iterator(root / folder, ignored))
            if (entry.is_regular_file(ignored)) names.insert(entry.path().filename().string());
    };
    add(System::Options().resources);
    for (const auto& root : folders) add(root);
    return {names.begin(), names.end()};
}

void Resources::AddFolder(std::filesystem::path folder) { folders.push_back(std::move(folder)); }
void Resources::ClearFolders() { folders.clear(); }

}  // namespace engine
