/*
 * Turns anchors, pivot, position, size difference, rotation and scale into a size and a world
 * transform, worked out only when asked for. Setters store the new value and mark this place alone
 * as dirty. Readers go through Refresh, which brings the parents up to date first. A child learns
 * of a change above it by comparing its parent's version with the one it last used.
 */
#include "engine/objects/Place.h"

#include "engine/objects/LayoutSize.h"
#include "engine/objects/Object.h"

namespace engine {

const Place* Place::Parent() const { return object_->parent_ ? &object_->parent_->place : nullptr; }

void Place::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchorMin_ && max == anchorMax_) return;
    anchorMin_ = min;
    anchorMax_ = max;
    Changed();
    LayoutChanged();
}

void Place::SetPivot(Vec2 pivot) {
    if (pivot == pivot_) return;
    pivot_ = pivot;
    Changed();
    LayoutChanged();
}

void Place::SetPosition(Vec2 position) {
    if (position == position_) return;
    position_ = position;
    Changed();
}

void Place::SetRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    Changed();
}

void Place::SetScale(Vec2 scale) {
    if (scale == scale_) return;
    scale_ = scale;
    Changed();
}

void Place::SetZ(float z) {
    if (z == z_) return;
    z_ = z;
    Changed();
}

void Place::SetSizeDelta(Vec2 delta) {
    if (delta == sizeDelta_) return;
    sizeDelta_ = delta;
    Changed();
    LayoutChanged();
}

// Solves the size formula of RefreshBelowParent for the difference: with anchors 0 and 1 in a
// parent 200 wide, a width of 150 stores -50. If the parent is resized later, the size follows.
void Place::SetSize(Vec2 size) {
    const Place* parent = Parent();
    const Vec2 around = parent ? parent->Size() : Vec2{};
    SetSizeDelta(size - (anchorMax_ - anchorMin_) * around);
}

void Place::SetOffsets(Vec2 min, Vec2 max) {
    // Must come first, as the next line reads the new sizeDelta_: offsets 10 and 30 with pivot 0.5
    // give size 20, then position 20.
    SetSizeDelta(max - min);
    SetPosition(min + sizeDelta_ * pivot_);
}

Vec2 Place::Size() const {
    Refresh();
    return size_;
}

Rect Place::LocalRect() const {
    const Vec2 size = Size();
    return {-size.x * pivot_.x, -size.y * pivot_.y, size.x, size.y};
}

Vec2 Place::AnchorReference() const {
    const Place* parent = Parent();
    if (!parent) return {};
    const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    return (anchor - parent->pivot_) * parent->Size();
}

Vec2 Place::LocalPosition() const { return AnchorReference() + position_; }
void Place::SetLocalPosition(Vec2 position) { SetPosition(position - AnchorReference()); }

Vec2 Place::WorldPosition() const {
    const Affine& world = ToWorld();
    return {world.tx, world.ty};
}

void Place::SetWorldPosition(Vec2 position) {
    const Place* parent = Parent();
    SetLocalPosition(parent ? parent->WorldToLocal(position) : position);
}

float Place::WorldZ() const {
    Refresh();
    return worldZ_;
}

// The reference leads to the cached matrix, which a later refresh overwrites; copy it to keep the
// old value.
const Affine& Place::ToWorld() const {
    Refresh();
    return toWorld_;
}

void Place::WorldCorners(Vec2 corners[4]) const {
    const Rect rect = LocalRect();
    const Affine& world = ToWorld();
    corners[0] = world * rect.Min();
    corners[1] = world * Vec2{rect.x, rect.Top()};
    corners[2] = world * rect.Max();
    corners[3] = world * Vec2{rect.Right(), rect.y};
}

uint32_t Place::Version() const {
    Refresh();
    return version_;
}

void Place::Refresh() const {
    if (const Place* parent = Parent()) parent->Refresh();
    RefreshBelowParent();
}

void Place::RefreshBelowParent() const {
    const Place* parent = Parent();
    if (!dirty_ && (!parent || parent->version_ == parentVersion_)) return;
    dirty_ = false;
    ++version_;
    if (!parent) {
        size_ = sizeDelta_;
        toWorld_ = Affine::Make(position_, rotation_, scale_);
        worldZ_ = z_;
        return;
    }
    parentVersion_ = parent->version_;
    size_ = (anchorMax_ - anchorMin_) * parent->size_ + sizeDelta_;
    // The same sum as in AnchorReference, but from the parent's cached size_, since Size() would
    // walk up the whole tree again.
    const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    const Vec2 local = (anchor - parent->pivot_) * parent->size_ + position_;
    toWorld_ = parent->toWorld_ * Affine::Make(local, rotation_, scale_);
    worldZ_ = parent->worldZ_ + z_;
}

}  // namespace engine
