#pragma once

#include <cstdint>

#include "engine/Tween.h"
#include "framework/PieceSpecial.h"
#include "framework/ZibuAttribute.h"

// What the battle's screen asks back. ZibuPanelController answers; it lies beside the screen on the scene's
// root object: Get<BattleControls>(). Units, items and bosses are read from their own managers.
namespace game {

// What a monster leaves behind.
struct QuestTreasureInfo {
    int32_t BoxNum = 0, ResourceNum = 0;
};

class BattleControls {
public:
    virtual ~BattleControls() = default;

    // --- The player's hands. What may not act now does nothing. ---
    virtual bool IsAcceptInput() const = 0;
    virtual void SetAcceptInput(bool on) = 0;  // switches the screen's buttons, too, but for auto-play's
    virtual bool IsAutoPlay() const = 0;
    virtual void SetAutoplay(bool on) = 0;  // at once, or when the present move is over
    virtual void LaunchPlayerSkill(int32_t member) = 0;
    virtual void LaunchGuestSkill() = 0;
    virtual void LaunchBattleItem(int32_t item, int32_t target) = 0;  // after SetAcceptInput(false)
    virtual void SwitchToFever() = 0;
    virtual void GiveupQuest() = 0;

    virtual bool IsPvpTimeOut() const = 0;
    virtual bool IsTitanTimeOut() const = 0;

    // --- The tutorial's pages: before one is shown, and when its control has been tapped ---
    virtual void ForceTutorialFeverMax() = 0;
    virtual void ForceTutorialSkillMax() = 0;
    bool IsTutorialItem = false, IsTutorialFever = false, IsTutorialSkill = false;

    // --- Moments of the show ---
    // A hit on an enemy is seen: bosses hear of it. Not for a miss.
    virtual void OnEnemyHit(int32_t enemy, float remain) = 0;
    // An enemy has taken the look of that monster: it fights like it from now on.
    virtual void OnEnemyFormChanged(int32_t enemy, int32_t monsterId) = 0;
    // And is seen so: it may begin with a skill.
    virtual void OnEnemyFormShown(int32_t enemy, int32_t monsterId) = 0;
    // A cell that a skill or an item changes. The motion is played by whoever asks.
    virtual engine::Sequence SkillBoardChange(int32_t cell, int32_t boardSkillType, ZibuAttribute attribute,
                                              PieceSpecial special) = 0;
    virtual void CheckSpecialDropVFX() = 0;
    // What the enemy of the present wave leaves behind; none outside quests and dungeons.
    virtual const QuestTreasureInfo* GetMonsterTreasure(int32_t enemy) const = 0;
};

}  // namespace game
