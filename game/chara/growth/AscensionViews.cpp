/*
 * Fills the widgets that show a character's values and the materials of an ascension.
 * CharaParamView remembers a set of earlier values through Set, and each later Refresh marks what
 * has risen against them; the two update methods only choose which values go to Refresh.
 * ElementIconView works from two public fields: its owner sets the id and the needed number and
 * then calls Refresh. Views of either kind read the player's data anew each time and keep no copy
 * of it.
 */
#include "game/chara/growth/AscensionViews.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game::PageAscension {

using engine::Color;

namespace {

const CharaMstDataManager& Tables() { return *CharaMstDataManager::Instance(); }

void Show(engine::Text& text, int32_t value, bool isUp) {
    text.SetText(std::to_string(value));
    // White is set explicitly, so a text that was marked by an earlier refresh loses its mark
    // again.
    text.SetColor(isUp ? CharaDefine::ParamChangedColorList[ParamChangedType::Up] : Color::White());
}

}  // namespace

// --- The values ------------------------------------------------------------------------------------------

void CharaParamView::Set(int32_t charaDataId) {
    if (const OwnedChara chara{charaDataId})
        Set(charaDataId, chara->Level, chara->GradeUpCount, chara->SkillLevel);
}

void CharaParamView::Set(int32_t charaDataId, int32_t level, int32_t gradeUpCount, int32_t skillLevel) {
    // The id and the earlier values have to be stored before Refresh, which reads both of them.
    _charaDataId = charaDataId;
    _prevParam = {level, gradeUpCount, skillLevel};
    // The highest level is worked out from the gradeUpCount passed in, not from the character's
    // own cap, because the character may have been graded up already when earlier values are
    // shown.
    if (const OwnedChara chara{charaDataId})
        Refresh(level, Tables().CalcLevelMax(chara->CharaMstId, gradeUpCount), gradeUpCount, skillLevel);
}

// Leaves _prevParam as Set stored it, so the live values are compared with the earlier ones. After
// Set with level 10, a character that is now at 13 gets a marked level and "(+3)".
void CharaParamView::UpdateToCurrentParam() {
    if (const OwnedChara chara{_charaDataId})
        Refresh(chara->Level, chara.LevelCap(), chara->GradeUpCount, chara->SkillLevel);
}

void CharaParamView::UpdateToNextAsension() {
    const OwnedChara chara(_charaDataId);
    if (!chara) return;
    // An ascension puts the level back to 1 and raises the skill level by one up to its maximum:
    // with a maximum of 5, skill level 4 becomes 5, and 5 stays 5.
    const int32_t next = chara->GradeUpCount + 1;
    Refresh(1, Tables().CalcLevelMax(chara->CharaMstId, next), next,
            std::min(chara->SkillLevel + 1, chara.Mst().GetActiveSkillLevelMax()));
    // Comes after Refresh, which gives the icon only the character's id and so can't tell it the
    // raised count.
    _iconChara->UpdateAssesionUpCount(_charaDataId, next);
}

void CharaParamView::Refresh(int32_t charaLevel, int32_t charaLevelMax, int32_t asensionUpCount,
                             int32_t skillLevel) {
    const OwnedChara chara(_charaDataId);
    if (!chara) return;
    const CharaMstData& mst = chara.Mst();
    _iconChara->SetCharaDataId(_charaDataId);
    _name->SetTextId(mst.NameId);
    Show(*_level, charaLevel, _prevParam.Level < charaLevel);
    Show(*_levelMax, charaLevelMax, Tables().CalcLevelMax(mst.Id, _prevParam.GradeUpCount) < charaLevelMax);
    // The level falls in an ascension, for instance from 40 to 1. The difference is held at 0
    // then, and the label is hidden instead of showing a negative number.
    const int32_t added = std::max(charaLevel - _prevParam.Level, 0);
    _levelAdd->SetText(engine::Format("(+{0})", added));
    _levelAdd->GetObject().SetActive(added > 0);

    const auto valuesAt = [&mst](int32_t gradeUps, int32_t level) {
        return CharaUtility::ConvertToIntParam(CharaUtility::CalcCharaParam(mst.Id, gradeUps, level));
    };
    // Both sets come from the same formula, one at the new count and level and one at the
    // remembered ones, so they differ only by growth.
    const BaseParam<int32_t> values = valuesAt(asensionUpCount, charaLevel),
                             before = valuesAt(_prevParam.GradeUpCount, _prevParam.Level);
    CharaUtility::UpdateDiffParamsHud(values, before, {_atk.Get(), _atkChange.Get()},
                                      {_def.Get(), _defChange.Get()}, {_hp.Get(), _hpChange.Get()}, {});
    // An unchanged value gets no change text, whatever the call above has written there.
    if (values.Atk == before.Atk) _atkChange->SetText("");
    if (values.Def == before.Def) _defChange->SetText("");
    if (values.Hp == before.Hp) _hpChange->SetText("");

    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(mst.GetActiveSkillId(skillLevel));
    // Without a skill the whole block is hidden, and its name and description keep their old texts
    // unseen.
    _skill->SetActive(skill != nullptr);
    if (skill) {
        _skillName->SetTextId(skill->Name);
        _skillInfo->SetTextId(skill->Description);
    }
    Show(*_skillLevel, skillLevel, _prevParam.ActiveSkillLevel < skillLevel);
    _skillLevelMax->SetText(std::to_string(mst.GetActiveSkillLevelMax()));
}

// --- A material ------------------------------------------------------------------------------------------

void ElementIconView::Awake() {
    const auto bind = [this](engine::Button& button, DialogItemGetInfo::InfoType kind) {
        BindDelayedTap(button, [this, kind] {
            // The id is read at the tap and not when the handler is bound, so one binding in Awake
            // serves each material the view shows later. The initial -1 opens nothing.
            if (MaterialItemMstId > 0)
                DialogItemGetInfo::Open(InventoryItemType::Material, MaterialItemMstId, kind);
        });
    };
    bind(*_btnIcon, DialogItemGetInfo::Description);
    bind(*_btnHelp, DialogItemGetInfo::HowToGet);
}

void ElementIconView::Refresh() {
    const MaterialMstData* material = ItemMstDataManager::Instance()->GetMaterialMstById(MaterialItemMstId);
    // Without master data the icon, the rarity and the help button are hidden, the icon button is
    // disabled and the number is blank. Each of these is set in both cases, so a view can be used
    // again for another material.
    _itemIcon->GetObject().SetActive(material);
    _rarity->GetObject().SetActive(material);
    _btnHelp->GetObject().SetActive(material);
    _btnIcon->SetIsInteractable(material);
    _itemNum->SetText("");
    if (!material) return;
    const int32_t owned = PlayerManager::Player()->ItemAttr->GetItemNum(Msg::Material, material->Id);
    if (AssetManager* assets = AssetManager::Instance())
        _itemIcon->SetSprite(assets->LoadItemIcon(material->Id, Msg::Material));
    _itemNum->SetText(engine::Format("{0}/{1}", owned, MaterialNeedNum));
    // Owning 3 of 5 shows "3/5" in the colour for a loss; from 5 on the text is white.
    _itemNum->SetColor(owned < MaterialNeedNum ? CharaDefine::ParamChangedColorList[ParamChangedType::Down]
                                               : Color::White());
    _rarity->SetRarity(material->Rarity);
}

}  // namespace game::PageAscension
