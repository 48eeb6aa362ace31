#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Mesh.h"

struct SDL_Texture;

namespace engine {

// A picture's pixels, and what the graphics card keeps of them. They stay in memory beside the card's copy,
// since looks such as grey and blur are made from them, and a test without a screen never needs the card.
class Texture {
public:
    // From rows of pixels, the upper one first.
    static std::shared_ptr<Texture> Make(int width, int height, std::vector<Color32> pixels);
    // For a camera to draw into.
    static std::shared_ptr<Texture> MakeTarget(int width, int height);
    // From the bytes of a PNG or JPEG file, on any thread. None when they are damaged.
    static std::shared_ptr<Texture> Decode(std::string_view file);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }
    Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    bool IsTarget() const { return target_; }

    // Shapes in white, such as writing: all their colour comes from where they are used.
    bool IsWhite() const { return white_; }
    void SetWhite() { white_ = true; }

    // As last written; of a target, as last drawn, with its colours multiplied by their alpha.
    const std::vector<Color32>& Pixels() const;
    // Writes a rectangle, `x` and `y` from the upper left. It has to lie inside.
    void Write(int x, int y, int width, int height, const Color32* pixels);

    // The same picture in another look; made once.
    enum class Look { Grey, Inverted, White };
    const std::shared_ptr<const Texture>& In(Look look) const;

    // PNG. False when it can't be written.
    bool Save(const std::filesystem::path& file) const;

private:
    friend class Renderer;
    Texture(int width, int height, bool target) : width_(width), height_(height), target_(target) {}

    struct Area {
        int left = 1 << 30, top = 1 << 30, right = 0, bottom = 0;
    };

    int width_, height_;
    bool target_, white_ = false;
    mutable std::vector<Color32> pixels_;
    mutable std::shared_ptr<const Texture> looks_[3];
    // The card's copy, the renderer that holds it, and what has been written since.
    mutable SDL_Texture* sdlTexture_ = nullptr;
    mutable uint32_t renderer_ = 0;
    mutable Area written_;
};

}  // namespace engine
