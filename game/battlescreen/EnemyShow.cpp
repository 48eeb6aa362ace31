/*
 * Plays what happens to the enemies on the stage: effects, attacks, changes of form and deaths.
 * Its methods take a slot index, look up display, unit and figure in the shared stage_, and mostly
 * do without a missing figure. A death has two parts: BeforeShowEnemyKilled fades the bars and
 * lets a boss make its exit, then CreateEnemyKillAnimation builds the fall as a sequence.
 * KillAfter runs both in order behind a tween, while EnemiesKilled and ShowEnemyKilled play only
 * the fall.
 */
#include "game/battlescreen/EnemyShow.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/battle/BossTemplate.h"
#include "game/battlescreen/AttributeSprites.h"
#include "game/battlescreen/BattleSounds.h"
#include "game/battlescreen/EffectNames.h"

namespace game {

using engine::Vec2;

// --- Effects ---

void EnemyShow::CreateEnemyEffect(std::string_view effectName, int index, EffectPosition position,
                                  Action onComplete) {
    const EnemyDisplay& enemy = stage_.Enemy(index);
    const Vec2 at = position == EffectPosition::HIT             ? enemy.EffectHitPos(true)
                    : position == EffectPosition::IN_AND_DEFEAT ? GetInAndDefatPosition(index)
                                                                : enemy.Position();
    stage_._effectController->BeginEffect(effectName, at, std::move(onComplete));
}

void EnemyShow::CreateEnemyEffect(int index, float waitTime, Action onComplete) {
    const std::string_view name = EffectOf(enemyChargeName, stage_.EnemyUnit(index).Attribute);
    EffectSetting* made = stage_._effectController->BeginEffect(name, stage_.Enemy(index).EffectHitPos(true));
    if (made) made->GetObject().place.SetScale(2);
    // The effect is ended by this timer, not by its own length, and onComplete follows once it has
    // been stopped. Both happen even if no effect could be made.
    stage_.After(waitTime,
                 [this, name, effect = engine::Ref<EffectSetting>(made), onComplete = std::move(onComplete)] {
                     stage_._effectController->StopEffect(name, effect);
                     if (onComplete) onComplete();
                 });
}

int32_t EnemyShow::CreateEnemyEffectLoop(std::string_view effectName, Vec2 offset, int index) {
    // Each loop gets the next number, which the caller needs to end it later. The entry stays in
    // loops_ until StopEffectLoop removes it.
    loops_[++lastLoop_] =
        stage_._effectController->BeginEffectLoop(effectName, stage_.Enemy(index).Position() + offset);
    return lastLoop_;
}

// Stops the particle systems one by one, so that visible particles can live out their time. The
// loop stays registered, so StopEffectLoop is still needed to release it.
void EnemyShow::LetEffectLoopRunOut(int32_t loop) {
    const auto found = loops_.find(loop);
    if (found == loops_.end() || !found->second) return;
    for (auto* particles : found->second->GetObject().GetAllBelow<engine::Particles>())
        particles->StopAlone();
}

void EnemyShow::StopEffectLoop(int32_t loop) {
    const auto found = loops_.find(loop);
    // An unknown number is ignored, so stopping a loop twice does nothing the second time.
    if (found == loops_.end()) return;
    stage_._effectController->StopEffectLoop(found->second);
    loops_.erase(found);
}

void EnemyShow::CreateEnemyDefeatEffect(int index, bool isBoss) {
    stage_._effectController->BeginEnemyDefeatEffect(stage_.Enemy(index).Position() + Vec2{0, 5}, isBoss);
}

void EnemyShow::CreateEnemySandSmoke(int index, bool up) {
    stage_._effectController->BeginEnemySandSmoke(stage_.Enemy(index).Position(), up);
}

// --- Animations ---

void EnemyShow::ChangeEnemySkeleton(int index, int32_t newImageId) {
    ZibuEnemySkeleton* old = stage_.Skeleton(index);
    if (!old) return;
    // What the new figure inherits is read before CreateSkeleton puts another in the slot. The
    // callback is moved out rather than copied, so the old figure can no longer call it.
    const bool isBoss = old->IsBoss, isShown = old->GetObject().IsActiveSelf();
    const auto pattern = old->AttackPattern;
    Action onEnterComplete = std::exchange(old->OnEnterComplete, {});

    ZibuEnemySkeleton* skeleton = stage_.CreateSkeleton(index, newImageId);
    if (skeleton) {
        skeleton->ReferenceId = newImageId;
        skeleton->IsBoss = isBoss;
        skeleton->AttackPattern = pattern;
        // The new figure takes over the callback only if it will play an enter animation while
        // shown. Otherwise the callback is called further down, so that whoever counts entering
        // bosses does not wait forever.
        if (skeleton->HasEnterAnim() && isShown)
            skeleton->OnEnterComplete = std::exchange(onEnterComplete, {});
        skeleton->GetObject().SetActive(isShown);
    }
    // Comes before the ring and EnemyId are set, because both are read from the unit and should
    // show its state after the change.
    if (BattleControls* battle = stage_._panelController) battle->OnEnemyFormChanged(index, newImageId);
    stage_.Enemy(index)._enemyFrameRing->SetSprite(AttributeRing(stage_.EnemyUnit(index).Attribute));
    if (skeleton) {
        skeleton->EnemyId = stage_.EnemyUnit(index).MasterId;
        stage_.Enemy(index)._enemySkillLock->place.SetWorldPosition(skeleton->HitPos());
    }
    if (onEnterComplete) onEnterComplete();

    const auto onShown = [this, index, newImageId] {
        if (BattleControls* battle = stage_._panelController) battle->OnEnemyFormShown(index, newImageId);
    };
    // These two forms appear in smoke, and OnEnemyFormShown waits for that effect to complete. For
    // other forms it is called at once.
    if (newImageId == 91008) {
        CreateEnemyEffect("Boss/08_Asura/FxBossRedChangePowerSmoke01", index, EffectPosition::POSITION,
                          onShown);
    } else if (newImageId == 92008) {
        CreateEnemyEffect("Boss/08_Asura/FxBossRedChangeSpeedSmoke01", index, EffectPosition::POSITION,
                          onShown);
    } else {
        onShown();
    }
}

void EnemyShow::PlayEnemyAttack(int index, float speed, Action onComplete) {
    if (auto* skeleton = stage_.Skeleton(index)) {
        skeleton->Attack(speed, std::move(onComplete));
    } else if (onComplete) {
        onComplete();
    }
}

void EnemyShow::PlayEnemySkill(int index, float speed) {
    auto* skeleton = stage_.Skeleton(index);
    if (!skeleton) return;
    // A figure without a skill animation attacks instead. GetEnemySkillTime makes the same choice,
    // so the two must be changed together or the time will not fit the animation.
    if (skeleton->SkillAnimDuration > 0) {
        skeleton->Skill(speed);
    } else {
        skeleton->Attack(speed);
    }
}

void EnemyShow::PlayEnemyAnim(int index, const std::string& animName, bool isloop, float time) {
    if (auto* skeleton = stage_.Skeleton(index)) skeleton->PlayAnim(animName, isloop, time, 1);
}

float EnemyShow::GetEnemyAttackTime(int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    return skeleton ? skeleton->GetAttackDuration() : 0;
}

float EnemyShow::GetEnemyDieTime(int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    return skeleton ? skeleton->DieAnimeDuration : 0;
}

float EnemyShow::GetEnemySkillTime(int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    if (!skeleton) return 0;
    return skeleton->SkillAnimDuration > 0 ? skeleton->SkillAnimDuration : skeleton->AttackAnimeDuration;
}

float EnemyShow::GetEnemyEnterAnimTime(int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    return skeleton ? skeleton->EnterAnimeDuration : 0;
}

float EnemyShow::GetEnemyAnimDuration(std::string_view animName, int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    return skeleton ? skeleton->GetAnimDuration(animName) : 0;
}

float EnemyShow::GetEnemyEnterAnimTimeByMonsterId(int32_t monsterId) {
    if (const auto known = enterTimes_.find(monsterId); known != enterTimes_.end()) return known->second;
    const auto prefab = stage_._enemyPrefabs.find(monsterId);
    // This 0 is not remembered, so a later call can still find the length once the figure has been
    // loaded.
    if (prefab == stage_._enemyPrefabs.end() || !prefab->second) return 0;
    float& time = enterTimes_[monsterId];
    // The length can only be read from a figure that exists, so an inactive copy is made, measured
    // and destroyed. The result is kept in enterTimes_, also when it is 0, so this happens once
    // for each monster.
    if (engine::Object* made = prefab->second->InstantiateInactive(stage_._enemyContainer.Get())) {
        const auto* figure = made->GetBelow<engine::Figure>();
        if (figure) time = figure->Length(ZibuEnemySkeleton::ENTER);
        made->Destroy();
    }
    return time;
}

Vec2 EnemyShow::GetInAndDefatPosition(int index) const {
    const auto* skeleton = stage_.Skeleton(index);
    return skeleton ? skeleton->GetInAndDefeatPosition() : stage_.Enemy(index).Position();
}

// --- Enemies fall ---

void EnemyShow::BeforeCreateEnemyKillAnim(int index, Action onComplete) {
    stage_.Enemy(index).FadeDisplay(false);
    const auto boss = BossTemplate::DueToExit(*stage_._combatManager, index);
    // For an enemy that has no exit to play, onComplete comes at once, without waiting for the
    // fade of its bars.
    if (!boss) {
        if (onComplete) onComplete();
        return;
    }
    // Set before the wait, so that the story already counts as playing during the 0.8 seconds in
    // which the bars fade.
    boss->storyIsPlaying = true;
    stage_.After(EnemyDisplay::ENEMY_UI_FADE_TIME, [boss, onComplete = std::move(onComplete)] {
        boss->OnExit([boss, onComplete] {
            if (onComplete) onComplete();
        });
    });
}

void EnemyShow::BeforeShowEnemyKilled(const Flags& killedEnemy, Action onFin) {
    // Starts at 1 for the loop itself, since an enemy may report back at once. With two such
    // enemies the count goes 1, 2, 1, 2, 1, and the last call below brings it to 0, so onFin runs
    // once. Without that extra 1 it would run after the first enemy. With nobody killed, onFin
    // runs immediately.
    const auto left = std::make_shared<int>(1);
    const auto onPrepared = [left, onFin = std::move(onFin)] {
        if (--*left == 0 && onFin) onFin();
    };
    for (int i = 0; i < BattleStage::Slots; ++i) {
        if (!killedEnemy[i]) continue;
        ++*left;
        BeforeCreateEnemyKillAnim(i, onPrepared);
    }
    onPrepared();
}

// Building the sequence already adds the treasure to the stage's totals, so it must be built only
// once for each fallen enemy. The steps run later, and therefore hold copies of the unit's values
// and references to the figure that are checked before use.
engine::Sequence EnemyShow::CreateEnemyKillAnimation(int index) {
    const ZibuCombatUnit& unit = stage_.EnemyUnit(index);
    const std::string deathVfx = unit.PerformInfo ? unit.PerformInfo->DeathVFx : std::string();
    const bool isBoss = unit.IsBoss;
    auto* skeleton = stage_.Skeleton(index);
    const float length = skeleton ? skeleton->DieAnimeDuration : 0;
    const std::string voice =
        unit.MasterId == 90001 ? "Play_90001_DEF3" : engine::Format("Play_{0}_DEF_b", unit.MasterId);

    engine::Sequence steps(stage_);
    steps.AppendCallback([voice, falling = engine::Ref<ZibuEnemySkeleton>(skeleton)] {
        if (falling) falling->Die();
        PostVoice(voice);
    });
    if (deathVfx.empty()) {
        steps.AppendInterval(length);
    } else {
        // The delay is a share of the death animation. With a length of 2 seconds and a delay of
        // 0.25, the effect starts after 0.5 and the remaining wait is 1.5, so the steps after it
        // come at the same time as without an effect.
        const float until = std::clamp(unit.PerformInfo->DelayDeathVFXTime, 0.f, 1.f) * length;
        steps.AppendInterval(until)
            .AppendCallback([=, this] { CreateEnemyEffect(deathVfx, index, EffectPosition::IN_AND_DEFEAT); })
            .AppendInterval(length - until);
    }
    steps.AppendCallback([=, this] {
        // The common effect stands in only when the enemy has none of its own. Bosses go without
        // the common death sound.
        if (deathVfx.empty()) CreateEnemyDefeatEffect(index, isBoss);
        if (!isBoss) PostSe("Play_enemy_death");
    });
    if (skeleton) steps.Append(skeleton->Fade(1, 0, ENEMY_KILLED_TIME));
    steps.AppendCallback([=, this, fallen = engine::Ref<ZibuEnemySkeleton>(skeleton)] {
        stage_.Enemy(index).GetObject().SetActive(false);
        if (fallen) fallen->GetObject().SetActive(false);
        stage_.Enemy(index).SetSkillBar(0);
    });

    const QuestTreasureInfo* treasure =
        stage_._panelController ? stage_._panelController->GetMonsterTreasure(index) : nullptr;
    if (treasure && (treasure->BoxNum >= 1 || treasure->ResourceNum >= 1)) {
        stage_._addBox += treasure->BoxNum;
        stage_._addResource += treasure->ResourceNum;
        // The treasure flies only after the enemy has gone. A box goes before resources: BoxNum 1
        // with ResourceNum 3 flies as a box, though both were added to the totals.
        steps.AppendCallback(
            [this, index, isBox = treasure->BoxNum > 0] { stage_.FlyTreasure(index, isBox); });
    }
    return steps;
}

engine::Sequence EnemyShow::EnemiesKilled(const Flags& killedEnemy) {
    engine::Sequence together(stage_);
    // Inserted at 0, the falls start together, and the whole lasts as long as the longest.
    for (int i = 0; i < BattleStage::Slots; ++i)
        if (killedEnemy[i]) together.Insert(0, CreateEnemyKillAnimation(i));
    return together;
}

// Starts the falls directly; fading the bars and the exit of a boss must be done before, with
// BeforeShowEnemyKilled.
void EnemyShow::ShowEnemyKilled(const Flags& killedEnemy, Action onComplete) {
    EnemiesKilled(killedEnemy).OnComplete(std::move(onComplete));
}

void EnemyShow::EnemiesKilledByItr(const Flags& killedEnemy, engine::Tween seq, Action onComplete) {
    std::vector<int> indices;
    for (int i = 0; i < BattleStage::Slots; ++i)
        if (killedEnemy[i]) indices.push_back(i);
    stage_.StartRoutine(KillAfter(std::move(indices), std::move(seq), true, std::move(onComplete)));
}

// Unlike EnemiesKilledByItr, lets the enemies fall one after another, in the order of the indices.
void EnemyShow::delayPlayKillAnim(std::vector<int> indices, engine::Tween waitSeq, Action onComplete) {
    stage_.StartRoutine(KillAfter(std::move(indices), std::move(waitSeq), false, std::move(onComplete)));
}

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could be dangling after the first co_await.
engine::Routine EnemyShow::KillAfter(std::vector<int> indices, engine::Tween waitFor, bool isTogether,
                                     Action onComplete) {
    co_await engine::Until([waitFor] { return !waitFor.IsActive(); });
    if (!indices.empty()) {
        Flags killed{};
        for (const int index : indices) killed[index] = true;
        const engine::Signal prepared;
        BeforeShowEnemyKilled(killed, [prepared] { prepared.Raise(); });
        // The falls are built only after the bars and boss exits are done. If no boss has an exit
        // to play, the signal has already been raised when this line is reached.
        co_await prepared;

        engine::Sequence falling(stage_);
        for (const int index : indices) {
            engine::Sequence one = CreateEnemyKillAnimation(index);
            if (isTogether) {
                falling.Insert(0, one);
            } else {
                falling.Append(one);
            }
        }
        co_await falling.Ended();
    }
    // Also reached with an empty list, right after the awaited tween has ended.
    if (onComplete) onComplete();
}

}  // namespace game
