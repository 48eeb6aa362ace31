/*
 * Plays through the arena as a player would: scenes are entered, buttons are tapped by the names
 * of their objects, and the texts on the screen are compared with the player's data. Each test
 * begins with the player that ArenaTest sets up and may adjust him with Change. A local server
 * answers the requests and can be told to refuse one. Scene changes and battles take time, so the
 * driver runs until a condition holds before a test goes on.
 */
#include "data/masterdata/PvpLeague.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "game/arena/DialogPvpResult.h"
#include "game/arena/PvpScene.h"
#include "game/battle/ClearData.h"
#include "game/battle/ZibuPanelController.h"
#include "game/reward/JumpHelper.h"
#include "game/town/BuildingManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class ArenaTest : public GameFixture {
protected:
    // Change edits the player's data, so the fixture's own setup has to come first. The 1000 rice
    // are a number that a test counts on: one exchange of the opponent leaves 1000 - 225 = 775.
    void SetUp() override {
        GameFixture::SetUp();
        Change([](Msg::PlayerData& player) {
            auto& arena = *player.add_building_list();
            arena.set_place_id(36);
            arena.set_type(Msg::Arena);
            arena.set_level(1);
            player.mutable_resource()->set_rice(1000);
        });
    }
    // A missing object gives a text of its own instead of a null access, so a failed comparison
    // tells that the object wasn't there.
    static std::string TextOf(std::string_view object) {
        const engine::Object* found = engine::Scenes::Find(object);
        return found ? found->Get<engine::Text>()->GetText() : "(not shown)";
    }
    // The server refuses the next request of that type.
    void Refuse(Msg::MsgType request, Msg::ResultCode result) {
        servers.Game()->InjectFault(request, localserver::Fault::Answer(result));
    }
};

// The player goes from the town to the arena and back, using only its buttons.
TEST_F(ArenaTest, APlayerTakesRevengeKeepsHisStreakAndFindsTheNextOpponent) {
    // The rest of the test hangs on a win that autoplay has to reach by itself, so all characters
    // are raised to level 70 before anything else.
    Change([](Msg::PlayerData& player) {
        for (Msg::CharaData& chara : *player.mutable_chara_data_list()) chara.set_level(70);
    });
    // Fetched before the fight, while the attack is the one entry. Its name is compared twice:
    // with the opponent of the revenge, who must be the same, and with the one found later, who
    // must not.
    const auto logs = PlayerManager::Player()->SocialAttr->GetPvpLogList(1);
    ASSERT_EQ(logs.size(), 1u) << "he has been attacked";
    Go(TransitionManager::CHARA_SCENE);
    Go(TransitionManager::BUILDING_SCENE);  // which shows what has been built
    driver.Run(1);
    BuildingManager::Instance()->Focus(Msg::Arena);
    driver.Run(1);
    driver.KeepPicture("arena-town");
    Tap("collectButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ARENA_SCENE); }));
    driver.Run(1);
    driver.KeepPicture("arena-building");
    EXPECT_EQ(TextOf("_raidText"), "Defence");
    Tap("_playerInfoButton");
    driver.KeepPicture("arena-rival");
    driver.PressBack();
    driver.Run(1);
    Tap("_revengeButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::PVP_SCENE); }));
    driver.Run(1);
    EXPECT_EQ(TextOf("_peerName"), logs[0]->TargetName_Str);
    // A revenge has a fixed opponent, so there must be no button for another one.
    EXPECT_FALSE(Shown("_rerollButton"));
    driver.KeepPicture("arena-revenge");

    // Read before the tap, because the start of the fight takes one point.
    const int32_t stamina = PlayerManager::Player()->BaseAttr->GetDuelStamina().CurrentStamina;
    Tap("_fightButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ZIBU_SCENE); }));
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->GetDuelStamina().CurrentStamina, stamina - 1);
    auto* battle = engine::Scenes::Find<ZibuPanelController>();
    // The controller is there as soon as the scene is, but the battle doesn't take input yet.
    // Autoplay waits for that.
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    battle->SetAutoplay(true);  // the arena has no button for it
    driver.Run(3);
    driver.KeepPicture("arena-battle");
    // A whole battle passes here, so the wait gets a limit of its own.
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_nextButton"); }, 400));
    driver.Run(1);
    driver.KeepPicture("arena-won");
    EXPECT_TRUE(driver.CutTexts().empty());
    // Back must not close the result, whose button is still needed for the tap that follows.
    driver.PressBack();
    driver.Run(1);
    Tap("_nextButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::PVP_SCENE); }));

    driver.Run(1);
    driver.KeepPicture("arena-entrance");
    EXPECT_TRUE(driver.CutTexts().empty());
    // One win fills the first place of the streak and leaves the second one empty.
    EXPECT_EQ(TextOf("_winStreakTrophy0/Num"), "+20");
    EXPECT_FALSE(Shown("_winStreakTrophy1"));
    Tap("_findOpponent");
    driver.KeepPicture("arena-teams");
    EXPECT_TRUE(driver.CutTexts().empty());
    // The entrance must have forgotten the revenge, so the search brings someone else.
    EXPECT_NE(TextOf("_peerName"), logs[0]->TargetName_Str);
    Tap("_backButton");
    EXPECT_TRUE(Shown("_findOpponent"));
    Tap("_btnHome");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

// "Home" acts a moment after its tap. By then the fight is paid for.
TEST_F(ArenaTest, ATapOnHomeRightBeforeFightDoesntStopTheFight) {
    // With 0 the second tap follows without a step in between, with 1 it comes a frame later. The
    // fight must win over the way home in both cases. The second round enters the arena straight
    // from the battle of the first.
    for (const int framesBetween : {0, 1}) {
        SCOPED_TRACE(framesBetween);
        Go(TransitionManager::PVP_SCENE);
        driver.Run(1);
        Tap("_findOpponent");
        ASSERT_TRUE(driver.Tap("_btnHome"));
        driver.Step(framesBetween);
        ASSERT_TRUE(driver.Tap("_fightButton"));
        ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ZIBU_SCENE); }));
    }
}

// The player enters the arena from the town's footer, and returns through the arena's building.
TEST_F(ArenaTest, ADefeatOffersTheSameOpponentAgain) {
    // The defeat takes 12 of these trophies, so 1988 are expected below. The characters keep their
    // levels here, unlike in the test that has to win.
    Change([](Msg::PlayerData& player) { player.mutable_social_properties()->set_trophy(2000); });
    driver.Run(1);
    Tap("_btnMenu");
    Tap("_btnMenuDuel");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::PVP_SCENE); }));
    driver.Run(1);
    Tap("_leaderBoardButton");
    driver.Run(1);
    driver.KeepPicture("arena-ranking");
    EXPECT_TRUE(DialogManager::Instance()->GetDialog(DialogType::SocialLeaderBoard));
    driver.PressBack();
    driver.Run(1);
    Tap("_findOpponent");
    // Kept until after the battle, to tell a real rematch from a new search.
    const std::string peer = TextOf("_peerName");
    Tap("_fightButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ZIBU_SCENE); }));
    auto* battle = engine::Scenes::Find<ZibuPanelController>();
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    battle->SetAutoplay(true);
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_rematchButton"); }, 400));
    driver.Run(1);
    driver.KeepPicture("arena-lost");
    EXPECT_TRUE(driver.CutTexts().empty());
    EXPECT_EQ(PlayerManager::Player()->SocialAttr->SocialProperties.Trophy, 2000 - 12);
    Tap("_rematchButton");
    // The scene alone isn't enough, as it could also have opened at its entrance. The fight button
    // shows that an opponent is in place.
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::PVP_SCENE) && Shown("_fightButton"); }));
    EXPECT_EQ(TextOf("_peerName"), peer);
    Tap("_backButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ARENA_SCENE); }));
    driver.Run(1);
    driver.KeepPicture("arena-log");
    EXPECT_TRUE(driver.Shows("Arena fight")) << "the fight that the player began";
    EXPECT_TRUE(driver.Shows("Defence")) << "the attack on him";
    EXPECT_TRUE(driver.CutTexts().empty());
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

// A refusal hits the next request of its type, so each one is set up right before the tap that
// sends this request. Three opponents are told apart by name: the first, the second that was paid
// for, and the one who replaces the second when he is busy.
TEST_F(ArenaTest, AnotherOpponentCostsRiceAndTheOldOneStaysAfterAnError) {
    Go(TransitionManager::PVP_SCENE);
    Tap("_findOpponent");
    const std::string first = TextOf("_peerName");
    Tap("_rerollButton");
    const std::string second = TextOf("_peerName");
    EXPECT_NE(second, first);
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->Resource.Rice, 1000 - 225);
    Refuse(Msg::GetPvpTargetReqType, Msg::CanNotFindPvpTargetForYou);
    Tap("_rerollButton");
    // The refusal brings up a message, which has to be closed first. Behind it the second opponent
    // must still stand, as the exchange has failed.
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(1);
    EXPECT_EQ(TextOf("_peerName"), second);

    // An opponent who is busy can be exchanged for the same price.
    Refuse(Msg::StartPvpBattleReqType, Msg::TargetPvpPlayerIsOnline);
    Tap("_fightButton");
    driver.KeepPicture("arena-busy");
    EXPECT_TRUE(driver.CutTexts().empty());
    EXPECT_EQ(TextOf("_cost"), "225");
    Tap("_onReroll");
    EXPECT_NE(TextOf("_peerName"), second);
    EXPECT_TRUE(IsAt(TransitionManager::PVP_SCENE));
}

// No error leaves the player on an empty screen.
TEST_F(ArenaTest, AfterAnErrorThePlayerCanGoOn) {
    // The refusal has to be in place before Go, because the scene asks for the rank as it opens.
    // Closing the message then leads back to the town.
    Refuse(Msg::GetMyGlobalPvpRankReqType, Msg::InvalidRequest);
    Go(TransitionManager::PVP_SCENE);
    Tap("_okButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
    for (const Msg::ResultCode result : {Msg::ResourcesIsNotEnough, Msg::CanNotFindPvpTargetForYou}) {
        Refuse(Msg::GetPvpTargetReqType, result);
        // This flag decides where the message leads: with it the player returns to the arena's
        // building, not to the town as after the refused rank above.
        ParameterManager::Instance()->EnterPvpSceneParameter.IsMain = true;  // as from the arena's building
        Go(TransitionManager::PVP_SCENE);
        Tap("_okButton");
        ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ARENA_SCENE); })) << result;
        // Back to the town, so that the next result is tried from the same place.
        Go(TransitionManager::BUILDING_SCENE);
    }
}

TEST_F(ArenaTest, MissingStaminaIsRestoredByAnItemOrInTheShop) {
    // Takes all duel stamina and leaves the given number of flasks. The time of the last update, 2
    // to the power of 50, lies so far ahead that waiting can't have restored a point. The list is
    // cleared first, so a second call also leaves a single entry for the flask.
    const auto tire = [this](int32_t flasks) {
        Change([flasks](Msg::PlayerData& player) {
            player.mutable_stamina()->set_pvp_stamina(0);
            player.mutable_stamina()->set_pvp_stamina_last_updated_time(int64_t{1} << 50);
            player.clear_item_data_list();
            Msg::ItemData& flask = *player.add_item_data_list();
            flask.set_id(Msg::GeneralItem + Constants::PVP_FLASK);
            flask.set_num(flasks);
        });
    };
    Go(TransitionManager::PVP_SCENE);
    Tap("_findOpponent");
    // Without a flask the offer leads to the shop. With one, as further below, it leads to the
    // flask itself, and the shop isn't needed.
    tire(0);
    Tap("_fightButton");
    Tap("_yesButton");
    ASSERT_TRUE(driver.RunUntil([] { return TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
    driver.Run(2);
    driver.KeepPicture("arena-shop");
    driver.PressBack();
    ASSERT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
    driver.Run(1);
    tire(1);
    Tap("_fightButton");
    Tap("_yesButton");
    driver.KeepPicture("arena-flask");
    Tap("_btnUse");
    driver.Run(1);
    EXPECT_GT(PlayerManager::Player()->BaseAttr->GetDuelStamina().CurrentStamina, 0);
}

// A link opens the arena's entrance, also when the player has left a revenge fight before.
TEST_F(ArenaTest, LinksLeadToTheArenasEntrance) {
    // These values stand for a revenge that was left: type 2 and the log entry 9. The link has to
    // replace them, and the button that searches for an opponent proves that the entrance has
    // opened.
    ParameterManager::Instance()->EnterPvpSceneParameter = {.IsMain = true, .PvpType = 2, .RevengeLogId = 9};
    JumpHelper::Exec("Pvp");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::PVP_SCENE) && Shown("_findOpponent"); }));
}

TEST_F(ArenaTest, FiveWinsBringElixir) {
    // The count of 5 makes the elixir due, while the five won fights, with 20 to 24 trophies, give
    // the streak something to show.
    Change([](Msg::PlayerData& player) {
        player.mutable_pvp_profile()->set_private_pvp_win_count(5);
        for (int i = 0; i < 5; ++i) {
            Msg::PvpLog& log = *player.add_pvp_log_list();
            log.set_log_id(10 + i);
            log.set_log_type(Msg::RaidAndWin);
            log.set_changed_trophy(20 + i);
        }
    });
    Go(TransitionManager::PVP_SCENE);
    driver.Run(1);
    driver.KeepPicture("arena-streak");
    // Read before the reward is collected. How much is added is left open, it just has to be more.
    const int32_t elixir = PlayerManager::Player()->BaseAttr->Resource.Elixir;
    Tap("_winStreakButton");
    driver.KeepPicture("arena-elixir");
    Tap("_okButton");
    EXPECT_GT(PlayerManager::Player()->BaseAttr->Resource.Elixir, elixir);
    // Collecting ends the streak, so even its first place is empty again.
    EXPECT_FALSE(Shown("_winStreakTrophy0"));

    // The last league also needs a rank among the best hundred.
    struct Case {
        int32_t trophies, rank, league;
    };
    // The pairs lie on both sides of each limit. 199 trophies stay in league 0 whatever the rank,
    // and 200 reach league 1. 4499 stay in league 5 even with rank 1. From 4500 on the rank
    // decides: 100 gives league 6, 101 doesn't, and neither does 0, which is no rank at all.
    for (const auto& [trophies, rank, league] :
         {Case{0, 0, 0}, Case{199, 5, 0}, Case{200, 0, 1}, Case{4499, 1, 5}, Case{4500, 0, 5},
          Case{4500, 101, 5}, Case{4500, 100, 6}})
        EXPECT_EQ(PvpLeagueOf(trophies, rank), league) << trophies << " trophies, rank " << rank;
}

// The attacking deck is the one in view, also after the page for decks was left with another one.
TEST_F(ArenaTest, TheDeckOnTheVisiblePageFights) {
    Go(TransitionManager::PVP_SCENE);
    Tap("_findOpponent");
    // A drag to the left brings the next page. The second party has no members, so the fight is
    // refused with a message and the player stays where he is. The drag back by the same 260
    // restores the first party.
    ASSERT_TRUE(driver.Drag("_deckPage", {-260, 0}));
    driver.Run(1);
    EXPECT_EQ(TextOf("_selfTeamName"), "Party 2");
    Tap("_fightButton");
    EXPECT_TRUE(driver.Shows("An empty party"));
    Tap("_okButton");
    ASSERT_TRUE(driver.Drag("_deckPage", {260, 0}));
    driver.Run(1);
    EXPECT_EQ(TextOf("_selfTeamName"), "Party 1");
    Tap("_editMainDeckButton");
    driver.Run(1);
    driver.KeepPicture("arena-deck");
    // The effect between the two teams has to vanish while the page for decks is open, and to
    // return when it is closed.
    EXPECT_FALSE(Shown("_vsEffect"));
    // Paging is all that is done here. Leaving the page with the second deck in view must be
    // enough to make it the attacker.
    Tap("_btnDeckScrollR");
    driver.PressBack();
    driver.Run(2);
    EXPECT_TRUE(Shown("_vsEffect"));
    EXPECT_EQ(TextOf("_selfTeamName"), "Party 2");
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

TEST_F(ArenaTest, AnotherDeckTakesOverTheDefence) {
    // The second deck is a copy of the first without its fifth slot. It can defend, as it isn't
    // empty, but its power differs, so a text that wasn't refreshed would be noticed.
    Change([](Msg::PlayerData& player) {
        const Msg::Deck first = player.deck_list(0);
        Msg::Deck& second = *player.add_deck_list();
        second = first;
        second.set_id(2);
        second.clear_slot5();
    });
    Go(TransitionManager::PVP_SCENE);
    driver.Run(1);
    EXPECT_EQ(TextOf("_defenseTeamId"), "Party 1");
    const std::string power = TextOf("_defenseTeamPower");
    Tap("_editDeckButton");
    driver.Run(1);
    Tap("_btnDeckScrollR");
    driver.PressBack();
    driver.Run(2);
    EXPECT_EQ(TextOf("_defenseTeamId"), "Party 2");
    EXPECT_NE(TextOf("_defenseTeamPower"), power);
    // The texts could change without the choice being stored, so the player's data is compared as
    // well: 2 is the id given to the copy above.
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->Battle.DefenseDeckId, 2);
    driver.KeepPicture("arena-defence");
}

TEST_F(ArenaTest, ResultsShowTheStreakAndOfferARematch) {
    struct Case {
        PvpClearData result;
        const char *streak, *trophies, *rematch;
    };
    // The length of the list decides the text about the streak, with five wins as the goal: 3
    // entries leave 2 wins, 4 leave one, and 7 still count as five. The last number yields the
    // rematches that remain: 1 leaves both, 3 leaves none, though the button stays. After a win
    // there is no such button, which the null stands for. A change of 0 is written with a plus.
    const Case cases[] = {
        {{true, 14, 10, {12, 10, 14}, 0}, "2 more wins", "+14", nullptr},
        {{true, 0, 10, {1, 2, 3, 4}, 0}, "One more win", "+0", nullptr},
        {{true, 9, 0, {1, 2, 3, 4, 5, 6, 7}, 0}, "Five wins", "+9", nullptr},
        {{false, -8, 0, {}, 1}, "No winning streak.", "-8", "Again (2/2)"},
        {{false, -8, 0, {}, 3}, "No winning streak.", "-8", "Again (0/2)"},
    };
    for (const Case& one : cases) {
        auto* dialog = DialogManager::Instance()->OpenDialog<DialogPvpResult>(
            DialogType::PvpResult, [&](DialogPvpResult& made) { made.Set(one.result); });
        ASSERT_TRUE(dialog);
        driver.Run(0.7);
        driver.KeepPicture(std::string("arena-result-") + one.trophies);
        EXPECT_TRUE(driver.Shows(one.streak)) << one.streak;
        EXPECT_TRUE(driver.Shows(one.trophies));
        EXPECT_EQ(Shown("_selfWin"), one.result.IsWin);
        EXPECT_EQ(Shown("_peerWin"), !one.result.IsWin);
        EXPECT_EQ(Shown("_rematchButton"), one.rematch != nullptr);
        if (one.rematch) EXPECT_TRUE(driver.Shows(one.rematch));
        EXPECT_TRUE(driver.CutTexts().empty());
        // The next dialog has objects of the same names, so the old one must be gone before
        // anything is looked up again.
        DialogManager::Instance()->CloseAllDialog();
        driver.Run(0.5);
    }
}

}  // namespace
