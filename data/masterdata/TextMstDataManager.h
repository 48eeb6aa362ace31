#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/util/ThreadSingleton.h"

namespace game {

class MasterTable;

// A language and all that depends on it. What its row leaves out has the values below, which are those for
// English.
struct LanguageData {
    int32_t Id = 0;                // as it stands in the player's options
    std::string Name;              // as language lists show it
    std::string Locale = "en";     // "zh-TW"
    std::string RendlLang = "en";  // for the player of the stories, and in addresses of the game's own pages
    std::string RefColumnName;     // the column of the text tables

    // There are several versions of the pictures with words in them. These say which one to show, of the
    // titles of draws and of drawn heroes, the label of the battle's AUTO, and the game's logo.
    std::string BannerTitle = "us", HeroTitle = "us", AutoLabel = "us", Logo = "en";
    std::string LegalTexts = "en";  // the same for the legal texts
    bool HasPaymentLaws = false;    // two more pages in the help, as the law of the country wants them
    float FooterFont = 0;           // 0: as in the layout

    std::string ChatChannel = "English";  // where new players chat: GlobalChannelType_…
    // The game's pages on other sites, by their names under "community" in "deployment.json", and the one for
    // which the options have a button.
    std::vector<std::string> Community{"facebook", "instagram", "twitter", "youtube"};
    std::string SocialPage = "facebook";
    bool AsksForReview = true;  // in the store, of those who like the game
};

// The language of the player; English if the table lacks it.
const LanguageData& PlayerLanguage();

enum class TipsTable : int32_t { Scenario = 0, Character = 1, Ingame = 2, Other = 3 };

// The texts of the game by id, in every language. Some come with the game, to be shown before anything is
// downloaded; those of the master data take their place. The text "Language_locale" is the language's own
// locale, for code that only reads texts.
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
