/*
 * Handles the requests that make characters and equipment stronger. Each handler checks the
 * request, gets the outcome and its cost from CharaLevelUpMstDataManager, takes the price and then
 * writes the new values into the player's record. The two level-ups remove what was used up as
 * their last step.
 */
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Chance.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"

// Levelling up characters and equipment, which uses up others, and ascending characters with materials.
namespace game::localserver {
namespace {

// Now and then a level-up brings more experience than the client has shown beforehand.
struct Luck {
    // What the client is told about the luck. It has to match the rate, which is why Draw returns
    // both together.
    Msg::CharaLevelUpResult result;
    float rate;

    static Luck Draw() {
        // 1 to 5 brings half as much again, 6 to 25 a fifth more and the rest nothing extra. With
        // all numbers equally likely these are 5, 20 and 75 percent.
        const int32_t drawn = RandomFromTo(1, 100);
        if (drawn <= 5) return {Msg::Exp150PercentageAdded, 1.5f};
        if (drawn <= 25) return {Msg::Exp120PercentageAdded, 1.2f};
        return {Msg::NoExtraExpAdded, 1};
    }
};

// Works for any list whose entries have an id. Ids that aren't in the list are ignored.
template <class List>
void Remove(List& list, const google::protobuf::RepeatedField<int32_t>& ids) {
    // Goes from the end to the start because deleting moves the later entries down. Going
    // forwards, deleting entry 2 would put entry 3 in its place, and the loop would step over it.
    for (int i = list.size() - 1; i >= 0; --i)
        if (std::ranges::find(ids, list[i].id()) != ids.end()) list.DeleteSubrange(i, 1);
}

Msg::ResultCode LevelUpChara(Call& call, const Msg::LevelUpCharaReq& request, Msg::LevelUpCharaAns& answer) {
    const CharaLevelUpMstDataManager& rules = *CharaLevelUpMstDataManager::Instance();
    const auto& fed = request.used_chara_id_list();
    if (fed.empty() || fed.size() > CharaLevelUpMstDataManager::MaxUseCharaNumForLevelUp)
        return Msg::InvalidRequest;
    for (int i = 0; i < fed.size(); ++i) {
        // Looks for the same id among those before it: with 7, 9, 7 the third finds the first. A
        // character named twice would otherwise be passed to the calculation twice but be removed
        // only once.
        if (std::count(fed.begin(), fed.begin() + i, fed[i]) > 0) return Msg::InvalidRequest;
        if (IsCharaInDeck(call.player, fed[i])) return Msg::SelectedCharasIsInDeck;
    }
    CharaDataShadowList owned;
    owned.UpdateDirtyData(call.player.chara_data_list(), true);
    // Drawn before the calculation, since the rate goes into the experience and so into the new
    // level.
    const Luck luck = Luck::Draw();
    const LevelUpCaluclationResult grown = rules.CalculateCharaExpAndLevelWhenLevelUp(
        owned, call.player.battle().favorite_chara_id(), request.chara_id(),
        {fed.data(), static_cast<size_t>(fed.size())}, luck.rate);
    // Nothing of the player has been changed up to here, so a refusal can simply be passed on.
    if (grown.Result != Msg::Success) return grown.Result;
    if (!Take(call.player, MakePackObj(Msg::PackObjType_Rice, 0, grown.RequiredObj)))
        return Msg::ResourcesIsNotEnough;

    // There is no check for null: this relies on the calculation having succeeded for the same id.
    Msg::CharaData& chara = *FindChara(call.player, request.chara_id());
    chara.set_level(grown.NewLevel);
    chara.set_exp(grown.NewExp);
    // At the highest skill level nothing is drawn. Otherwise the skill rises by one level at most,
    // however many characters are used up.
    const int32_t skillMax = rules.GetCharaAttr(chara.chara_mst_id())->GetActiveSkillLevelMax();
    if (chara.skill_level() < skillMax && Happens(grown.SkillLevelUpRate))
        chara.set_skill_level(chara.skill_level() + 1);
    answer.set_level(chara.level());
    answer.set_exp(chara.exp());
    answer.set_skill_level(chara.skill_level());
    answer.set_level_up_result(luck.result);
    // Comes last, since chara refers into the very list that is shortened here.
    Remove(*call.player.mutable_chara_data_list(), fed);
    return Msg::Success;
}

Msg::ResultCode GradeUpChara(Call& call, const Msg::GradeUpCharaReq& request, Msg::GradeUpCharaAns&) {
    Msg::CharaData* chara = FindChara(call.player, request.chara_id());
    if (!chara) return Msg::InvalidRequest;
    const CharaLevelUpMstDataManager& rules = *CharaLevelUpMstDataManager::Instance();
    const CharaMstData* mst = rules.GetCharaAttr(chara->chara_mst_id());
    // What is needed depends on the character, its grade so far and its level.
    const CharaGradeUpMstData* needed =
        rules.GetGradeUpData(chara->chara_mst_id(), chara->grade_up_count(), chara->level());
    if (!mst || !needed) return Msg::InvalidRequest;  // not at its highest level, or at its highest grade
    if (!Take(call.player, MakePackObj(Msg::PackObjType_Rice, 0, needed->Cost)))
        return Msg::ResourcesIsNotEnough;
    // ItemId and ItemNum belong together by position. An id that isn't above 0 marks an unused
    // place.
    for (size_t i = 0; i < needed->ItemId.size(); ++i)
        if (needed->ItemId[i] > 0 &&
            !Take(call.player, MakePackObj(Msg::PackObjType_Material, needed->ItemId[i], needed->ItemNum[i])))
            return Msg::MaterialIsNotEnough;
    // The character starts again at level 1 in its new grade. The skill level isn't reset but
    // rises for certain, unlike in LevelUpChara, and stops at its maximum: with a maximum of 5, a
    // 5 stays a 5.
    chara->set_grade_up_count(chara->grade_up_count() + 1);
    chara->set_level(1);
    chara->set_exp(0);
    chara->set_skill_level(std::min(chara->skill_level() + 1, mst->GetActiveSkillLevelMax()));
    return Msg::Success;
}

// Works like LevelUpChara, but without luck, without a skill and with elixir as the price.
Msg::ResultCode LevelUpEquipment(Call& call, const Msg::LevelUpEquipmentReq& request,
                                 Msg::LevelUpEquipmentAns& answer) {
    const auto& fed = request.used_equipment_id_list();
    for (int i = 0; i < fed.size(); ++i) {
        const Msg::EquipData* equip = FindEquip(call.player, fed[i]);
        const bool isTwice = std::count(fed.begin(), fed.begin() + i, fed[i]) > 0;
        // The check for null has to come first, since the flags are read through the same pointer.
        // Equipment can't be used up for itself, and locked equipment can't be used up at all.
        if (!equip || isTwice || fed[i] == request.equipment_id() || equip->flags() & Msg::EquipFlags_IsLock)
            return Msg::InvalidRequest;
        if (IsEquipInDeck(call.player, fed[i])) return Msg::SelectedEquipmentIsInDeck;
    }
    EquipDataShadowList owned;
    owned.UpdateDirtyData(call.player.equip_data_list(), true);
    const LevelUpCaluclationResult grown =
        CharaLevelUpMstDataManager::Instance()->CalculateEquipmentExpAndLevelWhenLevelUp(
            owned, request.equipment_id(), {fed.data(), static_cast<size_t>(fed.size())});
    if (grown.Result != Msg::Success) return grown.Result;
    if (!Take(call.player, MakePackObj(Msg::PackObjType_Elixir, 0, grown.RequiredObj)))
        return Msg::ResourcesIsNotEnough;
    // As with characters, this relies on the calculation having found the equipment.
    Msg::EquipData& equip = *FindEquip(call.player, request.equipment_id());
    equip.set_level(grown.NewLevel);
    equip.set_exp(grown.NewExp);
    answer.set_level(grown.NewLevel);
    answer.set_exp(grown.NewExp);
    Remove(*call.player.mutable_equip_data_list(), fed);
    return Msg::Success;
}

}  // namespace

// Only the functions are passed, so their parameter types are all that tells which request each
// one answers.
void AddGrowthHandlers(Handlers& handlers) {
    handlers.Add(LevelUpChara);
    handlers.Add(GradeUpChara);
    handlers.Add(LevelUpEquipment);
}

}  // namespace game::localserver
