#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

namespace content {

using Values = std::map<std::string, std::string, std::less<>>;

// Puts values in the place of {names}. A name without a value is left as it stands.
std::string Fill(std::string_view text, const Values& values);

// One picture to be made: an SVG of art/ with its {names} filled, in which
//
//     <image href="emoji:dragon" x="8" y="8" width="48" height="48"/>
//
// puts a picture of the art packages; the name of an SVG file puts that drawing, filled with the same values;
// and the path of another picture that is made puts that one. `color` tints what has no colour of its own.
class Drawing {
public:
    // A Mistake when it is no well-formed SVG.
    Drawing(const std::filesystem::path& art, const std::string& file, const Values& values);

    // The names and paths of the pictures that it uses, without those of drawings.
    const std::set<std::string>& Parts() const { return parts_; }
    // The whole picture; `find` gives the SVG of a part, which may be empty when there is none.
    std::string Compose(const std::function<const std::string&(const std::string&)>& find) const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Of a nine-slice: left, bottom, right and top, as `data-border` of the SVG gives them.
    const std::string& Border() const { return border_; }

private:
    std::string svg_, border_;
    int width_ = 0, height_ = 0;
    std::set<std::string> parts_;
};

}  // namespace content
