#pragma once

#include <cstdint>
#include <string>

#include "framework/CustomButton.h"
#include "framework/InputManager.h"
#include "framework/PageUIView.h"
#include "game/chara/growth/AscensionViews.h"

namespace game::PageAscension {

// The page on which a character is graded up with rice and materials.
class PageSelectElement : public PageUIView {
public:
    // As for the level-up page.
    static PageSelectElement* Open(int32_t charaDataId, bool isUseTransition, engine::Object* parentNode,
                                   bool isSpecificJump);

    int32_t CharaDataId = -1;
    void RefreshHud();
    AscensionMessageType CheckEnableAscensionUp() const;

    void OnAwake() override;
    void OnStart() override;
    engine::Routine PostLoadingProcess() override;
    engine::Routine PreCloseProcess() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void OnButtonEvent(engine::Button& button);
    engine::Routine CharaAscensionUpProcess();
    void SetIsShown(bool isShown);  // with its frame
    std::string MessageText() const;

    engine::Field<CustomButton> _btnAscensionUp{this, "_btnAscensionUp"};
    engine::Field<engine::Button> _btnResource{this, "_btnResource"};
    engine::Fields<ElementIconView> _elementLineList{this, "_elementLineList"};
    engine::Field<CharaParamView> _charaParamBase{this, "_charaParamBase"},
        _charaParamAssesionUp{this, "_charaParamAssesionUp"};
    engine::Field<engine::Text> _money{this, "_money"}, _needMoney{this, "_needMoney"};
    engine::Field<LocalizeText> _message{this, "_message"};

    bool _isSpecificJump = false, _isPlayingAsensionAction = false;
    AscensionMessageType _messageType = AscensionMessageType::None;
    InputLock inputLock_;  // from the server's yes until the presentation has ended
};

}  // namespace game::PageAscension
