/*
 * Loads the languages and the texts of the game and finds a text by language and id. The position
 * of a language in languageList_ ties the two together: each text id has a vector with one entry
 * per language in that order. So the languages must be complete before AddTexts runs, which
 * SetupDefault sees to, and SetupFromMstData then lays the master data's texts over the default
 * ones.
 */
#include "data/masterdata/TextMstDataManager.h"

#include "data/masterdata/MstDataManager.h"
#include "engine/assets/Resources.h"
#include "engine/base/FromText.h"
#include "engine/base/Log.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

LanguageData ReadLanguage(const MasterRecord& record) {
    LanguageData language;
    // An empty column is skipped so that the default in LanguageData survives; otherwise the type
    // of the field decides how the text is converted.
    const auto read = [&](const char* column, auto& value) {
        if (const std::string text = record.GetStringValue(column); !text.empty())
            engine::FromText(text, value);
    };
    read("s_id", language.Id);
    read("s_name", language.Name);
    read("s_locale", language.Locale);
    read("s_rendl_lang", language.RendlLang);
    read("s_column", language.RefColumnName);
    read("s_banner", language.BannerTitle);
    read("s_hero", language.HeroTitle);
    read("s_auto", language.AutoLabel);
    read("s_logo", language.Logo);
    read("s_legal", language.LegalTexts);
    read("s_payment_laws", language.HasPaymentLaws);
    read("s_footer_font", language.FooterFont);
    read("s_channel", language.ChatChannel);
    read("s_community", language.Community);
    read("s_social", language.SocialPage);
    read("s_review", language.AsksForReview);
    return language;
}

}  // namespace

const LanguageData& PlayerLanguage() {
    // For a language that the table doesn't have.
    static const LanguageData unknown{.ChatChannel = "FreeTalk"};
    // The reference may point into languageList_, so it must not be kept across Clear or another
    // set-up.
    const auto* language = TextMstDataManager::Instance()->GetLanguageData(
        ParameterManager::Instance()->GameOptions.LanguageIndex);
    return language ? *language : unknown;
}

TextMstDataManager::TextMstDataManager() = default;
TextMstDataManager::~TextMstDataManager() = default;

void TextMstDataManager::Clear() {
    isReady_ = false;
    languageList_.clear();
    textDataList_.clear();
}

bool TextMstDataManager::SetupDefault() {
    MasterData& data = MstDataManager::Data();
    // The file is only loaded if its tables aren't there from an earlier set-up.
    if (!data.GetTable("language"))
        if (const auto bytes = engine::Resources::Read("master_text_default_data.bytes"))
            data.LoadDataFromDataArray(*bytes);
    const MasterTable* languages = data.GetTable("language");
    if (!languages) return false;
    for (const MasterRecord& record : languages->AllRecords()) {
        LanguageData language = ReadLanguage(record);
        // The first row with an id wins. A second set-up without Clear finds its languages already
        // there and logs this for each of them.
        if (GetLanguageData(language.Id)) {
            engine::Log::Warning("Warning! you regist data to same key point");
        } else {
            languageList_.push_back(std::move(language));
        }
    }
    // Stored like any other text, one locale per language in list order, so GetLocalizeText needs
    // no special case for it.
    std::vector<std::string>& locales = textDataList_["Language_locale"];
    locales.clear();
    for (const LanguageData& language : languageList_) locales.push_back(language.Locale);
    if (const MasterTable* texts = data.GetTable("default_text")) AddTexts(*texts);
    return true;
}

bool TextMstDataManager::SetupFromMstData() {
    Clear();
    if (!SetupDefault()) return false;
    // "default_text" has no underscore behind "text", so it isn't matched and read again here.
    // Where several tables share an id, the last one read wins.
    for (const auto& table : MstDataManager::Data().AllTables())
        if (table->Name().find("text_") != std::string::npos) AddTexts(*table);
    isReady_ = true;
    return true;
}

void TextMstDataManager::AddTexts(const MasterTable& table) {
    for (const MasterRecord& record : table.AllRecords()) {
        std::vector<std::string> texts;
        for (const LanguageData& language : languageList_)
            texts.push_back(record.GetStringValue(language.RefColumnName));
        // The whole vector is replaced, so a later row also overrides languages for which its own
        // column is empty.
        textDataList_.insert_or_assign(record.GetStringValue("s_text_id"), std::move(texts));
    }
}

const std::string& TextMstDataManager::GetLocalizeText(int32_t languageId, std::string_view textId,
                                                       bool& isExist) const {
    static const std::string none;
    const auto texts = textDataList_.find(textId);
    const LanguageData* language = GetLanguageData(languageId);
    isExist = language && texts != textDataList_.end();
    // The language points into languageList_, so the difference is its index: 2 for the third
    // language.
    return isExist ? texts->second[language - languageList_.data()] : none;
}

const LanguageData* TextMstDataManager::GetLanguageData(int32_t id) const {
    for (const LanguageData& language : languageList_)
        if (language.Id == id) return &language;
    return nullptr;
}

// The whole locale must match, case included: "zh" doesn't find "zh-TW".
const LanguageData* TextMstDataManager::GetLanguageDataByLocale(std::string_view locale) const {
    for (const LanguageData& language : languageList_)
        if (language.Locale == locale) return &language;
    return nullptr;
}

std::vector<std::string> TextMstDataManager::GetTipsTextIdList(TipsTable tableType) const {
    // In the order of TipsTable, whose value is the index: Ingame is 2 and reads
    // "text_Tips_ingame". A missing table gives an empty list.
    constexpr std::string_view names[] = {"text_Tips_scenario", "text_Tips_character", "text_Tips_ingame",
                                          "text_Tips_other"};
    std::vector<std::string> ids;
    if (const MasterTable* table = MstDataManager::Data().GetTable(names[static_cast<int>(tableType)]))
        for (const MasterRecord& record : table->AllRecords())
            ids.push_back(record.GetStringValue("s_text_id"));
    return ids;
}

}  // namespace game
