/*
 * Plays the greeting that a player gets when he comes home: login bonuses, offers and the question
 * how he likes the game. ComeHome starts it, and each test decides through the player's data and
 * the hooks of HomeOverlay which steps have something to show. Those hooks are shared by the whole
 * program, so SetUp fills them with offers that are declined at once, and a test that sets its own
 * has to clear them.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/HomeOverlay.h"
#include "game/home/arrival/EventPopupManager.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ArrivalTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // An offer has to report its end, or the greeting would wait for it. False means that the
        // player stays and the next step can come.
        HomeOverlay::Get().OfferGacha = [](const Msg::EventGacha&, const HomeOverlay::OnOffered& onEnd) {
            onEnd(false);
        };
        HomeOverlay::Get().OfferPack = [](const Msg::EventShop&, const HomeOverlay::OnOffered& onEnd) {
            onEnd(false);
        };
    }
    void ComeHome() {
        EventPopupManager::Instance()->RunPopup(true);
        driver.Run(0.5);
    }
    // Boards take no taps until all their parts have come in.
    void CloseBoard(const char* button) {
        driver.Run(3);
        EXPECT_THAT(driver.CutTexts(), IsEmpty());
        // The board must still be there after the back key, or the tap below would find no button.
        driver.PressBack();  // changes nothing
        Tap(button);
    }
};

TEST_F(ArrivalTest, EachDayBringsItsLoginBonuses) {
    const int32_t gems = PlayerManager::Player()->BaseAttr->Gem();
    ComeHome();
    driver.Run(3);
    driver.KeepPicture("bonus-event");
    ComeHome();  // a new greeting waits for the end of this one
    EXPECT_TRUE(driver.Shows("Welcome to Hexhaven"));
    CloseBoard("_layout/_btnClose");
    driver.Run(3);
    driver.KeepPicture("bonus-daily");
    EXPECT_TRUE(driver.Shows("Daily login bonus"));
    // The path tells this button from the one of the board before, which has the same name.
    CloseBoard("_daily/_layout/_btnClose");
    driver.Run(1);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    EXPECT_GT(PlayerManager::Player()->BaseAttr->Gem(), gems);
    ComeHome();
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog()) << "there is one a day";
}

// An offer that leads the player away ends the greeting. The remaining offers come first the next time.
TEST_F(ArrivalTest, RemainingOffersAreShownTheNextTime) {
    std::vector<int> seen;
    HomeOverlay::Get().OfferGacha = [&](const Msg::EventGacha& gacha, const HomeOverlay::OnOffered& onEnd) {
        seen.push_back(gacha.id());
        // Offer 1 leads away and ends the first greeting. The second goes on with offer 2.
        onEnd(gacha.id() == 1);
    };
    // Today's bonuses count as received, so no board comes before the offers.
    PlayerManager::Player()->RewardAttr->LastReceivedLoginBonusTime = DateTimeUtil::GetNowTimestamp();
    Change([](Msg::PlayerData& data) {
        const int64_t now = DateTimeUtil::GetNowTimestamp();
        for (const int id : {1, 2, 3}) {
            auto& gacha = *data.add_event_gacha_list();
            gacha.set_id(id);
            gacha.set_enabled(id != 3);
            gacha.set_start_time(now - 1000);
            gacha.set_end_time(now + 1'000'000);
            gacha.set_highlight(1);
        }
    });
    driver.Run(1.5);
    ComeHome();
    EXPECT_THAT(seen, ElementsAre(1));
    ComeHome();
    EXPECT_THAT(seen, ElementsAre(1, 2)) << "the third one isn't open";
    ComeHome();
    EXPECT_THAT(seen, ElementsAre(1, 2)) << "they come once a day";
    // Any day but today starts the offers over. Offer 1 comes again and leads away at once, so the
    // list grows by one to three.
    engine::Settings::SetString(EventPopupManager::EVENT_POP_TIME, "yesterday");
    ComeHome();
    EXPECT_EQ(seen.size(), 3u);
    // The hook refers to the local list, so it must be gone before the test ends.
    HomeOverlay::Get() = HomeOverlay();
}

TEST_F(ArrivalTest, AfterAGreatMomentThePlayerIsAskedOnce) {
    PlayerManager::Player()->RewardAttr->LastReceivedLoginBonusTime = DateTimeUtil::GetNowTimestamp();
    ComeHome();
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog()) << "nothing has happened yet";
    GameHooks::Get().OnCharaAscensionUp();
    ComeHome();
    driver.KeepPicture("review-question");
    driver.PressBack();  // puts it off
    driver.Run(1);
    // Putting the question off uses up the moment. It takes another one to be asked again.
    ComeHome();
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    GameHooks::Get().OnPvp5WinStreak();
    ComeHome();
    Tap("_btnNo");
    driver.Run(0.5);
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap("starGo/Star3");
    driver.KeepPicture("review-stars");
    // A tap on the third star lights the stars up to it and not those after it.
    EXPECT_TRUE(Shown("starGo/Star3/star"));
    EXPECT_FALSE(Shown("starGo/Star4/star"));
    Tap("_btnSubmit");
    EXPECT_TRUE(driver.RunUntil([] { return !DialogManager::Instance()->IsOpenDialog(); }));
    // Another great moment, which would bring the question if he hadn't answered.
    GameHooks::Get().OnPvp5WinStreak();
    ComeHome();
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog()) << "he has said it";
}

}  // namespace
