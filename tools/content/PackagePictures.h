#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "tools/content/Cache.h"

namespace content {

// The pictures of the art packages, as SVG, by names such as "emoji:dragon" (art/packages/draw.mjs has them
// all). The packages are installed when one is asked for that no build on this machine has used before.
class PackagePictures {
public:
    // `folder` holds the packages' lock file and the script that draws from them.
    PackagePictures(std::filesystem::path folder, const Cache& cache);

    static bool IsName(std::string_view text);
    void Fetch(const std::set<std::string>& names);
    // Of a name that was fetched; empty when the packages have no such picture.
    const std::string& Get(const std::string& name) const { return pictures_.at(name); }

private:
    std::filesystem::path Install() const;

    std::filesystem::path folder_;
    const Cache& cache_;
    std::string version_;
    std::map<std::string, std::string> pictures_;
};

}  // namespace content
