#pragma once

#include "framework/Neighbours.h"

namespace game {

// The home overlay while the player looks at a map: who he is, and nothing that leads away.
struct MapMenu {
    static void ShowHeader() { Neighbours::Get().ShowHomeMenu(false); }
};

}  // namespace game
