#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Sorting.h"
#include "engine/objects/Component.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

// Everything that is drawn: pictures and texts of the screens, sprites, particles and figures of the world.
// Inside a canvas what comes later in the tree lies in front. A graphic that is disabled by SetEnabled isn't
// drawn, but its children are. When its object is hidden, so are they.
class Graphic : public Component {
public:
    Graphic();

    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

    // How the control that this belongs to shows its state: by a colour that is multiplied into all others,
    // and by greying the picture.
    struct Tint {
        Color color;
        bool grey = false;
        bool operator==(const Tint&) const = default;
    };
    void SetTint(const Tint& tint) { tint_ = tint; }
    const Material& GetMaterial() const { return material_; }
    Material ShownMaterial() const;  // with the control's tint
    void SetMaterial(const Material& material) { material_ = material; }
    void SetMaterialColor(Color color) { material_.color = color; }
    void SetMaterialPhase(float phase) { material_.phase = phase; }

    // Its own place in the draw list, outside of its canvas's tree order.
    const std::optional<Sorting>& GetSorting() const { return sorting_; }
    void SetSorting(Sorting sorting) { sorting_ = sorting; }
    void ClearSorting() { sorting_.reset(); }

    // Whether touches meet it. Then it also keeps them from what lies behind it, even if no control takes
    // them.
    bool IsRaycastTarget() const { return raycastTarget_; }
    void SetRaycastTarget(bool on) { raycastTarget_ = on; }
    // Whether a point of the world lies on it: on its rectangle, unless a subclass has another shape.
    virtual bool Covers(Vec2 world) const;

    // Everything that a touch meets at a point of the screen (in pixels, from the lower left), topmost first.
    // Leaves out what masks cut off, and what lies in groups or on canvases that let touches through.
    static std::vector<Graphic*> At(Vec2 screen);

    // Whether it can give a mask its shape.
    virtual bool HasShape() const { return false; }

    // The size that it would like to have, for layout groups. Also works on inactive objects.
    virtual float PreferredWidth() const { return 0; }
    virtual float PreferredHeight() const { return 0; }

    // Has every graphic built anew, after a change that concerns them all, such as the fonts' language.
    static void ChangeAll() { ++changesOfAll_; }

protected:
    // Makes its triangles, in the object's own units and in GetColor(). Called before drawing, when something
    // has changed or the rectangle has a new size.
    virtual void Build(Mesh& mesh) = 0;
    void Changed() { changed_ = true; }
    static uint32_t ChangesOfAll() { return changesOfAll_; }

    // For graphics whose pixels are made for one size, as those of a text are: they are built anew for each
    // size on the screen.
    void SetScaleDependent() { scaleDependent_ = true; }
    float ScreenScale() const { return pixelsPerUnit_; }  // pixels for each unit

private:
    friend class Painter;
    friend class MeshEffect;
    // Brings the triangles up to date. `size` is the object's, `pixelsPerUnit` how many pixels one of its
    // units takes in the view, and `usual` how many it would take if nothing were scaled.
    const Mesh& Prepare(Vec2 size, float pixelsPerUnit, float usual);
    bool IsBuiltFor(float pixelsPerUnit);

    static inline uint32_t changesOfAll_ = 0;
    uint32_t builtAfter_ = 0;
    Color color_;
    Tint tint_;
    Material material_;
    std::optional<Sorting> sorting_;
    bool raycastTarget_ = true, changed_ = true, scaleDependent_ = false;
    Vec2 builtSize_;
    float pixelsPerUnit_ = 0, lastPixelsPerUnit_ = 0;
    Mesh mesh_;
    Rect bounds_;  // of the triangles
};

}  // namespace engine
