#pragma once

#include <functional>

#include "engine/Object.h"

namespace game {

// The header and the footer that lie over the main scenes, as far as other rooms need them. Whoever shows them
// puts its answers here; until then there is nothing.
//
//     if (engine::Object* icon = HomeOverlay::Get().Find(HomeOverlay::Target::Rice)) …
struct HomeOverlay {
    // Where what is collected flies to: the header's icons, and the footer's button for the characters.
    enum class Target { Rice, Iron, Elixir, Heroes };
    std::function<engine::Object*(Target target)> Find = [](Target) { return nullptr; };
    // What flies there lies on this, above everything of the scene.
    std::function<engine::Object*()> Layer = [] { return nullptr; };

    // Both read the player's data afresh.
    std::function<void()> RefreshHeader = [] {};
    std::function<void()> RefreshFooter = [] {};

    static HomeOverlay& Get() {
        static HomeOverlay overlay;
        return overlay;
    }
};

}  // namespace game
