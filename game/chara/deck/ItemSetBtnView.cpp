/*
 * Shows one of a deck's places for battle items, with a picture, a count and either a help or a
 * remove button. The setters store their value and call Refresh or switch the frame, and Refresh
 * looks the item up anew, so an item that the player no longer has leaves a blank place.
 */
#include "game/chara/deck/ItemSetBtnView.h"

#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game::chara {

namespace {

// Null without a player or when the item isn't found, so callers need one check for both.
std::shared_ptr<ItemDataShadow> FindItem(int32_t itemDataId) {
    const Player* player = PlayerManager::Player();
    return player ? player->ItemAttr->GetItemById(itemDataId) : nullptr;
}

}  // namespace

void ItemSetBtnView::Awake() {
    Reset();
    BindDelayedTap(*_btnHelp, [this](engine::Button& button) { OnButtonEvent(button); });
}

void ItemSetBtnView::SetData(int32_t itemDataId, int32_t slotNo) {
    ItemDataId = itemDataId;
    SlotNo = slotNo;
    Refresh();
}

void ItemSetBtnView::SetIsSelect(bool isSelect) {
    isSelect_ = isSelect;
    _selectFrame->SetActive(isSelect);
}

void ItemSetBtnView::SetIsEditMode(bool isEditMode) {
    isEditMode_ = isEditMode;
    Refresh();
}

// Ends selection and editing, but keeps the item and the place number.
void ItemSetBtnView::Reset() {
    SetIsSelect(false);
    SetIsEditMode(false);
}

void ItemSetBtnView::Refresh() {
    const auto item = FindItem(ItemDataId);
    const BattleItemMstData* mst =
        item ? ItemMstDataManager::Instance()->GetBattleItemMstById(ItemDataExtensions::GetMstId(*item))
             : nullptr;
    _rootNode->SetActive(mst);
    _blankNode->SetActive(!mst);
    // A filled place has exactly one of these two buttons, a blank one has neither.
    _btnRemove->GetObject().SetActive(mst && isEditMode_);
    _btnHelp->GetObject().SetActive(mst && !isEditMode_);
    if (!mst) return;
    // A deck takes no more than the carry limit: of 12 owned with a limit of 5, 5 are shown. A
    // non-null mst means that FindItem had a player, so it isn't checked again here.
    const int32_t count =
        std::min(PlayerManager::Player()->ItemAttr->GetItemNum(ItemDataId), mst->CarryLimitNum);
    if (AssetManager* assets = AssetManager::Instance())
        _itemIcon->SetSprite(assets->LoadItemIcon(mst->Id, Msg::BattleItem));
    // With 3 owned and a limit of 5 this gives "3/5" in the editing view and "×3" elsewhere.
    _itemNum->SetText(engine::Format(_isBattleItemEdit ? "{0}/{1}" : "×{0}", count, mst->CarryLimitNum));
    _rarity->SetRarity(mst->Rarity);
}

void ItemSetBtnView::OnButtonEvent(engine::Button& button) {
    if (&button == _btnHelp.Get()) OpenInfo();
}

void ItemSetBtnView::OpenInfo() {
    const auto item = FindItem(ItemDataId);
    if (item)
        DialogItemGetInfo::Open(InventoryItemType::Battle, ItemDataExtensions::GetMstId(*item),
                                DialogItemGetInfo::Description);
}

}  // namespace game::chara
