#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Hash.h"

namespace engine {

// An archive of files with an index of their names. Downloaded assets and sound banks have this format.
//
// It begins with "HEXBUNDL", the hash of the index and the index's size (32 bits). The index has for each
// file, in the order of their names: the length of the name (16 bits), the name, the stored size, the real
// size (32 bits each) and the hash of what is stored. The files follow in that order, without gaps; one whose
// sizes differ is an LZ4 block.
class Bundle {
public:
    // None, with a log line, when the file is missing or its index is damaged.
    static std::shared_ptr<const Bundle> Open(const std::filesystem::path& file);
    ~Bundle();
    Bundle(const Bundle&) = delete;
    Bundle& operator=(const Bundle&) = delete;

    // Sorted. A name that would lead out of the folder it is joined to isn't among them.
    const std::vector<std::string>& Names() const { return names_; }
    bool Has(std::string_view name) const;
    // From any thread. None when there is no such file, and, with a log line, when it is damaged.
    std::optional<std::string> Read(std::string_view name) const;

    struct File {
        std::string name, bytes;
    };
    // The bytes of a bundle with these files.
    static std::string Write(std::vector<File> files);

private:
    struct Entry {
        uint64_t offset;
        uint32_t stored, size;
        Hash hash;
    };
    Bundle() = default;
    bool ReadIndex();

    std::filesystem::path path_;
    int file_ = -1;
    std::vector<std::string> names_;
    std::vector<Entry> entries_;  // one for each name
};

}  // namespace engine
