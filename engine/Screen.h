#pragma once

#include <memory>

#include "engine/render/Texture.h"

namespace engine {

// The picture of the running frame.
class Screen {
public:
    // Draws it on the window, if there is one.
    static void Draw();
    // As the player would see it now, also without a window.
    static std::shared_ptr<Texture> Capture();
};

}  // namespace engine
