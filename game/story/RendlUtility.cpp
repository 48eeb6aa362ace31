/*
 * Looks up a language's story code in the text master data and derives chapter names from the
 * files in the story folder.
 */
#include "game/story/RendlUtility.h"

#include "data/masterdata/TextMstDataManager.h"
#include "engine/assets/Resources.h"

namespace game {

std::string RendlUtility::GetRendlLanguage(int32_t languageId) {
    const LanguageData* language = TextMstDataManager::Instance()->GetLanguageData(languageId);
    return language ? language->RendlLang : "";
}

std::vector<std::string> RendlUtility::GetAllChapterList() {
    constexpr std::string_view Extension = ".story";
    std::vector<std::string> chapters;
    for (std::string& name : engine::Resources::List(ChapterFolder)) {
        if (!name.ends_with(Extension)) continue;
        // Cuts the extension off in place: "Story0000012.story" becomes "Story0000012".
        name.resize(name.size() - Extension.size());
        chapters.push_back(std::move(name));
    }
    return chapters;
}

}  // namespace game
