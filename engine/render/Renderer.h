#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

struct SDL_Window;

namespace engine {

// Draws quads: on the game's window, or off-screen when there is none. Places are pixels from the upper left.
// Only the engine's own sources look in here.
class Renderer {
public:
    enum class Blend {
        Normal,
        Add,
        Premultiplied,  // colours are multiplied by their alpha already, as in what was drawn into a texture
        Cut,            // multiplies what is there by the alpha that is drawn
    };

    // Draws on this window. Without one (the default) there is no screen: only textures can be drawn into.
    static void UseWindow(SDL_Window* window);
    // False, with a log line, when nothing can be drawn at all.
    static bool IsReady();
    // Without a graphics card there are only Normal and Add.
    static bool HasAllBlends();

    static void SetTarget(const Texture* target);  // none: the window
    static void Fill(Color32 color, const Rect* area = nullptr);
    static void Draw(const Texture* texture, Blend blend, const Vertex* vertices, int quads);
    static void Present();
    static void Close();

private:
    friend class Texture;
    static SDL_Texture* SdlTextureOf(const Texture& texture);
    static void Forget(const Texture& texture);
    static void Read(const Texture& target);
};

}  // namespace engine
