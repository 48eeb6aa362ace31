/*
 * Reads and writes whole files and checks relative names. A write goes to a temporary file beside
 * the target, which is then renamed over it, so that a reader meets the old content or the new,
 * not a half.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <fstream>

#include "engine/Log.h"

namespace engine {
namespace {

bool WriteDurably(const char* path, std::string_view bytes) {
    const int file = open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return false;
    bool written = true;
    while (written && !bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count > 0) bytes.remove_prefix(static_cast<size_t>(count));
        // One call may take only a part: of 10 bytes it takes 6, and the loop offers the other 4.
        // An interrupted call is repeated.
        written = count > 0 || errno == EINTR;
    }
    // Else the rename may reach the disk before the bytes do.
    written = written && fsync(file) == 0;
    // Closes first, so that the file is closed after a failed write, too.
    return close(file) == 0 && written;
}

}  // namespace

std::optional<std::string> Files::Read(const std::filesystem::path& file) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) return {};
    std::ifstream stream(file, std::ios::binary);
    std::string bytes(std::filesystem::file_size(file, error), '\0');
    // An empty file gives an empty string; one that yields fewer bytes than its size gives none.
    if (error || !stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return {};
    return bytes;
}

bool Files::Write(const std::filesystem::path& file, std::string_view bytes) {
    static std::atomic<unsigned> count = 0;  // two threads may write the same file
    auto temporary = file;
    temporary += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".tmp";

    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    errno = 0;
    if (WriteDurably(temporary.c_str(), bytes)) {
        std::filesystem::rename(temporary, file, error);
        if (!error) return true;
    } else {
        error = std::error_code(errno, std::generic_category());
    }
    Log::Error("Can't write {0}: {1}", file.string(), error.message());
    std::filesystem::remove(temporary, error);
    return false;
}

bool Files::IsBelow(std::string_view name) {
    const std::filesystem::path path(name);
    if (name.empty() || path.is_absolute() || name.find('\0') != name.npos) return false;
    // Only a whole part counts: "a/../b" is refused, "a/..b" is not.
    for (const auto& part : path)
        if (part == "..") return false;
    return name.find('\\') == name.npos;
}

}  // namespace engine
