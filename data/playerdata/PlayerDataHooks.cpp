/*
 * Holds the one set of hooks, built with its defaults at the first call of Get.
 */
#include "data/playerdata/PlayerDataHooks.h"

namespace game {

PlayerDataHooks& PlayerDataHooks::Get() {
    static PlayerDataHooks hooks;
    return hooks;
}

}  // namespace game
