#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/ThreadSingleton.h"

namespace game {

class MasterTable;

struct LanguageData {
    int32_t Id = 0;             // as it stands in the player's options
    std::string Name;           // as language lists show it
    std::string Locale;         // "ja"
    std::string RendlLang;      // for the player of the stories
    std::string RefColumnName;  // the column of the text tables
};

enum class TipsTable : int32_t { Scenario = 0, Character = 1, Ingame = 2, Other = 3 };

// The texts of the game by id, in every language. Some come with the game, so that it can speak before
// anything is downloaded; those of the master data take their place.
class TextMstDataManager : public ThreadSingleton<TextMstDataManager> {
public:
    TextMstDataManager();
    ~TextMstDataManager();

    bool IsReady() const { return isReady_; }  // the master data's texts are there

    void Clear();
    bool SetupDefault();
    bool SetupFromMstData();

    // Empty, with isExist false, when the text or the language is unknown.
    const std::string& GetLocalizeText(int32_t languageId, std::string_view textId, bool& isExist) const;
    const LanguageData* GetLanguageData(int32_t id) const;
    const LanguageData* GetLanguageDataByLocale(std::string_view locale) const;
    const std::vector<LanguageData>& LanguageList() const { return languageList_; }
    std::vector<std::string> GetTipsTextIdList(TipsTable tableType) const;

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    void AddTexts(const MasterTable& table);

    std::vector<LanguageData> languageList_;
    // Each id's texts in the order of the languages.
    std::unordered_map<std::string, std::vector<std::string>, Hash, std::equal_to<>> textDataList_;
    bool isReady_ = false;
};

}  // namespace game
