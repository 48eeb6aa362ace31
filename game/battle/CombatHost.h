#pragma once

#include <cstdint>
#include <string>

namespace game {

struct ZibuCombatUnit;

// What the fighters call in their battle. ZibuPanelController implements it, on the same object as the combat
// manager.
class CombatHost {
public:
    virtual ~CombatHost() = default;

    // To be called when a fighter's HP have changed; `change` is below 0 for a loss.
    virtual void RecordDamage(bool isPlayer, int32_t slot, float change) = 0;
    // Makes the enemy use a skill outside its turn, and shows it. The call doesn't wait for the end.
    virtual void StartEnemySkill(ZibuCombatUnit& enemy, int32_t skillId) = 0;
    // Loads the sounds that go with an effect.
    virtual void PreloadSoundBank(const std::string& effect) = 0;
};

}  // namespace game
