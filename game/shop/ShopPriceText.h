#pragma once

#include "engine/controls/LayoutGroups.h"

namespace game {

// The text of a price. When its length changes, the layout around it is computed anew at once.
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
