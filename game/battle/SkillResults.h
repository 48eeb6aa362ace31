#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "framework/shared/Constants.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

// Who uses a skill, and what skills, items and buffs did.
namespace game {

struct ZibuCombatUnit;

enum class SkillUserType { Player = 0, Enemy = 1, Guest = 2 };

// The user of a skill, with the values that it had at that moment.
struct SkillUser {
    int32_t Id = 0;  // the slot on its side; -1 for the guest
    SkillUserType Type = SkillUserType::Player;
    ZibuAttribute Attribute = ZibuAttribute::None;
    int32_t SkillId = 0;  // -1: the enemy's own
    int32_t Target = -1;  // a slot, whose side depends on the skill
    float Power = 0, Defense = 0, MaxHp = 0;
    int32_t Level = 0;
};

// A change of a fighter's HP or of its skill gauge.
struct UnitSkillDamage {
    UnitSkillDamage() = default;
    UnitSkillDamage(int32_t id, bool isPlayer) : IsPlayer(isPlayer), Id(id) {}

    bool IsValid = false;  // false: nothing has changed
    bool IsPlayer = false;
    int32_t Id = 0;    // the slot
    float Change = 0;  // never below 0, whether it harms or heals; or BattleFormulas::InvincibleDamage
    float Remain = 0;  // what it has now, as a part of the maximum: 0 to 1
    float Curr = 0;    // what it has now
    ZibuAttribute SkillAttr = ZibuAttribute::Fire;
    bool Killed = false;
    bool IsMissed = false;
    bool IsHeal = false;

    void Reset();  // clears the change, but not the fighter and the attribute
    // Records what has just happened to the unit's HP, or to its gauge.
    void RecordHp(const ZibuCombatUnit& unit, float change, bool isHeal);
    void RecordGauge(const ZibuCombatUnit& unit, float change, bool isHeal);
};

// The result of one use of a skill or of a battle item, by slot. When the result has been shown, give the
// record back with ZibuCombatManager::ReturnSkillResult, and don't read it afterwards.
struct SkillResult {
    static constexpr size_t Slots = Constants::MAX_CHARA_IN_PUZZLE;
    static constexpr size_t Cells = Constants::PUZZLE_WIDTH * Constants::PUZZLE_HEIGHT;
    using Changes = std::array<UnitSkillDamage, Slots>;
    using Buffs = std::array<std::vector<int32_t>, Slots>;

    SkillResult();

    int32_t SkillId = 0;  // 0 for an item
    int32_t ItemId = 0;   // the item's slot

    Changes PlayerHpChange, PlayerMpChange, EnemyHpChange, EnemyMpChange;
    Changes CounterPlayer, CounterEnemy;  // damage that the user took in return
    Buffs PlayerAddBuff, PlayerDelBuff, EnemyAddBuff, EnemyDelBuff;
    std::array<bool, Slots> IsPlayerDebuff{}, IsEnemyDebuff{};

    // By the cell's index. With BoardSkillType 1 or 2 the cells change only when the result is shown.
    std::array<bool, Cells> BoardChange{};
    std::array<ZibuAttribute, Cells> BoardAttribute{};
    std::array<PieceSpecial, Cells> BoardSpecial{};
    int32_t BoardSkillType = -1;  // a ZibuSkillBoard kind; -1: none

    // Of items.
    int32_t EnemyApChange = 0;  // turns that every enemy waits longer
    bool IsShuffle = false;
    int32_t PieceUpTurn = 0;  // turns in which pieces strike harder, by this rate
    float PieceUpRate = 0;

    void Reset();

    void AddPlayerBuff(int32_t slot, int32_t buffId) { PlayerAddBuff[slot].push_back(buffId); }
    void DelPlayerBuff(int32_t slot, int32_t buffId) { PlayerDelBuff[slot].push_back(buffId); }
    void AddEnemyBuff(int32_t slot, int32_t buffId) { EnemyAddBuff[slot].push_back(buffId); }
    void DelEnemyBuff(int32_t slot, int32_t buffId) { EnemyDelBuff[slot].push_back(buffId); }

    // Whether the skill has changed that fighter in any way.
    bool IsHitPlayer(int32_t slot) const;
    bool IsHitEnemy(int32_t slot) const;
    bool IsBoardChanged() const;
};
using SkillResultRef = std::shared_ptr<SkillResult>;

// The effects of buffs at the end of a side's turn. There is one record for the whole battle.
struct BuffUpdateResult {
    static constexpr size_t Slots = Constants::MAX_CHARA_IN_PUZZLE;
    using Changes = std::array<std::vector<UnitSkillDamage>, Slots>;
    using Buffs = std::array<std::vector<int32_t>, Slots>;

    Changes PlayerHpChange, EnemyHpChange;  // in the order in which they happened
    Buffs PlayerBuff, EnemyBuff;            // the ids of those that have ended, each once

    void Reset();
    void ResetPlayer();
    void ResetEnemy();
    void PlayerBuffTimeup(int32_t slot, int32_t buffId) { PlayerBuff[slot].push_back(buffId); }
    void EnemyBuffTimeup(int32_t slot, int32_t buffId) { EnemyBuff[slot].push_back(buffId); }
};

}  // namespace game
