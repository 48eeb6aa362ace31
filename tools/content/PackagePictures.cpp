/*
 * Supplies SVG pictures by name, from the cache where possible and otherwise by running a Node
 * script. Fetch must come before Get, which throws for a name that was never fetched. The version
 * in the cache keys and in the install folder's name comes from the package files, so a change to
 * them leads to fresh pictures and a fresh install.
 */
#include "tools/content/PackagePictures.h"

#include <unistd.h>

#include <array>
#include <nlohmann/json.hpp>

#include "engine/base/Hash.h"
#include "tools/content/Command.h"
#include "tools/content/Sources.h"

namespace content {

constexpr std::array Files{"package.json", "package-lock.json", "draw.mjs"};

PackagePictures::PackagePictures(std::filesystem::path folder, const Cache& cache)
    : folder_(std::move(folder)), cache_(cache) {
    // version_ first gathers the contents of the three files and is then replaced by their hash.
    for (const char* file : Files) version_ += ReadSource(folder_ / file);
    version_ = engine::Hash::Of(version_).ToText();
}

bool PackagePictures::IsName(std::string_view text) {
    return text.starts_with("emoji:") || text.starts_with("icon:") || text.starts_with("portrait:");
}

void PackagePictures::Fetch(const std::set<std::string>& names) {
    std::string missing;
    for (const std::string& name : names) {
        if (auto kept = cache_.Find(version_ + name)) {
            pictures_[name] = std::move(*kept);
        } else {
            missing += name + "\n";
        }
    }
    // With all names in the cache, neither Node nor the packages are needed.
    if (missing.empty()) return;
    const auto drawn =
        nlohmann::json::parse(RunCommand({"node", (Install() / "draw.mjs").string()}, missing));
    for (const auto& [name, svg] : drawn.items()) {
        // A name without a picture becomes an empty string and isn't cached, so the next run asks
        // for it again.
        pictures_[name] = svg.is_string() ? svg.get<std::string>() : "";
        if (svg.is_string()) cache_.Keep(version_ + name, pictures_[name]);
    }
}

std::filesystem::path PackagePictures::Install() const {
    const auto installed = cache_.Folder() / ("packages-" + version_);
    if (std::filesystem::exists(installed)) return installed;
    // Under another name until it is complete, since other builds may look for it at the same time.
    auto fresh = installed;
    fresh += "." + std::to_string(getpid());
    std::filesystem::create_directories(fresh);
    for (const char* file : Files) std::filesystem::copy_file(folder_ / file, fresh / file);
    RunCommand({"npm", "ci", "--no-audit", "--no-fund", "--ignore-scripts"}, {}, fresh);
    std::error_code othersWereFirst;
    // When another build has put its folder there first, the rename fails, and this copy is
    // dropped in favour of that one.
    std::filesystem::rename(fresh, installed, othersWereFirst);
    if (othersWereFirst) std::filesystem::remove_all(fresh);
    return installed;
}

}  // namespace content
