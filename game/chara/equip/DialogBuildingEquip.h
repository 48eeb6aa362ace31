#pragma once

#include "framework/DialogBehaviour.h"
#include "framework/widget/SortMenu.h"
#include "game/chara/CharaDefine.h"
#include "game/chara/equip/EquipIconView.h"

namespace game::building {

// The dialog in which a piece of equipment grows (DialogType BuildingLevelUp). The list opens it.
class EquipLevelUpDialog : public DialogBehaviour {
public:
    // The actions are told after each level-up, and of each lock that has changed.
    virtual void Set(EquipDataRef equipData, EquipSortType sortType, bool isDescSort,
                     std::function<void()> onLevelUp, EquipIconView::LockAction onLock) = 0;
};

// All of the player's equipment.
class DialogBuildingEquip : public DialogBehaviour, public engine::ListSource {
public:
    void Set();
    void OnLevelUp();  // the list stays where it is scrolled to
    void OnLockAction(int32_t equipDataId, bool isLock);
    // The player's own name for the first deck that holds it; empty without one.
    static std::string GetTeamName(int32_t equipDataId);

    void Init() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    static constexpr int32_t TERMINAL_CELL_SIZE = 3;  // empty places at the end

    void SetEquipList();
    void OnSortMenuEvent();
    void OnCellCreated(engine::ListCell& cell);
    void ShowBuildingLevelUp(EquipDataRef equipData);

    engine::Field<engine::Button> _closeButton{this, "_closeButton"}, _sortButton{this, "_sortButton"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    EquipSortType _sortType = EquipSortType::Id;
    bool _isDescSort = true;
    std::vector<EquipDataRef> _equipList;
    engine::Ref<EquipIconListView> _baseCellView;
};

}  // namespace game::building
