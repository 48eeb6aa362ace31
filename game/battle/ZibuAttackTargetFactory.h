#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "game/battle/SlotList.h"

namespace game {

struct ZibuCombatUnit;

// Whom an enemy picks.
enum class ZibuAttackTargetType : int32_t {
    RANDOM = 1,
    ATTRIBUTE_COMPATIBLE = 2,        // whom its element is good against
    HP = 3,                          // the weakest
    ATTRIBUTE_COMPATIBLE_NO_HP = 4,  // by element, too, but others than last time
    HP_ATTRIBUTE = 5,                // the weak ones, then by their own element
    TYPE_ATTRIBUTE = 6,              // by what they are good at, then by their own element
    ALL = 7,
};

using TargetUnits = SlotList<const ZibuCombatUnit*>;

// A way to pick targets.
class ZibuAttackTarget {
public:
    virtual ~ZibuAttackTarget() = default;
    // Appends up to `num` of `fromUnits`; who has fallen isn't taken. The parameters are chances, from 0
    // to 1.
    virtual void GetTarget(const ZibuCombatUnit& attacker, const TargetUnits& fromUnits, TargetUnits& targets,
                           int32_t num, const std::vector<float>& parameter) = 0;
};

// The ways of all enemies. Some remember whom they took last.
class ZibuAttackTargetFactory {
public:
    ZibuAttackTargetFactory();

    // The slots of those who are hit. Ways that weigh elements read three parameters.
    SlotList<int32_t> GetTarget(ZibuAttackTargetType type, const ZibuCombatUnit& attacker,
                                const TargetUnits& fromUnits, int32_t num,
                                const std::vector<float>& parameter);

private:
    std::map<ZibuAttackTargetType, std::unique_ptr<ZibuAttackTarget>> AttackTargetDict;
};

}  // namespace game
