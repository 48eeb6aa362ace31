#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/ResearchNode.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

struct AcademySettingMst;

// One rank of the academy's research: what it brings, takes and costs. A finished one leads to the building
// that uses it.
class DialogBuildingExecute : public TownDialog {
public:
    using ExecuteAction = ResearchNode::NodeAction;

    // `isEnable`: it is the next rank of its branch.
    void Set(Msg::AcademyResearchType researchType, int32_t level, int32_t rank, ExecuteAction action,
             bool isEnable);
    void SetAlreadyResearchedl(Msg::AcademyResearchType researchType, int32_t rank, ExecuteAction action);
    void OnClickButton();  // like a tap on the button, but without checking the price

    void Init() override;

private:
    void SetPrice(const AcademySettingMst& step);
    void SetPriceLine(engine::Image& image, engine::Text& numText, int32_t resource, int32_t num);
    void ShowInsufficient();

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"},
        _waiteTimePanel{this, "_waiteTimePanel"}, _requirementPanel{this, "_requirementPanel"},
        _resource2{this, "_resource2"};
    engine::Field<CustomButton> _executeButton{this, "_executeButton"};
    engine::Field<LocalizeText> _executeText{this, "_executeText"}, _titleText{this, "_titleText"},
        _warningText{this, "_warningText"}, _descriptionText{this, "_descriptionText"},
        _requirementText{this, "_requirementText"};
    engine::Field<engine::Text> _waiteTimeText{this, "_waiteTimeText"},
        _resource1NumText{this, "_resource1NumText"}, _resource2NumText{this, "_resource2NumText"};
    engine::Field<engine::Image> _resource1Image{this, "_resource1Image"},
        _resource2Image{this, "_resource2Image"};

    Msg::AcademyResearchType _researchType = Msg::UnknownAcademyResearchType;
    int32_t _rank = 0;
    ExecuteAction _action;
    bool _isNotEnoughItem = false;
};

}  // namespace game
