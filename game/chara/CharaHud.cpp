/*
 * Supplies the pictures and value texts of the character screens, as part of CharaUtility. The
 * sprite getters work out a name from an attribute or a kind of value and fetch it through Part,
 * from one atlas. The two Update methods compare new values with base values and write them
 * through Show for whole numbers or ShowRate for percentages, with ColorOf choosing the colour of
 * the change.
 */
#include "game/chara/CharaUtility.h"

#include "engine/base/Format.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "game/chara/SpriteCache.h"

// How characters and their values look on the screens.
namespace game {
namespace {

engine::SpriteRef Part(std::string_view name) {
    return SpriteCache::Instance()->GetSpriteFromAtlas(CharaDefine::CharaSceneUIAtlas, name);
}

// Serves whole numbers and fractions alike: 12 gets the colour of Up, -3 that of Down, and exactly
// 0 that of Same.
template <class T>
engine::Color ColorOf(T change) {
    return CharaDefine::ParamChangedColorList[change > 0   ? ParamChangedType::Up
                                              : change < 0 ? ParamChangedType::Down
                                                           : ParamChangedType::Same];
}

// A value of 120 over a base of 100 gives "(+20)" with the format "(+{0})", and 90 gives "(-10)"
// with "({0})". The format for a fall has no sign because the negative number brings its own. If
// either text is missing, neither is touched.
void Show(ParamTexts texts, int32_t value, int32_t base, const char* formatUp, const char* formatDown) {
    if (!texts.value || !texts.change) return;
    const int32_t change = value - base;
    texts.value->SetText(std::to_string(value));
    texts.change->SetText(change == 0 ? "(+0)" : engine::Format(change > 0 ? formatUp : formatDown, change));
    texts.change->SetColor(ColorOf(change));
}

// Takes the change ready-made, because the fourth row of the equipment values chooses between two
// of them. Up to four decimals are shown, without trailing zeros: 12.5 becomes "12.5%".
void ShowRate(ParamTexts texts, float value, float change) {
    if (!texts.value || !texts.change) return;
    texts.value->SetText(engine::Format("{0:0.####}%", value));
    texts.change->SetText(change == 0 ? ""
                                      : engine::Format(change > 0 ? "+{0:0.####}%" : "{0:0.####}%", change));
    // With no change the text is empty, so its colour doesn't matter and stays as it was.
    if (change != 0) texts.change->SetColor(ColorOf(change));
}

}  // namespace

std::array<engine::SpriteRef, 2> CharaUtility::GetCharaIconSprites(int32_t attribute) {
    const CharaIconResource card = CharaDefine::CharaIconResourceList[attribute];
    // The back comes first, then the front; CharaIconView::Refresh unpacks them in this order.
    return {Part(card.PanelBg), Part(card.PanelFront)};
}
engine::SpriteRef CharaUtility::GetAttributeIcon(int32_t attribute, bool isSmall) {
    // Attribute 3 in the small size gives "icon_attribute3_s".
    return Part(engine::Format(isSmall ? "icon_attribute{0}_s" : "icon_attribute{0}_b", attribute));
}
engine::SpriteRef CharaUtility::GetAttributeIconBg(int32_t attribute) {
    return Part(engine::Format("bs_bg_cardbg_{0}", attribute));
}
engine::SpriteRef CharaUtility::GetAttributeDeckBg(int32_t attribute) {
    return Part(CharaDefine::CharaIconResourceList[attribute].PanelDeckLineBg);
}
engine::SpriteRef CharaUtility::GetCharaAttributeBg(int32_t attribute) {
    constexpr const char* Names[] = {"bg_Deck_CardCharaFreamR", "bg_Deck_CardCharaFreamB",
                                     "bg_Deck_CardCharaFreamG", "bg_Deck_CardCharaFreamY",
                                     "bg_Deck_CardCharaFreamP"};
    // Attributes start at 1 but the array at 0, hence the subtraction. Anything outside 1 to 5
    // gets no sprite.
    return attribute >= 1 && attribute <= 5 ? Part(Names[attribute - 1]) : nullptr;
}
engine::SpriteRef CharaUtility::GetParamIcon(CharaParamType paramType) {
    return Part(CharaDefine::ParamSpriteNameList[paramType]);
}
const char* CharaUtility::GetCharaTypeName(CharaType type) {
    const char* textId = CharaDefine::CharaTypeList[type];
    // Callers turn the result into a string, which must not be made from a null pointer.
    return textId ? textId : "";
}

// Leaves the mark hidden but with its endless glow between black and dark grey set up, so that
// whoever needs it only has to activate it.
void CharaUtility::SetUpSpecialMark(engine::Image& mark, float seconds) {
    constexpr engine::Color Bright{0.3f, 0.3f, 0.3f, 1};
    mark.GetObject().SetActive(false);
    mark.SetMaterialColor(engine::Color::Black());
    engine::Tweens::ColorizeMaterial(mark, Bright, seconds).SetLoops(-1, engine::LoopType::BackAndForth);
}

void CharaUtility::UpdateDiffParamsHud(const BaseParam<int32_t>& newParam,
                                       const BaseParam<int32_t>& baseParam, ParamTexts atk, ParamTexts def,
                                       ParamTexts hp, ParamTexts power) {
    Show(atk, newParam.Atk, baseParam.Atk, "(+{0})", "({0})");
    Show(def, newParam.Def, baseParam.Def, "(+{0})", "({0})");
    Show(hp, newParam.Hp, baseParam.Hp, "(+{0})", "({0})");
    // Power is shown without brackets, so a rise of 20 reads "+20" here and "(+20)" in the rows
    // above.
    Show(power, newParam.Power, baseParam.Power, "+{0}", "{0}");
}

void CharaUtility::UpdateEquipDiffParamsHud(const BaseParam<float>& newParam,
                                            const BaseParam<float>& baseParam, ParamTexts atk, ParamTexts def,
                                            ParamTexts hp, ParamTexts param4) {
    ShowRate(atk, newParam.Atk, newParam.Atk - baseParam.Atk);
    ShowRate(def, newParam.Def, newParam.Def - baseParam.Def);
    ShowRate(hp, newParam.Hp, newParam.Hp - baseParam.Hp);
    // Critical and avoidance share the fourth row. With critical 0 on both sides and avoidance 2.5
    // against 1.5, it shows "2.5%" and "+1%". A negative avoidance counts as 0 in the value.
    const float critical = newParam.Critical - baseParam.Critical;
    const float avoidance = newParam.Avoidance - baseParam.Avoidance;
    ShowRate(param4, newParam.Critical > 0 ? newParam.Critical : std::max(newParam.Avoidance, 0.f),
             critical != 0 ? critical : avoidance);
}

}  // namespace game
