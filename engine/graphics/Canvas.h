#pragma once

#include <optional>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Sorting.h"
#include "engine/objects/Fields.h"

namespace engine {

// A screen's worth of controls. Its rectangle is that of the screen, in units of the reference layout: on a
// window of other proportions it grows in one direction and never shrinks below the reference. Inside it,
// what comes later in the tree lies in front.
//
// It hangs in front of a camera and follows it; without one it lies over all cameras, with one world unit for
// each layout unit. In front of a camera a layout unit takes as much of the world as it does of the view:
// twice the camera's half-height / 1136 on a screen of the reference's proportions. A canvas inside another
// is a part of that with a place of its own in the draw list, for drawing and for touches.
//
//     <Canvas camera="Eye" order="PopupDialog 5"> … </Canvas>
class Canvas : public Component {
public:
    Canvas();

    static constexpr Vec2 ReferenceSize{640, 1136};

    // The nearest canvas above an object (or its own), and the outermost one.
    static Canvas* Of(const Object& object);
    static Canvas* RootOf(const Object& object);
    bool IsRoot() const;

    // The camera of the outermost canvas. A canvas that stays in the world has the main camera unless it
    // names another; a canvas that lies over all cameras has none.
    Camera* GetCamera() const;
    // Stays where its object is in the world instead of filling the view.
    void SetInWorld(bool inWorld) { inWorld_ = inWorld; }
    bool IsInWorld() const { return inWorld_; }

    // Without a sorting of its own, a canvas inside another is drawn in the tree order of the outer one.
    const std::optional<Sorting>& GetSorting() const { return sorting_; }
    void SetSorting(Sorting sorting) { sorting_ = sorting; }
    void ClearSorting() { sorting_.reset(); }

    // Whether the masks above it cut off what is on it. They do by default.
    bool IsMasked() const { return masked_; }
    void SetMasked(bool masked) { masked_ = masked; }
    // Whether what is on it can be touched.
    bool IsTouchable() const { return touchable_; }
    void SetTouchable(bool touchable) { touchable_ = touchable; }

    Vec2 PixelSize() const;  // of the view that it fills
    // Screen pixels for each layout unit: of this canvas, and of a canvas that fills so many pixels.
    float PixelsPerUnit() const { return PixelsPerUnit(PixelSize()); }
    static float PixelsPerUnit(Vec2 pixels);

    // Between the screen's pixels, from the lower left (as touches come), and the world that it lies in.
    Vec2 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec2 world) const;

    // Fits every canvas to its view as it is now. Each frame does so before layout.
    static void FitAll();

    void Awake() override { Fit(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct View;
    const Camera* OwnCamera() const { return camera_.Get(); }
    void Fit();

    Field<Camera> camera_{this, "camera", Optional};
    std::optional<Sorting> sorting_;
    bool inWorld_ = false, touchable_ = true, masked_ = true;
};

// Fades and switches all below it together. It may come and go at run time.
class CanvasGroup : public Component {
public:
    CanvasGroup();

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = Clamp01(alpha); }
    // Whether the controls in it react.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    // Whether what is in it can be touched.
    bool BlocksTouches() const { return blocksTouches_; }
    void SetBlocksTouches(bool blocks) { blocksTouches_ = blocks; }

    // Takes an object's own group and all groups above it together.
    static bool IsInteractable(const Object& object);
    static float AlphaOf(const Object& object);

private:
    float alpha_ = 1;
    bool interactable_ = true, blocksTouches_ = true;
};

}  // namespace engine
