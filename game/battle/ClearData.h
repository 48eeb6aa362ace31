#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"

namespace game {

// What a won quest or dungeon brought. The battle fills it in, or DialogSkipQuest; the clear dialog shows it.
struct PuzzleClearData {
    int32_t AreaId = 0, QuestId = 0;
    int32_t PrevLevel = 0, CurrLevel = 0;  // the player's
    int32_t CurrExp = 0;                   // gained
    int32_t DropRice = 0, DropIron = 0, DropHuman = 0, DropGem = 0, DropElixir = 0;
    std::vector<int32_t> DropChara, DropEquip;  // ids of the player's records
    std::vector<Msg::IdNumData> DropIngredient, DropEquipMat, DropAscention, DropBattleItem, DropGeneralItem;
    std::array<bool, 3> AchievementId{};  // the star missions
    int32_t CharaId = 0;                  // who speaks; by master id

    const DungeonQuestMst* dungeon = nullptr;
    DungeonQuestMst::State beforeDungeonState = DungeonQuestMst::State::Lock;
    int32_t CurrScore = 0, TotalScore = 0;  // an event's points; a total of -1 isn't known
    bool IsAutoPlay = false;

    bool IsDungeon() const { return dungeon; }

    // Filled with the fields that the answers to a battle's end and to a skipped quest have in common.
    template <class Answer>
    static PuzzleClearData Of(const Answer& answer) {
        PuzzleClearData data;
        data.CurrExp = answer.added_exp();
        data.DropRice = answer.added_rice();
        data.DropIron = answer.added_iron();
        data.DropHuman = answer.added_recruit();
        data.DropChara = Copy(answer.added_chara_id_list());
        data.DropEquip = Copy(answer.added_equipment_id_list());
        data.DropIngredient = Copy(answer.added_ingredient_material_list());
        data.DropAscention = Copy(answer.added_ascension_material_list());
        data.DropEquipMat = Copy(answer.added_equipment_material_list());
        return data;
    }
    template <class List>
    static auto Copy(const List& list) {
        return std::vector(list.begin(), list.end());
    }
};

// How a fight in the arena ended.
struct PvpClearData {
    bool IsWin = false;
    int32_t GetTrophy = 0, GetElixir = 0;  // below zero when they are lost
    std::vector<int32_t> TrophyStreak;     // what each win of the present streak has brought
    int32_t LoseCount = 0;
};

}  // namespace game
