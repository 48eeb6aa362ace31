/*
 * Holds the one shared instance, made at the first call of Get.
 */
#include "data/playerdata/PlayerDataNeighbours.h"

namespace game {

PlayerDataNeighbours& PlayerDataNeighbours::Get() {
    static PlayerDataNeighbours neighbours;
    return neighbours;
}

}  // namespace game
