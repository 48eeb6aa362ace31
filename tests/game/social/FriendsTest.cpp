/*
 * Checks the page of the social scene where a player finds others, follows them and removes them,
 * together with the card that shows one player. The tests start in a new game, change its data if
 * they need other followers, open the page with GoToFriends and then tap through it. They compare
 * the ids and names on the screen with what SocialComponent says.
 */
#include <gmock/gmock.h>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/shared/ParameterManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

class FriendsTest : public GameFixture {
protected:
    static const SocialComponent& Social() { return *PlayerManager::Player()->SocialAttr; }
    // Ids of other players who exist in every new game.
    static constexpr int64_t Aki = 9'000'000'001, Bram = 9'000'000'002, Cleo = 9'000'000'003;

    // The category is set before the scene is opened, so that it starts with this page and no tab
    // has to be tapped.
    void GoToFriends() {
        ParameterManager::Instance()->EnterSocialSceneParameter.Category =
            SocialSceneParameter::TopCategory::Follow;
        Go("Social");
        driver.Run(1);
    }
};

TEST_F(FriendsTest, APlayerWhoFollowsNobodyGetsSuggestions) {
    GoToFriends();
    driver.KeepPicture("friends-recommended");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(Shown("_searchTr"));
    Tap("_btnFollow");
    EXPECT_TRUE(driver.Shows("You now follow this player."));
    driver.KeepPicture("friends-followed");
    Tap("_okButton");
    Tap("_btnClose");
    EXPECT_FALSE(Shown("_message")) << "he is among those whom the player follows";
    driver.KeepPicture("friends-following");
    Tap("_btnCancel");
    EXPECT_TRUE(driver.Shows("You don't follow anybody yet."));
}

TEST_F(FriendsTest, APastedIdMayHaveBlanksAroundIt) {
    GoToFriends();
    Tap("_inputPlayerId");
    driver.Type(" " + std::to_string(Cleo) + " ");
    Tap("_searchTr/_btnSearch");
    EXPECT_TRUE(Sees("ID:" + std::to_string(Cleo)));
}

TEST_F(FriendsTest, SuggestionsStillWorkAfterALostConnection) {
    GoToFriends();
    // Waits until the game itself has noticed the loss. Otherwise the next tap could still use the
    // old connection.
    const auto loseConnection = [this] {
        servers.Game()->CloseConnections();
        ASSERT_TRUE(driver.Await([] { return !PlayerManager::Player()->IsConnected(); }));
    };
    loseConnection();
    Tap("_btnInfo");
    // The beginning of an id is enough here, as 9000000001 and 9000000003 both fit: it doesn't
    // matter who is suggested first.
    EXPECT_TRUE(Sees("ID:90000000"));
    driver.Run(1);
    driver.PressBack();
    driver.Run(1);
    loseConnection();
    Tap("_btnFollow");
    EXPECT_TRUE(Sees("You now follow this player."));
}

TEST_F(FriendsTest, APlayersCardCanRemoveHimAsAFollower) {
    Change([](Msg::PlayerData& data) {
        // Cleo is the only one he follows, so the first card that can be opened is hers.
        data.add_following_people_list()->set_vobid(Cleo);
        for (const int64_t id : {Aki, Bram, Cleo}) data.add_follower_list()->set_vobid(id);
    });
    GoToFriends();
    driver.KeepPicture("friends-list");
    Tap("_btnInfo");
    EXPECT_TRUE(Sees("ID:9000000003"));
    driver.KeepPicture("friends-card");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap("_btnFollowReject");
    // Following has two directions, and the button ends just one: she no longer follows him, but
    // he still follows her.
    EXPECT_FALSE(Social().IsFollowerPlayer(Cleo));
    EXPECT_TRUE(Social().IsFollowingPlayer(Cleo));
    Tap("_followTabList1");
    EXPECT_TRUE(driver.Shows("Aki"));
    EXPECT_FALSE(driver.Shows("Cleo"));
    driver.KeepPicture("friends-followers");
}

TEST_F(FriendsTest, APlayerWhoIsFollowedFromHisCardIsNotSuggestedAnyMore) {
    GoToFriends();
    const auto shown = driver.Texts();
    // The iterator points into the copy of the texts above, which therefore has to live until the
    // last check.
    const auto first =
        std::ranges::find_if(shown, [](const std::string& text) { return text.starts_with("ID:9"); });
    ASSERT_NE(first, shown.end());
    Tap("_btnInfo");
    ASSERT_TRUE(driver.Shows(*first));
    Tap("_btnFollowing");
    Tap("_okButton");
    EXPECT_FALSE(driver.Shows(*first));
    EXPECT_TRUE(driver.Shows("ID:9")) << "the others stay";
}

}  // namespace
