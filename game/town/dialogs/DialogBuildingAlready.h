#pragma once

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// All builders are busy: the player can pay for one to finish at once, wait, or get the VIP pass with a
// second one.
class DialogBuildingAlready : public TownDialog {
public:
    // Finishes the work at skipPlaceId at once, and then begins the work at placeId.
    using SkipAction = std::function<void(int32_t placeId, Msg::BuildingType type, int32_t skipPlaceId)>;

    void Set(int32_t placeId, Msg::BuildingType type, int32_t skipCost, SkipAction skipAction);
    void Init() override;

private:
    void SetLines(bool isVip);

    engine::Field<engine::Button> _waitButton{this, "_waitButton"}, _getButton{this, "_getButton"};
    engine::Field<LocalizeText> _descriptionText{this, "_descriptionText"};
    // A line for each builder
    engine::Fields<engine::Button> _skipButton{this, "_skipButton"};
    engine::Fields<engine::Text> _costText{this, "_costText"};
    engine::Field<engine::Object> _operationSecond{this, "_operationSecond"}, _getPanel{this, "_getPanel"};

    int32_t _placeId = 0;
    Msg::BuildingType _type = Msg::UnknownBuildingType;
    SkipAction _skipAction;
};

}  // namespace game
