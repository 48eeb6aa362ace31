#include "tools/content/Tutorials.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/board/Hex.h"
#include "game/tutorial/TutorialPuzzleSetting.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

using game::BoardCells, game::BoardSize;

// Why nobody can trace the link that a battle's first turn asks for; empty when it can be done. A link counts
// the cells from the bottom row on, the layout from the top row. Special pieces have numbers below 1.
std::string FaultOf(const game::TutorialPuzzleSetting& battle) {
    if (battle.Layout.size() != BoardCells)
        return fmt::format("Layout has {} numbers, and the board {} cells", battle.Layout.size(), BoardCells);
    if (battle.Turns.empty() || battle.Turns[0].LinkTarget.empty()) return {};
    const std::vector<int32_t>& link = battle.Turns[0].LinkTarget;
    int32_t colour = 0, last = -1;
    for (const int32_t cell : link) {
        if (cell < 0 || cell >= BoardCells)
            return fmt::format("LinkTarget: there is no cell {}; they are 0 to {}", cell, BoardCells - 1);
        const game::Int2 place{cell % BoardSize.X, cell / BoardSize.X};
        if (last >= 0 && std::ranges::count(game::GetHexNeighbourIndex(place), last) == 0)
            return fmt::format("LinkTarget: the cells {} and {} don't touch", last, cell);
        last = cell;
        const int32_t piece = battle.Layout[(BoardSize.Y - 1 - place.Y) * BoardSize.X + place.X];
        if (piece < 1) continue;
        if (colour > 0 && piece != colour)
            return fmt::format(
                "LinkTarget leads over two colours of Layout, {} and {}; its cells are counted "
                "from the bottom row on, those of Layout from the top row",
                colour, piece);
        colour = piece;
    }
    const bool isTap = link.size() == 1 && colour == 0;
    return isTap || link.size() >= 3 ? "" : "LinkTarget needs 3 cells, or a single one with a special piece";
}

}  // namespace

void CheckTutorials(const std::filesystem::path& folder, const Texts& texts) {
    for (const auto& file : FindSources(folder, ".json")) {
        const std::string text = ReadSource(file);
        const auto fail = [&](std::string_view where, const std::string& what) {
            const size_t place = text.find(where);
            throw Mistake(file, place == text.npos ? 0 : RowOf(text, place), what);
        };
        const auto script = nlohmann::json::parse(text), values = script.flatten();
        for (const auto& [path, value] : values.items()) {
            if (!value.is_string() || value == "") continue;
            const auto name = value.get<std::string>();
            if (path.ends_with("/Content") && !texts.Has(name)) fail(name, "there is no text " + name);
            if (path.ends_with("/JsonName") && !std::filesystem::exists(folder / (name + ".json")))
                fail(name, "there is no file " + name + ".json beside this one");
        }
        if (!script.contains("Turns") && !script.contains("Layout")) continue;  // no battle
        try {
            const std::string fault = FaultOf(game::TutorialPuzzleSetting::Parse(text));
            if (!fault.empty()) fail(fault.substr(0, fault.find_first_of(" :")), fault);
        } catch (const nlohmann::json::exception& error) {
            throw Mistake(file, 0, std::string("the game can't read this battle: ") + error.what());
        }
    }
}

}  // namespace content
