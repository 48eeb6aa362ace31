#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/Assets.h"

namespace game {

struct DungeonQuestMst;
struct NormalQuestMst;

enum class PuzzleStageType : int32_t {
    Normal = 0,  // quests and dungeons
    Pvp = 1,
    Titan = 2,
    Tutorial = 3,
};

// One character of an arena opponent.
struct PvpChara {
    bool IsValid = false;
    int32_t CharaId = 0;
    float MaxHp = 0, Power = 0, Defense = 0, Critical = 0, Dodge = 0;
    int32_t SkillId = 0, Grade = 0, Level = 0;
};

// The battle to start. The code that starts one resets this and fills it in; the battle reads it.
class PuzzleParameter {
public:
    PuzzleStageType StageType = PuzzleStageType::Normal;
    bool IsCleared = false;  // the quest had been cleared before
    bool IsSpecial = false;
    int32_t AreaId = 0, QuestId = 0;
    int32_t WaveId = 0;
    int32_t DeckId = 1;
    int32_t DropResource = 0, DropBox = 0;
    const DungeonQuestMst* Dungeon = nullptr;

    int64_t GuestVobId = 0;
    std::string GuestName;
    int32_t GuestCharaMstId = 0, GuestActiveSkillMstId = 0, GuestLevel = 0;

    std::array<PvpChara, 5> CharaData;
    int64_t PeerId = 0;
    std::string PeerName, PeerGuildName;
    int64_t PeerIconData = 0;
    float PeerPower = 0;
    int32_t PeerLevel = 0, PeerTrophy = 0;
    int32_t SelfPower = 0, SelfDeck = 0;
    bool IsPvpDebug = false;

    int32_t TitanId = 0, TitanDamage = 0;

    void Reset();  // to the first quest of the first area

    bool IsNormal() const { return StageType == PuzzleStageType::Normal; }
    bool IsPvp() const { return StageType == PuzzleStageType::Pvp; }
    bool IsTitan() const { return StageType == PuzzleStageType::Titan; }
    bool IsTutorial() const { return StageType == PuzzleStageType::Tutorial; }
    bool IsDungeon() const { return Dungeon; }

    const NormalQuestMst* Quest() const;  // none for a dungeon's battle
    // Of the dungeon's quest or the normal one; -1 or none when there is neither.
    int32_t MaxWave() const;
    int32_t WaveType(int32_t wave) const;
    std::vector<int32_t> MonsterIds(int32_t wave) const;
    engine::SpriteRef BG() const;
};

}  // namespace game
