#include "tests/support/DownloadCache.h"

#include <unistd.h>

#include <string>

#include "engine/system/Files.h"
#include "engine/system/Settings.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* BundleList = "Cached AssetBundles";  // a setting of DataStorage's

fs::path Program() { return fs::read_symlink("/proc/self/exe").parent_path(); }
fs::path Kept() { return Program() / "downloaded"; }

bool IsKept() {
    std::error_code error;
    const auto kept = fs::last_write_time(Kept(), error);
    return !error && kept > fs::last_write_time(Program() / "content.made", error);
}

void Link(const fs::path& from, const fs::path& to) {
    for (const char* folder : {"cache/bundles", "master_data", "sounds"}) {
        std::error_code error;
        fs::create_directories((to / folder).parent_path(), error);
        const auto copy = [&](fs::copy_options how) {
            fs::copy(from / folder, to / folder, fs::copy_options::recursive | how, error);
        };
        copy(fs::copy_options::create_hard_links);
        if (error) copy(fs::copy_options::skip_existing);  // from one disk to another there are no links
    }
}

}  // namespace

void DownloadCache::GiveTo(const fs::path& data) {
    if (!IsKept() || fs::exists(data / "sounds")) return;
    Link(Kept(), data);
    if (const auto list = engine::Files::Read(Kept() / BundleList))
        engine::Settings::SetString(BundleList, *list);
}

void DownloadCache::TakeFrom(const fs::path& data) {
    if (IsKept()) return;
    // Other tests may do the same, or read the folder. So the outdated one is renamed before it is removed:
    // half removed, it would look new.
    const fs::path taken = Kept() += "-" + std::to_string(getpid()),
                   outdated = fs::path(taken) += "-outdated";
    Link(data, taken);
    engine::Files::Write(taken / BundleList, engine::Settings::GetString(BundleList));
    std::error_code ignored;
    if (!IsKept()) {
        fs::rename(Kept(), outdated, ignored);
        fs::rename(taken, Kept(), ignored);
    }
    for (const fs::path& folder : {taken, outdated}) fs::remove_all(folder, ignored);
}
