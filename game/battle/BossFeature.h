#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/shared/ZibuAttribute.h"

// What a boss can do when a condition has come true. Each feature changes the boss's own unit.
namespace game {

class BossTemplate;
struct ZibuCombatUnit;

// Moments of the battle at which bosses act.
enum class BossActionState {
    NONE = 0,
    TURN_FIN = 1,
    BEFORE_RECEIVE_DAMAGE = 2,
    BEFORE_GIVE_DAMAGE = 3,
    AFTER_ATTACK = 4,
    PLAYER_FIN_ATTACK = 5,
    AFTER_RECEIVE_DAMAGE = 6,
    ENEMY_DEAD = 7,
    ALL = 8,
};

enum class BossFeatureType {
    DAMAGE = 0,
    DAMGE_WITH_COMBO = 1,
    CHARGE = 2,
    CHARGE_DAMAGE = 3,
    ASSIGN_PARAMEtER = 4,
    PARAMETER_UP = 5,
    RESET_STATUS = 6,
    POSITION_CHANGE = 7,
    ATTACK_MODE = 8,
    BUFF = 9,
    REMOVE_FEATURE = 10,
    TURN_LOOP = 11,
    USE_SKILL = 12,
    CHANGE_MODE = 13,
    CUSTOM = 14,
    PREFAB_CHANGE = 15,
};

// Whether features of that kind act at that moment.
bool IsContain(BossFeatureType type, BossActionState state);

// The data of the moment at which a feature acts.
struct BossFeatureDamageData {
    ZibuAttribute zibuAttribute = ZibuAttribute::None;  // None for damage by the boss, and in fever
    bool skill = false;
    float damage = 0;    // features change it
    int32_t combo = 0;   // the number of the erase in its turn; -1: a skill or fever, 0: damage by the boss
    int32_t charge = 0;  // after an attack: how much a charge grows
};

class IBossFeature {
public:
    explicit IBossFeature(ZibuCombatUnit& boss) : target(boss) {}
    virtual ~IBossFeature() = default;

    // Returns how many seconds the battle has to wait for the feature's animation.
    virtual float Execute(BossFeatureDamageData& value) = 0;
    virtual BossFeatureType GetFeatureType() const = 0;

protected:
    ZibuCombatUnit& target;
};

// Changes the damage on the boss: a factor for each attribute, and one for skills.
class BossFeatureDamage : public IBossFeature {
public:
    using Ratios = std::array<float, 6>;  // by ZibuAttribute, None to Dark
    BossFeatureDamage(ZibuCombatUnit& boss, Ratios byAttribute, float ofSkills)
        : IBossFeature(boss), attributeDamageRatio(byAttribute), skillDamageRatio(ofSkills) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::DAMAGE; }

private:
    Ratios attributeDamageRatio;
    float skillDamageRatio;
};

// Changes the damage on the boss only in the first erases of a turn.
class BossFeatureComboDamage : public BossFeatureDamage {
public:
    BossFeatureComboDamage(ZibuCombatUnit& boss, Ratios byAttribute, float ofSkills, int32_t combo = 1)
        : BossFeatureDamage(boss, byAttribute, ofSkills), comboNum(combo) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::DAMGE_WITH_COMBO; }

private:
    int32_t comboNum;
};

// The boss's charge, which grows with each of its attacks.
class BossFeatureCharge : public IBossFeature {
public:
    BossFeatureCharge(ZibuCombatUnit& boss, int32_t max) : IBossFeature(boss), maxChargeNum(max) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::CHARGE; }
    float GetDamageRatio() const;
    void Reset() { chargeNum = 0; }

private:
    int32_t chargeNum = 0, maxChargeNum;
};

// Raises the boss's damage by its charge (BossFeatureCharge). A skill uses the charge up.
class BossFeatureChargeDamage : public IBossFeature {
public:
    BossFeatureChargeDamage(ZibuCombatUnit& boss, std::shared_ptr<BossFeatureCharge> from)
        : IBossFeature(boss), charge(std::move(from)) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::CHARGE_DAMAGE; }

private:
    std::shared_ptr<BossFeatureCharge> charge;
};

// Sets a value of the unit by its name: "Power", "Defense", "MaxAp", "SkillId". An unknown name changes
// nothing.
class BossFeatureAssignParameter : public IBossFeature {
public:
    BossFeatureAssignParameter(ZibuCombatUnit& boss, std::string name, int32_t value)
        : IBossFeature(boss), parameterName(std::move(name)), parameterValue(value) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::ASSIGN_PARAMEtER; }

private:
    std::string parameterName;
    int32_t parameterValue;
};

// Adds a part of one value to another. Only for "Power" and "Defense".
class BossFeatureParameterUp : public IBossFeature {
public:
    BossFeatureParameterUp(ZibuCombatUnit& boss, std::string from, std::string to, float part)
        : IBossFeature(boss),
          parameterNameGetValue(std::move(from)),
          parameterNameSetValue(std::move(to)),
          parameterValue(part) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::PARAMETER_UP; }

private:
    std::string parameterNameGetValue, parameterNameSetValue;
    float parameterValue;
};

class BossFeatureResetStatus : public IBossFeature {
public:
    using IBossFeature::IBossFeature;
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::RESET_STATUS; }
};

// The boss sinks into the ground, and comes up at its place in another formation, which then counts for all
// enemies.
class BossFeaturePositionChange : public IBossFeature {
public:
    BossFeaturePositionChange(ZibuCombatUnit& boss, int32_t slot, std::vector<int32_t> formations)
        : IBossFeature(boss), positionIDList(std::move(formations)), bossIndex(slot) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::POSITION_CHANGE; }

private:
    std::vector<int32_t> positionIDList;
    int32_t bossIndex;
    int32_t beforePos = 0;  // the formation that was drawn last
};

// Calls a setter of the boss's attack pattern by name, such as "SetAttackID". An unknown name changes
// nothing.
class BossFeatureAttackModeChange : public IBossFeature {
public:
    BossFeatureAttackModeChange(ZibuCombatUnit& boss, std::string method, int32_t value)
        : IBossFeature(boss), methondName(std::move(method)), parameter(value) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::ATTACK_MODE; }

private:
    std::string methondName;
    int32_t parameter;
};

// Attaches a buff. If it is attached already, its turns begin anew.
class BossFeatureBuff : public IBossFeature {
public:
    BossFeatureBuff(ZibuCombatUnit& boss, int32_t id) : IBossFeature(boss), buffID(id) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::BUFF; }

private:
    int32_t buffID;
};

// Removes all of the boss's features of a kind, after the others of this moment have acted.
class BossFeatureRemoveFeature : public IBossFeature {
public:
    BossFeatureRemoveFeature(ZibuCombatUnit& boss, BossFeatureType type)
        : IBossFeature(boss), featureType(type) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::REMOVE_FEATURE; }

private:
    BossFeatureType featureType;
};

// Executes one feature of a list each time, in turn. They can be of the types 4 to 9.
class BossFeatureTurnLoop : public IBossFeature {
public:
    struct TurnData {
        BossFeatureType Type;
        // What the feature's constructor takes.
        std::vector<std::variant<int32_t, float, std::string>> Parameters;
    };
    BossFeatureTurnLoop(ZibuCombatUnit& boss, const std::vector<TurnData>& turns);
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::TURN_LOOP; }

private:
    std::vector<std::unique_ptr<IBossFeature>> featureList;
    size_t index = 0;
};

// Uses a skill in the next frame, since another skill may be running now.
class BossFeatureUseSkill : public IBossFeature {
public:
    BossFeatureUseSkill(ZibuCombatUnit& boss, int32_t id) : IBossFeature(boss), skillId(id) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::USE_SKILL; }

private:
    int32_t skillId;
};

// Switches to the next of the boss's modes each time. The constructor sets the first mode.
class BossFeatureChangeMode : public IBossFeature {
public:
    struct ChangeModeData {
        int32_t AttackTarget = 0, Attack = -1, Defense = -1, AttackCount = 0, AttackID = 0, SkillID = -1;
        std::string IdleAnim, AttackAnim, EffectName;
    };
    BossFeatureChangeMode(ZibuCombatUnit& boss, const std::vector<ChangeModeData>& modes);
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::CHANGE_MODE; }
    float SetMode(size_t mode, bool playsEffect);

private:
    struct changeModeFeature {
        std::vector<std::unique_ptr<IBossFeature>> FeatureList;
        std::string IdleAnim, AttackAnim, EffectName;
    };
    std::vector<changeModeFeature> changeModeList;
    size_t modeIndex = 0;
};

class BossFeatureCustom : public IBossFeature {
public:
    BossFeatureCustom(ZibuCombatUnit& boss, std::function<void()> action)
        : IBossFeature(boss), callback(std::move(action)) {}
    float Execute(BossFeatureDamageData&) override {
        callback();
        return 0;
    }
    BossFeatureType GetFeatureType() const override { return BossFeatureType::CUSTOM; }

private:
    std::function<void()> callback;
};

// The boss becomes the monster that its row in the master data names.
class BossFeaturePrefabChange : public IBossFeature {
public:
    using IBossFeature::IBossFeature;
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::PREFAB_CHANGE; }
};

}  // namespace game
