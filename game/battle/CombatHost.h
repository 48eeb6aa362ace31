#pragma once

#include <cstdint>
#include <string>

namespace game {

struct ZibuCombatUnit;

// What the fighters ask of the battle that they belong to. The battle's controller answers; it lies on the
// same object as the combat manager.
class CombatHost {
public:
    virtual ~CombatHost() = default;

    // A fighter's HP has changed by so much; below 0 for a loss.
    virtual void RecordDamage(bool isPlayer, int32_t slot, float change) = 0;
    // Has the enemy use a skill outside its turn, shown and all. The call doesn't wait for it.
    virtual void StartEnemySkill(ZibuCombatUnit& enemy, int32_t skillId) = 0;
    // Loads the sounds that go with an effect.
    virtual void PreloadSoundBank(const std::string& effect) = 0;
};

}  // namespace game
