#pragma once

#include "framework/widget/LocalizeText.h"
#include "game/chara/equip/DialogBuildingEquip.h"
#include "game/chara/equip/EquipRatesView.h"

namespace game {

// A piece of equipment levels up with others of its attribute, which are used up. Each change of the
// selection shows the new values and the cost at once.
class DialogBuildingLevelUp : public building::EquipLevelUpDialog {
public:
    void Set(building::EquipDataRef equipData, EquipSortType sortType, bool isDescSort,
             std::function<void()> onLevelUp, building::EquipIconView::LockAction onLock) override;
    // Selects a piece, or deselects it. False when no more can be added.
    bool Marge(int32_t equipDataId);

    void Init() override;
    void Update() override;  // closes it when the piece is gone

private:
    static constexpr size_t MaxSelected = 10;

    void SetUpIcon(building::EquipIconView& icon) override;
    void RemoveMissing() override;
    void SetScrollView();
    void OnLockAction(int32_t equipDataId, bool isLock);

    void UpdatePreview();
    void ShowSelection();
    void SetProgress();
    int32_t GetFractionExp() const;  // since the level began
    void RefreshResource();

    void OnPressLevelUp();
    int32_t IsHighRarity() const;  // the rarity of the first rare piece to be fed; -1 without one
    engine::Routine SendLevelUp();

    engine::Field<engine::Button> _levelUpButton{this, "_levelUpButton"};
    engine::Field<engine::Text> _elixirText{this, "_elixirText"}, _levelText{this, "_levelText"},
        _currentLevelText{this, "_currentLevelText"}, _selectText{this, "_selectText"},
        _expText{this, "_expText"}, _totalGainText{this, "_totalGainText"},
        _costTitleText{this, "_costTitleText"}, _costText{this, "_costText"};
    engine::Field<LocalizeText> _nameText{this, "_nameText"};
    engine::Field<engine::Image> _elixirBar{this, "_elixirBar"}, _image{this, "_image"},
        _elemImage{this, "_elemImage"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    // _expGaugeTr covers the part of the gauge that is missing.
    engine::Field<engine::Object> _expMaxText{this, "_expMaxText"}, _expGaugeTr{this, "_expGaugeTr"};
    engine::Field<building::EquipRatesView> _rates{this, "_rates"};

    building::EquipData _initial, _equipData;  // before and after the level-up
    std::vector<int32_t> _consumeList;         // the selected ones, in that order
    int32_t _expMax = 0, _cost = 0;            // _expMax is 0 at the highest level
    bool _isGrowing = false;                   // a request is being answered
    std::function<void()> _levelUpAction;
    building::EquipIconView::LockAction _lockAction;
};

}  // namespace game
