/*
 * Keeps downloaded bundles on disk under paths made from hashes, and opens them from there or
 * downloads them first. Request does this in a routine that leaves disk work and hashing to
 * workers; RequestAndWait takes the same steps on the calling thread. Both try OpenCached, then
 * download and call Store, which checks, writes, trims and opens the file through OpenCached
 * again. The modification time of a file is the only record of its last use. The set of checked
 * paths is shared between threads and guarded by its mutex.
 */
#include "engine/assets/BundleCache.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <filesystem>
#include <mutex>
#include <set>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/Routine.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/System.h"

namespace engine {
namespace {

constexpr int StallTime = 8;  // seconds without data until a download fails; players are waiting for it

namespace fs = std::filesystem;

// Both limits are atomic because SetLimits can change them while Store trims on a worker.
std::atomic<int64_t> maxBytes = int64_t{4} << 30;
std::atomic<int64_t> maxSecondsUnused = 150 * 24 * 60 * 60;

// Files whose hash has been found right since the start. It isn't checked again, since reading a file for
// that would slow down later loads.
std::mutex checkedMutex;
// Holds paths as text. A path contains the hash of the content, so another version never passes
// for one that was checked.
std::set<std::string> checked;

fs::path Folder() { return System::CacheFolder() / "bundles"; }
// Names come from the server, so they don't become paths.
fs::path FolderOf(const BundleVersion& version) { return Folder() / Hash::Of(version.name).ToText(); }
fs::path FileOf(const BundleVersion& version) { return FolderOf(version) / version.hash.ToText(); }

void Remove(const fs::path& file) {
    {
        // Forgetting the path makes OpenCached read and hash whatever is stored there later.
        const std::lock_guard lock(checkedMutex);
        checked.erase(file.string());
    }
    std::error_code ignored;
    fs::remove(file, ignored);
}

// The file's own time says when it was used last.
void Touch(const fs::path& file, int64_t now) {
    // Access time and modification time; Trim looks at the second. The result isn't used, so a
    // missing file is simply passed over.
    const timespec times[] = {{now, 0}, {now, 0}};
    utimensat(AT_FDCWD, file.c_str(), times, 0);
}

int64_t Now() { return Clock::UtcMilliseconds() / 1000; }

void Trim(int64_t now) {
    struct File {
        fs::path path;
        int64_t unused, size;
    };
    // Collected first and removed afterwards, so that the folders don't change during the walk.
    std::vector<File> files;
    int64_t total = 0;
    std::error_code ignored;
    for (const auto& entry : fs::recursive_directory_iterator(Folder(), ignored)) {
        struct stat info {};
        if (stat(entry.path().c_str(), &info) != 0 || !S_ISREG(info.st_mode)) continue;
        files.push_back({entry.path(), now - info.st_mtim.tv_sec, info.st_size});
        total += info.st_size;
    }
    std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.unused > b.unused; });
    for (size_t i = 0; i < files.size(); ++i) {
        // The newest file stays, however large it is: it is about to be used.
        const bool tooMany = total > maxBytes && i + 1 < files.size();
        // The longest unused come first, so the first file that may stay ends the loop: those
        // after it are no older, and the total no longer changes. With a limit of 4 GiB and three
        // files of 2 GiB, none expired, the total of 6 exceeds it and the oldest goes; the total
        // is then 4, which isn't above the limit, and the other two stay.
        if (files[i].unused <= maxSecondsUnused && !tooMany) break;
        Remove(files[i].path);
        total -= files[i].size;
    }
}

// From any thread.
std::shared_ptr<const Bundle> OpenCached(const BundleVersion& version, int64_t now) {
    const fs::path file = FileOf(version);
    bool known;
    {
        // Held just for the look-up, so that other threads needn't wait while a large file is read
        // and hashed.
        const std::lock_guard lock(checkedMutex);
        known = checked.contains(file.string());
    }
    std::error_code ignored;
    if (!fs::exists(file, ignored)) return nullptr;
    const auto bytes = known ? std::nullopt : Files::Read(file);
    // A file that can't be read is treated like one with the wrong hash. Removing it makes room
    // for a fresh download.
    if (!known && (!bytes || Hash::Of(*bytes) != version.hash)) {
        Log::Warning("The stored bundle {0} is damaged, and counts as missing", version.name);
        Remove(file);
        return nullptr;
    }
    Touch(file, now);
    const std::lock_guard lock(checkedMutex);
    checked.insert(file.string());
    return Bundle::Open(file);
}

struct Stored {
    std::shared_ptr<const Bundle> archive;
    std::string error;
    int diskError = 0;
};

// From any thread.
Stored Store(const BundleVersion& version, const std::string& bytes, int64_t now) {
    // Checked before writing, so damaged data never reaches the folder.
    if (Hash::Of(bytes) != version.hash) return {nullptr, "The file " + version.name + " arrived damaged"};
    if (!Files::Write(FileOf(version), bytes)) {
        // Saved at once, since building the message may allocate memory and change errno.
        const int diskError = errno;
        return {nullptr, "The file " + version.name + " can't be stored", diskError};
    }
    // Must come before Trim, which then finds the new file with an age of 0 seconds, so it doesn't
    // count as expired.
    Touch(FileOf(version), now);
    Trim(now);
    auto archive = OpenCached(version, now);
    return {archive, archive ? "" : "The file " + version.name + " is no bundle"};
}

}  // namespace

// --- BundleRequest ---------------------------------------------------------------------------------------

struct BundleRequest::State {
    BundleVersion version;
    HttpRequest download;
    // Set once download holds a real request; until then Progress gives 0 without asking it.
    bool downloads = false;
    std::string error;
    int diskError = 0;
    std::shared_ptr<AssetBundle> bundle;
    Signal ended;

    // The results are in place before the signal is raised, because whoever waits for it reads
    // them next.
    void Finish(Stored stored) {
        bundle = AssetBundle::Open(std::move(stored.archive), version.name);
        error = std::move(stored.error);
        diskError = stored.diskError;
        ended.Raise();
    }
};

bool BundleRequest::IsDone() const { return state_->ended.IsEnded(); }
bool BundleRequest::IsFailed() const { return !state_->error.empty(); }
const std::string& BundleRequest::Error() const { return state_->error; }
int BundleRequest::DiskError() const { return state_->diskError; }
// A failed request is done as well, and so gives 1.
float BundleRequest::Progress() const {
    return IsDone() ? 1 : state_->downloads ? state_->download.Progress() : 0;
}
std::shared_ptr<AssetBundle> BundleRequest::Bundle() const { return state_->bundle; }
Signal BundleRequest::Ended() const { return state_->ended; }

// --- BundleCache -----------------------------------------------------------------------------------------

BundleRequest BundleCache::Request(std::string_view address, BundleVersion version) {
    BundleRequest request;
    request.state_ = std::make_shared<BundleRequest::State>();
    const auto state = request.state_;
    state->version = std::move(version);
    // The routine holds the state too, so it can finish even if the caller drops the request. The
    // time is taken once, here, and serves for opening, storing and trimming.
    Routines::Start([state, address = std::string(address), now = Now()]() -> Routine {
        const auto& version = state->version;
        // Has only looks whether the file exists, which spares a worker when there is nothing to
        // open. If the file turns out damaged, control falls through to the download.
        if (Has(version)) {
            const auto cached = co_await Worker([=] { return OpenCached(version, now); });
            if (cached && *cached) {
                state->Finish({*cached, {}});
                co_return;
            }
        }
        state->download = Http::Get(address, StallTime);
        state->downloads = true;
        co_await state->download;
        if (state->download.IsFailed()) {
            state->Finish({nullptr, state->download.Error()});
            co_return;
        }
        const auto stored =
            co_await Worker([=, download = state->download] { return Store(version, download.Body(), now); });
        // The worker's result is itself optional. An empty one becomes a failure with a message,
        // so that the request still ends.
        state->Finish(stored.value_or(Stored{nullptr, "There is no memory for " + version.name}));
    });
    return request;
}

std::shared_ptr<AssetBundle> BundleCache::RequestAndWait(std::string_view address,
                                                         const BundleVersion& version) {
    Stored found{OpenCached(version, Now()), {}};
    if (!found.archive) {
        const HttpRequest download = Http::GetAndWait(address, StallTime);
        found =
            download.IsFailed() ? Stored{nullptr, download.Error()} : Store(version, download.Body(), Now());
    }
    if (!found.archive) Log::Error("The bundle {0} can't be loaded: {1}", version.name, found.error);
    return AssetBundle::Open(std::move(found.archive), version.name);
}

bool BundleCache::Has(const BundleVersion& version) {
    std::error_code ignored;
    return fs::exists(FileOf(version), ignored);
}

void BundleCache::MarkUsed(const BundleVersion& version) { Touch(FileOf(version), Now()); }

void BundleCache::DropOtherVersions(const BundleVersion& version) {
    const fs::path kept = FileOf(version);
    std::error_code ignored;
    std::vector<fs::path> others;
    // The folder belongs to one bundle name, so whatever else lies in it is another version. If
    // there is no folder, the loop has nothing to do.
    for (const auto& entry : fs::directory_iterator(FolderOf(version), ignored))
        if (entry.path() != kept) others.push_back(entry.path());
    for (const fs::path& file : others) Remove(file);
}

void BundleCache::SetLimits(int64_t bytes, int64_t secondsUnused) {
    maxBytes = bytes;
    maxSecondsUnused = secondsUnused;
    // The new limits take effect at once, not just with the next download.
    Trim(Now());
}

}  // namespace engine
