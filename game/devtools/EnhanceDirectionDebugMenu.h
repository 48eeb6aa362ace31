#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/InputField.h"
#include "engine/controls/Toggle.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "game/chara/growth/EnhanceDirectorPlayParameter.h"

namespace game {

// Plays the presentation of a level-up or an ascension for any character, with any cards.
class EnhanceDirectionDebugMenu : public engine::Component {
public:
    void Start() override;

private:
    void CreatePlaySettingParameterGUI();
    void CreateMaterialCardListGUI();  // offers the cards that the mode can use
    bool SetupPlaySettingParameter();  // false when the text for the number of cards isn't a number
    void OnPlayTimelineController();   // plays the whole presentation
    void OnPlayTimeline();             // plays only its part with the cards
    void OnPlayDirectorStopped();
    void ChangeChildCanvasVisible(bool isVisible);
    engine::Routine PlayController();

    engine::Field<engine::Button> _playTimelineButton{this, "_playTimelineButton"},
        _playCardsButton{this, "_playCardsButton"};
    engine::Field<engine::Toggle> _displayPlayParamToggle{this, "_displayPlayParamToggle"};
    engine::Field<engine::DropDown> _playDirectionType{this, "_playDirectionType"},
        _charaSelect{this, "_charaSelect"}, _levelupSuccessType{this, "_levelupSuccessType"};
    engine::Field<engine::InputField> _inputCardNumber{this, "_inputCardNumber"};
    engine::Fields<engine::DropDown> _materialCardSelect{this, "_materialCardSelect"};
    engine::Field<engine::Object> _canvasPlayParameter{this, "Canvas_PlayParameter"};

    EnhanceDirectorPlayParameter _playParameter;
    engine::Ref<engine::Object> lastPlayed_;
};

}  // namespace game
