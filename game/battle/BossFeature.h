#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/ZibuAttribute.h"

// What a boss can do when its condition has come true. Everything acts on the boss's own unit.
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

// What a moment brings with it.
struct BossFeatureDamageData {
    ZibuAttribute zibuAttribute = ZibuAttribute::None;  // None for what the boss gives
    bool skill = false;
    float damage = 0;    // features change it
    int32_t combo = 0;   // the number of the erase in its turn; -1 for a skill, 0 for what the boss gives
    int32_t charge = 0;  // after an attack: how much a charge grows
};

class IBossFeature {
public:
    explicit IBossFeature(ZibuCombatUnit& boss) : target(boss) {}
    virtual ~IBossFeature() = default;

    // Gives the seconds that the battle has to wait for it.
    virtual float Execute(BossFeatureDamageData& value) = 0;
    virtual BossFeatureType GetFeatureType() const = 0;

protected:
    ZibuCombatUnit& target;
};

// Damage on the boss, by the attack's attribute or for skills.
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

// The same for the first erases of a turn only.
class BossFeatureComboDamage : public BossFeatureDamage {
public:
    BossFeatureComboDamage(ZibuCombatUnit& boss, Ratios byAttribute, float ofSkills, int32_t combo = 1)
        : BossFeatureDamage(boss, byAttribute, ofSkills), comboNum(combo) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::DAMGE_WITH_COMBO; }

private:
    int32_t comboNum;
};

// Gathers strength with every attack …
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

// … which goes into its damage. A skill spends it.
class BossFeatureChargeDamage : public IBossFeature {
public:
    BossFeatureChargeDamage(ZibuCombatUnit& boss, std::shared_ptr<BossFeatureCharge> from)
        : IBossFeature(boss), charge(std::move(from)) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::CHARGE_DAMAGE; }

private:
    std::shared_ptr<BossFeatureCharge> charge;
};

// Values of the unit go by name: "Power", "Defense", "MaxAp", "SkillId". An unknown one changes nothing.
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

// Adds a part of one value to another; only of those with fractions.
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

// Sinks into the ground and comes up at its place of another formation, which becomes everybody's.
class BossFeaturePositionChange : public IBossFeature {
public:
    BossFeaturePositionChange(ZibuCombatUnit& boss, int32_t slot, std::vector<int32_t> formations)
        : IBossFeature(boss), positionIDList(std::move(formations)), bossIndex(slot) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::POSITION_CHANGE; }

private:
    std::vector<int32_t> positionIDList;
    int32_t bossIndex;
    int32_t beforePos = 0;  // the formation that was last
};

// Calls an operation of its attack pattern by name, such as "SetAttackID". An unknown one changes nothing.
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

// Attaches a buff, or lets it begin anew.
class BossFeatureBuff : public IBossFeature {
public:
    BossFeatureBuff(ZibuCombatUnit& boss, int32_t id) : IBossFeature(boss), buffID(id) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::BUFF; }

private:
    int32_t buffID;
};

// The boss gives up all features of a kind, after everything else of the moment.
class BossFeatureRemoveFeature : public IBossFeature {
public:
    BossFeatureRemoveFeature(ZibuCombatUnit& boss, BossFeatureType type)
        : IBossFeature(boss), featureType(type) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::REMOVE_FEATURE; }

private:
    BossFeatureType featureType;
};

// One feature each time, in turn. It makes those of the kinds 4 to 9.
class BossFeatureTurnLoop : public IBossFeature {
public:
    struct TurnData {
        BossFeatureType Type;
        std::vector<std::variant<int32_t, float, std::string>>
            Parameters;  // as the feature's constructor has them
    };
    BossFeatureTurnLoop(ZibuCombatUnit& boss, const std::vector<TurnData>& turns);
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::TURN_LOOP; }

private:
    std::vector<std::unique_ptr<IBossFeature>> featureList;
    size_t index = 0;
};

// The skill begins with the next frame: the moment may lie in the middle of another one.
class BossFeatureUseSkill : public IBossFeature {
public:
    BossFeatureUseSkill(ZibuCombatUnit& boss, int32_t id) : IBossFeature(boss), skillId(id) {}
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::USE_SKILL; }

private:
    int32_t skillId;
};

// Several ways to fight, one after the other. The first holds from the beginning.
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

// Becomes the monster that its row names.
class BossFeaturePrefabChange : public IBossFeature {
public:
    using IBossFeature::IBossFeature;
    float Execute(BossFeatureDamageData& value) override;
    BossFeatureType GetFeatureType() const override { return BossFeatureType::PREFAB_CHANGE; }
};

}  // namespace game
