/*
 * Checks which animation an enemy's figure plays over time, and when its callbacks come. Two
 * figures are written as text: Whole has all the animations used here and a hit point, Still has
 * just idle. Make() puts a ZibuEnemySkeleton on one of them, and the tests advance the clock and
 * ask Playing() for the current animation. The counters entered and ended show that a callback
 * came, and came once.
 */
#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "engine/assets/Layout.h"
#include "game/battle/ZibuAttackPattern.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battlescreen/ZibuEnemySkeleton.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Vec2;

namespace {

class EnemySkeleton : public testing::Test {
protected:
    EnemySkeleton() {
        AddGameClasses();
        // Each animation is 1 s long and moves nothing, so the times in the tests follow from the
        // speed alone: an attack at speed 2 is over after 0.5 s.
        std::string figure = "part body 0,0\npoint hit 0,100 on body\n";
        for (const char* animation : {"idle", "attack", "damage", "skill", "defeat", "in", "rage", "idle2"})
            figure += std::string("animation ") + animation + "\n  body x 0:0 1:0\n";
        driver.AddResource("motion/Whole.figure", figure);
        driver.AddResource("motion/Still.figure", "part body 0,0\nanimation idle\n  body x 0:0 1:0\n");
    }

    ZibuEnemySkeleton& Make(const std::string& figure, bool isBoss = false) {
        engine::Object& made =
            *engine::Layout::Parse("<Figure figure='" + figure + "' pos='10 20'/>", "test")->Instantiate();
        auto& skeleton = made.Add<ZibuEnemySkeleton>();
        // Set before the first step, in which a boss is moved off the screen to wait for its
        // entry.
        skeleton.IsBoss = isBoss;
        skeleton.OnEnterComplete = [this] { ++entered; };
        return skeleton;
    }
    static std::string Playing(const ZibuEnemySkeleton& skeleton) {
        return skeleton.GetObject().Get<engine::Figure>()->Current()->Name();
    }

    Driver driver;
    int entered = 0, ended = 0;
};

TEST_F(EnemySkeleton, ReturnsToTheIdleAnimation) {
    ZibuEnemySkeleton& skeleton = Make("Whole");
    driver.Step();
    EXPECT_EQ(Playing(skeleton), "idle");
    skeleton.Attack(2, [this] { ++ended; });
    driver.Run(0.4);
    EXPECT_EQ(Playing(skeleton), "attack");
    driver.Run(0.2);
    EXPECT_EQ(Playing(skeleton), "idle");
    EXPECT_EQ(ended, 1);

    // A looping animation also ends after one pass. One that has been replaced doesn't end its successor.
    skeleton.PlayAnim("skill", true, 0.5f, 1);
    driver.Run(0.6);
    EXPECT_EQ(Playing(skeleton), "idle");
    skeleton.PlayAnim("rage", false, 0, 1);
    driver.Run(0.9);
    skeleton.Damage(1);
    // The replaced "rage" would have ended at 1 s. The clock now stands at 1.1 s after its start,
    // and "damage" must still be playing.
    driver.Run(0.2);
    EXPECT_EQ(Playing(skeleton), "damage");
    // An animation that is already playing is refused, just like one the figure doesn't have.
    EXPECT_FALSE(skeleton.PlayAnim("damage", false, 0, 1));
    EXPECT_FALSE(skeleton.PlayAnim("unknown", false, 0, 1));

    // A boss that moves falls, and comes in somewhere else.
    skeleton.PlayAnim("defeat", false, 0, 1);
    driver.Run(1.5);
    EXPECT_EQ(Playing(skeleton), "defeat");
    skeleton.PlayAnim("in", false, 0.5f, 1);
    driver.Run(0.6);
    EXPECT_EQ(Playing(skeleton), "idle");

    skeleton.Die([this] { ++ended; });
    driver.Run(3);
    EXPECT_EQ(Playing(skeleton), "defeat");
    EXPECT_EQ(ended, 2);
}

TEST_F(EnemySkeleton, AttackPatternsReplaceAnimations) {
    ZibuEnemySkeleton& skeleton = Make("Whole");
    auto& combat = skeleton.GetObject().Add<ZibuCombatManager>();
    const auto pattern = std::make_shared<ZibuAttackPattern>(combat.Enemies[0], combat);
    pattern->OverrideIdleAnim = "idle2";
    pattern->OverrideDamageAnim = "rage";
    skeleton.AttackPattern = pattern;
    driver.Step();
    skeleton.Damage(4);  // always at its own speed
    // At the speed of 4 passed in, the animation would be over after 0.25 s. It still plays at 0.9
    // s, so that speed isn't used.
    driver.Run(0.9);
    EXPECT_EQ(Playing(skeleton), "rage");
    driver.Run(2.5);
    EXPECT_EQ(Playing(skeleton), "idle2");
    EXPECT_EQ(skeleton.GetAttackDuration(), 1);
    pattern->OverrideAttackAnim = "unknown";
    EXPECT_EQ(skeleton.GetAttackDuration(), 0);
}

TEST_F(EnemySkeleton, ABossWaitsOffTheScreenForItsEntry) {
    const Vec2 place{10, 20};
    const struct {
        const char* what;
        float delay;
        bool isBroken;
        double entered;  // seconds
    } cases[] = {{"at once", 0, false, 1}, {"later", 0.5f, false, 1.5}, {"broken off", 0, true, 0}};
    for (const auto& [what, delay, isBroken, time] : cases) {
        SCOPED_TRACE(what);
        entered = 0;
        ZibuEnemySkeleton& boss = Make("Whole", true);
        boss.DelayPlayAnimTime = delay;
        driver.Step();
        EXPECT_GT(boss.GetObject().place.WorldPosition().x, 5000);
        if (isBroken) boss.PlayAnim("rage", false, 0, 1);
        driver.Run(delay + 0.05);
        EXPECT_EQ(boss.GetObject().place.WorldPosition(), place);
        // Brings the clock to 0.05 s before the entry ends: with a delay of 0.5 that is 0.55 + 0.9
        // = 1.45 of 1.5 s. For the broken entry the difference is negative and becomes 0, as its
        // callback is expected already.
        driver.Run(std::max(time - delay - 0.1, 0.0));
        EXPECT_EQ(entered, isBroken ? 1 : 0);
        driver.Run(2);
        EXPECT_EQ(entered, 1);
        EXPECT_EQ(Playing(boss), "idle");
    }
}

TEST_F(EnemySkeleton, MissingAnimationsEndAtOnce) {
    // Without an "in" animation the boss stays in its place. Attack and Die report inside the
    // call, since no time passes before the check, and without a hit point HitPos() gives the
    // figure's own position.
    ZibuEnemySkeleton& boss = Make("Still", true);
    driver.Step();
    EXPECT_EQ(boss.GetObject().place.WorldPosition(), (Vec2{10, 20}));
    boss.Attack(1, [this] { ++ended; });
    boss.Die([this] { ++ended; });
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(boss.HitPos(), (Vec2{10, 20}));
}

TEST_F(EnemySkeleton, FlashesAsLongAsItIsHit) {
    ZibuEnemySkeleton& skeleton = Make("Whole");
    const auto isFlashing = [&] {
        const engine::Material& look = skeleton.Get<engine::Figure>()->GetMaterial();
        return look.look == engine::Material::Look::Silhouette && look.phase > 0;
    };
    const struct {
        float duration;
        double seconds;
    } cases[] = {{0, 0}, {0.6f, 0.6}, {1, 1.2}};
    for (const auto& [duration, seconds] : cases) {
        skeleton.FlashMultipleTime(duration);
        EXPECT_EQ(isFlashing(), duration > 0);
        if (duration > 0) {
            driver.Run(seconds - 0.05);
            EXPECT_TRUE(isFlashing()) << duration;
        }
        driver.Run(0.1);
        EXPECT_FALSE(isFlashing()) << duration;
    }
}

}  // namespace
