#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// Files and folders by paths with "/". What can't be opened throws std::filesystem::filesystem_error, unless
// a function says otherwise.
class FileUtil {
public:
    // The folder for what can be fetched again, and paths below it.
    static std::string GetCacheRootPath();
    static std::string GetCachePath(std::string_view rootDirName, std::string_view subRelativePath = {});

    static std::optional<std::string> Read(std::string_view path);  // none when there is no such file
    static std::string ReadText(std::string_view path);  // UTF-8, without its mark; empty when there is none
    // False for no bytes, and when not all of them could be written.
    static bool Write(std::string_view bytes, std::string_view path);
    static bool WriteText(std::string_view text, std::string_view path);  // with a UTF-8 mark in front

    static bool IsExistFile(std::string_view path);
    static bool IsExistDirectory(std::string_view path);
    static void CreateDirectory(std::string_view path);  // with all above it
    static void DeleteDirectory(std::string_view dir);   // with everything in it
    static void DeleteFile(std::string_view path);
    // Appends the folder's files, then those of each folder in it.
    static void GetAllFiles(std::string_view dir, std::vector<std::string>& list);

    // "area_map/town_hall/file_name.png" becomes "AreaMap/TownHall/file_name.png".
    static std::string ConvertToCamelPath(std::string_view path);
};

}  // namespace game
