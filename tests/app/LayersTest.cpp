#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>
#include <vector>

#include "tests/support/TestFiles.h"

namespace {

// What lies lower stands first; the folders of one line may use each other.
// clang-format off
const std::vector<std::vector<std::string>> Layers{
    {"engine/base"},
    {"engine/system"},
    {"engine/objects"},
    {"engine/assets"},
    {"engine/sound"},
    {"engine/render"},
    {"engine/graphics"},
    {"engine/motion"},
    {"engine/controls"},
    {"engine"},
    {"framework/util"},
    {"framework/shared"},
    {"framework/widget"},
    {"framework/dialog"},
    {"framework/scene"},
    {"framework"},
    {"data"},
    {"tools/content"},
    {"sdk"},
    {"game/assets", "game/sound"},
    {"game/reward"},
    {"game/avatar"},
    {"game/tutorial"},
    {"game/board"},
    {"game/story"},
    {"game/battle"},
    {"game/chara"},
    {"game/battlescreen"},
    {"game/town"},
    {"game/quest"},
    {"game/arena"},
    {"game/gacha", "game/shop", "game/item"},
    {"game/social"},
    {"game/options"},
    {"game/home"},
    {"game/boot"},
    {"game/devtools"},
    {"localserver"},
    {"app"},
};
// clang-format on

// -1 for what has no layer.
int LayerOf(const std::string& path) {
    for (size_t i = 0; i < Layers.size(); ++i)
        for (const std::string& folder : Layers[i])
            if (path.starts_with(folder + "/")) return static_cast<int>(i);
    return -1;
}

TEST(LayersTest, NothingIncludesWhatLiesAboveIt) {
    const std::filesystem::path root = TestFiles().parent_path();
    const std::regex include("#include \"([^\"]+)\".*");
    int files = 0;
    for (const char* top : {"engine", "framework", "data", "tools", "sdk", "game", "localserver"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / top)) {
            if (!entry.is_regular_file() || entry.path().extension() == ".md") continue;
            const std::string path = entry.path().lexically_relative(root).generic_string();
            const int layer = LayerOf(path);
            EXPECT_GE(layer, 0) << path << " lies in a folder that has no place among the layers yet";
            std::ifstream text(entry.path());
            std::smatch found;
            for (std::string line; std::getline(text, line);)
                if (std::regex_match(line, found, include))
                    EXPECT_LE(LayerOf(found[1]), layer)
                        << path << " includes " << found[1] << ", which lies above it";
            ++files;
        }
    EXPECT_GT(files, 100);
}

}  // namespace
