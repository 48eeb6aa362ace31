/*
 * Declares the ascension page as a GrowthPage for one character: buttons, a row of material icons,
 * two value views, money texts and a message line. The character's id and the closing when that
 * character is gone come from the base. The check for whether an ascension is possible is public
 * and const, apart from the refresh.
 */
#pragma once

#include <cstdint>
#include <string>

#include "framework/widget/CustomButton.h"
#include "game/chara/growth/AscensionViews.h"
#include "game/chara/growth/GrowthPage.h"

namespace game::PageAscension {

// The page on which a character is graded up with rice and materials.
class PageSelectElement : public GrowthPage {
public:
    static PageSelectElement* Open(int32_t charaDataId, bool isUseTransition, engine::Object* parentNode,
                                   bool isSpecificJump);

    void RefreshHud();
    AscensionMessageType CheckEnableAscensionUp() const;

    void OnAwake() override;
    void OnStart() override;
    engine::Routine PostLoadingProcess() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void OnButtonEvent(engine::Button& button);
    engine::Routine CharaAscensionUpProcess();
    std::string MessageText() const;

    engine::Field<CustomButton> _btnAscensionUp{this, "_btnAscensionUp"};
    engine::Field<engine::Button> _btnResource{this, "_btnResource"};
    engine::Fields<ElementIconView> _elementLineList{this, "_elementLineList"};
    // Each view keeps its own character id and comparison values. Its update methods read that id,
    // so each one needs its own Set first.
    engine::Field<CharaParamView> _charaParamBase{this, "_charaParamBase"},
        _charaParamAssesionUp{this, "_charaParamAssesionUp"};
    engine::Field<engine::Text> _money{this, "_money"}, _needMoney{this, "_needMoney"};
    engine::Field<LocalizeText> _message{this, "_message"};

    bool _isPlayingAsensionAction = false;
    AscensionMessageType _messageType = AscensionMessageType::None;
};

}  // namespace game::PageAscension
