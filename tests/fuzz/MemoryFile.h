#pragma once

#include <sys/mman.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <string_view>

// A file without a disk, for readers that open files themselves.
class MemoryFile {
public:
    explicit MemoryFile(std::string_view bytes) : file_(memfd_create("fuzz", MFD_CLOEXEC)) {
        (void)!write(file_, bytes.data(), bytes.size());
    }
    ~MemoryFile() { close(file_); }
    std::filesystem::path Path() const { return "/proc/self/fd/" + std::to_string(file_); }

private:
    int file_;
};
