/*
 * Shows one result of a draw in large. Show removes the old figures and picks an updateUI by the
 * result's type. Title, name and rarity are set at once, while a hero's figure and its coloured
 * shadow are added later by the MakeFigure routine, when both have loaded. Depending on a setting
 * of the layout, Fit then centres and enlarges them, or they get their usual place.
 */
#include "game/gacha/DrawnView.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "engine/base/Format.h"
#include "framework/util/GameObjectUtil.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/CharaView.h"

namespace game {

// The nodes are emptied before the type is looked at, so no old figure stays behind when the
// master data is missing or the type is neither of the two.
void DrawnView::Show(const GachaMstData* gacha, const GachaResult& result) {
    charaNode->DestroyChildren();
    charaShadow->DestroyChildren();
    if (result.Type == Msg::PackObjType_Character) {
        if (const CharaMstData* chara = GachaUtility::GetCharaMstData(gacha, result)) updateUI(*chara);
    } else if (result.Type == Msg::PackObjType_Equipment) {
        if (const EquipMstData* equip = GachaUtility::GetEquipMstData(gacha, result)) updateUI(*equip);
    }
}

void DrawnView::updateUI(const CharaMstData& chara) {
    ShowTitle(Title(chara.Rarity));
    // Takes away the picture that an earlier piece of equipment may have left.
    imgEquip.Show(nullptr);
    ShowName(chara.NameId, chara.Rarity, chara.Attribute);
    // The third argument is how far the grade can still rise: a first grade of 3 and a maximum of
    // 6 give 3. Without a record for the rarity, Setup isn't called.
    if (const RarityMstData* rarity = CharaMstDataManager::Instance()->GetRarityMst(chara.Rarity))
        charaAscenssion->Setup(rarity->GradeFirst, 0, rarity->GradeMax - rarity->GradeFirst, chara.Rarity);
    for (int i = 0; i < CharaCutin.Count(); ++i) CharaCutin[i]->Set(chara, static_cast<size_t>(i));
    StartRoutine(MakeFigure(chara.Id, chara.Attribute));
}

void DrawnView::updateUI(const EquipMstData& equip) {
    charaAscenssion->GetObject().SetActive(false);
    ShowName(equip.NameId, equip.Rarity, equip.Attribute);
    for (const auto& cutin : CharaCutin) cutin->Set(equip);
    imgEquip.Load(&AssetManager::AsyncLoadEquipIcon, equip.Id);
    if (AssetManager* assets = AssetManager::Instance())
        ShowTitle(assets->LoadGachaBanner("gacha_equipment_txt"));
}

// Joins the picture's name from the player's language and a suffix for the rarity: 5 and above
// take "_lv5", 4 takes "_lv4", and anything lower has no suffix.
engine::SpriteRef DrawnView::Title(int32_t rarity) {
    const std::string name = engine::Format("gacha_resulttitle_{0}{1}", PlayerLanguage().HeroTitle,
                                            rarity > 4    ? "_lv5"
                                            : rarity == 4 ? "_lv4"
                                                          : "");
    AssetManager* assets = AssetManager::Instance();
    return assets ? assets->LoadGachaBanner(name) : nullptr;
}

void DrawnView::ShowTitle(engine::SpriteRef title) {
    imgTitle->SetSprite(std::move(title));
    imgTitle->SetNativeSize();
}

void DrawnView::ShowName(const std::string& nameId, int32_t rarity, int32_t attribute) {
    charaNameBg->SetColor(GachaUtility::GetColor(attribute));
    charaRarity->SetRarity(rarity);
    charaName->SetTextId(nameId);
    charaAttribute->SetSprite(CharaUtility::GetAttributeIcon(attribute, true));
}

// Makes the hero's figure, with a shadow in the colour of the attribute.
engine::Routine DrawnView::MakeFigure(int32_t charaMstId, int32_t attribute) {
    // Both views are requested before the wait, so a single wait covers them and neither is shown
    // ahead of the other.
    const auto figure = CharaView::Create(charaMstId, GetObject().Layer(), false);
    const auto shadow = CharaView::Create(charaMstId, GetObject().Layer(), false);
    co_await engine::Until([figure, shadow] { return figure->IsDone && shadow->IsDone; });
    for (const auto& [request, node] : {std::pair{shadow, charaShadow.Get()}, {figure, charaNode.Get()}}) {
        CharaView* view = request->Take();
        if (!view) continue;
        // The parent comes first, because Fit writes a local position, which counts from the
        // parent.
        GameObjectUtil::SetParent(*node, view->GetObject(), true);
        if (_fitsFigure)
            Fit(*view);
        else
            CharaView::LocateGacha.ApplyTo(*view);
        if (request == shadow) view->OsvekAnim().SetFill(GachaUtility::GetColor(attribute), 1);
    }
}

void DrawnView::Fit(CharaView& chara) {
    constexpr float BOUND_SIZE_Y = 300;
    constexpr float HairRoom = 0.16f;  // above each head, in art/drawings/chara/figure.atlas
    const engine::Place& figure = chara.CharaTrans().place;
    engine::Rect bounds = chara.OsvekAnim().Bounds();
    // The height is cut before Center() is read, so the size and the middle both leave out the
    // room above the hair.
    bounds.height -= HairRoom;
    const float half = bounds.height / 2 * figure.Scale().y;
    // A figure whose half height is below 300 is enlarged until it reaches 300: a half of 100
    // gives a scale of 3. Taller ones keep 1, as does a height of 0 or less, which also avoids a
    // division by zero.
    const float scale = half > 0 && half < BOUND_SIZE_Y ? BOUND_SIZE_Y / half : 1;
    const engine::Vec2 middle = figure.LocalPosition() + bounds.Center() * figure.Scale();
    engine::Place& place = chara.GetObject().place;
    place.SetScale(scale);
    // Shifts the view so that the figure's middle lands on the parent's origin. With a scale of 3,
    // a middle at (10, 50) is drawn at (30, 150), and the position (-30, -150) cancels that.
    place.SetLocalPosition(middle * -scale);
}

}  // namespace game
