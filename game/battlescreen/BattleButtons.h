#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"

namespace game {

class BattleStage;

// The buttons around the board, and those over the fighters, which are tapped or held. BattleControls decides
// whether a tap has an effect at the moment.
class BattleButtons : public engine::Component {
public:
    static constexpr float BTN_SCALE = 1.1f, BTN_TIME = 0.15f;
    static constexpr float CHAR_MOVEUP = 12;  // how far a held card rises

    void EnableUiButtons(bool val) { _buttonsRaycaster->SetTouchable(val); }
    void EnableStopAutoPlay(bool val);
    void EnableFeverButton(bool val);

    // Opens the table of elements, or closes it.
    void OnRuleButton();
    void EnableRule(bool on) { _ruleButton->SetInteractable(on); }
    engine::Vec2 RulePlace() const { return _ruleBtnImage->GetObject().place.WorldPosition(); }

    // Lets the guest's slot shine as long as the guest's skill can be used.
    void UpdateGuestShine();

    // Move the buttons onto the pictures of the fighters, once these are set up.
    void PlaceTeamButtons();
    void PlaceEnemyButton(int enemy, bool isShown);

    // Animates a picture that was tapped.
    static void ClickAnimation(engine::Object& rect);

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    struct Held {
        engine::Ref<ButtonLongPress> button;
        engine::Ref<engine::Object> card;  // none for an enemy
    };
    void EndHold();
    void InitialButtons();
    void InitGuestData();
    void BindFighters();
    void BindHud();
    void BindLongPress(ButtonLongPress& button, int slot, bool isPlayer);
    void OnFlee();
    void OnGuestSkill();
    void OnFever();
    bool IsAcceptInput() const;

    template <class T>
    using Field = engine::Field<T>;
    Field<engine::Canvas> _buttonsRaycaster{this, "_buttonsRaycaster"};
    engine::Fields<ButtonLongPress> _playerButtons{this, "_playerButtons"},
        _enemyButtons{this, "_enemyButtons"};
    Field<engine::Button> _enemyCancelTargetButton{this, "_enemyCancelTargetButton"};

    Field<engine::Object> _fleeBtnImage{this, "_fleeBtnImage"}, _autoBtnImage{this, "_autoBtnImage"};
    Field<engine::Image> _autoBtnGlow{this, "_autoBtnGlow"}, _autoBtnText{this, "_autoBtnText"};
    Field<engine::Image> _ruleBtnImage{this, "_ruleBtnImage"};
    Field<engine::Button> _fleeButton{this, "_fleeButton"}, _autoButton{this, "_autoButton"};
    Field<engine::Button> _ruleButton{this, "_ruleButton"}, _feverButton{this, "_feverButton"};
    Field<engine::Button> _stopAutoButton{this, "_stopAutoButton"};
    Field<engine::Object> _stopAutoCanvas{this, "_stopAutoCanvas"};

    Field<engine::Object> _guestSymbol{this, "_guestSymbol"}, _guestBlank{this, "_guestBlank"};
    Field<engine::Object> _guestText{this, "_guestText"}, _guestEffect{this, "_guestEffect"};
    Field<engine::Object> _guestEffectMark{this, "_guestEffectMark"};
    Field<engine::Image> _guestImage{this, "_guestImage"};
    Field<engine::Button> _guestButton{this, "_guestButton"};

    bool _hasGuest = false, _isGuestSkillUsed = false;
    bool isRuleOpen_ = false;
    Held held_;  // the button that is held down, and its card
};

}  // namespace game
