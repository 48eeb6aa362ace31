/*
 * Reads and writes whole files, and reports failures through return values. Both ways of writing
 * go through Replace, which fills a temporary file beside the target and renames it over the
 * target; they differ in whether the bytes are forced to the disk first. The temporary names tie
 * Replace to RemoveHalfWritten, whose pattern must change along with them.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <regex>
#include <vector>

#include "engine/base/Log.h"

namespace engine {
namespace {

enum class Wait { No, ForTheDisk };

bool WriteAll(const char* path, std::string_view bytes, mode_t mode, Wait wait) {
    const int file = open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    if (file < 0) return false;
    bool written = true;
    while (written && !bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count > 0) bytes.remove_prefix(static_cast<size_t>(count));
        // After a short write the next round goes on with the rest. An interruption by a signal
        // counts as success, so that the same bytes are tried again.
        written = count > 0 || errno == EINTR;
    }
    // Else the rename may reach the disk before the bytes do.
    if (wait == Wait::ForTheDisk) written = written && fsync(file) == 0;
    // The close stands first, since && would skip it after a failed write and leave the file open.
    return close(file) == 0 && written;
}

bool Replace(const std::filesystem::path& file, std::string_view bytes, mode_t mode, Wait wait) {
    static std::atomic<unsigned> count = 0;  // two threads may write the same file
    auto temporary = file;
    // In process 4711 the third write turns "save.json" into "save.json.4711-3.tmp". It lies in
    // the same folder because a rename can't cross file systems.
    temporary += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".tmp";

    std::error_code error, ignored;
    std::filesystem::create_directories(file.parent_path(), error);
    if (!error) {
        errno = 0;
        if (WriteAll(temporary.c_str(), bytes, mode, wait)) {
            std::filesystem::rename(temporary, file, error);
            if (!error) return true;
        } else {
            error = std::error_code(errno, std::generic_category());
        }
    }
    Log::Error("Can't write {0}: {1}", file.string(), error.message());
    std::filesystem::remove(temporary, ignored);
    // Set last, since logging and removing may change errno, from which callers learn the reason.
    errno = error.value();
    return false;
}

}  // namespace

std::optional<std::string> Files::Read(const std::filesystem::path& file) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) return {};
    std::ifstream stream(file, std::ios::binary);
    std::string bytes(std::filesystem::file_size(file, error), '\0');
    // An empty file gives an empty string rather than none, since reading 0 bytes succeeds. A file
    // that has shrunk since its size was taken gives none.
    if (error || !stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return {};
    return bytes;
}

bool Files::Write(const std::filesystem::path& file, std::string_view bytes, Readers readers) {
    return Replace(file, bytes, readers == Readers::Owner ? 0600 : 0644, Wait::ForTheDisk);
}

bool Files::WriteWithoutFlush(const std::filesystem::path& file, std::string_view bytes) {
    return Replace(file, bytes, 0644, Wait::No);
}

bool Files::Flush(const std::filesystem::path& file) {
    // A new descriptor will do, since fsync works on the file, whichever descriptor wrote the
    // bytes.
    const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (opened < 0) return false;
    const bool isFlushed = fsync(opened) == 0;
    close(opened);
    return isFlushed;
}

std::filesystem::path Files::NameAside(const std::filesystem::path& file, std::string_view ending) {
    std::error_code ignored;
    std::filesystem::path free = file;
    free += ending;
    // With the ending ".damaged", "save" is tried as "save.damaged", then "save.damaged-2", then
    // "save.damaged-3". Nothing is created, so the name stays free only until somebody uses it.
    for (int number = 2; std::filesystem::exists(free, ignored); ++number)
        free = file.string() + std::string(ending) + "-" + std::to_string(number);
    return free;
}

void Files::RemoveHalfWritten(const std::filesystem::path& folder) {
    namespace fs = std::filesystem;
    const std::regex names(R"(.+\.\d+-\d+\.tmp)");  // as Replace names them; other files may end in .tmp, too
    std::error_code error, ignored;
    // Collected first, so that the folders don't change while the iterator walks through them.
    std::vector<fs::path> found;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        if (entry->is_regular_file(ignored) && std::regex_match(entry->path().filename().native(), names))
            found.push_back(entry->path());
    }
    for (const fs::path& file : found) fs::remove(file, error);
}

bool Files::StaysInFolder(std::string_view name) {
    const std::filesystem::path path(name);
    if (name.empty() || path.is_absolute() || name.find('\0') != name.npos) return false;
    // Only whole parts count: "a..b" passes, while "a/../b" is refused although it would end up
    // inside the folder.
    for (const auto& part : path)
        if (part == "..") return false;
    return name.find('\\') == name.npos;
}

}  // namespace engine
