#include "tools/content/Pictures.h"

#include <pugixml.hpp>

#include "tools/content/Command.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

std::string DrawPng(const Cache& cache, const std::string& svg) {
    return cache.Get("png 1\n" + svg, [&] { return RunCommand({"rsvg-convert", "--format=png"}, svg); });
}

}  // namespace

void MakePictures(Workshop& workshop) {
    struct Picture {
        std::string path, svg, border, png;
    };
    std::vector<Picture> pictures;
    const auto folder = workshop.sources / "art";
    for (const auto& file : FindSources(folder / "ui", ".svg")) {
        const std::string svg = ReadSource(file);
        pugi::xml_document document;
        const pugi::xml_parse_result parsed = document.load_string(svg.c_str());
        if (!parsed)
            throw Mistake(file, RowOf(svg, static_cast<size_t>(parsed.offset)), parsed.description());
        pictures.push_back({file.lexically_relative(folder).replace_extension().string(),
                            svg,
                            document.child("svg").attribute("data-border").value(),
                            {}});
    }

    ForEachInParallel(pictures.size(),
                      [&](size_t i) { pictures[i].png = DrawPng(workshop.cache, pictures[i].svg); });

    for (const Picture& picture : pictures) {
        workshop.resources.Write(picture.path + ".png", picture.png);
        if (!picture.border.empty())
            workshop.resources.Write(picture.path + ".sprite", "border " + picture.border + "\n");
    }
}

}  // namespace content
