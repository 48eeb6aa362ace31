/*
 * Runs the parts of a boss's life around the fight itself: arrival with effects and voice, the
 * stories at entry and exit, and the one-time switch to a second set of animations. Enter starts
 * the arrival on the screen and returns at once; OnEnterAnimeComplete follows when that animation
 * is over and gives the boss its starting features, after the story if one is played. playStory
 * holds storyIsPlaying up for the length of a story, and the exit checks read that flag so that
 * two stories don't overlap. Waiting is done in routines, which work on captured copies of local
 * values.
 */
#include "game/battle/BossTemplate.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "framework/shared/CommonFunc.h"
#include "game/battle/BattleControls.h"
#include "game/battle/BattleScreen.h"
#include "game/battle/BossCondition.h"
#include "game/battle/BossStories.h"
#include "game/sound/PostSound.h"
#include "game/sound/SonqSoundManager.h"

using engine::NextFrame;
using engine::Routine;
using engine::Seconds;

// How bosses enter, leave, and change their mode.
namespace game {
namespace {

bool IsVoicePlaying() {
    const auto* sounds = SonqSoundManager::Instance();
    return sounds && sounds->IsPlaying(SoundType::VOICE);
}

}  // namespace

void BossTemplate::Enter() {
    static constexpr int32_t ComesLate = 90010;

    const ZibuCombatUnit& unit = Unit();
    if (BattleScreen* screen = Screen()) {
        const int32_t enemy = _id;
        // Only this monster gets a random delay. The same delay is used for the animation and for
        // the effect below, so the two stay in step.
        const float delay = unit.MasterId == ComesLate ? CommonFunc::RandomFloat(0, 0.5f) : 0;
        screen->SetDelayEnterAnimTime(enemy, delay);
        screen->EnableBossSkeleton(enemy, true);
        if (unit.PerformInfo && !unit.PerformInfo->InVFx.empty()) {
            const auto play = [screen, enemy, effect = unit.PerformInfo->InVFx] {
                screen->CreateEnemyEffect(effect, enemy, EffectPosition::IN_AND_DEFEAT, [] {});
            };
            const float part = unit.PerformInfo->DelayPlayInVFxTime;
            // With neither a delay nor a share of the animation to wait for, the effect starts in
            // this same call, without a routine.
            if (delay + part > 0) {
                StartRoutine([=]() -> Routine {
                    // DelayPlayInVFxTime is a share of the enter animation, not seconds: an
                    // animation of 2 seconds, a share of 0.5 and a delay of 0.3 give 2 * 0.5 + 0.3
                    // = 1.3 seconds.
                    co_await Seconds(screen->GetEnemyEnterAnimTime(enemy) * part + delay);
                    // Until the boss is moved to its place, it stands far outside of the view.
                    co_await engine::Until([=] { return screen->GetInAndDefatPosition(enemy).x <= 1000; });
                    play();
                });
            } else {
                play();
            }
            if (unit.PerformInfo->IsFadeIn) screen->EnemyFadeIn(enemy, 0.5f);
        }
    }
    // Posted even without a screen. Master id 90010 gives "Play_90010_ASK".
    PostVoice(engine::Format("Play_{0}_ASK", unit.MasterId));
}

void Boss00000::Enter() {
    BossTemplate::Enter();
    if (BattleScreen* screen = Screen()) screen->BackgroundInvertFlash();
    static constexpr engine::SoundId Arrival = 559117320;  // an event without a name
    PostSe(Arrival);
}

void BossTemplate::OnEnterAnimeComplete(bool isPlayStory, Action done) {
    // Keeps the boss alive: during the story, the next wave may replace its unit.
    const auto self = Unit().Boss;
    // Holds everything that must wait for the story, so that each of the three paths below ends in
    // the same steps. The caller's action runs before features and skill are added.
    const auto afterStory = [this, self, done = std::move(done)] {
        if (BattleScreen* screen = Screen()) screen->EnableBossRect(_id, true);
        if (done) done();
        ZibuCombatUnit& unit = Unit();
        if (appearAction == 1) onActionChange1Occured();
        if (appearAction == 2) {
            // With the default combo of 1, only the first erase of a turn is halved: 200 damage
            // becomes 100, while the second erase keeps its full 200.
            static constexpr BossFeatureDamage::Ratios Half{0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f};
            AddBossFeature(std::make_unique<BossConditionActionAllPass>(combatManager, unit),
                           std::make_unique<BossFeatureComboDamage>(unit, Half, 0.5f));
        }
        if (appearSkill > 0) UseSkillSoon(appearSkill);
    };
    // Without a quest row there is no story id to play, so the boss goes straight on.
    if (!isPlayStory || !questMst) {
        afterStory();
    } else if (!IsVoicePlaying()) {
        playStory(questMst->BossStoryIn, afterStory);
    } else {
        // The story waits until the voice, such as the one posted by Enter, has ended.
        StartRoutine([this, self, afterStory]() -> Routine {
            co_await NextFrame();
            co_await engine::Until([] { return !IsVoicePlaying(); });
            playStory(questMst->BossStoryIn, afterStory);
        });
    }
}

// Each time the condition comes true, the boss moves to slot _id of formation 10, 11 or 12, but
// not to the one drawn last.
void BossTemplate::onActionChange1Occured() {
    AddBossFeature(
        std::make_unique<BossConditionActionBeAttacked>(combatManager, Unit()),
        std::make_unique<BossFeaturePositionChange>(Unit(), _id, std::vector<int32_t>{10, 11, 12}));
}

void BossTemplate::playStory(int32_t storyId, Action done) {
    // Set before the story is started: if the story ended within the call, setting it afterwards
    // would leave the flag up for good.
    storyIsPlaying = true;
    const auto* controls = combatManager.Get<BattleControls>();
    BossStories::Get().EnterBossStory(storyId, controls && controls->IsAutoPlay(),
                                      combatManager.Guard([this, self = Unit().Boss, done = std::move(done)] {
                                          // Cleared before done runs, so that done may start
                                          // another story without having its flag wiped out here.
                                          storyIsPlaying = false;
                                          if (done) done();
                                      }));
}

// The action runs exactly once on either path: at once without a quest row, otherwise handed on to
// playStory. Whether the story can be played is not asked here but in IsPlayStoryOnExit.
void BossTemplate::OnExit(Action done) {
    if (questMst) {
        playStory(questMst->BossStoryOut, std::move(done));
    } else if (done) {
        done();
    }
}

bool BossTemplate::IsPlayStoryOnExit() const {
    return questMst && !storyIsPlaying && BossStories::Get().CanPlayStory(questMst->BossStoryOut);
}

// Finds the boss whose exit story is due once the enemy with the index killed has fallen, or null.
// That enemy counts as fallen whatever its state says. With enemies 0, 1 and 2 and killed = 2, an
// enemy 0 that is still up gives null; if 0 and 1 are down, the first valid boss in list order is
// taken.
std::shared_ptr<BossTemplate> BossTemplate::DueToExit(const ZibuCombatManager& combat, int32_t killed) {
    std::shared_ptr<BossTemplate> due;
    for (const ZibuCombatUnit& enemy : combat.Enemies) {
        if (enemy.Index != killed && enemy.IsOk()) return nullptr;
        if (!enemy.IsValid || !enemy.IsBoss || !enemy.Boss) continue;
        if (enemy.Index != killed && enemy.Boss->storyIsPlaying) return nullptr;
        if (!due) due = enemy.Boss;
    }
    return due && due->IsPlayStoryOnExit() ? due : nullptr;
}

void BossTemplate::onChangeMode(float& wait) {
    if (isChangeMode != ModeChangeState::NEED_CHANGE) return;
    // Marked before the screen is looked up, so a repeated call does nothing, even if there was no
    // screen to show the change.
    isChangeMode = ModeChangeState::CHANGED;
    BattleScreen* screen = Screen();
    if (!screen) return;
    const ZibuCombatUnit& unit = Unit();
    const int32_t enemy = _id;
    const float change = screen->GetEnemyAnimDuration("change", enemy);
    if (change > 0 && unit.IsOk()) {
        // Only ever lengthens the caller's wait: 0.8 with a change of 1.5 becomes 1.5, but 2 stays
        // 2.
        wait = std::max(wait, change);
        screen->PlayEnemyAnim(enemy, "change", false, 0);
        if (const auto pattern = unit.AttackPattern) {
            pattern->OverrideAttackAnim = "attack2";
            pattern->OverrideIdleAnim = "idle2";
            // While the change plays, a hit asks for "change" too and so doesn't switch to another
            // animation. The routine puts "damage2" in its place once the change is over.
            pattern->OverrideDamageAnim = "change";
            StartRoutine([pattern, change]() -> Routine {
                co_await Seconds(change);
                pattern->OverrideDamageAnim = "damage2";
            });
        }
    }
    if (!unit.PerformInfo || unit.PerformInfo->ChangeModeVFx.empty()) return;
    const auto play = [screen, enemy, effect = unit.PerformInfo->ChangeModeVFx] {
        screen->CreateEnemyEffect(effect, enemy, EffectPosition::HIT, [] {});
    };
    if (const float part = unit.PerformInfo->DelayChangeVFXTime; part > 0) {
        // Again a share of the animation: a change of 2 seconds and a share of 0.25 start the
        // effect after 0.5 seconds.
        StartRoutine([play, seconds = change * part]() -> Routine {
            co_await Seconds(seconds);
            play();
        });
    } else {
        play();
    }
}

}  // namespace game
