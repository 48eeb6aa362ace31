#pragma once

#include <vector>

#include "engine/graphics/Graphic.h"

namespace engine {

class Camera;
class Canvas;
class CanvasGroup;
class Mask;

// Everything that can be seen, in the order in which it is drawn. Only the engine's own sources look in here.
class DrawList {
public:
    struct Item {
        Graphic* graphic;
        const Canvas* root;  // the outermost canvas; none in the world
        Sorting sorting;
        float z;
        int number;  // in the tree
        float alpha;
        int mask;  // the innermost, or -1
        bool touchable;
    };
    struct MaskEntry {
        const Object* object;
        Graphic* shape;  // none: its rectangle cuts
        int parent;      // the mask around it, or -1
        bool hasShape;   // this mask or one around it has a shape
    };

    // Reads the tree as it is now.
    void Collect();
    const std::vector<Item>& Items() const { return items_; }
    const std::vector<MaskEntry>& Masks() const { return masks_; }

    bool IsCutAway(int mask, Vec2 world) const;

private:
    // What holds for all below an object.
    struct Context {
        const Canvas* root = nullptr;
        Sorting sorting;
        float z = 0;
        float alpha = 1;
        int mask = -1;
        bool touchable = true;

        void Enter(const CanvasGroup& group);
        void Enter(const Canvas& canvas);
    };
    void Visit(const Object& object, Context context);
    // Adds what is drawn on the object itself. Returns the graphic that gives the object's mask its shape, if
    // there is one.
    Graphic* AddGraphics(const Object& object, const Context& context, const Mask* mask);

    std::vector<Item> items_;
    std::vector<MaskEntry> masks_;
};

// How the world comes onto a picture's pixels, counted from the upper left: through a camera, or straight,
// for the canvases that lie over all cameras.
struct View {
    const Camera* camera = nullptr;
    Vec2 pixels;
    Affine fromWorld;

    static View Of(const Camera* camera);
    bool Shows(const DrawList::Item& item) const;
    // The views of the screen, in the order in which they are drawn.
    static void OfScreen(std::vector<View>& views);
};

}  // namespace engine
