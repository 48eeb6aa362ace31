/*
 * Drives an enemy's figure by remembering which running animation has which consequence. Awake
 * finds the figure, measures its animations and listens for their ends; Start then plays the idle
 * animation or a boss's entry. Animations that need a follow-up are kept in returns_, enters_ or
 * dies_, and OnAnimationComplete compares the one that ended with these to go back to idle, finish
 * the entry or report the death. Update covers an entry that was cut off. The flashes share
 * fillColor_ and fillPhase_, which ShowFill puts on the figure.
 */
#include "game/battlescreen/ZibuEnemySkeleton.h"

#include <cmath>

#include "engine/objects/Object.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"
#include "game/battle/ZibuAttackPattern.h"

namespace game {
namespace {

constexpr engine::Vec2 OffScreen{10000, 10000};
constexpr engine::Color Red{1, 0, 0, 1};

}  // namespace

void ZibuEnemySkeleton::Awake() {
    // Without a figure the pointer stays null, each length becomes 0 and the later calls find
    // nothing to play.
    _skeletonAnimation = GetObject().GetBelow<engine::Figure>();
    AttackAnimeDuration = GetAnimDuration(ATTACK);
    DamageAnimeDuration = GetAnimDuration(DAMAGE);
    EnterAnimeDuration = GetAnimDuration(ENTER);
    DieAnimeDuration = GetAnimDuration(DIE);
    SkillAnimDuration = GetAnimDuration(SKILL);
    if (_skeletonAnimation)
        _skeletonAnimation->completed.Add(*this, [this](Playing& playing) { OnAnimationComplete(playing); });
}

void ZibuEnemySkeleton::Start() {
    if (!_skeletonAnimation) return;
    if (IsBoss && HasEnterAnim()) {
        place_ = GetObject().place.Position();
        isOffScreen_ = true;
        GetObject().place.SetWorldPosition(OffScreen);
        if (DelayPlayAnimTime > 0) {
            After(DelayPlayAnimTime, [this] { BeginEnter(); });
        } else {
            BeginEnter();
        }
    } else if (const engine::Ref<Playing> idle = _skeletonAnimation->Play(IDLE, true)) {
        idle->SetTime(CommonFunc::RandomFloat(0, 3));  // so that a wave's enemies don't breathe in step
    }
}

// --- A boss comes in ---

void ZibuEnemySkeleton::BeginEnter() { enters_ = returns_ = _skeletonAnimation->Play(ENTER); }

// Polls, because an entry that another animation replaces may not report an end. A current
// animation other than enters_ brings the boss onto the screen and fires the entry callback here;
// otherwise the boss appears once the entry has run for more than 0.01 seconds.
void ZibuEnemySkeleton::Update() {
    if (!enters_) return;
    const bool isReplaced = _skeletonAnimation->Current() != enters_;
    if (isReplaced || enters_->Time() > 0.01f) MoveOntoScreen();
    if (isReplaced) BossEnterEvent();
}

void ZibuEnemySkeleton::MoveOntoScreen() {
    // The flag is cleared in the same step, so that place_ is applied once and a later position
    // isn't overwritten.
    if (std::exchange(isOffScreen_, false)) GetObject().place.SetPosition(place_);
}

void ZibuEnemySkeleton::BossEnterEvent() {
    MoveOntoScreen();
    // Cleared before the callback runs, so that neither Update nor a callback that starts a new
    // animation can finish the entry a second time.
    enters_ = nullptr;
    if (const Callback onComplete = std::exchange(OnEnterComplete, {})) onComplete();
}

// --- Motion ---

bool ZibuEnemySkeleton::IsPlaying(std::string_view animation) const {
    const engine::Ref<Playing> current = _skeletonAnimation ? _skeletonAnimation->Current() : nullptr;
    return current && current->Name() == animation;
}

engine::Ref<ZibuEnemySkeleton::Playing> ZibuEnemySkeleton::PlayAnim(const std::string& animName, bool isloop,
                                                                    float time, float speed) {
    // The length is 0 without a figure, so this test also guards the use of _skeletonAnimation
    // below.
    if (GetAnimDuration(animName) <= 0 || IsPlaying(animName)) return nullptr;
    const engine::Ref<Playing> playing = _skeletonAnimation->Play(animName, isloop);
    if (!playing) return nullptr;
    playing->SetSpeed(speed);
    playing->SetTime(time);
    if (animName != DIE) returns_ = playing;  // after DIE it stays down until it is moved or replaced
    return playing;
}

void ZibuEnemySkeleton::OnAnimationComplete(const Playing& playing) {
    // Both are compared before anything is called, since BossEnterEvent clears enters_ and a
    // callback may start another death.
    const bool enters = enters_ == &playing, dies = dies_ == &playing;
    if (returns_ == &playing) {
        returns_ = nullptr;
        // Idle starts before the callbacks: PlayAnim refuses a name that is still playing, so a
        // callback could not otherwise start the same attack again.
        BackToIdle(playing.Name());
    }
    if (enters) BossEnterEvent();
    if (const Callback onComplete = dies ? std::exchange(_OnDieComplete, {}) : Callback()) onComplete();
    // The end of whichever animation comes first counts here, so an attack that Damage has cut off
    // still reports back.
    if (const Callback onComplete = std::exchange(_onAttackComplete, {})) onComplete();
}

void ZibuEnemySkeleton::BackToIdle(const std::string& ended) {
    if (!IsPlaying(ended)) return;
    if (AttackPattern && !AttackPattern->OverrideIdleAnim.empty()) {
        // A looping override also lands in returns_. After its first pass BackToIdle gets its name
        // again, PlayAnim refuses it as already playing, and the loop goes on.
        PlayAnim(AttackPattern->OverrideIdleAnim, true, 0, 1);
    } else {
        _skeletonAnimation->Play(IDLE, true);
    }
}

void ZibuEnemySkeleton::Attack(float speed, Callback onComplete) {
    const bool isOther = AttackPattern && !AttackPattern->OverrideAttackAnim.empty();
    const std::string animation = isOther ? AttackPattern->OverrideAttackAnim : ATTACK;
    PlayAnim(animation, false, 0, speed);
    if (!onComplete) return;
    // True as well when the same attack was already running: it isn't restarted, and the new
    // callback waits for its end. With a missing animation or an inactive object there is no end
    // to wait for, so the callback runs at once.
    if (IsPlaying(animation) && GetObject().IsActive()) {
        // This attack replaces the one before, which counts as ended.
        const Callback earlier = std::exchange(_onAttackComplete, std::move(onComplete));
        if (earlier) earlier();
    } else {
        onComplete();
    }
}

void ZibuEnemySkeleton::Skill(float speed) { PlayAnim(SKILL, false, 0, speed); }

void ZibuEnemySkeleton::Damage(float speed) {
    if (AttackPattern && !AttackPattern->OverrideDamageAnim.empty()) {
        PlayAnim(AttackPattern->OverrideDamageAnim, false, 0, 1);
    } else {
        PlayAnim(DAMAGE, false, 0, speed);
    }
}

void ZibuEnemySkeleton::Die(Callback onComplete) {
    // A length above 0 implies a figure, since Awake measures 0 without one. Going round PlayAnim
    // keeps this animation out of returns_, so the figure doesn't get up at its end.
    dies_ = DieAnimeDuration > 0 ? _skeletonAnimation->Play(DIE) : nullptr;
    if (dies_) {
        _OnDieComplete = std::move(onComplete);
    } else if (onComplete) {
        onComplete();
    }
}

void ZibuEnemySkeleton::Stun(bool isStun) {
    if (_skeletonAnimation) _skeletonAnimation->SetSpeed(isStun ? 0 : 1);
}

bool ZibuEnemySkeleton::HasEnterAnim() const { return GetAnimDuration(ENTER) > 0; }
bool ZibuEnemySkeleton::IsPlayChangeModeAnim() const { return IsPlaying(CHANGE); }

float ZibuEnemySkeleton::GetAnimDuration(std::string_view animName) const {
    return _skeletonAnimation ? _skeletonAnimation->Length(animName) : 0;
}

float ZibuEnemySkeleton::GetAttackDuration() const {
    return AttackPattern && !AttackPattern->OverrideAttackAnim.empty()
               ? GetAnimDuration(AttackPattern->OverrideAttackAnim)
               : AttackAnimeDuration;
}

// --- Looks ---

void ZibuEnemySkeleton::SetOrder(int rowOrder) {
    if (_skeletonAnimation)
        _skeletonAnimation->SetSorting(
            {engine::SortingLayer::PuzzleEnemy, rowOrder == 0   ? Constants::PUZZLE_ENEMY_ORDER_2
                                                : rowOrder == 1 ? Constants::PUZZLE_ENEMY_ORDER_1
                                                                : Constants::PUZZLE_ENEMY_ORDER});
    if (rowOrder == 0) {
        GetObject().SetLast();
    } else {
        GetObject().SetFirst();
    }
}

void ZibuEnemySkeleton::SetAlpha(float alpha) {
    if (_skeletonAnimation) _skeletonAnimation->SetAlpha(alpha);
}

engine::Tween ZibuEnemySkeleton::Fade(float beginValue, float endValue, float time, Callback onComplete) {
    SetAlpha(beginValue);
    engine::Tween fade =
        engine::Tweens::Run(*this, beginValue, endValue, time, [this](float alpha) { SetAlpha(alpha); });
    if (onComplete) fade.OnComplete(std::move(onComplete));
    return fade;
}

void ZibuEnemySkeleton::ShowFill() {
    if (!_skeletonAnimation) return;
    if (fillPhase_ > 0) {
        _skeletonAnimation->SetFill(fillColor_, fillPhase_);
    } else {
        _skeletonAnimation->SetMaterial({});
    }
}

void ZibuEnemySkeleton::Flash() {
    const auto fill = [this](float phase) {
        return [this, phase] {
            fillColor_ = engine::Color::White();
            fillPhase_ = phase;
            ShowFill();
        };
    };
    engine::Sequence(*this).AppendCallback(fill(1)).AppendInterval(0.1f).AppendCallback(fill(0));
}

void ZibuEnemySkeleton::FlashOneTime() { FlashRed(1); }

void ZibuEnemySkeleton::FlashMultipleTime(float duration) {
    // Rounds up to whole flashes of 0.6 seconds: for 1.5 seconds, 1.5 / 0.6 = 2.5 gives 3 flashes,
    // which take 1.8 seconds. A duration of 0 gives none.
    FlashRed(static_cast<int>(std::ceil(duration / (2 * FLASH_TIME))));
}

void ZibuEnemySkeleton::FlashRed(int times) {
    if (times <= 0) return;
    fillColor_ = engine::Color::White();
    fillPhase_ = 1;
    ShowFill();
    engine::Sequence steps(*this);
    // Each round runs from white to red and then fades the fill out. The phase is 0 after the
    // first round, so in later rounds the red shows up with the second step, when the phase starts
    // again at 1.
    for (int i = 0; i < times; ++i) {
        steps.Append(engine::Tweens::Run(*this, engine::Color::White(), Red, FLASH_TIME, [this](auto color) {
            fillColor_ = color;
            ShowFill();
        }));
        steps.Append(engine::Tweens::Run(*this, 1.f, 0.f, FLASH_TIME, [this](float phase) {
            fillPhase_ = phase;
            ShowFill();
        }));
    }
}

// --- Points ---

engine::Vec2 ZibuEnemySkeleton::Point(const char* name, engine::Vec2 otherwise) const {
    // The point is looked up below the figure's object, so a figure can bring its own.
    // GetSkillPosition falls back first on "hit" and then on the object's place.
    const engine::Object* point =
        _skeletonAnimation ? _skeletonAnimation->GetObject().FindChild(name) : nullptr;
    return point ? point->place.WorldPosition() : otherwise;
}

engine::Vec2 ZibuEnemySkeleton::HitPos() const { return Point("hit", GetObject().place.WorldPosition()); }
engine::Vec2 ZibuEnemySkeleton::GetSkillPosition() const { return Point("skill", HitPos()); }
engine::Vec2 ZibuEnemySkeleton::GetInAndDefeatPosition() const {
    return Point("InAndDefeat", GetObject().place.WorldPosition());
}

}  // namespace game
