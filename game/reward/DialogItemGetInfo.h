#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"
#include "game/assets/AsyncImage.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/Rarity.h"

namespace game {

// What an item or a piece of equipment is for, or where to get it.
class DialogItemGetInfo : public DialogBehaviour {
public:
    enum InfoType : int32_t { HowToGet = 0, Description = 1 };

    static void Open(InventoryItemType category, int32_t itemMstId, InfoType type, Action onClose = {});

    // The bag's tab for a PackObjType; none for things that aren't kept in the bag.
    static std::optional<InventoryItemType> CategoryOf(int32_t type);
    void SetItemMstId(InventoryItemType category, int32_t itemMstId, int32_t type);
    void Init() override;

protected:
    // The title of the list of areas that drop a material.
    virtual std::string AreasTitle() const;

private:
    void Refreah();
    std::string MaterialGetInfo() const;

    engine::Field<engine::Button> _btnClose{this, "_btnClose", engine::Optional};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    AsyncImage _icon{this, "_icon"};
    engine::Field<LocalizeText> _name{this, "_name"};
    engine::Field<engine::Text> _description{this, "_description"};
    engine::Field<engine::LayoutElement> _details{this, "_details"};  // which scroll when they are long
    InventoryItemType _category = InventoryItemType::Equip;
    int32_t _itemMstId = 0;
    int32_t _type = HowToGet;
};

}  // namespace game
