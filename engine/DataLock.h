#pragma once

#include <filesystem>

namespace engine {

// Keeps a folder for this program while it lives: two on one folder would overwrite what the other has saved.
// Removes what a killed one has left half written there.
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
