#pragma once

#include <string_view>
#include <vector>

#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/CostLines.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// Says why something can't be done now: either as a message, which may offer to open the shop, or as a list
// of everything that is needed.
class DialogBuildingInsufficient : public TownDialog {
public:
    using Mode = BuildingShortage;

    void Set(Mode mode, int32_t level);
    void SetInsufficient(const std::vector<NeededData>& neededList);
    // Opens a dialog with that list if anything is missing. False when the player has everything.
    static bool OpenIfShort(const std::vector<NeededData>& neededList);

    void Init() override;

private:
    void ShowText(std::string_view textId);
    void ShowYesNo(Action action);  // Yes calls the action
    static void LoadShopScene();
    static void ShowShopCharaPossession();

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"}, _title{this, "_title"},
        _button1{this, "_button1"}, _button2{this, "_button2"}, _descriptionPanel{this, "_descriptionPanel"},
        _resourcePanel{this, "_resourcePanel"}, _neededMaterialObject{this, "_neededMaterialObject"},
        _neededResourceObject{this, "_neededResourceObject"};
    engine::Field<LocalizeText> _titleText{this, "_titleText"}, _yesText{this, "_yesText"},
        _noText{this, "_noText"};
    engine::Field<engine::Text> _descriptionText{this, "_descriptionText"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _yesButton{this, "_yesButton"},
        _noButton{this, "_noButton"};
    Action _action;
};

}  // namespace game
