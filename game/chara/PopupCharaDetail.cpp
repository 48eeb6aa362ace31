/*
 * Shows one character in a popup, either one that the player owns, found by _charaDataId, or an
 * introduction built from given values. The base class drives the hooks: the figure is loaded
 * first, then the opening animation reveals the menu and the close button, and closing sends
 * changed toggles to the server before the fade out. The figure, bloom and effect belong to the
 * popup manager's side, so hooks here show, hide and remove them separately. Most input handlers
 * ignore taps unless the state is Open.
 */
#include "game/chara/PopupCharaDetail.h"

#include "data/masterdata/CharaDataExtensions.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/graphics/Canvas.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupManager.h"

namespace game {

using engine::Routine;

// The grade-up count has to be set before the level, because the level cap is calculated from it.
// An unknown character leaves the values as they were.
void CharaDisplayParam::ConvertToMaxParam() {
    const CharaMstDataManager& charas = *CharaMstDataManager::Instance();
    const CharaMstData* mst = charas.GetMstById(CharaMstId);
    if (!mst) return;
    GradeUpCount = charas.GetGradeUpCountMax(CharaMstId);
    SkillLevel = mst->GetActiveSkillLevelMax();
    Level = charas.CalcLevelMax(CharaMstId, GradeUpCount);
}

// --- Opening ---------------------------------------------------------------------------------------------

PopupCharaDetail* PopupCharaDetail::Make() {
    // Made below the popups' canvas at once: without a parent, its own canvas would take the size of the
    // screen.
    PopupManager* popups = PopupManager::Instance();
    engine::Object* made =
        engine::Instantiate("Chara/PopupDetail/Popup", popups ? &popups->GetObject() : nullptr);
    return made ? made->Get<PopupCharaDetail>() : nullptr;
}

// The fields are filled in before OpenStart, since the opening routine and OnInitEvent read them.
// Returns null if the layout could not be made, and then onCloseAction is never called.
PopupCharaDetail* PopupCharaDetail::Open(int32_t charaDataId, bool isSkipFadeIn, bool isUseFooter,
                                         DisplayMode displayMode, Action onCloseAction) {
    PopupCharaDetail* popup = Make();
    if (!popup) return nullptr;
    popup->_charaDataId = charaDataId;
    popup->_isSkipFadeIn = isSkipFadeIn;
    popup->_isUseFooter = isUseFooter;
    popup->_displayMode = displayMode;
    popup->_onCloseAction = std::move(onCloseAction);
    popup->OpenStart();
    return popup;
}

// Leaves _charaDataId at 0, so IsPossession is false and closing sends nothing to the server. The
// character comes from _charaMstId, which has to be set here because there is no owned record to
// take it from.
PopupCharaDetail* PopupCharaDetail::OpenCharaIntroduction(const CharaDisplayParam& displayParam,
                                                          Action onCloseAction) {
    PopupCharaDetail* popup = Make();
    if (!popup) return nullptr;
    popup->_displayParam = displayParam;
    popup->_charaMstId = displayParam.CharaMstId;
    popup->_onCloseAction = std::move(onCloseAction);
    popup->OpenStart();
    return popup;
}

// Holds up the opening until the figure's request is done. The figure may still be missing
// afterwards, so later code tests _charaView before using it.
Routine PopupCharaDetail::OnOpenReadyProcess() {
    CommonFunc::ApplySafeArea(GetObject().place);
    if (const OwnedChara chara{_charaDataId}) {
        _charaMstId = chara->CharaMstId;
        _btnToLevelUp->SetIsInteractable(CharaUtility::IsEnableExecLevelup(_charaDataId));
        _btnToAscension->SetIsInteractable(!chara.IsFullyAscended());
    }
    const auto request = CharaView::Create(_charaMstId, GetObject().Layer(), true);
    co_await engine::Until([request] { return request->IsDone; });
    _charaView = request->Take();

    PopupManager* popups = PopupManager::Instance();
    if (popups) popups->Bloom()->SetIsUsed(true);
    parallax_.AddLayer(CharaLayer::Bg, *_bgFrame);
    if (_charaView) {
        // The figure becomes a sibling of the popup, not a child. Destroying the popup therefore
        // does not remove it; OnCloseEvent and OnDestroy do.
        if (popups) _charaView->GetObject().SetParent(&popups->GetObject(), engine::Object::Keep::Local);
        if (auto* operation = _charaView->Get<CharaOperation>())
            operation->SetTouchAction(Guard([this] { OnTouchCharaEvent(); }));
        const engine::Canvas* canvas = engine::Canvas::RootOf(GetObject());
        // The movement settings are in pixels, so the figure's layer gets a factor of one over the
        // canvas's pixels per unit: 100 pixels per unit give 0.01. Without a canvas the factor is
        // 1.
        parallax_.AddLayer(CharaLayer::Chara, _charaView->CharaTrans(),
                           canvas ? 1 / canvas->PixelsPerUnit() : 1);
    }
    TuneParallax();
}

// The character layer exists only if the figure was loaded, hence the test of each layer.
void PopupCharaDetail::TuneParallax() {
    parallax_._moveLimitLength = _enableMoveLength;
    if (LayerData* bg = parallax_.Layer(CharaLayer::Bg)) {
        bg->MoveLength = _inputBgPosLength;
        bg->AccelSpeed = _inputBgPosAccel;
        bg->SpeedMax = _inputBgPosSpeedMax;
    }
    if (LayerData* chara = parallax_.Layer(CharaLayer::Chara)) {
        chara->MoveLength = _inputCharaPosLength;
        chara->AccelSpeed = _inputCharaPosAccel;
        chara->SpeedMax = _inputCharaPosSpeedMax;
    }
}

// Can run while OnOpenReadyProcess is still waiting for the figure, so nothing here may depend on
// _charaView. For the same reason both look up _charaMstId themselves.
void PopupCharaDetail::OnInitEvent() {
    PopupManager* popups = PopupManager::Instance();
    if (const OwnedChara chara{_charaDataId}) {
        _charaMstId = chara->CharaMstId;
        _charaUIMenu->SetupForPossessionChara(_charaDataId);
        // Closing can begin before this point. The flag keeps OnCloseReadyProcess from sending
        // toggle values that were never loaded from the character.
        _isSetUp = true;
        ButtonExtension::OnValueChangedExt(
            _charaUIMenu->BtnFavor(),
            [this](engine::Toggle& toggle) {
                if (State() == PopupState::Open)
                    ShowMessage(toggle.IsOn() ? "CharacterScreen_text_67" : "CharacterScreen_text_80");
            },
            UiSound::Play_ui_select_c);
        // A popup opened as Simple starts in the mode that the last Simple one was left in. If the
        // player switched that one to Detail, the next also starts in Detail; closing a popup
        // opened as Detail sets the saved mode back to Simple.
        _charaUIMenu->ChangeParamDisplayMode(
            _displayMode == DisplayMode::Detail || !popups ? DisplayMode::Detail : popups->SavedMode, false);
    } else {
        _charaUIMenu->SetupForIntroduction(_charaMstId, _displayParam.Level, _displayParam.SkillLevel,
                                           _displayParam.GradeUpCount);
        _charaUIMenu->ChangeParamDisplayMode(DisplayMode::Detail, false);
        // Has to come before ConnectFooter, which reads it to show or hide the buttons.
        _isUseFooter = false;
    }
    _charaUIMenu->SetIsVisibleUiMenu(false);
    _charaUIMenu->SetBtnEvent([this](engine::Button& button) {
        if (State() == PopupState::Open) _charaUIMenu->OnButtonEvent(button);
    });
    ButtonExtension::OnValueChangedExt(
        _charaUIMenu->BtnScale(),
        [this](engine::Toggle& toggle) {
            if (State() == PopupState::Open) ChangeDisplayMode(toggle.IsOn());
        },
        UiSound::Play_ui_select_c);
    if (const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(_charaMstId))
        _charaBg->SetColor(CharaDefine::CharaBgAttributeColorList[mst->Attribute]);

    // Stays hidden, like the menu, until OnOpenAnimation shows it.
    _btnClose->GetObject().SetActive(false);
    BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] {
        if (State() == PopupState::Open) Close(false);
    });
    ConnectFooter();
}

void PopupCharaDetail::ConnectFooter() {
    _btnToLevelUp->GetObject().SetActive(_isUseFooter);
    _btnToAscension->GetObject().SetActive(_isUseFooter);
    _btnToLevelUp->SetBtnEvent([this](engine::Button& button) { OnLevelUpEvent(button); },
                               UiSound::Play_ui_select_a);
    _btnToAscension->SetBtnEvent([this](engine::Button& button) { OnAscensionEvent(button); },
                                 UiSound::Play_ui_select_a);
}

// With the fade in, the menu and the close button appear after about 1.5 seconds: 1 for the bloom
// and 0.5 of waiting. Without it, the bloom jumps straight to the values that the fade would end
// on.
Routine PopupCharaDetail::OnOpenAnimation() {
    if (auto* popups = PopupManager::Instance()) popups->SetIsVisibleEffect(true);
    if (!_isSkipFadeIn) {
        SetIsCharaTouchable(false);
        if (_animator) {
            _animator->SetEnabled(true);
            _animator->Play(AnimOpenState);
        }
        if (_charaView) _charaView->PlayMotion(CharaView::MotionType::Tap, false);
        co_await RunBloom(true, 1);
        co_await engine::Seconds(0.5f);
        if (_animator) _animator->SetCulling(engine::Animator::Culling::Completely);
    } else if (auto* popups = PopupManager::Instance()) {
        popups->Bloom()->Set(CharaView::BloomThreshold.second, CharaView::BloomIntensity.second);
    }
    SetIsCharaTouchable(true);
    _charaUIMenu->SetIsVisibleUiMenu(true);
    _btnClose->GetObject().SetActive(true);
}

Routine PopupCharaDetail::RunBloom(bool isOpening, float seconds) {
    for (float time = 0; time < seconds;) {
        // Clamping makes the last step land exactly on the end value. In a closing fade of 0.35
        // seconds, 0.07 seconds in gives a part of 0.8, and the last frame gives 0. A duration of
        // 0 sets nothing.
        time = std::min(time + engine::Clock::Delta(), seconds);
        const float part = isOpening ? time / seconds : 1 - time / seconds;
        const auto at = [part](const auto& range) { return engine::Lerp(range.first, range.second, part); };
        // Looked up again on each frame, because the manager may be gone after a wait.
        if (auto* popups = PopupManager::Instance())
            popups->Bloom()->Set(at(CharaView::BloomThreshold), at(CharaView::BloomIntensity));
        co_await engine::NextFrame();
    }
}

void PopupCharaDetail::SetIsCharaTouchable(bool isTouchable) {
    auto* operation = _charaView ? _charaView->Get<CharaOperation>() : nullptr;
    if (operation) operation->SetEnabled(isTouchable);
}

// --- While it is open ------------------------------------------------------------------------------------

void PopupCharaDetail::Update() {
    if (State() == PopupState::Open) parallax_.Move();
}

// The figure and the sparks lie beside the popup, so they don't hide with it.
void PopupCharaDetail::OnSleep(bool isAsleep) {
    if (_charaView) _charaView->GetObject().SetActive(!isAsleep);
    if (auto* popups = PopupManager::Instance()) popups->SetIsVisibleEffect(!isAsleep);
}

// The event goes out before the popup closes. An immediate close skips OnCloseAnimation and with
// it _onCloseAction, but OnCloseReadyProcess still sends the toggles.
void PopupCharaDetail::OpenLevelUp() {
    GameEvent::Trigger(GameEventType::MoveToCharaLevelUp, _charaDataId);
    Close(true);
}

void PopupCharaDetail::OnLevelUpEvent(const engine::Button& button) {
    if (State() != PopupState::Open) return;
    // The button passed in tells which of the two was tapped; any but the disabled one leads on to
    // the level-up.
    if (&button != _btnToLevelUp->BtnDisable()) return OpenLevelUp();
    const OwnedChara chara(_charaDataId);
    if (!chara) return;
    // At the level cap with ascensions left, the message uses text 83. Below the cap, or when
    // fully ascended, it uses text 46.
    const bool needsAscension = chara.IsAtLevelCap() && !chara.IsFullyAscended();
    ShowMessage("CharacterScreen_text_37",
                needsAscension ? "CharacterScreen_text_83" : "CharacterScreen_text_46");
}

void PopupCharaDetail::OnAscensionEvent(const engine::Button& button) {
    if (State() != PopupState::Open) return;
    if (&button == _btnToAscension->BtnDisable())
        return ShowMessage("CharacterScreen_text_37", "CharacterScreen_text_47");
    GameEvent::Trigger(GameEventType::MoveToCharaAscensionUp, _charaDataId);
    Close(true);
}

// Reacts only while the figure's operation is enabled, which ChangeDisplayMode switches.
void PopupCharaDetail::OnTouchCharaEvent() {
    const auto* operation = _charaView ? _charaView->Get<CharaOperation>() : nullptr;
    if (!operation || !operation->IsEnableOperation()) return;
    _charaView->PlayVoice();
    _charaView->PlayMotion(CharaView::MotionType::Tap, false);
}

void PopupCharaDetail::ChangeDisplayMode(bool isScaleUpMode) {
    _charaUIMenu->FadeUIMenu(isScaleUpMode);
    if (auto* operation = _charaView ? _charaView->Get<CharaOperation>() : nullptr) {
        // Has to precede the OnTouchCharaEvent call below, which returns early while the operation
        // is disabled. Leaving the scaled-up mode also resets what the player did to the figure.
        operation->SetIsEnableOperation(isScaleUpMode);
        if (!isScaleUpMode) operation->Reset();
    }
    if (LayerData* chara = parallax_.Layer(CharaLayer::Chara)) chara->IsHeld = isScaleUpMode;
    if (isScaleUpMode) OnTouchCharaEvent();
    StartRoutine(WaitFadeMenuProcess());
}

Routine PopupCharaDetail::WaitFadeMenuProcess() {
    // Lives as long as the routine, so the lock is held until the fade has ended.
    const InputLock lock(InputLock::What::Ui);
    co_await engine::Until([this] { return !_charaUIMenu->IsInFadeMenuAnimation; });
}

// --- Closing ---------------------------------------------------------------------------------------------

void PopupCharaDetail::Close(bool isImmediately) {
    // Stops Update, and with it the parallax, before the closing routine starts.
    SetEnabled(false);
    SetIsCharaTouchable(false);
    Popup::Close(isImmediately);
}

// Toggles are sent only here, so switching one back and forth costs no requests. The favourite is
// sent whenever its toggle is on, changed or not; when it is off, nothing is sent for it.
Routine PopupCharaDetail::OnCloseReadyProcess() {
    if (!IsPossession() || !_isSetUp) co_return;
    if (_charaUIMenu->BtnFavor().IsOn()) {
        Msg::SetFavoriteCharaReq message;
        message.set_chara_id(_charaDataId);
        co_await AskServer<Msg::SetFavoriteCharaAns>(message);
    }
    const bool isLocked = _charaUIMenu->BtnLock().IsOn();
    // Looked up after the favourite request, since the player's data may change during that wait.
    // The lock is sent only if it differs: a locked character that was unlocked and locked again
    // causes no request.
    const OwnedChara chara(_charaDataId);
    if (!chara || CharaDataExtensions::GetIsLock(*chara) == isLocked) co_return;
    Msg::LockCharaReq message;
    if (isLocked) {
        message.add_locking_chara_id_list(_charaDataId);
    } else {
        message.add_unlocking_chara_id_list(_charaDataId);
    }
    co_await AskServer<Msg::LockCharaAns>(message);
}

Routine PopupCharaDetail::OnCloseAnimation() {
    // Another popup of this class may have turned the bloom off in its own OnCloseEvent, and the
    // fade needs it.
    if (auto* popups = PopupManager::Instance()) popups->Bloom()->SetIsUsed(true);
    co_await RunBloom(false, 0.35f);
    if (auto* popups = PopupManager::Instance()) popups->SetIsVisibleEffect(false);
    if (_onCloseAction) _onCloseAction();
}

// Runs for immediate closes too, which skip OnCloseAnimation, so the effect has to be hidden here
// as well.
void PopupCharaDetail::OnCloseEvent() {
    if (auto* popups = PopupManager::Instance()) {
        popups->Bloom()->SetIsUsed(false);
        popups->SavedMode =
            _displayMode == DisplayMode::Simple ? _charaUIMenu->CurrentDisplayMode : DisplayMode::Simple;
        popups->SetIsVisibleEffect(false);
    }
    if (_charaView) _charaView->GetObject().Destroy();
}

// Covers a popup that is destroyed without having been closed, whose figure would otherwise stay
// behind. The base call stops the running sequence first.
void PopupCharaDetail::OnDestroy() {
    Popup::OnDestroy();
    if (_charaView) _charaView->GetObject().Destroy();
}

}  // namespace game
