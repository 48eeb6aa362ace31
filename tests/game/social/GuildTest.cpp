/*
 * Checks the guilds in two parts. The GuildRules tests call the functions for ranks directly with
 * made-up members and need no game. The GuildTest ones play through the screens with a local
 * server: GoToGuilds brings the player to the social scene with or without a guild, Change alters
 * his data as if the server had done so, and Look examines a screen in several languages. Several
 * of them count the requests at the server, to find out whether a page has loaded its data again.
 */
#include <gmock/gmock.h>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/guild/DialogGuildMemberSetting.h"
#include "game/social/guild/GuildMembers.h"
#include "game/social/guild/TitanRanking.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

// --- Rules -----------------------------------------------------------------------------------------------

Msg::GuildMemberInfo Member(int64_t vobId, int32_t trophy = 0) {
    Msg::GuildMemberInfo member;
    member.set_vobid(vobId);
    member.set_trophy(trophy);
    return member;
}

// Of the two members with 900 trophies, 1 is listed first and gets rank 1, while 4 gets rank 2, so
// equal numbers don't share a rank. Member 3 with 500 follows as third, and member 2 with none has
// no rank at all. The result is ordered by id, not by rank.
TEST(GuildRules, RanksAreConsecutiveAndNeedTrophies) {
    EXPECT_THAT(GuildMembers::RankByTrophy({Member(1, 900), Member(2, 0), Member(3, 500), Member(4, 900)}),
                ElementsAre(Pair(1, 1), Pair(3, 3), Pair(4, 2)));
}

// The rank that the member already has isn't offered. A plain member is therefore offered the next
// one up, while a deputy or a senior is offered the lowest.
TEST(GuildRules, TheLowestOtherRankIsOfferedFirst) {
    struct Case {
        int32_t appointer, appointee, chosen;
    };
    for (const Case& c :
         {Case{Msg::Leader, Msg::Member, Msg::SeniorMember}, Case{Msg::Leader, Msg::SubLeader, Msg::Member},
          Case{Msg::SubLeader, Msg::Member, Msg::SeniorMember},
          Case{Msg::SubLeader, Msg::SeniorMember, Msg::Member}})
        EXPECT_EQ(DialogGuildMemberSetting::FirstChoice(c.appointer, c.appointee), c.chosen)
            << c.appointer << " sets " << c.appointee;
}

// The logs of one member are added up: A has 500 + 200 = 700, as much as C, so both are first and
// B with 300 is third. The 9000 of the one who is no longer a member count for nothing and push
// nobody down.
TEST(GuildRules, EqualDamageToTheTitanSharesARank) {
    constexpr int64_t A = 1, B = 2, C = 3, Gone = 4;
    std::vector<Msg::GuildBossBattleLog> logs;
    for (const auto& [who, damage] :
         std::vector<std::pair<int64_t, int32_t>>{{A, 500}, {B, 300}, {Gone, 9000}, {A, 200}, {C, 700}}) {
        logs.emplace_back().set_vobid(who);
        logs.back().set_damage(damage);
    }
    // The pointers are collected after the logs are complete, since a vector that grows moves its
    // elements and would leave earlier pointers dangling.
    std::vector<const Msg::GuildBossBattleLog*> given;
    for (const auto& log : logs) given.push_back(&log);
    std::vector<std::pair<int64_t, int32_t>> ranks;
    for (const auto& entry : RankTitanDamage(given, {Member(A), Member(B), Member(C)}))
        ranks.emplace_back(entry.VobId, entry.Rank);
    EXPECT_THAT(ranks, ElementsAre(Pair(A, 1), Pair(C, 1), Pair(B, 3)));
}

// --- Screens ---------------------------------------------------------------------------------------------

class GuildTest : public GameFixture {
protected:
    static const SocialComponent& Social() { return *PlayerManager::Player()->SocialAttr; }

    // The whole path is needed because other views have a button of this name too, such as the one
    // of his own guild in the chat.
    static constexpr const char* FirstFound =
        "SocialGuildSearch/Root/Panel/List/_scroller/Viewport/Content/_baseCellView(Clone)/_btnInfo";

    // A new game's player already belongs to a guild, so a member just keeps it and anybody else
    // gets the id 0. The data is changed before the scene opens.
    void GoToGuilds(bool isMember) {
        Change([isMember](Msg::PlayerData& data) {
            data.mutable_base_data()->set_level(20);
            if (!isMember) data.mutable_guild_data()->set_guild_id(0);
        });
        Go("Social");
        driver.Run(1);
    }
    void Look(const std::string& picture) {
        driver.KeepPicture(picture);
        // Language 0 has to be the last, because the tests go on to compare English texts after
        // this. The event makes the open views write their texts anew; setting the index alone
        // wouldn't tell them.
        for (const int32_t language : {3, 2, 1, 0}) {
            ParameterManager::Instance()->GameOptions.LanguageIndex = language;
            GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
            driver.Run(0.1);
            EXPECT_THAT(driver.CutTexts(), IsEmpty()) << picture << " in language " << language;
        }
    }
};

// Goes through his guild's pages in one visit and leaves at the end, because after that the pages
// for members are gone.
TEST_F(GuildTest, AMemberSeesHisGuildAndItsTitanAndLeaves) {
    GoToGuilds(true);
    EXPECT_TRUE(Sees("Skywardens"));
    EXPECT_TRUE(driver.Shows("11/30"));
    EXPECT_FALSE(Shown("_btnGuildSetting")) << "only the leader changes its settings";
    Look("guild");

    Tap("_pageTab3");
    EXPECT_TRUE(Sees("A titan is here"));
    Look("guild-titan");
    Tap("_btnDamageRank");
    Look("guild-titan-ranking");
    Tap("_okButton");

    Tap("_btnSearch");
    EXPECT_TRUE(Sees("Moonriders"));
    EXPECT_FALSE(driver.Shows("Skywardens")) << "his own isn't recommended";
    Look("guild-search-of-member");

    Tap("_pageTab0");
    Tap("_btnGuildLeave");
    Look("guild-leave");
    Tap("_btnBreak");
    EXPECT_TRUE(driver.RunUntil([] { return Social().GuildData.GuildId == 0; }));
    EXPECT_TRUE(Sees("Moonriders")) << "guilds that he could join";
    EXPECT_FALSE(Social().IsEnableJoinGuild()) << "he has to wait";
}

// The player looks at the chat when he leaves his guild, and finds the list of guilds when he comes back.
TEST_F(GuildTest, AfterLeavingFromTheChatNoPageShowsTheGuild) {
    GoToGuilds(true);
    Tap("_btnChat");
    Tap("_mainChannelTabList1");
    Tap("_myGuildView/_btnInfo");
    Tap("_btnGuildLeave");
    Tap("_btnBreak");
    EXPECT_TRUE(Sees("Once you have joined a guild"));
    EXPECT_FALSE(Shown("_myGuildView"));
    // The guild's page was open before he went to the chat, so it may still hold the old guild. It
    // has to notice the change although it wasn't in front at that time.
    Tap("_btnBack");
    EXPECT_TRUE(Sees("Moonriders")) << "guilds that he could join";
    EXPECT_FALSE(Shown("_btnGuildLeave"));
    EXPECT_FALSE(Shown("_pageTab0"));
}

TEST_F(GuildTest, AfterARemovalOnlyTheNextGuildIsShown) {
    constexpr int64_t Moonriders = 2;
    // Plays the part of the server: the id 0 with an empty name removes him from his guild,
    // another id puts him into that one.
    const auto move = [this](int64_t guildId, const char* name) {
        Change([&](Msg::PlayerData& data) {
            data.mutable_guild_data()->set_guild_id(guildId);
            data.mutable_guild_data()->set_guild_name(name);
        });
    };
    const auto fetched = [this] {
        return std::ranges::count(servers.Game()->Requests(), Msg::GetGuildDetailInfoReqType);
    };
    GoToGuilds(true);
    ASSERT_TRUE(Sees("Emre"));
    Tap("_pageTab3");
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_btnDamageRank"); }));
    // He is removed while he looks at the titan's page, which makes no sense without a guild and
    // has to give way to the list of guilds.
    move(0, "");
    EXPECT_FALSE(Shown("_btnGuildLeave")) << "the server would refuse it";
    EXPECT_TRUE(driver.Shows("Moonriders")) << "guilds that he could join";
    EXPECT_FALSE(driver.Shows("Emre")) << "a member of the former one";

    const auto before = fetched();
    move(Moonriders, "Moonriders");
    // Exactly one request: none would leave the page without the new guild's data, and more would
    // mean that one change loads it several times.
    EXPECT_EQ(fetched(), before + 1);
    EXPECT_TRUE(Shown("_btnGuildLeave"));
    EXPECT_TRUE(driver.Shows("7/30"));
    EXPECT_TRUE(driver.Shows("Night shift on the outer islands."));
    Look("guild-joined");
    Tap("_pageTab3");
    EXPECT_TRUE(driver.RunUntil([] { return Shown("_btnDamageRank"); }));
    EXPECT_FALSE(Shown("_attackerMessage")) << "its members have fought";
}

// The player's page stays open when a guild accepts or removes him. When he joins one himself, the guild's
// page opens.
TEST_F(GuildTest, AnAcceptedRequestToJoinKeepsTheOpenPage) {
    const auto belong = [this](int64_t guildId) {
        Change([guildId](Msg::PlayerData& data) { data.mutable_guild_data()->set_guild_id(guildId); });
    };
    GoToGuilds(false);
    Tap("_pageTab4");
    const auto isAmongFriends = [] { return Shown("PageFollower"); };
    ASSERT_TRUE(isAmongFriends());
    // Each time the page of suggestions is filled anew, such a request is sent. An unchanged
    // number shows that the page wasn't rebuilt behind his back.
    const auto suggested = [this] {
        return std::ranges::count(servers.Game()->Requests(), Msg::SelectRandomSocialPlayerReqType);
    };
    const auto before = suggested();
    // He is accepted, removed and accepted again. The tab of the guild comes and goes with that,
    // but the page in front stays.
    for (const int64_t guild : {2, 0, 2}) {
        belong(guild);
        EXPECT_TRUE(isAmongFriends()) << guild;
        EXPECT_EQ(Shown("_pageTab0"), guild > 0);
    }
    EXPECT_EQ(suggested(), before) << "he still looks through the same players";
    Tap("_pageTab0");
    EXPECT_TRUE(driver.Shows("7/30"));
    Tap("_pageTab4");
    // The data is the same as before; just this event is raised, as when he joins by himself. It
    // brings the guild's page to the front, which the changes above didn't do.
    GameEvent::Trigger(GameEventType::GuildBelongChanged);
    driver.Run(1);
    EXPECT_TRUE(Shown("_btnGuildLeave"));
}

TEST_F(GuildTest, ATapRepeatsAFailedRequestForTheGuild) {
    // One call spoils one request. The next one is answered normally, which is why a tap can
    // succeed after the failure.
    const auto refuse = [this] {
        servers.Game()->InjectFault(Msg::GetGuildDetailInfoReqType,
                                    localserver::Fault::Answer(Msg::InvalidRequest));
    };
    // Done here instead of in GoToGuilds, so that the refusal can be set up between the change of
    // the level and the opening of the scene, which sends the request.
    Change([](Msg::PlayerData& data) { data.mutable_base_data()->set_level(20); });
    refuse();
    Go("Social");
    Tap("_okButton");
    EXPECT_TRUE(Sees("Your guild couldn't be reached."));
    EXPECT_FALSE(Shown("_btnGuildLeave"));
    Look("guild-missing");

    Tap("_btnChat");
    Tap("_mainChannelTabList1");
    EXPECT_TRUE(Sees("Skywardens"));
    EXPECT_TRUE(Shown("_myGuildView")) << "his tap has asked anew";
    Tap("_btnBack");
    EXPECT_TRUE(Sees("11/30"));

    // Leaves the scene and enters it again, so that the request fails a second time. This time a
    // tap on the tab of the guild has to repeat it, not the chat.
    Go("BuildingScene");
    refuse();
    Go("Social");
    Tap("_okButton");
    Tap("_pageTab0");  // where he is already
    EXPECT_TRUE(Sees("11/30"));
}

TEST_F(GuildTest, TheSearchBesideTheTabsOpensEveryTime) {
    GoToGuilds(true);
    // The second round would fail if the search still counted as open after the return to the
    // guild's page.
    for (int time = 0; time < 2; ++time) {
        Tap("_btnSearch");
        EXPECT_TRUE(Shown("_searchView")) << time;
        Tap("_pageTab0");
        EXPECT_TRUE(Shown("_btnGuildLeave")) << time;
    }
}

TEST_F(GuildTest, ADeputyRanksMembersAndRemovesThem) {
    GoToGuilds(true);
    Tap("_btnSetting");
    EXPECT_TRUE(Shown("_roleTypeList1"));
    EXPECT_FALSE(Shown("_roleTypeList3")) << "he can't give away what he isn't";
    Look("guild-rank");
    // No rank was chosen before this: the dialog starts with the lowest other one, which is
    // “Senior” for a plain member.
    Tap("_btnChange");
    EXPECT_TRUE(Sees("Change Emre's rank to “Senior”?"));
    Look("guild-rank-question");
    Tap("_yesButton");
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Senior"));
    // A fixed point on the screen, which has to be changed together with the layout of the row.
    driver.Tap(engine::Vec2{562, 570});  // his row is the first
    driver.Run(1);
    Tap("_yesButton");
    EXPECT_TRUE(Sees("10/30"));
    EXPECT_FALSE(driver.Shows("Emre"));
}

// Tries two guilds. The first wants to be asked, so he still has no guild after his request; the
// second takes him at once.
TEST_F(GuildTest, SomebodyWithoutAGuildJoinsOne) {
    GoToGuilds(false);
    Look("guild-search");
    Tap("_btnOpenPanel");
    driver.Run(0.5);
    Look("guild-search-conditions");
    Tap("_btnLanguage");
    Look("guild-languages");
    Tap("_btnClose");
    Tap("_btnClosePanel");

    Tap("_inputName");
    driver.Type("baker");
    Tap("_btnNameSearch");
    EXPECT_TRUE(Sees("Ember Bakers"));
    Look("guild-found");
    Tap(FirstFound);
    EXPECT_TRUE(Sees("First the bread, then the titan."));
    Look("guild-info");
    Tap("_btnJoin");
    EXPECT_TRUE(Sees("You have asked to join."));
    EXPECT_EQ(Social().GuildData.GuildId, 0);
    Tap("_okButton");
    Tap("_btnClose");

    Tap("_inputName");
    // Five times for the five letters of "baker", which are still in the field.
    for (int i = 0; i < 5; ++i) driver.Press(engine::Key::Backspace);
    driver.Type(" lantern ");  // a name that was pasted may bring blanks
    Tap("_btnNameSearch");
    EXPECT_TRUE(Sees("Little Lanterns"));
    Tap(FirstFound);
    Tap("_btnJoin");
    EXPECT_TRUE(driver.RunUntil([] { return Social().GuildData.GuildId > 0; }));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Little Lanterns"));
    EXPECT_TRUE(Shown("_btnGuildLeave")) << "the page of his guild";
}

TEST_F(GuildTest, AGuildAcceptsAPlayersRequestToJoin) {
    GoToGuilds(false);
    Tap("_inputName");
    driver.Type("baker");
    Tap("_btnNameSearch");
    Tap(FirstFound);
    Tap("_btnJoin");
    Tap("_okButton");
    Tap("_btnClose");
    // This wait has a limit of its own, because the guild accepts him some time after his request
    // and not in answer to it.
    EXPECT_TRUE(driver.RunUntil([] { return Social().GuildData.GuildId > 0; }, 40));
    EXPECT_TRUE(Sees("6/30")) << "his guild comes by itself";
    EXPECT_GE(SocialUtility::GetChatBadgeCount(SocialComponent::GuildChatChannel), 2) << "all is new";
    Tap("_btnChat");
    Tap("_mainChannelTabList1");
    EXPECT_TRUE(Sees("request was accepted."));
}

// Creates a guild without touching the type, which leaves it open to all. Others join right away,
// so it has 4 members when its page appears, and the chat already tells of them.
TEST_F(GuildTest, AGuildThatIsOpenToAllHasMembersAtOnce) {
    GoToGuilds(false);
    Tap("_pageTab2");
    Tap("_inputName");
    driver.Type("Newcomers");
    Tap("_btnCreate");
    EXPECT_TRUE(Sees("4/30"));
    Look("guild-open");
    Tap("_btnInfo");
    EXPECT_TRUE(Sees("ID:90000000"));
    EXPECT_TRUE(driver.Shows("Newcomers")) << "the member's card names his guild";
    Look("guild-open-member");
    driver.PressBack();
    driver.Run(1);
    Tap("_btnChat");
    Tap("_mainChannelTabList1");
    EXPECT_TRUE(Sees("Aki has joined the guild."));
    Look("guild-open-chat");
}

TEST_F(GuildTest, AFounderLeadsHisGuild) {
    GoToGuilds(false);
    Tap("_pageTab2");
    EXPECT_TRUE(driver.Shows("A guild needs a name"));
    Look("guild-create-empty");
    Tap("_inputName");
    driver.Type("two words");
    EXPECT_TRUE(driver.Shows("only letters and digits"));
    // Takes away the blank and "words", 1 + 5 signs, so that "two" is left as a name that is
    // allowed.
    for (int i = 0; i < 6; ++i) driver.Press(engine::Key::Backspace);
    // Moves on from the type that is open to all to the next one, which the guild's page later
    // shows as "On request". Otherwise nobody would have to ask, and there would be no requests to
    // accept below.
    Tap("_guildTypeSelect/_btnRight");
    Tap("_boxGuildSymbol/_btnArrowR");
    Look("guild-create");
    Tap("_btnCreate");
    EXPECT_TRUE(driver.RunUntil([] { return Social().GuildData.GuildId > 0; }));
    driver.Run(1);
    EXPECT_GT(SocialUtility::GetChatBadgeCount(SocialComponent::GuildChatChannel), 0);
    EXPECT_TRUE(driver.Shows("two"));
    EXPECT_TRUE(driver.Shows("On request"));

    Tap("_btnGuildSetting");
    Look("guild-settings");
    Tap("_inputMessage");
    driver.Type("Come in!");
    Tap("_btnChange");
    EXPECT_TRUE(Sees("Come in!")) << "on the page of his guild";

    // People without a guild have asked to join.
    Tap("_btnChat");
    driver.Run(1);
    Look("guild-requests");
    // Accepts one of them, which makes 2 members with the founder. This second member is needed
    // for the refusal that follows.
    Tap("_btnOk");
    Tap("_btnBack");
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("2/30"));
    Tap("_btnGuildLeave");
    Tap("_btnBreak");
    EXPECT_TRUE(Sees("A guild with other members can't be disbanded."));
    Tap("_okButton");
    // Closes the question that stayed open behind the message. Then the other member is dismissed,
    // and with 1/30 the founder can leave, which the same two taps didn't achieve before.
    Tap("_btnCancel");
    Tap("_btnDismiss");
    Tap("_yesButton");
    EXPECT_TRUE(Sees("1/30"));
    Tap("_btnGuildLeave");
    Tap("_btnBreak");
    EXPECT_TRUE(driver.RunUntil([] { return Social().GuildData.GuildId == 0; })) << "he is alone";
}

}  // namespace
