#pragma once

#include <span>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/render/Mesh.h"

namespace engine {

// Rewrites the triangles of the picture or text on the same object, after it has made them and before they
// are drawn: recolours them, moves them, adds copies. Several work in the order of the components.
//
//     <Text text="VICTORY" component="Gradient Outline" top="white" bottom="orange" outline="2"/>
class MeshEffect : public Component {
public:
    virtual void Modify(Mesh& mesh) = 0;

    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }

protected:
    // To be called after every change of a setting, so that the triangles are made anew.
    void Changed();

    // Places all around the mesh, evenly spaced, the first on the right.
    static std::vector<Vec2> Ring(int count, Vec2 radius);
    // Puts copies in one colour behind the mesh, one at each place. With `fades` each is as translucent as
    // the mesh itself.
    static void AddBehind(Mesh& mesh, std::span<const Vec2> places, Color32 color, bool fades = true);
};

// From one colour at the top to another at the bottom, multiplied into the text or picture.
class Gradient : public MeshEffect {
public:
    void SetTop(Color color) { top_ = color, Changed(); }
    void SetBottom(Color color) { bottom_ = color, Changed(); }
    void Modify(Mesh& mesh) override;

private:
    Color top_, bottom_;
};

// Copies behind it in one colour: one for a shadow, a ring of them for an outline.
class Outline : public MeshEffect {
public:
    void SetColor(Color color) { color_ = color, Changed(); }
    void SetDistance(float units) { distance_ = units, Changed(); }
    void Modify(Mesh& mesh) override;

private:
    Color color_ = Color::Black();
    float distance_ = 1;
};

class Shadow : public MeshEffect {
public:
    void SetColor(Color color) { color_ = color, Changed(); }
    void SetOffset(Vec2 offset) { offset_ = offset, Changed(); }
    void Modify(Mesh& mesh) override;

private:
    Color color_{0, 0, 0, 0.5f};
    Vec2 offset_{1, -1};
};

}  // namespace engine
