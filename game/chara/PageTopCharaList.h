#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "engine/motion/Animator.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/SortMenu.h"
#include "game/chara/CharaIconView.h"
#include "game/chara/PageBaseBg.h"

namespace game {
namespace chara {

// A character in the list.
class ElementIconView : public CharaIconView {
public:
    bool UpdateSelectableStatus() override;  // marks new characters only in the mode Base
};

// A row of these cards.
class ElementIconListView : public engine::ListCell {
public:
    static ElementIconListView* CreateTemplate(engine::Object& parent);

    const engine::Fields<ElementIconView>& ElementIconList() const { return _elementIconList; }
    int ElementCount() const { return _elementIconList.Count(); }
    float GetHeight() const;
    // The row keeps a pointer to the list, which belongs to the page.
    void SetCharaDataIdList(const std::vector<int32_t>& charaDataIdList) {
        _charaDataIdList = &charaDataIdList;
    }
    void SetMode(CharaIconMode mode) { _mode = mode; }
    void SetSortType(CharaSortType sortType) { _sortType = sortType; }
    void RefreshCellView() override;

private:
    engine::Fields<ElementIconView> _elementIconList{this, "_elementIconList"};
    const std::vector<int32_t>* _charaDataIdList = nullptr;
    CharaIconMode _mode = CharaIconMode::Base;
    CharaSortType _sortType = CharaSortType::Power;
};

}  // namespace chara

// The list of all characters that the player has. Depending on Mode, a tap on one opens its detail popup, its
// level-up or its ascension.
class PageTopCharaList : public CharaPage, public engine::Rows<chara::ElementIconListView> {
public:
    static PageTopCharaList* Open(engine::Object* node = nullptr);

    CharaIconMode Mode = CharaIconMode::Invalid;
    // HF: the header and footer, which depend on the mode
    void ChangeIconMode(CharaIconMode mode, bool isRefreshHF);
    void Refresh(bool isRefreshList, bool isRefreshHF);
    void TutorialOpenDetail();  // opens the popup of the character that the tutorial trains

    void OnAwake() override;
    void OnStart() override;
    void OnPause(bool isPause) override;
    engine::Routine PostLoadingProcess() override;
    engine::Routine ResumeAnimationProcess() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList&, int) override { return _baseCellView->GetHeight(); }

private:
    void CellViewInstantiated(chara::ElementIconListView& row);
    void RefreshHFView();
    void RefreshList();
    void RefreshListTutorial();
    void FitScroller(float bottomInModes);
    void ShowList(std::vector<int32_t> charaDataIdList);
    void OnIconEvent(const chara::ElementIconView& icon);
    void OnCharaPossissionEvent();

    std::vector<int32_t> _charaDataIdList;
    std::shared_ptr<CharaDataShadow> _tutorialTarget;
    bool _isReady = false;  // the rows have slid in
    engine::Ref<chara::ElementIconListView> _baseCellView;
    engine::Vec2 _scrollerDefOffsetMin, _subTitlePos;

    engine::Field<engine::Animator> _topAnim{this, "_topAnim", engine::Optional};
    engine::Field<engine::Object> _mainHeader{this, "_mainHeader"}, _subHeader{this, "_subHeader"},
        _footer{this, "_footer"};
    engine::Field<LocalizeText> _textSubTitle{this, "_textSubTitle"};
    engine::Field<engine::Text> _charaPossissionNum{this, "_charaPossissionNum"},
        _charaPossissionNumMax{this, "_charaPossissionNumMax"};
    engine::Field<engine::Button> _btnCharaPossission{this, "_btnCharaPossission"},
        _btnBack{this, "_btnBack"}, _btnHome{this, "_btnHome"};
    engine::Field<CustomButton> _btnEditDeck{this, "_btnEditDeck"}, _btnLevelUp{this, "_btnLevelUp"},
        _btnAscensionUp{this, "_btnAscensionUp"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
};

}  // namespace game
