/*
 * Packs pictures into one PNG and writes the list of where each one lies. Make sorts them, picks a
 * width, sets them in rows and has rsvg-convert draw an SVG with all of them embedded. Both kinds
 * of drawing go through the cache, so the command runs only for new input.
 */
#include "tools/content/Atlas.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Base64.h"
#include "engine/base/Hash.h"
#include "tools/content/Command.h"

namespace content {
namespace {

std::string Quoted(const std::string& name) { return name.find(' ') == name.npos ? name : '"' + name + '"'; }

}  // namespace

constexpr int Gap = 2;  // so that a picture's edge never takes colour from its neighbour

std::string DrawPng(const std::string& svg, const Cache& cache) {
    // The first line of the key keeps these entries apart from those of atlases.
    return cache.Get("png 1\n" + svg, [&] { return RunCommand({"rsvg-convert", "--format=png"}, svg); });
}

Atlas Atlas::Make(std::vector<DrawnPicture> pictures, const Cache& cache) {
    // In rows, the highest first: close to the best packing for pictures of a few sizes.
    std::sort(pictures.begin(), pictures.end(), [](const DrawnPicture& a, const DrawnPicture& b) {
        // The name settles ties, so the order of the input doesn't change the atlas.
        return a.height != b.height ? a.height > b.height : a.name < b.name;
    });
    int64_t area = 0;
    int width = 0;
    for (const DrawnPicture& picture : pictures) {
        area += (picture.width + Gap) * (picture.height + Gap);
        // At least as wide as the widest picture, so each fits into a row.
        width = std::max(width, picture.width + Gap);
    }
    while (static_cast<int64_t>(width) * width < area) width += 64;

    Atlas atlas;
    std::string drawing, inputs = "atlas 1\n";
    int x = 0, y = 0, rowHeight = 0;
    for (const DrawnPicture& picture : pictures) {
        // Four pictures of 100 x 50 need an area of 21216, so the width grows from 102 to 166. The
        // second would end at 202, and starts a new row at y 52.
        if (x + picture.width > width) x = 0, y += rowHeight + Gap, rowHeight = 0;
        atlas.parts += fmt::format("{} {} {} {} {}{}\n", Quoted(picture.name), x, y, picture.width,
                                   picture.height, picture.border.empty() ? "" : " border " + picture.border);
        drawing +=
            fmt::format(R"(<image x="{}" y="{}" width="{}" height="{}" href="data:image/png;base64,{}"/>)", x,
                        y, picture.width, picture.height, engine::ToBase64(picture.png));
        inputs += engine::Hash::Of(picture.png).ToText();
        x += picture.width + Gap;
        rowHeight = std::max(rowHeight, picture.height);
    }
    const std::string svg =
        fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}">{}</svg>)", width,
                    y + rowHeight, drawing);
    // Hashes stand for the pixels and `parts` for names, places and sizes, so any change gives a
    // new key.
    atlas.png = cache.Get(inputs + atlas.parts, [&] {
        return RunCommand({"rsvg-convert", "--format=png", "--unlimited"}, svg);
    });
    return atlas;
}

}  // namespace content
