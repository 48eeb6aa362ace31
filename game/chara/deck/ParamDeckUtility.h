#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "engine/objects/Routine.h"

namespace game::chara {

// Questions about the decks that are being edited (ParamDeck), and their saving. `specialCharaList` are the
// characters with a bonus in the dungeon that the player prepares for; elsewhere it is empty.
struct ParamDeckUtility {
    using SpecialCharas = std::vector<SpecialCharacter>;
    using CharaList = std::vector<std::shared_ptr<CharaDataShadow>>;
    using EquipList = std::vector<std::shared_ptr<EquipDataShadow>>;

    // --- Strength; zeros for an empty slot ---
    static BaseParam<int32_t> CalcCharaParamByDeckSlotId(int32_t deckId, int32_t slotNo, bool isAddEquipParam,
                                                         const SpecialCharas& specialCharaList);
    static int32_t CalcDeckSumPower(int32_t deckId, const SpecialCharas& specialCharaList);
    // In ten-thousandths; 0 for a character that isn't special.
    static int32_t GetSpecialBuff(const CharaDataShadow& chara, const SpecialCharas& specialCharaList);

    // --- Who and what is in which deck ---
    static bool IsSetCharaInDeck(int32_t deckId);                         // any character
    static int32_t GetCharaSetSlot(int32_t deckId, int32_t charaDataId);  // -1 when it is in none
    static bool IsEquiped(int32_t deckId, int32_t equipDataId);
    static bool IsSetItemInDeck(int32_t deckId, int32_t itemId);
    static std::vector<bool> GetListIsCharaInDeck(int32_t charaDataId);  // for each deck

    // CharaStatus bits; deck 0 stands for any. For GetCharaStatus, MaxLevel means that the skill is at its
    // highest level, too. GetCharaStatusFlag gives Invalid for an id without a character.
    static int32_t GetCharaStatus(int32_t charaDataId, int32_t deckId);
    static int32_t GetCharaStatusFlag(int32_t charaDataId, int32_t deckId);

    // --- The best choice ---
    // The strongest of each attribute, then the strongest that are left: five ids, 0 where nobody is.
    static std::vector<int32_t> GetAutoEdittedCharaList(const CharaList& dataList);
    // For the open equipment slots of a character, the best first. What the deck holds already isn't offered.
    static std::vector<int32_t> GetAutoEdittedEquipList(int32_t deckId, int32_t targetCharaDataId);
    static EquipList GetEnableSetEquipList(int32_t deckId, int32_t attribute);

    // --- Saving ---
    // Sends what has changed. If the server refuses it, ends when the player has closed the error message.
    static engine::Routine UpdateDeckProcess();
    // Keeps on the device which deck goes to quests, to the titan and to the arena.
    static void UpdateCommonData();
};

}  // namespace game::chara
