#include "tools/content/Sources.h"

#include <algorithm>

#include "engine/Files.h"
#include "tools/content/Mistake.h"

namespace content {

std::string ReadSource(const std::filesystem::path& file) {
    auto bytes = engine::Files::Read(file);
    if (!bytes) throw Mistake(file, 0, "there is no such file");
    return std::move(*bytes);
}

std::vector<std::filesystem::path> FindSources(const std::filesystem::path& folder,
                                               const std::string& extension) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::is_directory(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path().extension() == extension) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

int RowOf(std::string_view text, size_t offset) {
    const auto end = text.begin() + static_cast<ptrdiff_t>(std::min(offset, text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

}  // namespace content
