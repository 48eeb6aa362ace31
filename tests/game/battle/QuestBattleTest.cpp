/*
 * Plays whole quest battles against the local server and checks how they end and how autoplay
 * behaves. Begin starts a quest and waits until the board accepts input; then a test changes the
 * units, injects a server fault or switches autoplay, and lets the game run with Wait or Until.
 * What matters in the end is how often the result was shown and how many end requests the server
 * got. Many tests wait some seconds more after the end, so that a second result or request would
 * have time to appear.
 */
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/sound/Sound.h"
#include "game/assets/AssetManager.h"
#include "game/sound/SonqSoundManager.h"
#include "tests/game/battle/BattleTest.h"
#include "tests/game/board/BoardText.h"

using namespace game;

namespace {

class QuestBattleTest : public BattleTest {
protected:
    // The area is the quest's id without its last two digits, so quest 102 lies in area 1. A
    // failed ASSERT leaves only this helper, and the test that called it goes on.
    void Begin(int32_t quest = 102) {
        StartQuest(quest / 100, quest);
        Open();
        ASSERT_TRUE(UntilInput());
    }
    // How many requests of this type the server has got.
    int Asked(int32_t type) const {
        const auto requests = online.server.Requests();
        return static_cast<int>(std::count(requests.begin(), requests.end(), type));
    }
    int EndRequests() const { return Asked(Msg::EndQuestBattleExReqType); }
    // This only empties the HP and triggers nothing. The battle has to take its next step to
    // notice the defeat, so the tests start autoplay or an enemy's skill afterwards.
    void Beat(ZibuCombatManager::Units& side) {
        for (ZibuCombatUnit& unit : side)
            if (unit.IsValid) unit.CurrHp = 0;
    }
};

TEST_F(QuestBattleTest, PlaysItselfThroughThreeWaves) {
    Begin();
    battle->SetAutoplay(true);
    ASSERT_TRUE(UntilEnd()) << "wave " << battle->Wave() << ", turn " << combat->Turn;
    EXPECT_TRUE(screen->ends[0].isWin);
    // Waves count from 0, so 2 is the third, while the banners count from 1.
    EXPECT_EQ(battle->Wave(), 2);
    EXPECT_EQ(screen->banners, 3);
    Wait(5);
    EXPECT_EQ(screen->ends.size(), 1u);
    EXPECT_EQ(EndRequests(), 1);
    EXPECT_FALSE(battle->IsAcceptInput());
}

TEST_F(QuestBattleTest, ALostBattleEndsOnceUnlessThePlayerPays) {
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_base_data()->set_free_gem(100); });
    Begin();
    int asked = 0;
    // Agrees to pay the first time and declines from then on.
    screen->goesOn = [&] { return ++asked == 1; };
    Beat(combat->Players);
    battle->SetAutoplay(true);
    // The dialog alone isn't enough: the first hero must stand again, which shows that the
    // continue was carried out.
    ASSERT_TRUE(online.Until([&] { return asked == 1 && combat->IsPlayerOk(0); }));
    EXPECT_EQ(EndRequests(), 0);
    ASSERT_TRUE(UntilInput()) << "the battle goes on";

    // Autoplay is still on from before, so the battle notices this second defeat without further
    // help.
    Beat(combat->Players);
    ASSERT_TRUE(UntilEnd());
    EXPECT_EQ(asked, 2);
    EXPECT_FALSE(screen->ends[0].isWin);
    Wait(5);
    EXPECT_EQ(screen->ends.size(), 1u);
    EXPECT_EQ(EndRequests(), 1);
}

TEST_F(QuestBattleTest, ARefusedContinueIsADefeatThatShowsOnce) {
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_base_data()->set_free_gem(100); });
    Begin();
    screen->goesOn = [] { return true; };
    // The player does have the gems, so the client sends its request, and the refusal comes from
    // the server alone.
    online.server.InjectFault(Msg::ContinueQuestBattleExReqType,
                              localserver::Fault::Answer(Msg::GemIsNotEnough));
    Beat(combat->Players);
    battle->SetAutoplay(true);
    ASSERT_TRUE(UntilEnd());
    Wait(3);
    EXPECT_EQ(screen->ends.size(), 1u);
    EXPECT_EQ(EndRequests(), 1);
}

// The game returns to the login, so the battle sends no request, opens no dialog and changes no scene.
TEST_F(QuestBattleTest, LoggingOutAfterAServerErrorLeavesTheBattleAtOnce) {
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_base_data()->set_free_gem(100); });
    Begin();
    screen->goesOn = [] { return true; };
    online.server.InjectFault(Msg::ContinueQuestBattleExReqType,
                              localserver::Fault::Answer(Msg::InternalError));
    Beat(combat->Players);
    battle->SetAutoplay(true);
    // The battle now waits behind the error's panel, and quitting there leads to the login.
    ASSERT_TRUE(online.Until([&] { return !online.screens.panel.empty(); }));
    online.screens.Press(online.screens.quit);
    Wait(3);
    // A request left in a queue would go out with the new session, so the count is only checked
    // after another login and a wait.
    ASSERT_TRUE(online.Login());
    Wait(3);
    EXPECT_EQ(EndRequests(), 0) << "nor does one wait for the next session";
    EXPECT_FALSE(online.driver.HasLogged("Result "));
    EXPECT_TRUE(screen->ends.empty());
    EXPECT_FALSE(battle->IsAcceptInput());
}

TEST_F(QuestBattleTest, OnlyTheFirstEndOfABattleCounts) {
    // The player flees in the very moment in which his team falls.
    Begin();
    Beat(combat->Players);
    // Lets the battle find the fallen team while the player gives up, so that two ends compete.
    battle->StartEnemySkill(combat->Enemies[0], 50001);
    Wait(0.2);
    battle->GiveupQuest();
    battle->GiveupQuest();
    Wait(5);
    EXPECT_EQ(EndRequests(), 1);
    // Which end comes first is left open, so there may be no result or one. The server must get
    // one request in either case.
    EXPECT_LE(screen->ends.size(), 1u);
    // Neither autoplay nor a skill may move a finished battle, so the turn is still 1 below.
    battle->SetAutoplay(true);
    battle->LaunchPlayerSkill(0);
    Wait(5);
    EXPECT_FALSE(battle->IsAcceptInput());
    EXPECT_EQ(combat->Turn, 1);
}

TEST_F(QuestBattleTest, ARefusedEndLeavesTheBattleClosed) {
    Begin();
    online.server.InjectFault(Msg::EndQuestBattleExReqType,
                              localserver::Fault::Answer(Msg::YouAreNotInQuestBattle));
    Beat(combat->Enemies);
    battle->SetAutoplay(true);
    // Beat has emptied only the wave on the field. Autoplay has to win the following ones before
    // the end request goes out.
    ASSERT_TRUE(online.Until([&] { return EndRequests() == 1; }, 600));
    Wait(10);
    EXPECT_TRUE(screen->ends.empty());
    EXPECT_FALSE(battle->IsAcceptInput());
    // The refused request isn't sent again, either.
    EXPECT_EQ(EndRequests(), 1);
}

TEST_F(QuestBattleTest, AutoPlayStopsBeforeTheNextMove) {
    Begin();
    const auto turn = [this] { return combat->Turn; };
    // In the pause before the first move.
    battle->SetAutoplay(true);
    Wait(0.2);
    battle->SetAutoplay(false);
    Wait(1);
    EXPECT_EQ(turn(), 1);
    EXPECT_FALSE(battle->IsAutoPlay());
    EXPECT_TRUE(battle->IsAcceptInput());
    // Off and on again within the pause: one move, not two.
    int moves = 0;
    // One move can erase several times. Counting only the combo 1 counts moves and not erases.
    battle->OnCombo.Add([&](int32_t combo) { moves += combo == 1; });
    battle->SetAutoplay(true);
    Wait(0.1);
    battle->SetAutoplay(false);
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return moves == 1; }));
    battle->SetAutoplay(false);
    // Switching it off during a move takes effect later, so the test waits here for the flag
    // instead of checking it at once.
    ASSERT_TRUE(online.Until([&] { return !battle->IsAutoPlay(); }));
    Wait(3);
    EXPECT_EQ(moves, 1);
    EXPECT_TRUE(battle->IsAcceptInput());
}

TEST_F(QuestBattleTest, AutoPlayUsesOnlySkillsThatWork) {
    Begin();
    // All heroes have full gauges, so each would be a candidate if autoplay looked at the energy
    // alone.
    for (ZibuCombatUnit& member : combat->Players) member.SkillGauge = ZibuCombatUnit::FullGauge;
    combat->Players[0].SkillId = 999999;  // an unknown skill
    for (const int32_t slot : {1, 2, 3}) combat->Players[slot].SkillId = 0;
    ZibuBuff silence;
    silence.Type = ZibuBuff::BuffType::Silent;
    // Long enough that the silence can't run out before the first move.
    silence.CurrTurn = 9;
    combat->Players[4].BuffAttached.Add(silence);
    int moves = 0;
    battle->OnCombo.Add([&](int32_t) { ++moves; });
    battle->SetAutoplay(true);
    EXPECT_TRUE(online.Until([&] { return moves > 0; })) << "the board plays on";
    // The condition that no skill may be used is still met, so none of the five attempts was
    // counted as a use.
    EXPECT_TRUE(battle->Stars().IsClear(QuestStar::USE_SKILL_MAX, 0));
}

TEST_F(QuestBattleTest, AutoPlayStopsAfterAnAutomaticSkill) {
    Begin();
    combat->Players[0].SkillGauge = ZibuCombatUnit::FullGauge;
    int moves = 0;
    battle->OnCombo.Add([&](int32_t) { ++moves; });
    battle->SetAutoplay(true);
    // An emptied gauge is the sign that the skill has begun. Autoplay is switched off at this
    // point, before it could go on with a move on the board.
    ASSERT_TRUE(online.Until([&] { return combat->Players[0].SkillGauge == 0; }));
    battle->SetAutoplay(false);
    Wait(3);
    EXPECT_EQ(moves, 0);
    EXPECT_TRUE(battle->IsAcceptInput());
}

TEST_F(QuestBattleTest, AutoPlayShufflesWhenItFindsNothing) {
    Begin();
    battle->SetAutoplay(true);
    Wait(0.2);
    // Rows and columns alternate between two elements, so no swap of two neighbours brings three
    // alike into a line. It is filled in during the pause before the first move.
    Fill(*board, {"rgrgrgr", "bybybyb", "rgrgrgr", "bybybyb", "rgrgrgr"});
    int moves = 0;
    battle->OnCombo.Add([&](int32_t) { ++moves; });
    EXPECT_TRUE(online.Until([&] { return moves > 0; }));
}

TEST_F(QuestBattleTest, ABattleWithoutItsQuestLeadsBack) {
    Parameter().Reset();
    // No quest has these ids, so the battle has to close itself with a message in the log and
    // without accepting input.
    Parameter().AreaId = 77;
    Parameter().QuestId = 7701;
    Open();
    Wait(5);
    EXPECT_TRUE(battle->IsQuestOver());
    EXPECT_FALSE(battle->IsAcceptInput());
    EXPECT_TRUE(online.driver.HasLogged("can't be fought"));
}

// Quests and dungeons have separate tables of monsters, so the same id means different monsters.
TEST_F(QuestBattleTest, ADungeonsMonstersBringTheirOwnVoices) {
    engine::Object::Make("Assets").Add<AssetManager>();
    engine::Object::Make("Sounds").Add<SonqSoundManager>();
    // /proc/self/exe leads to the running program, so the folder is found from any working
    // directory.
    engine::Sound::AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                             "content-server/Production/Sound/Windows");
    Wait(0.1);  // until the banks' names are there
    DungeonMonsterMst monster;
    monster.Id = 1;
    monster.MonsterId = 10006;
    monster.Hp = 100;
    DungeonMstDataManager::Instance()->DailyDungeonMonsterList.Set({monster});
    NormalQuestMonsterMst stranger;
    // The same id 1 as the dungeon's monster, but with another MonsterId. If the battle looked
    // into the quests' table, the voice of 10012 would be loaded and that of 10006 missing.
    stranger.Id = 1;
    stranger.MonsterId = 10012;
    QuestMstDataManager::Instance()->NormalQuestMonsterList.Set({stranger});
    DungeonQuestMst dungeon;
    dungeon.QuestType = Msg::QuestType_DailyDungeon;
    dungeon.WaveList.resize(1);
    dungeon.WaveList[0].MonsterId = {1};
    Parameter().Reset();
    // Only the address is kept, so the dungeon has to live through the battle.
    Parameter().Dungeon = &dungeon;
    Open();
    ASSERT_TRUE(UntilInput());
    EXPECT_GT(engine::Sound::Length(engine::SoundIdOf("Play_10006_ATK")), 0);
    EXPECT_EQ(engine::Sound::Length(engine::SoundIdOf("Play_10012_ATK")), 0);
}

}  // namespace
