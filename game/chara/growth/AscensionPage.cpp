/*
 * Shows what a character's next ascension costs and changes, and carries it out. RefreshHud reads
 * the needed materials and money, compares them with what the player has, and keeps the outcome in
 * _messageType, which enables the button or selects the message. A tap starts
 * CharaAscensionUpProcess, which records the old values, asks the server, plays the presentation
 * and finally leaves the page. Input stays locked from the server's answer until the presentation
 * has ended, and refreshes by events are held back while it is being set up.
 */
#include "game/chara/growth/AscensionPage.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"

namespace game::PageAscension {

using engine::Routine;

namespace {

// What the character's next ascension takes. None after the last one, or when the tables lack a row for it.
const CharaGradeUpMstData* NeededBy(const OwnedChara& chara) {
    if (!chara || chara.IsFullyAscended()) return nullptr;
    const CharaMstData& mst = chara.Mst();
    // The row depends on the attribute and on an id made from rarity, ascensions so far and the
    // present level cap, so each ascension can have its own cost.
    return CharaMstDataManager::Instance()->GetGradeUpMst(
        mst.Attribute,
        CharaMstDataManager::GetLevelUpMstId(mst.Rarity, chara->GradeUpCount, chara.LevelCap()));
}

}  // namespace

PageSelectElement* PageSelectElement::Open(int32_t charaDataId, bool isUseTransition,
                                           engine::Object* parentNode, bool isSpecificJump) {
    return OpenPage<PageSelectElement>("Chara/PageAscension/PageSelectElement", charaDataId, isUseTransition,
                                       parentNode, isSpecificJump);
}

void PageSelectElement::OnAwake() {
    const auto handler = [this](engine::Button& button) { OnButtonEvent(button); };
    _btnAscensionUp->SetBtnEvent(handler, UiSound::Play_ui_select_a);
    BindDelayedTap(*_btnResource, handler);
}

void PageSelectElement::OnStart() {
    ShowFrame("CharacterScreen_text_39");
    RefreshHud();
}

Routine PageSelectElement::PostLoadingProcess() {
    // Open may bring the page in without a transition; from here on transitions are used, until
    // the end of an ascension turns them off for the way back.
    IsUseTransition = true;
    co_return;
}

void PageSelectElement::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // Changes that arrive while the presentation is being set up are skipped;
    // CharaAscensionUpProcess calls RefreshHud itself afterwards.
    if (type == GameEventType::PlayerParamsChanged && !_isPlayingAsensionAction) RefreshHud();
}

// --- What it shows ---------------------------------------------------------------------------------------

void PageSelectElement::RefreshHud() {
    const CharaGradeUpMstData* needed = NeededBy(OwnedChara(CharaDataId));
    for (int i = 0; i < _elementLineList.Count(); ++i) {
        ElementIconView& slot = *_elementLineList[i];
        // Without a next ascension each slot gets item 0 and amount 0, which clears what an
        // earlier refresh left there.
        slot.MaterialItemMstId = needed ? needed->ItemId[i] : 0;
        slot.MaterialNeedNum = needed ? needed->ItemNum[i] : 0;
        slot.Refresh();
    }
    const int32_t cost = needed ? needed->Cost : 0;
    _money->SetText(std::to_string(Rice()));
    _needMoney->SetText(std::to_string(cost));
    // White means that there is no next ascension. Otherwise 800 Rice against a cost of 1000 gives
    // the Down colour, while exactly 1000 is enough.
    _needMoney->SetColor(!needed         ? engine::Color::White()
                         : Rice() < cost ? CharaDefine::ParamChangedColorList[ParamChangedType::Down]
                                         : engine::Color::Bytes(0x00, 0xd7, 0xd6));
    _charaParamBase->Set(CharaDataId);
    _charaParamAssesionUp->Set(CharaDataId);
    // Set loads the present values, so the step to the next ascension has to follow it. Without a
    // next one, both panels show the same character as it is.
    if (needed) _charaParamAssesionUp->UpdateToNextAsension();

    // Must be stored before MessageText is called, here or from a tap, because that method reads
    // _messageType.
    _messageType = CheckEnableAscensionUp();
    const bool isPossible = _messageType == AscensionMessageType::None;
    _btnAscensionUp->SetIsInteractable(isPossible);
    _message->GetObject().SetActive(!isPossible);
    if (!isPossible) _message->SetTextId(MessageText());
}

// Reports just the first obstacle, in the order ascension, level, money, material. Someone who
// lacks both money and materials sees LackMoney. A missing character ends at the first test, since
// NeededBy gives null for it.
AscensionMessageType PageSelectElement::CheckEnableAscensionUp() const {
    const OwnedChara chara(CharaDataId);
    const CharaGradeUpMstData* needed = NeededBy(chara);
    if (!needed) return AscensionMessageType::DisableAscensionUp;
    if (!chara.IsAtLevelCap()) return AscensionMessageType::LackLevel;
    if (Rice() < needed->Cost) return AscensionMessageType::LackMoney;
    // An id of 0 is an unused material slot and is passed over.
    for (size_t i = 0; i < needed->ItemId.size(); ++i)
        if (const int32_t id = needed->ItemId[i];
            id > 0 && PlayerManager::Player()->ItemAttr->GetItemNum(Msg::Material, id) < needed->ItemNum[i])
            return AscensionMessageType::LackMaterial;
    return AscensionMessageType::None;
}

std::string PageSelectElement::MessageText() const {
    const char* textId = CharaDefine::AscensionMessageList[_messageType];
    // LackLevel is the one message with a number in it, the level cap to reach, so it is formatted
    // here; the others are returned as text ids.
    if (_messageType != AscensionMessageType::LackLevel) return textId;
    return Localize(textId, OwnedChara(CharaDataId).LevelCap());
}

// --- The ascension ---------------------------------------------------------------------------------------

void PageSelectElement::OnButtonEvent(engine::Button& button) {
    if (PageState() != State::Open || !IsCharaThere()) return;
    // The ascension button also reports taps while it is disabled, through a button of its own;
    // these explain the obstacle instead of starting anything.
    if (&button == _btnAscensionUp->BtnDisable()) {
        ShowMessage(MessageText());
    } else if (&button == _btnResource.Get()) {
        OpenShop(ShopSceneParamer::Display::Resource);
    } else {
        StartRoutine(CharaAscensionUpProcess());
    }
}

Routine PageSelectElement::CharaAscensionUpProcess() {
    const OwnedChara chara(CharaDataId);
    const CharaGradeUpMstData* needed = NeededBy(chara);
    if (!needed) co_return;
    // Filled before the request, because the presentation needs the values from before the
    // ascension and the character may have changed once the answer is there.
    EnhanceDirectorPlayParameter parameter;
    parameter._mode = EnhanceMode::Ascension;
    parameter._charaMstId = chara->CharaMstId;
    parameter._charaDataId = CharaDataId;
    parameter._prevAscensionUpCount = chara->GradeUpCount;
    parameter._prevLevelParam = chara->Level;
    parameter._prevSkillLevelParam = chara->SkillLevel;
    for (const int32_t id : needed->ItemId)
        if (id > 0) parameter._itemIdList.push_back(id);

    Msg::GradeUpCharaReq message;
    message.set_chara_id(CharaDataId);
    // On failure the routine ends here, before the input lock and the presentation, so the page
    // stays usable.
    if (!co_await AskServer<Msg::GradeUpCharaAns>(message)) co_return;
    // Each path below has to release this lock: the callback of Play when there is a presentation,
    // the else branch when there is none.
    inputLock_ = InputLock(InputLock::What::Native);
    auto* presentation = EnhanceCharacterPlayController::Create();
    if (presentation) {
        _isPlayingAsensionAction = true;
        co_await presentation->Setup(std::move(parameter));
        // The callback runs when the presentation is over, not within this routine. It undoes the
        // hiding at the routine's end, gives input back, and then leaves without a transition.
        presentation->Play(Guard([this] {
                               SetIsShown(true);
                               inputLock_.Release();
                               IsUseTransition = false;
                               PageBack();
                           }),
                           false);
        _isPlayingAsensionAction = false;
    } else {
        inputLock_.Release();
    }
    // The event, the refresh and the hook have to come before the page is hidden, since nothing
    // after that step would run.
    GameEvent::Trigger(GameEventType::CharaEditted);
    RefreshHud();
    GameHooks::Get().OnCharaAscensionUp();
    if (presentation) SetIsShown(false);  // disables the page, which ends this routine
}

}  // namespace game::PageAscension
