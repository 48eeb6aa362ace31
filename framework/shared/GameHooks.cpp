/*
 * Hands out one shared set of hooks, built on first use.
 */
#include "framework/shared/GameHooks.h"

namespace game {

GameHooks& GameHooks::Get() {
    static GameHooks hooks;
    return hooks;
}

}  // namespace game
