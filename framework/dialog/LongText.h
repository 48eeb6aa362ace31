#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Object;
class ScrollView;
}  // namespace engine

namespace game {

// Texts that are too long for one text element, such as agreements, shown piece by piece in a scroll view.
class LongText {
public:
    static constexpr size_t MAX_SIZE = 5000;  // characters in UTF-16, about as many as a piece has
    static constexpr size_t HALF_MAX_SIZE = 2500;

    // Pieces end at a line break or a blank if one is near enough, and never inside a character.
    static std::vector<std::string> Cut(std::string_view text);
    // In place of what the view holds: a copy of `textTemplate` for each piece.
    static void Show(std::string_view text, engine::ScrollView& view, engine::Object& textTemplate);
};

}  // namespace game
