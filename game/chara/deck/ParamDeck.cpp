/*
 * Copies the player's stored decks into ParamDeck, changes that copy and compares it with what is
 * stored. Reset fills the list through AddAllDeck and AddDeck, then reads which deck has which
 * use. The setters write to the copy alone, so a difference that IsChanged finds lasts until the
 * stored side follows or the decks are copied again. The list has to be filled before a setter is
 * called, because GetDeck indexes into it.
 */
#include "game/chara/deck/ParamDeck.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/shared/ParameterManager.h"

namespace game::chara {

ParamDeck& ParamDeck::Instance() {
    // A reference, so that the assignment below puts the new object into ParameterManager itself.
    // That object starts with an empty DeckList.
    std::shared_ptr<ParamDeck>& deck = ParameterManager::Instance()->DeckParam;
    if (!deck) deck = std::make_shared<ParamDeck>();
    return *deck;
}

int32_t ParamDeck::DeckSlot::GetEquipId(int32_t equipSlot) const {
    // Place 1 is EquipIds[0]. Place 0 and place EquipNum + 1 both give 0, the same as an empty
    // place.
    return equipSlot >= 1 && equipSlot <= EquipNum ? EquipIds[equipSlot - 1] : 0;
}

std::string ParamDeck::Deck::GetName() const { return DeckShadowEx::GetDefaultName(Id); }

int32_t ParamDeck::Deck::GetItemId(int32_t itemSlot) const {
    return itemSlot >= 1 && itemSlot <= ItemNum ? ItemIds[itemSlot - 1] : 0;
}

// --- Taking the copy -------------------------------------------------------------------------------------

void ParamDeck::Reset() {
    AddAllDeck();
    const Player& player = *PlayerManager::Player();
    DeckIdForQuest = player.CharaAttr->DeckIdForQuest;
    DeckIdForGigant = player.CharaAttr->DeckIdForGigant;
    DeckIdForDuel = player.CharaAttr->DeckIdForDuel;
    DeckIdForDuelDefence = player.BaseAttr->Battle.DefenseDeckId;
}

void ParamDeck::AddAllDeck() {
    // AddDeck skips an id that the list has, so without this the old copies would stay. Changes
    // that aren't saved are lost here.
    DeckList.clear();
    // Ascending ids put deck 1 at index 0 and deck 2 at index 1, which GetDeck relies on.
    for (int32_t id = 1; id <= PlayerManager::Player()->BaseAttr->MaxDeckNum(); ++id) AddDeck(id);
}

void ParamDeck::AddDeck(int32_t id) {
    if (std::ranges::any_of(DeckList, [id](const Deck& deck) { return deck.Id == id; })) return;
    const auto stored = PlayerManager::Player()->CharaAttr->GetDeckById(id);
    Deck& deck = DeckList.emplace_back(Deck{.Id = id});
    for (int32_t item = 1; item <= ItemNum; ++item) deck.ItemIds[item - 1] = stored->GetItemDataId(item);
    for (int32_t slotNo = 1; slotNo <= SlotNum; ++slotNo) {
        DeckSlot& slot = deck.GetSlot(slotNo);
        slot.CharaId = stored->CharaId(slotNo);
        for (int32_t equip = 1; equip <= EquipNum; ++equip)
            slot.EquipIds[equip - 1] = stored->EquipId(slotNo, equip);
    }
}

// --- Changing it -----------------------------------------------------------------------------------------

void ParamDeck::SetCharaInDeck(int32_t deckId, int32_t deckSlot, int32_t charaId) {
    // Only the character changes: the slot keeps its equipment, and the same character in another
    // slot isn't removed. An invalid deck or slot throws, because both are looked up with at().
    GetDeck(deckId).GetSlot(deckSlot).CharaId = charaId;
}

void ParamDeck::SetEquipInDeck(int32_t deckId, int32_t deckSlot, int32_t equipSlot, int32_t equipId) {
    if (equipSlot < 1 || equipSlot > EquipNum) return;
    GetDeck(deckId).GetSlot(deckSlot).EquipIds[equipSlot - 1] = equipId;
}

void ParamDeck::SetItemInDeck(int32_t deckId, int32_t itemSlot, int32_t itemId) {
    if (itemSlot < 1 || itemSlot > ItemNum) return;
    for (Deck& deck : DeckList)
        if (deckId <= 0 || deck.Id == deckId) deck.ItemIds[itemSlot - 1] = itemId;
}

void ParamDeck::RemoveMissing() {
    const CharaComponent& charas = *PlayerManager::Player()->CharaAttr;
    for (Deck& deck : DeckList)
        for (DeckSlot& slot : deck.SlotList) {
            // Empties the whole slot, so the equipment goes with the character. The loop below
            // then finds only zeros in it.
            if (slot.CharaId > 0 && !charas.GetCharaDataById(slot.CharaId)) slot = {};
            for (int32_t& equip : slot.EquipIds)
                if (equip > 0 && !charas.GetEquipById(equip)) equip = 0;
        }
}

// --- What has changed ------------------------------------------------------------------------------------

bool ParamDeck::IsChanged() const {
    return std::ranges::any_of(DeckList, [this](const Deck& deck) { return IsChangedInDeck(deck.Id); }) ||
           IsChangedCommonData();
}

bool ParamDeck::IsChangedInDeck(int32_t deckId) const {
    const auto stored = PlayerManager::Player()->CharaAttr->GetDeckById(deckId);
    // Searches by id instead of calling GetDeck, so that an id outside the copy gives false and
    // doesn't throw.
    const auto found = std::ranges::find(DeckList, deckId, &Deck::Id);
    if (!stored || found == DeckList.end()) return false;
    // The copy always has the default name, so a deck stored under another name counts as changed
    // even if nothing was moved.
    if (stored->GetName() != found->GetName()) return true;
    for (int32_t item = 1; item <= ItemNum; ++item)
        if (stored->GetItemDataId(item) != found->GetItemId(item)) return true;
    for (int32_t slotNo = 1; slotNo <= SlotNum; ++slotNo) {
        const DeckSlot& slot = found->GetSlot(slotNo);
        if (stored->CharaId(slotNo) != slot.CharaId) return true;
        for (int32_t equip = 1; equip <= EquipNum; ++equip)
            if (stored->EquipId(slotNo, equip) != slot.GetEquipId(equip)) return true;
    }
    return false;
}

bool ParamDeck::IsChangedCommonData() const {
    // Before the decks are copied the four ids are still 1. Without this check a stored quest deck
    // 3 would look like a change.
    if (DeckList.empty()) return false;
    const Player& player = *PlayerManager::Player();
    const CharaComponent& charas = *player.CharaAttr;
    return DeckIdForQuest != charas.DeckIdForQuest || DeckIdForGigant != charas.DeckIdForGigant ||
           DeckIdForDuel != charas.DeckIdForDuel ||
           DeckIdForDuelDefence != player.BaseAttr->Battle.DefenseDeckId;
}

}  // namespace game::chara
