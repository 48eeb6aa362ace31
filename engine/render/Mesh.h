#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Texture;

struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color32() = default;
    constexpr Color32(int r, int g, int b, int a = 255)
        : r(static_cast<uint8_t>(r)),
          g(static_cast<uint8_t>(g)),
          b(static_cast<uint8_t>(b)),
          a(static_cast<uint8_t>(a)) {}
    constexpr Color32(Color c) : Color32(Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a)) {}
    constexpr operator Color() const { return Color::Bytes(r, g, b, a); }
    constexpr bool operator==(const Color32&) const = default;

private:
    static constexpr int Byte(float part) { return static_cast<int>(Clamp01(part) * 255 + 0.5f); }
};

struct Vertex {
    Vec2 position;
    Color32 color;
    Vec2 uv;  // in the texture, from its upper left, 0 … 1
};

// The triangles of one drawn thing, in its object's own units. They are stored as quads, since nearly all are
// upright rectangles: four vertices, lower left, upper left, upper right, lower right. A single triangle
// repeats its last vertex.
struct Mesh {
    // Consecutive quads with the same texture.
    struct Part {
        std::shared_ptr<const Texture> texture;  // none: plain colour
        int quads = 0;
    };

    std::vector<Vertex> vertices;
    std::vector<Part> parts;

    int QuadCount() const { return static_cast<int>(vertices.size() / 4); }
    void Clear();
    void Add(const std::shared_ptr<const Texture>& texture, const Vertex (&quad)[4]);
    // Adds an upright quad. `part` is the piece of the texture, 0 … 1, from its upper left.
    void Add(const std::shared_ptr<const Texture>& texture, const Rect& place, const Rect& part,
             Color32 color);
    Rect Bounds() const;
};

}  // namespace engine
