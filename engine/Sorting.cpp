/*
 * Reads a sorting layer by its name, and a sorting written as a layer, an order or both, such as
 * "PuzzleUI 3", "PuzzleUI" or "3"; on failure the caller's value stays untouched.
 */
#include "engine/Sorting.h"

#include <algorithm>
#include <iterator>

#include "engine/FromText.h"

namespace engine {

bool FromText(std::string_view text, SortingLayer& layer) {
    constexpr std::string_view Names[] = {"Default",  "PuzzlePiece", "PuzzleEnemy",
                                          "PuzzleUI", "Effect3D",    "PopupDialog"};
    const auto found = std::find(std::begin(Names), std::end(Names), text);
    if (found == std::end(Names)) return false;
    // The place in Names is the enumerator's value, so both must keep one order.
    layer = static_cast<SortingLayer>(found - std::begin(Names));
    return true;
}

bool FromText(std::string_view text, Sorting& sorting) {
    Sorting read;
    std::string_view word = NextWord(text);
    if (FromText(word, read.layer)) word = NextWord(text);
    if (!word.empty() && !FromText(word, read.order)) return false;
    sorting = read;
    return true;
}

}  // namespace engine
