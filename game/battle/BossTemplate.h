#pragma once

#include <cstdint>
#include <functional>

#include "framework/ZibuAttribute.h"

namespace game {

class ZibuCombatManager;
struct NormalQuestMonsterMst;
struct NormalQuestMst;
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

// What a boss does beyond fighting like the others. `wait` is how many seconds the battle waits for it.
class BossTemplate {
public:
    virtual ~BossTemplate() = default;

    // It comes in, and then does what it came for.
    virtual void Enter() {}
    void OnEnterAnimeComplete(bool /*isPlayStory*/, std::function<void()> done) { done(); }

    // Once, when its whole wave is there.
    virtual void Initialize() {}

    // The damage as the boss changes it. `combo` is the number of the erase in its turn; below 0 for skills.
    virtual float BeforeReceiveDamage(ZibuAttribute /*attribute*/, float damage, bool /*isSkill*/,
                                      int32_t /*combo*/, float& /*wait*/) {
        return damage;
    }
    virtual float BeforeGiveDdamage(bool /*isSkill*/, float damage, float& /*wait*/) { return damage; }

    virtual void OnTurnFin(float& /*wait*/) {}
    virtual void OnPlayerFinAttack(float& /*wait*/) {}
    virtual void OnAfterAttack(const ZibuCombatUnit& /*attacker*/, float& /*wait*/) {}
    virtual void OnAfterReceiveDamage(float& /*wait*/) {}
    virtual void OnEnemyDead(float& /*wait*/) {}
};

class Boss00000 : public BossTemplate {
public:
    // Of a quest, and of a dungeon.
    Boss00000(const NormalQuestMst& /*quest*/, const NormalQuestMonsterMst& /*monster*/, int32_t /*slot*/,
              ZibuCombatManager& /*combat*/) {}
    Boss00000(int32_t /*slot*/, ZibuCombatManager& /*combat*/) {}
};

}  // namespace game
