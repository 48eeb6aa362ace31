/*
 * Fills the dialog's texts, rarity and icon from the master data of one item; an id without master
 * data returns early and leaves every widget as it was.
 */
#include "game/item/DialogGeneralItemGetInfo.h"

#include "data/masterdata/ItemMstDataManager.h"
#include "game/assets/AssetManager.h"

namespace game {

void DialogGeneralItemGetInfo::SetItemMstId(int32_t itemMstId) {
    const GeneralItemMstData* item = ItemMstDataManager::Instance()->GetGeneralItemMst(itemMstId);
    if (!item) return;
    _name->SetTextId(item->NameId);
    _description->SetTextId(item->DescId);
    _getDesc->SetTextId(item->GetInfoId);
    _rarity->SetRarity(item->Rarity);
    _icon->SetSprite(AssetManager::Instance()->LoadGeneralItemIcon(item->IconName));
}

}  // namespace game
