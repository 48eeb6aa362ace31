/*
 * Sorts assets into bundles by folder, then packs and writes these with a JSON list. The
 * constructor reads the folder list, Add collects files in memory, and Write packs what has been
 * collected by then, so it has to come after the last Add. The hash in the list is taken from the
 * same packed bytes that go to the server folder.
 */
#include "tools/content/Bundles.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"
#include "engine/base/Bytes.h"
#include "tools/content/Cache.h"
#include "tools/content/Csv.h"
#include "tools/content/Mistake.h"

namespace content {
namespace {

constexpr std::string_view Folder = "Production/AssetBundles/Android/";

// Packing takes a while, so bundles are cached by their content.
std::string Pack(const std::vector<engine::Bundle::File>& files, const Cache& cache) {
    engine::ByteWriter inputs;
    // The tag stands for the way of packing, which the key doesn't show otherwise: when
    // Bundle::Write changes its output, change the tag too, or old results come back.
    inputs.bytes = "bundle 1\n";
    for (const auto& file : files) {
        inputs.bytes += file.name + "\n";
        // The order of the files counts as well, so the same files added in another order are
        // packed again.
        inputs.Write(engine::Hash::Of(file.bytes));
    }
    return cache.Get(inputs.bytes, [&] { return engine::Bundle::Write(files); });
}

}  // namespace

Bundles::Bundles(const std::filesystem::path& list) {
    const Csv csv = Csv::Read(list);
    const size_t folder = csv.Column("folder"), bundle = csv.Column("bundle");
    for (const Csv::Record& record : csv.Records()) {
        const std::string& name = record.cells[folder];
        if (!name.starts_with("Asset/"))
            throw Mistake(list, record.row, "only folders below Asset/ can be downloaded");
        if (!folders_.emplace(name, record.cells[bundle]).second)
            throw Mistake(list, record.row, name + " is named twice");
    }
}

// "Asset/A/B/c" tries "Asset/A/B", then "Asset/A". A folder listed with a slash at its end is
// never found.
bool Bundles::Add(const std::string& path, std::string_view extension, const std::string& bytes) {
    // The innermost folder decides.
    for (size_t slash = path.rfind('/'); slash != path.npos && slash > 0;
         slash = path.rfind('/', slash - 1)) {
        const auto found = folders_.find(path.substr(0, slash));
        if (found == folders_.end()) continue;
        bundles_[found->second].push_back(
            {engine::AssetBundle::StemOf(path) + std::string(extension), bytes});
        return true;
    }
    return false;
}

void Bundles::Write(OutputFolder& server, const Cache& cache) const {
    nlohmann::ordered_json items = nlohmann::ordered_json::array();
    // The map is sorted by name, so the list doesn't depend on the order of assets. A bundle that
    // got no asset is neither written nor listed.
    for (const auto& [name, files] : bundles_) {
        const std::string bytes = Pack(files, cache);
        items.push_back({{"Path", name}, {"Hash", engine::Hash::Of(bytes).ToText()}});
        server.Write(std::string(Folder) + name, bytes);
    }
    server.Write(std::string(Folder) + "assetbundlelist.json",
                 nlohmann::ordered_json{{"CreatedTime", ""}, {"Items", items}}.dump(1) + "\n");
}

}  // namespace content
