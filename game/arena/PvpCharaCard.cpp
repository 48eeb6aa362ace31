/*
 * Draws the card of one hero, from a record of the player's own deck or from an opponent's
 * message. Both ways reduce their source to a master id, a level and a grade count, and Show does
 * the rest: it places the card, then fills it from the master data or leaves it blank.
 */
#include "game/arena/PvpCharaCard.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/schema/CharaData.pb.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game {

void PvpCharaCard::SetupCharaSelfDeck(const CharaDataShadow* chara, int slot) {
    // Id 0 finds no master data in Show, which makes the card blank.
    if (!chara) return Show(0, 0, 0, slot);
    Show(chara->CharaMstId, chara->Level, chara->GradeUpCount, slot);
}

void PvpCharaCard::SetupPeerChara(const Msg::PvpCharaData& chara, int slot) {
    Show(chara.master_id(), chara.level(), chara.grade_up_count(), slot);
}

void PvpCharaCard::Show(int32_t charaMstId, int32_t level, int32_t gradeUpCount, int slot) {
    // Slots 0, 2 and 4 get y = 1, slots 1 and 3 get y = 0. Anchors and pivot share this point, so
    // position zero lays the card's edge exactly on the slot's edge.
    const engine::Vec2 edge{0.5f, slot % 2 == 0 ? 1.f : 0.f};
    engine::Place& place = _rect->GetObject().place;
    place.SetAnchors(edge, edge);
    place.SetPivot(edge);
    place.SetPosition({0, 0});

    const CharaMstDataManager& table = *CharaMstDataManager::Instance();
    const CharaMstData* mst = charaMstId > 0 ? table.GetMstById(charaMstId) : nullptr;
    // _rect isn't in this list, because it also carries the picture of a blank card.
    for (engine::Component* part : std::initializer_list<engine::Component*>{
             _icon.Get(), _attributeFrame.Get(), _attribute.Get(), _rarity.Get(), _level.Get(), _grade.Get()})
        part->GetObject().SetActive(mst != nullptr);
    if (!mst) return _rect->SetSprite(engine::LoadSprite(_blankIcon.Get()));

    const auto [back, front] = CharaUtility::GetCharaIconSprites(mst->Attribute);
    _rect->SetSprite(back);
    _attributeFrame->SetSprite(front);
    _icon->SetSprite(AssetManager::Instance()->LoadCharacterIcon(charaMstId));
    _attribute->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    _rarity->SetRarity(mst->Rarity);
    _level->SetText(engine::Format("Lv{0}", level));
    // With GradeFirst 3, GradeMax 6 and two upgrades, Setup gets 5, 2 and 3.
    if (const auto* rarity = table.GetRarityMst(mst->Rarity))
        _grade->Setup(rarity->GradeFirst + gradeUpCount, gradeUpCount, rarity->GradeMax - rarity->GradeFirst,
                      mst->Rarity);
}

}  // namespace game
