#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Routine.h"
#include "framework/shared/ZibuAttribute.h"
#include "framework/util/Int2.h"

namespace game {

struct ErasedPieceInfo;

// What fever calls in the battle that it interrupts. The battle's controller implements it, as a component of
// the same object. Enemies and heroes go by their slots, 0 … 4.
class FeverBattle {
public:
    virtual ~FeverBattle() = default;

    // --- The board, as the battle's own turns use it ---
    using TouchDown = std::function<void(Int2 cell, engine::Vec2 position)>;
    using TouchUp = std::function<void(Int2 cell)>;
    virtual void SetMainRoutine(TouchDown down, TouchUp up) = 0;  // sets the listeners for touches
    virtual bool RecordThePath(Int2 cell, bool isMask) = 0;       // adds the cell, and draws the path
    virtual void ClearErasablePieces() = 0;                       // hides the line of the path
    virtual void MatchZibudashPath(bool isFever) = 0;
    virtual engine::Routine PieceDrop() = 0;
    virtual engine::Routine ShuffleUntilCanMove() = 0;
    virtual void TellErased(const ErasedPieceInfo& info) = 0;  // raises the battle's event OnErased
    virtual void PraisePath(const ErasedPieceInfo& info) = 0;  // shows a word of praise for a long path

    // --- The team's attack at the end ---
    struct Hero {
        ZibuAttribute Attribute;
        int32_t MasterId;
    };
    virtual std::vector<Hero> FeverHeroes() const = 0;  // the team, without its empty places
    virtual void SetFeverAttack() = 0;                  // called when the attack begins
    virtual bool IsEnemyOk(int32_t enemy) const = 0;
    virtual int32_t FindFeverTarget() const = 0;  // -1: none
    // Calculates the damage of one collected piece on that enemy, who loses no HP yet; 0 for a miss.
    virtual float FeverPieceDamage(int32_t enemy) = 0;
    virtual bool ApplyFeverPieceDamage(int32_t enemy, float damage) = 0;  // true when the enemy is dead now
    virtual void SyncSkillGauge() = 0;
    virtual void BackFromFeverCombat() = 0;  // fever is over: the battle goes on, or ends

    // --- The screen ---
    virtual void EnableLockCharaImage(bool isLocked) = 0;
    virtual void EnableLockPanelImage(bool isLocked) = 0;
    virtual void DisableFeverEnemyBg() = 0;
    virtual void ShowFeverDamage(int32_t enemy, float damage, ZibuAttribute attribute) = 0;
    // Shows how these enemies fall, by slot. `onComplete` is called in any case.
    virtual void onFlyPieceFin(const std::array<bool, 5>& killed, std::function<void()> onComplete) = 0;
};

}  // namespace game
