/*
 * Draws the level-up panel and the icons of the characters that can be fed. The panel compares a
 * planned level, experience and skill rate, handed in by Refresh, with the owned character's
 * present values, which it looks up anew each time. The list side works by row: a row is given the
 * page's two id lists once, and each refresh fills its icons from them and restores their
 * selection marks. An icon decides from the character's status whether it can be selected.
 */
#include "game/chara/growth/LevelUpViews.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/base/Format.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/RecycleListView.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupCharaDetail.h"

namespace game::PageLevelUp {

namespace {

// Without a gain the colour is that of an unchanged value, so a zero is not highlighted.
engine::Color ColorOf(bool isUp) {
    return CharaDefine::ParamChangedColorList[isUp ? ParamChangedType::Up : ParamChangedType::Same];
}

}  // namespace

// --- The panel -------------------------------------------------------------------------------------------

void CharaParamView::SetCharaDataId(int32_t charaDataId) {
    _charaDataId = charaDataId;
    // Starts from the present values, with a skill rate of 0 because the initializer leaves it
    // out. An unknown id keeps the previous values. Nothing is drawn until Refresh.
    if (const OwnedChara chara{charaDataId}) _currentParam = {.Level = chara->Level, .Exp = chara->Exp};
}

void CharaParamView::Refresh(const Param& currentParam) {
    _currentParam = currentParam;
    Refresh();
}

void CharaParamView::Refresh() {
    const CharaMstDataManager& tables = *CharaMstDataManager::Instance();
    const OwnedChara chara(_charaDataId);
    if (!chara) return;
    const CharaMstData& mst = chara.Mst();
    const auto& [level, exp, skillRate] = _currentParam;

    // A missing row counts like a requirement of 0: the panel then shows the maximum-level text in
    // place of the experience.
    const CharaLevelUpMstData* row = tables.GetLevelUpMst(mst.Rarity, chara->GradeUpCount, level);
    const int32_t required = row ? row->RequiredExp : 0;
    // Exp counts from the first level, so the sum needed to reach this level is taken off. With
    // 350 in total and a level that begins at 300, 50 remain.
    const int32_t inLevel = exp - tables.GetCharaLevelupSumExp(mst.Rarity, chara->GradeUpCount, level);
    _exp->GetObject().SetActive(required >= 1);
    _levelMaxText->SetActive(required < 1);
    _exp->SetText(engine::Format("{0}/{1}", inLevel, required));
    // The cover shrinks as experience grows: 50 of 200 gives a width of 1 - 0.25 = 0.75. The check
    // also prevents a division by zero at the maximum level.
    _expGaugeTr->place.SetScale(
        required >= 1 ? engine::Vec2{1 - static_cast<float>(inLevel) / static_cast<float>(required), 1}
                      : engine::Vec2{});

    // The planned level less the owned one: from 10 to 13 shows "(+3)", and no change shows "(+0)"
    // without the arrow icon.
    const int32_t levels = level - chara->Level;
    _level->SetText(std::to_string(level));
    _levelNext->SetText(engine::Format("(+{0})", levels));
    _levelNext->SetColor(ColorOf(levels > 0));
    _upIcon->SetActive(levels > 0);
    _skillUpRate->SetText(engine::Format("{0}%", skillRate));
    _skillUpRate->SetColor(ColorOf(skillRate > 0));

    // Uses the present skill level, since the plan holds a chance of a skill increase and not a
    // new level.
    const ZibuMainSkill* skill =
        ZibuSkillManager::Instance()->GetSkill(mst.GetActiveSkillId(chara->SkillLevel));
    _skill->SetActive(skill != nullptr);
    if (skill) {
        _skillName->SetTextId(skill->Name);
        _skillInfo->SetTextId(skill->Description);
    }
    _skillLevel->SetText(std::to_string(chara->SkillLevel));
    _skillLevelMax->SetText(std::to_string(mst.GetActiveSkillLevelMax()));

    const BaseParam<int32_t> present{.Atk = CharaDataExtensions::Atk(*chara),
                                     .Def = CharaDataExtensions::Def(*chara),
                                     .Hp = CharaDataExtensions::Hp(*chara)};
    // Both sides use the same grade, so the differences come from the planned level.
    CharaUtility::UpdateDiffParamsHud(
        CharaUtility::ConvertToIntParam(CharaUtility::CalcCharaParam(mst.Id, chara->GradeUpCount, level)),
        present, {_atk.Get(), _atkChange.Get()}, {_def.Get(), _defChange.Get()}, {_hp.Get(), _hpChange.Get()},
        {});
}

// --- Who can be fed --------------------------------------------------------------------------------------

void ElementIconView::SetData(int32_t charaDataId, CharaSortType sortType) {
    CharaDataId = charaDataId;
    SortType = sortType;
    Refresh();
}

void ElementIconView::SetIsVisible(bool isVisible) {
    CharaIconView::SetIsVisible(isVisible);
    // Clears just the mark on the icon; the page's list of selected ids is untouched.
    if (!isVisible) SetIsSelect(false);
}

bool ElementIconView::UpdateSelectableStatus() {
    // Being at the maximum level or ascension doesn't stop a character from being fed, so these
    // two flags are removed before the status is turned into a text.
    const int32_t status =
        CharaUtility::GetCharaStatus(CharaDataId) & ~(CharaStatus::MaxLevel | CharaStatus::MaxAscension);
    // The text is also the verdict: empty means selectable. A blocking status without a text would
    // therefore leave the character selectable.
    const std::string textId = CharaUtility::GetCharaStatusTextId(status);
    ShowMessage(textId);
    return textId.empty();
}

void ElementIconView::OnLongPressEvent() {
    // Id 0 stands for no character, so there are no details to open.
    if (CharaDataId == 0) return;
    PopupCharaDetail::Open(CharaDataId, false, false, CharaDisplayMode::Detail,
                           Guard([this] { DetailClosed(); }));
}

ElementIconListView* ElementIconListView::CreateTemplate(engine::Object& parent) {
    return GameObjectUtil::CreateTemplate<ElementIconListView>("Chara/PageLevelUp/ListIconChara", &parent);
}

void ElementIconListView::SetLists(const std::vector<int32_t>& charaDataIdList,
                                   const std::vector<int32_t>& selectedDataIdList) {
    // Stores addresses, not copies: later changes show at the next refresh, and a temporary passed
    // here would leave a dangling pointer.
    _charaDataIdList = &charaDataIdList;
    _selectedDataIdList = &selectedDataIdList;
}

void ElementIconListView::RefreshCellView() {
    // A row may be refreshed before it has its lists. SetLists sets both together, so checking one
    // is enough.
    if (!_charaDataIdList) return;
    RecycleScrollerCellViewExtension::RefreshMultiCell(
        *this, *_charaDataIdList, _iconList, [this](int32_t charaDataId, ElementIconView* icon) {
            icon->SetData(charaDataId, _sortType);
            // The mark is set on every refresh, because a recycled icon may still carry that of
            // the character it showed before.
            icon->SetIsSelect(std::ranges::count(*_selectedDataIdList, charaDataId) > 0);
        });
}

}  // namespace game::PageLevelUp
