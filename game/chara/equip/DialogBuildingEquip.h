#pragma once

#include "framework/widget/SortMenu.h"
#include "game/chara/equip/EquipListDialog.h"

namespace game::building {

// The dialog in which a piece of equipment levels up (DialogType BuildingLevelUp). DialogBuildingEquip opens
// it.
class EquipLevelUpDialog : public EquipListDialog {
public:
    // The actions are called after each level-up, and after each change of a lock.
    virtual void Set(EquipDataRef equipData, EquipSortType sortType, bool isDescSort,
                     std::function<void()> onLevelUp, EquipIconView::LockAction onLock) = 0;
};

// The forge's list of all equipment that the player has.
class DialogBuildingEquip : public EquipListDialog {
public:
    void Set();
    void OnLevelUp();  // the list stays where it is scrolled to
    void OnLockAction(int32_t equipDataId, bool isLock);
    // The stored name of the first deck that holds the piece; empty when no deck does.
    static std::string GetTeamName(int32_t equipDataId);

    void Init() override;

private:
    void SetEquipList();
    void OnSortMenuEvent();
    void SetUpIcon(EquipIconView& icon) override;
    void RemoveMissing() override { OnLevelUp(); }
    void ShowBuildingLevelUp(EquipDataRef equipData);

    engine::Field<engine::Button> _sortButton{this, "_sortButton"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
};

}  // namespace game::building
