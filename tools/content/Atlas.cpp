#include "tools/content/Atlas.h"

#include <algorithm>

#include "tools/content/Command.h"
#include "tools/content/Drawing.h"

namespace content {

constexpr int Gap = 2;  // so that a picture's edge never takes colour from its neighbour

std::string DrawPng(const std::string& svg, const Cache& cache) {
    return cache.Get("png 1\n" + svg, [&] { return RunCommand({"rsvg-convert", "--format=png"}, svg); });
}

Atlas Atlas::Make(std::vector<DrawnPicture> pictures, const Cache& cache) {
    // In rows, the highest first: close to the best packing for pictures of a few sizes.
    std::sort(pictures.begin(), pictures.end(), [](const DrawnPicture& a, const DrawnPicture& b) {
        return a.height != b.height ? a.height > b.height : a.name < b.name;
    });
    int64_t area = 0;
    int width = 0;
    for (const DrawnPicture& picture : pictures) {
        area += (picture.width + Gap) * (picture.height + Gap);
        width = std::max(width, picture.width + Gap);
    }
    while (static_cast<int64_t>(width) * width < area) width += 64;

    Atlas atlas;
    std::string drawing;
    int x = 0, y = 0, rowHeight = 0, number = 0;
    for (const DrawnPicture& picture : pictures) {
        if (x + picture.width > width) x = 0, y += rowHeight + Gap, rowHeight = 0;
        const std::string place = std::to_string(x) + " " + std::to_string(y);
        atlas.parts += picture.name + " " + place + " " + std::to_string(picture.width) + " " +
                       std::to_string(picture.height) +
                       (picture.border.empty() ? "" : " border " + picture.border) + "\n";
        drawing += "<g transform=\"translate(" + place + ")\">" +
                   WithOwnIds(picture.svg, "a" + std::to_string(++number) + "-") + "</g>";
        x += picture.width + Gap;
        rowHeight = std::max(rowHeight, picture.height);
    }
    const std::string size =
        "width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(y + rowHeight) + "\"";
    atlas.png =
        DrawPng("<svg xmlns=\"http://www.w3.org/2000/svg\" " + size + ">" + drawing + "</svg>", cache);
    return atlas;
}

}  // namespace content
