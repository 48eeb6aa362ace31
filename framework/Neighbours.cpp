/*
 * Builds the one shared set of hooks on the first call.
 */
#include "framework/Neighbours.h"

namespace game {

Neighbours& Neighbours::Get() {
    static Neighbours neighbours;
    return neighbours;
}

}  // namespace game
