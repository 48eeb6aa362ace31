/*
 * Fills a character's detail popup and animates its parts. Both setup methods pass a record to
 * Show, one the player's own and the other a temporary one built from its arguments, and then
 * adjust the buttons and the experience line to their case. They also store where the header,
 * footer and value panel stand, which FadeUIMenu needs to bring them back, so a setup has to run
 * before the first fade and while these parts are in place.
 */
#include "game/chara/CharaUIMenuView.h"

#include <algorithm>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"

namespace game {

using engine::Ease;
using engine::Tweens;

void CharaUIMenuView::Show(const CharaDataShadow& chara, const CharaMstData& mst, int32_t gradeNo,
                           int32_t inLevel) {
    const CharaMstDataManager& charas = *CharaMstDataManager::Instance();
    _iconRarity->SetRarity(mst.Rarity);
    _iconAscension->Setup(gradeNo, chara.GradeUpCount, charas.GetGradeUpCountMax(mst.Id), mst.Rarity);
    _name->SetTextId(mst.NameId);
    _nameReadingNode->SetActive(!Localize(mst.NameReadingId).empty());
    _nameReading->SetTextId(mst.NameReadingId);
    _charaDesc->SetTextId(mst.DescId);

    const int32_t cap = charas.CalcLevelMax(mst.Id, chara.GradeUpCount);
    // Without a level-up row the required experience is 0, and the gauge below is left empty
    // instead of dividing by zero. With a row, 30 of 120 scales it to 0.25, and the ratio stops at
    // 1.
    const CharaLevelUpMstData* levelUp = charas.GetLevelUpMst(mst.Rarity, chara.GradeUpCount, chara.Level);
    const int32_t required = levelUp ? levelUp->RequiredExp : 0;
    _exp->SetText(engine::Format("{0}/{1}", inLevel, required));
    _expGauge->GetObject().place.SetScale(
        {required > 0 ? std::min(static_cast<float>(inLevel) / static_cast<float>(required), 1.f) : 0, 1});
    _level->SetText(std::to_string(chara.Level));
    _level->SetColor(chara.Level == cap ? engine::Color::Bytes(0xff, 0x00, 0x73) : engine::Color::White());
    _levelMax->SetText(std::to_string(cap));

    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst.Attribute, false));
    const int32_t atk = CharaDataExtensions::Atk(chara), def = CharaDataExtensions::Def(chara),
                  hp = CharaDataExtensions::Hp(chara);
    _power->SetText(std::to_string(CharaUtility::CalcPower(
        chara, static_cast<float>(atk), static_cast<float>(def), static_cast<float>(hp), 0)));
    _hp->SetText(std::to_string(hp));
    _atk->SetText(std::to_string(atk));
    _def->SetText(std::to_string(def));
    _charaType->SetTextId(CharaUtility::GetCharaTypeName(mst.Type));

    const ZibuMainSkill* skill =
        ZibuSkillManager::Instance()->GetSkill(mst.GetActiveSkillId(chara.SkillLevel));
    // An unknown skill hides its three texts, so that those of a character shown earlier don't
    // remain.
    for (engine::Object* part :
         {&_skillName->GetObject(), &_skillDesc->GetObject(), &_activeSkillLevel->GetObject()})
        part->SetActive(skill != nullptr);
    if (skill) {
        _skillName->SetTextId(skill->Name);
        _skillDesc->SetTextId(skill->Description);
    }
    _activeSkillLevel->SetText(engine::Format("{0}/{1}", chara.SkillLevel, mst.GetActiveSkillLevelMax()));
}

void CharaUIMenuView::SetupForPossessionChara(int32_t charaDataId) {
    const OwnedChara chara(charaDataId);
    // For a character that can't be found, the view stays as it was.
    if (!chara) return;
    // Exp counts from the character's beginning, while Show wants the part gained in this level: a
    // total of 1250 in a level that starts at 1000 gives 250.
    const int32_t levelStart = CharaMstDataManager::Instance()->GetCharaLevelupSumExp(
        chara.Mst().Rarity, chara->GradeUpCount, chara->Level);
    Show(*chara, chara.Mst(), CharaDataExtensions::GetGradeNo(*chara), chara->Exp - levelStart);
    // Has to follow Show, which has just written the ordinary experience text and gauge.
    if (chara.IsAtLevelCap()) {
        _exp->SetText(Localize("CharacterScreen_text_82"));
        _expGauge->GetObject().place.SetScale(1);
    }

    ButtonExtension::SetIsOnWidthoutEvent(*_btnFavor, CharaDataExtensions::GetIsGuest(*chara));
    ButtonExtension::SetIsOnWidthoutEvent(*_btnLock, CharaDataExtensions::GetIsLock(*chara));
    // The button is hidden for the character that is already the favourite.
    _btnFavor->GetObject().SetActive(PlayerManager::Player()->BaseAttr->Battle.FavoriteCharaId !=
                                     charaDataId);
    // The callback is looked up at the time of the tap, so SetBtnEvent may be called after this
    // setup. The tap doesn't change the display mode by itself; OnButtonEvent does that when it is
    // given this button.
    BindDelayedTap(*_btnParamSlide, [this](engine::Button& button) {
        if (_btnEventCallback) _btnEventCallback(button);
    });
    RememberPlaces();
    ChangeParamDisplayMode(DisplayMode::Detail, false);
}

void CharaUIMenuView::SetupForIntroduction(int32_t charaMstId, int32_t charaLevel, int32_t skillLevel,
                                           int32_t gradeUpCount) {
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(charaMstId);
    const RarityMstData* rarity = mst ? CharaMstDataManager::Instance()->GetRarityMst(mst->Rarity) : nullptr;
    if (rarity) {
        CharaDataShadow chara;
        chara.Set(chara.CharaMstId, charaMstId);
        chara.Set(chara.Level, charaLevel);
        chara.Set(chara.SkillLevel, skillLevel);
        chara.Set(chara.GradeUpCount, gradeUpCount);
        // The grade stops at the rarity's maximum: a first grade of 3 with 2 grade-ups and a
        // maximum of 4 shows 4.
        Show(chara, *mst, std::min(rarity->GradeFirst + gradeUpCount, rarity->GradeMax), 0);
    }
    // These lines also run when the master data are missing, so the controls for owned characters
    // are disabled or hidden in either case.
    _btnParamSlide->SetInteractable(false);
    _btnFavor->GetObject().SetActive(false);
    _btnLock->GetObject().SetActive(false);
    if (engine::Object* experience = _paramLineList[1]) experience->SetActive(false);
    _uiMenuParamUp->SetActive(false);
    RememberPlaces();
}

void CharaUIMenuView::RememberPlaces() {
    _headerDefPos = _header->place.Position();
    _footerDefPos = _footer->place.Position();
    _uiMenuDefPos = _uiMenuParam->place.Position();
}

void CharaUIMenuView::OnButtonEvent(engine::Button& button) {
    if (&button != _btnParamSlide.Get()) return;
    // Any mode other than Simple switches to Simple.
    ChangeParamDisplayMode(
        CurrentDisplayMode == DisplayMode::Simple ? DisplayMode::Detail : DisplayMode::Simple, true);
}

void CharaUIMenuView::ChangeParamDisplayMode(DisplayMode mode, bool isAnim) {
    constexpr float DetailHeight = 190, SimpleHeight = 135, Time = 0.3f;
    // Set before the resize starts, because the end step compares against it.
    CurrentDisplayMode = mode;
    const bool isDetail = mode == DisplayMode::Detail;
    const auto show = [this](int line, bool isShown) {
        if (engine::Object* object = _paramLineList[line]) object->SetActive(isShown);
    };
    show(5, false);
    if (!isDetail) show(4, false);
    const engine::Vec2 size{_uiMenuParam->place.Size().x, isDetail ? DetailHeight : SimpleHeight};
    const auto end = [show, isDetail, this] {
        show(4, isDetail && CurrentDisplayMode == DisplayMode::Detail);
    };
    if (isAnim) {
        Tweens::Resize(*_uiMenuParam, size, Time).OnComplete(end);
    } else {
        _uiMenuParam->place.SetSize(size);
        end();
    }
}

void CharaUIMenuView::SetIsVisibleUiMenu(bool isVisible) {
    for (const auto* part : {&_footer, &_header, &_uiMenuButton, &_uiMenuParam})
        (*part)->SetActive(isVisible);
    if (!isVisible) return;
    // Only the value panel fades in; the other parts appear at once. Alpha starts from 0 each
    // time, as an earlier fade leaves it at 1.
    auto& group = _uiMenuParam->GetOrAdd<engine::CanvasGroup>();
    group.SetAlpha(0);
    Tweens::Fade(group, 1, 0.8f).SetEase(Ease::OutCirc);
}

void CharaUIMenuView::FadeUIMenu(bool isOut) {
    constexpr float Away = 500, SlideTime = 0.5f;
    IsInFadeMenuAnimation = true;
    After(0.2f, [this, isOut] {
        Tweens::MoveY(*_header, isOut ? Away : _headerDefPos.y, SlideTime);
        Tweens::MoveY(*_footer, isOut ? -Away : _footerDefPos.y, SlideTime);
        Tweens::MoveY(*_uiMenuParam, isOut ? -Away : _uiMenuDefPos.y, SlideTime);
    });
    // The slide starts after 0.2 seconds and takes 0.5, so the flag is cleared at 0.7, when the
    // parts arrive.
    After(0.7f, [this] { IsInFadeMenuAnimation = false; });
}

}  // namespace game
