/*
 * Holds what the equipment dialogs share: a sorted list of records, the scroller that shows them
 * in rows, and the search for a piece or its deck. A derived dialog sets the sort fields, calls
 * SetEquipList and then ShowList once; SetUpIcon binds the buttons as rows are created. Update
 * watches for pieces that have disappeared and leaves the rebuilding to RemoveMissing.
 */
#include "game/chara/equip/EquipListDialog.h"

#include <algorithm>

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"

namespace game::building {

using engine::ListCell;
using engine::RecyclingList;

void EquipListDialog::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    BindTap(*_closeButton, UiSound::Play_ui_cancel, [this] { Close(); });
}

void EquipListDialog::Update() {
    // RemoveMissing has to take the lost pieces out of _equipList, or this would call it again at
    // the next update.
    if (std::ranges::any_of(_equipList, [](const EquipDataRef& equip) { return equip->IsGone(); }))
        RemoveMissing();
}

void EquipListDialog::SetEquipList(const std::function<bool(EquipData&)>& accept) {
    _equipList.clear();
    const Player* player = PlayerManager::Player();
    // Without a player the list stays entirely empty, without even the empty places at the end.
    if (!player) return;
    CharaUtility::EquipList equips;
    for (const auto& equip : player->CharaAttr->EquipDataList.AllData())
        if (!equip->GetDeleted()) equips.push_back(equip);
    for (const auto& equip : CharaUtility::SortEquipList(std::move(equips), _sortType, _isDescSort)) {
        const EquipDataRef data = EquipData::Make(equip->Id);
        // Accept sees the record before it is stored, so its changes, such as a team name, are
        // part of the list entry.
        if (data && accept(*data)) _equipList.push_back(data);
    }
    // Default records have Id -1 and are drawn as empty places. Nine accepted pieces thus give 12
    // entries.
    for (int32_t i = 0; i < TERMINAL_CELL_SIZE; ++i) _equipList.push_back(std::make_shared<EquipData>());
}

void EquipListDialog::ShowList(bool isUseAnimation) {
    // The template must exist before the scroller asks for the number and size of cells, as both
    // answers come from it.
    _baseCellView = EquipIconListView::CreateTemplate(&GetObject());
    _scroller->onCellCreated.Add(*this, [this](RecyclingList&, ListCell& cell) {
        auto& row = static_cast<EquipIconListView&>(cell);
        // Rows keep a pointer to the member itself, so a list rebuilt in place reaches them
        // without being set again.
        row.SetEquipDataList(&_equipList);
        for (const auto& icon : row.EquipIconList()) SetUpIcon(*icon);
    });
    SetRows(*_baseCellView, [](EquipIconListView& row, int) { row.RefreshCellView(); });
    _scroller->SetSource(this);
    RecycleScrollerExtension::RefreshList(*_scroller, isUseAnimation);
}

EquipDataRef EquipListDialog::Find(int32_t equipDataId) const {
    const auto found = std::ranges::find(_equipList, equipDataId, &EquipData::Id);
    return found == _equipList.end() ? nullptr : *found;
}

std::shared_ptr<DeckShadowEx> EquipListDialog::DeckOf(int32_t equipDataId) {
    // Decks are tried in list order, which decides the result when several hold the piece. Slots
    // and equipment places count from 1, so the upper bounds are included.
    for (const auto& deck : PlayerManager::Player()->CharaAttr->GetDeckExList())
        for (int32_t slotNo = 1; slotNo <= CharaDefine::MAX_CHARA_IN_DECK; ++slotNo)
            for (int32_t equip = 1; equip <= CharaDefine::MAX_EQUIP_SLOT; ++equip)
                if (deck->EquipId(slotNo, equip) == equipDataId) return deck;
    return nullptr;
}

int EquipListDialog::GetNumberOfCells(RecyclingList&) {
    return RowsFor(_equipList.size(), _baseCellView->ElementCount());
}

}  // namespace game::building
