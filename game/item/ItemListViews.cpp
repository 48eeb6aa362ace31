/*
 * Gathers the entries for the bag's tabs and answers taps on their icons. A refresh asks the tab's
 * Collect for entries of the kind in _itemType and keeps them in entries_, which the rows read
 * through a pointer. A toggle that goes on changes _itemType and refreshes. A tap on an icon hands
 * its entry to the tab's ShowInfo, which opens a dialog for the item's id in the tables.
 */
#include "game/item/ItemListViews.h"

#include <set>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "game/chara/CharaUtility.h"
#include "game/item/DialogGeneralItemGetInfo.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game::item {
namespace {

// The player's items of that type for which `fits` is true.
template <class Fits>
std::vector<BagEntry> ItemsOf(Msg::ItemType type, Fits fits) {
    // `fits` is asked with the id in the tables, but the entry keeps the id of the record. Level
    // stays 0.
    std::vector<BagEntry> entries;
    for (const auto& item : PlayerManager::Player()->ItemAttr->GetItemListByType(type))
        if (fits(ItemDataExtensions::GetMstId(*item))) entries.push_back({item->Id});
    return entries;
}

void ShowHowToGet(InventoryItemType category, int32_t mstId) {
    DialogItemGetInfo::Open(category, mstId, DialogItemGetInfo::HowToGet);
}

int32_t MstIdOf(const BagEntry& entry, Msg::ItemType type) {
    // Undoes the offset of the type: if the base were 1000, the record id 1005 would give 5.
    return entry.Id - ItemDataExtensions::GetItemBaseID(type);
}

}  // namespace

// --- Shared by all tabs ----------------------------------------------------------------------------------

void ItemListView::OnStart() {
    SetRows(*_baseCellView, [](ItemIconListView& row, int) { row.RefreshCellView(); });
    _message->SetActive(false);
    for (int i = 0; i < _typeToggleList.Count(); ++i)
        ButtonExtension::OnValueChangedExt(
            *_typeToggleList[i],
            [this, i](engine::Toggle& toggle) {
                // A toggle that goes off must not choose its kind, so just the one that is on gets
                // through.
                if (!IsReady() || !toggle.IsOn()) return;
                // The index of the toggle picks the kind, so types_ needs an entry for each
                // toggle. In BattleItemView, toggle 0 gives Heal, which is 2.
                _itemType = types_[static_cast<size_t>(i)];
                Refresh();
            },
            UiSound::Play_ui_select_c);
}

void ItemListView::OnRefresh() {
    // The rows hold the address of entries_, so the new entries have to go into this same vector.
    entries_ = Collect();
    _message->SetActive(entries_.empty());
    // The flag is cleared as it is read, so later refreshes don't slide the rows in again.
    RecycleScrollerExtension::RefreshList(*_scroller, std::exchange(slidesIn_, false));
}

int ItemListView::GetNumberOfCells(engine::RecyclingList&) {
    auto& row = static_cast<ItemIconListView&>(*_baseCellView);
    return RowsFor(entries_.size(), row.IconList().size());
}

void ItemListView::CellViewInstantiated(engine::RecyclingList&, engine::ListCell& cell) {
    auto& row = static_cast<ItemIconListView&>(cell);
    row.SetData(entries_);
    // The entry is read at the time of the tap, because a recycled icon may show another entry by
    // then.
    for (const auto& icon : row.IconList())
        BindDelayedTap(*icon->BtnIcon(), [this, icon] { ShowInfo(icon->Entry); });
}

// --- The tabs --------------------------------------------------------------------------------------------

std::vector<BagEntry> BattleItemView::Collect() const {
    return ItemsOf(Msg::BattleItem, [this](int32_t id) {
        const auto* item = ItemMstDataManager::Instance()->GetBattleItemMstById(id);
        // An item that the tables don't know is left out.
        return item && item->Type == _itemType;
    });
}
void BattleItemView::ShowInfo(const BagEntry& entry) const {
    ShowHowToGet(InventoryItemType::Battle, MstIdOf(entry, Msg::BattleItem));
}

std::vector<BagEntry> MaterialView::Collect() const {
    return ItemsOf(Msg::Material, [this](int32_t id) {
        const auto* item = ItemMstDataManager::Instance()->GetMaterialMstById(id);
        return item && item->Type == _itemType;
    });
}
void MaterialView::ShowInfo(const BagEntry& entry) const {
    ShowHowToGet(InventoryItemType::Material, MstIdOf(entry, Msg::Material));
}

std::vector<BagEntry> GeneralItemView::Collect() const {
    return ItemsOf(Msg::GeneralItem, [this](int32_t id) {
        const auto* item = ItemMstDataManager::Instance()->GetGeneralItemMst(id);
        // Compares "is a booster" on both sides, so a type outside the enum lands in the first
        // tab: for type 5, false == false holds while _itemType is Instant.
        return item && (item->Type == Booster) == (_itemType == Booster);
    });
}
void GeneralItemView::ShowInfo(const BagEntry& entry) const {
    const int32_t id = MstIdOf(entry, Msg::GeneralItem);
    const auto* item = ItemMstDataManager::Instance()->GetGeneralItemMst(id);
    // Only the two types of the enum have the dialog below; other types and unknown ids get the
    // general one.
    if (!item || (item->Type != Instant && item->Type != Booster))
        return ShowHowToGet(InventoryItemType::General, id);
    DialogManager::Instance()->OpenDialog<DialogGeneralItemGetInfo>(
        DialogType::ItemGeneralItemInfo, [id](auto& dialog) { dialog.SetItemMstId(id); });
}

std::vector<BagEntry> EquipView::Collect() const {
    CharaUtility::EquipList pieces;
    std::set<std::pair<int32_t, int32_t>> known;  // pieces that are alike are shown once
    for (const auto& piece : PlayerManager::Player()->CharaAttr->EquipDataList.AllData()) {
        const auto* equip =
            piece->GetDeleted() ? nullptr : EquipMstDataManager::Instance()->GetEquipMst(piece->EquipMstId);
        // The set is filled last, after the tests for deleted pieces and for the attribute, so a
        // deleted piece can't hide a living one that is alike. Three pieces of kind 7 at level 2
        // give one entry, and a fourth at level 3 gives another.
        if (equip && equip->Attribute == _itemType && known.emplace(piece->EquipMstId, piece->Level).second)
            pieces.push_back(piece);
    }
    std::vector<BagEntry> entries;
    for (const auto& piece : CharaUtility::SortEquipList(std::move(pieces), EquipSortType::Id, _isSortDesc))
        entries.push_back({piece->EquipMstId, piece->Level});
    return entries;
}
// The entry of a piece already holds the kind's id, so no base is subtracted.
void EquipView::ShowInfo(const BagEntry& entry) const { ShowHowToGet(InventoryItemType::Equip, entry.Id); }

void EquipView::OnToggleEvent(bool isOn) {
    _isSortDesc = !isOn;
    Refresh();
}

}  // namespace game::item
