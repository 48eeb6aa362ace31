#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Component.h"

namespace game {

class ZibuAttackPattern;

// The figure of an enemy: plays the animations of the engine::Figure on this object or below, returns to the
// idle animation after each, and flashes at hits. Animations that the figure lacks are skipped.
//
// A boss with an entry animation plays it as soon as its object is active. Until this animation runs, the
// object is far off the screen.
class ZibuEnemySkeleton : public engine::Component {
public:
    using Callback = std::function<void()>;

    static constexpr const char* IDLE = "idle";
    static constexpr const char* ATTACK = "attack";
    static constexpr const char* DAMAGE = "damage";
    static constexpr const char* ENTER = "in";
    static constexpr const char* DIE = "defeat";
    static constexpr const char* SKILL = "skill";
    static constexpr const char* CHANGE = "change";  // into another form
    static constexpr float FLASH_TIME = 0.3f;        // of each step of a red flash

    // --- To be set before the object is active ---
    int32_t ReferenceId = 0;  // the monster whose figure is shown
    int32_t EnemyId = 0;      // the monster that fights
    bool IsBoss = false;
    // May name other animations for idle, attack and damage.
    std::shared_ptr<const ZibuAttackPattern> AttackPattern;
    float DelayPlayAnimTime = 0;  // before a boss's entry
    // Called once when a boss has entered, also when another animation has replaced its entry.
    Callback OnEnterComplete;

    // --- Lengths in seconds, 0 for missing animations ---
    float AttackAnimeDuration = -1, DamageAnimeDuration = -1, EnterAnimeDuration = -1, DieAnimeDuration = -1,
          SkillAnimDuration = -1;
    float GetAnimDuration(std::string_view animName) const;
    float GetAttackDuration() const;  // of the present attack animation

    // --- Motion ---
    // An animation that is playing already isn't restarted. `speed` 2 is twice as fast.
    void Attack(float speed, Callback onComplete = {});
    void Skill(float speed);
    void Damage(float speed);
    void Die(Callback onComplete = {});  // the figure stays down
    // None when that animation is playing already, or is missing. A looping animation ends after one pass.
    engine::Ref<engine::Figure::Playing> PlayAnim(const std::string& animName, bool isloop, float time,
                                                  float speed);
    void Stun(bool isStun);  // freezes the figure
    bool HasEnterAnim() const;
    bool IsPlayChangeModeAnim() const;

    // --- Looks ---
    void SetOrder(int rowOrder);  // row 0 stands in front
    void SetAlpha(float alpha);
    engine::Tween Fade(float beginValue, float endValue, float time, Callback onComplete = {});
    void Flash();  // white, for a moment
    void FlashOneTime();
    void FlashMultipleTime(float duration);  // red, again and again

    // --- Points of the figure, in the world ---
    engine::Vec2 HitPos() const;
    engine::Vec2 GetSkillPosition() const;
    engine::Vec2 GetInAndDefeatPosition() const;

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    using Playing = engine::Figure::Playing;

    bool IsPlaying(std::string_view animation) const;
    void OnAnimationComplete(const Playing& playing);
    void BackToIdle(const std::string& ended);
    void BeginEnter();
    void BossEnterEvent();
    void MoveOntoScreen();
    void ShowFill();
    void FlashRed(int times);
    engine::Vec2 Point(const char* name, engine::Vec2 otherwise) const;

    engine::Figure* _skeletonAnimation = nullptr;
    engine::Ref<Playing> returns_;  // goes back to idle at its end
    engine::Ref<Playing> enters_, dies_;
    Callback _onAttackComplete, _OnDieComplete;
    bool isOffScreen_ = false;
    engine::Vec2 place_;  // where the boss enters, while isOffScreen_
    engine::Color fillColor_;
    float fillPhase_ = 0;
};

}  // namespace game
