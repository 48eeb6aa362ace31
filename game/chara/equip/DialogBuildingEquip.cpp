/*
 * Lists the player's equipment in the order chosen in the sort menu, with the deck that each piece
 * belongs to, and opens the level-up dialog for a piece. The base class builds the records and
 * rows; this class supplies the sort settings, the team names and the icons' button actions.
 * Changes reported by the level-up dialog come back through OnLevelUp and OnLockAction.
 */
#include "game/chara/equip/DialogBuildingEquip.h"

#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"

namespace game::building {

void DialogBuildingEquip::Init() {
    EquipListDialog::Init();
    BindTap(*_sortButton, UiSound::Play_ui_select_b, [this] { _sortMenu->ToggleSort(); });
}

void DialogBuildingEquip::Set() {
    // The keys come first because SetEquipList reads the selected one, and the list must be filled
    // before ShowList displays it.
    _sortMenu->SetKeys(CharaDefine::EquipSortTypeList);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { OnSortMenuEvent(); });
    SetEquipList();
    ShowList(true);
}

// --- The list --------------------------------------------------------------------------------------------

void DialogBuildingEquip::SetEquipList() {
    // The base class sorts by these two fields, so they must be copied from the menu before its
    // SetEquipList is called.
    _sortType = _sortMenu->Key<EquipSortType>();
    _isDescSort = _sortMenu->IsDescSort;
    EquipListDialog::SetEquipList([](EquipData& equip) {
        equip.TeamName = GetTeamName(equip.Id);
        return true;
    });
}

std::string DialogBuildingEquip::GetTeamName(int32_t equipDataId) {
    const auto deck = DeckOf(equipDataId);
    return deck ? deck->Name_Str : std::string{};
}

void DialogBuildingEquip::OnSortMenuEvent() {
    SetEquipList();
    RecycleScrollerExtension::RefreshList(*_scroller);
}

void DialogBuildingEquip::OnLevelUp() {
    SetEquipList();
    _scroller->ReloadInPlace();
}

void DialogBuildingEquip::OnLockAction(int32_t equipDataId, bool isLock) {
    // Looks the piece up by id, since a rebuild replaces the records and the caller may still hold
    // an older one. If it has left the list, there is nothing to update.
    const EquipDataRef equip = Find(equipDataId);
    if (!equip) return;
    equip->IsLock = isLock;
    _scroller->RefreshActiveCellViews();
}

void DialogBuildingEquip::SetUpIcon(EquipIconView& icon) {
    icon.SetLevelUpButton([this](EquipDataRef data) { ShowBuildingLevelUp(std::move(data)); });
    // No lock action is set for these icons: the detail dialog writes to the shared record and
    // updates the icon itself.
    icon.SetInfoButton();
}

// The level-up dialog gets this list's close action, too: it runs when either of the two dialogs closes.
void DialogBuildingEquip::ShowBuildingLevelUp(EquipDataRef equipData) {
    // The outer lambda captures equipData by reference and so has to run before this method
    // returns. The callbacks that the dialog keeps for later capture only this, and are wrapped in
    // Guard.
    DialogManager::Instance()->CreateDialog(
        DialogType::BuildingLevelUp,
        [&](DialogBehaviour& dialog) {
            static_cast<EquipLevelUpDialog&>(dialog).Set(
                equipData, _sortType, _isDescSort, Guard([this] { OnLevelUp(); }),
                Guard([this](int32_t id, bool isLock) { OnLockAction(id, isLock); }));
        },
        OnCloseAction);
}

}  // namespace game::building
