/*
 * Answers questions about the working copy of the decks, proposes the strongest characters and
 * equipment, and saves the copy. Strength and membership are read from ParamDeck, while the
 * characters and equipment themselves come from the player's CharaComponent. The automatic choices
 * only return ids and leave the copy as it is; the caller has to put them in. Saving has two
 * halves: UpdateDeckProcess sends the changed decks and the defence deck to the server, and
 * UpdateCommonData stores the other three uses with the player's data.
 */
#include "game/chara/deck/ParamDeckUtility.h"

#include <algorithm>
#include <cmath>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/deck/ParamDeck.h"

namespace game::chara {

namespace {

CharaComponent& Charas() { return *PlayerManager::Player()->CharaAttr; }

int32_t AttributeOf(const CharaDataShadow& chara) {
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(chara.CharaMstId);
    // Without master data the attribute is 0, which the choice by attributes 1 to 5 passes over.
    return mst ? mst->Attribute : 0;
}

// A deckId of 0 or less asks about all decks of the copy.
bool IsInDeck(int32_t deckId, int32_t charaDataId) {
    if (deckId > 0) return ParamDeckUtility::GetCharaSetSlot(deckId, charaDataId) > 0;
    return std::ranges::any_of(ParamDeck::Instance().DeckList, [&](const ParamDeck::Deck& deck) {
        return ParamDeckUtility::GetCharaSetSlot(deck.Id, charaDataId) > 0;
    });
}

// Joins the flags with bitwise or, so one character can be locked, in a deck and fully ascended at
// once. The caller decides what counts as the maximum level, since the two public methods differ
// in that.
int32_t StatusOf(const OwnedChara& chara, int32_t deckId, bool isMaxLevel) {
    int32_t status = 0;
    const auto set = [&](int32_t flag, bool isSet) {
        if (isSet) status |= flag;
    };
    set(CharaStatus::Lock, CharaDataExtensions::GetIsLock(*chara));
    set(CharaStatus::Favor, chara->Id == PlayerManager::Player()->BaseAttr->Battle.FavoriteCharaId);
    set(CharaStatus::SetInDeck, IsInDeck(deckId, chara->Id));
    set(CharaStatus::MaxLevel, isMaxLevel);
    set(CharaStatus::MaxAscension, chara.IsFullyAscended());
    return status;
}

}  // namespace

// --- Strength --------------------------------------------------------------------------------------------

int32_t ParamDeckUtility::GetSpecialBuff(const CharaDataShadow& chara,
                                         const SpecialCharas& specialCharaList) {
    const auto* special = SpecialCharacter::Find(specialCharaList, chara.CharaMstId);
    return special ? special->Buff : 0;
}

BaseParam<int32_t> ParamDeckUtility::CalcCharaParamByDeckSlotId(int32_t deckId, int32_t slotNo,
                                                                bool isAddEquipParam,
                                                                const SpecialCharas& specialCharaList) {
    const ParamDeck::DeckSlot& slot = ParamDeck::Instance().GetDeck(deckId).GetSlot(slotNo);
    const auto chara = Charas().GetCharaDataById(slot.CharaId);
    // An empty slot and a character that the player no longer has both end here.
    if (!chara) return {};
    std::span<const int32_t> equipIds;
    if (isAddEquipParam) equipIds = slot.EquipIds;
    // With isAddEquipParam false the span is empty and the character counts without equipment.
    const BaseParam<float> exact = CharaUtility::CalcEquippedParam(*chara, equipIds);
    BaseParam<int32_t> param = CharaUtility::ConvertToIntParam(exact);
    // Power is calculated from the exact values, not from the converted ones, so that the
    // conversion to integers doesn't affect it.
    param.Power = CharaUtility::CalcPower(*chara, exact.Atk, exact.Def, exact.Hp,
                                          GetSpecialBuff(*chara, specialCharaList));
    return param;
}

int32_t ParamDeckUtility::CalcDeckSumPower(int32_t deckId, const SpecialCharas& specialCharaList) {
    float sum = 0;
    for (int32_t slotNo = 1; slotNo <= ParamDeck::SlotNum; ++slotNo)
        sum += static_cast<float>(CalcCharaParamByDeckSlotId(deckId, slotNo, true, specialCharaList).Power);
    return static_cast<int32_t>(sum);
}

// --- Who and what is in which deck -----------------------------------------------------------------------

bool ParamDeckUtility::IsSetCharaInDeck(int32_t deckId) {
    return std::ranges::any_of(ParamDeck::Instance().GetDeck(deckId).SlotList,
                               [](const auto& slot) { return slot.CharaId > 0; });
}

int32_t ParamDeckUtility::GetCharaSetSlot(int32_t deckId, int32_t charaDataId) {
    const auto& slots = ParamDeck::Instance().GetDeck(deckId).SlotList;
    const auto found = std::ranges::find(slots, charaDataId, &ParamDeck::DeckSlot::CharaId);
    // Turns the index into a slot number: a character at index 2 is in slot 3. The result for an
    // absent one is -1, so callers test for > 0. An id of 0 finds the first empty slot.
    return found != slots.end() ? static_cast<int32_t>(found - slots.begin()) + 1 : -1;
}

bool ParamDeckUtility::IsEquiped(int32_t deckId, int32_t equipDataId) {
    return std::ranges::any_of(ParamDeck::Instance().GetDeck(deckId).SlotList, [&](const auto& slot) {
        // An id of 0 matches an empty place, so ask only about real pieces.
        return std::ranges::count(slot.EquipIds, equipDataId) > 0;
    });
}

bool ParamDeckUtility::IsSetItemInDeck(int32_t deckId, int32_t itemId) {
    return std::ranges::count(ParamDeck::Instance().GetDeck(deckId).ItemIds, itemId) > 0;
}

std::vector<bool> ParamDeckUtility::GetListIsCharaInDeck(int32_t charaDataId) {
    std::vector<bool> isIn;
    // The result follows DeckList: element 0 tells about deck 1.
    for (const ParamDeck::Deck& deck : ParamDeck::Instance().DeckList)
        isIn.push_back(GetCharaSetSlot(deck.Id, charaDataId) > 0);
    return isIn;
}

int32_t ParamDeckUtility::GetCharaStatus(int32_t charaDataId, int32_t deckId) {
    const OwnedChara chara(charaDataId);
    if (!chara) return CharaStatus::None;
    // Here the maximum level also requires full skills, unlike in GetCharaStatusFlag. A missing
    // character gives None here and Invalid there.
    return StatusOf(chara, deckId, chara.IsAtLevelCap() && chara.IsSkillFull());
}

int32_t ParamDeckUtility::GetCharaStatusFlag(int32_t charaDataId, int32_t deckId) {
    const OwnedChara chara(charaDataId);
    return chara ? StatusOf(chara, deckId, chara.IsAtLevelCap()) : CharaStatus::Invalid;
}

// --- The best choice -------------------------------------------------------------------------------------

namespace {

// The place is the position in the list before sorting; it decides between equal powers.
struct Candidate {
    int32_t id, attribute, power, place;
};

// Candidates with equal power keep their order.
void SortByPower(std::vector<Candidate>& candidates) {
    // std::ranges::sort isn't stable, so the place is part of the key. The negated power puts the
    // strongest first: power 500 at place 1 gives (-500, 1), which comes before (-500, 2) and
    // (-300, 0).
    std::ranges::sort(candidates, {}, [](const Candidate& one) { return std::pair(-one.power, one.place); });
}

}  // namespace

std::vector<int32_t> ParamDeckUtility::GetAutoEdittedCharaList(const CharaList& dataList) {
    std::vector<Candidate> candidates;
    for (const auto& chara : dataList)
        candidates.push_back({chara->Id, AttributeOf(*chara), CharaUtility::CalcCharaPower(chara->Id, 0),
                              static_cast<int32_t>(candidates.size())});
    SortByPower(candidates);

    std::vector<int32_t> chosen;
    // The list is sorted, so the first match is the strongest of its attribute. An attribute that
    // nobody has is left out and leaves its slot to the loop below.
    for (int32_t attribute = 1; attribute <= 5; ++attribute) {
        const auto best = std::ranges::find(candidates, attribute, &Candidate::attribute);
        if (best != candidates.end()) chosen.push_back(best->id);
    }
    // Fills up with the strongest of the rest. With A (attribute 2, power 900), B (attribute 2,
    // power 800) and C (attribute 4, power 500), the first loop takes A and C and this one adds B,
    // so the order is A, C, B.
    for (const Candidate& candidate : candidates)
        if (chosen.size() < ParamDeck::SlotNum && std::ranges::count(chosen, candidate.id) == 0)
            chosen.push_back(candidate.id);
    // Pads with 0, the empty slot, so that the result has an entry for each slot even if the
    // player has too few characters.
    chosen.resize(ParamDeck::SlotNum);
    return chosen;
}

ParamDeckUtility::EquipList ParamDeckUtility::GetEnableSetEquipList(int32_t deckId, int32_t attribute) {
    std::vector<int32_t> taken;
    // Equipment in a slot without an existing character counts as free. What the target character
    // wears himself counts as taken, so it isn't proposed again.
    for (const auto& slot : ParamDeck::Instance().GetDeck(deckId).SlotList)
        if (Charas().GetCharaDataById(slot.CharaId))
            taken.insert(taken.end(), slot.EquipIds.begin(), slot.EquipIds.end());
    EquipList list;
    for (const auto& equip : Charas().EquipDataList.AllData()) {
        if (equip->GetDeleted() || std::ranges::count(taken, static_cast<int32_t>(equip->Id)) > 0) continue;
        const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId);
        if (mst && mst->Attribute == attribute) list.push_back(equip);
    }
    return list;
}

std::vector<int32_t> ParamDeckUtility::GetAutoEdittedEquipList(int32_t deckId, int32_t targetCharaDataId) {
    const auto chara = Charas().GetCharaDataById(targetCharaDataId);
    if (!chara) return {};
    // The pieces are sorted by the character's power with that piece alone.
    std::vector<Candidate> candidates;
    // Only pieces with the character's own attribute are considered.
    for (const auto& equip : GetEnableSetEquipList(deckId, AttributeOf(*chara))) {
        const BaseParam<float> param = CharaUtility::CalcEquippedParam(*chara, std::array{equip->Id});
        candidates.push_back({equip->Id, 0,
                              CharaUtility::CalcPower(*chara, param.Atk, param.Def, param.Hp, 0),
                              static_cast<int32_t>(candidates.size())});
    }
    SortByPower(candidates);

    // Counts the open places, because the proposal must not have more pieces than that. With 2
    // open places and 5 candidates the best 2 are returned; with 1 candidate the list has 1 id and
    // isn't padded.
    size_t open = 0;
    for (int32_t slotNo = 1; slotNo <= ParamDeck::EquipNum; ++slotNo)
        if (CharaUtility::IsOpenEquipSlot(slotNo)) ++open;
    std::vector<int32_t> ids;
    for (const Candidate& candidate : candidates)
        if (ids.size() < open) ids.push_back(candidate.id);
    return ids;
}

// --- Saving ----------------------------------------------------------------------------------------------

namespace {

void Write(const ParamDeck::Deck& deck, Msg::DeckSetting& setting) {
    const auto item = [&](int32_t itemSlot) {
        const int32_t id = deck.GetItemId(itemSlot);
        // The message takes the item's id without the offset Msg::BattleItem, and 0 for an empty
        // place.
        return id >= 1 ? id - Msg::BattleItem : 0;
    };
    setting.set_deck_id(deck.Id);
    setting.set_name(deck.GetName());
    setting.set_item1_id(item(1));
    setting.set_item2_id(item(2));
    setting.set_item3_id(item(3));
    setting.set_item4_id(item(4));
// The message has separate fields for each slot instead of a list, so the macro builds the setter
// names from the slot number: n = 2 gives set_chara2_id.
#define WRITE_SLOT(n)                                                \
    setting.set_chara##n##_id(deck.GetSlot(n).CharaId);              \
    setting.set_chara##n##_equip1_id(deck.GetSlot(n).GetEquipId(1)); \
    setting.set_chara##n##_equip2_id(deck.GetSlot(n).GetEquipId(2)); \
    setting.set_chara##n##_equip3_id(deck.GetSlot(n).GetEquipId(3));
    WRITE_SLOT(1)
    WRITE_SLOT(2)
    WRITE_SLOT(3)
    WRITE_SLOT(4)
    WRITE_SLOT(5)
#undef WRITE_SLOT
}

}  // namespace

engine::Routine ParamDeckUtility::UpdateDeckProcess() {
    ParamDeck& decks = ParamDeck::Instance();
    // Has to come before the comparison: a deck that only lost a missing character then differs
    // from the stored one and is sent too.
    decks.RemoveMissing();
    if (!decks.IsChanged()) co_return;
    Msg::SetDeckReq message;
    // Unchanged decks are left out. If only a use has changed, the list stays empty and the
    // request carries just the defence deck.
    for (const ParamDeck::Deck& deck : decks.DeckList)
        if (decks.IsChangedInDeck(deck.Id)) Write(deck, *message.add_deck_list());
    message.set_defense_deck_id(decks.DeckIdForDuelDefence);
    const auto request = WebApiRequest<Msg::SetDeckAns>::Request(message);
    co_await *request;
    // After an error the copy keeps the player's changes, since nothing here resets it.
    if (request->IsError) co_await WebApiResponseErrorHandler::ShowError(request->Result);
}

// Once this has run, IsChanged no longer sees a difference in these three uses. The defence deck
// isn't written here, because it goes to the server with UpdateDeckProcess.
void ParamDeckUtility::UpdateCommonData() {
    const ParamDeck& decks = ParamDeck::Instance();
    CharaComponent& charas = Charas();
    charas.DeckIdForQuest = decks.DeckIdForQuest;
    charas.DeckIdForGigant = decks.DeckIdForGigant;
    charas.DeckIdForDuel = decks.DeckIdForDuel;
    PlayerManager::Instance()->SavePlayerData(SaveDataType::Common);
}

}  // namespace game::chara
