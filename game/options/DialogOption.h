#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/options/SliderValueController.h"
#include "game/sound/SonqSoundManager.h"

namespace game {

// The player's options. A new volume applies at once, but the options are saved only when the player closes
// the dialog by its button, or confirms a new language.
class DialogOption : public DialogBehaviour {
public:
    void Init() override;

private:
    using Controller = engine::Field<SliderValueController>;

    void ResumeOptionParameters();
    void SaveOptionParameters();
    void SetupSoundOption();
    void OnSoundSwitched(bool isOn);
    void OnLangChangedEvent(int index);
    void ApplyVolumes(bool isMute);
    void SaveAndClose();

    engine::Field<engine::DropDown> _menuLanguage{this, "_menuLanguage"};
    engine::Field<engine::Toggle> _soundToggle{this, "_soundToggle"};
    Controller _bgmVolumeControl{this, "_bgmVolumeControl"}, _seVolumeControl{this, "_seVolumeControl"},
        _voiceVolumeControl{this, "_voiceVolumeControl"}, _messageSpeedControl{this, "_messageSpeedControl"};
    engine::Field<engine::Button> _btnClose{this, "_btnClose"}, _btnAccount{this, "_btnAccount"},
        _btnCommunity{this, "_btnCommunity"}, _btnSns{this, "_btnSns"}, _btnHelp{this, "_btnHelp"},
        _btnTicketService{this, "_btnTicketService"};
    engine::Field<engine::Text> _snsText{this, "_snsText"}, _versionText{this, "_versionText"};
};

}  // namespace game
