#pragma once

#include <filesystem>

namespace engine {

// Locks a folder while it lives: two programs on one folder would overwrite what the other has saved. Also
// removes the half-written files that a killed program has left there.
class DataLock {
public:
    DataLock();  // of the game's data
    explicit DataLock(const std::filesystem::path& folder);
    ~DataLock();
    DataLock(const DataLock&) = delete;
    DataLock& operator=(const DataLock&) = delete;

    // Another program has the folder.
    bool IsRefused() const { return isRefused_; }

private:
    int file_ = -1;
    bool isRefused_ = false;
};

}  // namespace engine
