/*
 * Checks the town and the header and footer around it: amounts, badges, balloons, chat, offers and
 * the back key. The tests start in the town and change what it shows in one of two ways. Change
 * alters the player's data on the server's side; lists that the client holds are edited directly,
 * and then a GameEvent has to tell the screen. After that they read texts, positions and
 * visibility of objects by name, so a renamed object breaks them.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "game/avatar/SocialDefine.h"
#include "game/home/HomeMenu.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class HomeTest : public GameFixture {
protected:
    static HomeMenu& Menu() { return *HomeMenu::Instance(); }
    static SocialComponent& Social() { return *PlayerManager::Player()->SocialAttr; }
    // The object has to exist and carry a text, as neither is checked here.
    static std::string TextOf(std::string_view object) {
        return engine::Scenes::Find(object)->Get<engine::Text>()->GetText();
    }
};

TEST_F(HomeTest, TheTownShowsWhatThePlayerHas) {
    Change([](Msg::PlayerData& data) {
        data.mutable_resource()->set_rice(123'456);
        data.mutable_resource()->set_iron(99'999);
    });
    driver.Run(1.5);
    driver.KeepPicture("home");
    // Large amounts are cut to thousands: 123,456 becomes 123K, while 99,999 is still written out.
    EXPECT_EQ(TextOf("_foodText"), "123K");
    EXPECT_EQ(TextOf("_ironText"), "99999");
    // The message is only built when the check fails, so the first element is there whenever it is
    // read.
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    EXPECT_FALSE(Shown("_staminaRaidTime"));
    // Without a countdown below it, the number stands level with the middle of the sign.
    EXPECT_NEAR(driver.MiddleOf("_staminaRaid").y, driver.MiddleOf("_btnStaminaGigant/Sign").y, 1);
    Tap("_btnMenu");
    driver.KeepPicture("home-menu");
}

TEST_F(HomeTest, TheHeaderShowsTheDataOfANewLogin) {
    // The amount changes just before the connection ends. The header has to show it after the new
    // login, without a change of scene.
    servers.Game()->Change(PlayerManager::Player()->VobId,
                           [](Msg::PlayerData& data) { data.mutable_resource()->set_iron(4321); });
    servers.Game()->CloseConnections();
    // The client has to notice the loss first, so that the login starts from a closed connection.
    ASSERT_TRUE(driver.Await([] { return !PlayerManager::Player()->IsConnected(); }));
    PlayerManager::Instance()->ReloginProcess();
    EXPECT_TRUE(driver.RunUntil([] { return TextOf("_ironText") == "4321"; }, 5));
}

TEST_F(HomeTest, BadgesCountWhatWaits) {
    Change([](Msg::PlayerData& data) {
        for (int id = 1; id <= 150; ++id) {
            auto& mail = *data.add_mail_list();
            mail.set_mail_id(id);
            mail.set_mail_type(1);
            // Mails 121 to 150 have been taken already, which leaves 120 that wait.
            if (id > 120) mail.set_taken_time(5);
        }
    });
    driver.Run(1.5);
    // The badge stops at 99, although 120 mails wait. It stands on the menu button, because the
    // mail button is hidden until the menu opens.
    EXPECT_EQ(TextOf("_menuNotify/Text"), "99");
    Tap("_btnMenu");
    EXPECT_TRUE(Shown("_mailNotify"));
    EXPECT_FALSE(Shown("_socialNotify"));
}

// Badges show on which screens something waits, until the player has taken or seen it.
TEST_F(HomeTest, BadgesDisappearWhenNothingWaitsAnyMore) {
    Change([](Msg::PlayerData& data) {
        data.mutable_resource()->set_rice_max(100'000);
        // One thing waits for each badge: a finished mission, an achievement and an item. No mail
        // is added, so the 2 expected below are mails that the player has anyway.
        auto& mission = *data.add_daily_mission_record_list();
        mission.set_mission_id(1);
        mission.set_state(Msg::DailyMissionState_Finished);
        auto& skyPort = *data.add_achievement_list();
        skyPort.set_type(Msg::AchievementType_SkyPortLevelUpTo);
        skyPort.set_current_step(1);
        auto& potion = *data.add_item_data_list();
        potion.set_id(Msg::BattleItem + 9);
        potion.set_num(1);
    });
    using Taps = std::vector<const char*>;
    // Each way leads from a button in the town to its scene. The taps there take or see what
    // waits, and the last one leads home.
    const struct {
        const char *button, *badge, *num, *scene;
        Taps taps;
    } ways[] = {
        {"_btnMission", "_missionNotify", "1", "DailyMission",
         Taps{"dailyBtn", "Mission0/button", "btnAllReward", "_closeButton", "btnHome"}},
        {"_btnItem", "_itemNotify", "1", "Item", Taps{"_btnHome"}},
        {"_btnMail", "_mailNotify", "2", "PresentBox", Taps{"_buttonAllReceive", "_okButton", "_buttonHome"}},
        {"_btnAchievement", "_achievementNotify", "1", "Achivement",
         Taps{"_recieveButton", "_closeButton", "_btnHome"}},
    };
    for (const auto& [button, badge, num, scene, taps] : ways) {
        SCOPED_TRACE(button);
        // Some of the buttons are in the menu, which has to be opened only when the button isn't
        // visible yet.
        if (!Shown(button)) Tap("_btnMenu");
        ASSERT_TRUE(Shown(badge));
        EXPECT_EQ(TextOf(std::string(badge) + "/Text"), num);
        Tap(button);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(scene); }));
        for (const char* control : taps) Tap(control);
        ASSERT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); }));
        driver.Run(1.5);
        if (!Shown(button)) Tap("_btnMenu");
        // The button itself must be visible, or a hidden badge would prove nothing.
        EXPECT_TRUE(Shown(button));
        EXPECT_FALSE(Shown(badge));
    }
}

// With the longest numbers, all boosts and all countdowns.
TEST_F(HomeTest, AllTextsFitInEveryLanguage) {
    Change([](Msg::PlayerData& data) {
        data.mutable_personal_data()->set_name("Wilhelmina the Great");
        data.mutable_base_data()->set_level(88);
        data.mutable_base_data()->set_free_gem(1'234'567);
        data.mutable_social_properties()->set_trophy(98'765);
        data.mutable_resource()->set_rice(99'999);
        data.mutable_resource()->set_elixir(8'888'888);
        const int64_t now = DateTimeUtil::GetNowTimestamp();
        auto& stamina = *data.mutable_stamina();
        // Empty stamina that was last counted right now gives the longest countdowns.
        stamina.set_quest_stamina(0);
        stamina.set_quest_stamina_last_updated_time(now);
        stamina.set_guild_boss_stamina(0);
        stamina.set_guild_boss_stamina_last_updated_time(now);
        stamina.set_pvp_stamina(0);
        stamina.set_pvp_stamina_last_updated_time(now);
        for (const int32_t type : {1, 2, 3, 4}) {
            auto& boost = *data.add_buff_list();
            boost.set_type(type);
            boost.set_value(150);
            // 99 hours in milliseconds, so that the hours take two digits.
            boost.set_end_time(now + 99 * 3'600'000);
        }
    });
    driver.Run(1.5);
    for (const int32_t language : {3, 2, 1, 0}) {
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        // Setting the language alone leaves the texts as they are. The event makes them change.
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        Tap("_btnMenu");
        for (const char* part :
             {"_btnStaminaQuest", "_btnStaminaGigant", "_btnStaminaDuel", "_btnShopCrystalDesc", "_btnFood",
              "_btnIron", "_btnRecruit", "_btnElixir"}) {
            // A tap at the position, not on the object by name, because the balloon of the part
            // before may still be open.
            driver.Tap(driver.MiddleOf(part));
            driver.Run(0.7);
            driver.KeepPicture("home-" + std::to_string(language) + part);
            EXPECT_THAT(driver.CutTexts(), testing::IsEmpty()) << language << part;
            // A balloon is 340 wide and the screen 640. Its middle has to stay between 170 and
            // 470, or one side would be cut off.
            constexpr float HalfBalloon = 340 / 2.f, Screen = 640;
            EXPECT_GE(driver.MiddleOf("_rect").x, HalfBalloon) << part;
            EXPECT_LE(driver.MiddleOf("_rect").x, Screen - HalfBalloon) << part;
        }
        // A tap beside the controls ends the round, before the next one starts with the menu
        // button again.
        driver.Tap({320, 600});
        driver.Run(0.7);
    }
}

TEST_F(HomeTest, ATapOnTheHeaderTellsMore) {
    Tap("_btnFood");
    EXPECT_TRUE(driver.Shows("Your stores hold 2000."));
    driver.KeepPicture("home-rice");
    driver.Tap(driver.MiddleOf("_btnElixir"));  // the open balloon lets the tap through
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Your stores hold 100."));
}

// Newest last. Lines of blocked players aren't shown, and markup in a line isn't applied.
TEST_F(HomeTest, TheChatsLastTwoLinesShow) {
    // Adds a line to the client's own list, as if it had just arrived. The screen doesn't hear of
    // it before the event is triggered.
    const auto say = [](int64_t who, const char* name, const char* text) {
        auto line = std::make_shared<Msg::ChatData>();
        line->set_vobid(who);
        line->set_name(name);
        line->set_message(text);
        line->set_sending_time(DateTimeUtil::GetNowTimestamp());
        Social().ChatDataList.push_back(line);
    };
    // The first lines from the server have to be in before the list is cleared. Arriving later,
    // they would mix with those of the test.
    ASSERT_TRUE(driver.Await([] { return !Social().ChatDataList.empty(); }));  // what others have said
    Social().ChatDataList.clear();
    say(11, "Ann", "first");
    say(12, "Ben", "<size=900>second</size>");
    say(13, "Troll", "third");
    say(14, "Cid", "fourth");
    // With player 13 blocked, the lines of 11, 12 and 14 remain, and the last two of these are
    // shown. The blocked line takes no place of its own.
    auto troll = BlockedPlayerDataShadow::Create();
    troll->Set(troll->TargetVobid, 13);
    Social().Blocklist.AddData(troll);
    GameEvent::Trigger(GameEventType::ChatDataChanged);
    Tap("_btnChat");
    driver.KeepPicture("home-chat");
    EXPECT_FALSE(driver.Shows("first"));
    EXPECT_EQ(TextOf("Line0/Content/Message"), "<size=900>second</size>");
    EXPECT_EQ(TextOf("Line1/Content/Sender"), "[Cid]");
    // Only the oldest line is left. It moves into the first place, and the second must be hidden
    // instead of keeping its old text.
    Social().ChatDataList.resize(1);
    GameEvent::Trigger(GameEventType::ChatDataChanged);
    EXPECT_EQ(TextOf("Line0/Content/Message"), "first");
    EXPECT_FALSE(Shown("Line1/Content/Message"));
}

// The guild's own notices have no sender, and what a newer version of the game posts isn't shown.
TEST_F(HomeTest, TheGuildsChatShowsItsNotices) {
    // The button opens the channel that was seen last, so this selects the guild's chat.
    Social().LastSawChatChannel = SocialDefine::GuildChatChannel;
    const auto post = [](int32_t id, int32_t type) {
        auto made = GuildPostShadow::Create();
        made->Set(made->PostId, id);
        made->Set(made->PostType, type);
        made->Set(made->PosterName, "Annabella");
        made->Set(made->SParam, "Hello\nall!");
        made->Set(made->TargetName, "Ben");
        Social().GuildPostList.AddData(made);
    };
    // Whatever the guild has posted before is removed, so that only the four posts below count.
    Social().GuildPostList.Reset();
    post(1, Msg::PlayerJoinGuild);
    post(2, Msg::ChatMessage);
    post(3, Msg::PlayerQuitGuild);
    // No such type is known here. It is passed over, and the last two lines are posts 2 and 3, not
    // 3 and 4.
    post(4, 99);
    GameEvent::Trigger(GameEventType::ChatDataChanged);
    Tap("_btnChat");
    driver.KeepPicture("home-chat-guild");
    EXPECT_EQ(TextOf("Line0/Content/Message"), "Hello all!") << "one line is one line";
    // The notice speaks of the target of the post and not of its poster.
    EXPECT_THAT(TextOf("Line1/Content/Message"), testing::HasSubstr("Ben"));
    EXPECT_FALSE(Shown("Line1/Content/Sender"));
    // Without a sender the text begins at the left edge, with no gap where the name would be.
    EXPECT_LT(engine::Scenes::Find("Line1/Content/Message")->place.Position().x, 10) << "at the beginning";
}

TEST_F(HomeTest, TheMarkOfABoostDisappearsWhenItEnds) {
    Change([](Msg::PlayerData& data) {
        auto& boost = *data.add_buff_list();
        boost.set_type(Msg::BoostItemType_RiceProduction);
        boost.set_value(50);
        boost.set_end_time(DateTimeUtil::GetNowTimestamp() + 50'000);
    });
    EXPECT_TRUE(Shown("_foodBuff"));
    driver.Run(20);
    Change([](Msg::PlayerData& data) { data.mutable_resource()->set_rice(7); });
    EXPECT_FALSE(Shown("_foodBuff"));
}

TEST_F(HomeTest, AnEventColoursTheDungeonButtonInTheTownOnly) {
    Change([](Msg::PlayerData& data) { data.mutable_quest()->set_current_quest_id(901); });
    driver.Run(1.5);
    Go("Quest");
    // The same button is in the footer of this scene, but without the colours of the event.
    EXPECT_FALSE(Shown("_eventBg"));
    Go("BuildingScene");
    EXPECT_TRUE(Shown("_eventBg"));
    // The answer isn't checked: this wait only serves the picture.
    driver.RunUntil([] { return Shown("Deco"); });
    driver.KeepPicture("home-event");
    Go("Quest");
    EXPECT_FALSE(Shown("_eventBg"));
    driver.KeepPicture("home-quest");
}

TEST_F(HomeTest, TheQuestionAboutAnEndedBoostWaitsForAChangeOfScene) {
    // The event carries only a pointer, and the question may come later, so the boost lives as
    // long as the test.
    Msg::PlayerBuff boost;
    boost.set_type(2);
    const auto end = [&] {
        GameEvent::Trigger(GameEventType::ITEM_EFFECT_ENDED, 0, static_cast<const Msg::PlayerBuff*>(&boost));
    };
    TransitionManager::Instance()->ChangeScene("Quest");
    // Three steps are enough for the change to be under way, but not finished.
    driver.Step(3);
    end();  // while the curtain falls
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    // The question isn't lost. It comes by itself once the new scene is open.
    ASSERT_TRUE(Sees("Rice boost has run out"));
    Tap("_noButton");
    end();
    EXPECT_TRUE(Sees("Rice boost has run out")) << "here it comes at once";
    Tap("_noButton");

    // In the scene with the items, "yes" shows the boosts without a change of scene.
    Go("Item");
    int calls = 0;
    GameEvent::OnEvent(*TransitionManager::Instance(),
                       [&](GameEventType type, int64_t, const GameEventObject&) {
                           // The listener gets other events too, and only this one adds 1.
                           calls += type == GameEventType::SHOW_GENERAL_ITEM_PAGE;
                       });
    end();
    ASSERT_TRUE(Sees("Rice boost has run out"));
    Tap("_yesButton");
    // Exactly once: the page is asked for by an event, as the scene with the items is already
    // open.
    EXPECT_EQ(calls, 1);
}

TEST_F(HomeTest, APageHidesHeaderAndFooter) {
    const engine::Vec2 footer = driver.MiddleOf("_btnMap");
    GameEvent::Trigger(GameEventType::PageViewStart);
    driver.Step();
    // A new size makes the layout be worked out again, which mustn't undo the hiding.
    GameEvent::Trigger(GameEventType::ScreenResolutionChanged);
    driver.Step();
    // The footer is hidden by moving it far below the screen, so its position tells whether it is
    // there.
    EXPECT_LT(driver.MiddleOf("_btnMap").y, -1000) << "a new size of the window has brought it back";
    GameEvent::Trigger(GameEventType::PageViewEnd);
    driver.Step();
    // The old height has to come back exactly, without a rest of the move.
    EXPECT_EQ(driver.MiddleOf("_btnMap").y, footer.y);
}

TEST_F(HomeTest, TheBestThreeOffersShow) {
    std::vector<int> made;
    // The town asks this hook for the offers. Each one notes its order when it is built, which
    // shows which were chosen and in what sequence.
    HomeOverlay::Get().Offers = [&] {
        std::vector<HomeOverlay::Offer> offers;
        // The limited offer 9 is left out in spite of its high order. Of 5, 3, 2 and 1 the highest
        // three are built, the highest first.
        for (const auto& [order, isLimited] :
             {std::pair(1, false), {5, false}, {9, true}, {3, false}, {2, false}})
            offers.push_back({order, isLimited, [&made, order](engine::Object&) { made.push_back(order); }});
        return offers;
    };
    GameEvent::Trigger(GameEventType::EventShopChanged);
    EXPECT_EQ(made, (std::vector{5, 3, 2}));
    // The hook refers to the local list, so it is replaced before the test ends.
    HomeOverlay::Get().Offers = [] { return std::vector<HomeOverlay::Offer>(); };
}

TEST_F(HomeTest, TheBackKeyAsksBeforeItEndsTheGame) {
    // No dialog is open that the key could close, so it means the game itself.
    driver.PressBack();
    ASSERT_TRUE(Sees("quit the game"));
    Tap("_noButton");
    EXPECT_TRUE(IsAt("BuildingScene"));
}

}  // namespace
