/*
 * Declares the dialog that sets a building's present level beside its next one and offers the
 * upgrade. Init binds the button, and Set supplies what a tap on it relies on: the place, the
 * type, the action and the verdict on the materials. The widgets fall into storage, production and
 * price, and the type decides which of the first two groups are visible.
 */
#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// What the next level of a building costs and brings.
class DialogBuildingUpgrade : public TownDialog {
public:
    // The action is kept until the button is tapped, and is called with placeId only if level and
    // materials suffice. It may be empty.
    void Set(int32_t placeId, Msg::BuildingType type, PlaceAction upgradeAction);
    void OnClickUpgrade();
    void OnClickUpgradeTutorial();  // called by name

    void Init() override;

private:
    void SwitchDisplay();
    void SetUpgradeButton(int32_t level);
    void SetStorage(int32_t level);
    void SetProduction(int32_t level);
    bool IsEnoughSkyPortLevel() const;  // no building grows beyond the sky port

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"};
    engine::Field<engine::Text> _titleText{this, "_titleText"}, _currentLevelText{this, "_currentLevelText"},
        _nextLevelText{this, "_nextLevelText"}, _waittimeText{this, "_waittimeText"};
    // Takes the place of the storage and production numbers for types that have a description.
    engine::Field<LocalizeText> _strongholdText{this, "_strongholdText"};
    // How much it holds, and how much it makes in an hour: now and then
    engine::Field<engine::Object> _capacityTitle{this, "_capacityTitle"},
        _capacityValue{this, "_capacityValue"}, _hourTitle{this, "_hourTitle"},
        _hourValue{this, "_hourValue"};
    engine::Field<engine::Text> _capacityText{this, "_capacityText"},
        _capacityNumText{this, "_capacityNumText"}, _capacityUpText{this, "_capacityUpText"},
        _hourText{this, "_hourText"}, _hourNumText{this, "_hourNumText"}, _hourUpText{this, "_hourUpText"};
    engine::Field<engine::Image> _capacityImage{this, "_capacityImage"}, _hourImage{this, "_hourImage"};
    // Marks beside the present and the next hourly output, shown together when production gets an
    // extra.
    engine::Field<engine::Object> _hourNumBuff{this, "_hourNumBuff"}, _hourUpBuff{this, "_hourUpBuff"};
    // The price
    engine::Field<engine::Button> _upgradeButton{this, "_upgradeButton"};
    engine::Field<LocalizeText> _upgradeText{this, "_upgradeText"};
    engine::Field<engine::Image> _itemImage{this, "_itemImage"}, _spItemImage{this, "_spItemImage"};
    engine::Field<engine::Text> _numText{this, "_numText"}, _spNumText{this, "_spNumText"};
    engine::Field<engine::Object> _spMaterial{this, "_spMaterial"};

    PlaceAction _upgradeAction;
    int32_t _placeId = 0;
    Msg::BuildingType _type = Msg::UnknownBuildingType;
    // Set while the price is filled in: true if a material is short or the next level has no price
    // row.
    bool _isNotEnoughItem = false;
};

}  // namespace game
