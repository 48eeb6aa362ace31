/*
 * Draws pieces of equipment as icons, several to a row, for a list whose cells are used again for
 * other entries. A row hands entries of the screen's list to its icons through SetData, which
 * either hides an empty place or draws the record. Button actions are bound once and look up the
 * current record when tapped, so they stay right after an icon has received another piece.
 */
#include "game/chara/equip/EquipIconView.h"

#include "framework/dialog/DialogManager.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/equip/DialogBuildingDetail.h"

namespace game::building {

// Entry must not be null: an empty place is a record with a negative Id, for which the icon and
// its info button are hidden.
void EquipIconView::SetData(int32_t mode, EquipDataRef entry) {
    Mode = mode;
    equipData = std::move(entry);
    for (engine::Object* panel : {_deckPanel.Get(), _selectPanel.Get(), _lockPanel.Get()})
        panel->SetActive(false);
    SetIsVisible(equipData->Id >= 0);
    if (equipData->Id >= 0) Refresh();
}

void EquipIconView::SetIsVisible(bool isVisible) {
    _root->SetActive(isVisible);
    _infoButton->GetObject().SetActive(isVisible);
    if (isVisible) return;
    for (engine::Object* panel : {_deckPanel.Get(), _selectPanel.Get(), _lockPanel.Get()})
        panel->SetActive(false);
}

void EquipIconView::Refresh() {
    const EquipData& data = *equipData;
    isSelect = data.IsSelect;
    if (AssetManager* assets = AssetManager::Instance())
        _icon->SetSprite(assets->LoadEquipIcon(data.EquipMstId));
    _levelText->SetText(std::to_string(data.Level));
    _elemImage->SetSprite(CharaUtility::GetAttributeIcon(data.Attribute, true));
    _rarity->SetRarity(data.Rarity);
    _lockPanel->SetActive(data.IsLock);
    // A locked piece shows the lock panel instead of the selection, even if its record is marked
    // as selected.
    _selectPanel->SetActive(!data.IsLock && isSelect);
    _deckPanel->SetActive(!data.TeamName.empty());
    _deckText->SetText(data.TeamName);
}

// Changes just the icon, not the record. Refresh reads IsSelect from the record again, so the
// screen must store the selection there for it to survive a redraw.
void EquipIconView::ToggleSelect() {
    isSelect = !isSelect;
    _selectPanel->SetActive(isSelect);
}

float EquipIconView::Height() {
    // Measured once and then kept; a size of 0 isn't kept, so the next call measures again.
    if (height <= 0) height = GetObject().place.Size().y;
    return height;
}

void EquipIconView::SetLevelUpButton(std::function<void(EquipDataRef)> action) {
    BindTap(*_levelUpButton, [this, action = std::move(action)] { action(equipData); });
}

void EquipIconView::SetSelectButton(std::function<bool(int32_t)> select) {
    BindTap(*_levelUpButton, [this, select = std::move(select)] {
        // The lock is tested first, so select isn't called for a locked piece. The mark toggles
        // only when select agrees.
        if (!equipData->IsLock && select(equipData->Id)) ToggleSelect();
    });
}

void EquipIconView::SetInfoButton() {
    BindTap(*_infoButton, [this] {
        DialogManager::Instance()->OpenDialog<DialogBuildingDetail>(
            DialogType::BuildingDetail, [this](auto& dialog) {
                // When the player changes the lock in the dialog, this icon may show another piece.
                const auto setLock = Guard([this, shown = equipData](bool isLock) {
                    // Compares the records, not their ids: after the list has been rebuilt, the
                    // icon holds a new record and is left alone.
                    if (equipData == shown) SetLock(isLock);
                });
                dialog.Set(equipData, lockAction, setLock);
            });
    });
}

// --- A row -----------------------------------------------------------------------------------------------

EquipIconListView* EquipIconListView::CreateTemplate(engine::Object* parent) {
    return GameObjectUtil::CreateTemplate<EquipIconListView>("Building/Dialog/EquipIconListView", parent);
}

const std::vector<engine::Ref<EquipIconView>>& EquipIconListView::EquipIconList() {
    // Searches for the icons at the first call and keeps them; their number is also how many
    // entries a row takes.
    if (icons_.empty())
        for (EquipIconView* icon : GetObject().GetAllBelow<EquipIconView>()) icons_.emplace_back(icon);
    return icons_;
}

float EquipIconListView::GetHeight() {
    return EquipIconList().empty() ? 0 : EquipIconList().front()->Height();
}

void EquipIconListView::RefreshCellView() {
    if (!equipDataList) return;
    RecycleScrollerCellViewExtension::RefreshMultiCell(
        *this, *equipDataList, EquipIconList(),
        [this](const EquipDataRef& entry, const engine::Ref<EquipIconView>& icon) {
            icon->SetData(mode, entry);
        });
}

}  // namespace game::building
