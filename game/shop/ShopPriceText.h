#pragma once

#include "engine/controls/LayoutGroups.h"

namespace game {

// A price. The layout around it adapts at once when its length changes.
class ShopPriceText : public engine::Component {
public:
    void Awake() override { MakeRoom(); }
    void LateUpdate() override {
        if (textSize != GetObject().place.Size()) MakeRoom();
    }

private:
    void MakeRoom() {
        engine::RebuildNow(*GetObject().Parent());
        textSize = GetObject().place.Size();
    }

    engine::Vec2 textSize;
};

}  // namespace game
