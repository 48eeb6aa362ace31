#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/util/Singleton.h"

namespace game {

// Whether others may read what a player has typed: no white space, no word of the lists in Common/NGWord, and
// in names nothing but letters and digits. Only the lists of the scripts that the text uses are searched.
class CheckNGWord : public Singleton<CheckNGWord> {
public:
    enum class Language : int32_t {
        NONE = 0,
        CH = 1,
        EN = 2,
        JP = 3,
        GERMAN = 4,
        FRANCE = 5,
        RU = 6,
        TH = 7,
        VN = 8,
        ARB = 9,
        ES = 10,
        IT = 11,
        TR = 12,
    };
    struct Result {
        bool IsContainNgWord = false;  // also for white space, and for symbols in names
        int32_t HitTextIndex = -1;     // in UTF-16 units
        std::string HitNgWord;         // in lower case; empty when no word of a list was found
        Language HitNgWordLang = Language::NONE;
    };
    Result IsValid(std::string_view text, bool isName) const;
    // Without any white space, inside and at the ends.
    static std::string TrimSpace(std::string_view text);

private:
    friend class Singleton<CheckNGWord>;
    CheckNGWord();

    std::map<std::string, std::vector<std::string>, std::less<>> words_;  // by the list's key
};

}  // namespace game
