/*
 * Plays arena duels and battles against a titan, both of which run against the clock, on a screen
 * without graphics and with a local server. A test opens the battle, waits until it accepts input,
 * and then lets autoplay play, gives up or just lets time pass. It then compares what the screen
 * was told with the requests that reached the server. A test that looks at the timer must make its
 * Clock screen before it opens the battle.
 */
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

class TimedBattleTest : public BattleTest {
protected:
    // Records what the battle tells the screen about time, so that a test can look at the whole
    // course afterwards.
    struct Clock : HeadlessBattleScreen {
        void UpdateBattleTimer(float seconds) override { times.push_back(seconds); }
        void SetBattleCountDown(bool on, int32_t seconds) override {
            isCounting = on;
            // The same second can be reported many times over, so only changes are kept. Switching
            // the countdown off adds nothing.
            if (on && (last.empty() || last.back() != seconds)) last.push_back(seconds);
        }
        void ShowPvpTimewarningMinute(int32_t minutes) override { warnings.push_back(minutes); }
        std::vector<float> times;
        std::vector<int32_t> last, warnings;
        bool isCounting = false;
    };
    // A very weak opponent.
    void OpenArena(float hp = 50000) {
        // Clears what an earlier battle left in the shared parameters before the new ones are set.
        Parameter().Reset();
        Parameter().StageType = PuzzleStageType::Pvp;
        Parameter().PeerId = 99;
        for (PvpChara& chara : Parameter().CharaData)
            chara = {.IsValid = true,
                     .CharaId = 10001,
                     .MaxHp = hp,
                     .Power = 1,
                     .Defense = 1,
                     .Critical = 1,
                     .Dodge = 1,
                     .SkillId = 0,
                     .Grade = 0,
                     .Level = 1};
        Open();
    }
    void OpenTitan() {
        // The server must know of the same boss as the parameters below, and its end time must lie
        // far ahead. The shift needs the 64-bit type, because an int has no bit 50.
        online.server.Change(Online::Account, [](Msg::PlayerData& player) {
            player.mutable_guild_boss_info()->set_boss_id(20001);
            player.mutable_guild_boss_info()->set_end_time(int64_t{1} << 50);
        });
        Parameter().Reset();
        Parameter().StageType = PuzzleStageType::Titan;
        Parameter().TitanId = 20001;
        // Damage that the titan has taken before this battle. It isn't part of what this battle
        // reports.
        Parameter().TitanDamage = 100;
        Open();
    }
    int Asked(int32_t type) const {
        // Held in a variable so that begin and end belong to the same list.
        const auto requests = online.server.Requests();
        return static_cast<int>(std::count(requests.begin(), requests.end(), type));
    }
};

TEST_F(TimedBattleTest, TheArenaEndsWithTheTime) {
    MakeScreen<Clock>();
    OpenArena();
    ASSERT_TRUE(UntilInput());
    const auto& clock = static_cast<Clock&>(*screen);
    const float all = GameRules().PvpTimer;
    // Nobody makes a move, so only the time can end the duel. The 5 seconds on top leave room for
    // the ending itself.
    ASSERT_TRUE(UntilEnd(all + 5));
    EXPECT_EQ(clock.times.front(), all) << "the time before the frame";
    EXPECT_LE(clock.times.back(), 0);
    EXPECT_EQ(clock.warnings, (std::vector<int32_t>{1}));
    // Each of the last ten seconds is shown, in order and down to 0.
    EXPECT_EQ(clock.last, (std::vector<int32_t>{9, 8, 7, 6, 5, 4, 3, 2, 1, 0}));
    EXPECT_FALSE(screen->ends[0].isWin);
    EXPECT_TRUE(screen->ends[0].pvp);
    // Gives a second report time to arrive, which the count of 1 would then reveal.
    Wait(3);
    EXPECT_EQ(Asked(Msg::EndPvpBattleReqType), 1);
}

TEST_F(TimedBattleTest, TheClockStopsWithTheBattle) {
    MakeScreen<Clock>();
    OpenTitan();
    ASSERT_TRUE(UntilInput());
    const auto& clock = static_cast<Clock&>(*screen);
    ASSERT_TRUE(online.Until([&] { return clock.isCounting; }, GameRules().TitanTimer));
    // The titan loses its HP without a blow, so the battle notices only when autoplay makes a
    // move.
    combat->Enemies[0].CurrHp = 0;
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return battle->IsQuestOver(); }, 5));
    EXPECT_FALSE(clock.isCounting);
    // From here on the timer must stand still. The long wait below would let a clock that still
    // runs add more frames or show its countdown again.
    const size_t frames = clock.times.size();
    ASSERT_TRUE(UntilEnd(20));
    EXPECT_TRUE(screen->ends[0].isWin);
    Wait(GameRules().TitanWarningSecond);
    EXPECT_EQ(clock.times.size(), frames);
    EXPECT_FALSE(clock.isCounting);
}

TEST_F(TimedBattleTest, ADebugDuelIsNotReportedToTheServer) {
    OpenArena();
    ASSERT_TRUE(UntilInput());
    // Passed by reference: the battle uses the flag up and sets it to false. The duel ends at once
    // as a defeat, although the first argument is true.
    bool usesDebugData = true;
    battle->DebugPvpQuestOver(true, usesDebugData);
    EXPECT_TRUE(battle->IsQuestOver());
    EXPECT_FALSE(usesDebugData);
    Wait(3);
    ASSERT_EQ(screen->ends.size(), 1u);
    EXPECT_FALSE(screen->ends[0].isWin);
    EXPECT_EQ(Asked(Msg::EndPvpBattleReqType), 0);
}

TEST_F(TimedBattleTest, LateTurnsOfTheArenaHurtMore) {
    OpenArena();
    ASSERT_TRUE(UntilInput());
    // The last turn without extra damage. Each turn after it adds 0.1: as the round adds one to
    // the values below, the moves are played in turns calm, calm + 1 and calm + 5, with factors 1,
    // 1.1 and 1.5.
    const int32_t calm = GameRules().PvpTierbreakerTurn;
    std::vector<float> factors;
    for (const int32_t turn : {calm - 1, calm, calm + 4}) {
        combat->Turn = turn;  // the round adds one
        int moves = 0;
        // A combo of 1 comes at the start of a chain, so this counts moves rather than links. The
        // handler refers to a local variable and has to be removed before the loop goes round.
        const auto id = battle->OnCombo.Add([&](int32_t combo) { moves += combo == 1; });
        battle->SetAutoplay(true);
        ASSERT_TRUE(online.Until([&] { return moves == 1; }));
        battle->SetAutoplay(false);
        // The move must have run its course before the next turn number is set, or its end could
        // still change that number.
        ASSERT_TRUE(online.Until([&] { return battle->IsAcceptInput() && !battle->IsAutoPlay(); }));
        battle->OnCombo.Remove(id);
        factors.push_back(combat->PvpIncr);
    }
    EXPECT_EQ(factors, (std::vector<float>{1, 1.1f, 1.5f}));
}

TEST_F(TimedBattleTest, TheDamageOnATitanIsReported) {
    OpenTitan();
    ASSERT_TRUE(UntilInput());
    // Taken at the start of the battle, so the difference holds only what this battle did. The
    // report is a whole number, hence the tolerance of 1.
    const float before = combat->Enemies[0].CurrHp;
    battle->SetAutoplay(true);
    ASSERT_TRUE(UntilEnd(200));
    const float lost = before - combat->Enemies[0].CurrHp;
    EXPECT_GT(lost, 0);
    EXPECT_FALSE(screen->ends[0].isWin) << "the time ends it";
    EXPECT_EQ(Asked(Msg::EndGuildBossBattleReqType), 1);
    EXPECT_NEAR(online.server.LastRequest<Msg::EndGuildBossBattleReq>()->damage(), lost, 1);
}

TEST_F(TimedBattleTest, ARefusedEndOfATitansBattleIsntShownAsCounted) {
    OpenTitan();
    ASSERT_TRUE(UntilInput());
    online.server.InjectFault(Msg::EndGuildBossBattleReqType,
                              localserver::Fault::Answer(Msg::YouAreNotInQuestBattle));
    // With all heroes fallen, the next move ends the battle, and the server refuses the report.
    for (ZibuCombatUnit& member : combat->Players) member.CurrHp = 0;
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return Asked(Msg::EndGuildBossBattleReqType) == 1; }));
    // Even after a while no result may appear, and the board must stay closed.
    Wait(3);
    EXPECT_TRUE(screen->ends.empty());
    EXPECT_FALSE(battle->IsAcceptInput());
}

TEST_F(TimedBattleTest, FleeingFromARematchStartsNoOther) {
    // A reference to the shared parameters, so the test sees what giving up changes in them. Both
    // fields must be back at their defaults, or they would still ask for a rematch.
    EnterPvpParameter& arena = ParameterManager::Instance()->EnterPvpSceneParameter;
    arena = {.IsMain = true, .PvpType = 1};
    OpenArena();
    ASSERT_TRUE(UntilInput());
    battle->GiveupQuest();
    ASSERT_TRUE(online.Until([&] { return Asked(Msg::EndPvpBattleReqType) == 1; }));
    EXPECT_FALSE(arena.IsMain);
    EXPECT_EQ(arena.PvpType, 0);
}

TEST_F(TimedBattleTest, FleeingFromATitanReportsTheDamage) {
    OpenTitan();
    ASSERT_TRUE(UntilInput());
    ZibuCombatUnit& titan = combat->Enemies[0];
    // Of 1000 HP, 399.5 are left, so 600.5 are gone. 100 of them were lost before this battle,
    // which leaves 500.5, reported as 501. If the buff counted, the base would be twice as high
    // and the damage 1000 more.
    titan.BaseHp = 1000;
    titan.CurrHp = 399.5f;
    ZibuBuff stronger;  // doesn't count as damage
    stronger.Type = ZibuBuff::BuffType::MaxHp;
    stronger.CurrTurn = 9;
    stronger.Percentage = 1;
    titan.BuffAttached.Add(stronger);
    battle->GiveupQuest();
    ASSERT_TRUE(online.Until([&] { return Asked(Msg::EndGuildBossBattleReqType) == 1; }));
    EXPECT_EQ(online.server.LastRequest<Msg::EndGuildBossBattleReq>()->damage(), 501);
}

}  // namespace
