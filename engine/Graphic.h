#pragma once

#include <optional>
#include <vector>

#include "engine/Component.h"
#include "engine/Material.h"
#include "engine/Mesh.h"
#include "engine/Sorting.h"

namespace engine {

// Everything that is drawn: pictures and texts of the screens, sprites, particles and figures of the world.
// Inside a canvas what comes later in the tree lies in front.
class Graphic : public Component {
public:
    Graphic();

    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

    const Material& GetMaterial() const { return material_; }
    void SetMaterial(const Material& material);

    // Its own place in the draw list, outside of its canvas's tree order.
    std::optional<Sorting> GetSorting() const { return sorting_; }
    void SetSorting(std::optional<Sorting> sorting) { sorting_ = sorting; }
    void SetSorting(Sorting sorting) { sorting_ = sorting; }

    // Whether touches meet it. What no control takes is still in the way of what lies below it.
    bool IsRaycastTarget() const { return raycastTarget_; }
    void SetRaycastTarget(bool on) { raycastTarget_ = on; }
    // Whether a point of the world lies on it: its rectangle, unless a kind of picture knows better.
    virtual bool Covers(Vec2 world) const;

    // Everything that a touch meets at a point of the screen (in pixels, from the lower left), topmost first.
    // Masks, groups and canvases that let touches through are heeded.
    static std::vector<Graphic*> At(Vec2 screen);

    // The size that it would like to have, for layout groups. It can be asked of inactive objects, too.
    virtual float PreferredWidth() const { return 0; }
    virtual float PreferredHeight() const { return 0; }

protected:
    // Makes its triangles, in the object's own units. Called before drawing, when something has changed.
    virtual void Build(Mesh& mesh) = 0;
    void Changed() { changed_ = true; }

private:
    friend class DrawList;
    friend class MeshEffect;

    Color color_;
    Material material_;
    std::optional<Sorting> sorting_;
    bool raycastTarget_ = true;
    bool changed_ = true;
    Vec2 builtSize_{-1, -1};
    float builtScale_ = 0;
    Mesh mesh_;
};

}  // namespace engine
