#pragma once

#include <functional>
#include <string>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/battlescreen/BuffIcon.h"
#include "game/battlescreen/DamageNumbers.h"
#include "game/battlescreen/ZibuEnemySkeleton.h"

namespace game {

struct ZibuCombatUnit;

// The place of one enemy: its figure stands there, under it a ring, around it bars, turns, buffs, and the
// numbers that rise when it is hit.
class EnemyDisplay : public engine::Component {
public:
    template <class T>
    using Field = engine::Field<T>;

    static constexpr int MAX_DAMAGE_TEXT = 30;
    static constexpr float ENEMY_UI_FADE_TIME = 0.8f;
    static constexpr float DAMAGE_REDUCE_HP_TIME = 0.2f;
    static constexpr float FILL_TIME = 0.1f;

    // The figure that stands here; none in an empty place.
    engine::Ref<ZibuEnemySkeleton> _enemySkeleton;
    // Parts of the status bar, which differs between enemies.
    engine::Ref<engine::Image> _enemyHpBar, _enemySkillBar;

    // --- Places in the world ---
    engine::Vec2 Position() const { return GetObject().place.WorldPosition(); }
    engine::Vec2 EffectHitPos(bool isCenter) const;  // the figure's middle, else its feet
    engine::Vec2 DamagePosition() const { return _enemyDamageCenter->place.WorldPosition(); }

    // Fades the display in or out, but not the figure.
    void FadeDisplay(bool isIn);

    // --- Gauges, from 0 to 1 ---
    void SetHp(float part);
    void FillHp(float part);
    void ReduceHp(float part);  // for hits: the bar never rises
    void SetSkillBar(float part);
    engine::Tween FillSkillBar(float part, float seconds = FILL_TIME);

    void UpdateBuffIcons(const ZibuCombatUnit& unit);

    // Lets a number rise from the figure, or a word like "Miss". While a number with the label "Strong" is
    // visible, further ones have no such label; the same holds for the other labels.
    void ShowDamageText(int damage, int hitAttr, bool isMiss, bool isCritical, bool isSkill);

    // --- Its parts ---
    Field<engine::Canvas> _enemyCanvasRing{this, "CanvasRing"};
    Field<engine::Image> _enemyFrameRing{this, "Ring"};
    Field<engine::Object> _enemyShadowRect{this, "Shadow"};
    Field<engine::Object> _enemyCardEmpty{this, "Enemy"};  // where the figure stands
    Field<engine::Object> _enemyAtkRect{this, "CountDown"};
    Field<engine::Image> _enemyAtkBg{this, "Badge"};
    Field<engine::Text> _enemyAtkCount{this, "Num"};
    Field<engine::Object> _enemyDamageCenter{this, "Damage"};
    Field<engine::Object> _enemySkillLock{this, "Skill"};  // marks the player's target
    Field<engine::Object> _enemyItemCircle{this, "ItemCircle"};
    Field<engine::Object> _enemyBuffRect{this, "Buff"};
    engine::Fields<BuffIcon> _enemyBuffIcons{this, "Buff"};  // Buff0 to Buff5
    Field<engine::Object> _enemyBottom{this, "Bottom"};

    void Awake() override;

private:
    void PutNumber(DamageNumber& number, engine::Vec2 scale, bool isSkill);

    DamageNumbers numbers_;
    engine::Tween fade_, hpFill_, skillFill_;
    float hpAim_ = 0;  // the value to which hpFill_ runs
};

}  // namespace game
