/*
 * Throws random input at a three-wave battle and checks that the screen keeps up with the fighters
 * and that the battle can still be brought to an end. One seeded generator makes the choices: a
 * first loop acts and now and then compares the display with the units, and a second loop taps its
 * way out. The battle may vanish after an action, so `battle` is tested again before later use.
 */
#include <random>

#include "game/battlescreen/ZibuUiController.h"
#include "tests/game/battlescreen/WholeQuest.h"

using namespace game;

namespace {

// Random taps, long presses, paths and back keys during a battle.
class WildBattle : public WholeQuest, public testing::WithParamInterface<int> {
protected:
    // Gives 0 to count - 1; `count` must be above zero.
    int Any(int count) { return static_cast<int>(random() % count); }
    engine::Vec2 AnywhereOnTheBoard() { return {static_cast<float>(Any(640)), static_cast<float>(Any(500))}; }
    void DoSomething() {
        const auto buttons = driver.Buttons();
        // Of eight outcomes, 0 is the back key, 1 to 3 a drag over the board, and 4 to 7 a button,
        // if there is one.
        const int what = Any(8);
        if (what == 0) {
            driver.PressBack();
        } else if (what < 4) {
            driver.Press(AnywhereOnTheBoard());
            // Up to eight moves with the finger down, then a hold of up to 0.9 seconds before it
            // is lifted.
            for (int way = Any(9); way > 0; --way) {
                driver.Move(AnywhereOnTheBoard());
                driver.Step(Any(3));
            }
            driver.Run(Any(4) * 0.3);
            driver.Release();
        } else if (!buttons.empty()) {
            driver.Tap(buttons[Any(static_cast<int>(buttons.size()))]);
        }
        driver.Run(Any(4) * 0.2);
    }

    // Whenever the player may act, the screen shows the fighters as they are.
    void LookAround() {
        driver.RunUntil([&] { return !battle || battle->IsAcceptInput(); }, 8);
        driver.Run(1.2);  // until all animations are over
        // The wait above may have run out or the battle may have ended; there is nothing settled
        // to compare then.
        if (!battle || !battle->IsAcceptInput()) return;
        const auto& combat = *battle->Get<ZibuCombatManager>();
        const auto& screen = *battle->Get<ZibuUiController>();
        for (int i = 0; i < ZibuUiController::Slots; ++i) {
            SCOPED_TRACE(i);
            const ZibuCombatUnit &enemy = combat.Enemies[i], &member = combat.Players[i];
            const EnemyDisplay& display = screen.Enemy(i);
            EXPECT_EQ(display.GetObject().IsActiveSelf(), enemy.IsOk());
            if (enemy.IsOk()) {
                EXPECT_NEAR(display._enemyHpBar->Fill(), enemy.HpRatio(), 0.02);
                EXPECT_EQ(display._enemyAtkCount->GetText(), std::to_string(enemy.CurrAp));
                EXPECT_EQ(display._enemySkillLock->IsActiveSelf(), combat.SelectedEnemy() == i);
                EXPECT_TRUE(ShowsBuffs(display._enemyBuffIcons, enemy));
            }
            const PlayerCard& card = screen.Card(i);
            EXPECT_NEAR(card.Hp(), member.IsAlive() ? member.HpRatio() : 0, 0.02);
            EXPECT_TRUE(ShowsBuffs(card._playerBuffIcon, member));
        }
    }
    // Icons follow the order of the unit's buffs. One with no turns left keeps its place but is
    // hidden: turns of 2, 0 and 3 must show as on, off, on. Places beyond the last buff, and those
    // of a unit that is not OK, must be off.
    static bool ShowsBuffs(const engine::Fields<BuffIcon>& icons, const ZibuCombatUnit& unit) {
        const int places = std::min(icons.Count(), 5);
        auto buff = unit.BuffAttached.begin();
        for (int place = 0; place < places; ++place) {
            const bool isThere = unit.IsOk() && buff != unit.BuffAttached.end();
            if (icons[place]->GetObject().IsActiveSelf() != (isThere && buff->CurrTurn > 0)) return false;
            if (isThere) ++buff;
        }
        return true;
    }

    // Seeded from the test parameter, so each run draws the same numbers.
    std::mt19937 random{static_cast<unsigned>(GetParam())};
};

TEST_P(WildBattle, ItCanAlwaysBeEnded) {
    constexpr int32_t ThreeWaves = 103;
    Change([](Msg::PlayerData& player) { player.mutable_quest()->set_current_quest_id(ThreeWaves); });
    ASSERT_NO_FATAL_FAILURE(Begin(ThreeWaves));
    for (int i = 0; i < 150 && battle; ++i) {
        // Filled gauges and fever bring skills and fever into play more often than random taps
        // alone would.
        if (Any(6) == 0) battle->Get<ZibuCombatManager>()->Players[Any(5)].SkillGauge = 100;
        if (Any(30) == 0 && battle->IsAcceptInput()) battle->ForceTutorialFeverMax();
        if (Any(5) == 0) battle->SetAutoplay(Any(3) > 0);
        DoSomething();
        if (i % 5 == 0) LookAround();
    }
    for (int i = 0; i < 200 && battle; ++i) {
        // Tried in this order, one successful tap a round, so that a dialog is answered before
        // auto is touched.
        for (const char* way : {"_buttonNext", "_noButton", "_homeButton", "_okButton", "_btnClose",
                                "BlankButton", "_autoButton"})
            if (driver.Tap(way)) break;
        driver.Run(1.5);
    }
    EXPECT_FALSE(battle) << "where one sees " << testing::PrintToString(driver.Texts());
}
// The upper end is excluded: the seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(, WildBattle, testing::Range(1, 4));

}  // namespace
