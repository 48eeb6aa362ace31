#pragma once

#include "engine/base/Math.h"

namespace engine {

class Object;

// Where an object is: a rectangle hung into that of its parent. Figures and sprites have one like the
// controls; with size 0 it is a plain position.
//
// The anchors are two points of the parent's rectangle (0 … 1); the object's corners keep their distance to
// them, so equal anchors fix a size and different ones stretch with the parent. The position is that of the
// pivot, relative to the anchors.
class Place {
public:
    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    Vec2 Position() const { return position_; }
    float Rotation() const { return rotation_; }
    Vec2 Scale() const { return scale_; }
    float Z() const { return z_; }

    // New anchors and a new pivot keep position and size difference as they are: the object moves.
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetPosition(Vec2 position);
    void SetX(float x) { SetPosition({x, position_.y}); }
    void SetY(float y) { SetPosition({position_.x, y}); }
    void SetRotation(float degrees);
    void SetScale(Vec2 scale);
    void SetScale(float scale) { SetScale({scale, scale}); }
    void SetZ(float z);

    // Width and height as they come out, in the object's own units.
    Vec2 Size() const;
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // The difference to the size that the anchors give.
    Vec2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vec2 delta);
    // Distances of the lower left and upper right corner from their anchors.
    Vec2 OffsetMin() const { return position_ - sizeDelta_ * pivot_; }
    Vec2 OffsetMax() const { return position_ + sizeDelta_ * (Vec2{1, 1} - pivot_); }
    void SetOffsets(Vec2 min, Vec2 max);

    // The rectangle in the object's own units, around its pivot.
    Rect LocalRect() const;

    // The pivot, relative to the parent's pivot.
    Vec2 LocalPosition() const;
    void SetLocalPosition(Vec2 position);

    // The pivot in the world, and what leads from the object's own units to the world.
    Vec2 WorldPosition() const;
    void SetWorldPosition(Vec2 position);
    float WorldZ() const;
    const Affine& ToWorld() const;
    Vec2 WorldToLocal(Vec2 point) const { return ToWorld().Inverse() * point; }
    // The four corners in the world: lower left, upper left, upper right, lower right.
    void WorldCorners(Vec2 corners[4]) const;

    // Grows with every change of the place or size, its own or inherited.
    uint32_t Version() const;

private:
    friend class Object;
    friend class LayoutMaker;
    friend class DrawList;
    friend class Painter;
    const Place* Parent() const;
    void Changed() { dirty_ = true; }
    void Refresh() const;
    void RefreshBelowParent() const;  // when the parent is up to date already
    Vec2 AnchorReference() const;     // where position 0 lies, relative to the parent's pivot

    Object* object_ = nullptr;
    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f};
    Vec2 position_, sizeDelta_, scale_{1, 1};
    float rotation_ = 0, z_ = 0;

    mutable Affine toWorld_;
    mutable Vec2 size_;
    mutable float worldZ_ = 0;
    mutable uint32_t version_ = 0, parentVersion_ = 0;
    mutable bool dirty_ = true;
};

}  // namespace engine
