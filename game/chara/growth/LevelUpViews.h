#pragma once

#include <cstdint>
#include <vector>

#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/CharaIconView.h"

// The parts of the level-up page. The page owns what they show.
namespace game::PageLevelUp {

// The values that the character will have after the level-up, and how they differ from the present ones.
class CharaParamView : public engine::Component {
public:
    struct Param {
        int32_t Level = 1;
        int32_t Exp = 0;               // since the first level
        int32_t SkillLevelUpRate = 0;  // in per cent
    };

    void SetCharaDataId(int32_t charaDataId);
    void Refresh(const Param& currentParam);
    void Refresh();

private:
    engine::Field<engine::Text> _level{this, "_level"}, _levelNext{this, "_levelNext"}, _exp{this, "_exp"};
    engine::Field<engine::Object> _levelMaxText{this, "_levelMaxText"}, _upIcon{this, "_upIcon"};
    engine::Field<engine::Object> _expGaugeTr{this, "_expGaugeTr"};  // covers what is missing
    engine::Field<engine::Text> _atk{this, "_atk"}, _atkChange{this, "_atkChange"}, _def{this, "_def"},
        _defChange{this, "_defChange"}, _hp{this, "_hp"}, _hpChange{this, "_hpChange"};
    engine::Field<engine::Object> _skill{this, "Skill"};  // trainers have none
    engine::Field<engine::Text> _skillLevel{this, "_skillLevel"}, _skillLevelMax{this, "_skillLevelMax"},
        _skillUpRate{this, "_skillUpRate"};
    engine::Field<LocalizeText> _skillName{this, "_skillName"}, _skillInfo{this, "_skillInfo"};

    int32_t _charaDataId = 0;
    Param _currentParam;
};

// A character in the list of those that can be fed. Locked characters, favourites and members of decks can't
// be selected.
class ElementIconView : public CharaIconView {
public:
    bool IsSelect() const { return _selecter->IsActiveSelf(); }
    void SetIsSelect(bool isSelect) { _selecter->SetActive(isSelect); }
    void SetData(int32_t charaDataId, CharaSortType sortType);

    void SetIsVisible(bool isVisible) override;
    bool UpdateSelectableStatus() override;
    void OnLongPressEvent() override;

    // After the long press's popup has closed: the character may be locked by now.
    engine::Event<> DetailClosed;

private:
    engine::Field<engine::Object> _selecter{this, "_selecter"};
};

// A row of the list, with five characters.
class ElementIconListView : public engine::ListCell {
public:
    static constexpr int IconColumnNum = 5;

    static ElementIconListView* CreateTemplate(engine::Object& parent);

    const engine::Fields<ElementIconView>& IconList() const { return _iconList; }
    float GetHeight() const { return _iconList.Count() > 0 ? _iconList[0]->Height() : 0; }
    // The row keeps references to these lists, which belong to the page.
    void SetLists(const std::vector<int32_t>& charaDataIdList,
                  const std::vector<int32_t>& selectedDataIdList);
    void SetSortType(CharaSortType sortType) { _sortType = sortType; }
    void RefreshCellView() override;

private:
    engine::Fields<ElementIconView> _iconList{this, "_iconList"};
    const std::vector<int32_t>* _charaDataIdList = nullptr;
    const std::vector<int32_t>* _selectedDataIdList = nullptr;
    CharaSortType _sortType = CharaSortType::Power;
};

}  // namespace game::PageLevelUp
