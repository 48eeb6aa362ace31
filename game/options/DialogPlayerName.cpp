/*
 * Lets the player enter a name, checks it as he edits, and sends it to the server. An edit goes
 * through UpdateInputState, which either shows an error and blocks the buttons or clears both.
 * Either button leads to OnConfirmed, which asks first if the change costs gems, and then to
 * NameChangeProcess, which closes the dialog, offers the gem shop or shows an error. Two flags of
 * the player, name set and free rename used, decide whether the change costs gems.
 */
#include "game/options/DialogPlayerName.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/tutorial/TutorialManager.h"

namespace game {
namespace {

const BaseAttrComponent& PlayerData() { return *PlayerManager::Player()->BaseAttr; }

std::string Price() { return Localize("PlayerProfile_text_52", GameRules().RenameGem); }

}  // namespace

// Naming for the first time is free, and so is one rename after it; gems are due only when both
// flags are set.
bool DialogPlayerName::IsNotFree() { return PlayerData().IsNameSet() && PlayerData().IsFreeRenameUsed(); }

void DialogPlayerName::Init() {
    ClosableDialog::Init();
    for (engine::Button* button : {_btnChange.Get(), _btnOk.Get()})
        BindDelayedTap(*button, [this] { OnConfirmed(); });
    _name->SetLimit(NameLengthMax);
    _name->onEndEdit.Add(*this, [this](const std::string&) { UpdateInputState(); });
    _name->onChange.Add(*this, [this](const std::string&) { UpdateInputState(); });
    // Sets the mode anew, so a caller who wants Tutorial has to call SetMode after Init.
    SetMode(Mode::Plofile);
}

// In the tutorial this also holds for the call after a successful change: the player data must
// already say that the name is set, or the dialog stays open.
bool DialogPlayerName::Close() {
    const bool mustAnswer = _mode == Mode::Tutorial && !PlayerData().IsNameSet();
    return !mustAnswer && DialogBehaviour::Close();
}

void DialogPlayerName::SetMode(Mode mode) {
    _mode = mode;
    const bool isProfile = mode == Mode::Plofile;
    _msgMoney->GetObject().SetActive(isProfile);
    _footer1->SetActive(isProfile);
    _footer2->SetActive(!isProfile);
    _name->SetTextSilently(isProfile ? PlayerData().PersonalData.Name_Str : "");
    ShowError({});
    // ShowError has just enabled both buttons, so the check for an empty name must follow it.
    for (engine::Button* button : {_btnChange.Get(), _btnOk.Get()})
        button->SetInteractable(!_name->GetText().empty());
    if (IsNotFree()) {
        _msgMoney->SetText(Price());
    } else if (TutorialManager::Instance()->IsFinished) {
        _msgMoney->SetText(Localize("PlayerProfile_text_53"));
    }
}

// An error from the server blocks both buttons too; they come back with the next edit that passes
// the check.
void DialogPlayerName::ShowError(std::string_view textId) {
    _msgError->GetObject().SetActive(!textId.empty());
    _msgError->SetTextId(textId);
    _btnOk->SetInteractable(textId.empty());
    _btnChange->SetInteractable(textId.empty());
}

void DialogPlayerName::UpdateInputState() {
    using State = CommonFunc::TextInputState;
    const State state = CommonFunc::CheckInputTextState(_name->GetText(), true, 1, NameLengthMax);
    ShowError(state == State::InvalidLength ? "PlayerProfile_text_51"
              : state == State::NgWord      ? "PlayerProfile_text_50"
                                            : "");
}

void DialogPlayerName::OnConfirmed() {
    const auto change = [this] { StartRoutine(NameChangeProcess(_name->GetText())); };
    if (!IsNotFree()) return change();
    AskYesNo("", Price(), Guard(change));
}

engine::Routine DialogPlayerName::NameChangeProcess(std::string name) {
    Msg::UpdatePlayerNameReq message;
    message.set_name(name);
    // The cases follow the same two flags as IsNotFree(), so the last value is sent exactly when
    // the change costs gems.
    message.set_flag(!PlayerData().IsNameSet()          ? Msg::IsNameSet
                     : !PlayerData().IsFreeRenameUsed() ? Msg::IsFreeRenamedUsed
                                                        : Msg::IsDataInitialized);
    const auto request = WebApiRequest<Msg::UpdatePlayerNameAns>::Request(message);
    co_await *request;
    if (!request->IsError) {
        GameEvent::Trigger(GameEventType::PlayerParamsChanged);
        Close();
    } else if (request->Result == Msg::GemIsNotEnough) {
        OfferGems();
    } else {
        ShowError(ResultCodeName(request->Result));
    }
}

void DialogPlayerName::OfferGems() {
    const auto toShop = [] { OpenShop(ShopSceneParamer::Display::Gem); };
    const auto keep = [this] { _name->SetText(PlayerData().PersonalData.Name_Str); };
    // If he declines the shop, the field goes back to his present name.
    AskYesNo("GachaScreensFlow_text_01", "GachaScreensFlow_text_18", toShop, Guard(keep));
}

}  // namespace game
