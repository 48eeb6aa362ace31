/*
 * Shows the player's characters as a scrolling list of rows, in which a tap opens the details, the
 * level-up page or the ascension page, depending on Mode. ChangeIconMode switches the mode, then
 * RefreshHFView adapts header and footer, and RefreshList sorts the ids and passes them to
 * ShowList. The scroller then asks for the number of rows and fills them from _charaDataIdList.
 * OnAwake has to set up the row template, the callbacks and the sort menu before the first list is
 * shown. During the tutorial, RefreshListTutorial supplies an order of its own.
 */
#include "game/chara/PageTopCharaList.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/chara/growth/AscensionPage.h"
#include "game/chara/growth/LevelUpPage.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

using chara::ElementIconListView;
using chara::ElementIconView;
using engine::Ease;
using engine::RecyclingList;
using engine::Routine;
using engine::Tweens;

// --- The rows --------------------------------------------------------------------------------------------

bool ElementIconView::UpdateSelectableStatus() {
    // The base class goes first, so whatever it does with _iconNew, the mark ends up hidden
    // outside of Base mode.
    const bool isSelectable = CharaIconView::UpdateSelectableStatus();
    if (Mode != CharaIconMode::Base) _iconNew->SetActive(false);
    return isSelectable;
}

ElementIconListView* ElementIconListView::CreateTemplate(engine::Object& parent) {
    return GameObjectUtil::CreateTemplate<ElementIconListView>("Chara/PageTop/ListIconChara-Top", &parent);
}

float ElementIconListView::GetHeight() const {
    // The first icon stands for all in the row; a row without icons has no height.
    return ElementCount() > 0 ? _elementIconList[0]->Height() : 0;
}

void ElementIconListView::RefreshCellView() {
    // A row gets its list in CellViewInstantiated, and has nothing to show before that.
    if (!_charaDataIdList) return;
    RecycleScrollerCellViewExtension::RefreshMultiCell(
        *this, *_charaDataIdList, _elementIconList,
        [this](int32_t charaDataId, ElementIconView* icon) { icon->SetData(_mode, _sortType, charaDataId); });
}

// --- The page's life -------------------------------------------------------------------------------------

PageTopCharaList* PageTopCharaList::Open(engine::Object* node) {
    return Create<PageTopCharaList>("Chara/PageTop/PageTopCharaList", node);
}

void PageTopCharaList::OnAwake() {
    IsUseTransition = false;                                            // the scene's curtain is enough
    if (_pageController) _pageController->IsCheckAsPageSystem = false;  // the scene handles the back key
    _scroller->GetObject().GetOrAdd<engine::CanvasGroup>();
    // The places from the layout are kept because RefreshHFView and FitScroller move these
    // objects. Both start from the stored values, so repeated calls don't add up, and a slide that
    // is interrupted doesn't change where the next one ends.
    _subTitlePos = _subHeader->place.Position();
    _scrollerDefOffsetMin = _scroller->GetObject().place.OffsetMin();
    // Needed before the scroller gets its source, since GetNumberOfCells asks the template how
    // many icons fit in a row.
    _baseCellView = ElementIconListView::CreateTemplate(GetObject());
    // Registered before SetSource, so that the very first rows get their list and their tap
    // handlers too.
    _scroller->onCellCreated.Add(*this, [this](RecyclingList&, engine::ListCell& cell) {
        CellViewInstantiated(static_cast<ElementIconListView&>(cell));
    });
    // Mode and sort type go first, because RefreshCellView passes both on to the icons.
    SetRows(*_baseCellView, [this](ElementIconListView& row, int) {
        row.SetMode(Mode);
        row.SetSortType(_sortMenu->Key<CharaSortType>());
        row.RefreshCellView();
    });
    _scroller->SetSource(this);

    _sortMenu->SetKeys(CharaUtility::GetSortMenuList(false));
    // The first key is chosen before the handler is added, so this choice can't start a refresh by
    // itself.
    _sortMenu->ChangeIndex(0);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { RefreshList(); });

    const auto select = UiSound::Play_ui_select_a;
    _btnEditDeck->SetBtnEvent(
        [this](engine::Button&) { chara::PageEditDeck::Open(1, GetParentNode(), true); }, select);
    _btnLevelUp->SetBtnEvent([this](engine::Button&) { ChangeIconMode(CharaIconMode::LevelUp, true); },
                             select);
    _btnAscensionUp->SetBtnEvent(
        [this](engine::Button&) { ChangeIconMode(CharaIconMode::AscensionUp, true); }, select);
    BindDelayedTap(*_btnCharaPossission, select, [this] { OnCharaPossissionEvent(); });
    BindDelayedTap(*_btnHome, select,
                   [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); });
    BindDelayedTap(*_btnBack, UiSound::Play_ui_select_d,
                   [this] { ChangeIconMode(CharaIconMode::Base, true); });
}

void PageTopCharaList::OnStart() {
    // Fills header and list only if Mode isn't Base yet, as ChangeIconMode ignores a change to the
    // same mode.
    ChangeIconMode(CharaIconMode::Base, true);
    // Comes second, so that the tutorial's order replaces the sorted one.
    if (!TutorialManager::Instance()->IsFinished) RefreshListTutorial();
}

Routine PageTopCharaList::PostLoadingProcess() {
    // OnAwake turned the transition off for the first opening only; from here on the page uses it.
    IsUseTransition = true;
    co_return;
}

void PageTopCharaList::OnPause(bool isPause) {
    // While the page is paused, the page controller handles the back key. On resuming, the scene
    // takes over again, as set up in OnAwake.
    if (_pageController) _pageController->IsCheckAsPageSystem = isPause;
    if (!isPause) return;
    if (_topAnim) _topAnim->SetCulling(engine::Animator::Culling::Completely);
    _btnBack->GetObject().SetActive(false);
    IsUseTransition = true;
}

Routine PageTopCharaList::ResumeAnimationProcess() {
    // Set directly, because ChangeIconMode would do nothing if the mode were already Base, and the
    // list could be out of date. The header follows a moment later.
    Mode = CharaIconMode::Base;
    RefreshList();
    // Another page may have shown the frame's title and back button through ShowFrame; this page
    // has its own.
    if (PageBaseBg* frame = Frame()) {
        frame->SetIsVisibleTitle(false, "", false);
        frame->SetIsVisibleBackBtn(false);
    }
    After(0.05f, [this] { RefreshHFView(); });
    co_await PageUIView::ResumeAnimationProcess();
}

void PageTopCharaList::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // RefreshHFView starts the header's animation each time, so it runs only while the page is
    // open. The list is brought up to date in other states as well, and is then current when the
    // page returns.
    if (type == GameEventType::PlayerParamsChanged && PageState() == State::Open) RefreshHFView();
    if (type == GameEventType::DeckEditted || type == GameEventType::CharaEditted) RefreshList();
}

// --- Modes -----------------------------------------------------------------------------------------------

void PageTopCharaList::ChangeIconMode(CharaIconMode mode, bool isRefreshHF) {
    // A second tap on the same mode neither rebuilds the list nor replays the header's animation.
    if (mode == Mode) return;
    Mode = mode;
    Refresh(true, isRefreshHF);
}

void PageTopCharaList::Refresh(bool isRefreshList, bool isRefreshHF) {
    if (isRefreshHF) RefreshHFView();
    if (isRefreshList) RefreshList();
}

void PageTopCharaList::RefreshHFView() {
    const Player& player = *PlayerManager::Player();
    _charaPossissionNum->SetText(std::to_string(CharaUtility::GetOwnedCharaList().size()));
    _charaPossissionNumMax->SetText(std::to_string(player.BaseAttr->MaxCharaNum()));

    // Exactly one of the two headers is visible: the main one, together with home button and
    // footer, in Base mode, otherwise the sub header with the back button.
    const bool isBase = Mode == CharaIconMode::Base;
    _btnHome->GetObject().SetActive(isBase);
    _footer->SetActive(isBase);
    _mainHeader->SetActive(isBase);
    _btnBack->GetObject().SetActive(!isBase);
    _subHeader->SetActive(!isBase);
    if (isBase) {
        // A group from an earlier call is reused. It starts at 0, so that the header fades in
        // again each time.
        auto& group = _mainHeader->GetOrAdd<engine::CanvasGroup>();
        group.SetAlpha(0);
        Tweens::Fade(group, 1, 0.6f);
    } else {
        _textSubTitle->SetTextId(Mode == CharaIconMode::LevelUp ? "CharacterScreen_text_51"
                                                                : "CharacterScreen_text_52");
        _subHeader->place.SetPosition({-600, _subTitlePos.y});
        Tweens::MoveX(*_subHeader, _subTitlePos.x, 0.5f).SetEase(Ease::OutCirc);
    }
}

// --- The list --------------------------------------------------------------------------------------------

void PageTopCharaList::FitScroller(float bottomInModes) {
    // In Base mode the lower edge stays where the layout has it, above the footer; in the other
    // modes it moves to the given offset. The left edge and the upper right corner don't change.
    engine::Place& place = _scroller->GetObject().place;
    place.SetOffsets(
        {_scrollerDefOffsetMin.x, Mode == CharaIconMode::Base ? _scrollerDefOffsetMin.y : bottomInModes},
        place.OffsetMax());
}

void PageTopCharaList::ShowList(std::vector<int32_t> charaDataIdList) {
    // Replaces the content of the member that the rows were given on their creation. This must
    // come before the refresh, which would otherwise count the rows of the old list.
    _charaDataIdList = std::move(charaDataIdList);
    // The last argument is true only for the first list; later calls count as updates of a list
    // that is already shown.
    RecycleScrollerExtension::RefreshList(*_scroller, !_isReady);
    _isReady = true;
}

void PageTopCharaList::RefreshList() {
    FitScroller(30);
    // Characters that can still grow in this mode come first.
    CharaUtility::CharaList first, others;
    // The two groups are sorted separately, so neither the sort key nor its direction can mix
    // them. If 7 and 3 can grow and 5 can't, the result is 7, 3, 5 or 3, 7, 5, but 5 stays last.
    // In Base mode all go into the first group. The pointers may be moved out, as the list is this
    // function's own.
    for (auto& chara : CharaUtility::GetOwnedCharaList()) {
        const bool isFirst =
            Mode == CharaIconMode::LevelUp ? CharaUtility::IsEnableExecLevelup(chara->Id)
            : Mode == CharaIconMode::AscensionUp
                ? chara->GradeUpCount < CharaMstDataManager::Instance()->GetGradeUpCountMax(chara->CharaMstId)
                : true;
        (isFirst ? first : others).push_back(std::move(chara));
    }
    std::vector<int32_t> ids;
    for (CharaUtility::CharaList* group : {&first, &others})
        for (const auto& chara : CharaUtility::SortCharaList(
                 std::move(*group), _sortMenu->Key<CharaSortType>(), _sortMenu->IsDescSort))
            ids.push_back(chara->Id);
    ShowList(std::move(ids));
}

void PageTopCharaList::RefreshListTutorial() {
    FitScroller(-40);
    const CharaUtility::CharaList charas = CharaUtility::GetOwnedCharaList();
    // Cleared first, since the loop compares with the choice so far. Of several copies of the
    // card, the one with the lowest id wins: from 12, 8 and 15 it is 8.
    _tutorialTarget = nullptr;
    for (const auto& chara : charas)
        if (chara->CharaMstId == GachaMstDataManager::Instance()->TutorialTrainCard &&
            (!_tutorialTarget || chara->Id < _tutorialTarget->Id))
            _tutorialTarget = chara;
    std::vector<int32_t> ids;
    // The target leads the list only outside of the two growth modes; there it keeps its stored
    // place among the others.
    const bool isTargetFirst =
        _tutorialTarget && Mode != CharaIconMode::LevelUp && Mode != CharaIconMode::AscensionUp;
    if (isTargetFirst) ids.push_back(_tutorialTarget->Id);
    // Skips the target if it was already put in front, so that it doesn't appear twice. Comparing
    // pointers is enough, because it was taken from this same list.
    for (const auto& chara : charas)
        if (!isTargetFirst || chara != _tutorialTarget) ids.push_back(chara->Id);
    ShowList(std::move(ids));
}

int PageTopCharaList::GetNumberOfCells(RecyclingList&) {
    // A cell of the scroller is a whole row, so this has to be the number of rows, not of
    // characters.
    return RowsFor(_charaDataIdList.size(), _baseCellView->ElementCount());
}

void PageTopCharaList::CellViewInstantiated(ElementIconListView& row) {
    row.SetCharaDataIdList(_charaDataIdList);
    row.GetObject().SetActive(true);
    // Bound once, when the row is created, although the row shows other characters as the list
    // scrolls. The handler therefore keeps the icon, not the id, and OnIconEvent reads the id at
    // the time of the tap.
    for (const auto& icon : row.ElementIconList())
        BindDelayedTap(*icon->BtnSelectIcon(), [this, icon] { OnIconEvent(*icon); });
}

// --- Taps ------------------------------------------------------------------------------------------------

void PageTopCharaList::OnIconEvent(const ElementIconView& icon) {
    // While a page opens, a tap with a second finger is ignored.
    if (icon.CharaDataId <= 0 || (_pageController && _pageController->IsExistProcessingPageUI())) return;
    switch (Mode) {
        case CharaIconMode::LevelUp:
            PageLevelUp::PageSelectElement::Open(icon.CharaDataId, true, nullptr, false);
            break;
        case CharaIconMode::AscensionUp:
            PageAscension::PageSelectElement::Open(icon.CharaDataId, true, nullptr, false);
            break;
        default:
            PopupCharaDetail::Open(icon.CharaDataId, false, true, CharaDisplayMode::Simple);
    }
}

void PageTopCharaList::TutorialOpenDetail() {
    // Opens the same popup as a tap in Base mode, for the character that RefreshListTutorial
    // chose. Without one, nothing happens.
    if (_tutorialTarget) PopupCharaDetail::Open(_tutorialTarget->Id, false, true, CharaDisplayMode::Simple);
}

void PageTopCharaList::OnCharaPossissionEvent() {
    const PlayerSystemConst& rules = GameRules();
    const int32_t extra = PlayerManager::Player()->BaseAttr->BaseData.ExtraCharaNum;
    // The shop opens only if a whole further purchase fits. With a maximum of 100 and 10 per
    // purchase, 90 extra places still allow one, since 100 isn't above the limit, but 95 bring the
    // message.
    if (rules.MaxExtraCharaNum < extra + rules.IncreaseCharaNumPerPurchase) {
        ShowMessage("CharacterScreen_text_19");
        return;
    }
    OpenShop(ShopSceneParamer::Display::Resource);
}

}  // namespace game
