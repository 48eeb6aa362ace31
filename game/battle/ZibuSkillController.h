#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/ZibuSkill.h"
#include "engine/objects/Component.h"
#include "game/battle/SkillResults.h"
#include "game/battle/SlotList.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/board/PieceHex.h"

namespace game {

class ZibuManager;
struct BattleItem;

// Carries out skills, battle items and buffs. This component belongs on the same object as ZibuCombatManager,
// which calls it for the battle. The caller has to check before whether a buff, such as sleep, keeps the
// fighter from using his skill.
class ZibuSkillController : public engine::Component {
public:
    using BuffType = ZibuBuff::BuffType;
    using TargetType = ZibuSkill::SkillTargetType;
    // Buffs that hinder a fighter. His resistance makes them less likely.
    static constexpr std::array OffensiveBuff{BuffType::Chaos, BuffType::Silent, BuffType::Sleep,
                                              BuffType::Stun};

    void Awake() override;

    // --- Skills and items (ZibuSkillController.cpp) ---
    // The result of the last use; none when nothing was used. After it has been shown, pass it to
    // ReturnResultToQueue, which keeps it for the next use.
    SkillResultRef Result;
    void ReturnResultToQueue(SkillResultRef result);

    void PlayerUseSkill(SkillUser user);  // also the guest's
    void EnemyUseSkill(SkillUser user, bool isCheckSkillGauge);
    void PlayerUseItemSkill(int32_t slotId, const BattleItem& item, int32_t targetId);
    // Attaches the buff that comes with an enemy's hit on that character. Result becomes none.
    void EnemyUseSkillAddBuff(const ZibuCombatUnit& enemy, const ZibuCombatUnit& target, int32_t skillBuffId);

    // --- Buffs (SkillBuffs.cpp) ---
    // The effects of the last turn of each side's buffs.
    BuffUpdateResult BuffResult;
    // Lets the buffs act for one turn, and removes those whose turns are over.
    void UpdatePlayerBuffPerTurn() { UpdateBuffs(true); }
    void UpdateEnemyBuffPerTurn() { UpdateBuffs(false); }
    // None when there is no such buff. If the buff is attached already, its turns begin anew.
    ZibuBuff* AttachBuff(AttachedBuffs& buffs, int32_t buffId) const;

    // Fighters are named by slot and side. For a fallen fighter, the result is that without buffs.
    bool IsBuffOf(BuffType type, int32_t i, bool isPlayer) const {  // with turns left
        const ZibuCombatUnit& unit = UnitAt(i, isPlayer);
        return unit.BuffAttached.HasLive(type) && unit.IsOk();
    }
    // By how much the buffs of a kind raise a value: the fighter's own, or referencedValue. Buffs that have
    // ended in this turn still count here.
    float GetBuffValueChange(BuffType type, int32_t i, bool isPlayer, float referencedValue = -1) const {
        const ZibuCombatUnit& unit = UnitAt(i, isPlayer);
        return unit.BuffAttached.Has(type) ? SumOf(type, unit, referencedValue) : 0;
    }
    SlotList<int32_t> GetBuffHpLink(bool isPlayer) const;  // the slots that share damage
    static bool HasOffensiveBuff(const ZibuBuff& buff) {
        return std::ranges::count(OffensiveBuff, buff.Type) > 0;
    }

    float PlayerBuffAtk(int32_t i) const { return GetBuffValueChange(BuffType::Attack, i, true); }
    float EnemyBuffAtk(int32_t i) const { return GetBuffValueChange(BuffType::Attack, i, false); }
    float PlayerBuffDef(int32_t i) const { return GetBuffValueChange(BuffType::Defend, i, true); }
    float EnemyBuffDef(int32_t i) const { return GetBuffValueChange(BuffType::Defend, i, false); }
    float PlayerBuffCritical(int32_t i) const { return GetBuffValueChange(BuffType::Critical, i, true); }
    float EnemyBuffCritical(int32_t i) const { return GetBuffValueChange(BuffType::Critical, i, false); }
    float PlayerBuffHitRate(int32_t i) const { return GetBuffValueChange(BuffType::HitRate, i, true); }
    float EnemyBuffHitRate(int32_t i) const { return GetBuffValueChange(BuffType::HitRate, i, false); }
    float PlayerBuffDodge(int32_t i) const { return GetBuffValueChange(BuffType::Dodge, i, true); }
    float EnemyBuffDodge(int32_t i) const { return GetBuffValueChange(BuffType::Dodge, i, false); }
    bool PlayerBuffInvincible(int32_t i) const { return IsBuffOf(BuffType::Invincible, i, true); }
    bool EnemyBuffInvincible(int32_t i) const { return IsBuffOf(BuffType::Invincible, i, false); }
    bool PlayerBuffHpLink(int32_t i) const { return IsBuffOf(BuffType::HpLink, i, true); }
    bool EnemyBuffHpLink(int32_t i) const { return IsBuffOf(BuffType::HpLink, i, false); }

    // What is added to a fighter's attacks with its own element, and to its defence against an element.
    float PlayerBuffAttrAtkUp(int32_t i, ZibuAttribute attr) const { return BuffAttrAtkUp(i, attr, true); }
    float EnemyBuffAttrAtkUp(int32_t i, ZibuAttribute attr) const { return BuffAttrAtkUp(i, attr, false); }
    float PlayerBuffAttrDefUp(int32_t i, ZibuAttribute attr) const { return BuffAttrDefUp(i, attr, true); }
    float EnemyBuffAttrDefUp(int32_t i, ZibuAttribute attr) const { return BuffAttrDefUp(i, attr, false); }
    // Whether attacks with that element do it no harm.
    bool EnemyBuffAttrAvoid(int32_t i, ZibuAttribute attr) const;

private:
    using Targets = SlotList<ZibuCombatUnit*>;
    // Kinds of buffs that don't add up. A new one ends all others of its kind (Overwrite), or only those that
    // help or harm like itself (OverwriteArrow).
    struct BuffOverwrite {
        std::vector<BuffType> Overwrite, OverwriteArrow;
    };
    struct Side;  // a side's fighters, with their part of the result
    struct Strike;
    struct StrikeDamage {
        float dealt = 0;
        float reflected = 0;  // the damage of which a reflecting target returns a part
        bool isInvincible = false;
    };

    ZibuCombatManager::Units& Players() const { return _combatManager->Players; }
    ZibuCombatManager::Units& Enemies() const { return _combatManager->Enemies; }
    Side SideOf(bool isPlayer) const;

    // --- ZibuSkillController.cpp ---
    SkillResultRef GetResultFromQueue();
    void UseParts(SkillUser user, const ZibuMainSkill& skill);
    // Returns whether it has killed an opponent.
    bool UseSkillHealth(const SkillUser& user, const ZibuSkillHealth& part, TargetType targetType);
    void HealOwnSide(const SkillUser& user, const ZibuSkillHealth& part, TargetType targetType);
    bool HitOpponents(const SkillUser& user, const ZibuSkillHealth& part, TargetType targetType);
    void ChangeGauge(const Strike& strike, ZibuCombatUnit& target) const;
    StrikeDamage CalculateDamage(const Strike& strike, const ZibuCombatUnit& target) const;
    float TakeDamage(const Strike& strike, ZibuCombatUnit& target, const StrikeDamage& damage,
                     int& killed) const;
    void CounterAndReflect(const ZibuCombatUnit& target, ZibuCombatUnit& user, float damage,
                           UnitSkillDamage& record) const;
    void UseSkillAddBuff(const SkillUser& user, int32_t buffId, TargetType targetType);

    // The part's percentage of the value that it refers to, such as the user's attack.
    float ScaledChange(const SkillUser& user, const ZibuSkillHealth& part) const;
    static ZibuAttribute AttributeOf(const SkillUser& user, const ZibuSkillHealth& part);
    static bool DoesBuffStick(const ZibuBuff& buff, const ZibuCombatUnit& target);  // at random

    Targets GetSkillTarget(const SkillUser& user, TargetType targetType) const;
    Targets GetSkillTargetPlayer(int32_t targetId, TargetType targetType) const;
    Targets GetSkillTargetEnemy(int32_t targetId, TargetType targetType) const;

    // --- SkillBoard.cpp ---
    void UseSkillBoardChange(const ZibuSkillBoard& part);
    void EraseCells(const CellFlags& erased) const;

    // --- SkillBuffs.cpp ---
    void UpdateBuffs(bool isPlayer);
    void OverwriteBuff(AttachedBuffs& buffs, const ZibuBuff& buff) const;
    const ZibuCombatUnit& UnitAt(int32_t i, bool isPlayer) const {
        return (isPlayer ? Players() : Enemies())[i];
    }
    static float SumOf(BuffType type, const ZibuCombatUnit& unit, float referencedValue);
    float BuffAttrAtkUp(int32_t i, ZibuAttribute attr, bool isPlayer) const;
    float BuffAttrDefUp(int32_t i, ZibuAttribute attr, bool isPlayer) const;

    ZibuManager* _zibuManager = nullptr;
    ZibuCombatManager* _combatManager = nullptr;
    std::vector<SkillResultRef> _skillResultQueue;  // free for the next use
    BuffOverwrite _overWrite;
};

}  // namespace game
