#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/RecycleListView.h"
#include "game/chara/equip/EquipData.h"
#include "game/reward/Rarity.h"

namespace game::building {

// A piece of equipment in the forge's lists. Screens bind what its buttons do.
class EquipIconView : public engine::Component, public ISetIsVisible {
public:
    using LockAction = std::function<void(int32_t equipDataId, bool isLock)>;

    int32_t Mode = -1;

    void SetData(int32_t mode, EquipDataRef entry);
    void SetIsVisible(bool isVisible) override;
    void Refresh();
    void SetLock(bool isLock) { _lockPanel->SetActive(isLock); }
    void ToggleSelect();
    float Height();

    // Call one of these two: the same button either opens the level-up, or selects the equipment. Locked
    // equipment can't be selected; `select` returns false to refuse other pieces.
    void SetLevelUpButton(std::function<void(EquipDataRef)> action);
    void SetSelectButton(std::function<bool(int32_t equipDataId)> select);
    void SetLockAction(LockAction action) { lockAction = std::move(action); }
    void SetInfoButton();  // opens the detail dialog
    engine::Button* InfoButton() const { return _infoButton.Get(); }
    engine::Button* LevelUpButton() const { return _levelUpButton.Get(); }

private:
    engine::Field<engine::Object> _root{this, "_root"}, _deckPanel{this, "_deckPanel"},
        _selectPanel{this, "_selectPanel"}, _lockPanel{this, "_lockPanel"};
    engine::Field<engine::Text> _deckText{this, "_deckText"}, _levelText{this, "_levelText"};
    engine::Field<engine::Image> _icon{this, "_icon"}, _elemImage{this, "_elemImage"};
    engine::Field<engine::Button> _infoButton{this, "_infoButton"}, _levelUpButton{this, "_levelUpButton"};
    engine::Field<Rarity> _rarity{this, "_rarity"};

    EquipDataRef equipData;
    bool isSelect = false;
    float height = 0;
    LockAction lockAction;
};

// A row of equipment icons.
class EquipIconListView : public engine::ListCell {
public:
    // Inactive, for a list to copy.
    static EquipIconListView* CreateTemplate(engine::Object* parent);

    const std::vector<engine::Ref<EquipIconView>>& EquipIconList();
    int32_t ElementCount() { return static_cast<int32_t>(EquipIconList().size()); }
    float GetHeight();  // 0 without icons
    // The whole list of the screen; it must live as long as the row.
    void SetEquipDataList(const std::vector<EquipDataRef>* list) { equipDataList = list; }
    void SetMode(int32_t newMode) { mode = newMode; }
    void RefreshCellView() override;

private:
    std::vector<engine::Ref<EquipIconView>> icons_;
    const std::vector<EquipDataRef>* equipDataList = nullptr;
    int32_t mode = 0;
};

}  // namespace game::building
