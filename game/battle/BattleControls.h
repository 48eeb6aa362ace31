#pragma once

#include <cstdint>

#include "engine/motion/Tween.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

// What the battle's screen calls in the battle. ZibuPanelController implements it, on the same object as the
// screen, the scene's root: Get<BattleControls>(). Units, items and bosses are read from their own managers.
namespace game {

// What a monster leaves behind.
struct QuestTreasureInfo {
    int32_t BoxNum = 0, ResourceNum = 0;
};

class BattleControls {
public:
    virtual ~BattleControls() = default;

    // --- The player's actions. An action that isn't allowed now does nothing. ---
    virtual bool IsAcceptInput() const = 0;
    virtual void SetAcceptInput(bool on) = 0;  // also for the screen's buttons, except during auto-play
    virtual bool IsAutoPlay() const = 0;
    virtual void SetAutoplay(bool on) = 0;  // at once, or when the present move is over
    virtual void LaunchPlayerSkill(int32_t member) = 0;
    virtual void LaunchGuestSkill() = 0;
    virtual void LaunchBattleItem(int32_t item, int32_t target) = 0;  // after SetAcceptInput(false)
    virtual void SwitchToFever() = 0;
    virtual void GiveupQuest() = 0;

    virtual bool IsPvpTimeOut() const = 0;
    virtual bool IsTitanTimeOut() const = 0;

    // --- The tutorial. Force…Max fills a gauge when the page about it is shown; the flags are set when the
    // player has tapped the button that a page points at. ---
    virtual void ForceTutorialFeverMax() = 0;
    virtual void ForceTutorialSkillMax() = 0;
    bool IsTutorialItem = false, IsTutorialFever = false, IsTutorialSkill = false;

    // --- Called during the screen's animations ---
    // To be called when a hit on an enemy is shown, so that bosses can react to it. Not for a miss.
    virtual void OnEnemyHit(int32_t enemy, float remain) = 0;
    // To be called when an enemy has got the figure of that monster. From now on it fights like that monster.
    virtual void OnEnemyFormChanged(int32_t enemy, int32_t monsterId) = 0;
    // To be called when the new figure is visible. The enemy may use a skill at once.
    virtual void OnEnemyFormShown(int32_t enemy, int32_t monsterId) = 0;
    // Changes a cell as a skill or an item does. The caller plays the animation that is returned.
    virtual engine::Sequence SkillBoardChange(int32_t cell, int32_t boardSkillType, ZibuAttribute attribute,
                                              PieceSpecial special) = 0;
    virtual void CheckSpecialDropVFX() = 0;
    // What the enemy of the present wave leaves behind; none outside quests and dungeons.
    virtual const QuestTreasureInfo* GetMonsterTreasure(int32_t enemy) const = 0;
};

}  // namespace game
