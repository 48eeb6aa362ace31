/*
 * Fills the popup with a unit's stats, its skill and its active buffs, and sizes it to fit.
 * ShowSkill and ShowBuffs each return the height they need, and ShowDetail adds these up, sets the
 * height and places the popup in its parent's area.
 */
#include "game/battlescreen/UnitDetail.h"

#include <algorithm>
#include <cmath>

#include "data/masterdata/ZibuSkillManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "framework/shared/StringExtension.h"
#include "game/battle/ZibuCombatUnit.h"
#include "game/battlescreen/AttributeSprites.h"

using engine::Format;

namespace game {
namespace {

int TurnsLeft(const ZibuBuff& buff) {
    using Type = ZibuBuff::BuffType;
    // The turns of these buffs include the one in which they begin.
    const bool hasExtraTurn =
        buff.Type == Type::Sleep || buff.Type == Type::Stun || buff.Type == Type::Silent;
    // A Sleep buff with 3 turns is shown as 2. With 1 turn left it stays at 1, because the buff is
    // still active and must not read as 0.
    return hasExtraTurn ? std::max(buff.CurrTurn - 1, 1) : buff.CurrTurn;
}

void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
    // The search goes on behind the inserted text, so a replacement that contains the searched
    // text cannot loop forever. The searched text must not be empty.
    for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + by.size()))
        text.replace(at, what.size(), by);
}

std::string TextOf(const ZibuBuff& buff) {
    const int turns = TurnsLeft(buff);
    std::string text = Localize(buff.Desc);
    ReplaceAll(text, "{4}", std::to_string(turns));
    // This works on the finished text and changes only wording that has this exact phrase.
    if (turns <= 1) ReplaceAll(text, "turns left", "turn left");
    return text;
}

}  // namespace

void UnitDetail::ShowDetail(const ZibuCombatUnit& unit) {
    GetObject().SetActive(true);
    if (!unit.IsValid) return;
    _detailIcon->SetSprite(AttributeOrb(unit.Attribute));
    _detailName->SetText(Localize(unit.Name));
    _detailLevel->SetText(std::to_string(unit.Level));
    _detailHp->SetText(Format("<color=#00ff00>{0}/</color>{1}", static_cast<int>(std::floor(unit.CurrHp)),
                              static_cast<int>(std::floor(unit.MaxHp()))));

    const float height = ShowSkill(unit.SkillId) + ShowBuffs(unit);
    engine::Place& place = GetObject().place;
    place.SetHeight(height);
    // The popup stands on the lower edge of its area. When it is too tall, it hangs from the upper edge.
    place.SetY(-std::abs(GetObject().Parent()->place.Size().y - height) / 2);
    engine::RebuildNow(_detailLayout->GetObject());
}

// Returns the popup's height without buffs.
float UnitDetail::ShowSkill(int32_t skillId) {
    const ZibuMainSkill* skill = skillId > 0 ? ZibuSkillManager::Instance()->GetSkill(skillId) : nullptr;
    _detailSkillPanel->SetActive(skill);
    _detailSkillContent->GetObject().SetActive(skill);
    if (!skill) return DETAIL_BEGIN;
    _detailSkillTag->SetText(Localize("GameFlow_text_07"));
    _detailSkillName->SetText(Localize(skill->Name));
    _detailSkillContent->SetText(Localize(skill->Description));
    // The panel was just switched on and its text changed, so the layout is rebuilt before the
    // text is measured.
    engine::RebuildNow(_detailLayout->GetObject());
    const float textHeight = _detailSkillContent->PreferredHeight();
    _detailSkillContent->GetObject().place.SetHeight(textHeight);
    // A text exactly DETAIL_LINE high gives DETAIL_SKILL; a taller one adds just the difference.
    return textHeight - DETAIL_LINE + DETAIL_SKILL;
}

float UnitDetail::ShowBuffs(const ZibuCombatUnit& unit) {
    _detailBuffTag->SetText(Localize("GameFlow_text_21"));
    int row = 0;
    float height = 0;
    for (const ZibuBuff& buff : unit.BuffAttached) {
        // A fallen unit shows no buffs, and ended buffs or those beyond the last row are skipped
        // without using up a row.
        if (!unit.IsAlive() || buff.CurrTurn <= 0 || row >= _detailBuffs.Count()) continue;
        _detailBuffs[row]->GetBelow<BuffIcon>()->Show(buff);
        height += FillRow(row++, TextOf(buff));
    }
    // The dungeon's bonus is shown like a buff if a row is left.
    if (unit.IsSpBuff && row < _detailBuffs.Count()) {
        // The rate is a fraction: 0.125 is shown as 12.5%.
        _detailBuffs[row]->GetBelow<BuffIcon>()->Show(
            engine::Assets::Load<engine::Sprite>("Asset/CirclingDungeon/icon_buff_arrow"));
        height += FillRow(row++, Localize("CHS_B_INFO_Circling", Format("{0:0.##}%", unit.SpBuffRate * 100)));
    }
    _detailBuffObject->SetActive(row > 0);
    if (row > 0) height += DETAIL_BUFF;
    // Rows left over from a unit shown earlier are hidden.
    for (; row < _detailBuffs.Count(); ++row) _detailBuffs[row]->SetActive(false);
    return height;
}

float UnitDetail::FillRow(int row, const std::string& text) {
    engine::Object& object = *_detailBuffs[row];
    object.SetActive(true);
    auto& line = Need<engine::Text>(object, "BuffDesc");
    line.SetText(text);
    const float height = line.PreferredHeight() - DETAIL_LINE + DETAIL_HIGH;
    object.place.SetHeight(height);
    return height;
}

}  // namespace game
