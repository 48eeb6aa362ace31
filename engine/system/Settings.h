#pragma once

#include <string>
#include <string_view>

namespace engine {

// What the game remembers on this device: whole numbers, real numbers and texts (UTF-8) by key. A key holds
// one type; reading another type gives the default. Save writes the changes to the disk, and so does the end
// of the game: all of them or, if the game is killed meanwhile, none.
class Settings {
public:
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetString(std::string_view key, std::string_view otherwise = {});
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    // Writes the file at once, and leaves the flush to a worker, so it can be called in any frame. False when
    // the file can't be written; what was saved before is then still whole.
    static bool Save();

private:
    friend class Engine;
    static void Load();  // a damaged file is set aside, with a log line
};

}  // namespace engine
