#pragma once

#include "engine/controls/EventSystem.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/town/dialogs/DialogSetUps.h"

namespace game {

// What a material is, or where to get it. A tap anywhere closes it, a drag scrolls.
class DialogBuildingItemInfo : public DialogItemGetInfo,
                               public BuildingItemInfoSetUp,
                               public engine::PointerHandler {
public:
    void Set(InventoryItemType category, int32_t itemMstId, int32_t type) override {
        SetItemMstId(category, itemMstId, type);
    }
    void OnPointerClick(const engine::PointerEvent&) override { Close(); }

protected:
    std::string AreasTitle() const override { return {}; }
};

}  // namespace game
