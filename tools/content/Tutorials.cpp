/*
 * Checks the tutorial scripts against the texts, the files beside them and the rules of the board.
 * CheckTutorials looks through the strings of each script and hands those with a battle to
 * CheckBattle, which has FaultOf trace the links. Faults are found in the parsed JSON, which knows
 * no rows, so the raw text is kept and searched again for the place to report.
 */
#include "tools/content/Tutorials.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "framework/shared/Constants.h"
#include "framework/shared/Hex.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

using game::BoardCells, game::BoardSize;
using Numbers = std::vector<int32_t>;

// A script, as a designer sees it.
struct Source {
    std::filesystem::path file;
    // Read from file, so it must be declared after it; Source{file} then fills both.
    std::string text = ReadSource(file);

    [[noreturn]] void Fail(size_t place, const std::string& what) const {
        throw Mistake(file, place == text.npos ? 0 : RowOf(text, place), what);
    }
};

// Why nobody can trace a turn's link; empty when it can be done. A link counts the cells from the bottom row
// on, the layout from the top row. Special pieces have numbers below 1. Only the first turn's layout is
// known.
std::string FaultOf(const Numbers& link, const Numbers* layout) {
    // 0 until the link meets its first coloured piece.
    int32_t colour = 0;
    for (size_t i = 0; i < link.size(); ++i) {
        const int32_t cell = link[i];
        if (cell < 0 || cell >= BoardCells)
            return fmt::format("there is no cell {}; they are 0 to {}", cell, BoardCells - 1);
        if (std::find(link.begin(), link.begin() + i, cell) != link.begin() + i)
            return fmt::format("the cell {} comes twice", cell);
        const game::Int2 place{cell % BoardSize.X, cell / BoardSize.X};
        if (i > 0 && !std::ranges::count(game::GetHexNeighbourIndex(place), link[i - 1]))
            return fmt::format("the cells {} and {} don't touch", link[i - 1], cell);
        // Turns the row over: on a board 7 wide and 9 high, cell 16 is X 2, Y 2 and has its piece
        // at (9 - 1 - 2) * 7 + 2 = 44 in the layout. Without a layout each piece counts as 0,
        // which leaves the colour check out.
        const int32_t piece = layout ? (*layout)[(BoardSize.Y - 1 - place.Y) * BoardSize.X + place.X] : 0;
        if (colour > 0 && piece > 0 && piece != colour)
            return fmt::format(
                "it leads over two colours of Layout, {} and {}; its cells are counted from the "
                "bottom row on, those of Layout from the top row",
                colour, piece);
        // Special pieces are below 1, so they neither set nor change the colour.
        colour = std::max(colour, piece);
    }
    // A single cell also passes when the layout isn't known, as colour is then still 0.
    const bool isTap = link.size() == 1 && colour == 0;
    return link.empty() || isTap || link.size() >= 3
               ? ""
               : "it needs 3 cells, or a single one with a special piece";
}

void CheckBattle(const nlohmann::json& script, const Source& source) {
    // The place that a Mistake will name; it moves along with the checks, so the catch below can
    // use it too.
    size_t place = source.text.find("\"Layout\"");
    try {
        // A script with Turns but no Layout gets an empty list here and fails the size check,
        // which also keeps max from seeing an empty list.
        const auto layout = script.value("Layout", Numbers());
        if (layout.size() != BoardCells)
            source.Fail(place, fmt::format("Layout has {} numbers, and the board {} cells", layout.size(),
                                           BoardCells));
        const int32_t highest = std::ranges::max(layout);
        if (highest > game::Constants::ATTRIBUTE_MAX)
            source.Fail(place, fmt::format("Layout: there is no colour {}; they are 1 to {}", highest,
                                           game::Constants::ATTRIBUTE_MAX));
        // The search starts over, since Turns may stand before Layout in the text.
        place = 0;
        const auto turns = script.value("Turns", nlohmann::json::array());
        for (size_t i = 0; i < turns.size(); ++i) {
            if (!turns[i].contains("LinkTarget")) continue;
            // Goes one occurrence further for each turn that has a LinkTarget, to keep in step
            // with the loop.
            place = source.text.find("\"LinkTarget\"", place + 1);
            const std::string fault =
                FaultOf(turns[i]["LinkTarget"].get<Numbers>(), i == 0 ? &layout : nullptr);
            if (!fault.empty()) source.Fail(place, "LinkTarget: " + fault);
        }
    } catch (const nlohmann::json::exception&) {
        source.Fail(place,
                    "Turns is a list, and Layout and LinkTarget are lists of numbers, as [15, 16, 17]");
    }
}

}  // namespace

void CheckTutorials(const std::filesystem::path& folder, const Texts& texts) {
    for (const auto& file : FindSources(folder, ".json")) {
        const Source source{file};
        // Flattening gives each value its whole path, such as /Turns/0/Content, so strings are
        // found at any depth.
        const auto script = nlohmann::json::parse(source.text), values = script.flatten();
        for (const auto& [path, value] : values.items()) {
            if (!value.is_string() || value == "") continue;
            const auto name = value.get<std::string>();
            // The name is searched for with its quotes and escapes, as JSON writes it. If the
            // script spells it otherwise, the Mistake names row 0.
            if (path.ends_with("/Content") && !texts.Has(name))
                source.Fail(source.text.find(nlohmann::json(name).dump()), "there is no text " + name);
            if (path.ends_with("/JsonName") && !std::filesystem::exists(folder / (name + ".json")))
                source.Fail(source.text.find(nlohmann::json(name).dump()),
                            "there is no file " + name + ".json beside this one");
        }
        if (script.contains("Turns") || script.contains("Layout")) CheckBattle(script, source);
    }
}

}  // namespace content
