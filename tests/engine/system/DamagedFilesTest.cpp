/*
 * Feeds stored damaged files to the reader for their kind and expects a refusal instead of a
 * result.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/sound/AudioClip.h"
#include "engine/system/Files.h"
#include "engine/system/SettingsFile.h"
#include "tests/support/TestFiles.h"

using namespace engine;

// Files that once broke their reader. They are also a start for further fuzzing.
TEST(DamagedFilesTest, GiveNone) {
    const std::filesystem::path found = TestFiles() / "fuzz/found";
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(found)) {
        if (!entry.is_regular_file()) continue;
        ++count;
        // A file that can't be read throws here rather than counting as refused.
        const std::string bytes = Files::Read(entry.path()).value();
        // The extension picks the reader: .wav goes to AudioClip, the rest to SettingsFile.
        const bool isRead = entry.path().extension() == ".wav" ? AudioClip::Read(bytes) != nullptr
                                                               : SettingsFile::Read(bytes).has_value();
        EXPECT_FALSE(isRead) << entry.path();
    }
    // An empty folder would otherwise pass without testing anything.
    EXPECT_GT(count, 0);
}
