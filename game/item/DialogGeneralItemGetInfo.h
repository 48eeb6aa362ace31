#pragma once

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/Rarity.h"

namespace game {

// Explains what a usable item does, and where the player can get it.
class DialogGeneralItemGetInfo : public ClosableDialog {
public:
    void SetItemMstId(int32_t itemMstId);

private:
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Field<LocalizeText> _name{this, "_name"}, _description{this, "_description"},
        _getDesc{this, "_getDesc"};
};

}  // namespace game
