#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Bundle.h"
#include "tools/content/OutputFolder.h"

namespace content {

class Cache;

// The asset bundles that the client downloads. bundles.csv tells which folders of assets lie in which.
class Bundles {
public:
    explicit Bundles(const std::filesystem::path& list);

    // False when the asset's folder is in no bundle.
    bool Add(const std::string& path, std::string_view extension, const std::string& bytes);
    // Writes the bundles with their list, assetbundlelist.json.
    void Write(OutputFolder& server, const Cache& cache) const;

private:
    std::map<std::string, std::string> folders_;  // folder of assets → bundle
    std::map<std::string, std::vector<engine::Bundle::File>> bundles_;
};

}  // namespace content
