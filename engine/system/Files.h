#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Whole files, with failures as values. Any thread may call.
class Files {
public:
    // None when there is no such file or it can't be read.
    static std::optional<std::string> Read(const std::filesystem::path& file);

    enum class Readers { Everybody, Owner };
    // Written under another name and then renamed, so that a crash leaves the old file or the new one. Makes
    // missing folders. False, with a log line, when the disk refused; errno tells why.
    static bool Write(const std::filesystem::path& file, std::string_view bytes,
                      Readers readers = Readers::Everybody);
    // As Write, but doesn't wait for the disk. From then on a crash of the program loses nothing. A power cut
    // still can until Flush has run, which may take long.
    static bool WriteWithoutFlush(const std::filesystem::path& file, std::string_view bytes);
    static bool Flush(const std::filesystem::path& file);
    // The file's name with an ending such as ".damaged", and a number behind it where others lie already.
    static std::filesystem::path NameAside(const std::filesystem::path& file, std::string_view ending);
    // Removes what Write has left below a folder when the program was killed. Nothing else may write
    // there meanwhile.
    static void RemoveHalfWritten(const std::filesystem::path& folder);
    // Whether a name that came from outside stays below the folder that it is joined to: relative, and
    // without "..".
    static bool StaysInFolder(std::string_view name);
};

}  // namespace engine
