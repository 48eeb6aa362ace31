/*
 * Reads story texts into chapters, and registers them as an asset type. Parse goes through the
 * text once: the first word of a line decides whether it adds to the cast, the labels or the
 * lines, and ReadRole or ReadLine takes the rest. Roles are looked up during this pass, so a cast
 * line must stand above the first line that uses its key. A mistake ends the reading through
 * TextLines::Fail.
 */
#include "framework/shared/Chapter.h"

#include <algorithm>
#include <cctype>

#include "engine/assets/AssetFile.h"
#include "engine/base/Names.h"
#include "engine/base/TextLines.h"

namespace game {
namespace {

using engine::TextLines;

Chapter::Place ReadPlace(TextLines& lines) {
    const std::string_view word = lines.Word();
    Chapter::Place place;
    // The names stand in the order of the enum Place, and have to be kept that way.
    if (engine::FromNames(word, {"left", "middle", "right"}, place)) return place;
    lines.Fail("\"" + std::string(word) + "\" is no place: left, middle or right");
}

int FindRole(const Chapter& chapter, std::string_view key) {
    const auto role = std::ranges::find(chapter.cast, key, &Chapter::Role::key);
    return role == chapter.cast.end() ? -1 : static_cast<int>(role - chapter.cast.begin());
}

Chapter::Role ReadRole(TextLines& lines) {
    // Braces evaluate from left to right, so key, name id and figure are taken in the order of the
    // text. The figure is read with Word, which gives an empty text at the end of the line, and so
    // may be missing.
    Chapter::Role role{lines.Take<std::string>(), lines.Take<std::string>(), std::string(lines.Word())};
    // ReadLine takes a word with a capital for a command before it looks into the cast, so such a
    // key could never speak.
    if (!std::islower(static_cast<unsigned char>(role.key[0])))
        lines.Fail("a name begins with a small letter");
    return role;
}

Chapter::Line ReadLine(const Chapter& chapter, std::string_view first, TextLines& lines) {
    Chapter::Line line;
    if (first == "scene") {
        line.kind = Chapter::Kind::Scene;
        line.words.push_back(lines.Take<std::string>());
    } else if (first == "enter") {
        line.kind = Chapter::Kind::Enter;
        line.place = ReadPlace(lines);
        const auto key = lines.Take<std::string>();
        line.role = FindRole(chapter, key);
        if (line.role < 0) lines.Fail("\"" + key + "\" isn't in the cast");
    } else if (first == "leave") {
        line.kind = Chapter::Kind::Leave;
        line.place = ReadPlace(lines);
    } else if (first == "wait") {
        line.kind = Chapter::Kind::Wait;
        line.seconds = lines.Take<float>();
    } else if (first == "end") {
        line.kind = Chapter::Kind::End;
    } else if (std::isupper(static_cast<unsigned char>(first[0]))) {
        line.kind = Chapter::Kind::Command;
        line.words.emplace_back(first);
    } else {
        line.kind = Chapter::Kind::Speak;
        line.role = FindRole(chapter, first);
        // For "tell" the role stays -1, which means that nobody speaks.
        if (line.role < 0 && first != "tell")
            lines.Fail("\"" + std::string(first) + "\" is neither something to do nor in the cast");
        line.words.push_back(lines.Take<std::string>());
    }
    // What is left follows the words already taken: a spoken line ends up with the text's id, the
    // voice and the bank at 0, 1 and 2, a command with its name at 0 and its operand at 1.
    for (std::string_view word = lines.Word(); !word.empty(); word = lines.Word())
        line.words.emplace_back(word);
    return line;
}

}  // namespace

// Of labels with the same name the first one counts. The pointer leads into labels, and holds only
// until that list changes.
const Chapter::Label* Chapter::Find(std::string_view label) const {
    const auto found = std::ranges::find(labels, label, &Label::name);
    return found == labels.end() ? nullptr : &*found;
}

std::shared_ptr<Chapter> Chapter::Parse(std::string_view text) {
    const auto chapter = std::make_shared<Chapter>();
    TextLines lines(text);
    while (lines.Next()) {
        const std::string_view first = lines.Word();
        if (first == "cast") {
            chapter->cast.push_back(ReadRole(lines));
        } else if (first[0] == '*') {
            // The index is that of the line read next, as cast and label lines aren't counted: a
            // label above the first line gets 0, and one at the end of the text gets lines.size().
            chapter->labels.push_back({std::string(first.substr(1)), chapter->lines.size()});
        } else {
            chapter->lines.push_back(ReadLine(*chapter, first, lines));
        }
    }
    if (!chapter->Find("Start")) lines.Fail("the label \"Start\" is missing");
    return chapter;
}

}  // namespace game

template <>
const engine::AssetType& engine::AssetTypeOf<game::Chapter>() {
    static const AssetType type{"chapter", {".story"}, "", [](const AssetFile& file) {
                                    return Ready(game::Chapter::Parse(file.bytes));
                                }};
    return type;
}
