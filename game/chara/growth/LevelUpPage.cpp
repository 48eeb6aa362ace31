/*
 * Lets the player pick characters to feed to another one, previews the gain and carries out the
 * level-up. _elementDataIdList holds who is listed and _selectedDataIdList who is picked; the rows
 * work on both. Each change of the selection goes through RefreshParamsHud, which calculates the
 * preview, the price and the reason why the button may be disabled. LevelUpProcess notes the old
 * values, asks the server, plays the presentation and resets the page. The tutorial has its own
 * order of the list and its own variant of that process.
 */
#include "game/chara/growth/LevelUpPage.h"

#include <algorithm>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/SceneChara.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"
#include "game/tutorial/TutorialManager.h"

namespace game::PageLevelUp {

using engine::Routine;

namespace {

// Calculates the gain from feeding the given characters. The display and the check for one more
// pick both use it, so they can't disagree.
LevelUpCaluclationResult PreviewLevelUp(int32_t charaDataId, const std::vector<int32_t>& fed) {
    return CharaLevelUpMstDataManager::Instance()->CalculateCharaExpAndLevelWhenLevelUp(
        PlayerManager::Player(), charaDataId, fed);
}

bool IsGone(int32_t charaDataId) {
    return !PlayerManager::Player()->CharaAttr->GetCharaDataById(charaDataId);
}

// One of the three flags is enough to block a character. Blocked ones stay in the list but are
// sorted behind the others.
bool IsBlocked(int32_t charaDataId) {
    return CharaUtility::GetCharaStatus(charaDataId) &
           (CharaStatus::Lock | CharaStatus::Favor | CharaStatus::SetInDeck);
}

}  // namespace

// --- The page's life -------------------------------------------------------------------------------------

PageSelectElement* PageSelectElement::Open(int32_t charaDataId, bool isUseTransition,
                                           engine::Object* parentNode, bool isSpecificJump) {
    return OpenPage<PageSelectElement>("Chara/PageLevelUp/PageSelectElement", charaDataId, isUseTransition,
                                       parentNode, isSpecificJump);
}

void PageSelectElement::OnAwake() {
    // The layout's position is noted before OnStart moves the list away; the opening animation
    // needs it as its goal.
    _listDefPos = _listTr->place.Position();
    const auto handler = [this](engine::Button& button) { OnButtonEvent(button); };
    _btnLevelup->SetBtnEvent(handler, UiSound::Play_ui_select_a);
    BindDelayedTap(*_btnResource, handler);

    _sortMenu->SetKeys(CharaUtility::GetSortMenuList(false));
    // The first key is chosen before the listener is added, so this choice doesn't build the list
    // while the scroller is still without its handlers.
    _sortMenu->ChangeIndex(0);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { RefreshElementList(); });

    _baseCellView = ElementIconListView::CreateTemplate(GetObject());
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        CellViewInstantiated(static_cast<ElementIconListView&>(cell));
    });
    SetRows(*_baseCellView, [this](ElementIconListView& row, int index) {
        row.GetObject().SetName(engine::Format("ListElement{0}", index));  // the tutorial finds it by name
        row.SetSortType(_sortMenu->Key<CharaSortType>());
        row.RefreshCellView();
    });
    // The source comes last, when the handlers for new and refreshed rows are in place.
    _scroller->SetSource(this);
}

void PageSelectElement::OnStart() {
    ShowFrame("CharacterScreen_text_30");
    ShowTarget();
    // Puts the list at y = -900, from where OpenAnimationProcess slides it to its own place.
    // Without a transition it is there already, and the slide moves nothing.
    if (IsUseTransition) _listTr->place.SetPosition({_listDefPos.x, -900});
    Refresh();
    // Replaces the sorted order that Refresh has just built with the tutorial's order.
    if (!TutorialManager::Instance()->IsFinished) RefreshElementListTutorial();
}

void PageSelectElement::ShowTarget() {
    const OwnedChara target(CharaDataId);
    if (!target) return;
    const CharaMstData& mst = target.Mst();
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst.Attribute, false));
    _attributeParamBg->SetColor(CharaDefine::CharaBgAttributeColorList[mst.Attribute]);
    _name->SetTextId(mst.NameId);
    _ascensionUI->Setup(target);
    _iconRarity->SetRarity(mst.Rarity);
    _charaParamView->SetCharaDataId(CharaDataId);
}

Routine PageSelectElement::PostLoadingProcess() {
    IsUseTransition = true;
    if (const OwnedChara target{CharaDataId}) co_await SetupCharaView(target->CharaMstId);
}

Routine PageSelectElement::SetupCharaView(int32_t charaMstId) {
    // The old figure goes before the new one is requested, so there are never two of them.
    if (_charaModel) _charaModel->GetObject().Destroy();
    const auto request = CharaView::Create(charaMstId, 0, false);
    co_await engine::Until([request] { return request->IsDone; });
    _charaModel = request->Take();
    // The page works without a figure, so a failed load just ends here.
    if (!_charaModel) co_return;
    const auto* scene = engine::Scenes::Find<SceneChara>();
    // The figure stands at the scene's node if SceneChara is there, and otherwise at the page's
    // own node.
    engine::Object* node = scene ? scene->ModelNodeLevelup() : _modelNode.Get();
    GameObjectUtil::SetParent(*node, _charaModel->GetObject(), true);
    CharaView::LocateLevelUp.ApplyTo(*_charaModel);
}

Routine PageSelectElement::OpenAnimationProcess() {
    co_await PageUIView::OpenAnimationProcess();
    co_await engine::Tweens::MoveY(*_listTr, _listDefPos.y, 0.4f).SetEase(engine::Ease::OutCirc);
}

Routine PageSelectElement::PreCloseProcess() {
    if (_charaModel) _charaModel->GetObject().Destroy();
    co_await GrowthPage::PreCloseProcess();
}

void PageSelectElement::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // During the presentation the values stay as they are; LevelUpProcess refreshes them itself
    // through ResetData.
    if (type == GameEventType::PlayerParamsChanged && !_isPlayingLevelupAction) RefreshParamsHud();
}

// The player may have fed some of the listed characters on another device meanwhile.
void PageSelectElement::Update() {
    GrowthPage::Update();
    // DropBlocked rebuilds the list from the owned characters, so the missing ids are out of it
    // and the condition doesn't hold again in the next frame.
    if (!_isPlayingLevelupAction && std::ranges::any_of(_elementDataIdList, IsGone)) DropBlocked();
}

void PageSelectElement::SetIsVisibleCharaDisplay(bool isVisible) {
    if (_charaModel) _charaModel->GetObject().SetActive(isVisible);
}

// --- Who can be fed --------------------------------------------------------------------------------------

void PageSelectElement::Refresh() {
    RefreshParamsHud();
    RefreshElementList();
}

void PageSelectElement::ResetData() {
    // The selection is cleared first, because the preview and the price in Refresh are calculated
    // from it.
    _selectedDataIdList.clear();
    Refresh();
}

void PageSelectElement::RefreshElementList() {
    SortElements();
    RecycleScrollerExtension::RefreshList(*_scroller);
}

// Lists the free characters first and the blocked ones after them, each group sorted by the menu's
// key and direction. A blocked character therefore stands behind all free ones, however high it
// would sort.
void PageSelectElement::SortElements() {
    CharaUtility::CharaList free, blocked;
    for (const auto& chara : CharaUtility::GetOwnedCharaList()) {
        // A character can't be fed to itself.
        if (chara->Id == CharaDataId) continue;
        (IsBlocked(chara->Id) ? blocked : free).push_back(chara);
    }
    const auto sortType = _sortMenu->Key<CharaSortType>();
    _elementDataIdList.clear();
    for (CharaUtility::CharaList* group : {&free, &blocked})
        for (const auto& chara :
             CharaUtility::SortCharaList(std::move(*group), sortType, _sortMenu->IsDescSort))
            _elementDataIdList.push_back(chara->Id);
}

// The tutorial points at the last place of the second row, so the character that has to be fed stands there.
void PageSelectElement::RefreshElementListTutorial() {
    // Counted from 0, so this is the tenth place.
    constexpr size_t Place = 9;
    int32_t trainee = 0;
    _elementDataIdList.clear();
    for (const auto& chara : CharaUtility::GetOwnedCharaList()) {
        if (chara->Id == CharaDataId) continue;
        // Only the first match is taken out. Further copies of the same character stay among the
        // others.
        if (trainee == 0 && chara->CharaMstId == GachaMstDataManager::Instance()->TutorialTrainCard) {
            trainee = chara->Id;
        } else {
            _elementDataIdList.push_back(chara->Id);
        }
    }
    // With fewer than nine others the trainee goes to the end: with four, min(9, 4) puts it at
    // index 4.
    if (trainee != 0)
        _elementDataIdList.insert(
            _elementDataIdList.begin() + static_cast<ptrdiff_t>(std::min(Place, _elementDataIdList.size())),
            trainee);
    RecycleScrollerExtension::RefreshList(*_scroller);
}

int PageSelectElement::GetNumberOfCells(engine::RecyclingList&) {
    // One cell is a whole row of IconColumnNum icons, so the scroller counts rows and not
    // characters.
    return RowsFor(_elementDataIdList.size(), ElementIconListView::IconColumnNum);
}

// Runs once for each row that is created, not each time a row is filled again. The tap handler
// therefore keeps the icon and reads its character's id only at the tap.
void PageSelectElement::CellViewInstantiated(ElementIconListView& row) {
    row.SetLists(_elementDataIdList, _selectedDataIdList);
    row.GetObject().SetActive(true);
    for (const auto& icon : row.IconList()) {
        BindDelayedTap(*icon->BtnSelectIcon(), [this, icon] { OnElementIconEvent(*icon); });
        // The character's state is checked again when its details close, so one that has become
        // blocked leaves the selection.
        icon->DetailClosed.Add(*this, [this] { DropBlocked(); });
    }
}

void PageSelectElement::OnElementIconEvent(ElementIconView& icon) {
    // Taking a character out of the selection is always possible; only adding one is subject to
    // the check. A refused pick leaves the selection as it is.
    if (icon.IsSelect()) {
        icon.SetIsSelect(false);
        std::erase(_selectedDataIdList, icon.CharaDataId);
    } else if (IsEnableSelectElement()) {
        icon.SetIsSelect(true);
        _selectedDataIdList.push_back(icon.CharaDataId);
    }
    RefreshParamsHud();
}

void PageSelectElement::DropBlocked() {
    // The selection is cleaned before the refresh, which would otherwise count characters that
    // can't be fed in the preview and the price.
    std::erase_if(_selectedDataIdList, [](int32_t id) { return IsGone(id) || IsBlocked(id); });
    RefreshParamsHud();
    SortElements();
    _scroller->ReloadInPlace();
}

// Tells whether one more character may be added to the present selection. The new one isn't part
// of the preview, so the pick that reaches the highest level is still accepted and only the next
// one is refused.
bool PageSelectElement::IsEnableSelectElement() const {
    if (_selectedDataIdList.size() >= CharaDefine::LevelUpSelectableElementCount) return false;
    const LevelUpCaluclationResult preview = PreviewLevelUp(CharaDataId, _selectedDataIdList);
    if (preview.Result != Msg::Success) return false;
    if (!preview.IsReachMaxLevel) return true;
    // At the highest level, only the skill can still gain something.
    const OwnedChara target(CharaDataId);
    // Past the level's end a pick is useful only for the skill: the character has all its
    // ascensions, the skill isn't full and its chance is still below 100. At 99 one more is
    // allowed, at 100 none.
    return target.IsFullyAscended() && preview.SkillLevelUpRate <= 99 && !target.IsSkillFull();
}

// --- Preview of the level-up -----------------------------------------------------------------------------

void PageSelectElement::RefreshParamsHud() {
    const OwnedChara target(CharaDataId);
    if (!target) return;
    const LevelUpCaluclationResult preview = PreviewLevelUp(CharaDataId, _selectedDataIdList);
    // Stored before CheckEnableLevelUp runs below, because that compares the player's rice with
    // it.
    _needMoney = preview.RequiredObj;
    _elementCount->SetText(std::to_string(_selectedDataIdList.size()));
    _elementCountMax->SetText(std::to_string(CharaDefine::LevelUpSelectableElementCount));
    // If the calculation fails, the present level and experience are shown with a skill chance of
    // 0.
    _charaParamView->Refresh(
        preview.Result == Msg::Success
            ? CharaParamView::Param{preview.NewLevel, preview.NewExp, preview.SkillLevelUpRate}
            : CharaParamView::Param{target->Level, target->Exp, 0});

    // A character that can gain neither levels nor skill doesn't get the price in red, since rice
    // isn't what it lacks.
    const bool canGain = !target.IsAtLevelCap() || !target.IsSkillFull();
    _money->SetText(std::to_string(Rice()));
    _needResource->SetText(std::to_string(_needMoney));
    _needResource->SetColor(Rice() < _needMoney && canGain ? engine::Color{1, 0, 0, 1}
                                                           : engine::Color::Bytes(0x00, 0xd7, 0xd6));

    _messageType = CheckEnableLevelUp();
    const bool isPossible = _messageType == LevelupMessageType::None;
    _btnLevelup->SetIsInteractable(isPossible);
    _message->GetObject().SetActive(!isPossible);
    _message->SetTextId(MessageTextId());
}

// The first reason that applies wins, so the order matters: with nothing selected the answer is
// NotSelectedIcon and the rice isn't looked at. The character must be owned, as it isn't checked
// here; RefreshParamsHud makes sure of it before the call.
LevelupMessageType PageSelectElement::CheckEnableLevelUp() const {
    const OwnedChara target(CharaDataId);
    if (target.Mst().IsTrainer()) return LevelupMessageType::DisableLevelUp2;  // trainers never level up
    // At the level cap with ascensions still open the level-up is refused even if the skill could
    // grow; the character has to ascend first.
    if (target.IsAtLevelCap() && !target.IsFullyAscended()) return LevelupMessageType::DisableLevelUp1;
    if (target.IsAtLevelCap() && target.IsSkillFull()) return LevelupMessageType::DisableLevelUp2;
    if (_selectedDataIdList.empty()) return LevelupMessageType::NotSelectedIcon;
    if (Rice() < _needMoney) return LevelupMessageType::LackMoney;
    return LevelupMessageType::None;
}

// Trainers share DisableLevelUp2 with fully grown characters, so their own text has to be chosen
// here by the character and not by the message type.
const char* PageSelectElement::MessageTextId() const {
    return OwnedChara(CharaDataId).Mst().IsTrainer() ? "Growth_trainer"
                                                     : CharaDefine::LevelUpMessageList[_messageType];
}

// --- Feeding ---------------------------------------------------------------------------------------------

void PageSelectElement::OnButtonEvent(engine::Button& button) {
    if (PageState() != State::Open || !IsCharaThere()) return;
    // The disabled state has a button of its own, and a tap on it tells why a level-up isn't
    // possible.
    if (&button == _btnLevelup->BtnDisable()) {
        ShowMessage(MessageTextId());
    } else if (&button == _btnResource.Get()) {
        OpenShop(ShopSceneParamer::Display::Resource);
    } else {
        OnPressLevelUp();
    }
}

void PageSelectElement::OnPressLevelUp() {
    constexpr int32_t Common = 2;  // feeding a higher rarity has to be confirmed
    // Asks first if one of the picks has a rarity of 3 or more or has ascended at least once.
    // Rarity 2 without an ascension is fed without a question.
    const bool isPrecious = std::ranges::any_of(_selectedDataIdList, [](int32_t id) {
        const OwnedChara fed(id);
        return fed && (fed.Mst().Rarity > Common || fed->GradeUpCount >= 1);
    });
    const auto start = [this] { StartRoutine(LevelUpProcess()); };
    if (!isPrecious) return start();
    AskYesNo("CharacterScreen_text_37", "CharacterScreen_text_35", Guard(start));
}

// Must be called before the request is sent. Afterwards the character has its new values, and the
// fed ones can no longer be looked up by their ids.
EnhanceDirectorPlayParameter PageSelectElement::MakePlayParameter() const {
    const OwnedChara target(CharaDataId);
    EnhanceDirectorPlayParameter parameter;
    parameter._charaDataId = CharaDataId;
    parameter._charaMstId = target->CharaMstId;
    parameter._prevLevelParam = target->Level;
    parameter._prevAscensionUpCount = target->GradeUpCount;
    parameter._prevSkillLevelParam = target->SkillLevel;
    for (const int32_t id : _selectedDataIdList)
        if (const OwnedChara fed{id}) parameter._itemIdList.push_back(fed->CharaMstId);
    return parameter;
}

void PageSelectElement::SetIsShown(bool isShown) {
    GrowthPage::SetIsShown(isShown);
    SetIsVisibleCharaDisplay(isShown);
}

Routine PageSelectElement::LevelUpProcess() {
    // The characters may be gone since the player was asked.
    if (!IsCharaThere() || _selectedDataIdList.empty()) co_return;
    // The old values and the fed characters' master ids are kept now, while the player's data
    // still has them.
    EnhanceDirectorPlayParameter parameter = MakePlayParameter();
    Msg::LevelUpCharaReq message;
    message.set_chara_id(CharaDataId);
    for (const int32_t id : _selectedDataIdList) message.add_used_chara_id_list(id);
    const auto answer = co_await AskServer<Msg::LevelUpCharaAns>(message);
    // Without an answer the page stays as it is, with its selection.
    if (!answer) co_return;
    // From here input is locked. The lock is released by the callback at the presentation's end,
    // or in the else branch if there is no presentation.
    inputLock_ = InputLock(InputLock::What::Native);
    // The cast relies on the server's numbers being those of LevelupResultType: 0, 1 and 2.
    parameter._successType = static_cast<LevelupResultType>(answer->level_up_result());
    auto* presentation = EnhanceCharacterPlayController::Create();
    if (presentation) {
        // Keeps Update and OnGameEvent from rebuilding the hidden page while the presentation
        // plays.
        _isPlayingLevelupAction = true;
        co_await presentation->Setup(std::move(parameter));
        presentation->Play(Guard([this] {
                               SetIsShown(true);
                               inputLock_.Release();
                               // Goes back if the character can't be levelled up any further. The
                               // flag falls last, so nothing refreshes the page before that is
                               // decided.
                               if (!CharaUtility::IsEnableExecLevelup(CharaDataId)) PageBack();
                               _isPlayingLevelupAction = false;
                           }),
                           false);
    } else {
        inputLock_.Release();
    }
    GameEvent::Trigger(GameEventType::CharaEditted);
    // The fed characters are used up, so the selection is emptied and the list rebuilt before the
    // page is seen again.
    ResetData();
    if (presentation) SetIsShown(false);  // disables the page, which ends this routine
}

// --- The tutorial ----------------------------------------------------------------------------------------

void PageSelectElement::TutorialSelectCard() {
    // Selects the tutorial's character without a tap. The first listed one with the expected
    // master id is taken, or else the one at the tenth place; if there is neither, nothing
    // happens.
    int32_t trainee = 0;
    for (const int32_t id : _elementDataIdList)
        if (const OwnedChara candidate(id);
            trainee == 0 && candidate &&
            candidate->CharaMstId == GachaMstDataManager::Instance()->TutorialTrainCard)
            trainee = id;
    constexpr size_t PointedAt = 9;
    if (trainee == 0 && _elementDataIdList.size() > PointedAt) trainee = _elementDataIdList[PointedAt];
    if (trainee == 0) return;
    // The count keeps the same character from entering the selection twice if this is called
    // again.
    if (IsEnableSelectElement() && std::ranges::count(_selectedDataIdList, trainee) == 0) {
        _selectedDataIdList.push_back(trainee);
        // The icons already on screen have to be marked by hand, because the usual tap handler
        // isn't involved.
        for (ElementIconView* icon : GetObject().GetAllBelow<ElementIconView>())
            if (icon->CharaDataId == trainee) icon->SetIsSelect(true);
    }
    RefreshParamsHud();
}

// Hands the level-up to the tutorial as the step to wait for. The tutorial's onComplete travels
// with the routine, which calls it when the step is over.
void PageSelectElement::TutorialLevelUp() {
    TutorialManager::Instance()->OnDialogWaiting = Guard([this](std::function<void()> onComplete) {
        StartRoutine(TutorialLevelUpProcess(std::move(onComplete)));
    });
}

Routine PageSelectElement::TutorialLevelUpProcess(std::function<void()> onComplete) {
    EnhanceDirectorPlayParameter parameter = MakePlayParameter();
    // The tutorial shows a BigSuccess whatever result the answer contains.
    parameter._successType = LevelupResultType::BigSuccess;
    Msg::LevelUpCharaReq message;
    message.set_chara_id(CharaDataId);
    for (const int32_t id : _selectedDataIdList) message.add_used_chara_id_list(id);
    const auto request = WebApiRequest<Msg::LevelUpCharaAns>::Request(message);
    co_await *request;
    // If the error ends the session, the routine stops here and the tutorial's step isn't
    // completed.
    if (WebApiResponseErrorHandler::EndsSession(*request)) co_return;
    if (request->IsError) {
        co_await WebApiResponseErrorHandler::ShowError(request->Result);
        // After other errors the step is completed too, once the message has been shown, so the
        // tutorial doesn't hang.
        if (onComplete) onComplete();
        co_return;
    }
    auto* presentation = EnhanceCharacterPlayController::Create();
    if (presentation) {
        co_await presentation->Setup(std::move(parameter));
        presentation->Play(Guard([this] { SetIsShown(true); }), true);
        // The scene gets the controller, as the result stays open in the tutorial and its IsEnd
        // tells when a tap is expected.
        if (auto* scene = GetObject().GetAbove<SceneChara>()) scene->AnimaController = presentation;
    }
    GameEvent::Trigger(GameEventType::CharaEditted);
    ResetData();
    // Has to come before the page is hidden: hiding disables the page and ends this routine, and
    // the tutorial would wait for ever.
    if (onComplete) onComplete();
    if (presentation) SetIsShown(false);
}

}  // namespace game::PageLevelUp
