#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/Mesh.h"

namespace engine {

class Texture;

// Large pictures that are unpacked on other threads, so that no frame waits for them. They have their size at
// once, and are drawn as soon as their pixels are there.
class Unpacking {
public:
    using Pixels = std::vector<Color32>;
    static void Begin(const Texture& picture, std::function<Pixels()> unpack);
    // Gives the pixels to the first who asks, and waits for them if need be. None for a picture that has its
    // own.
    static std::optional<Pixels> Take(const Texture& picture);
    static void Forget(const Texture& picture);

    // Handing pixels to the graphics card takes time, too: many large pictures come in one frame after
    // another.
    static bool CanDraw(const Texture& picture);
    // Nothing is missing on the screen.
    static bool IsAllThere();
    // Whatever comes next can draw everything.
    static void FinishAll();
};

}  // namespace engine
