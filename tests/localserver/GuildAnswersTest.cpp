/*
 * Plays a guild's founder against the server's handlers and checks who joins, who can be
 * dismissed, how he can leave, what a search finds and how the members fight the titan. Found
 * creates the guild, and further requests go through Ask, which carries player, guild and now from
 * one request to the next. Where a request would do too much or can't bring about a state, a test
 * edits these directly. People join inside the handlers, so the tests see it only in the posts and
 * in the member list.
 */
#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "localserver/Guilds.h"
#include "localserver/Times.h"
#include "tests/localserver/HandlersFixture.h"

using namespace game;
using namespace game::localserver;

namespace {

// A guild that the player has founded, with the game's own tables. Time passes only when a test lets it.
class FoundersGuild : public HandlersFixture {
protected:
    FoundersGuild() { player.clear_guild_data(); }

    void Found(Msg::GuildJoinType type, int32_t requiredTrophy = 0) {
        Msg::CreateGuildReq request;
        request.set_name("Newcomers");
        request.set_join_type(type);
        request.set_required_trophy(requiredTrophy);
        ASSERT_EQ(Ask<Msg::CreateGuildAns>(request).result(), Msg::Success);
    }
    // No trophies are set in the request, so the field keeps its default. That is how a guild
    // founded with a limit of 100 loses it here.
    void ChangeJoinType(Msg::GuildJoinType type) {
        Msg::UpdateGuildSettingReq request;
        request.set_other_setting_changed(true);
        request.set_join_type(type);
        ASSERT_EQ(Ask<Msg::UpdateGuildSettingAns>(request).result(), Msg::Success);
    }
    // Every call also checks that the guild's member count agrees with the list.
    std::vector<int64_t> Members() {
        const auto details = Ask<Msg::GetGuildDetailInfoAns>(Msg::GetGuildDetailInfoReq());
        std::vector<int64_t> ids;
        for (const auto& member : details.member_info_list()) ids.push_back(member.vobid());
        EXPECT_EQ(details.guild_info().member_num(), details.member_info_list_size());
        return ids;
    }
    auto CountPosts(Msg::PostType type) const {
        return std::ranges::count(player.guild_post_list(), type, &Msg::GuildPost::post_type);
    }

    static constexpr int64_t Founder = PlayerId, Aki = 9'000'000'001, Bram = 9'000'000'002,
                             Cleo = 9'000'000'003;
};

TEST_F(FoundersGuild, PeopleWithoutAGuildJoinAnOpenOneAtOnce) {
    Found(Msg::Opened);
    EXPECT_EQ(CountPosts(Msg::PlayerJoinGuild), 3);
    EXPECT_EQ(Members(), (std::vector{Founder, Aki, Bram, Cleo}));
    const auto opponent = Ask<Msg::GetPvpTargetAns>(Msg::GetPvpTargetReq()).pvp_player();
    EXPECT_EQ(opponent.vobid(), Aki);
    EXPECT_EQ(opponent.guild_name(), "Newcomers");

    const auto dismiss = [this](int64_t vobId) {
        Msg::KickGuildMemberReq dismissal;
        dismissal.set_target_vobid(vobId);
        ASSERT_EQ(Ask<Msg::KickGuildMemberAns>(dismissal).result(), Msg::Success);
    };
    dismiss(Bram);
    // It is open already, but sending the setting again lets people join once more, and Bram must
    // not be among them.
    ChangeJoinType(Msg::Opened);
    EXPECT_EQ(Members(), (std::vector{Founder, Aki, Cleo})) << "a dismissed member doesn't come back";
    dismiss(Aki);
    dismiss(Cleo);
    EXPECT_EQ(Ask<Msg::DisbandGuildAns>(Msg::DisbandGuildReq()).result(), Msg::Success);
}

TEST_F(FoundersGuild, ASearchForALanguageAlsoFindsGuildsThatWelcomeAnyLanguage) {
    Found(Msg::Opened);
    guild.mutable_guild_info()->set_language(Msg::ja);
    // findsOwn counts as 1 or 0 below. For ja the search returns the world's guilds and this one,
    // so the size minus 1 is the world's number; for en only the world's remain.
    for (const auto& [language, findsOwn] : {std::pair{Msg::AllLanguage, true},
                                             {Msg::ja, true},
                                             {Msg::en, false},
                                             {Msg::UnknownAppLanguage, false}}) {
        Msg::SearchGuildReq search;
        search.set_app_language(language);
        const auto found = Ask<Msg::SearchGuildAns>(search).guild_info_list();
        EXPECT_EQ(std::ranges::count(found, "Newcomers", &Msg::GuildInfo::name), findsOwn) << language;
        EXPECT_EQ(found.size() - findsOwn, WorldGuilds().size()) << "all of them welcome any language";
    }
}

TEST_F(FoundersGuild, TheFounderCanHandItOverAndLeave) {
    Found(Msg::Opened);
    EXPECT_NE(Ask<Msg::DisbandGuildAns>(Msg::DisbandGuildReq()).result(), Msg::Success);
    EXPECT_NE(Ask<Msg::QuitGuildAns>(Msg::QuitGuildReq()).result(), Msg::Success);
    Msg::TransferGuildMasterReq transfer;
    transfer.set_target_vobid(Aki);
    ASSERT_EQ(Ask<Msg::TransferGuildMasterAns>(transfer).result(), Msg::Success);
    EXPECT_EQ(Ask<Msg::QuitGuildAns>(Msg::QuitGuildReq()).result(), Msg::Success);
    EXPECT_EQ(player.guild_data().guild_id(), 0);
}

TEST_F(FoundersGuild, OnlyAsManyJoinAsItHasRoomForAndOnlyWithEnoughTrophies) {
    Found(Msg::Opened, /*requiredTrophy=*/100);
    EXPECT_EQ(Members(), (std::vector{Founder, Cleo}));
    // With the limit gone both Aki and Bram would come, but the list already has 29 entries, and
    // the details must stop at 30. The ids from 100 on can't collide with the founder's or theirs.
    for (int64_t id = 100; guild.member_info_list_size() < 29; ++id)
        guild.add_member_info_list()->set_vobid(id);
    ChangeJoinType(Msg::Opened);  // without required trophies
    EXPECT_EQ(Members().size(), 30u);
}

// Saves of earlier versions have open guilds that nobody has joined.
TEST_F(FoundersGuild, AnOpenGuildWithoutMembersGetsThemAtTheNextLogin) {
    Found(Msg::Closed);
    EXPECT_EQ(Members().size(), 1u);
    // Set in the guild itself, because the request for it would let people join at once, before
    // the login.
    guild.mutable_guild_info()->set_join_type(Msg::Opened);
    Ask<Msg::LoginRequireFullPlayerDataAns>(Msg::LoginRequireFullPlayerDataReq());
    EXPECT_EQ(Members().size(), 4u);
}

TEST_F(FoundersGuild, OpeningItAcceptsTheRequestsThatStillWait) {
    Found(Msg::Accepting);
    ASSERT_EQ(CountPosts(Msg::PlayerRequestToJoinGuild), 3);
    // Only the post's id is set: with the rest at its defaults, the reply refuses.
    Msg::ReplyGuildPostReq refusal;
    refusal.set_post_id(player.guild_post_list().rbegin()->post_id());  // Cleo's
    ASSERT_EQ(Ask<Msg::ReplyGuildPostAns>(refusal).result(), Msg::Success);
    ChangeJoinType(Msg::Opened);
    EXPECT_EQ(CountPosts(Msg::PlayerRequestToJoinGuild), 0);
    EXPECT_EQ(Members(), (std::vector{Founder, Aki, Bram}));
}

TEST_F(FoundersGuild, ItsMembersAttackTheTitanFromTheTimeTheyJoinedOn) {
    // Rounds down to the start of a day and adds 20 hours: the fixture's clock stands at 22:13:20
    // UTC, so this gives 20:00 of the same day. By then the event has begun, as the assertion
    // below demands, and the hour added later stays within the day.
    now = now / Day * Day + 20 * Hour;
    Found(Msg::Opened);
    const auto logs = [this] {
        return Ask<Msg::GetGuildBossBattleLogAns>(Msg::GetGuildBossBattleLogReq()).log_list();
    };
    const int64_t founded = now;
    ASSERT_LT(player.guild_boss_info().start_time(), founded);
    EXPECT_EQ(logs().size(), 0);
    now += Hour;
    const auto attacks = logs();
    ASSERT_EQ(attacks.size(), 3);
    for (const Msg::GuildBossBattleLog& attack : attacks) {
        EXPECT_GT(attack.log_time(), founded);
        EXPECT_GT(attack.damage(), 0);
    }

    // When the event is over, they stand in its ranking beside the player.
    Msg::EndGuildBossBattleReq strike;
    strike.set_boss_id(player.guild_boss_info().boss_id());
    strike.set_damage(100);
    ASSERT_EQ(Ask<Msg::EndGuildBossBattleAns>(strike).result(), Msg::Success);
    now += 2 * Day;
    // The log itself isn't needed here; the request is made for its effect, before the reward is
    // asked for.
    logs();
    const auto reward = Ask<Msg::GetGuildBossRewardAns>(Msg::GetGuildBossRewardReq());
    ASSERT_EQ(reward.damage_data_list_size(), 4);
    EXPECT_EQ(reward.rank(), 4);
    EXPECT_EQ(reward.damage_data_list(1).name(), "Aki");
    EXPECT_GT(reward.damage_data_list(1).damage(), 100);
}

}  // namespace
