#pragma once

#include "engine/controls/EventSystem.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game {

// What a material is, or where to get it. A tap anywhere closes it, a drag scrolls.
class DialogBuildingItemInfo : public DialogItemGetInfo, public engine::PointerHandler {
public:
    void OnPointerClick(const engine::PointerEvent&) override { Close(); }

protected:
    std::string AreasTitle() const override { return {}; }
};

}  // namespace game
