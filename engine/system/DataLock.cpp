#include "engine/system/DataLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/system/Files.h"
#include "engine/system/System.h"

namespace engine {

DataLock::DataLock() : DataLock(System::DataFolder()) {
    if (!isRefused_) Files::RemoveHalfWritten(System::CacheFolder());
}

// The system releases the lock however the program ends. If the file can't be made, there is no data to
// protect either, and the game may run.
DataLock::DataLock(const std::filesystem::path& folder) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    file_ = open((folder / "running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    isRefused_ = file_ >= 0 && flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!isRefused_) Files::RemoveHalfWritten(folder);
}

DataLock::~DataLock() {
    if (file_ >= 0) close(file_);
}

}  // namespace engine
