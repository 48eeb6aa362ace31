/*
 * Measures how long it takes to open a bundle of a thousand files, and beside it a bare read of a
 * file as large as the index is reckoned to be. Both use a temporary bundle that is written before
 * the timed loop and removed after it.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/system/Files.h"

using namespace engine;

// Opening a bundle, compared with reading as many bytes as its index has.
namespace {

struct BundleFile {
    std::filesystem::path path = std::filesystem::temp_directory_path() / "hexhaven-bench.bundle";
    size_t indexSize = 0;

    BundleFile() {
        std::vector<Bundle::File> files;
        for (int i = 0; i < 1000; ++i) {
            files.push_back(
                {"assets/assetbundleresources/chara/chara_" + std::to_string(10000 + i) + "/icon.png",
                 std::string(10000, static_cast<char>(i))});
            // Each name has 54 characters, so an entry counts 54 + 26 = 80 bytes and the index
            // 80,000. The contents come to 10 million, so an Open that read them, too, would stand
            // out clearly.
            indexSize += files.back().name.size() + 26;
        }
        Files::Write(path, Bundle::Write(std::move(files)));
    }
    ~BundleFile() { std::filesystem::remove(path); }
};

void BareReadOfAnIndex(benchmark::State& state) {
    const BundleFile file;
    // Replaces the bundle by plain bytes of the index's size.
    Files::Write(file.path, std::string(file.indexSize, 'x'));
    for (auto _ : state) benchmark::DoNotOptimize(Files::Read(file.path));
}
BENCHMARK(BareReadOfAnIndex)->Unit(benchmark::kMicrosecond);

void OpenBundleOfThousandAssets(benchmark::State& state) {
    // Made outside the loop, so that its start isn't timed.
    Engine engine({.headless = true});
    const BundleFile file;
    for (auto _ : state) benchmark::DoNotOptimize(AssetBundle::Open(file.path, "bench"));
}
BENCHMARK(OpenBundleOfThousandAssets)->Unit(benchmark::kMicrosecond);

}  // namespace
