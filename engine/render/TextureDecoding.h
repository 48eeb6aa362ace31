#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

class Texture;

// Large pictures that are decoded on other threads. Their size is known at once; code that needs their
// pixels waits until they are unpacked.
class TextureDecoding {
public:
    using Pixels = std::vector<Color32>;
    static void Begin(const Texture& picture, std::function<Pixels()> unpack);
    // Gives the pixels to the first caller, and waits for them if need be. None for a picture that has its
    // pixels already.
    static std::optional<Pixels> Take(const Texture& picture);
    static void Forget(const Texture& picture);

    // Exists while something hides the screen, such as the curtain of a scene change. Frames then leave out
    // pictures that aren't unpacked yet, and spread the rest over several frames, since handing them to the
    // graphics card takes time, too. Without one, a frame waits for every picture that it shows.
    class Hidden {
    public:
        Hidden();
        ~Hidden();
        Hidden(const Hidden&) = delete;
        Hidden& operator=(const Hidden&) = delete;
    };
    static bool CanDraw(const Texture& picture);
    // Whether the last frame left out nothing, and all pictures are unpacked.
    static bool IsAllDecoded();
    // Unpacks all pictures now, so that the next frame leaves out none.
    static void FinishAll();
};

}  // namespace engine
