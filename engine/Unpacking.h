#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/Mesh.h"

namespace engine {

class Texture;

// Large pictures that are unpacked on other threads. They have their size at once; whoever needs their pixels
// waits for these.
class Unpacking {
public:
    using Pixels = std::vector<Color32>;
    static void Begin(const Texture& picture, std::function<Pixels()> unpack);
    // Gives the pixels to the first who asks, and waits for them if need be. None for a picture that has its
    // own.
    static std::optional<Pixels> Take(const Texture& picture);
    static void Forget(const Texture& picture);

    // As long as one of these lives, nobody sees what is drawn. A picture may be missing then, and many large
    // ones come in one frame after another, since handing them to the graphics card takes time, too. Else a
    // frame waits for what it shows.
    class Hidden {
    public:
        Hidden();
        ~Hidden();
        Hidden(const Hidden&) = delete;
        Hidden& operator=(const Hidden&) = delete;
    };
    static bool CanDraw(const Texture& picture);
    // Nothing is missing on the screen.
    static bool IsAllThere();
    // Whatever comes next can draw everything.
    static void FinishAll();
};

}  // namespace engine
