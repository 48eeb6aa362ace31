#pragma once

#include "engine/objects/Component.h"

namespace engine {

// Shows what lies below its object only inside its rectangle, for pictures and touches alike. Where it has an
// Image with a sprite beside it, the sprite's shape cuts: its alpha is multiplied into what lies below.
class Mask : public Component {
public:
    Mask() { SetDrawRole(DrawRole::Mask); }

    // Whether the mask's own picture is drawn, too.
    bool ShowsItself() const { return showsItself_; }
    void SetShowsItself(bool shows) { showsItself_ = shows; }
    // Cuts at the rectangle even if there is a shape.
    bool IsRectangle() const { return rectangle_; }
    void SetRectangle(bool rectangle) { rectangle_ = rectangle; }

private:
    bool showsItself_ = true, rectangle_ = false;
};

}  // namespace engine
