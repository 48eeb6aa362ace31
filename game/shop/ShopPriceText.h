#pragma once

#include "engine/LayoutGroups.h"

namespace game {

// A price. What lies around it makes room for it at once, however long it becomes.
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
