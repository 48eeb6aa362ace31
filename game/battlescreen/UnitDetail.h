#pragma once

#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/battlescreen/BuffIcon.h"

namespace game {

struct ZibuCombatUnit;

// The popup with a fighter's health, skill and buffs, which is shown during a long press on the fighter.
class UnitDetail : public engine::Component {
public:
    void ShowDetail(const ZibuCombatUnit& unit);
    void HideDetail() { GetObject().SetActive(false); }

private:
    // Units of the layout: a line of text, a row's least height, and what each part adds to the popup's.
    static constexpr float DETAIL_LINE = 22, DETAIL_HIGH = 28;
    static constexpr float DETAIL_BEGIN = 145, DETAIL_SKILL = 230, DETAIL_BUFF = 90;

    float ShowSkill(int32_t skillId);
    float ShowBuffs(const ZibuCombatUnit& unit);
    float FillRow(int row, const std::string& text);

    template <class T>
    using Field = engine::Field<T>;
    Field<engine::Image> _detailIcon{this, "UnitAttribute"};
    Field<engine::Text> _detailName{this, "UnitName"}, _detailHp{this, "UnitHealth"};
    Field<engine::Text> _detailLevel{this, "UnitLevel"};
    Field<engine::VerticalGroup> _detailLayout{this, "UnitContents"};
    Field<engine::Object> _detailSkillPanel{this, "UnitSkillPanel"};
    Field<engine::Text> _detailSkillTag{this, "SkillTag"}, _detailSkillName{this, "SkillName"};
    Field<engine::Text> _detailSkillContent{this, "UnitSkillContent"};
    Field<engine::Object> _detailBuffObject{this, "UnitBuffPanel"};
    Field<engine::Text> _detailBuffTag{this, "BuffTag"};
    engine::Fields<engine::Object> _detailBuffs{this, "UnitBuff"};
};

}  // namespace game
