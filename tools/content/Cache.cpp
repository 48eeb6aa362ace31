/*
 * Stores results in files named by the hash of their inputs, so changed inputs lead to another
 * file and nothing has to be invalidated. Get asks Find, makes the result on a miss and hands it
 * to Keep. Find also renews the file times by which Prune tells what is still in use.
 */
#include "tools/content/Cache.h"

#include <chrono>

#include "engine/base/Hash.h"
#include "engine/system/Files.h"

namespace content {

using Time = std::filesystem::file_time_type;
constexpr auto Day = std::chrono::hours(24);

std::filesystem::path Cache::FileOf(std::string_view inputs) const {
    const std::string name = engine::Hash::Of(inputs).ToText();
    // A hash "ab12..." lies at made/ab/12...
    return folder_ / "made" / name.substr(0, 2) / name.substr(2);
}

std::optional<std::string> Cache::Find(std::string_view inputs) const {
    const std::filesystem::path file = FileOf(inputs);
    auto kept = engine::Files::Read(file);
    std::error_code ignored;
    const Time now = Time::clock::now();
    // Renewing at most once a day spares a write on most hits, and a day matters little against
    // the 30 of Prune.
    if (kept && now - std::filesystem::last_write_time(file, ignored) > Day)
        std::filesystem::last_write_time(file, now, ignored);
    return kept;
}

void Cache::Keep(std::string_view inputs, std::string_view made) const {
    engine::Files::Write(FileOf(inputs), made);  // without a place to keep it, the next build makes it again
}

std::string Cache::Get(std::string_view inputs, const std::function<std::string()>& make) const {
    // No lock is held, so two threads that miss the same inputs at once both make the result.
    if (auto kept = Find(inputs)) return std::move(*kept);
    std::string made = make();
    Keep(inputs, made);
    return made;
}

void Cache::Prune() const {
    std::error_code ignored;
    std::filesystem::recursive_directory_iterator entries(folder_ / "made", ignored);
    const Time oldest = Time::clock::now() - 30 * Day;
    for (const auto& entry : entries)
        if (entry.is_regular_file(ignored) && entry.last_write_time(ignored) < oldest)
            std::filesystem::remove(entry.path(), ignored);
}

}  // namespace content
