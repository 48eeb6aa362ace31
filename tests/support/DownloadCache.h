#pragma once

#include <filesystem>

// What the first player has downloaded serves those of the next tests, until the content is made anew. It
// lies in the build's folder "downloaded". They get links, since the game never writes into a file that is
// there; what is missing or outdated they download like everybody.
class DownloadCache {
public:
    // Both name what the game has written: Driver::GameData().
    static void GiveTo(const std::filesystem::path& data);
    static void TakeFrom(const std::filesystem::path& data);
};
