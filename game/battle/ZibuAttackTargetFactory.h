#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "game/battle/SlotList.h"

namespace game {

struct ZibuCombatUnit;

// How an enemy picks the heroes that it attacks.
enum class ZibuAttackTargetType : int32_t {
    RANDOM = 1,
    ATTRIBUTE_COMPATIBLE = 2,        // those against whom its element is strong
    HP = 3,                          // the one with the fewest HP left
    ATTRIBUTE_COMPATIBLE_NO_HP = 4,  // the same, but prefers heroes that the last attack didn't hit
    HP_ATTRIBUTE = 5,                // those with few HP left, then by the target's element
    TYPE_ATTRIBUTE = 6,              // by the type of character, then by the target's element
    ALL = 7,
};

using TargetUnits = SlotList<const ZibuCombatUnit*>;

// A way to pick targets.
class ZibuAttackTarget {
public:
    virtual ~ZibuAttackTarget() = default;
    // Appends up to `num` of `fromUnits`, who are all alive; the type ALL takes everybody. What the
    // parameters mean depends on the type; most are chances, from 0 to 1.
    virtual void GetTarget(const ZibuCombatUnit& attacker, const TargetUnits& fromUnits, TargetUnits& targets,
                           int32_t num, const std::vector<float>& parameter) = 0;
};

// One ZibuAttackTarget for each type, shared by all enemies. Type 4 remembers the last targets.
class ZibuAttackTargetFactory {
public:
    ZibuAttackTargetFactory();

    // Returns the slots of those who are hit. Types that go by elements read three parameters.
    SlotList<int32_t> GetTarget(ZibuAttackTargetType type, const ZibuCombatUnit& attacker,
                                const TargetUnits& fromUnits, int32_t num,
                                const std::vector<float>& parameter);

private:
    std::map<ZibuAttackTargetType, std::unique_ptr<ZibuAttackTarget>> AttackTargetDict;
};

}  // namespace game
