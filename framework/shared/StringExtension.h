#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"

namespace game {

// Texts by id, and small helpers for texts. All texts are UTF-8.
class StringExtension {
public:
    // The text of that id in the player's language. The id itself when there is none, so that a missing text
    // can be seen; "0" stands for no text and is never looked up.
    static std::string Localize(std::string_view textId);
    static bool HasLocalize(std::string_view textId);

    // Turns each backslash with an n, as the tables write it, into a line break.
    static std::string BreakLines(std::string text);

    // The whole text as a number, white space around it allowed; else `otherwise`. The decimal mark is a
    // point.
    static int32_t ToInt(std::string_view text, int32_t otherwise);
    static int64_t ToLong(std::string_view text, int64_t otherwise);
    static float ToFloat(std::string_view text, float otherwise);

    // The parts between the separators, empty ones included. They lie in the text.
    static std::vector<std::string_view> Split(std::string_view text, char separator);

    // "idle pose" becomes "Idle Pose"; words in capitals stay as they are.
    static std::string ToTitleCase(std::string_view text);
    // The text's bytes in an encoding known by name, such as "UTF-16LE"; in UTF-8 when none is given.
    static std::string ToBytes(std::string_view text, const char* encoding = nullptr);
    // The length that the server counts for messages: bytes of UTF-8.
    static int32_t GetWordCountForMessage(std::string_view text);
};

// StringExtension::Localize in short.
inline std::string Localize(std::string_view textId) { return StringExtension::Localize(textId); }
// With its places {0}, {1} … filled, as by engine::Format.
template <class Arg, class... Args>
std::string Localize(std::string_view textId, const Arg& arg, const Args&... args) {
    return engine::Format(Localize(textId), arg, args...);
}

}  // namespace game
