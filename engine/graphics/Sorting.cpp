/*
 * Reads a layer, an order or both from text, and refuses a word that is neither where one was
 * expected.
 */
#include "engine/graphics/Sorting.h"

#include "engine/base/FromText.h"
#include "engine/base/Names.h"

namespace engine {

bool FromText(std::string_view text, SortingLayer& layer) {
    return FromNames(text, {"Default", "PuzzlePiece", "PuzzleEnemy", "PuzzleUI", "Effect3D", "PopupDialog"},
                     layer);
}

bool FromText(std::string_view text, Sorting& sorting) {
    // Filled apart, so that a failure leaves `sorting` as it was.
    Sorting read;
    std::string_view word = NextWord(text);
    if (FromText(word, read.layer)) word = NextWord(text);
    if (!word.empty() && !FromText(word, read.order)) return false;
    sorting = read;
    return true;
}

}  // namespace engine
