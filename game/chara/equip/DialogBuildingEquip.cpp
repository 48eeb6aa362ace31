#include "game/chara/equip/DialogBuildingEquip.h"

#include <algorithm>

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/ButtonExtension.h"
#include "framework/CommonFunc.h"
#include "framework/DialogManager.h"
#include "framework/OpensLater.h"
#include "game/chara/CharaUtility.h"

namespace game::building {

using engine::ListCell;
using engine::RecyclingList;

void DialogBuildingEquip::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    ButtonExtension::OnClickExt(
        *_closeButton, [this] { Close(); }, UiSound::Play_ui_cancel);
    ButtonExtension::OnClickExt(
        *_sortButton, [this] { _sortMenu->ToggleSort(); }, UiSound::Play_ui_select_b);
}

void DialogBuildingEquip::Set() {
    _baseCellView = EquipIconListView::CreateTemplate(&GetObject());
    std::vector<std::string> texts;
    for (const auto& [type, textId] : CharaDefine::EquipSortTypeList) texts.emplace_back(textId);
    _sortMenu->SetSortMenu(texts);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { OnSortMenuEvent(); });
    SetEquipList();
    _scroller->onCellCreated.Add(*this, [this](RecyclingList&, ListCell& cell) { OnCellCreated(cell); });
    _scroller->SetSource(this);
    RecycleScrollerExtension::RefreshList(*_scroller, true);
}

// --- The list --------------------------------------------------------------------------------------------

void DialogBuildingEquip::SetEquipList() {
    CharaUtility::EquipList equips;
    for (const auto& equip : PlayerManager::Player()->CharaAttr->EquipDataList.AllData())
        if (!equip->GetDeleted()) equips.push_back(equip);
    _equipList.clear();
    for (const auto& equip : CharaUtility::SortEquipList(std::move(equips), _sortType, _isDescSort)) {
        const EquipDataRef data = EquipData::Make(equip->Id);
        if (!data) continue;
        data->TeamName = GetTeamName(data->Id);
        _equipList.push_back(data);
    }
    for (int32_t i = 0; i < TERMINAL_CELL_SIZE; ++i) _equipList.push_back(std::make_shared<EquipData>());
}

std::string DialogBuildingEquip::GetTeamName(int32_t equipDataId) {
    for (const auto& deck : PlayerManager::Player()->CharaAttr->GetDeckExList())
        for (int32_t slotNo = 1; slotNo <= CharaDefine::MAX_CHARA_IN_DECK; ++slotNo)
            for (int32_t equip = 1; equip <= CharaDefine::MAX_EQUIP_SLOT; ++equip)
                if (deck->EquipId(slotNo, equip) == equipDataId) return deck->Name_Str;
    return {};
}

void DialogBuildingEquip::OnSortMenuEvent() {
    _sortType = static_cast<EquipSortType>(_sortMenu->Index());
    _isDescSort = _sortMenu->IsDescSort;
    SetEquipList();
    RecycleScrollerExtension::RefreshList(*_scroller);
}

void DialogBuildingEquip::OnLevelUp() {
    SetEquipList();
    _scroller->ReloadInPlace();
}

void DialogBuildingEquip::OnLockAction(int32_t equipDataId, bool isLock) {
    const auto found = std::ranges::find(_equipList, equipDataId, &EquipData::Id);
    if (found == _equipList.end()) return;
    (*found)->IsLock = isLock;
    _scroller->RefreshActiveCellViews();
}

int DialogBuildingEquip::GetNumberOfCells(RecyclingList&) {
    const int32_t columns = std::max(_baseCellView->ElementCount(), 1);
    return (static_cast<int32_t>(_equipList.size()) + columns - 1) / columns;
}
float DialogBuildingEquip::GetCellViewSize(RecyclingList&, int) { return _baseCellView->GetHeight(); }
ListCell* DialogBuildingEquip::GetCellView(RecyclingList& list, int, int) {
    ListCell* row = list.TakeCell(*_baseCellView);
    row->RefreshCellView();
    return row;
}

void DialogBuildingEquip::OnCellCreated(ListCell& cell) {
    auto& row = static_cast<EquipIconListView&>(cell);
    row.SetEquipDataList(&_equipList);
    for (const auto& icon : row.EquipIconList()) {
        icon->SetLevelUpButton([this](EquipDataRef data) { ShowBuildingLevelUp(std::move(data)); });
        icon->SetInfoButton();
    }
}

// Its close action goes on to that dialog: whoever opened the list waits for the last of the two.
void DialogBuildingEquip::ShowBuildingLevelUp(EquipDataRef equipData) {
    if (OpensLater::Tell(DialogType::BuildingLevelUp)) return;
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
