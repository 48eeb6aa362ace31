/*
 * Fills the cards that show what a draw gave. SetAll deals the results out to the cards below an
 * object, and Set turns a result's id into an id of the master tables. SetChara or SetEquip then
 * reads the table row and uses ShowFrame and ShowNew to dress the card. Set must store the result
 * and the redraw flag first, because ShowNew and a later tap read them from the card.
 */
#include "game/gacha/GachaResultCharaUI.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/objects/Need.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/reward/Rarity.h"

namespace game {

namespace {

CharaComponent& Charas() { return *PlayerManager::Player()->CharaAttr; }

// Records marked as deleted are still in the list, so they are left out of the count.
template <class List, class IsSuch>
auto CountOf(const List& records, IsSuch isSuch) {
    return std::ranges::count_if(
        records.AllData(), [&](const auto& record) { return !record->GetDeleted() && isSuch(*record); });
}

}  // namespace

// ShowFrame leaves one of the three frames active, so all of them get the same handler and the
// card reacts whatever the rarity.
void GachaResultCharaUI::Awake() {
    for (engine::Button* frame : {CharaLv1.Get(), CharaLv4.Get(), CharaLv5.Get()})
        BindTap(*frame, [this] { OnTap(); });
}

void GachaResultCharaUI::SetAll(const engine::Object& parent, const GachaResults& results,
                                bool isRedrawGacha) {
    const auto cards = parent.GetAllBelow<GachaResultCharaUI>();
    for (size_t i = 0; i < cards.size(); ++i) {
        // A card without a result gets an empty one, whose Type and Id of 0 make isCorrect false
        // and hide the card. With 1 result and 10 cards, cards 1 to 9 are hidden. Results beyond
        // the last card are not shown.
        const GachaResult result = i < results.size() ? results[i] : GachaResult{};
        cards[i]->GetObject().SetActive(result.isCorrect());
        if (result.isCorrect()) cards[i]->Set(result, isRedrawGacha);
    }
}

void GachaResultCharaUI::Set(const GachaResult& result, bool isRedrawGacha) {
    result_ = result;
    isRedrawGacha_ = isRedrawGacha;
    if (result.Type == Msg::PackObjType_Character) {
        const auto chara = Charas().GetCharaDataById(result.Id);
        // In a redraw gacha the id is already a table id. Otherwise it names the player's own
        // record, which leads to the table id; if there is no such record, a fixed id takes its
        // place.
        SetChara(isRedrawGacha ? result.Id : chara ? chara->CharaMstId : 10001);
    } else if (result.Type == Msg::PackObjType_Equipment) {
        const auto equip = Charas().GetEquipById(result.Id);
        SetEquip(isRedrawGacha ? result.Id : equip ? equip->EquipMstId : 10101);
    }
}

void GachaResultCharaUI::SetChara(int32_t charaMstId) {
    mstId = charaMstId;
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(mstId);
    if (!mst) return;
    ShowFrame(mst->Rarity, mst->Attribute).Load(&AssetManager::AsyncLoadCharacterIcon, mstId);
    // SetEquip hides this icon, so it must be switched on again when a card changes from equipment
    // to a character.
    Attribute->GetObject().SetActive(true);
    Attribute->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    ShowNew(CountOf(Charas().CharaDataList, [this](const auto& chara) { return chara.CharaMstId == mstId; }));
}

void GachaResultCharaUI::SetEquip(int32_t equipMstId) {
    mstId = equipMstId;
    const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(mstId);
    if (!mst) return;
    ShowFrame(mst->Rarity, mst->Attribute).Load(&AssetManager::AsyncLoadEquipIcon, mstId);
    Attribute->GetObject().SetActive(false);
    ShowNew(CountOf(Charas().EquipDataList, [this](const auto& equip) { return equip.EquipMstId == mstId; }));
}

AsyncImage& GachaResultCharaUI::ShowFrame(int32_t rarity, int32_t attribute) {
    engine::Button* shown = rarity > 4 ? CharaLv5.Get() : rarity == 4 ? CharaLv4.Get() : CharaLv1.Get();
    for (engine::Button* frame : {CharaLv1.Get(), CharaLv4.Get(), CharaLv5.Get()})
        frame->GetObject().SetActive(frame == shown);
    Need<Rarity>(shown->GetObject(), "Star").SetRarity(rarity);
    Need<engine::Image>(shown->GetObject(), "Base").SetColor(GachaUtility::GetColor(attribute));
    // These limits must match those that chose the frame above, or the picture would load into a
    // hidden frame. Rarity 3 uses the first, 4 the second, 5 and more the third.
    return rarity > 4 ? iconLv5 : rarity == 4 ? iconLv4 : iconLv1;
}

// Shows "New" if the player owned none before the draw. Results of a redraw gacha aren't his yet, others are
// counted already.
void GachaResultCharaUI::ShowNew(int64_t owned) {
    constexpr engine::Color Green = engine::Color::Bytes(0x33, 0xf5, 0xc1);
    // For a first copy, an ordinary draw has already added the record, so 1 is counted; a redraw
    // gacha has added nothing, so 0 is counted.
    const bool isNew = owned == (isRedrawGacha_ ? 0 : 1);
    // The pulse loops without end, so one left from an earlier Set is stopped before the text is
    // hidden or coloured again.
    pulse_.Kill();
    newText->GetObject().SetActive(isNew);
    if (!isNew) return;
    newText->SetColor(Green);
    pulse_ = engine::Tweens::Run(*newText, Green, engine::Color::White(), 1,
                                 [this](engine::Color color) { newText->SetColor(color); })
                 .SetEase(engine::Ease::Linear)
                 .SetLoops(-1, engine::LoopType::BackAndForth);
}

void GachaResultCharaUI::OnTap() const {
    const CharaMstData* mst = result_.Type == Msg::PackObjType_Character
                                  ? CharaMstDataManager::Instance()->GetMstById(mstId)
                                  : nullptr;
    // Equipment ends here too, since it gets no character row above.
    if (!mst) return;
    CharaDisplayParam shown(mstId);
    if (mst->IsTrainer()) shown.ConvertToMaxParam();
    PopupCharaDetail::OpenCharaIntroduction(shown);
}

}  // namespace game
