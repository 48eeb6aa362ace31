/*
 * Checks how ranks are given out and drives the ranking screen against the local server. Where a
 * test needs its own player data, it changes the record before _btnTrophy opens the ranking.
 * Afterwards it looks at the texts, the scene's objects or the list of requests that the server
 * has received. That list shows whether a ranking was fetched again or the one at hand was used.
 */
#include <gmock/gmock.h>

#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogManager.h"
#include "framework/util/GameEvent.h"
#include "game/social/leaderboard/RankLists.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

// A rank is one more than the number of greater values, so ties leave a gap: two players with 900
// are both 1, and 800 comes third because two stand above it.
TEST(RanksTest, EqualValuesShareARank) {
    EXPECT_THAT(RanksOf({900, 900, 800, 800, 700}), testing::ElementsAre(1, 1, 3, 3, 5));
}

class LeaderBoardTest : public GameFixture {};

TEST_F(LeaderBoardTest, ShowsTheBestAndWhereThePlayerIs) {
    constexpr int64_t Noemi = 9'000'000'040;
    Change([](Msg::PlayerData& data) { data.add_follower_list()->set_vobid(Noemi); });
    Tap("_btnTrophy");
    driver.Run(2);
    driver.KeepPicture("ranking-players");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(driver.Shows("Noemi"));
    Tap("_topTabList1");
    driver.KeepPicture("ranking-guilds");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap("_topTabList0");
    Tap("_topTabList1");
    // Both tabs have been shown twice by now. One request of each type means that the second
    // showing used the answer of the first.
    const auto requests = servers.Game()->Requests();
    EXPECT_EQ(std::ranges::count(requests, Msg::GetGlobalPvpRankListReqType), 1);
    EXPECT_EQ(std::ranges::count(requests, Msg::GetGlobalGuildRankListReqType), 1) << "valid for an hour";
    Tap("_topTabList0");
    Tap("_btnInfo");
    EXPECT_TRUE(Sees("ID:9000000040"));
    EXPECT_TRUE(Sees("10h ago")) << "though she was only known as a follower";
    driver.KeepPicture("ranking-card");
}

TEST_F(LeaderBoardTest, KnowsTheGuildThatThePlayerHasJustJoined) {
    Change([](Msg::PlayerData& data) {
        data.mutable_base_data()->set_level(20);
        data.mutable_guild_data()->set_guild_id(0);
        data.mutable_social_properties()->set_trophy(9000);
    });
    Tap("_btnTrophy");
    driver.Run(1);
    Tap("_topTabList1");
    driver.Run(1);
    driver.Tap(engine::Vec2{300, 751});  // the second one
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("We look after the harbour"));
    Tap("_btnJoin");
    driver.Run(2);
    driver.KeepPicture("ranking-joined");
    EXPECT_EQ(engine::Scenes::Find("_guildRankInfo/RankNo")->Get<engine::Text>()->GetText(), "1");
    Tap("_topTabList0");
    driver.Run(1);
    // The cell is looked up by its path below the first tab. It must name the guild joined a
    // moment ago on the other tab.
    const engine::Object* own = engine::Scenes::Find("_playerCellView(Clone)/_guild");
    ASSERT_TRUE(own) << "the player himself is the best";
    EXPECT_EQ(own->Get<engine::Text>()->GetText(), "Skywardens");
}

// Other players' data change while a ranking is open that has expired. The player goes on scrolling.
TEST_F(LeaderBoardTest, AnExpiredRankingIsReplacedAsAWhole) {
    Tap("_btnTrophy");
    ASSERT_TRUE(Sees("Noemi"));
    // Moves the clock one second past the valid time, so the open ranking has expired when the
    // event arrives. The drag then makes the list lay out its cells while the new answer replaces
    // the old one.
    const auto grow = [this] {
        driver.SetUtc(driver.WallClock()() + RankList::ValidTime + 1);
        GameEvent::Trigger(GameEventType::SocialPlayerDataChanged);
        driver.Run(1);
        driver.Drag({320, 300}, {320, 800});
        driver.Run(1);
    };
    grow();
    EXPECT_TRUE(Shown("_playerCellView(Clone)")) << "further down";

    servers.Game()->InjectFault(Msg::GetGlobalPvpRankListReqType,
                                localserver::Fault::Answer(Msg::InvalidRequest));
    grow();
    EXPECT_FALSE(Shown("_playerCellView(Clone)")) << "refused: it is empty for an hour";
    // One request came from opening the ranking and one from each call of grow. The refused one
    // isn't repeated while the player scrolls.
    EXPECT_EQ(std::ranges::count(servers.Game()->Requests(), Msg::GetGlobalPvpRankListReqType), 3);
}

}  // namespace
