/*
 * Plays through the chat in the running game, with a local server that answers the game's requests
 * and records them. A test usually opens the chat with GoToChat, acts through taps and typed text
 * or lets the server push a line with Hear, and then checks three places: the texts on the screen,
 * the player's SocialComponent and the last request that reached the server. The two tests of
 * complaints also start a small web server, whose address has to be set before the complaint is
 * sent. The checksum of a complaint is tested at the end without a game.
 */
#include <gmock/gmock.h>

#include <map>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/controls/DropDown.h"
#include "engine/system/Files.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/ParameterManager.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/chat/ChatContentGlobalView.h"
#include "game/social/chat/ChatContentGuildView.h"
#include "game/social/chat/DialogChatReport.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"
#include "tests/support/WebServer.h"

using namespace game;
using testing::IsEmpty;

namespace {

class ChatTest : public GameFixture {
protected:
    // Asks PlayerManager anew at each call, so no test keeps a component that may have been
    // replaced. Being static, it can be used in lambdas that capture nothing.
    static SocialComponent& Social() { return *PlayerManager::Player()->SocialAttr; }

    // Opens the social scene at the chat, in the given channel. The channel and the start display
    // are set before Go, so that the scene finds them when it opens. A failed ASSERT in here
    // leaves this helper but not the test that called it, which then runs on and reports further
    // failures.
    void GoToChat(int32_t channel = Msg::GlobalChannelType_English) {
        Social().LastSawChatChannel = channel;
        ParameterManager::Instance()->EnterSocialSceneParameter.StartDisplay =
            SocialSceneParameter::Display::Chat;
        Go("Social");
        driver.Run(2);
        // The wait below looks at ChatDataList, but the guild's chat is made of guild posts, which
        // a test puts into the player's data before it comes here.
        if (channel == SocialComponent::GuildChatChannel) return;
        // The server sends the channel's lines by itself.
        ASSERT_TRUE(driver.Await([channel] {
            // It isn't enough that there are lines: those of another channel may still be in the
            // list, and the wait would end too early.
            const auto& lines = Social().ChatDataList;
            return !lines.empty() && lines.front()->channel() == channel;
        }));
        driver.Run(1);
    }
    // Types the text into the chat's field and sends it with Enter. The picture is taken before
    // that, while the text is still in the field.
    void Write(std::string_view text) {
        Tap("_inputChat");
        driver.Type(text);
        driver.Step();
        driver.KeepPicture("chat-typing");
        driver.Press(engine::Key::Enter);
        driver.Run(2);
    }
    // Somebody else writes in the player's channel.
    void Hear(const std::string& text) {
        Msg::UpdateChatMessageToPlayerNotify notify;
        // A copy of a line that is already there brings a fitting channel and sender, so just the
        // text has to be replaced. The list mustn't be empty here, which GoToChat has made sure of
        // for the global channels.
        Msg::ChatData& line = *notify.add_data_list() = *Social().ChatDataList.front();
        line.set_message(text);
        ASSERT_TRUE(servers.Game()->Push(PlayerManager::Player()->VobId, notify));
        // The pushed line is recognized by its text alone. A test that sends the same text twice
        // in a row wouldn't wait for the second one, which is why the callers number their lines.
        ASSERT_TRUE(driver.Await([&] { return Social().ChatDataList.back()->message() == text; }));
        driver.Run(0.5);
    }
    // Reads what arrived at the server, not what the screen shows. The word "nothing" stands for
    // no such request so far, so a test shouldn't send that word itself.
    std::string LastSent() {
        const auto request = servers.Game()->LastRequest<Msg::SendGlobalChatMessageReq>();
        return request ? request->message() : "nothing";
    }
};

// The shop is loaded first and is still there when the chat is asked for. The field for the text
// has to be visible all the same.
TEST_F(ChatTest, OpensUnderneathTheShop) {
    TransitionManager::Instance()->LoadShopScene();
    ASSERT_TRUE(driver.RunUntil([] { return engine::Scenes::IsLoaded(TransitionManager::SHOP_SCENE); }));
    GoToChat();
    EXPECT_TRUE(Shown("_inputChat"));
}

// The order of the three messages matters. LastSent can say "nothing" after the first one just
// because no message was sent before it.
TEST_F(ChatTest, MessagesAreCheckedSentAndShown) {
    GoToChat();
    driver.KeepPicture("chat-global");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    // The words have 5 + 2 + 3 + 3 + 3 + 5 = 21 bytes, and the row of a's adds 160.
    Write("Hello to all who are here! " + std::string(160, 'a'));  // 181 bytes without the spaces
    EXPECT_TRUE(driver.Shows("This message is too long."));
    Tap("_okButton");
    EXPECT_EQ(LastSent(), "nothing");
    Write("You idiot!");
    // The whole message is replaced, not the one word in it. As this is the request that the
    // server received, the replacement happens before the message is sent.
    EXPECT_EQ(LastSent(), "****") << "nobody reads a banned word";
    Write("Hello all!");
    // The exact comparison would also fail if something of the two earlier texts were left in the
    // field.
    EXPECT_EQ(LastSent(), "Hello all!");
    EXPECT_TRUE(driver.Await([this] { return driver.Shows("Hello all!"); }));
    driver.Run(1);
    driver.KeepPicture("chat-written");
    // While the chat is open, a new line counts as seen, so the time that was noted has to be that
    // of the newest line.
    EXPECT_EQ(Social().LastSawGlobalChatTime, Social().ChatDataList.back()->sending_time());
}

// Follows the list from a few lines that don't fill the view to more than it can hold. After each
// new line the last index in view has to be the last one of the data: with 5 lines, 4.
TEST_F(ChatTest, NewLinesStayInViewFromTheFirstOn) {
    GoToChat(Msg::GlobalChannelType_Chinese);
    const auto& list =
        *engine::Scenes::Find<ChatContentGlobalView>()->GetObject().GetBelow<engine::RecyclingList>();
    // If the list were already full, the test would miss the moment when the content outgrows the
    // view and scrolling begins.
    ASSERT_LT(list.ContentSize(), list.VisibleSize());
    for (int i = 1; i <= 8; ++i) {
        Hear("Line " + std::to_string(i));
        EXPECT_EQ(list.EndDataIndex(), list.Count() - 1) << i;
    }
    EXPECT_GT(list.ContentSize(), list.VisibleSize());
    driver.KeepPicture("chat-heard");
    // The view becomes higher and then lower again. Each time the list has to be laid out anew
    // without losing its last line.
    for (const int height : {1500, 1136}) {
        engine::System::SetResolution(640, height, false);
        driver.Run(1);
        EXPECT_EQ(list.EndDataIndex(), list.Count() - 1) << height;
    }
}

// One long drag is made of three pulls of the same length, with a new line arriving before the
// third. If the list jumped to its end or dropped the drag, the third pull wouldn't move it as far
// as the second.
TEST_F(ChatTest, NewLinesDontInterruptScrolling) {
    GoToChat();
    for (int i = 1; i <= 12; ++i) Hear("Line " + std::to_string(i));
    const auto& list =
        *engine::Scenes::Find<ChatContentGlobalView>()->GetObject().GetBelow<engine::RecyclingList>();
    engine::Vec2 finger = driver.MiddleOf("_scroller");
    // Moves the finger by 5 × 20 = 100 and returns how far the list went. The finger's place is
    // kept between the calls, so each pull goes on where the one before ended, without a release.
    const auto pull = [&] {
        const float before = list.ScrollPosition();
        for (int i = 0; i < 5; ++i) driver.Move(finger -= {0, 20});
        return before - list.ScrollPosition();
    };
    driver.Press(finger);
    // The way of this pull isn't used, so that both pulls that are compared lie in the middle of
    // the drag and not at its start.
    pull();
    const float way = pull();
    // Without this check a list that doesn't move at all would pass, as 0 is near 0.
    EXPECT_GT(way, 50);
    Hear("Something new");
    EXPECT_TRUE(list.IsDragging());
    EXPECT_NEAR(pull(), way, 1);
    driver.Release();
}

// Doesn't call GoToChat: the lines have to arrive without the chat being opened. The first button
// shows the newest ones on the spot, and a tap on them leads to the chat in the social scene.
TEST_F(ChatTest, TheHomeScreenShowsTheNewestLinesAndLeadsThere) {
    ASSERT_TRUE(driver.Await([] { return !Social().ChatDataList.empty(); }));
    driver.Run(2);
    EXPECT_EQ(SocialUtility::GetChatBadgeCount(Social().LastSawChatChannel), 0)
        << "what was said before the player came isn't new";
    Tap("_btnChat");
    EXPECT_TRUE(driver.Shows(Social().ChatDataList.back()->name()));
    driver.KeepPicture("chat-home");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap("_btnChatContent");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("Social") && Shown("_inputChat"); }));
}

TEST_F(ChatTest, OpensAgainAfterItWasLeftWhileOpening) {
    ASSERT_TRUE(driver.Await([] { return !Social().ChatDataList.empty(); }));
    ParameterManager::Instance()->EnterSocialSceneParameter.StartDisplay =
        SocialSceneParameter::Display::Chat;
    Go("Social");
    // The tap is tried again until it succeeds, so it comes as soon as the button can be hit,
    // while the chat may still be opening. Waiting for the chat first would miss the case that is
    // tested.
    ASSERT_TRUE(driver.RunUntil([&] { return static_cast<bool>(driver.Tap("_btnSocial")); }));
    driver.Run(2);
    EXPECT_FALSE(Shown("_inputChat"));
    Tap("_btnBack");
    EXPECT_TRUE(Sees(Social().ChatDataList.back()->message()));
}

TEST_F(ChatTest, PlayersCanBeBlockedAndUnblocked) {
    GoToChat();
    ASSERT_FALSE(Social().ChatDataList.empty());
    const std::string line = Social().ChatDataList.back()->message();
    // Blocking somebody hides his lines but doesn't delete them, so this number has to be the same
    // afterwards.
    const auto lines = Social().ChatDataList.size();
    EXPECT_TRUE(Sees(line));
    Tap("_messageBg");
    driver.KeepPicture("chat-menu");
    Tap("_btnBlock");
    Tap("_yesButton");
    EXPECT_EQ(std::ranges::distance(Social().GetBlockPlayerIdList()), 1);
    EXPECT_EQ(Social().ChatDataList.size(), lines);
    Tap("_btnSetting");
    driver.KeepPicture("chat-blocked");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    // In the list of blocked players this button unblocks the one in its row. He was the only one,
    // so the text for an empty list appears.
    Tap("_btnCancel");
    EXPECT_EQ(std::ranges::distance(Social().GetBlockPlayerIdList()), 0);
    EXPECT_TRUE(driver.Shows("You have blocked nobody."));
    driver.KeepPicture("chat-nobody-blocked");
}

TEST_F(ChatTest, ALineIsTranslatedAndBack) {
    GoToChat(Msg::GlobalChannelType_Chinese);
    // Counts the flags and not the entries, since an entry may stay in the map when its line is
    // turned back.
    const auto translated = [] {
        return std::ranges::count_if(Social().TranslateChatDataList,
                                     [](const auto& line) { return line.second.IsTranslated; });
    };
    // Both taps go to this one place, so the second one hits the same line again and turns it
    // back.
    const engine::Vec2 button = driver.MiddleOf("_btnTranslate");
    driver.Tap(button);
    EXPECT_TRUE(driver.RunUntil([&] { return translated() == 1; }));
    EXPECT_TRUE(Sees("[en] "));
    driver.Run(1);
    driver.KeepPicture("chat-translated");
    driver.Tap(button);
    EXPECT_TRUE(driver.RunUntil([&] { return translated() == 0; }));
    EXPECT_FALSE(driver.Shows("[en] "));
}

TEST_F(ChatTest, ATranslationWithoutAnAnswerTimesOut) {
    GoToChat(Msg::GlobalChannelType_Chinese);
    // Makes the request for a translation go without an answer. It has to be written before the
    // tap that sends the request.
    ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/outcomes.json", R"({"network": "silent"})"));
    driver.Tap(driver.MiddleOf("_btnTranslate"));
    // The dialog is still open after 29 and gone after 29 + 2 = 31, so the limit lies in between.
    // Whoever changes the limit has to change these two numbers too.
    driver.Run(29);
    EXPECT_TRUE(DialogManager::Instance()->IsOpenDialog());
    driver.Run(2);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(ChatTest, EachChannelHasItsOwnLines) {
    GoToChat(Msg::GlobalChannelType_Beginner);  // the one that was seen last
    EXPECT_TRUE(Sees("Channel: Beginners"));
    EXPECT_EQ(Social().ChatDataList.front()->channel(), Msg::GlobalChannelType_Beginner);
    driver.KeepPicture("chat-beginners");

    // The next channel's lines may come before the answer to the change of channel.
    engine::Scenes::Find<engine::DropDown>()->SetValue(Msg::GlobalChannelType_Chinese);
    // Raised by hand directly after the choice, without a step of the driver in between, so the
    // view has to cope with new data before the server has answered.
    GameEvent::Trigger(GameEventType::ChatDataChanged);
    EXPECT_TRUE(driver.Shows("Channel: Chinese"));
}

TEST_F(ChatTest, ARefusedChangeOfChannelKeepsTheOldChannel) {
    GoToChat();
    // Has to come before the choice in the list, because that sends the request which is to be
    // refused.
    servers.Game()->InjectFault(Msg::SetGlobalChatChannelReqType,
                                localserver::Fault::Answer(Msg::InvalidRequest));
    engine::Scenes::Find<engine::DropDown>()->SetValue(Msg::GlobalChannelType_Chinese);
    Tap("_okButton");
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->BaseData.Channel, Msg::GlobalChannelType_English);
}

// Builds a guild's chat from five posts, one of them of an unknown type. The titan's end has to
// list the damage in falling order: 900 is first, the two with 500 share the second rank in the
// order in which they were given, and 100 comes fourth, as no third rank is left.
TEST_F(ChatTest, TheGuildsChatShowsNoticesAndTheTitansEnd) {
    Change([](Msg::PlayerData& data) {
        data.mutable_base_data()->set_level(30);
        data.mutable_guild_data()->set_guild_id(1);
        data.mutable_guild_data()->set_guild_name("Hexers");
        Msg::GuildBossBattleResult result;
        result.set_current_battle_point(1234);
        for (const auto& [name, damage] : {std::pair{"Cy", 500}, {"Di", 100}, {"Al", 900}, {"Bo", 500}}) {
            result.add_damage_data_list()->set_name(name);
            result.mutable_damage_data_list()->rbegin()->set_damage(damage);
        }
        Msg::SocialPlayerData asking;
        asking.set_name("Eve");
        asking.set_vobid(9'000'000'005);
        asking.set_level(7);
        // What the last text means depends on the type: plain words for a message, but a
        // serialized player for a request to join and a serialized result for the titan's end.
        const std::tuple<Msg::PostType, const char*, std::string> posts[] = {
            {Msg::PlayerJoinGuild, "Bo", ""},
            {Msg::ChatMessage, "", "Welcome!"},
            {static_cast<Msg::PostType>(99), "", "of a newer version of the game"},
            {Msg::PlayerRequestToJoinGuild, "Eve", asking.SerializeAsString()},
            {Msg::GuildBossIsKilled, "", result.SerializeAsString()}};
        data.clear_guild_post_list();
        for (const auto& [type, target, text] : posts) {
            Msg::GuildPost& post = *data.add_guild_post_list();
            // The size already includes the new post, so the ids run from 1 to 5. The check of the
            // last post seen relies on that.
            post.set_post_id(data.guild_post_list_size());
            post.set_post_type(type);
            post.set_poster_name("Al");
            post.set_target_name(target);
            post.set_s_param(text);
        }
    });
    GoToChat(SocialComponent::GuildChatChannel);
    driver.KeepPicture("chat-guild");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(driver.Shows("The titan has fallen!"));
    const auto texts = driver.Texts();
    std::vector<std::string> ranks;
    // A rank and its name are two neighbouring texts, which are joined here, such as "[ 1 ]" and
    // "Al". Adding 1 to i, instead of subtracting it from the size, also works when there are no
    // texts.
    for (size_t i = 0; i + 1 < texts.size(); ++i)
        if (texts[i].starts_with("[ ")) ranks.push_back(texts[i] + texts[i + 1]);
    EXPECT_THAT(ranks, testing::ElementsAre("[ 1 ]Al", "[ 2 ]Cy", "[ 2 ]Bo", "[ 4 ]Di"));
    EXPECT_EQ(Social().LastSawGuildChatPostId, 5);
    const engine::Object& chat = engine::Scenes::Find<ChatContentGuildView>()->GetObject();
    EXPECT_EQ(chat.GetBelow<engine::RecyclingList>(false)->Count(), 4) << "the unknown one leaves no gap";
    // With 0 as the last post seen, all five are new, but the badge leaves out the one that the
    // chat can't show.
    Social().LastSawGuildChatPostId = 0;
    EXPECT_EQ(SocialUtility::GetChatBadgeCount(SocialComponent::GuildChatChannel), 4);
}

TEST_F(ChatTest, AComplaintNamesItsReasons) {
    WebServer service;
    service.files["/complain/do"] = R"({"data": []})";
    Deployment::Set("reports.address", service.Address());
    GoToChat();
    driver.Tap(driver.MiddleOf("_iconPlayer"));
    driver.Run(1);
    // This one opens the complaint from the player's card. The button of the same name further
    // down sends it, after a reason was ticked.
    Tap("_btnReport");
    driver.KeepPicture("chat-report");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap("_checkList1");
    Tap("_btnReport");
    EXPECT_TRUE(Sees("We'll look into it."));
}

// Until the service has answered, ticking another reason doesn't allow a second complaint. Any error code is
// a refusal.
TEST_F(ChatTest, AComplaintIsSentOnceAndMayBeRefused) {
    WebServer service;
    service.files["/complain/do"] = R"({"error": {"code": "E7"}})";
    Deployment::Set("reports.address", service.Address());
    GoToChat();
    Tap("_messageBg");
    Tap("_btnReport");
    Tap("_checkList1");
    // Otherwise the driver would wait for work in the background, and the answer could be there
    // before the second attempt.
    driver.waitsForWorkers = false;
    ASSERT_TRUE(driver.Tap("_btnReport"));
    driver.Step(6);
    ASSERT_TRUE(driver.Tap("_checkList2"));
    driver.Step(6);
    // Not asserted like the taps before it, because the button may rightly refuse to be tapped
    // now. What counts is the number of requests at the end.
    driver.Tap("_btnReport");
    driver.waitsForWorkers = true;
    EXPECT_TRUE(Sees("The report couldn't be sent."));
    EXPECT_EQ(service.TakeRequests().size(), 1);
}

// The service that receives the complaints calculates the checksum in the same way.
TEST(ChatComplaintTest, HasAChecksumOfItsFormFields) {
    // The texts contain blanks, brackets, umlauts, && and other signs that a form may have to
    // escape. The nickname has to stand in the fields as it was given.
    const DialogChatReport::Complaint complaint{"g 1", 12, "A~b*", 34, "Jö (x)", "Spam!&&Größe&&", 99};
    const auto form = complaint.Form();
    const std::map<std::string, std::string> fields(form.begin(), form.end());
    // A fixed value instead of one that is calculated here, so that a change to the calculation or
    // its fields makes the test fail.
    EXPECT_EQ(fields.at("sign"), "1047692db9d0c26e8d28e0cc2b279ccb");
    EXPECT_EQ(fields.at("nickname"), "A~b*");
}

}  // namespace
