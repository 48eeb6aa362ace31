/*
 * Plays named particle effects through ZibuEffectController and checks when they report, which way
 * they point and what stays in the container. The fixture puts small particle files and effect
 * layouts into the driver's resources. Make() then builds a controller from layout text and keeps
 * it in player, which Container() reads. Time passes when a test calls driver.Run() or Step(), so
 * a callback from Tell() can record the moment at which it came. The last test plays the game's
 * own effects by name.
 */
#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "game/battlescreen/EffectNames.h"
#include "game/battlescreen/ZibuEffectController.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Vec2;

namespace {

class EffectPlayer : public testing::Test {
protected:
    EffectPlayer() {
        AddGameClasses();
        driver.AddResource("motion/One.particles", "duration 1\nrate 10\nlife 0.2\n");
        driver.AddResource("motion/Loop.particles", "duration 0.5 loop\nrate 10\nlife 0.2\n");
        AddTemplate("Plain", "", "emitter='One'");
        AddTemplate("High", "CompleteTime='0.4'", "emitter='One'");
        AddTemplate("Loop", "", "emitter='Loop'");
    }

    void AddTemplate(const std::string& name, const std::string& settings, const std::string& particles) {
        driver.AddResource("layouts/Asset/Vfx/Particle/" + name + ".xml",
                           engine::Format("<EffectSetting {0}><Particles plays='false' {1}/></EffectSetting>",
                                          settings, particles));
    }

    ZibuEffectController& Make(const std::string& settings = {}) {
        const std::string layout = "<ZibuEffectController " + settings +
                                   "><Object name='_effectContainer' scale='8.8'/></ZibuEffectController>";
        player = engine::Layout::Parse(layout, "test")->Instantiate()->Get<ZibuEffectController>();
        return *player;
    }
    engine::Object& Container() { return *player->GetObject().Find("_effectContainer"); }

    // The clock is read when Tell() is called, not when the callback runs, so it belongs right
    // where the effect begins. One decimal, as in "done 0.4", hides the fraction of a frame by
    // which a callback may be late.
    std::function<void()> Tell(const std::string& what = "done") {
        const double start = engine::Clock::Time();
        return
            [=, this] { told.push_back(engine::Format("{0} {1:0.0}", what, engine::Clock::Time() - start)); };
    }

    Driver driver;
    ZibuEffectController* player = nullptr;
    std::vector<std::string> told;
};

TEST_F(EffectPlayer, CallsBackExactlyOnceForEachKindOfEffect) {
    // A timeScale of -1 leaves the effect its own time: 1 s for Plain, CompleteTime for High, one
    // pass for Loop. A positive one multiplies the length: 1 * 2 = 2.0 and 0.5 * 3 = 1.5. A
    // missing or empty name returns null, yet the callback still has to come.
    const struct {
        const char* effect;
        float timeScale;
        const char* told;
        bool isThere;
    } cases[] = {
        {"Plain", -1, "done 1.0", true}, {"High", -1, "done 0.4", true}, {"Plain", 2, "done 2.0", true},
        {"Loop", -1, "done 0.5", true},  {"Loop", 3, "done 1.5", true},  {"Missing", -1, "done 0.0", false},
        {"", -1, "done 0.0", false},
    };
    for (const char* settings : {"_isRecycle='true'", "_isRecycle='false'"}) {
        ZibuEffectController& effects = Make(settings);
        for (const auto& [effect, timeScale, expected, isThere] : cases) {
            SCOPED_TRACE(engine::Format("{0} {1} {2}", settings, effect, timeScale));
            told.clear();
            EXPECT_EQ(effects.BeginEffect(effect, {}, Tell(), timeScale) != nullptr, isThere);
            EXPECT_TRUE(told.empty());  // never inside the call
            driver.Run(3.5);
            EXPECT_EQ(told, std::vector<std::string>{expected});
        }
    }
    // Container() belongs to the controller of the second pass, the one with _isRecycle false.
    EXPECT_EQ(Container().ChildCount(), 0);  // nothing is kept without a pool
}

TEST_F(EffectPlayer, AReusedEffectIsLikeANewOne) {
    ZibuEffectController& effects = Make();
    EffectSetting* first = effects.BeginSkillEndVfx("High", {}, true);
    first->SetTimeScale(0.1f);  // so that its high point counts no more
    first->GetObject().place.SetRotation(30);
    driver.Run(1.5);

    // The first effect is over by now, so the pool hands out the same object again. Its time scale
    // of 0.1 and rotation of 30 must not survive that: Duration() is 1 again, and the callback
    // comes at CompleteTime.
    EffectSetting* again = effects.BeginEffect("High", {5, 5}, Tell());
    EXPECT_EQ(again, first);
    EXPECT_EQ(again->Duration(), 1);
    EXPECT_EQ(again->GetObject().place.Rotation(), 0);
    EXPECT_EQ(again->GetObject().place.Scale(), (Vec2{1, 1}));
    driver.Run(1.5);
    EXPECT_EQ(told, std::vector<std::string>{"done 0.4"});

    // While it plays, another one is made; both are there for the next two.
    effects.BeginEffect("High", {});
    effects.BeginEffect("High", {});
    driver.Run(1.5);
    // The first of the two calls took the idle effect and the second found none free, hence two
    // children and not three.
    EXPECT_EQ(Container().ChildCount(), 2);
    player->OnLowMemory();
    driver.Step();
    EXPECT_EQ(Container().ChildCount(), 0);
}

TEST_F(EffectPlayer, PreloadingEndsThoughEffectsAreMissingOrLoop) {
    AddTemplate("UI/FxPieceMatchRed01", "", "emitter='One'");
    AddTemplate("UI/FxPieceLinkDark01", "", "emitter='Loop'");
    // Of the two templates added here one runs for 1 s and the other loops without an end. The
    // callback waits for neither and comes at 0.5 s.
    Make().PreloadEraseEffect(Tell());
    driver.Run(3);
    EXPECT_EQ(told, std::vector<std::string>{"done 0.5"});
    told.clear();
    // Without a pool the callback runs inside the call: no time passes before the check.
    Make("_isRecycle='false'").PreloadEraseEffect(Tell());
    EXPECT_EQ(told.size(), 1u);
}

TEST_F(EffectPlayer, OneEffectSurroundsAFullGaugeUntilItIsStopped) {
    AddTemplate("UI/FxChargeMAXLightningBlue01", "", "emitter='Loop'");
    ZibuEffectController& effects = Make();
    for (const int member : {1, 1, 3}) effects.BeginMaxEffect({}, ZibuAttribute::Water, member);
    driver.Run(2);
    EXPECT_EQ(Container().ChildCount(), 2);
    // Member 0 has no effect and 3 is stopped twice; both must be harmless. A stopped effect
    // leaves the container altogether, although this controller pools others.
    for (const int member : {0, 1, 3, 3}) effects.StopMaxEffect(member);
    driver.Step();
    EXPECT_EQ(Container().ChildCount(), 0);
}

// Effects between two places are drawn downwards, from the first to the second. A trail is drawn upwards,
// from the gauge to the piece.
TEST_F(EffectPlayer, EffectsPointFromOnePlaceToTheOther) {
    AddTemplate("UI/SkillGaugeTarget/FxChargeTrailRed01", "", "emitter='One'");
    ZibuEffectController& effects = Make();
    const auto end = [](const EffectSetting& effect, Vec2 drawn) {
        return effect.GetObject().place.ToWorld() * drawn - effect.GetObject().place.WorldPosition();
    };
    // All three offsets are 10 long. A point drawn 10 / 8.8 below the origin is 10 units away
    // after the container's scale, so once the effect is turned it must land on the offset itself,
    // such as (-6, -8).
    for (const Vec2 to : {Vec2{0, 10}, Vec2{10, 0}, Vec2{-6, -8}}) {
        const Vec2 reached = end(*effects.BeginEffect("Plain", {3, 4}, Vec2{3, 4} + to), {0, -10 / 8.8f});
        EXPECT_NEAR(reached.x, to.x, 0.001f);
        EXPECT_NEAR(reached.y, to.y, 0.001f);
    }
    // From (-78, -74) to (0, 30) is (78, 104), a length of 130. The point tested below lies 65
    // units up, so it reaches the end only if the trail is also stretched by 2.
    effects.BeginSkillChargeBeam({0, 30}, ZibuAttribute::Fire, {-78, -74});
    // The loop above left children 0 to 2, so the beam is child 3.
    const Vec2 reached = end(*Container().Child(3).Get<EffectSetting>(), {0, 65 / 8.8f});
    EXPECT_NEAR(reached.x, 78, 0.01f);
    EXPECT_NEAR(reached.y, 104, 0.01f);
}

TEST_F(EffectPlayer, EveryEffectOfTheBattleIsThere) {
    std::vector<std::string_view> names{
        "Boss/08_Asura/FxBossRedChangePowerSmoke01",
        "Boss/08_Asura/FxBossRedChangeSpeedSmoke01",
        "Boss/10_Sandworm/FxBossLightSandSmoke01",
        "Boss/10_Sandworm/FxBossLightSandSmoke02",
        "EnermyBoss/FxBossAppear01",
        "EnermyBoss/FxBossDefeat01",
        "EnermyBoss/FxEnemyAppear01",
        "EnermyBoss/FxEnemyDefeat01",
        "Fever/FxFeverActivFrame01",
        "Fever/FxFeverActivTap01",
        "Fever/FxFeverChageSpark01",
        "Item/FxItemSkillCureWheel01",
        "Skill/Recovery/FxSkillHealRecoverySS01",
        "UI/FxGuestSkillTap01",
        "UI/FxSkillStartTap01",
        "UI/SuperPieces/Blaster/FxSPBlasterActiveNoAttri01",
        "UI/SuperPieces/Blaster/FxSPBlasterFlareNoAttri01",
        "UI/SuperPieces/Blaster/FxSPHyperBlasterActiveNoAttri01",
        "UI/SuperPieces/Bomb/FxSPBombActiveNoAttri01",
        "UI/SuperPieces/Bomb/FxSPHyperBombActiveNoAttri01",
        "UI/SuperPieces/Bomb/FxSPXBombActiveNoAttri01",
    };
    for (const EffectsByAttribute& table :
         {chargeEffectName, maxSkillEffectName, skillChargeTrailName, skillChargeHitName,
          skillChargeSwirlName, skillChargeDeathName, matchEffectName, linkEffectName, feverClearEffect,
          pieceTrailEffect, hitEffectName[0][0], hitEffectName[0][1], hitEffectName[1][0],
          hitEffectName[1][1], enemyChargeName, cutinEffectName})
        names.insert(names.end(), table.begin(), table.end());
    ZibuEffectController& effects = Make();
    for (const std::string_view name : names) {
        // A table may leave an attribute without an effect. BeginEffect() returns null for an
        // empty name, which would fail the assertion below.
        if (name.empty()) continue;
        EffectSetting* effect = effects.BeginEffect(name, {});
        ASSERT_TRUE(effect) << name;
        EXPECT_GT(effect->Duration(), 0) << name;
        driver.Step(6);
        int shown = 0;
        for (const auto* particles : effect->GetObject().GetAllBelow<engine::Particles>())
            shown += particles->Count();
        EXPECT_GT(shown, 0) << name;
        effect->Stop();
    }
}

}  // namespace
