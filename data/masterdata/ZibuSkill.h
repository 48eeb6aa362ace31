#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>

#include "data/masterdata/MstRows.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// The skills of characters and enemies, and the buffs that they attach, as the tables define them. The battle
// carries them out. Rates are fractions: 0.25 is a quarter.

// One part of a skill.
struct ZibuSkill : MstRow {
    enum class SkillTargetType {
        Self = 0,
        FriendSingle = 1,
        FriendSingleNear = 2,
        FriendAll = 3,
        OpposeSingle = 4,
        OppeseSingleNear = 5,
        OpposeAll = 6,
    };
    // The value of which an amount is a fraction.
    enum class SkillReferenceType {
        None = 0,
        SelfAttack = 1,
        SelfDefend = 2,
        SelfHealth = 3,
        TeamAttack = 4,
        TeamDefend = 5,
        TeamHealth = 6,
    };

    int32_t Id = RecordId();
    SkillTargetType Target = static_cast<SkillTargetType>(Int("n_target_type"));
    int32_t Condition = 0;     // 1: what follows only happens when this part succeeds
    int32_t ReloadTarget = 0;  // 1: the next part gets another target

    virtual ~ZibuSkill() = default;

protected:
    static float Rate(const char* column) { return static_cast<float>(Int(column)) / 10000.f; }
    static float RateAboveZero(const char* column) { return Int(column) < 1 ? 0.f : Rate(column); }
};

// Changes HP or mana.
struct ZibuSkillHealth : ZibuSkill {
    bool IsHp = Flag("n_hp_or_mana");        // false: mana
    bool IsHeal = Flag("n_damage_or_heal");  // false: damage
    bool UseSkillAttr = Int("n_skill_attribute") >= 1 && Int("n_skill_attribute") <= 5;
    ZibuAttribute SkillAttr =  // in place of the user's
        UseSkillAttr ? static_cast<ZibuAttribute>(Int("n_skill_attribute")) : ZibuAttribute::None;
    SkillReferenceType ReferenceType = static_cast<SkillReferenceType>(Int("n_damage_reference"));
    float ChangeInPercent = RateAboveZero("n_damage_percentage");
    float ChangeInValue = static_cast<float>(Int("n_damage_value"));
    float AbsorbInPercent = RateAboveZero("n_absorb_percentage");  // of the damage, given to the user
    float AbsorbInValue = static_cast<float>(std::max(Int("n_absorb_value"), 0));
    float HealTargetPercent = Rate("n_heal_target_percent");  // of the target's own HP or mana
};

// Changes the board. Its kind is the first digit of its id, which has five.
struct ZibuSkillBoard : ZibuSkill {
    enum { ChangeNormal = 1, ChangeSpecial = 2, EraseToDamage = 3, EraseToHeal = 4, DropSpecial = 5 };
    static constexpr int32_t WholeBoard = 35;

    int32_t ChangeType = Id / 10000;
    ZibuAttribute BeforeAttribute = static_cast<ZibuAttribute>(Int("n_before_attribute"));
    PieceSpecial BeforeSpecial = static_cast<PieceSpecial>(Int("n_before_type"));
    ZibuAttribute AfterAttribute = static_cast<ZibuAttribute>(Int("n_after_attribute"));
    PieceSpecial AfterSpecial = static_cast<PieceSpecial>(Int("n_after_type"));
    int32_t ChangeNum = Pieces("n_change_value");
    int32_t DropInTurns = Int("n_turns");
    int32_t DropCount = Pieces("n_into_value");
    float DropRate = Rate("n_percentage");

private:
    static int32_t Pieces(const char* column) { return Int(column) < 0 ? WholeBoard : Int(column); }
};

// Calls a helper. No table tells which one yet.
struct ZibuSkillSummon : ZibuSkill {
    std::string MinionName;
    int32_t MinionAttribute = 0;
    int32_t HpReference = 0;
    float HpInPercent = 0, HpInValue = 0;
    int32_t AtkReference = 0;
    float AtkInPercent = 0, AtkInValue = 0;
};

struct ZibuSkillAddBuff : ZibuSkill {
    int32_t BuffId = Int("n_buff_id");
};

struct ZibuMainSkill : MstRow {
    enum class SkillType { None = 0, ChangeHealth = 1, Board = 2, Summon = 3, AddBuff = 4, Max = 5 };
    static constexpr size_t PartNum = 5;

    ZibuMainSkill();

    int32_t Id = Int("n_ID");
    std::string Name = Text("s_skill_name");
    std::string Description = Text("s_skill_info");
    bool IsPassive = Int("n_start") != 0;  // needs no full gauge
    std::string BeginEffect = Text("s_VFX_start");
    int32_t BeginEffectStartPosition = Int("n_start_position");
    bool BeginEffectIsFollow = Flag("n_follow");  // it flies to the target
    std::string EndEffect = Text("s_VFX_end");
    int32_t EndEffectSide = Int("n_VFX_side");
    bool IsOneEffect = Flag("n_VFX_full");                         // one for the whole side
    bool IsOffensive = Int("n_skill_judge") == 2;                  // begins with an enemy for a target
    std::array<SkillType, PartNum> SkillTypes{};                   // None where there is no part
    std::array<std::shared_ptr<const ZibuSkill>, PartNum> Skills;  // in the order in which they happen
    bool IsSelfTargetAll = false;                                  // some part is for the whole own side
    bool IsOpposeTargetAll = false;
};

// A buff, or the copy of it that is attached to a fighter.
struct ZibuBuff : MstRow {
    enum class BuffType {
        Attack,
        Defend,
        MaxHp,
        Critical,
        Resist,
        HitRate,
        Dodge,
        Damage,
        Heal,
        HealUp,
        HealManaUp,
        Invincible,
        Chaos,
        Sleep,
        Stun,
        Taunt,
        Silent,
        Counter,
        Reflect,
        RemoveBuff,
        RemoveDebuff,
        HpLink,
        FireAtkUp,
        WaterAtkUp,
        WoodAtkUp,
        LightAtkUp,
        DarkAtkUp,
        FireDefUp,
        WaterDefUp,
        WoodDefUp,
        LightDefUp,
        DarkDefUp,
        FireAvoid,
        WaterAvoid,
        WoodAvoid,
        LightAvoid,
        DarkAvoid,
        Stand,
        PieceUp,
        Resistence,
    };
    static constexpr int32_t ForEver = std::numeric_limits<int32_t>::max();

    ZibuBuff();

    int32_t Id = Int("n_skill_id");
    std::string Icon = Text("s_buff_icon");
    std::string Desc = Text("s_buff_name");
    BuffType Type = static_cast<BuffType>(Int("n_buff_type"));
    int32_t TotalTurn = Int("n_turn");
    int32_t CurrTurn = 0;  // turns that are left
    bool IsRunEveryTurn = Flag("n_each_turn");
    float Percentage = static_cast<float>(Int("n_change_percentage")) / 10000.f;
    float Value = static_cast<float>(Int("n_change_value"));
    // The chance that it sticks.
    float BuffPercentage = static_cast<float>(Int("n_buff_percentage")) / 10000.f;
    bool IsOffensive = Int("n_buff_judge") == 2;  // harms its bearer
    std::string Effect = Text("s_buff_vfx");
    int32_t Attribute = Int("n_buff_attributes");
    int32_t Arrow = Int("n_buff_arrow");

    // Used in attached copies only.
    bool IsJustAdd = false;
    bool ShowedEffect = false;
};

}  // namespace game
