#pragma once

#include <algorithm>
#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/render/Clip.h"
#include "engine/render/Renderer.h"

namespace engine {

// Turns the draw list into quads on a picture. Those with the same texture are drawn in one call, unless
// something else that came between lies below or above them. Only the engine's own sources look in here.
class Painter {
public:
    // Without a `target`, on the window.
    void Draw(const DrawList& list, const View& view, const Texture* target);

private:
    // A mask as it lies in the view.
    struct Region {
        bool ready = false, upright = true;
        Vec2 min, max;  // the box around what it leaves visible
        int firstPlane = 0, planes = 0;
    };
    // How vertex colours are changed on the way.
    enum class Recolor { Keep, Grey, Invert, White };

    // What lies below one mask with a shape, to be drawn apart.
    struct Group {
        size_t begin, end;  // indices into shown_
        int mask;
        Rect area;  // in pixels, from the upper left
        size_t sheet;
    };

    // All that lies inside `mask`, onto `target`. `depth` counts the shapes around it.
    void DrawItems(size_t begin, size_t end, int mask, const Texture* target, size_t depth);
    void AddGroup(size_t begin, size_t end, int mask, size_t firstGroup);
    void DrawSheets(size_t firstGroup, size_t depth);
    std::shared_ptr<Texture> SheetFor(size_t depth, size_t sheet);
    void CutShape(Graphic& shape);
    void PutGroup(const Group& group, size_t depth);
    void DrawItem(const DrawList::Item& item);
    // The outermost mask with a shape around `mask` and inside `outer`, or -1.
    int NextShape(int mask, int outer) const;
    const Region& RegionOf(int mask);

    void Push(const Mesh& mesh, const Material& material, float alpha, const Affine& toPixels, int mask);
    void PushPart(const Vertex* from, int quads, Recolor recolor, Color factor, const Affine& toPixels,
                  int mask);
    void Use(const Texture* texture, Renderer::Blend blend);  // for what is pushed from now on
    void AddToCall();
    void Flush();

    const DrawList* list_ = nullptr;
    View view_;
    std::vector<const DrawList::Item*> shown_;
    std::vector<Region> regions_;
    std::vector<HalfPlane> planes_;
    std::vector<Group> groups_;
    std::vector<std::vector<std::shared_ptr<Texture>>> sheets_;  // by depth

    // A box around some quads, in pixels.
    struct Box {
        Vec2 min, max;
        bool Meets(const Box& o) const {
            return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
        }
        void Include(const Box& o) {
            min = {std::min(min.x, o.min.x), std::min(min.y, o.min.y)};
            max = {std::max(max.x, o.max.x), std::max(max.y, o.max.y)};
        }
    };
    // Quads that will be drawn in one call.
    struct Call {
        const Texture* texture = nullptr;
        Renderer::Blend blend = Renderer::Blend::Normal;
        std::vector<Vertex> vertices;
        std::vector<Box> boxes;
        Box all;

        bool Meets(const Box& box) const {
            return all.Meets(box) &&
                   std::any_of(boxes.begin(), boxes.end(), [&](const Box& own) { return own.Meets(box); });
        }
    };

    std::vector<Vertex> pushed_, cut_;
    const Texture* texture_ = nullptr;
    Renderer::Blend blend_ = Renderer::Blend::Normal;
    std::vector<Call> calls_;  // in their order; kept for the next frame
    size_t waiting_ = 0;       // how many of them hold quads
};

}  // namespace engine
