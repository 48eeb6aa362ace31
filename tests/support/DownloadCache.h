#pragma once

#include <filesystem>

// Keeps the files that one test's game has downloaded for the games of later tests, until the content is made
// anew. They lie in the build's folder "downloaded".
class DownloadCache {
public:
    // `data` is the game's folder, Driver::GameData(). It gets hard links, since the game never writes into
    // an existing file. The game downloads missing and outdated files as usual.
    static void GiveTo(const std::filesystem::path& data);
    // Does nothing when there are files already, and the content hasn't been made anew since.
    static void TakeFrom(const std::filesystem::path& data);
};
