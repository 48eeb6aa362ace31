#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "tools/content/PackagePictures.h"

namespace content {

using Values = std::map<std::string, std::string, std::less<>>;

// Puts values in the place of {names}. A name without a value is left as it stands.
std::string Fill(std::string_view text, const Values& values);

// One picture to be made: an SVG of art/ with its {names} filled, in which
//
//     <image href="emoji:dragon" x="8" y="8" width="48" height="48"/>
//
// puts a picture of the art packages, and a file name another SVG of art/, filled the same way. `color` tints
// what has no colour of its own.
class Drawing {
public:
    // A Mistake when it is no well-formed SVG.
    Drawing(const std::filesystem::path& art, const std::string& file, const Values& values);

    // What it takes from the art packages.
    const std::set<std::string>& PackageNames() const { return packageNames_; }
    // The whole picture. Throws std::runtime_error when the packages lack one.
    std::string Compose(const PackagePictures& packages) const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Of a nine-slice: left, bottom, right and top, as `data-border` of the SVG gives them.
    const std::string& Border() const { return border_; }

private:
    std::string svg_, border_;
    int width_ = 0, height_ = 0;
    std::set<std::string> packageNames_;
};

// Names the gradients and the like of an SVG anew, so that it can stand in one picture with others.
std::string WithOwnIds(std::string_view svg, std::string_view mark);

}  // namespace content
