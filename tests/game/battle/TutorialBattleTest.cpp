/*
 * Runs battles that follow a tutorial script and checks what the guide shows, what the player may
 * do and where the end of the battle leads. Begin builds the script, hands it to the shared
 * TutorialManager and only then opens the battle. The manager's two callbacks are replaced by
 * counters: steps grows when the tutorial moves forward, again when the current step is repeated.
 * The screen records what it is shown and checks that enemies which have struck get a new
 * countdown before the guide speaks.
 */
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "game/tutorial/TutorialManager.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// A script on the board's lowest row: 1 1 1 2 3 4 5.
class TutorialBattleTest : public BattleTest {
protected:
    struct Screen : HeadlessBattleScreen {
        void OnItemButton(int32_t slot, bool) override { items.push_back(slot); }
        void ShowFingerMove(const std::vector<engine::Vec2>& points) override { finger = points.size(); }
        void SetTutorialChara(int32_t flag) override { speaker = flag; }
        void SyncEnemyAttackResult(const std::array<EnemyAttackInfo, 5>& attacks, Action done) override {
            ++attacked;
            // Set before the base class gets done, so that whatever done leads to already sees the
            // old countdown. Only SetTapCount clears it, and ShowTutorial fails if that hasn't
            // happened by then.
            isCountOld = true;
            HeadlessBattleScreen::SyncEnemyAttackResult(attacks, done);
        }
        void SetTapCount() override { isCountOld = false; }
        void SyncAllHp() override { ++synced; }
        void ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) override {
            EXPECT_FALSE(isCountOld) << "who has struck begins to count anew";
            ++talks;
            HeadlessBattleScreen::ShowTutorial(command, done);
        }
        std::vector<int32_t> items;
        size_t finger = 0;
        int32_t speaker = -1, talks = 0, attacked = 0, synced = 0;
        bool isCountOld = false;
    };
    // The manager is shared, so each test puts its own callbacks in place before a battle can use
    // them.
    TutorialBattleTest() {
        tutorial.IsFinished = false;
        tutorial.MoveForward = [this](bool) { ++steps; };
        tutorial.ExecuteCurrent = [this](bool, bool) { ++again; };
    }
    // The callbacks hold a pointer to this fixture and must not outlive it.
    ~TutorialBattleTest() override { DestroySingletons(); }

    // The script is a piece of JSON without outer braces, placed after the comma that follows the
    // layout. The battle's own parameters are the same in all tests, so it is the script's QuestId
    // that decides how the end is handled.
    void Begin(const std::string& script) {
        std::string layout;
        // Four filler rows of seven cells, with no equal neighbours within a row. The only run
        // within a row is the three 1s of the last one, which the cells 0, 1 and 2 stand for.
        for (int row = 0; row < 4; ++row) layout += row % 2 ? "1,2,3,4,5,1,2," : "3,4,5,1,2,3,4,";
        tutorial.SetSetting(TutorialPuzzleSetting::Parse(R"({"AreaId": 98, "AllowSkill": true, "Layout": [)" +
                                                         layout + "1,1,1,2,3,4,5]," + script + "}"));
        Parameter().Reset();
        Parameter().StageType = PuzzleStageType::Tutorial;
        Parameter().AreaId = 1;
        Parameter().QuestId = 102;
        // The screen and the script must both be in place before the battle opens.
        MakeScreen<Screen>();
        Open();
        ASSERT_TRUE(UntilInput());
    }
    // Valid only after Begin, which makes a screen of this type.
    const Screen& Seen() const { return static_cast<const Screen&>(*screen); }
    // Draws a path cell by cell as a finger would and has it checked. Returns whether a path is
    // left that can be linked.
    bool Trace(std::initializer_list<int32_t> cells) {
        for (const int32_t cell : cells) battle->RecordThePath(ZibuCache::GetCoordByIndex(cell), false);
        battle->MatchZibudashPath(false);
        return board->IsPathAvailable();
    }

    TutorialManager& tutorial = *TutorialManager::Instance();
    int steps = 0, again = 0;
};

TEST_F(TutorialBattleTest, OnlyTheShownPathIsLinked) {
    Begin(R"("QuestId": 9801, "Chara1": 1, "Turns": [{"LinkTarget": [0, 1, 2],
             "CommandSet": [{"Timing": "OnMove", "Message": [{"Content": "link"}]}]}])");
    EXPECT_EQ(Seen().speaker, 1);
    EXPECT_EQ(Seen().finger, 3u);
    // The refused path must leave nothing behind, as the next one starts afresh on the same board.
    // In that one, 9 isn't in LinkTarget and is passed over, so 0, 1, 2 remain in the right order.
    EXPECT_FALSE(Trace({2, 1, 0})) << "the other way round";
    EXPECT_TRUE(Trace({0, 9, 1, 2})) << "cells beside the path don't count";
}

TEST_F(TutorialBattleTest, EnemiesShowTheirCountdownWhileTheGuideSpeaks) {
    // With 1 for each enemy, they strike in the very first turn. The guide speaks only in the
    // second, so the talk comes after the blow, and the check in ShowTutorial covers the order of
    // the two.
    Begin(R"("QuestId": 9801, "EnemyAp": [1, 1, 1, 1, 1],
             "Turns": [{}, {"CommandSet": [{"Timing": "OnMove", "Message": [{"Content": "watch"}]}]}])");
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return Seen().talks == 1; }));
    EXPECT_EQ(Seen().attacked, 1);
}

TEST_F(TutorialBattleTest, ItemsAndSkillsThatTheGuidePointsAtAreUsed) {
    Begin(R"("QuestId": 9801, "Turns": [{"CommandSet": [{"Timing": "OnMove",
             "Message": [{"Content": "item", "Act": 2}, {"Content": "skill", "Act": 4}]}]}])");
    // Act 2 presses the button of item 0, and Act 4 gets the skill of hero 0 ready. The full gauge
    // shows that the skill waits for the player and isn't launched by the guide.
    EXPECT_EQ(Seen().items, (std::vector<int32_t>{0}));
    EXPECT_EQ(combat->Players[0].SkillGauge, 100) << "one thing at a time";
    EXPECT_TRUE(battle->IsTutorialSkill);

    battle->LaunchPlayerSkill(0);
    ASSERT_TRUE(UntilInput());
    EXPECT_EQ(combat->Players[0].SkillGauge, 0);
    // Input opens again after the skill, but the turn hasn't passed, so its OnMove command must
    // not run a second time.
    EXPECT_EQ(Seen().talks, 1) << "it is still the same move";
}

TEST_F(TutorialBattleTest, ScriptedBattlesLeadToTheNextStep) {
    Begin(R"("QuestId": 9801)");
    EXPECT_FALSE(battle->GetMonsterTreasure(0)) << "nobody counts any here";
    // With nobody standing, the move that autoplay makes ends in defeat.
    for (ZibuCombatUnit& member : combat->Players) member.CurrHp = 0;
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return again == 1; }));
    // Time for a second callback or a result screen, neither of which may come.
    Wait(3);
    EXPECT_EQ(again, 1) << "a lost one begins anew";
    EXPECT_EQ(steps, 0);
    EXPECT_TRUE(screen->ends.empty());
}

TEST_F(TutorialBattleTest, TheEndOfTheFirstQuestsIsReportedToTheServer) {
    Begin(R"("QuestId": 101)");
    battle->SetAutoplay(true);
    // Either outcome ends the wait, since autoplay may win or lose. What counts is that the server
    // is told exactly once.
    ASSERT_TRUE(online.Until([&] { return again + steps > 0 || !screen->ends.empty(); }, 600));
    const auto requests = online.server.Requests();
    EXPECT_EQ(std::count(requests.begin(), requests.end(), Msg::EndQuestBattleExReqType), 1);
    EXPECT_EQ(steps, 0);
}

TEST_F(TutorialBattleTest, AWonBattleThatTheServerRefusesBeginsAnew) {
    Begin(R"("QuestId": 101)");
    online.server.InjectFault(Msg::EndQuestBattleExReqType,
                              localserver::Fault::Answer(Msg::YouAreNotInQuestBattle));
    // Enough power to make the victory certain, so that the refusal alone can be the reason for
    // beginning anew.
    for (ZibuCombatUnit& member : combat->Players) member.Power = 1e9f;
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return again + steps > 0 || !screen->ends.empty(); }, 600));
    EXPECT_EQ(again, 1);
    EXPECT_TRUE(screen->ends.empty()) << "there is nothing to show";
}

TEST_F(TutorialBattleTest, TheLastBossStrikesInsteadOfADefeat) {
    Begin(R"("QuestId": 9803)");
    // Puts the battle into the wave and turn in which the boss strikes. There a fallen team leads
    // to the next step, not to a repeat as in quest 9801.
    combat->PveWaveType = 1;
    combat->Turn = 3;
    for (ZibuCombatUnit& member : combat->Players) member.CurrHp = 0;
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return steps == 1; }));
    Wait(3);
    EXPECT_EQ(again, 0);
    EXPECT_TRUE(screen->ends.empty());
}

// The damage of the boss's skill is calculated before it is shown. Until then the battle must not go on.
TEST_F(TutorialBattleTest, TheLastBossTakesTheRestOfTheTurn) {
    Begin(R"("QuestId": 9803)");
    combat->PveWaveType = 1;
    combat->Turn = 3;
    int moves = 0;
    battle->OnCombo.Add([&](int32_t combo) { moves += combo == 1; });
    // The heroes stand this time, and autoplay stays on to the end. If the battle went on after
    // the boss's turn, a second move would be counted or the HP would be synced.
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return steps == 1; }));
    Wait(3);
    EXPECT_EQ(Seen().synced, 0);
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(steps, 1);
}

}  // namespace
