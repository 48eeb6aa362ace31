#pragma once

#include <functional>
#include <vector>

#include "data/playerdata/ExtendedRecords.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/chara/CharaDefine.h"
#include "game/chara/equip/EquipIconView.h"

namespace game::building {

// A dialog with a list of the player's equipment.
class EquipListDialog : public DialogBehaviour, public engine::Rows<EquipIconListView> {
public:
    void Init() override;
    void Update() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList&, int) override { return _baseCellView->GetHeight(); }

protected:
    static constexpr int32_t TERMINAL_CELL_SIZE = 3;  // empty places at the end

    // Reads the player's equipment anew. `accept` returns false for pieces to leave out, and may change the
    // others' data.
    void SetEquipList(const std::function<bool(EquipData&)>& accept);
    void ShowList(bool isUseAnimation);  // call it once, after the first SetEquipList
    EquipDataRef Find(int32_t equipDataId) const;
    static std::shared_ptr<DeckShadowEx> DeckOf(int32_t equipDataId);  // the first that holds it
    virtual void SetUpIcon(EquipIconView& icon) = 0;                   // binds its buttons
    // Removes pieces that the player no longer has, and keeps the scroll position.
    virtual void RemoveMissing() = 0;

    engine::Field<engine::Button> _closeButton{this, "_closeButton"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    EquipSortType _sortType = EquipSortType::Id;
    bool _isDescSort = true;
    std::vector<EquipDataRef> _equipList;
    engine::Ref<EquipIconListView> _baseCellView;
};

}  // namespace game::building
