#pragma once

#include "engine/graphics/Graphic.h"

namespace engine {

// A rectangle that touches meet though nothing is drawn there: to make a control larger than its picture, to
// give a figure of the world a shape that can be tapped, or to keep touches from what lies behind.
class TouchArea : public Graphic {
protected:
    void Build(Mesh&) override {}
};

}  // namespace engine
