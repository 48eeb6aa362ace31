/*
 * Turns the lists and drawings in art/ into sprites, atlases and layouts. ReadList and the scan of
 * art/ui gather all pictures first, then Composer fills in their SVG, which may draw on other
 * pictures or on the packages. After that the PNGs are drawn in parallel, and at the end they are
 * packed into atlases or added one by one. The steps share one vector of pictures, which must not
 * grow once Composer points into it.
 */
#include "tools/content/Pictures.h"

#include <algorithm>
#include <map>

#include "engine/base/FromText.h"
#include "tools/content/Atlas.h"
#include "tools/content/Command.h"
#include "tools/content/Csv.h"
#include "tools/content/Drawing.h"
#include "tools/content/Mistake.h"
#include "tools/content/PackagePictures.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

// One sprite on its way from list to PNG; svg and png are filled in by later steps.
struct Picture {
    std::string path;
    Drawing drawing;
    std::filesystem::path file;  // the list that asks for it
    // 0 for a drawing that no list asks for, so that a Mistake names the file alone.
    int row;
    std::string svg{}, png{};
    // Set when composing starts and not cleared, which lets Compose notice a circle.
    bool isBeingComposed = false;
};

// The name of the atlas that a sprite lies in, or nothing.
std::string AtlasOf(const std::string& path) {
    if (!path.starts_with("ui/") && !path.starts_with("AtlasUI/")) return {};
    if (path.starts_with("AtlasUI/area_bg/")) return {};  // large, and one is seen at a time
    // "ui/ok" lies in the atlas "ui", and "AtlasUI/shop/coin" in "AtlasUI/shop".
    return path.substr(0, path.rfind('/'));
}

// A colour that can't be read would be drawn black. So if one cell of a column is a colour such as "#ff0000",
// the words in its other cells must be colours, too.
void CheckColors(const Csv& csv) {
    for (size_t i = 0; i < csv.Header().size(); ++i) {
        const auto isColor = [i](const Csv::Record& record) { return record.cells[i].starts_with('#'); };
        // A column without a single # cell isn't taken for colours, so its words are left alone.
        if (std::ranges::none_of(csv.Records(), isColor)) continue;
        for (const auto& [row, cells] : csv.Records()) {
            engine::Color color;
            // Empty cells, "none", and texts with a colon, slash or space, such as paths, are not
            // meant as colour words.
            const bool isOther =
                cells[i].empty() || cells[i] == "none" || cells[i].find_first_of(":/ ") != std::string::npos;
            if (!isOther && !engine::FromText(cells[i], color))
                throw Mistake(csv.File(), row, csv.Header()[i] + ": " + cells[i] + " is no colour");
        }
    }
}

void ReadList(const std::filesystem::path& file, BuildContext& context, std::vector<Picture>& pictures) {
    const auto art = context.sources / "art";
    const Csv csv = Csv::Read(file);
    CheckColors(csv);
    for (const Csv::Record& record : csv.Records()) {
        // All cells of the row are gathered before a path is filled, so a path may use columns to
        // its right as well.
        Values values;
        for (size_t i = 0; i < record.cells.size(); ++i) values[csv.Header()[i]] = record.cells[i];
        for (size_t i = 0; i < record.cells.size(); ++i) {
            const std::string& drawing = record.cells[i];
            if (csv.Header()[i].find('/') == std::string::npos || drawing.empty()) continue;
            const std::string path = Fill(csv.Header()[i], values);
            // A brace that is left after filling has no matching column. The fault lies in the
            // header, hence row 1.
            if (path.find('{') != path.npos) throw Mistake(file, 1, "no column for a name in " + path);
            if (!std::filesystem::exists(art / drawing))
                throw Mistake(file, record.row, "there is no drawing \"" + drawing + "\"");
            // A layout is text: it is filled and added at once, and never becomes a Picture to be
            // drawn.
            if (drawing.ends_with(".xml")) {
                context.AddAsset(path, ".xml", Fill(ReadSource(art / drawing), values));
                continue;
            }
            pictures.push_back({path, Drawing(art, drawing, values), file, record.row});
            // For drawings/a.svg this looks for drawings/a.atlas and adds its text under the
            // picture's own path.
            const auto parts = std::filesystem::path(art / drawing).replace_extension(".atlas");
            if (std::filesystem::exists(parts)) context.AddAsset(path, ".atlas", ReadSource(parts));
        }
    }
}

// Puts pictures together from others, each once.
class Composer {
public:
    // Indexes the pictures by path and collects the package names of all of them, so that a single
    // Fetch covers everything Compose will ask for.
    Composer(std::vector<Picture>& pictures, PackagePictures& packages) : packages_(packages) {
        std::set<std::string> names;
        for (Picture& picture : pictures) {
            if (!byPath_.emplace(picture.path, &picture).second)
                throw Mistake(picture.file, picture.row, "there is another picture " + picture.path);
            for (const std::string& part : picture.drawing.Parts())
                if (PackagePictures::IsName(part)) names.insert(part);
        }
        packages.Fetch(names);
    }

    // Composes the parts of a picture before the picture itself, by calling itself for each part
    // that is another picture. A finished SVG is returned at once, so the order of calls doesn't
    // matter. If A shows B and B shows A, the second visit to A finds its flag set and its SVG
    // still empty, and throws.
    const std::string& Compose(Picture& picture) {
        if (!picture.svg.empty()) return picture.svg;
        if (picture.isBeingComposed) throw Mistake(picture.file, picture.row, "the picture shows itself");
        picture.isBeingComposed = true;
        try {
            picture.svg = picture.drawing.Compose([&](const std::string& part) -> const std::string& {
                if (PackagePictures::IsName(part)) return packages_.Get(part);
                const auto found = byPath_.find(part);
                // The callback returns a reference, so the empty text for an unknown part must be
                // a member that outlives the call.
                return found == byPath_.end() ? nothing_ : Compose(*found->second);
            });
        } catch (const Mistake&) {
            // A Mistake from a nested picture already names its own file and row; the handler
            // below would wrap it in those of the outer one.
            throw;
        } catch (const std::exception& error) {
            throw Mistake(picture.file, picture.row, error.what());
        }
        return picture.svg;
    }

private:
    const PackagePictures& packages_;
    const std::string nothing_;
    std::map<std::string, Picture*> byPath_;
};

}  // namespace

void MakePictures(BuildContext& context) {
    const auto art = context.sources / "art";
    std::vector<Picture> pictures;
    for (const auto& file : FindSources(art, ".csv")) ReadList(file, context, pictures);
    for (const auto& file : FindSources(art / "ui", ".svg")) {
        const auto name = file.lexically_relative(art);
        // art/ui/ok.svg becomes "ui/ok". A list that makes the same path causes a Mistake in
        // Composer.
        pictures.push_back({std::filesystem::path(name).replace_extension().string(),
                            Drawing(art, name.string(), {}), file, 0});
    }

    PackagePictures packages(art / "packages", context.cache);
    Composer composer(pictures, packages);
    // Done one after another, since Compose follows links between pictures and changes those it
    // reaches.
    for (Picture& picture : pictures) composer.Compose(picture);
    // Here each call touches just its own element of the vector, so the calls need no lock.
    ForEachInParallel(pictures.size(), [&](size_t i) {
        Picture& picture = pictures[i];
        try {
            picture.png = DrawPng(picture.svg, context.cache);
        } catch (const std::exception& error) {
            throw Mistake(picture.file, picture.row, error.what());
        }
    });

    std::map<std::string, std::vector<DrawnPicture>> atlases;
    for (const Picture& picture : pictures) {
        const Drawing& drawing = picture.drawing;
        if (const std::string atlas = AtlasOf(picture.path); !atlas.empty()) {
            // Inside its atlas a sprite goes by the rest of its path: "ui/ok" is "ok" in "ui", the
            // 1 being for the slash.
            atlases[atlas].push_back({picture.path.substr(atlas.size() + 1), picture.png, drawing.Width(),
                                      drawing.Height(), drawing.Border()});
            continue;
        }
        context.AddAsset(picture.path, ".png", picture.png);
        // Sprites with a texture of their own carry their border in a file beside it; atlas
        // members hand theirs to the atlas.
        if (!drawing.Border().empty())
            context.AddAsset(picture.path, ".sprite", "border " + drawing.Border() + "\n");
    }
    for (auto& [path, members] : atlases) {
        const Atlas atlas = Atlas::Make(std::move(members), context.cache);
        context.AddAsset(path, ".png", atlas.png);
        context.AddAsset(path, ".atlas", atlas.parts);
    }
}

}  // namespace content
