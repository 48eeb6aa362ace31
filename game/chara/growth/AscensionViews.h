#pragma once

#include <cstdint>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/CharaIconView.h"

// The parts of the ascension page.
namespace game::PageAscension {

// A character's values, with the changed ones marked. Both the ascension page and the presentation afterwards
// use it.
class CharaParamView : public engine::Component {
public:
    void Set(int32_t charaDataId);  // shows the present values, and keeps them for comparison
    // Shows earlier values, and keeps them for comparison.
    void Set(int32_t charaDataId, int32_t level, int32_t gradeUpCount, int32_t skillLevel);
    void UpdateToCurrentParam();
    void UpdateToNextAsension();  // as it will be after its next ascension
    void SetIsVisibleAscension(bool isVisible) { _iconChara->SetIsVisibleAscension(isVisible); }
    void Refresh(int32_t charaLevel, int32_t charaLevelMax, int32_t asensionUpCount, int32_t skillLevel);

private:
    struct Param {
        int32_t Level = 0, GradeUpCount = 0, ActiveSkillLevel = 0;
    };

    engine::Field<CharaIconView2> _iconChara{this, "_iconChara"};
    engine::Field<LocalizeText> _name{this, "_name"}, _skillName{this, "_skillName"},
        _skillInfo{this, "_skillInfo"};
    engine::Field<engine::Text> _level{this, "_level"}, _levelMax{this, "_levelMax"},
        _levelAdd{this, "_levelAdd"};
    engine::Field<engine::Text> _atk{this, "_atk"}, _atkChange{this, "_atkChange"}, _def{this, "_def"},
        _defChange{this, "_defChange"}, _hp{this, "_hp"}, _hpChange{this, "_hpChange"};
    engine::Field<engine::Object> _skill{this, "Skill"};  // trainers have none
    engine::Field<engine::Text> _skillLevel{this, "_skillLevel"}, _skillLevelMax{this, "_skillLevelMax"};

    int32_t _charaDataId = 0;
    Param _prevParam;
};

// A material that the ascension needs, and how many of it the player has.
class ElementIconView : public engine::Component {
public:
    int32_t MaterialItemMstId = -1;  // the icon is empty when the master data lack it
    int32_t MaterialNeedNum = 0;
    CustomButton* BtnIcon() const { return _btnIcon.Get(); }

    void Refresh();

    void Awake() override;

private:
    engine::Field<CustomButton> _btnIcon{this, "_btnIcon"};
    engine::Field<engine::Button> _btnHelp{this, "_btnHelp"};
    engine::Field<engine::Image> _itemIcon{this, "_itemIcon"};
    engine::Field<engine::Text> _itemNum{this, "_itemNum"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
};

}  // namespace game::PageAscension
