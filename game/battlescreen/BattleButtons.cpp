/*
 * Sets up the buttons of the battle screen and passes taps and long presses on to BattleControls,
 * the combat manager and the UI controller. Awake decides from the battle's parameters what is
 * visible, and Start lays the buttons over their pictures and binds the handlers. The buttons over
 * the fighters are placed later, through PlaceTeamButtons and PlaceEnemyButton. Handlers that act
 * on the fight first ask IsAcceptInput, while a held button is remembered in held_ until EndHold
 * undoes its effects.
 */
#include "game/battlescreen/BattleButtons.h"

#include <utility>

#include "data/masterdata/TextMstDataManager.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/FeverGauge.h"
#include "game/battlescreen/ItemTargets.h"
#include "game/battlescreen/PutOnto.h"
#include "game/battlescreen/ZibuUiController.h"
#include "game/tutorial/TutorialManager.h"

using engine::Button;
using engine::Tweens;

namespace game {
namespace {

const PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }

void Show(Button& button, bool isShown) {
    button.GetObject().SetActive(isShown);
    button.SetInteractable(isShown);
}

}  // namespace

// InitGuestData has to come before InitialButtons, which reads _hasGuest to decide whether the
// guest's button is shown.
void BattleButtons::Awake() {
    constexpr float ArenaRuleY = -15;  // the arena has no counters above this button
    if (Battle().IsPvp()) _ruleBtnImage->GetObject().place.SetY(ArenaRuleY);
    InitGuestData();
    InitialButtons();
}

void BattleButtons::InitialButtons() {
    const PuzzleParameter& battle = Battle();
    const bool isTutorial = battle.IsTutorial();
    // In the tutorial the TutorialManager decides about items, fever and guest together; elsewhere
    // they are shown unless the battle is PvP. A normal quest without a guest thus shows the
    // guest's symbol, but not the button over it.
    const bool hasItems = isTutorial ? TutorialManager::Instance()->IsShowUI() : !battle.IsPvp();
    Get<ItemTargets>()->ShowBar(hasItems, hasItems);
    Show(*_feverButton, hasItems);
    Get<FeverGauge>()->Symbol().SetActive(hasItems);
    Show(*_guestButton, hasItems && _hasGuest);
    _guestSymbol->SetActive(hasItems);
    Show(*_autoButton, !isTutorial && !battle.IsPvp());
    _autoBtnImage->SetActive(!isTutorial && !battle.IsPvp());
    Show(*_fleeButton, !isTutorial);
    _fleeBtnImage->SetActive(!isTutorial);
}

void BattleButtons::InitGuestData() {
    _hasGuest = Battle().GuestCharaMstId > 0;
    _guestBlank->SetActive(!_hasGuest);
    _guestText->SetActive(_hasGuest);
    _guestImage->GetObject().SetActive(_hasGuest);
    _guestEffect->SetActive(false);
    // Without a guest there is no icon to load, and the effect stays hidden because
    // UpdateGuestShine returns early too.
    if (!_hasGuest) return;
    _guestImage->SetSprite(AssetManager::Instance()->LoadCharacterIcon(Battle().GuestCharaMstId));
    PutOnto(*_guestEffect, *_guestEffectMark);
}

void BattleButtons::Start() {
    PutOnto(_fleeButton->GetObject(), *_fleeBtnImage);
    PutOnto(_autoButton->GetObject(), *_autoBtnImage);
    PutOnto(_stopAutoButton->GetObject(), *_autoBtnImage);
    PutOnto(_ruleButton->GetObject(), _ruleBtnImage->GetObject());
    BindHud();
    BindFighters();

    _autoBtnText->SetSprite(engine::LoadSprite("AtlasUI/battle/auto_" + PlayerLanguage().AutoLabel));
    // Fades out in 0.8 seconds and back in 0.8, without end. EnableStopAutoPlay merely shows or
    // hides the glowing object.
    Tweens::Fade(*_autoBtnGlow, 0, 0.8f).SetLoops(-1, engine::LoopType::BackAndForth);
    // Fever starts out disabled, and this call also resets the gauge's display.
    EnableFeverButton(false);
}

void BattleButtons::BindHud() {
    BindTap(*_fleeButton, UiSound::Play_ui_cancel, [this] { OnFlee(); });
    // Shared by the start and stop buttons, which each keep a copy because this lambda is local to
    // BindHud. Without BattleControls only the display changes.
    const auto setAuto = [this](bool on) {
        if (auto* controls = Get<BattleControls>()) controls->SetAutoplay(on);
        EnableStopAutoPlay(on);
    };
    BindTap(*_autoButton, UiSound::None, [setAuto] { setAuto(true); });
    BindTap(*_stopAutoButton, UiSound::None, [setAuto] { setAuto(false); });
    BindTap(*_ruleButton, UiSound::None, [this] { OnRuleButton(); });
    BindTap(*_feverButton, UiSound::None, [this] { OnFever(); });
    // In the simulator the guest's button gets no handler, just as the members' buttons get none
    // in BindFighters.
    if (!ParameterManager::Instance()->IsSimulator) BindTap(*_guestButton, [this] { OnGuestSkill(); });
    // Slot -1 means that no enemy is selected. The combat manager and the lock mark must both be
    // told, or the mark would disagree with the real target.
    BindTap(*_enemyCancelTargetButton, UiSound::None, [this] {
        Get<ZibuCombatManager>()->SetSelectedEnemy(-1);
        Get<ZibuUiController>()->SyncSkillLockTarget(-1);
    });
}

// Each handler keeps its own copy of k, so it still knows its slot after the loop has ended.
// Enemies can be tapped and held in any mode, members only outside the simulator.
void BattleButtons::BindFighters() {
    BattleStage& stage = *Get<BattleStage>();
    for (int k = 0; k < BattleStage::Slots; ++k) {
        BindLongPress(*_enemyButtons[k], k, false);
        _enemyButtons[k]->OnClickAction = [this, k] {
            auto& combat = *Get<ZibuCombatManager>();
            // A tap on a fallen or absent enemy must not change the target, so the slot is checked
            // before the selection and the mark are updated.
            if (!IsAcceptInput() || !combat.IsEnemyOk(k)) return;
            combat.SetSelectedEnemy(k);
            Get<ZibuUiController>()->SyncSkillLockTarget(k);
        };
        if (ParameterManager::Instance()->IsSimulator) continue;
        BindLongPress(*_playerButtons[k], k, true);
        _playerButtons[k]->OnClickAction = [this, &stage, k] {
            const ZibuCombatUnit& member = stage.PlayerUnit(k);
            // The skill starts only if input is accepted, the member is fit to fight and the skill
            // isn't sealed. Otherwise the tap has no effect at all, not even the visual one.
            if (!IsAcceptInput() || !member.IsOk() || ZibuCombatManager::IsSkillSealed(member)) return;
            Get<BattleControls>()->LaunchPlayerSkill(k);
            stage._effectController->BeginTapSkillEffect(stage.Card(k).Position());
        };
    }
}

// A long press shows the fighter's details. A member's card rises as long as it is held.
void BattleButtons::BindLongPress(ButtonLongPress& button, int slot, bool isPlayer) {
    button.OnPressAction = [this, &button, slot, isPlayer] {
        // The card is stored only for a member, so EndHold can tell from held_ alone whether
        // something has to be lowered again.
        held_ = {&button, isPlayer ? &Get<BattleStage>()->Card(slot).GetObject() : nullptr};
        if (held_.card) held_.card->place.SetY(held_.card->place.Position().y + CHAR_MOVEUP);
        Get<ZibuUiController>()->ShowDetail(slot, isPlayer);
    };
    button.OnReleaseAction = [this] { EndHold(); };
}

// A button that is hidden while it is held never calls OnReleaseAction.
void BattleButtons::Update() {
    if (held_.button && !held_.button->IsRunning()) EndHold();
}

// Ends a hold, whether the button was released or was hidden meanwhile. The card moves down by the
// same CHAR_MOVEUP it rose by: from y 100 to 112 and back to 100.
void BattleButtons::EndHold() {
    // Emptying held_ first makes a second call harmless: it returns on the next line instead of
    // lowering the card twice.
    const Held held = std::exchange(held_, {});
    if (!held.button) return;
    if (held.card) held.card->place.SetY(held.card->place.Position().y - CHAR_MOVEUP);
    Get<ZibuUiController>()->HideDetail();
}

// Without BattleControls nobody plays the battle, so input counts as refused. Handlers that have
// passed this check may therefore use Get<BattleControls>() without testing for null.
bool BattleButtons::IsAcceptInput() const {
    const auto* controls = Get<BattleControls>();
    return controls && controls->IsAcceptInput();
}

void BattleButtons::EnableStopAutoPlay(bool val) {
    _stopAutoCanvas->SetActive(val);
    PutOnto(_stopAutoButton->GetObject(), *_autoBtnImage);
    _autoBtnGlow->GetObject().SetActive(val);
}

// Disabling also resets the gauge's display; enabling leaves the gauge as it is.
void BattleButtons::EnableFeverButton(bool val) {
    _feverButton->SetInteractable(val);
    if (!val) Get<FeverGauge>()->ResetFeverUi();
}

void BattleButtons::OnRuleButton() {
    isRuleOpen_ = !isRuleOpen_;
    _ruleBtnImage->SetSprite(
        engine::LoadSprite(isRuleOpen_ ? "AtlasUI/battle/rule_on" : "AtlasUI/battle/rule_off"));
    // The order matters: the picture takes its own size first, then the button copies that size,
    // and finally it is laid over the picture. Otherwise the tap area could keep the size of the
    // previous picture.
    _ruleBtnImage->SetNativeSize();
    _ruleButton->GetObject().place.SetSize(_ruleBtnImage->GetObject().place.Size());
    PutOnto(_ruleButton->GetObject(), _ruleBtnImage->GetObject());
}

void BattleButtons::OnFlee() {
    if (!IsAcceptInput()) return;
    const PuzzleParameter& battle = Battle();
    // PvP is tested before titan, and all other battles get the last question. Only the answer yes
    // gives up the quest.
    const char* question = battle.IsPvp()     ? "GameFlow_text_19"
                           : battle.IsTitan() ? "GameFlow_text_20"
                                              : "GameFlow_text_16";
    AskYesNo("GameFlow_text_15", question, {.yes = "GameFlow_text_18", .no = "GameFlow_text_17"},
             Guard([this] { Get<BattleControls>()->GiveupQuest(); }));
}

void BattleButtons::OnGuestSkill() {
    if (!IsAcceptInput() || _isGuestSkillUsed) return;
    // Set before the launch, so that further taps are ignored. Nothing in this class clears it,
    // which limits the guest's skill to one use for the life of this component.
    _isGuestSkillUsed = true;
    ClickAnimation(*_guestSymbol);
    Get<BattleControls>()->LaunchGuestSkill();
    Get<ZibuEffectController>()->BeginEffect("UI/FxGuestSkillTap01", _guestSymbol->place.WorldPosition());
    _guestImage->SetAlpha(0.5f);
    _guestButton->SetInteractable(false);
    // Must follow SetInteractable(false), because the shine is switched according to whether the
    // button is interactable.
    UpdateGuestShine();
}

void BattleButtons::UpdateGuestShine() {
    if (!_hasGuest) return;
    PutOnto(*_guestEffect, *_guestEffectMark);
    _guestEffect->SetActive(_guestButton->IsInteractable());
}

void BattleButtons::OnFever() {
    if (Battle().IsPvp()) return;
    auto& gauge = *Get<FeverGauge>();
    // Outside PvP the symbol reacts to every tap that arrives here, even while input isn't
    // accepted; fever itself starts only after the check below.
    ClickAnimation(gauge.Symbol());
    if (!IsAcceptInput()) return;
    gauge.EnableFeverEnemyBg(true);
    gauge.PlayFeverStartEffect();
    Get<BattleControls>()->SwitchToFever();
    EnableFeverButton(false);
}

// Depends on the cards being in place and the units being filled in. Members who aren't fit to
// fight get no button.
void BattleButtons::PlaceTeamButtons() {
    const BattleStage& stage = *Get<BattleStage>();
    for (int i = 0; i < BattleStage::Slots; ++i) {
        PutOnto(_playerButtons[i]->GetObject(), stage.Card(i).GetObject());
        _playerButtons[i]->GetObject().SetActive(stage.PlayerUnit(i).IsOk());
    }
    PutOnto(_feverButton->GetObject(), Get<FeverGauge>()->Symbol());
    PutOnto(_guestButton->GetObject(), *_guestSymbol);
}

void BattleButtons::PlaceEnemyButton(int enemy, bool isShown) {
    engine::Object& button = _enemyButtons[enemy]->GetObject();
    button.SetActive(isShown);
    if (isShown) PutOnto(button, *Get<BattleStage>()->Enemy(enemy)._enemyCardEmpty);
}

void BattleButtons::ClickAnimation(engine::Object& rect) {
    engine::Sequence click(rect);
    click.Append(Tweens::Scale(rect, BTN_SCALE, BTN_TIME)).Append(Tweens::Scale(rect, 1, BTN_TIME));
}

}  // namespace game
