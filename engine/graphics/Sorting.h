#pragma once

#include <compare>
#include <string_view>

namespace engine {

// The layers of the draw list, back to front. They hold for canvases, sprites, figures and particles alike.
enum class SortingLayer { Default, PuzzlePiece, PuzzleEnemy, PuzzleUI, Effect3D, PopupDialog };
bool FromText(std::string_view text, SortingLayer& layer);

// A place in the draw list: first by layer, then by order, higher in front. Among equals greater z lies
// behind, then what comes first in the tree. A whole effect moves in the list with a Canvas on its top
// object.
struct Sorting {
    SortingLayer layer = SortingLayer::Default;
    int order = 0;
    auto operator<=>(const Sorting&) const = default;
};
// "5", "PopupDialog" or "PopupDialog 5".
bool FromText(std::string_view text, Sorting& sorting);

}  // namespace engine
