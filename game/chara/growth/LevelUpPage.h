/*
 * Lets the player pick characters to feed to one target and raises the target's level with them.
 * The page holds the candidates and the selection as lists of ids; the rows of the recycled list
 * read both through pointers, so a change to the selection becomes visible once the rows are
 * refreshed. The panel, a separate component, shows the values that the target would reach.
 * Loading, opening, closing and the level-up itself are routines, so they can be spread over
 * several frames.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/widget/CustomButton.h"
#include "framework/widget/SortMenu.h"
#include "game/chara/CharaView.h"
#include "game/chara/growth/EnhanceDirectorPlayParameter.h"
#include "game/chara/growth/GrowthPage.h"
#include "game/chara/growth/LevelUpViews.h"

namespace game::PageLevelUp {

// The level-up page: a character gains experience from others that are fed to it, and thereby used up.
class PageSelectElement : public GrowthPage, public engine::Rows<ElementIconListView> {
public:
    static PageSelectElement* Open(int32_t charaDataId, bool isUseTransition, engine::Object* parentNode,
                                   bool isSpecificJump);

    void Refresh();
    void ResetData();  // deselects all characters
    void SetIsVisibleCharaDisplay(bool isVisible);

    // The tutorial's talks call these by name.
    void TutorialSelectCard();
    void TutorialLevelUp();

    void OnAwake() override;
    void OnStart() override;
    engine::Routine PostLoadingProcess() override;
    engine::Routine PreCloseProcess() override;
    engine::Routine OpenAnimationProcess() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
    void Update() override;

    // A cell is a row of five icons, not a single character: 11 characters fill three cells, the
    // last with one icon.
    int GetNumberOfCells(engine::RecyclingList& list) override;
    // Reads the height from the template row, so _baseCellView must be set before the list asks
    // for sizes.
    float GetCellViewSize(engine::RecyclingList&, int) override { return _baseCellView->GetHeight(); }

private:
    // Takes the id of the master data, not the id of an owned character as Open does. Both are
    // int32_t, so the compiler won't notice a mix-up.
    engine::Routine SetupCharaView(int32_t charaMstId);
    void ShowTarget();
    void SetIsShown(bool isShown) override;  // with the figure, too

    void RefreshParamsHud();
    void RefreshElementList();
    void RefreshElementListTutorial();
    void SortElements();  // those that can be fed come first
    void CellViewInstantiated(ElementIconListView& row);
    void OnElementIconEvent(ElementIconView& icon);
    // The selection holds bare ids, which stay in the list when the character behind them changes.
    void DropBlocked();  // deselects characters that are locked or gone by now
    bool IsEnableSelectElement() const;
    LevelupMessageType CheckEnableLevelUp() const;
    const char* MessageTextId() const;  // says why the level-up isn't possible

    void OnButtonEvent(engine::Button& button);
    void OnPressLevelUp();
    engine::Routine LevelUpProcess();
    // The callback is passed by value: a coroutine keeps such a parameter in its frame, while a
    // reference could dangle once the caller has returned.
    engine::Routine TutorialLevelUpProcess(std::function<void()> onComplete);
    EnhanceDirectorPlayParameter MakePlayParameter() const;

    engine::Field<CharaParamView> _charaParamView{this, "_charaParamView"};
    engine::Field<CharaAscenssion> _ascensionUI{this, "_ascensionUI"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"},
        _attributeParamBg{this, "_attributeParamBg"};
    engine::Field<LocalizeText> _name{this, "_name"}, _message{this, "_message"};
    engine::Field<engine::Text> _money{this, "_money"}, _needResource{this, "_needResource"},
        _elementCount{this, "_elementCount"}, _elementCountMax{this, "_elementCountMax"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<CustomButton> _btnLevelup{this, "_btnLevelup"};
    engine::Field<engine::Button> _btnResource{this, "_btnResource"};
    engine::Field<engine::Object> _listTr{this, "_listTr"};
    engine::Field<engine::Object> _modelNode{this, "_modelNode"};  // for the figure outside of SceneChara

    // Rows keep the addresses of these two vectors. Their contents may grow or be replaced, but
    // the vectors themselves have to outlive the rows.
    std::vector<int32_t> _elementDataIdList, _selectedDataIdList;
    engine::Ref<ElementIconListView> _baseCellView;
    int32_t _needMoney = 0;
    engine::Ref<CharaView> _charaModel;
    engine::Vec2 _listDefPos;
    LevelupMessageType _messageType = LevelupMessageType::None;
    bool _isPlayingLevelupAction = false;
};

}  // namespace game::PageLevelUp
