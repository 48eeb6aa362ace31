/*
 * Calls single steps of the battle screen on a scripted fight and checks the objects, texts and
 * pictures that result. OpenFight comes first, then units are put into combat, then the screen
 * sets them up and shows them; a unit changed later is seen only after another update. Count gives
 * a step its callback, Wait lets time pass until it is called and tells how long that took, and
 * done tells how often it was called. The controls note in asked what the buttons request, and a
 * test decides through accepts whether input is allowed.
 */
#include <gmock/gmock.h>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/Records.h"
#include "engine/base/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/system/System.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ZibuItemController.h"
#include "game/battlescreen/BattleGround.h"
#include "tests/game/battlescreen/ScriptedBattle.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Adds nothing to its base; it only gives these tests a suite of their own.
class ScreenTest : public ScriptedBattle {};

// A battle opens as its controller opens it, and each step reports its end once.
TEST_F(ScreenTest, ABattleOpens) {
    // An assertion that fails inside OpenFight leaves only that function. The wrapper ends the
    // test too, before it uses a screen that isn't there.
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    // Makes a gap in the team, whose place must later show the empty card instead of a fighter.
    combat->Players[3].IsValid = false;
    screen->SetupCombatPlayers();
    screen->BeginPuzzle(Count());
    driver.Run(0.5);
    driver.KeepPicture("battle-01-cover");
    // Half a second has been spent on the picture, so the whole cover lasts 2.
    EXPECT_NEAR(Wait(), 1.5, 0.05);

    screen->PlayerShowUp(Count());
    EXPECT_NEAR(Wait(), 0.5, 0.05);
    EXPECT_FALSE(Find("PlayerCard3/Group/Card").IsActiveSelf());
    EXPECT_TRUE(Find("PlayerCard3/Group/CardEmpty").IsActiveSelf());
    driver.KeepPicture("battle-02-team");

    // The enemies join only now, after the team has shown up, as in a real opening.
    AddEnemy(0, 10001);
    AddEnemy(1, 10008);
    AddEnemy(2, 10015).SkillId = 50001;
    screen->SetupCombatEnemies();
    screen->BeginInitialHexagonFlash();
    driver.Run(0.2);
    driver.KeepPicture("battle-03-hexagons");

    // With -1 the banner announces the fight, and from 0 on it announces a wave.
    screen->ShowWaveInfo(-1, Count(), false);
    driver.Run(0.5);
    driver.KeepPicture("battle-04-fight");
    Wait(2);
    screen->ShowWaveInfo(0, Count(), false);
    driver.Run(0.5);
    driver.KeepPicture("battle-05-wave");
    Wait(2);
    screen->MoveBackgroundInit(Count());
    Wait(3);
    screen->EnemyShowupAnimation(Count());
    driver.Run(0.35);
    driver.KeepPicture("battle-06-enemies-come");
    // The entry takes 0.7 in all, of which 0.35 passed before the picture.
    EXPECT_NEAR(Wait(), 0.7 - 0.35, 0.05);
    // Time goes on after the callback, so that a second call would be noticed.
    driver.Run(1.2);
    EXPECT_EQ(done, 1);
    driver.KeepPicture("battle-07-fight");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
}

// The battle waits for each banner, so the callback is called even when the clip has no event for it, or is
// missing.
TEST_F(ScreenTest, BannersEndWithTheirClips) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    auto& animator = *Find("_waveBanner").Get<engine::Animator>();
    // This clip fades a strip in within 0.5 and has no event, so only its length can tell when it
    // is over. It is also the only state: wave 0 finds Wave1Animation, but wave 7 finds nothing.
    animator.SetMotion(engine::Motion::Parse("state Wave1Animation\n    Strip  alpha  0:0  0.5:1\n"));
    screen->ShowWaveInfo(0, Count(), false);
    EXPECT_NEAR(Wait(1), 0.5, 0.05);
    screen->ShowWaveInfo(7, Count(), false);
    // Without a clip there is nothing to wait for, and the battle goes on at once.
    EXPECT_NEAR(Wait(1), 0, 0.05);
    // The first banner's end must not call the second callback as well.
    driver.Run(1);
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(Find("_waveBanner").IsActiveSelf());
}

// Bosses come in by animations of their own. The fight begins once, after the last of them.
TEST_F(ScreenTest, AllBossesAreWaitedFor) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    screen->SetupCombatPlayers();
    AddEnemy(0, 10001);
    for (int slot : {1, 2}) {
        // Slots 1 and 2 give the ids 10006 and 10012.
        ZibuCombatUnit& boss = AddEnemy(slot, 10000 + 6 * slot);
        boss.IsBoss = true;
        boss.Boss = std::make_shared<Boss00000>(slot, *combat);
    }
    screen->SetupCombatEnemies();
    // BeginPuzzle isn't called here, so the cover is taken away by hand. Several tests below do
    // the same.
    Find("_initialFade").SetActive(false);
    screen->EnemyShowupAnimation(Count());
    driver.Run(0.5);
    // Holds one boss on his way in. The other enemies arrive meanwhile, yet the callback must not
    // come before he does.
    screen->Skeleton(2)->Stun(true);
    driver.Run(2);
    driver.KeepPicture("battle-08-bosses");
    EXPECT_EQ(done, 0);  // one of them is still on his way
    screen->Skeleton(2)->Stun(false);
    Wait(4);
    // Long enough for a callback per boss to show up, if there were one.
    driver.Run(3);
    EXPECT_EQ(done, 1);
    for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(screen->Enemy(slot).GetObject().IsActive()) << slot;

    // One of them goes elsewhere, and is tapped where he stands.
    constexpr int32_t Formation = 3, FreePlace = 4;
    // The figure leaves its usual place, and the tap below aims at its present position. Selecting
    // slot 1 shows that the area for taps has moved along.
    screen->SetEnemyPosition(1, Formation, FreePlace);
    driver.Step();
    driver.Tap(engine::Camera::Main()->WorldToScreen(screen->Skeleton(1)->HitPos()));
    EXPECT_EQ(combat->SelectedEnemy(), 1);
}

// A boss who is changing his place or about to enter stays out of view when the window changes.
TEST_F(ScreenTest, ABossOutOfViewStaysThereInAnyWindow) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    screen->SetupCombatPlayers();
    AddEnemy(0, 10001);
    AddEnemy(1, 10012).IsBoss = true;
    screen->SetupCombatEnemies();
    // The boss waits for 1 before he enters. The window changes after about 0.6, while he is still
    // outside.
    screen->SetDelayEnterAnimTime(1, 1);
    for (int slot : {0, 1}) screen->EnableBossSkeleton(slot, true);
    driver.Run(0.5);
    // Far outside any window, as for a boss who is between two places.
    screen->SetEnemyPosition(0, {10000, 10000, 0});
    // The camera is off its resting place when the window changes, and the new view must not keep
    // that offset.
    screen->ShakeCamera();
    driver.Run(0.1);
    engine::System::SetResolution(400, 1136, false);
    driver.Step(2);
    const auto* camera = engine::Camera::Main();
    EXPECT_NEAR(camera->ScreenToWorld({0, 0}).y, -50, 0.1f) << "the board's lower edge stays at the screen's";
    // A figure is at home when it stands on the feet of its own display, wherever the layout has
    // put that in this window.
    const auto isAtHome = [&](int slot) {
        const engine::Vec2 feet = screen->Enemy(slot)._enemyCardEmpty->place.WorldPosition();
        return (screen->Skeleton(slot)->GetObject().place.WorldPosition() - feet).Length() < 0.1f;
    };
    for (int slot : {0, 1}) EXPECT_GT(screen->Skeleton(slot)->GetObject().place.WorldPosition().x, 1000);
    // Now the delay is over, and the boss must arrive at the place that fits the new window, not
    // the old one.
    driver.Run(1);
    EXPECT_TRUE(isAtHome(1));
    screen->SetEnemyPosition(0, 3, 0);
    EXPECT_TRUE(isAtHome(0));
}

// Effects for a whole side play amid its fighters, whatever the window's proportions are.
TEST_F(ScreenTest, AnEffectForAWholeSideMeetsItInAnyWindow) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    for (int i = 0; i < 3; ++i) AddEnemy(i, 10001);
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    screen->SetupCombatEnemies();
    screen->EnemyShowupAnimation([] {});
    Find("_initialFade").SetActive(false);
    auto& items = screen->Get<ZibuItemController>()->CurrentItems;
    // Plays the effect of an item without single targets and returns where the first active effect
    // stands. ADD_FAILURE doesn't leave the function, so a zero position follows it and the test
    // can go on.
    const auto use = [&](int32_t id) {
        items[0].Effect = ItemMstDataManager::Instance()->GetBattleItemEffectMstById(id);
        screen->SyncItemEndVfx({}, Count());
        for (const auto* effect : Find("_effectContainer").GetAllBelow<EffectSetting>(false))
            if (effect->GetObject().IsActive()) return effect->GetObject().place.WorldPosition();
        ADD_FAILURE() << "nothing is played for item " << id;
        return engine::Vec2();
    };
    for (const auto& size : {std::pair{640, 1136}, {540, 1260}, {1200, 900}}) {
        SCOPED_TRACE(engine::Format("{0}x{1}", size.first, size.second));
        engine::System::SetResolution(size.first, size.second, false);
        driver.Run(2);
        // The enemies' feet are the measure for the ground and for the glow of fever, both of
        // which must follow them within 5 in each window.
        const float feet = screen->_enemyArea->place.WorldPosition().y;
        const float cards = screen->Card(0).Position().y;
        EXPECT_NEAR(screen->_movableGroundCenter->place.WorldPosition().y, feet, 5);
        EXPECT_NEAR(Find("_feverEnemyBg/SafeArea/Glow").place.WorldPosition().y, feet, 5);
        constexpr int32_t HealAll = 1, BlastAll = 2;
        // The blast belongs at the enemies' feet, the healing at the height of the team's cards.
        for (const auto& [item, height] : {std::pair{BlastAll, feet}, {HealAll, cards}}) {
            EXPECT_NEAR(use(item).y, height, 5) << item;
            driver.Run(0.25);
            driver.KeepPicture(engine::Format("battle-side {0}x{1} {2}", size.first, size.second, item));
            Wait();
            // The effect has to be gone before the next item is used, or the search would find the
            // old one again.
            driver.Run(2);
        }
    }
}

// Bars and badge tell what an enemy is, and when it acts.
TEST_F(ScreenTest, AnEnemysDisplayFollowsItsKind) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    screen->SetupCombatPlayers();
    AddEnemy(0, 10001);                  // without a skill
    AddEnemy(1, 10008).SkillId = 50001;  // with one
    AddEnemy(2, 10018).IsBoss = true;
    // A full gauge makes the next act a skill, which the badge must tell. The boss below has 3
    // turns to go and gets the plain badge.
    combat->Enemies[1].SkillGauge = 100;
    combat->Enemies[2].CurrAp = 3;
    screen->SetupCombatEnemies();
    // Joins the names of all bars that are on. Two at once would give a longer text and fail, so
    // each comparison also proves that the other bars are off.
    const auto shown = [&](int slot) {
        std::string bars;
        for (const char* bar : {"BossStatus", "MBossStatus", "NormalStatus"})
            if (Find(engine::Format("EnemyDisplay{0}/{1}", slot, bar)).IsActiveSelf()) bars += bar;
        return bars;
    };
    EXPECT_EQ(shown(0), "NormalStatus");
    EXPECT_EQ(shown(1), "MBossStatus");
    EXPECT_EQ(shown(2), "BossStatus");
    const auto badge = [&](int slot) {
        return Find(engine::Format("EnemyDisplay{0}/CountDown/Badge", slot))
            .Get<engine::Image>()
            ->GetSprite()
            ->name;
    };
    EXPECT_EQ(badge(0), "badge_attack");  // in one turn
    EXPECT_EQ(badge(1), "badge_skill");
    EXPECT_EQ(badge(2), "badge_normal");

    // The next enemy in that place is shown without the buffs of the fallen one.
    const engine::Object& buff = Find("EnemyDisplay0/Buff/Buff0");
    // Add returns the stored buff, which gets two turns so that it counts as running.
    combat->Enemies[0].BuffAttached.Add({}).CurrTurn = 2;
    screen->UpdateEnemiesBuffIcon();
    EXPECT_TRUE(buff.IsActiveSelf());
    combat->Enemies[0].BuffAttached.clear();
    // The buffs were cleared without an update of the icons, so the setup itself has to remove
    // what the last enemy left.
    screen->SetupCombatEnemies();
    EXPECT_FALSE(buff.IsActiveSelf());
}

// The cases share one gauge, so their order matters. A tiny value already lights the label while
// the text still says 0%, 1.3 is cut to 100%, and the 0.2 after it changes nothing, because a full
// gauge waits for its reset.
TEST_F(ScreenTest, AFullFeverGaugeStaysFullUntilItIsReset) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    const struct {
        float perct;
        const char *text, *label;
    } cases[] = {{0, "0%", "fever_off"},
                 {0.005f, "0%", "fever_on"},
                 {0.42f, "42%", "fever_on"},
                 {1.3f, "100%", "fever_on"},
                 {0.2f, "100%", "fever_on"}};
    for (const auto& [perct, text, label] : cases) {
        screen->UpdateFeverPercentage(perct, Count());
        Wait(1);
        EXPECT_EQ(TextOf("_feverPercent"), text) << perct;
        EXPECT_EQ(Find("_feverText").Get<engine::Image>()->GetSprite()->name, label) << perct;
    }
    EXPECT_TRUE(Find("_feverFrame").IsActiveSelf());
    // Switching the button off is the reset: text and frame go back to empty.
    screen->EnableFeverButton(false);
    EXPECT_EQ(TextOf("_feverPercent"), "0%");
    EXPECT_FALSE(Find("_feverFrame").IsActiveSelf());
}

// A single link is no combo and shows nothing. Each further one adds 0.2 to the factor: 12 give 1
// + 11 x 0.2 = 3.2, and 120 give 1 + 119 x 0.2 = 24.8.
TEST_F(ScreenTest, CombosCount) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    Find("_initialFade").SetActive(false);
    screen->ShowCombo(1);
    EXPECT_FALSE(Find("_comboDigit").IsActiveSelf());
    screen->ShowCombo(2);
    screen->ShowCombo(12);
    driver.Run(0.3);
    driver.KeepPicture("battle-10-combo");
    EXPECT_EQ(TextOf("_comboValue"), "ATTACKx3.2");
    EXPECT_TRUE(Find("_comboDigit1").IsActiveSelf());
    screen->ShowCombo(120);  // more than its digits can show
    EXPECT_EQ(TextOf("_comboValue"), "ATTACKx24.8");
    // Both digits stop at 9, so 99 is shown, while the factor above still comes from the true
    // count.
    for (const char* digit : {"_comboDigit0", "_comboDigit1"})
        EXPECT_EQ(Find(digit).Get<engine::Image>()->GetSprite()->name, "bg_img_commboNumber9");
    // The place of the digits is kept, because the end of a combo may move them. The next combo
    // must start from the same height, not from where the last one left.
    const float height = Find("_comboDigit").place.Position().y;
    // A negative count ends the combo, and the digits are gone shortly after.
    screen->ShowCombo(-1);
    driver.Run(0.5);
    EXPECT_FALSE(Find("_comboDigit").IsActiveSelf());
    screen->ShowCombo(2);
    driver.Run(0.3);
    EXPECT_EQ(Find("_comboDigit").place.Position().y, height) << "the next turn's";
}

// The ground has two parts. The more waves a quest has, the later the second one begins.
TEST_F(ScreenTest, TheGroundPassesByBetweenWaves) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    auto& ground = *screen->Get<BattleGround>();
    const auto& animator = *Find("_movableParent").GetBelow<engine::Animator>();
    // Waves count from 0, and the last one is never left. With 3 waves there are 2 walks and the
    // second part begins at walk 1; with 5 there are 4, and it begins at walk 2, so the change
    // comes halfway.
    const struct {
        int left, waves;
        const char* state;
    } cases[] = {{0, 3, "BG_1_Anim"}, {1, 3, "BG_2_Anim"}, {0, 5, "BG_1_Anim"},
                 {1, 5, "BG_1_Anim"}, {2, 5, "BG_2_Anim"}, {3, 5, "BG_2_Anim"}};
    for (const auto& [left, waves, state] : cases) {
        ground.MoveForward(left, waves);
        EXPECT_EQ(animator.State(), state) << "leaving wave " << left << " of " << waves;
    }
}

// Buttons call the battle only while the player may act.
TEST_F(ScreenTest, ButtonsWaitForTheirTurn) {
    // The guest is chosen before the fight opens, as his button is part of the screen.
    Battle().GuestCharaMstId = 10004;
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    screen->SetupCombatPlayers();
    screen->EnableFeverButton(true);
    Find("_initialFade").SetActive(false);
    // Taps the places and not the names, and expects nothing of the taps, since a button may be
    // spent or refused. The pause keeps the taps apart.
    const auto tapAll = [&] {
        for (const char* button : {"_guestButton", "_feverButton", "_playerButtons1"}) {
            driver.Tap(driver.MiddleOf(button));
            driver.Run(0.4);
        }
    };
    controls->accepts = false;
    tapAll();
    EXPECT_THAT(controls->asked, testing::IsEmpty());
    // A refused tap must not start the show of fever either.
    EXPECT_FALSE(Find("_feverEnemyBg").IsActiveSelf());
    controls->accepts = true;
    // The first round asks for guest, fever and skill. The second adds only the skill, because the
    // other two are spent, which makes four requests.
    tapAll();
    tapAll();  // the guest helps once, and the fever begins once
    EXPECT_THAT(controls->asked, ElementsAre("guest", "fever", "skill 1", "skill 1"));

    // Fleeing asks for confirmation, so the battle hears of it only after the second tap.
    EXPECT_TRUE(driver.Tap("_fleeButton"));
    driver.Run(0.5);
    EXPECT_TRUE(driver.Tap("_yesButton"));
    driver.Run(0.5);
    EXPECT_EQ(controls->asked.back(), "give up");
}

// After a tap on an item, a tap on a fighter uses the item, and any other tap cancels the choice.
TEST_F(ScreenTest, AnItemNeedsATarget) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    // One fighter is down, to show that he can't be chosen as a target.
    combat->Players[1].CurrHp = 0;
    AddEnemy(0, 10001);
    auto& items = screen->Get<ZibuItemController>()->CurrentItems;
    // Item 0 is for one friend and item 2 for one enemy. Place 1 stays empty, and a tap on it
    // serves as a miss later.
    for (int k : {0, 2}) {
        items[k].Item = std::make_shared<ItemDataShadow>();
        items[k].Master = ItemMstDataManager::Instance()->GetBattleItemMstById(k == 0 ? 1 : 3);
        items[k].UsableCount = 2;
        items[k].TargetType =
            k == 0 ? ZibuSkill::SkillTargetType::FriendSingle : ZibuSkill::SkillTargetType::OpposeSingle;
    }
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    screen->SetupCombatEnemies();
    screen->EnemyShowupAnimation([] {});
    Find("_initialFade").SetActive(false);
    driver.Run(2);

    EXPECT_TRUE(driver.Tap("_itemButtons0"));
    // While an item is in hand the board must not react, so the screen takes input away.
    EXPECT_FALSE(controls->accepts);
    driver.KeepPicture("battle-11-item");
    EXPECT_FALSE(driver.Tap("CharaButton1"));  // he is down
    EXPECT_TRUE(driver.Tap("CharaButton3"));
    driver.Run(0.4);
    EXPECT_THAT(controls->asked, ElementsAre("item 0 on 3"));

    // Using the item left input off, as the battle would give it back only after the effect. Here
    // the test does that.
    controls->SetAcceptInput(true);
    EXPECT_TRUE(driver.Tap("_itemButtons2"));
    EXPECT_TRUE(Find("EnemyDisplay0/ItemCircle").IsActiveSelf());
    driver.Run(0.4);
    // A tap on the button of the raised item puts it back: input returns, the circle on the enemy
    // goes out, and no second request is noted.
    EXPECT_TRUE(driver.Tap("UseButton"));
    EXPECT_TRUE(controls->accepts);
    EXPECT_FALSE(Find("EnemyDisplay0/ItemCircle").IsActiveSelf());
    EXPECT_EQ(controls->asked.size(), 1u);

    EXPECT_TRUE(driver.Tap("_itemButtons2"));
    EXPECT_TRUE(driver.Tap("_itemDupButtons1"));  // there is nothing
    EXPECT_TRUE(controls->accepts);
}

// The details are shown as long as the button is held.
TEST_F(ScreenTest, ALongPressRaisesTheCardAndShowsDetails) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    // Gives the fighter a skill for the details to tell about.
    combat->Players[2].SkillId = 50001;
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    Find("_initialFade").SetActive(false);
    driver.Run(1);
    const float y = Find("PlayerCard2").place.Position().y;
    driver.Press(driver.MiddleOf("_playerButtons2"));
    driver.Run(1);
    driver.KeepPicture("battle-12-detail");
    EXPECT_FLOAT_EQ(Find("PlayerCard2").place.Position().y, y + 12);
    EXPECT_TRUE(Find("_detailRect").IsActiveSelf());
    // A button that is switched off may never hear of the release, so the card has to come down at
    // once and the details close.
    Find("_playerButtons2").SetActive(false);  // it vanishes under the finger
    driver.Step();
    EXPECT_FLOAT_EQ(Find("PlayerCard2").place.Position().y, y);
    EXPECT_FALSE(Find("_detailRect").IsActiveSelf());
    // The late release must not lower the card a second time, to 12 below its place.
    driver.Release();
    driver.Step();
    EXPECT_FLOAT_EQ(Find("PlayerCard2").place.Position().y, y);
}

TEST_F(ScreenTest, ManyBuffsDontPushTheNameOutOfView) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    combat->Players[2].SkillId = 50001;
    // Six buffs make the list of details long, which is what could push the popup up.
    for (const int32_t id : {111, 121, 131, 141, 203, 205})
        combat->Players[2].BuffAttached.Add(*ZibuSkillManager::Instance()->GetBuff(id));
    screen->SetupCombatPlayers();
    screen->ShowDetail(2, true);
    driver.Step();
    const engine::Object& popup = Find("_detailRect");
    // The popup's upper edge is its middle plus half its height. The parent's is half its height
    // above its own middle, so the popup must not go beyond that.
    EXPECT_LE(popup.place.Position().y + popup.place.Size().y / 2, popup.Parent()->place.Size().y / 2);
}

// The battle waits for the cut-in, also when its clip is missing.
TEST_F(ScreenTest, CutInsCallBackOnce) {
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    combat->Players[0].SkillId = 50001;
    // A fifth fighter with the highest rarity used here, for the cut-in of level 5.
    ZibuCombatUnit& star = AddMember(4, 10015);
    star.Rarity = 5;
    star.SkillId = 50001;
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    Find("_initialFade").SetActive(false);
    driver.Run(1);
    screen->PlayCutin(combat->Players[4], "Level5Cutin", Count());
    driver.Run(0.8);
    driver.KeepPicture("battle-13-cutin-5");
    Wait(3);
    screen->PlayCutin(combat->Players[0], "Level1Cutin", Count());
    driver.Run(0.5);
    EXPECT_TRUE(Find("_charSprite").IsActiveSelf());
    driver.KeepPicture("battle-14-cutin-1");
    Wait(3);
    // No clip has this name. The callback must still come, and just once, or the battle would wait
    // for good.
    screen->PlayCutin(combat->Players[0], "NoSuchCutin", Count());
    Wait(1);
    driver.Run(1);
    EXPECT_EQ(done, 1);
}

// Two pages: the first points at nothing, the second at a fighter's card and asks the battle to
// fill his skill. The callback comes after the last page, but the tutorial counts as ended only
// when the player touches the board.
TEST_F(ScreenTest, TheTutorialWaitsForItsTaps) {
    Battle().StageType = PuzzleStageType::Tutorial;
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    Find("_initialFade").SetActive(false);
    driver.Run(1);
    TutorialPuzzleSetting::Command command;
    command.Message.resize(2);
    command.Message[0].Content = "GameFlow_text_22";
    // This value marks a page without a target, whose taps count everywhere.
    command.Message[0].MaskType = -1;
    command.Message[1].Content = "GameFlow_text_16";
    command.Message[1].Act = TalkAction::Skill;
    command.Message[1].MaskX = command.Message[1].MaskY = 1;
    command.IsClose = true;
    command.Position = 330;
    // Tells which card the second page points at, so it comes before the pages are shown.
    screen->SetTutorialChara(0);
    screen->ShowTutorial(command, Count());
    // A page that points at nothing takes taps everywhere, also at the top of a tall window.
    engine::System::SetResolution(640, 1386, false);
    driver.Run(0.5);
    driver.Tap(engine::Vec2{320, 1380});
    engine::System::SetResolution(640, 1136, false);
    driver.Run(0.5);
    // The request proves that the tap near the upper edge has turned the page, since only the
    // second page carries this act.
    EXPECT_THAT(controls->asked, ElementsAre("fill skill"));
    driver.KeepPicture("battle-15-tutorial");
    for (const int width : {400, 640}) {  // it points at the card in any window
        engine::System::SetResolution(width, 1136, false);
        driver.Step(2);
        EXPECT_LT((driver.MiddleOf("_tutorialButton") - driver.MiddleOf("PlayerCard0")).Length(), 5) << width;
    }
    EXPECT_EQ(done, 0);
    EXPECT_TRUE(driver.Tap("_tutorialButton"));
    EXPECT_EQ(done, 1);
    // The controller now knows that the player is to use the skill.
    EXPECT_TRUE(controls->IsTutorialSkill);
    EXPECT_FALSE(screen->IsTutorialEnd());  // until the player's path begins
    driver.Run(0.5);
    // The press alone ends the tutorial. It doesn't wait for the finger to go up.
    driver.Press({100, 100});
    EXPECT_TRUE(screen->IsTutorialEnd());
    driver.Release();
}

// The opponent's data is read when the fight opens, so it is set first. The name carries markup on
// purpose, to see it shown letter by letter.
TEST_F(ScreenTest, TheArenaShowsTheOpponentAndTheClock) {
    Battle().StageType = PuzzleStageType::Pvp;
    Battle().PeerName = "<b>Rival</b>";
    Battle().PeerGuildName = "The Others";
    Battle().PeerIconData = 10004;
    ASSERT_NO_FATAL_FAILURE(OpenFight());
    AddTeam();
    for (int i = 0; i < 5; ++i) AddEnemy(i, 10006 + i).SkillId = 50001;
    screen->SetupCombatPlayers();
    screen->PlayerShowUp([] {});
    screen->SetupCombatEnemies();
    screen->EnemyShowupAnimation([] {});
    Find("_initialFade").SetActive(false);
    // 65.7 seconds are one minute and 5.7 seconds, and the clock drops the fraction.
    screen->UpdateBattleTimer(65.7f);
    screen->SetBattleCountDown(true, 9);
    screen->SetPvpFlavour(110);
    driver.Run(3);
    EXPECT_EQ(TextOf("_pvpTimer"), "01:05");
    EXPECT_FALSE(driver.CutTexts().size());
    // Items can't be used against other players, so their bar is hidden.
    EXPECT_FALSE(Find("_itemBar").IsActive());
    driver.KeepPicture("battle-16-arena");
    auto& name = *Find("_pvpName").Get<engine::Text>();
    // With its tags the name has 12 letters instead of 5. Had the tags been taken as markup, it
    // would be hardly wider than the plain word set next.
    const float width = name.DrawnSize().x;
    name.SetText("Rival");
    EXPECT_GT(width, 1.5f * name.DrawnSize().x) << "what players call themselves is no markup";
    // Time below zero is shown as zero, and the clock's background goes away.
    screen->UpdateBattleTimer(-1);
    EXPECT_EQ(TextOf("_pvpTimer"), "00:00");
    EXPECT_FALSE(Find("_pvpTimerBg").IsActiveSelf());
    screen->ShowPvpTimewarningMinute(1);
    driver.Run(1);
    EXPECT_EQ(TextOf("_pvpTierbreak/Text"), "1 min left!");
    // Lets the warning pass before the next banner comes.
    driver.Run(1.5);
    screen->ShowPvpTierBreak(Count());
    driver.Run(1);
    driver.KeepPicture("battle-17-tierbreak");
    EXPECT_NEAR(Wait(), 1.1, 0.05);
}

// On every window the team stands on the board, and nothing lies under a notch.
TEST_F(ScreenTest, ItFitsTallPhonesAndWideWindows) {
    const struct {
        int width, height;
        engine::Rect safe;
    } windows[] = {{640, 1386, {0, 50, 640, 1260}}, {1280, 720, {0, 0, 1280, 720}}};
    for (const auto& [width, height, safe] : windows) {
        // Size and safe area are set before the fight opens, so the screen is laid out for them
        // from the start.
        engine::System::SetResolution(width, height, false);
        engine::System::SetSafeArea(safe);
        ASSERT_NO_FATAL_FAILURE(OpenFight());
        AddTeam();
        for (int i = 0; i < 3; ++i) AddEnemy(i, 10001 + 7 * i);
        screen->SetupCombatPlayers();
        screen->PlayerShowUp([] {});
        screen->SetupCombatEnemies();
        screen->EnemyShowupAnimation([] {});
        Find("_initialFade").SetActive(false);
        driver.Run(3);
        driver.KeepPicture(engine::Format("battle-18-{0}x{1}", width, height));
        // These buttons lie near the edges, where a notch or rounded corner would cover them
        // first.
        for (const char* corner : {"_fleeButton", "_ruleButton", "_playerButtons0", "_playerButtons4"})
            EXPECT_TRUE(safe.Contains(driver.MiddleOf(corner))) << corner;
        const float boardTop = Find("_symbolNormal").place.WorldPosition().y;
        // The cards stand on the board: their lower edge meets its upper one within 5.
        EXPECT_NEAR(Find("PlayerCard0/Group/Bottom").place.WorldPosition().y, boardTop, 5);
        // The scene has to be left, so that the next round opens a fresh one in its own window.
        transition()->ChangeScene("Quest");
        driver.RunUntil([&] { return IsAt("Quest"); });
    }
}

// After a defeat the cards are grey, unless only the time was over.
TEST_F(ScreenTest, ADefeatLeadsToItsResult) {
    for (const bool timeOut : {false, true}) {
        ASSERT_NO_FATAL_FAILURE(OpenFight());
        AddTeam();
        screen->SetupCombatPlayers();
        controls->timeOut = timeOut;
        int lost = 0;
        // Counts the calls instead of showing the result. It refers to a local variable, so it
        // must not stay in place after the test.
        BattleResults::Get().ShowLose = [&] { ++lost; };
        screen->PlayDefeat();
        EXPECT_EQ(lost, 1);
        // A real defeat empties the health on the cards. When only the time is over, the fighters
        // keep their 900.
        EXPECT_EQ(TextOf("PlayerCard0/Group/GaugeBg/HpCurrent"), timeOut ? "900" : "0");
        transition()->ChangeScene("Quest");
        driver.RunUntil([&] { return IsAt("Quest"); });
    }
    // Drops the callback above, whose counter no longer exists here.
    BattleResults::Get() = {};
}

}  // namespace
