/*
 * Checks the social part of a player: guild and titan, notifications, followers, blocked players,
 * fights, chat and the cache of other players. SocialTest feeds it through Sync or straight
 * through HandleMsg, without a connection. SocialOnlineTest logs in to a local server, to count
 * requests and to see what survives a change of account. Several tests depend on the order of
 * steps, as the component remembers what the player has already seen.
 */
#include "data/playerdata/SocialComponent.h"

#include <algorithm>
#include <numeric>

#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "tests/data/masterdata/MstTest.h"
#include "tests/support/Online.h"

using namespace game;

namespace {

const auto DataChanged = GameEventType::SocialPlayerDataChanged;

class SocialTest : public MstTest {
protected:
    void Chat(std::initializer_list<int64_t> times, bool isFull = false) {
        Msg::UpdateChatMessageToPlayerNotify update;
        update.set_is_full_update(isFull);
        for (const int64_t time : times) update.add_data_list()->set_sending_time(time);
        social.HandleMsg(update);
    }
    std::vector<int64_t> DisplayedTimes() {
        std::vector<int64_t> times;
        for (const auto& line : social.GetChatDisplayList()) times.push_back(line->sending_time());
        return times;
    }
    // A player whom the server has just told about.
    void Fetch(int64_t id) {
        // The id alone is enough for the record to count as taken from the server, with the
        // present time as its age.
        Msg::GetSocialPlayerDataAns answer;
        answer.add_target_player_data_list()->set_vobid(id);
        social.HandleMsg(answer);
    }
    // The base class has built and initialised the player by the time this reference is bound.
    SocialComponent& social = *player.SocialAttr;
};

TEST_F(SocialTest, AnotherGuildLeavesNothingOfTheLast) {
    struct Case {
        const char* what;
        int64_t guild;
        int guildFlag, boss;
        bool forced, keepsPosts, keepsLog;
    };
    // A new guild id drops posts and log, whether it comes with a mark or by force at a login. A
    // new titan alone drops just the log; if the marked record of the same guild comes along, the
    // log stays as well.
    for (const Case& c : {Case{"another guild", 2, 1, 5, false, false, false},
                          Case{"another guild at a login", 2, 0, 5, true, false, false},
                          Case{"only another titan", 1, 0, 6, false, true, false},
                          Case{"another titan with the guild's record", 1, 1, 6, false, true, true},
                          Case{"nothing new", 1, 0, 5, false, true, true}}) {
        // With guildFlag 0 an unforced update passes over the guild's record. The inner lambda
        // copies its values because it outlives the call that makes it.
        const auto bring = [](int64_t guild, int guildFlag, int boss) {
            return [=](Msg::PlayerData& data) {
                data.mutable_guild_data()->set_guild_id(guild);
                data.mutable_guild_data()->set_dirty_flag(guildFlag);
                data.mutable_guild_boss_info()->set_boss_id(boss);
                data.mutable_guild_boss_info()->set_dirty_flag(1);
            };
        };
        // Without this, the posts and the log of the previous case would still be there.
        player.Reset();
        Sync(bring(1, 1, 5));
        Sync([](Msg::PlayerData& data) { data.add_guild_post_list()->set_post_id(3); });
        Msg::GetGuildBossBattleLogAns log;
        log.add_log_list()->set_log_id(8);
        log.set_next_log_start_index(9);
        social.HandleMsg(log);

        // A change of guild and one of titan both raise a single event; an answer with nothing new
        // raises none.
        const bool isChanged = c.guild != 1 || c.boss != 5;
        EXPECT_EQ(c.forced ? FullSync(bring(c.guild, c.guildFlag, c.boss))
                           : Sync(bring(c.guild, c.guildFlag, c.boss)),
                  isChanged ? Events{DataChanged} : Events{})
            << c.what;
        EXPECT_EQ(social.GuildData.GuildId, c.guild) << c.what;
        EXPECT_EQ(social.GuildBossInfo.BossId, c.boss) << c.what;
        EXPECT_EQ(social.GuildPostList.Count(), c.keepsPosts ? 1 : 0) << c.what;
        EXPECT_EQ(social.GuildBossBattLogCacheList.size(), c.keepsLog ? 1u : 0u) << c.what;
        EXPECT_EQ(social.CurrentGuildBossLogIndex, c.keepsLog ? 9 : 0) << c.what;
    }
}

TEST_F(SocialTest, AFailedAnswerLeavesTheTitansLog) {
    Msg::GetGuildBossBattleLogAns log;
    // The answer carries an index as well, so an index that stays at 0 shows that the result is
    // looked at first.
    log.set_result(Msg::RequestIsTimeout);
    log.set_next_log_start_index(9);
    social.HandleMsg(log);
    EXPECT_EQ(social.CurrentGuildBossLogIndex, 0);
}

TEST_F(SocialTest, NotificationsAreKeptOldestFirst) {
    // Each answer names its newest notification first and is stored reversed, so 3, 2, 1 becomes
    // 1, 2, 3. The second round is appended, as equal notifications aren't merged.
    for (int round = 0; round < 2; ++round)
        EXPECT_EQ(Sync([](Msg::PlayerData& data) {
                      for (const int type : {3, 2, 1}) data.add_notification_list()->set_type(type);
                  }),
                  Events{DataChanged});
    std::vector<int> types;
    for (const auto& notification : social.NotificationList) types.push_back(notification.Type);
    EXPECT_EQ(types, (std::vector{1, 2, 3, 1, 2, 3}));
}

TEST_F(SocialTest, BlockedPlayersAndPostsAreListedUntilTheyAreDeleted) {
    Sync([](Msg::PlayerData& data) {
        for (const int id : {1, 2, 3}) {
            data.add_blacklist()->set_target_vobid(id);
            // The ids run from 1 and were added in order, so entry id - 1 is the one just added. A
            // post has no deleted flag here: type 0 is what keeps post 2 out of the list.
            data.mutable_blacklist(id - 1)->set_deleted(id == 2);
            data.add_guild_post_list()->set_post_id(id);
            data.mutable_guild_post_list(id - 1)->set_post_type(id == 2 ? 0 : Msg::ChatMessage);
        }
    });
    std::vector<int64_t> blocked, posts;
    for (const int64_t id : social.GetBlockPlayerIdList()) blocked.push_back(id);
    for (const auto& post : social.GetGuildPostList()) posts.push_back(post->PostId);
    EXPECT_EQ(blocked, (std::vector<int64_t>{1, 3}));
    EXPECT_EQ(posts, (std::vector<int64_t>{1, 3}));
    EXPECT_EQ(social.GetGuildPostData(4), nullptr);
}

TEST_F(SocialTest, NewFollowersAreThoseWhomThePlayerHasntSeen) {
    const auto follow = [](int64_t id, bool ends) {
        return [=](Msg::PlayerData& data) {
            data.add_follower_list()->set_vobid(id);
            data.mutable_follower_list(0)->set_deleted(ends);
        };
    };
    EXPECT_EQ(Sync(follow(1, false)), Events{DataChanged});
    Sync(follow(2, false));
    EXPECT_EQ(social.GetAddFollowerCount(), 2);
    // Remembers followers 1 and 2 as seen, so that the count starts again from 0.
    social.UpdateLastFollowerIdList();
    EXPECT_EQ(social.GetAddFollowerCount(), 0);
    Sync(follow(3, false));
    // Player 3 comes and player 2 goes, so there are two followers, just as many as were seen. The
    // count is still 1 because ids are compared and not sizes.
    Sync(follow(2, true));
    EXPECT_EQ(social.GetAddFollowerCount(), 1);
    EXPECT_TRUE(social.IsFollowerPlayer(1));
    EXPECT_FALSE(social.IsFollowerPlayer(2));
    EXPECT_FALSE(social.IsFollowingPlayer(1));
}

TEST_F(SocialTest, FightsAreListedNewestFirst) {
    Sync([](Msg::PlayerData& data) {
        for (const auto& [id, time] : {std::pair{1, 50}, {2, 70}, {3, 50}, {4, 60}}) {
            data.add_pvp_log_list()->set_log_id(id);
            data.mutable_pvp_log_list(id - 1)->set_log_time(time);
        }
    });
    // Fights 1 and 3 share the time 50 and keep the order in which they were added. A size beyond
    // the number of fights gives them all, and 0 or less gives none.
    for (const auto& [size, ids] : {std::pair{9, std::vector{2, 4, 1, 3}}, {2, {2, 4}}, {0, {}}, {-1, {}}}) {
        std::vector<int> listed;
        for (const auto& log : social.GetPvpLogList(size)) listed.push_back(log->LogId);
        EXPECT_EQ(listed, ids);
    }
}

TEST_F(SocialTest, LeavingAGuildTakesTimeToGetOver) {
    EXPECT_FALSE(social.IsEnableJoinGuild()) << "there are no guilds yet";
    SetUpRules("n_guild_release_flag,1\nn_guild_creation_interval_time,24\n");
    EXPECT_TRUE(social.IsEnableJoinGuild());
    // The rule above asks for 24 hours. One millisecond less still blocks, and exactly a day is
    // enough.
    social.LastWithdrawFromGuildTime = Now;
    driver.SetUtc(Now + Day - 1);
    EXPECT_FALSE(social.IsEnableJoinGuild());
    driver.SetUtc(Now + Day);
    EXPECT_TRUE(social.IsEnableJoinGuild());
}

TEST_F(SocialTest, OnlyTheNewestLinesOfTheChatStay) {
    SetUpRules("n_keep_chat_msg_num_on_server,2\n");
    // An empty update must not use up the first filling: the lines that come next still count as
    // already seen.
    Chat({});
    EXPECT_EQ(social.LastSawGlobalChatTime, 0);
    Chat({10, 20, 30});
    EXPECT_EQ(social.LastSawGlobalChatTime, 30) << "what was there before the player isn't new";
    Chat({40});
    EXPECT_EQ(social.LastSawGlobalChatTime, 30);
    // Translations are keyed by the chat line itself, so this one has to survive when older lines
    // are dropped.
    social.TranslateChatDataList[social.ChatDataList.back()] = {true, "hello"};
    EXPECT_EQ(DisplayedTimes(), (std::vector<int64_t>{30, 40}));
    EXPECT_EQ(social.TranslateChatDataList.size(), 2u);
    EXPECT_EQ(social.TranslateChatDataList[social.ChatDataList.back()].TranslatedMessage, "hello");
    social.ResetTranslatedState();
    EXPECT_FALSE(social.TranslateChatDataList[social.ChatDataList.back()].IsTranslated);

    // A full update replaces the lines instead of adding to them, and the old translations go too.
    Chat({50}, true);
    EXPECT_EQ(DisplayedTimes(), std::vector<int64_t>{50});
    EXPECT_EQ(social.TranslateChatDataList.size(), 1u);
}

// Pages don't fetch other people and the chat again after a new login, so these data have to stay.
TEST_F(SocialTest, OtherPeopleAndTheChatOutliveANewLogin) {
    Sync([](Msg::PlayerData& data) {
        data.add_follower_list()->set_vobid(1);
        data.add_following_people_list()->set_vobid(2);
    });
    Fetch(1);
    Chat({10});
    // The new data name player 2 as a follower and nobody as followed. The old marks must
    // therefore go, while the fetched record of player 1 and the chat line stay.
    Msg::LoginRequireFullPlayerDataAns answer;
    answer.mutable_player_data()->add_follower_list()->set_vobid(2);
    player.HandleMsg(answer);
    EXPECT_TRUE(social.SocialPlayerList.GetData(1)->IsDataTakenFromServer());
    EXPECT_FALSE(social.IsFollowerPlayer(1));
    EXPECT_TRUE(social.IsFollowerPlayer(2));
    EXPECT_FALSE(social.IsFollowingPlayer(2));
    EXPECT_EQ(social.ChatDataList.size(), 1u);

    // Reset, unlike a new login, does drop the other players and the chat.
    player.Reset();
    EXPECT_EQ(social.SocialPlayerList.Count(), 0);
    EXPECT_TRUE(social.ChatDataList.empty());
}

TEST_F(SocialTest, AChosenChannelCountsAsSeen) {
    social.ChangeChatDefaultChannel(SocialComponent::GuildChatChannel);
    // Without a post there is nothing to have seen, so the id stays at 0.
    EXPECT_EQ(social.LastSawGuildChatPostId, 0);
    Sync([](Msg::PlayerData& data) { data.add_guild_post_list()->set_post_id(5); });
    Chat({10, 20});
    social.ChangeChatDefaultChannel(SocialComponent::GuildChatChannel);
    EXPECT_EQ(social.LastSawGuildChatPostId, 5);
    // The first chat lines already count as seen, which put this at 20. Setting it back lets the
    // test see that choosing the channel moves it forward.
    social.LastSawGlobalChatTime = 10;
    social.ChangeChatDefaultChannel(Msg::GlobalChannelType_Japanese);
    EXPECT_EQ(social.LastSawGlobalChatTime, 20);
    EXPECT_EQ(social.LastSawChatChannel, Msg::GlobalChannelType_Japanese);
}

TEST_F(SocialTest, PlayersAreFetchedAnewAfterFiveMinutesOfTheDevicesClock) {
    // The server's clock is far ahead of the device's.
    DateTimeUtil::SetServerTimestamp(Now + Day);
    Fetch(1);
    Sync([](Msg::PlayerData& data) { data.add_follower_list()->set_vobid(2); });
    // Player 1 has just been fetched, 2 is known merely as a follower and 3 not at all. So 2 and 3
    // are needed, and the repeated 3 is passed on as it is.
    const std::vector<int64_t> ids{3, 1, 2, 3};
    EXPECT_EQ(social.GetNeedToRequestPlayerIdList(ids), (std::vector<int64_t>{3, 2, 3}));
    // At exactly 300,000 ms player 1 still counts as fresh; one millisecond later it has to be
    // fetched again.
    driver.SetUtc(Now + 300'000);
    EXPECT_EQ(social.GetNeedToRequestPlayerIdList(ids), (std::vector<int64_t>{3, 2, 3}));
    driver.SetUtc(Now + 300'001);
    EXPECT_EQ(social.GetNeedToRequestPlayerIdList(ids), ids);

    std::vector<std::pair<int64_t, bool>> known;
    // Here the repeated id gives one entry, in the order of first appearance, and an unknown
    // player comes as null.
    for (const auto& [id, other] : social.GetPlayerDataList(ids)) known.emplace_back(id, other != nullptr);
    EXPECT_EQ(known, (std::vector<std::pair<int64_t, bool>>{{3, false}, {1, true}, {2, true}}));
}

// --- With a server ---------------------------------------------------------------------------------------

class SocialOnlineTest : public testing::Test {
protected:
    int64_t CountRequests(int type) const {
        const std::vector<int> requests = online.server.Requests();
        return std::ranges::count(requests, type);
    }
    // Asks for so many players, and gives how many requests that took.
    int64_t Prepare(int count) {
        // The server's list of requests keeps growing, so just the difference belongs to this
        // call.
        const int64_t before = CountRequests(Msg::GetSocialPlayerDataReqType);
        std::vector<int64_t> ids(count);
        std::iota(ids.begin(), ids.end(), 100);
        const auto fetching = online.manager.StartRoutine(online.player.SocialAttr->PreparePlayerData(ids));
        // The count is complete once the routine has ended. Waiting here also keeps ids alive
        // while it runs.
        EXPECT_TRUE(online.Until([&] { return !fetching.IsRunning(); }));
        return CountRequests(Msg::GetSocialPlayerDataReqType) - before;
    }
    Online online;
};

TEST_F(SocialOnlineTest, PlayersAreFetchedTwentyAtATime) {
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(Prepare(0), 0);
    EXPECT_EQ(Prepare(20), 1);
    // 45 ids make requests of 20, 20 and 5. Three requests also mean that ids 100 to 119 are asked
    // for again, though the step before covered them.
    EXPECT_EQ(Prepare(45), 3);
    online.server.InjectFault(Msg::GetSocialPlayerDataReqType,
                              localserver::Fault::Answer(Msg::SpecifiedPlayerIsNotExist));
    EXPECT_EQ(Prepare(45), 1) << "the rest isn't asked for after a refusal";
}

TEST_F(SocialOnlineTest, AnotherAccountInheritsNothingThatTheDeviceKnows) {
    ASSERT_TRUE(online.Login());
    SocialComponent& social = *online.player.SocialAttr;
    RewardComponent& rewards = *online.player.RewardAttr;
    // Gives each mark a value that differs from what a fresh account is expected to have, so that
    // leftovers can be told apart.
    const auto leaveMarks = [&] {
        social.LastSawChatChannel = 4;
        social.LastFollowerIdList = {1, 2};
        social.LastWithdrawFromGuildTime = 5;
        rewards.LastReceivedLoginBonusTime = 6;
    };
    leaveMarks();
    // Saving comes before the change of account, so that the last login below can bring the marks
    // back.
    online.player.SavePlayerData(SaveDataType::Common);

    online.accountId = std::to_string(Online::Account + 1);
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(social.LastSawChatChannel, -1);
    EXPECT_TRUE(social.LastFollowerIdList.empty());
    EXPECT_EQ(social.LastWithdrawFromGuildTime, 0);
    EXPECT_EQ(rewards.LastReceivedLoginBonusTime, 0);

    online.accountId = std::to_string(Online::Account);
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(social.LastSawChatChannel, 4);
    EXPECT_EQ(social.LastFollowerIdList, (std::vector<int64_t>{1, 2}));
    EXPECT_EQ(rewards.LastReceivedLoginBonusTime, 6);
}

TEST_F(SocialOnlineTest, AnotherAccountInheritsNothingAfterAFailedLogin) {
    ASSERT_TRUE(online.Login());
    online.player.SocialAttr->LastSawChatChannel = 4;
    online.player.CharaAttr->PrevCharaDataIdList = {99};
    online.player.SavePlayerData(SaveDataType::Common);

    // The refused login leaves the first account's marks in memory, which the check of the channel
    // confirms. The account then changes while the message is still on the screen.
    online.server.InjectFault(Msg::PlayerLoginToLSReqType, localserver::Fault::Answer(Msg::ServerIsFull));
    online.manager.StartOver();
    online.manager.Login();
    ASSERT_TRUE(online.Until([&] { return !online.screens.panel.empty(); }));
    EXPECT_EQ(online.player.SocialAttr->LastSawChatChannel, 4);

    online.accountId = std::to_string(Online::Account + 1);
    // Confirming the message makes the manager try the login again, now with the other account.
    online.screens.Press(online.screens.ok);
    ASSERT_TRUE(online.Until([&] { return !online.manager.IsLoginPending(); }));
    EXPECT_EQ(online.player.VobId, Online::Account + 1);
    EXPECT_EQ(online.player.SocialAttr->LastSawChatChannel, -1);
    // The new login may have listed characters of its own, so the test looks for the old 99 and
    // doesn't expect an empty list.
    EXPECT_EQ(std::ranges::count(online.player.CharaAttr->PrevCharaDataIdList, 99), 0);
}

}  // namespace
