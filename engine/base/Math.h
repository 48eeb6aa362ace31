/*
 * Holds the vectors, colours, rectangles and transforms that are passed by value, with the
 * arithmetic on them. Default values are neutral: vectors are zero, a colour is opaque white and a
 * transform changes nothing. Comparisons are exact, member by member, so results of rounding may
 * differ where they look equal. Nothing here checks or clamps its input, apart from Clamp01 and
 * the zero test in Inverse.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>

// Small value types of the picture. World and screen have y up; angles are degrees, counter-clockwise.
namespace engine {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float DegreesToRadians = Pi / 180, RadiansToDegrees = 180 / std::numbers::pi;

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    // Part by part, as for a scale with two axes; this is not a dot product.
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
};

// The part along an axis: 0 for x, 1 for y.
constexpr float Along(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    // Conversion works both ways without a cast: a Vec2 gets z 0, and a Vec3 silently loses its z
    // here.
    constexpr operator Vec2() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr bool operator==(const Vec3&) const = default;
};

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color White() { return {}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {1, 1, 1, 0}; }
    // Expects 0 to 255 for each part; values outside give parts outside 0 to 1.
    static constexpr Color Bytes(int r, int g, int b, int a = 255) {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // Tints one colour with another. White leaves the other unchanged, and the alphas multiply
    // too.
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

// An upright rectangle: its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Min() const { return {x, y}; }
    constexpr Vec2 Max() const { return {x + width, y + height}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    // The left and lower edges belong to the rectangle, the right and upper ones don't. So a point
    // on the border of two neighbours lies in one of them only, and a rectangle without size
    // contains nothing.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    constexpr bool Overlaps(const Rect& o) const {
        // Rectangles that merely touch don't overlap. One without size still does when it lies
        // strictly inside the other.
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    constexpr bool operator==(const Rect&) const = default;
};

// A 2D affine transform: p' = (a·x + c·y + tx, b·x + d·y + ty).
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    // Scales first, then turns, then moves. With place (10, 0), 90 degrees and scale 2, the point
    // (1, 0) grows to (2, 0), turns to (0, 2) and lands at about (10, 2).
    static Affine Make(Vec2 place, float degrees, Vec2 scale) {
        // Saves the sine and cosine for things that aren't turned.
        if (degrees == 0) return {scale.x, 0, 0, scale.y, place.x, place.y};
        const float radians = degrees * DegreesToRadians;
        const float sin = std::sin(radians), cos = std::cos(radians);
        return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, place.x, place.y};
    }

    constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

    // First `o`, then this one.
    constexpr Affine operator*(const Affine& o) const {
        // The last two parts are this transform applied to the other's shift. The order matters: a
        // parent's transform stands on the left of its child's.
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }

    // The way back. A flattened transform (scale 0) leads everything to its origin.
    constexpr Affine Inverse() const {
        const float det = a * d - b * c;
        // Avoids the division by zero; the result sends every point to (0, 0).
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        const float i = 1 / det;
        // The shift is undone after the turn and scale are. For scale 2 at (10, 0) the new shift
        // is -5, so (12, 0) goes back to 6 - 5 = 1.
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }

    constexpr bool operator==(const Affine&) const = default;
};

// NaN fails both comparisons and comes out unchanged.
constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
// Not limited to the range between the ends: from 2 to 4 with t 1.5 gives 5. Clamp t first where
// that matters.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr Color Lerp(Color a, Color b, float t) {
    // Each part is blended by itself, without weighing colour by alpha, so even a fully
    // transparent end lends its colour to the mix.
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace engine
