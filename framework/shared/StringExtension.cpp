/*
 * Looks up localized texts and offers helpers for parsing, splitting, capitals and encodings.
 * Localize and HasLocalize share Find, which needs a ParameterManager for the language; where it
 * finds nothing, Localize gives the id back as the text. The work on capitals and encodings goes
 * through ICU's UTF-16 strings.
 */
#include "framework/shared/StringExtension.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "engine/base/FromText.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"

namespace game {
namespace {

// The text as it stands in the table, when the id names one.
bool Find(std::string_view textId, std::string& text) {
    const ParameterManager* parameters = ParameterManager::Instance();
    if (!parameters || textId.empty() || textId == "0") return false;
    bool isExist = false;
    text = GameHooks::Get().GetLocalizeText(parameters->GameOptions.LanguageIndex, textId, isExist);
    return isExist;
}

template <class Number>
Number ToNumber(std::string_view text, Number otherwise) {
    // The fallback is also the target: if FromText writes nothing, it is returned unchanged.
    engine::FromText(text, otherwise);
    return otherwise;
}

bool IsInWord(UChar32 letter) {
    return u_isalnum(letter) || letter == '\'' || (U_MASK(u_charType(letter)) & U_GC_M_MASK);
}

}  // namespace

std::string StringExtension::Localize(std::string_view textId) {
    std::string text;
    if (!Find(textId, text)) return std::string(textId);
    return BreakLines(std::move(text));
}

bool StringExtension::HasLocalize(std::string_view textId) {
    std::string text;
    return Find(textId, text);
}

std::string StringExtension::BreakLines(std::string text) {
    // A backslash followed by n, two characters, becomes one newline; stepping on by one passes
    // the newline just put in.
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at) text.replace(at, 2, "\n");
    return text;
}

int32_t StringExtension::ToInt(std::string_view text, int32_t otherwise) { return ToNumber(text, otherwise); }
int64_t StringExtension::ToLong(std::string_view text, int64_t otherwise) {
    return ToNumber(text, otherwise);
}
float StringExtension::ToFloat(std::string_view text, float otherwise) { return ToNumber(text, otherwise); }

std::vector<std::string_view> StringExtension::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    // For "a,,b" split at the comma this gives a, an empty part and b; empty text gives one empty
    // part. The parts point into the caller's text and must not outlive it.
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

std::string StringExtension::ToTitleCase(std::string_view text) {
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(text);
    icu::UnicodeString result;
    for (int32_t at = 0; at < all.length();) {
        const UChar32 first = all.char32At(at);
        int32_t end = all.moveIndex32(at, 1);
        if (!u_isalpha(first)) {
            result += first;
            at = end;
            continue;
        }
        while (end < all.length() && IsInWord(all.char32At(end))) end = all.moveIndex32(end, 1);
        icu::UnicodeString word = all.tempSubStringBetween(at, end);
        icu::UnicodeString capitals = word;
        // A word wholly in capitals keeps them: "NASA hELLO" becomes "NASA Hello".
        if (word != capitals.toUpper(icu::Locale::getRoot())) word.toLower(icu::Locale::getRoot());
        // The first letter may take two UTF-16 units, so its real length is replaced.
        word.replace(0, U16_LENGTH(word.char32At(0)), u_totitle(first));
        result += word;
        at = end;
    }
    std::string utf8;
    return result.toUTF8String(utf8);
}

std::string StringExtension::ToBytes(std::string_view text, const char* encoding) {
    if (!encoding) return std::string(text);
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(text);
    // The first call, without a buffer, gives only the length needed; the second fills exactly
    // that many bytes.
    std::string bytes(all.extract(0, all.length(), nullptr, 0, encoding), '\0');
    all.extract(0, all.length(), bytes.data(), static_cast<uint32_t>(bytes.size()), encoding);
    return bytes;
}

int32_t StringExtension::GetWordCountForMessage(std::string_view text) {
    // The count is in bytes, so in UTF-8 a character outside ASCII adds two or more.
    return static_cast<int32_t>(text.size());
}

}  // namespace game
