#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "tools/content/Bundles.h"
#include "tools/content/Cache.h"
#include "tools/content/OutputFolder.h"

namespace content {

// What every function that makes files needs: the sources, and the folders for the results.
struct BuildContext {
    BuildContext(const std::filesystem::path& sources, const std::filesystem::path& output, Cache cache)
        : sources(sources),
          resources(output / "resources"),
          server(output / "content-server"),
          bundles(sources / "bundles.csv"),
          cache(std::move(cache)) {}

    // An asset by the path that the client loads it by, and the extension of its type. It goes into the
    // bundle of its folder, or into the resources when there is none.
    void AddAsset(const std::string& path, std::string_view extension, const std::string& bytes) {
        if (bundles.Add(path, extension, bytes)) return;
        resources.Write((extension == ".xml" ? "layouts/" : "") + path + std::string(extension), bytes);
    }

    std::filesystem::path sources;  // content/
    OutputFolder resources;         // what the client finds beside its program
    OutputFolder server;            // what it downloads, as the content server offers it
    Bundles bundles;
    Cache cache;
};

}  // namespace content
