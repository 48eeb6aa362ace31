/*
 * Checks typed text for unwanted characters and banned words, working on UTF-16 units with ICU.
 * IsValid first compares the text with a cleaned copy, and refuses it at once if they differ.
 * Otherwise it puts the text in lower case, gathers the languages of its characters through
 * LanguageOf, and searches the list that ListOf names for each. The lists are read in the
 * constructor.
 */
#include "framework/shared/CheckNGWord.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"

using icu::UnicodeString;

namespace game {
namespace {

using Language = CheckNGWord::Language;

// ICU's test covers the separators of Unicode but not control characters such as tab and line
// feed, hence the ranges in front.
bool IsSpace(char16_t c) { return (c >= 0x9 && c <= 0xd) || c == 0x85 || u_isJavaSpaceChar(c); }
// Spaces, and characters without any width. They are dropped at both ends of a text.
bool IsInvisible(char16_t c) { return IsSpace(c) || c == 0x180e || c == 0x200b || c == 0xfeff; }

// Letters and digits of every script, with the marks on them.
bool FitsName(char16_t c) {
    // The mask takes in connecting punctuation, so the underscore has to be ruled out by itself. A
    // character beyond 0xFFFF comes as two surrogates, which are no letters, and so doesn't fit.
    return c != '_' && (U_GET_GC_MASK(c) & (U_GC_L_MASK | U_GC_MN_MASK | U_GC_ND_MASK | U_GC_PC_MASK));
}

template <class Test>
UnicodeString Without(const UnicodeString& text, Test isUnwanted) {
    UnicodeString kept;
    for (int32_t i = 0; i < text.length(); ++i)
        if (!isUnwanted(text[i])) kept.append(text[i]);
    return kept;
}

UnicodeString WithoutSpaces(const UnicodeString& text) {
    int32_t begin = 0, end = text.length();
    while (begin < end && IsInvisible(text[begin])) ++begin;
    while (end > begin && IsInvisible(text[end - 1])) --end;
    // Inside the text only spaces go: a 0x200b between two letters stays, while one at an end was
    // cut off above.
    return Without(text.tempSubStringBetween(begin, end), IsSpace);
}

// The first range that holds a character decides. French, Spanish, Italian and Vietnamese have no range of
// their own, so their lists are never searched.
Language LanguageOf(char16_t c) {
    // The order matters where ranges overlap: 0xe9 counts as German, though the row from 0xc0 to
    // 0x2af holds it too, while 0x15f gets as far as Turkish.
    constexpr struct {
        char16_t first, last;
        Language language;
    } scripts[] = {
        {0x4e00, 0x9fa5, Language::CH}, {'A', 'Z', Language::EN},       {'a', 'z', Language::EN},
        {0x3040, 0x30ff, Language::JP}, {0x31f0, 0x31ff, Language::JP}, {0xc0, 0xff, Language::GERMAN},
        {0x400, 0x52f, Language::RU},   {0xe00, 0xe7f, Language::TH},   {0x600, 0x6ff, Language::ARB},
        {0x750, 0x77f, Language::ARB},  {0xc0, 0x2af, Language::TR},    {0x1e00, 0x1eff, Language::TR},
    };
    for (const auto& script : scripts)
        if (c >= script.first && c <= script.last) return script.language;
    return Language::NONE;
}

const char* ListOf(Language language) {
    // Indexed by the value of Language, so both must keep the same order. Chinese and English
    // share one list.
    constexpr const char* Keys[] = {"",   "CN&EN", "CN&EN", "JP", "DE1", "FR", "RU",
                                    "TH", "VN",    "ARB",   "ES", "IT",  "TR"};
    return Keys[static_cast<size_t>(language)];
}

}  // namespace

CheckNGWord::CheckNGWord() {
    const auto file = engine::Assets::Load<engine::TextAsset>("Common/NGWord");
    if (!file) return;
    try {
        const auto json = nlohmann::json::parse(file->bytes);
        // The first list of a language stays if another follows. Lists read before an entry that
        // throws are kept as well.
        for (const auto& list : json.at("NGWordDataList"))
            words_.try_emplace(list.at("Language").get<std::string>(),
                               list.at("WordList").get<std::vector<std::string>>());
    } catch (const nlohmann::json::exception& error) {
        engine::Log::Error("The banned words in Common/NGWord can't be read: {0}", error.what());
    }
}

std::string CheckNGWord::TrimSpace(std::string_view text) {
    std::string trimmed;
    return WithoutSpaces(UnicodeString::fromUTF8(text)).toUTF8String(trimmed);
}

CheckNGWord::Result CheckNGWord::IsValid(std::string_view utf8, bool isName) const {
    UnicodeString text = UnicodeString::fromUTF8(utf8);
    UnicodeString fitting = WithoutSpaces(text);
    if (isName) fitting = Without(fitting, [](char16_t c) { return !FitsName(c); });
    Result result;
    // One dropped character is enough: "a b" becomes "ab" and is refused, with the index still at
    // -1 and no word.
    result.IsContainNgWord = fitting != text;
    if (result.IsContainNgWord) return result;

    // The root locale keeps the result the same on every device; Turkish rules would turn "I" into
    // a dotless letter. A hit's index refers to this lowered text, and list words match only if
    // they are in lower case.
    text.toLower(icu::Locale::getRoot());
    std::vector<Language> languages;
    for (int32_t i = 0; i < text.length(); ++i) {
        const Language language = LanguageOf(text[i]);
        if (language != Language::NONE && std::ranges::find(languages, language) == languages.end())
            languages.push_back(language);
    }
    for (const Language language : languages) {
        const auto list = words_.find(ListOf(language));
        if (list == words_.end()) continue;
        // The order of the list decides which word is reported, not the place in the text.
        for (const std::string& word : list->second)
            if (const int32_t index = text.indexOf(UnicodeString::fromUTF8(word)); index >= 0)
                return {true, index, word, language};
    }
    return result;
}

}  // namespace game
