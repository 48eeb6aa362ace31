#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct RendlUtility {
    static constexpr const char* ChapterFolder = "Asset/Story";

    // The name that stories use for a language, such as "en"; empty for an unknown id.
    static std::string GetRendlLanguage(int32_t languageId);
    // The names of all chapters that come with the game.
    static std::vector<std::string> GetAllChapterList();
};

}  // namespace game
