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

// A language and all that differs with it. What its row leaves out is as here, which is right for English.
struct LanguageData {
    int32_t Id = 0;                // as it stands in the player's options
    std::string Name;              // as language lists show it
    std::string Locale = "en";     // "zh-TW"
    std::string RendlLang = "en";  // for the player of the stories, and in addresses of the game's own pages
    std::string RefColumnName;     // the column of the text tables

    // How names of pictures end that have words in them: the titles of draws and of drawn heroes, the label
    // of the battle's AUTO, the game's logo.
    std::string BannerTitle = "us", HeroTitle = "us", AutoLabel = "us", Logo = "en";
    std::string LegalTexts = "en";  // the same for the texts that come with the game
    bool HasPaymentLaws = false;    // two more pages in the help, as the law of the country wants them
    float FooterFont = 0;           // 0: as in the layout

    std::string ChatChannel = "English";  // where new players chat: GlobalChannelType_…
    // The game's pages in other places, by their names in the settings, and the one that the options lead to.
    std::vector<std::string> Community{"facebook", "instagram", "twitter", "youtube"};
    std::string SocialPage = "facebook";
    bool AsksForReview = true;  // in the store, of those who like the game
};

// The player's own; English for one that the list doesn't know.
const LanguageData& PlayerLanguage();

enum class TipsTable : int32_t { Scenario = 0, Character = 1, Ingame = 2, Other = 3 };

// The texts of the game by id, in every language. Some come with the game, so that it can speak before
// anything is downloaded; those of the master data take their place. The text "Language_locale" is the
// language's own locale, for whoever asks for texts alone.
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
