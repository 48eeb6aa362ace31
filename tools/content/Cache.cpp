#include "tools/content/Cache.h"

#include <chrono>

#include "engine/Files.h"
#include "engine/Hash.h"

namespace content {

using Time = std::filesystem::file_time_type;
constexpr auto Day = std::chrono::hours(24);

std::string Cache::Get(std::string_view inputs, const std::function<std::string()>& make) const {
    const std::string name = engine::Hash::Of(inputs).ToText();
    const std::filesystem::path file = folder_ / name.substr(0, 2) / name.substr(2);
    if (auto kept = engine::Files::Read(file)) {
        std::error_code ignored;
        const Time now = Time::clock::now();
        if (now - std::filesystem::last_write_time(file, ignored) > Day)
            std::filesystem::last_write_time(file, now, ignored);
        return std::move(*kept);
    }
    std::string made = make();
    engine::Files::Write(file, made);  // without a place to keep it, the next build makes it again
    return made;
}

void Cache::Prune() const {
    std::error_code ignored;
    std::filesystem::recursive_directory_iterator entries(folder_, ignored);
    const Time oldest = Time::clock::now() - 30 * Day;
    for (const auto& entry : entries)
        if (entry.is_regular_file(ignored) && entry.last_write_time(ignored) < oldest)
            std::filesystem::remove(entry.path(), ignored);
}

}  // namespace content
