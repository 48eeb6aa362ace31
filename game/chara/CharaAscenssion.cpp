/*
 * Turns a grade and its grade-ups into sprites of the character atlas. The Setup for an owned
 * character only gathers numbers for the other one, which can therefore also show values that a
 * character doesn't have yet.
 */
#include "game/chara/CharaAscenssion.h"

#include "data/masterdata/CharaDataExtensions.h"
#include "engine/base/Format.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/SpriteCache.h"

namespace game {
namespace {

// The format takes the grade's letter.
engine::SpriteRef GradeIcon(const char* format, CharaGrade grade) {
    // The empty entry at 0 lets the grade's number serve as the index: 3 gives "C" and 6 gives
    // "S".
    constexpr const char* Letters[] = {"", "E", "D", "C", "B", "A", "S"};
    const auto number = static_cast<int32_t>(grade);
    if (number < 1 || number > 6) return nullptr;
    return SpriteCache::Instance()->GetSpriteFromAtlas(CharaDefine::CharaSceneUIAtlas,
                                                       engine::Format(format, Letters[number]));
}

}  // namespace

engine::SpriteRef CharaAscenssion::GetGradeUpSprite(CharaGrade grade, bool isOn) {
    // The unlit name has no place for a letter, so it is the same for all grades.
    return GradeIcon(isOn ? "icon_asension{0}_Up" : "icon_asension_blank", grade);
}
engine::SpriteRef CharaAscenssion::GetGradeLabelSprite(CharaGrade grade) {
    return GradeIcon("icon_asension{0}_Label", grade);
}
engine::SpriteRef CharaAscenssion::GetGradeFrameSprite(CharaGrade grade) {
    return GradeIcon("icon_asension{0}_bg", grade);
}

void CharaAscenssion::Setup(int32_t gradeNo, int32_t gradeUpNum, int32_t maxCount, int32_t) {
    const auto grade = static_cast<CharaGrade>(gradeNo);
    // With gradeUpNum 2 and maxCount 3, marks 0 and 1 are lit, mark 2 is blank, and those from 3
    // on are hidden.
    for (int i = 0; i < _ascensionUpList.Count(); ++i) {
        _ascensionUpList[i]->SetSprite(GetGradeUpSprite(grade, gradeUpNum > i));
        _ascensionUpList[i]->GetObject().SetActive(maxCount > i);
    }
    _gradeNo->SetSprite(GetGradeLabelSprite(grade));
    _gradeFrame->SetSprite(GetGradeFrameSprite(grade));
}

void CharaAscenssion::Setup(const OwnedChara& chara) {
    Setup(CharaDataExtensions::GetGradeNo(*chara), chara->GradeUpCount, chara.GradeUpCountMax(),
          chara.Mst().Rarity);
}

}  // namespace game
