/*
 * Declares the information window of a single building, which is filled by one call of Set and
 * reports back through one action.
 */
#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// What a building is for, holds and makes; from here it can be moved.
class DialogBuildingMore : public TownDialog {
public:
    // The action may be empty; the move button then just closes the dialog.
    void Set(int32_t placeId, Msg::BuildingType type, int32_t level, PlaceAction relocateAction);
    void Init() override;

private:
    // Decides visibility and window height from the type and level, so these must be stored before
    // it runs.
    void SwitchDisplay();
    void SetStorage();
    void SetProduction();

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"};
    engine::Field<engine::Text> _titleText{this, "_titleText"};
    // _strongholdText takes the place of the storage and production parts for types that have a
    // description.
    engine::Field<LocalizeText> _strongholdText{this, "_strongholdText"}, _infoText{this, "_infoText"};
    engine::Field<engine::Object> _capacityTitle{this, "_capacityTitle"},
        _capacityValue{this, "_capacityValue"}, _hourTitle{this, "_hourTitle"},
        _hourValue{this, "_hourValue"};
    engine::Field<engine::Text> _capacityText{this, "_capacityText"},
        _capacityCurrentText{this, "_capacityCurrentText"}, _hourText{this, "_hourText"},
        _hourCurrentText{this, "_hourCurrentText"};
    engine::Field<engine::Image> _capacityImage{this, "_capacityImage"}, _hourImage{this, "_hourImage"};
    // Placed next to the hourly number, and moved whenever that number is set.
    engine::Field<engine::Object> _buffImage{this, "_buffImage"};
    engine::Field<engine::Button> _relocateButton{this, "_relocateButton"};

    PlaceAction _relocateAction;
    // The place id is not used for the display; it is kept to be handed to the move action.
    int32_t _placeId = 0, _level = 0;
    Msg::BuildingType _type = Msg::UnknownBuildingType;
};

}  // namespace game
