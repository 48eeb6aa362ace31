#pragma once

#include <string_view>
#include <vector>

#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/CostLines.h"
#include "game/town/dialogs/DialogSetUps.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// Why something can't be done now: in words, perhaps with the way to the shop, or as a list of what it takes.
class DialogBuildingInsufficient : public TownDialog, public BuildingInsufficientSetUp {
public:
    using Mode = BuildingShortage;

    void Set(Mode mode, int32_t level) override;
    void SetInsufficient(const std::vector<NeededData>& neededList);
    // The same list in a new dialog, if the player is short of anything. False when he has it all.
    static bool OpenIfShort(const std::vector<NeededData>& neededList);

    void Init() override;

private:
    void Say(std::string_view textId);
    void Offer(Action action);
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
