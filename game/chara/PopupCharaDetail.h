#pragma once

#include <functional>
#include <memory>

#include "engine/graphics/Image.h"
#include "framework/shared/InputManager.h"
#include "framework/widget/CustomButton.h"
#include "game/chara/CharaOperation.h"
#include "game/chara/CharaUIMenuView.h"
#include "game/chara/CharaView.h"
#include "game/chara/Popup.h"
#include "game/chara/TiltParallax.h"

namespace game {

// The character and level that an introduction shows. The player needn't own it.
struct CharaDisplayParam {
    int32_t CharaMstId;
    int32_t Level = 1, SkillLevel = 1, GradeUpCount = 0;

    explicit CharaDisplayParam(int32_t charaMstId) : CharaMstId(charaMstId) {}
    void Reset() { *this = CharaDisplayParam(CharaMstId); }
    void ConvertToMaxParam();  // as strong as it can become
};

// Shows one character's large figure, values and skill. The player can lock his own characters here, and
// choose the one that he lends to friends. The footer's buttons lead to the level-up and the ascension: they
// send MoveToCharaLevelUp or MoveToCharaAscensionUp, and the scene opens the page.
class PopupCharaDetail : public Popup {
public:
    using DisplayMode = CharaDisplayMode;
    using Action = std::function<void()>;  // called at the end of an animated close

    static PopupCharaDetail* Open(int32_t charaDataId, bool isSkipFadeIn, bool isUseFooter,
                                  DisplayMode displayMode, Action onCloseAction = {});
    static PopupCharaDetail* OpenCharaIntroduction(const CharaDisplayParam& displayParam,
                                                   Action onCloseAction = {});

    void ShowLevelMaxText(bool isShown) { _textLevelMax->SetActive(isShown); }
    void OpenLevelUp();

    void Close(bool isImmediately) override;
    void OnInitEvent() override;
    engine::Routine OnOpenReadyProcess() override;
    engine::Routine OnOpenAnimation() override;
    engine::Routine OnCloseReadyProcess() override;
    engine::Routine OnCloseAnimation() override;
    void OnCloseEvent() override;
    void OnSleep(bool isAsleep) override;
    void OnDestroy() override;
    void Update() override;

private:
    static PopupCharaDetail* Make();
    bool IsPossession() const { return _charaDataId >= 1; }
    void TuneParallax();
    void ConnectFooter();
    void SetIsCharaTouchable(bool isTouchable);
    // Animates the bloom from the first to the second value of CharaView's ranges; backwards when the popup
    // closes.
    engine::Routine RunBloom(bool isOpening, float seconds);

    void OnLevelUpEvent(const engine::Button& button);
    void OnAscensionEvent(const engine::Button& button);
    void OnTouchCharaEvent();
    void ChangeDisplayMode(bool isScaleUpMode);
    engine::Routine WaitFadeMenuProcess();

    int32_t _charaDataId = 0, _charaMstId = 0;
    CharaDisplayParam _displayParam{0};
    bool _isSkipFadeIn = false, _isUseFooter = false;
    bool _isSetUp = false;  // the toggles have been set to the character's flags
    DisplayMode _displayMode = DisplayMode::Detail;
    Action _onCloseAction;

    engine::Field<CharaUIMenuView> _charaUIMenu{this, "_charaUIMenu"};
    engine::Field<engine::Image> _charaBg{this, "_charaBg"};
    engine::Field<engine::Object> _bgFrame{this, "_bgFrame"};
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
    engine::Field<CustomButton> _btnToLevelUp{this, "_btnToLevelUp"},
        _btnToAscension{this, "_btnToAscension"};
    engine::Field<engine::Object> _textLevelMax{this, "_textLevelMax"};
    engine::Ref<CharaView> _charaView;

    TiltParallax parallax_;
    // In pixels; speeds are pixels a frame.
    engine::Setting<float> _enableMoveLength{this, "_enableMoveLength", 1};
    engine::Setting<float> _inputBgPosLength{this, "_inputBgPosLength", 50},
        _inputBgPosAccel{this, "_inputBgPosAccel", 0.36f},
        _inputBgPosSpeedMax{this, "_inputBgPosSpeedMax", 5};
    engine::Setting<float> _inputCharaPosLength{this, "_inputCharaPosLength", 50},
        _inputCharaPosAccel{this, "_inputCharaPosAccel", 0.36f},
        _inputCharaPosSpeedMax{this, "_inputCharaPosSpeedMax", 5};
};

}  // namespace game
