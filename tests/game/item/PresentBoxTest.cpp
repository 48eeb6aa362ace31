/*
 * Checks the present box: taking one mail or all of them, the history, presents that don't fit,
 * and mails that have run out or can't be read. A test replaces the player's mails, opens the
 * screen and taps, then compares gems, rice and iron with what was there before. An attachment is
 * a list of triples whose first number is the kind and whose last is the amount; here 1 stands for
 * rice, 2 for iron, 5 for heroes and 10 for gems. A mail counts as waiting while its taken_time is
 * 0. The screen must be opened after the mails are set, as HasOneMail does.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The screen with the mails that bring presents.
class PresentBoxTest : public GameFixture {
protected:
    // The player has a single mail, with this attachment.
    void HasOneMail(const char* attachment, int64_t expiredTime = 0) {
        // Clearing the list first makes this mail the only one, so tests can reach it as
        // mail_list(0) and "_btnSelect" can mean no other. An expiredTime of 0 means that it
        // doesn't run out.
        Change([=](Msg::PlayerData& player) {
            player.clear_mail_list();
            auto& mail = *player.add_mail_list();
            mail.set_mail_id(7);
            mail.set_mail_type(Msg::MailType_Customized);
            mail.set_attachment(attachment);
            mail.set_message("For you");
            mail.set_expired_time(expiredTime);
        });
        Go("PresentBox");
        driver.Run(1);
    }
    static auto& Own() { return *PlayerManager::Player()->BaseAttr; }
};

TEST_F(PresentBoxTest, AllPresentsCanBeTakenAtOnceAndStayInTheHistory) {
    const int32_t gems = Own().Gem();
    Go("PresentBox");
    driver.Run(1);
    driver.KeepPicture("presents");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_TRUE(driver.Shows("50 gems, 200 rice and 2 Healing Potions")) << "the letter names its things";
    Tap("_buttonAllReceive");
    EXPECT_TRUE(driver.Shows("Everything that waited is yours now."));
    Tap("_okButton");
    EXPECT_EQ(Own().Gem(), gems + 50);
    EXPECT_TRUE(driver.Shows("No present waits for you."));
    Tap("_buttonHistory");
    driver.KeepPicture("presents-taken");
    EXPECT_TRUE(driver.Shows("A packet"));
    Tap("_btnSelect");
    driver.KeepPicture("present-read");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // A present in the history can be read but not taken a second time.
    EXPECT_FALSE(Shown("_receiveButton"));
    Tap("Panel/Buttons/_okButton");
    Tap("_buttonBack");
    Tap("_buttonHome");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); }));
}

TEST_F(PresentBoxTest, WarnsBeforeRiceIsLost) {
    // The stores hold 500 of 2000, so there is room for 1500. Of these 1900 the remaining 400
    // would be lost, and that is the number the warning must name.
    HasOneMail("[[1,0,1900]]");
    const int32_t rice = Own().Resource.Rice;
    Tap("_btnSelect");
    driver.KeepPicture("present-overflow");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_TRUE(driver.Shows("Your stores are too small"));
    EXPECT_TRUE(driver.Shows("400")) << "500 of 2000 are there";
    // Opening the warning takes nothing yet; the rice arrives only after the button below.
    EXPECT_EQ(Own().Resource.Rice, rice);
    Tap("_receiveButton");
    EXPECT_TRUE(driver.Shows("Taken!"));
    driver.KeepPicture("present-got");
    EXPECT_GT(Own().Resource.Rice, rice);
    Tap("_closeButton");
    EXPECT_TRUE(driver.Shows("No present waits for you."));
}

TEST_F(PresentBoxTest, ShowsTheRewardsOfAnEndedEvent) {
    Change([](Msg::PlayerData& player) {
        player.clear_mail_list();
        // No mail is added. The entry in the box comes from this record of points, once the event
        // is over.
        auto& area = *player.add_event_dungeon_area_record_list();
        area.set_area_id(11);
        area.set_event_key(1);
        area.set_point(10'000);
        // An end time of 1 lies far in the past, so every event counts as ended.
        for (Msg::EventDungeon& dungeon : *player.mutable_event_dungeon_list()) dungeon.set_end_time(1);
    });
    Go("PresentBox");
    driver.Run(1);
    // Language 0 comes last because the English texts are checked after the loop.
    for (const int32_t language : {3, 2, 1, 0}) {
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        Tap("_buttonHistory");
        Tap("_buttonBack");  // fills the list anew
        driver.KeepPicture("present-event-" + std::to_string(language));
        EXPECT_EQ(driver.CutTexts(), std::vector<std::string>()) << language;
    }
    EXPECT_TRUE(driver.Shows("Carnival of Masks"));
    EXPECT_TRUE(driver.Shows("Gems\u00a0×300"));
    const int32_t gems = Own().Gem();
    Tap("_btnSelect");
    driver.KeepPicture("present-event-read");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // Reading is all that can be done with this entry, and it removes it from the list.
    Tap("_closeButton");
    EXPECT_TRUE(driver.Shows("No present waits for you."));
    EXPECT_EQ(Own().Gem(), gems) << "they were given before";
}

TEST_F(PresentBoxTest, TakesThePresentsThatFitAndKeepsTheOthers) {
    // Mails are taken whole or not at all, in this order, with room for 1500 rice. The first needs
    // 1600 and stays, together with its 5 gems. The third brings 1000 and leaves room for 500, so
    // the fourth with 501 stays by a single unit. The heroes stay as well, which leaves mails 1, 4
    // and 5.
    const std::vector<std::string> presents = {
        "[[10,0,5],[1,0,800],[1,0,800]]",  // too much rice together
        "[[10,0,30]]",
        "[[1,0,1000]]",
        "[[1,0,501]]",
        "[[5,10001,99]]",  // so many heroes
        "[[2,0,100]]",
    };
    Change([&](Msg::PlayerData& player) {
        player.clear_mail_list();
        for (const std::string& present : presents) {
            auto& mail = *player.add_mail_list();
            // The size already includes the mail just added, so the ids run from 1.
            mail.set_mail_id(player.mail_list_size());
            mail.set_mail_type(Msg::MailType_Customized);
            mail.set_attachment(present);
        }
    });
    Go("PresentBox");
    driver.Run(1);
    const int32_t gems = Own().Gem(), rice = Own().Resource.Rice, iron = Own().Resource.Iron;
    // The choice of presents rests on this number, so there is no point in going on with another
    // one.
    ASSERT_EQ(Own().Resource.RiceMax - rice, 1500);
    Tap("_buttonAllReceive");
    driver.KeepPicture("presents-too-many");
    EXPECT_TRUE(driver.Shows("You have no room for some of them."));
    Tap("_okButton");
    EXPECT_EQ(Own().Gem(), gems + 30);
    EXPECT_EQ(Own().Resource.Rice, rice + 1000);
    EXPECT_EQ(Own().Resource.Iron, iron + 100);
    // Change is used only to read here: the ids of the mails not yet taken are joined in the order
    // of the list.
    Change([&](Msg::PlayerData& player) {
        std::string waiting;
        for (const auto& mail : player.mail_list())
            if (mail.taken_time() == 0) waiting += std::to_string(mail.mail_id());
        EXPECT_EQ(waiting, "145");
    });
    driver.KeepPicture("presents-left");
}

TEST_F(PresentBoxTest, TheHistoryDoesntDenyPresentsThatAreTooOldForIt) {
    HasOneMail("[[10,0,5]]");
    Tap("_buttonHistory");
    EXPECT_TRUE(driver.Shows("You haven't taken any presents yet."));
    // The history goes back 60 days, so these values lie on both sides of its edge. After 61 days
    // the mail is gone from the list, but the text must not claim that nothing was ever taken.
    for (const int32_t days : {59, 61}) {
        Change([days](Msg::PlayerData& player) {
            player.mutable_mail_list(0)->set_taken_time(DateTimeUtil::GetNowTimestamp() -
                                                        days * DateTimeUtil::MilliSecondOneDay);
        });
        // Leaving and reopening the history fills it with the changed time.
        Tap("_buttonBack");
        Tap("_buttonHistory");
        driver.KeepPicture("presents-taken-before-" + std::to_string(days));
        EXPECT_EQ(driver.Shows("For you"), days < 60);
        EXPECT_FALSE(driver.Shows("You haven't taken any presents yet.")) << days;
    }
}

// A newer version of the game may be able to read the attachment.
TEST_F(PresentBoxTest, KeepsMailsWithAnUnknownAttachment) {
    // An object stands where a triple is expected, so the screen leaves the mail out.
    HasOneMail("[{\"type\": 10}]");
    EXPECT_TRUE(driver.Shows("No present waits for you."));
    Msg::TakeAllMailAttachmentReq all;
    all.set_max_take_num(9);
    // Asks the server directly, as the screen offers nothing to take. The limit of 9 is above the
    // single mail, so it can't be the reason why that stays.
    const auto request = WebApiRequest<Msg::TakeAllMailAttachmentAns>::Request(all);
    ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
    Change([](Msg::PlayerData& player) { EXPECT_EQ(player.mail_list(0).taken_time(), 0); });
}

TEST_F(PresentBoxTest, TellsWhyAMailCantBeTaken) {
    HasOneMail("[[10,0,5]]");
    // The present would fit, so the tap sends the request at once and meets this answer.
    servers.Game()->InjectFault(Msg::TakeMailAttachmentReqType,
                                localserver::Fault::Answer(Msg::MailIsExpired));
    Tap("_btnSelect");
    EXPECT_TRUE(driver.Shows("has run out or was taken already"));
    driver.KeepPicture("present-refused");
    Tap("Panel/Buttons/_okButton");
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(PresentBoxTest, ExpiredMailsHaveNoBadge) {
    HasOneMail("[[10,0,5]]", /*expiredTime=*/1);
    EXPECT_TRUE(driver.Shows("No present waits for you."));
    Go("BuildingScene");
    Tap("_btnMenu");
    // Proves that the menu is open, so that the missing badge below can't be due to a hidden
    // button.
    EXPECT_TRUE(Shown("_btnMail"));
    EXPECT_FALSE(Shown("_mailNotify"));
}

}  // namespace
