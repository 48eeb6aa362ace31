#pragma once

namespace engine {

// Keeps the data folder for this game while it lives: two games on one folder would overwrite what the other
// has saved. Removes what a killed game has left half written there.
class DataLock {
public:
    DataLock();
    ~DataLock();
    DataLock(const DataLock&) = delete;
    DataLock& operator=(const DataLock&) = delete;

    // Another game has the folder.
    bool IsRefused() const { return isRefused_; }

private:
    int file_ = -1;
    bool isRefused_ = false;
};

}  // namespace engine
