#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/chara/CharaDefine.h"

namespace game::chara {

// The working copy of the decks in which the player makes his changes. The stored decks don't change until
// ParamDeckUtility saves the copy. ParameterManager owns the only copy; Reset copies the stored decks again.
//
// Decks, slots and places are numbered from 1, and 0 stands for an empty one. After a change the caller has
// to redraw the views.
class ParamDeck {
public:
    static constexpr int32_t SlotNum = CharaDefine::MAX_CHARA_IN_DECK;
    static constexpr int32_t EquipNum = CharaDefine::MAX_EQUIP_SLOT;
    static constexpr int32_t ItemNum = CharaDefine::MAX_BATTLE_ITEM_SLOT;

    struct DeckSlot {
        int32_t CharaId = 0;
        std::array<int32_t, EquipNum> EquipIds{};

        int32_t GetEquipId(int32_t equipSlot) const;  // 0 for an invalid slot
        bool operator==(const DeckSlot&) const = default;
    };
    struct Deck {
        int32_t Id = 0;
        std::array<DeckSlot, SlotNum> SlotList{};
        std::array<int32_t, ItemNum> ItemIds{};  // ids of the player's item records

        // The default name: players don't name their decks.
        std::string GetName() const;
        DeckSlot& GetSlot(int32_t slotNo) { return SlotList.at(slotNo - 1); }
        const DeckSlot& GetSlot(int32_t slotNo) const { return SlotList.at(slotNo - 1); }
        int32_t GetItemId(int32_t itemSlot) const;  // 0 for an invalid slot
    };

    static ParamDeck& Instance();

    std::vector<Deck> DeckList;
    // The deck that is chosen for each use.
    int32_t DeckIdForQuest = 1, DeckIdForGigant = 1, DeckIdForDuel = 1, DeckIdForDuelDefence = 1;

    void Reset();              // everything as it is stored
    void AddAllDeck();         // copies the decks, but not which deck has which use
    void AddDeck(int32_t id);  // does nothing if the copy has that deck

    Deck& GetDeck(int32_t deckId) { return DeckList.at(deckId - 1); }
    void SetCharaInDeck(int32_t deckId, int32_t deckSlot, int32_t charaId);
    void SetEquipInDeck(int32_t deckId, int32_t deckSlot, int32_t equipSlot, int32_t equipId);
    void SetItemInDeck(int32_t deckId, int32_t itemSlot, int32_t itemId);  // deck 0: in all of them
    void RemoveMissing();  // removes what the player no longer has; the server would refuse the deck

    // These compare the copy with the stored decks. Before the first Reset nothing counts as changed.
    bool IsChanged() const;
    bool IsChangedInDeck(int32_t deckId) const;
    bool IsChangedCommonData() const;
};

}  // namespace game::chara
