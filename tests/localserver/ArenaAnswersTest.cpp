/*
 * Asks the local server for opponents, reports fights to it and checks its answers together with
 * the player's data on the client. Target and Fight wrap the two requests, and
 * online.server.Change edits the stored player between them. The order of the fights matters: wins
 * build up a streak, which a defeat or the reward ends, and a fight also uses up the opponent on
 * offer.
 */
#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "game/chara/CharaClasses.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// Opponents, and what fights against them bring.
class ArenaAnswersTest : public BattleTest {
protected:
    // The log's id is needed for a revenge alone and stays 0 for the other kinds of request.
    std::shared_ptr<const Msg::GetPvpTargetAns> Target(Msg::GetPvpDataType type, int32_t logId = 0) {
        Msg::GetPvpTargetReq message;
        message.set_get_pvp_type(type);
        message.set_revenge_log_id(logId);
        return Ask<Msg::GetPvpTargetAns>(message)->ResponseData();
    }
    // Without an opponent it first asks who is on offer, which is a request of its own. Tests that
    // fight a certain player have to name him.
    std::shared_ptr<const Msg::EndPvpBattleAns> Fight(bool isWon, int64_t opponent = 0) {
        Msg::EndPvpBattleReq message;
        message.set_pvp_target_vobid(opponent ? opponent : Offered());
        message.set_is_won(isWon);
        return Ask<Msg::EndPvpBattleAns>(message)->ResponseData();
    }
    int64_t Offered() { return Target(Msg::GetPvpDataNormally)->pvp_player().vobid(); }
    const BaseAttrComponent& Base() const { return *online.player.BaseAttr; }
};

TEST_F(ArenaAnswersTest, AnOpponentStaysUntilTheFightOrUntilAnotherIsPaidFor) {
    // Enough for exactly one new opponent: the first roll leaves 0 rice, and the next is refused
    // without replacing the one on offer.
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_resource()->set_rice(225); });
    const int64_t first = Offered();
    EXPECT_EQ(Offered(), first);
    const int64_t second = Target(Msg::RollNewPvpTarget)->pvp_player().vobid();
    EXPECT_NE(second, first);
    EXPECT_EQ(Base().Resource.Rice, 0);
    EXPECT_EQ(Target(Msg::RollNewPvpTarget)->result(), Msg::ResourcesIsNotEnough);
    EXPECT_EQ(Offered(), second);
    // The result doesn't matter here, as a lost fight uses the opponent up too.
    Fight(false);
    EXPECT_NE(Offered(), second);
}

TEST_F(ArenaAnswersTest, OpponentsStrikeAndDodgeAsTheirCharactersDo) {
    // A copy, because the answer it comes from is gone at the end of this statement.
    const Msg::PvpCharaData fighter = Target(Msg::GetPvpDataNormally)->pvp_player().pvp_deck().chara1();
    const CharaMstData* chara = CharaMstDataManager::Instance()->GetMstById(fighter.master_id());
    ASSERT_TRUE(chara);
    // Rules out that the two rates agree merely because both were left at a default.
    EXPECT_GT(fighter.cri_rate(), 1);
    EXPECT_EQ(fighter.cri_rate(), chara->Critical);
    EXPECT_EQ(fighter.dgr_rate(), chara->Dodge);
}

TEST_F(ArenaAnswersTest, AStreakGrowsUntilADefeatOrItsReward) {
    // A new player has no trophies, and their number doesn't fall below 0.
    EXPECT_EQ(Fight(false)->trophy_change(), 0) << "there is nothing to lose yet";
    EXPECT_EQ(Fight(true)->pvp_got_trophy(), 20);
    // The trophies of a streak are packed into one number, a byte for each win with the first one
    // lowest: 20 + 25 * 256 = 6420.
    EXPECT_EQ(Fight(true)->pvp_got_trophy(), 20 | 25 << 8);
    // What the next win would bring, 5 more than the last one.
    EXPECT_EQ(Target(Msg::GetPvpDataNormally)->win_trophy(), 30);
    const auto lost = Fight(false);
    EXPECT_EQ(lost->trophy_change(), -12);
    EXPECT_EQ(lost->pvp_got_trophy(), 0);

    const auto reward = [this] { return Ask<Msg::GetPvpRewardAns>(Msg::GetPvpRewardReq())->ResponseData(); };
    for (int wins = 0; wins < 5; ++wins) {
        // Asked before each win, so it is refused with 0 to 4 wins and granted after the fifth.
        EXPECT_EQ(reward()->result(), Msg::InvalidRequest) << wins;
        Fight(true);
    }
    // Leaves room for 20, so that 30 of the 50 go beyond the maximum.
    const int32_t almostFull = Base().Resource.ElixirMax - 20;
    online.server.Change(Online::Account,
                         [=](Msg::PlayerData& player) { player.mutable_resource()->set_elixir(almostFull); });
    EXPECT_EQ(reward()->added_elixir(), 50);
    EXPECT_EQ(Base().Resource.Elixir, almostFull + 50) << "also what the stores have no room for";
    // Taking the reward ends the streak, and its packed trophies begin again at 0.
    EXPECT_EQ(Target(Msg::GetPvpDataNormally)->pvp_got_trophy(), 0);
}

// With full stores the client doesn't ask for the reward.
TEST_F(ArenaAnswersTest, ADefeatPaysTheRewardThatWasEarnedButNotTaken) {
    for (int wins = 0; wins < 5; ++wins) Fight(true);
    const int32_t full = Base().Resource.ElixirMax;
    online.server.Change(Online::Account,
                         [=](Msg::PlayerData& player) { player.mutable_resource()->set_elixir(full); });
    // The fifth win has earned 50, and the defeat pays them although the stores are full. The
    // second defeat finds no streak any more.
    EXPECT_EQ(Fight(false)->elixir_change(), 50);
    EXPECT_EQ(Base().Resource.Elixir, full + 50);
    EXPECT_EQ(Fight(false)->elixir_change(), 0) << "once for each streak";
}

TEST_F(ArenaAnswersTest, TheStreakAndTheRecordDontDependOnTheLogsLength) {
    // Writes entries straight into the stored log, without fights. Each id is the length of the
    // list after adding, so an empty log gets the ids from 1 on.
    const auto fillLog = [this](int count, Msg::PvpLogType type) {
        online.server.Change(Online::Account, [=](Msg::PlayerData& player) {
            for (int i = 0; i < count; ++i) {
                Msg::PvpLog& log = *player.add_pvp_log_list();
                log.set_log_id(player.pvp_log_list_size());
                log.set_log_type(type);
            }
        });
    };
    const auto& records = online.player.ProfileComp->PvpProfile;
    fillLog(1000, Msg::RaidAndWin);
    // The 1000 wins in the log count for the row, so the first real fight makes it 1001.
    for (int32_t wins = 1001; wins <= 1002; ++wins) {
        Fight(true);
        EXPECT_EQ(records.PvpMaxWinInARow, wins);
    }
    // Changes nothing, but is the way to look at what the server has stored.
    online.server.Change(Online::Account, [](const Msg::PlayerData& player) {
        // The log has been cut to its newest 200 entries, so a row of 1002 can't be counted from
        // it any longer.
        EXPECT_EQ(player.pvp_log_list_size(), 200);
        EXPECT_EQ(player.pvp_log_list().rbegin()->log_id(), 1002);
    });
    // Now the newest 200 entries are all attacks by others. The streak must still know its two
    // wins, and this third one adds 30 in the third byte.
    fillLog(200, Msg::BeRaidedAndWin);
    EXPECT_EQ(Fight(true)->pvp_got_trophy(), 20 | 25 << 8 | 30 << 16);
}

TEST_F(ArenaAnswersTest, FightsCountInThePlayersRecords) {
    const auto& records = online.player.ProfileComp->PvpProfile;
    const int32_t league = records.PvpReachedTopLeague;
    InstallChara();  // whom the arena asks for powers
    // Kept for the comparison below, since the fight takes this opponent off the offer.
    const auto first = Target(Msg::GetPvpDataNormally);
    Fight(true, first->pvp_player().vobid());
    EXPECT_EQ(records.PvpMaxDefeatedTeamPower,
              PvpCharaDataExtensions::TotalPower(first->pvp_player().pvp_deck()))
        << "the power that the arena shows";
    // Four more wins make five, enough for the reward. The three after it bring the row to 8.
    for (int wins = 1; wins < 5; ++wins) Fight(true);
    Ask<Msg::GetPvpRewardAns>(Msg::GetPvpRewardReq());
    for (int wins = 0; wins < 3; ++wins) Fight(true);
    EXPECT_EQ(records.PvpMaxWinInARow, 8) << "the reward doesn't end the row";
    EXPECT_GT(records.PvpReachedTopLeague, league);
    // A defeat ends the row, but neither the longest row nor the number of wins may shrink.
    Fight(false);
    EXPECT_EQ(records.PvpMaxWinInARow, 8);
    EXPECT_EQ(records.PvpTotalWin, 8);
}

TEST_F(ArenaAnswersTest, ALostFightCanBeRepeatedTwice) {
    // Nothing has been lost yet, so there is no fight to repeat.
    EXPECT_EQ(Target(Msg::RechallengeTheSameTarget)->result(), Msg::YouCanNotRevengeAnymore);
    const int64_t opponent = Offered();
    // The answer counts the defeats against the same opponent, and after the first and the second
    // he is offered again.
    for (int32_t losses = 1; losses <= 2; ++losses) {
        EXPECT_EQ(Fight(false, opponent)->pvp_lose_count(), losses);
        EXPECT_EQ(Target(Msg::RechallengeTheSameTarget)->pvp_player().vobid(), opponent);
    }
    EXPECT_EQ(Fight(false, opponent)->pvp_lose_count(), 0) << "a third one isn't offered";
    EXPECT_EQ(Target(Msg::RechallengeTheSameTarget)->result(), Msg::YouCanNotRevengeAnymore);
    // A win leaves nothing to repeat either.
    EXPECT_EQ(Fight(true, opponent)->pvp_lose_count(), 0);
}

TEST_F(ArenaAnswersTest, APlayerWithAnArenaIsAttackedAndCanTakeRevenge) {
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        // Something to lose, as an attack on a player without trophies couldn't take any.
        player.mutable_social_properties()->set_trophy(500);
        auto& arena = *player.add_building_list();
        arena.set_place_id(36);
        arena.set_type(Msg::Arena);
        arena.set_level(1);
    });
    // Asking for an opponent is what lets the attack happen. Its result is thrown away, and the
    // log is read afterwards.
    Offered();
    const auto logs = online.player.SocialAttr->GetPvpLogList(50);
    ASSERT_EQ(logs.size(), 1u) << "one attack, and then a rest";
    EXPECT_EQ(logs[0]->LogType, Msg::BeRaidedAndLose);
    EXPECT_LT(logs[0]->ChangedTrophy, 0);
    EXPECT_FALSE(logs[0]->TargetName_Str.empty());
    // Three revenges for one attack are granted, even when they are won, and the fourth is
    // refused.
    for (int revenges = 0; revenges < 3; ++revenges) {
        const auto target = Target(Msg::RevengeSpecifiedTarget, logs[0]->LogId);
        ASSERT_EQ(target->pvp_player().vobid(), logs[0]->TargetVobid);
        Fight(true, logs[0]->TargetVobid);
    }
    EXPECT_EQ(Target(Msg::RevengeSpecifiedTarget, logs[0]->LogId)->result(), Msg::YouCanNotRevengeAnymore);
}

}  // namespace
