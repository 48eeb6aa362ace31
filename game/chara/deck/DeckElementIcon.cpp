/*
 * Fills the icons of owned equipment and battle items from the player's data and the master data,
 * and opens their details. SetData stores the deck and the entry and calls Refresh, which looks
 * everything up again by these ids, so Refresh alone is enough after the deck or the entry has
 * changed. An icon whose entry can't be found is hidden. Both the help button and a long press
 * lead to OnLongPressEvent, which each kind of icon implements with its own dialog.
 */
#include "game/chara/deck/DeckElementIcon.h"

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/deck/ParamDeckUtility.h"
#include "game/chara/equip/DialogBuildingDetail.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game::chara {

void DeckElementIcon::Awake() {
    BindDelayedTap(*_btnHelp, [this] { OnLongPressEvent(); });
    _btnIcon->_onLongPress.Add(*this, [this] { OnLongPressEvent(); });
}

// Hiding also drops the cover panel. Showing leaves it as it was, so a caller that shows the icon
// has to set the panel afterwards, as both Refresh methods do.
void DeckElementIcon::SetIsVisible(bool isVisible) {
    _root->SetActive(isVisible);
    _btnHelp->GetObject().SetActive(isVisible);
    if (!isVisible) _disablePanel->SetActive(false);
}

// --- Equipment -------------------------------------------------------------------------------------------

void EquipElementIconView::SetData(int32_t deckId, int32_t equipDataId) {
    DeckId = deckId;
    EquipDataId = equipDataId;
    Refresh();
}

void EquipElementIconView::Refresh() {
    const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(EquipDataId);
    const EquipMstData* mst =
        equip ? EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId) : nullptr;
    // A null `mst` stands for two cases: the player has no such equipment, or the master data has
    // no entry for it. The return below keeps the remaining lines from reading it.
    SetIsVisible(mst);
    if (!mst) return;
    _iconItem.Load(&AssetManager::AsyncLoadEquipIcon, mst->Id);
    _level->SetText(engine::Format("Lv.{0}", equip->Level));
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    _rarity->SetRarity(mst->Rarity);
    _disablePanel->SetActive(ParamDeckUtility::IsEquiped(DeckId, EquipDataId));
}

void EquipElementIconView::OnLongPressEvent() {
    // Looked up again, because the equipment may have gone since the last Refresh.
    if (!PlayerManager::Player()->CharaAttr->GetEquipById(EquipDataId)) return;
    DialogManager::Instance()->CreateDialog(DialogType::BuildingDetail, [this](auto& dialog) {
        static_cast<building::DialogBuildingDetail&>(dialog).Set(EquipDataId);
    });
}

// --- Battle items ----------------------------------------------------------------------------------------

void ItemIconView::SetData(int32_t deckId, int32_t itemDataId) {
    DeckId = deckId;
    ItemDataId = itemDataId;
    Refresh();
}

void ItemIconView::Refresh() {
    const auto item = PlayerManager::Player()->ItemAttr->GetItemById(ItemDataId);
    // Two ids are in play: ItemDataId finds the player's own entry, and the master id taken from
    // that entry finds the picture and rarity. The deck check below needs ItemDataId again.
    const BattleItemMstData* mst =
        item ? ItemMstDataManager::Instance()->GetBattleItemMstById(ItemDataExtensions::GetMstId(*item))
             : nullptr;
    SetIsVisible(mst);
    if (!mst) return;
    _iconItem.Load(&AssetManager::AsyncLoadItemIcon, mst->Id, Msg::BattleItem);
    _rarity->SetRarity(mst->Rarity);
    _textNum->SetText(engine::Format("×{0}", item->Num));
    _disablePanel->SetActive(ParamDeckUtility::IsSetItemInDeck(DeckId, ItemDataId));
}

void ItemIconView::OnLongPressEvent() {
    const auto item = PlayerManager::Player()->ItemAttr->GetItemById(ItemDataId);
    if (item)
        DialogItemGetInfo::Open(InventoryItemType::Battle, ItemDataExtensions::GetMstId(*item),
                                DialogItemGetInfo::Description);
}

}  // namespace game::chara
