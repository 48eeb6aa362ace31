#pragma once

#include <string>
#include <vector>

#include "tools/content/Cache.h"

namespace content {

struct DrawnPicture {
    std::string name, png;
    int width = 0, height = 0;
    std::string border;  // left, bottom, right, top; empty: no nine-slice
};

// One texture for many pictures, and the file that names its parts, a line each:
//
//     NAME X Y WIDTH HEIGHT [border LEFT BOTTOM RIGHT TOP]
//
// in pixels from the upper left.
struct Atlas {
    std::string png, parts;
    static Atlas Make(std::vector<DrawnPicture> pictures, const Cache& cache);
};

// The PNG of an SVG.
std::string DrawPng(const std::string& svg, const Cache& cache);

}  // namespace content
