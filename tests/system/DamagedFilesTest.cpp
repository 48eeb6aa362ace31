/*
 * Hands every .json and .wav file below fuzz/found to its reader and expects nothing back.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/AudioClip.h"
#include "engine/Files.h"
#include "engine/SettingsFile.h"

using namespace engine;

// Files that once broke their reader. They are also a start for further fuzzing.
TEST(DamagedFilesTest, GiveNone) {
    const std::filesystem::path found = std::filesystem::path(TEST_FILES) / "fuzz/found";
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(found)) {
        const auto& file = entry.path();
        // value() throws if the file itself can't be read, so that doesn't pass for damaged
        // content that was turned down.
        if (file.extension() == ".json")
            EXPECT_FALSE(SettingsFile::Read(Files::Read(file).value())) << file, ++count;
        if (file.extension() == ".wav")
            EXPECT_FALSE(AudioClip::Read(Files::Read(file).value())) << file, ++count;
    }
    EXPECT_GT(count, 0);
}
