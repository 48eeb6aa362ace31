/*
 * Finds source files and reads them as clean text, so that the rest of the tools can rely on UTF-8
 * without a mark at its beginning. FindSources picks the files, ReadSource checks their bytes, and
 * RowOf turns an offset into the row that a Mistake shows.
 */
#include "tools/content/Sources.h"

#include <unicode/utf8.h>

#include <algorithm>

#include "engine/system/Files.h"
#include "tools/content/Mistake.h"

namespace content {
namespace {

// Where a text stops being UTF-8; its size when all of it is.
size_t EndOfUtf8(std::string_view text) {
    // U8_NEXT moves `next` on even when the bytes are broken, so the start of each character is
    // kept to tell where the trouble begins.
    const auto size = static_cast<int64_t>(text.size());
    for (int64_t next = 0; next < size;) {
        const int64_t start = next;
        UChar32 character;
        U8_NEXT(text.data(), next, size, character);
        if (character < 0) return static_cast<size_t>(start);
    }
    return text.size();
}

// Takes unsigned chars, since std::tolower is undefined for negative values, which the bytes of a
// non-ASCII name can have as plain chars.
bool IsSameWord(std::string_view a, std::string_view b) {
    return std::ranges::equal(
        a, b, {}, [](unsigned char c) { return std::tolower(c); },
        [](unsigned char c) { return std::tolower(c); });
}

}  // namespace

std::string ReadSource(const std::filesystem::path& file) {
    constexpr std::string_view Mark = "\xEF\xBB\xBF";  // some programs begin UTF-8 with it

    auto bytes = engine::Files::Read(file);
    if (!bytes) throw Mistake(file, 0, "there is no such file");
    // If it stayed, it would become part of the first word, such as the name of a table's first
    // column.
    if (bytes->starts_with(Mark)) bytes->erase(0, Mark.size());
    if (const size_t end = EndOfUtf8(*bytes); end < bytes->size())
        throw Mistake(file, RowOf(*bytes, end), "this isn't UTF-8; save the file as UTF-8");
    return std::move(*bytes);
}

std::vector<std::filesystem::path> FindSources(const std::filesystem::path& folder,
                                               const std::string& extension) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::is_directory(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string ending = entry.path().extension();
        if (!entry.is_regular_file() || !IsSameWord(ending, extension)) continue;
        if (ending != extension) throw Mistake(entry.path(), 0, "the ending must be " + extension);
        files.push_back(entry.path());
    }
    // Folders are listed in no fixed order; sorting makes each run handle the files alike.
    std::sort(files.begin(), files.end());
    return files;
}

int RowOf(std::string_view text, size_t offset) {
    // An offset past the end, even npos, gives the last row. A line break still belongs to the row
    // that it ends: in "a\nb" offset 1 is in row 1 and offset 2 in row 2.
    const auto end = text.begin() + static_cast<ptrdiff_t>(std::min(offset, text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

}  // namespace content
