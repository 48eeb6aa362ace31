#pragma once

#include <functional>
#include <string_view>

#include "game/board/BoardEffects.h"

namespace game {

// The effects that the battle starts, in addition to those of the board. Names lie below
// "Asset/Vfx/Particle/".
class BattleEffects : public BoardEffects {
public:
    using Action = std::function<void()>;

    virtual void PreloadEffectPrefab(std::string_view effect) = 0;
    virtual void PreloadCombatEffectPrefab() = 0;
    virtual void PreloadEraseEffect(Action done) = 0;

    using BoardEffects::BeginMatchEffect;
    virtual void BeginMatchEffect(engine::Vec2 at, ZibuAttribute attribute, float timeScale, Action done) = 0;
    virtual void BeginPieceDeath(engine::Vec2 at, ZibuAttribute attribute) = 0;
    // From an erased piece to a member's orb, and the energy that arrives there.
    virtual void BeginSkillChargeBeam(engine::Vec2 from, ZibuAttribute attribute, engine::Vec2 to) = 0;
    virtual void BeginSkillBeamHit(engine::Vec2 at, ZibuAttribute attribute, float delay) = 0;
    virtual void EnableDropSpecial(engine::Vec2 at, bool on) = 0;
};

}  // namespace game
