/*
 * Plays the shop through its own screens: the driver taps and waits, local servers and a simulated
 * store answer, and the tests compare gems, goods and texts. Has changes the server's record and
 * syncs it to the client, Decide sets the store's answers, InjectFault alters those of the game
 * server, and Open brings up one page. Unless a test sets the gems, it counts from 500. Later
 * tests delay, cancel or cut off purchases and check that nothing is charged or delivered twice.
 */
#include <algorithm>

#include <gmock/gmock.h>

#include "data/masterdata/MstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/controls/Button.h"
#include "engine/system/Files.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "game/shop/DialogShopAvator.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopUtility.h"
#include "localserver/Inventory.h"
#include "localserver/LocalServer.h"
#include "sdk/VobPayment.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// A player in the town, and in the shop that opens on top of it.
class Shop : public GameFixture {
protected:
    static const BaseAttrComponent& player() { return *PlayerManager::Player()->BaseAttr; }

    // StartDisplay has to be set before the scene is loaded, as it names the page to begin with. A
    // failed ASSERT_TRUE leaves only this helper, and the test that called it goes on.
    void Open(ShopSceneParamer::Display page) {
        ParameterManager::Instance()->EnterShopSceneParameter.StartDisplay = page;
        TransitionManager::Instance()->LoadShopScene();
        ASSERT_TRUE(driver.RunUntil([] { return engine::Scenes::Find<ShopTopView>(); }));
        driver.Run(2);
    }
    // Changes the record on the server, of which the client knows nothing until it asks. The sync
    // request fetches the change, and the wait makes sure that both sides agree before the test
    // goes on.
    void Has(const std::function<void(Msg::PlayerData&)>& change) {
        servers.Game()->Change(PlayerManager::Player()->VobId, change);
        const auto sync = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
        ASSERT_TRUE(driver.RunUntil([&] { return sync->IsDone; }));
    }
    // Gives animations 0.7 seconds to settle, keeps a picture and fails if a text doesn't fit its
    // place. Tests also use it as the pause between two taps.
    void Look(const std::string& name) {
        driver.Run(0.7);
        driver.KeepPicture("Shop" + name);
        EXPECT_THAT(driver.CutTexts(), testing::IsEmpty()) << name;
    }
    bool IsOpen(DialogType type) { return DialogManager::Instance()->GetDialog(type) != nullptr; }
    // Sets how the store answers from now on.
    void Decide(std::string_view outcomes) {
        // Each call writes the whole file, so an outcome set before is gone unless it is repeated.
        // An empty object brings back the usual answers.
        ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/outcomes.json", outcomes));
    }
    // Tells whether the button accepts taps, not whether it is visible. It must be in a loaded
    // scene, since the object found is used at once.
    static bool IsOn(std::string_view button) {
        return engine::Scenes::Find(button)->Get<engine::Button>()->IsInteractable();
    }
};

TEST_F(Shop, EveryPageShowsItsOffersAndLeadsBack) {
    Open(ShopSceneParamer::Display::Recommend);
    Look("Offers");
    Tap("_tab1");
    driver.Run(1);
    Look("Gems");
    Tap("_tab2");
    Look("Resources");
    Tap("_tab3");
    Look("Items");
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return !engine::Scenes::Find<ShopTopView>(); }));
}

TEST_F(Shop, TheHomeScreenOpensTheShopAndSellsAnOffer) {
    Tap("_btnShop");
    ASSERT_TRUE(driver.RunUntil([] { return engine::Scenes::Find<ShopTopView>(); }));
    driver.Run(1);
    Tap("_btnReturn");
    ASSERT_TRUE(driver.RunUntil([] { return !engine::Scenes::Find<ShopTopView>(); }));

    Tap("ShopIcon/_btn");
    Look("AtHome");
    Tap("ShopBuyItemFormHome/Root/Panel/_btnBuy");
    // The store answers later than the tap, so the test polls for the exact sum: 800 can only be
    // reached if no gems were charged.
    ASSERT_TRUE(driver.RunUntil([] { return player().Gem() == 500 + 300; }));  // paid in money
    driver.Run(1);
    Look("AtHomeBought");
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(Shown("ShopIcon"));  // it was there to be bought once
}

TEST_F(Shop, OffersAreAnnouncedWhenThePlayerComesHome) {
    const auto announce = [this](int32_t id, std::string_view button) {
        // A list instead of a single bool also shows how often the callback ran: ElementsAre with
        // one value fails if it was never called or called twice. The callback refers to this
        // local list, so it has to run before the lambda returns.
        std::vector<bool> leadsAway;
        HomeOverlay::Get().OfferPack(*PlayerManager::Player()->ItemAttr->EventShopList.at(id),
                                     [&](bool isAway) { leadsAway.push_back(isAway); });
        Look("Announced" + std::to_string(id));
        Tap(button);
        driver.Run(1);
        return leadsAway;
    };
    constexpr int32_t ForEverybody = 23, ForNewPlayers = 21;
    EXPECT_THAT(announce(ForEverybody, "ShopBuyItemFormHome/Root/Panel/_btnClose"),
                testing::ElementsAre(false));
    EXPECT_THAT(announce(ForNewPlayers, "ShopGiftPackConfirm/Root/Panel/_btnBuy"),
                testing::ElementsAre(true));
    EXPECT_TRUE(driver.RunUntil([] { return engine::Scenes::Find<ShopTopView>(); }));
}

TEST_F(Shop, ResourcesAndItemsAreBoughtForGems) {
    Open(ShopSceneParamer::Display::Resource);
    Tap("_icon1/_root/_btnBuy");
    Look("BuyRice");
    Tap("ShopBuyResource/Root/Panel/_btnBuy");
    EXPECT_TRUE(driver.Shows("Thank you for your purchase!"));
    // Rice is filled up to its limit for 50 gems, 500 - 50 = 450, after which the page refuses to
    // sell more.
    EXPECT_EQ(player().Resource.Rice, player().Resource.RiceMax);
    EXPECT_EQ(player().Gem(), 450);
    Tap("_okButton");
    EXPECT_TRUE(driver.Shows("Stores are full"));

    Tap("_tab3");
    const int32_t potions = PlayerManager::Player()->ItemAttr->GetItemNum(Msg::BattleItem, 1);
    Tap("_icon0/_root/_btnBuy");
    // The dialog starts with one potion, so two taps to add and one to reduce leave 1 + 2 - 1 = 2.
    // Both the price and the delivered number below are checked against this 2.
    Tap("_btnAddItem");
    Tap("_btnAddItem");
    Tap("_btnReduceItem");
    Look("BuyPotions");
    Tap("ShopBuyBattleItem/Root/Panel/_btnBuy");
    const int32_t price = MstDataManager::Data().GetTable("battle_items_shop")->GetValue(1, "n_price", 0);
    EXPECT_EQ(player().Gem(), 450 - 2 * price);
    EXPECT_EQ(PlayerManager::Player()->ItemAttr->GetItemNum(Msg::BattleItem, 1), potions + 2);
}

// After a lost connection the server repeats its last answer if it hasn't arrived. An equal new purchase
// isn't taken for such a repeated request.
TEST_F(Shop, ARepeatedPurchaseIsPaidAndDeliveredAgain) {
    Open(ShopSceneParamer::Display::BattleItem);
    const auto potions = [] { return PlayerManager::Player()->ItemAttr->GetItemNum(Msg::BattleItem, 1); };
    const int32_t before = potions();
    // Both rounds send the same purchase. The gems go from 500 to 485 and then 470, and the
    // potions grow by one each time.
    for (const int32_t bought : {1, 2}) {
        Tap("_icon0/_root/_btnBuy");
        Tap("ShopBuyBattleItem/Root/Panel/_btnBuy");
        Tap("_okButton");
        EXPECT_EQ(player().Gem(), 500 - 15 * bought);
        EXPECT_EQ(potions(), before + bought);
        // The next purchase has to go over a new connection, where an equal request could be
        // mistaken for a repeated one.
        servers.Game()->CloseConnections();
    }
}

TEST_F(Shop, RoomForPartiesEndsAtItsLimit) {
    Has([](Msg::PlayerData& record) {
        record.mutable_base_data()->set_extra_deck_num(4);  // of 5
        record.mutable_base_data()->set_free_gem(100000);
    });
    Open(ShopSceneParamer::Display::Resource);
    // Tapped by position, in the middle of the offer as it lies on this page, so a new layout
    // needs new coordinates.
    driver.Tap({540, 156});  // another party
    driver.Run(1);
    // One party is chosen at the start, and only one more fits. If this tap counted, 4 + 2 would
    // pass the limit; the result has to stay at 5.
    Tap("_btnAddItem");
    Look("BuyParties");
    Tap("ShopBuyMultiResource/Root/Panel/_btnBuy");
    EXPECT_EQ(player().BaseData.ExtraDeckNum, 5);
    Tap("_okButton");
    EXPECT_TRUE(driver.Shows("You can't have more parties."));
}

TEST_F(Shop, APackShowsItsChancesAndIsSoldOutInTheEnd) {
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(1000); });
    Open(ShopSceneParamer::Display::Recommend);
    // Counts down what is left of the pack. With 3, 2 and 1 left, 4 - left gives 1, 2 and 3
    // purchases, so the gems must be 940, 880 and 820. Pictures are taken in the first round only.
    for (int left = 3; left > 0; --left) {
        Tap("BannerRecommendItem(Clone)/_btnBuy");
        if (left == 3) {
            Look("Pack");
            Tap("ShopGiftPackConfirm2/Root/Panel/_btnInfo");
            Look("PackChances");
            Tap("ShopGiftPackConfirm2/Root/Panel/_btnInfo");
        }
        Tap("ShopGiftPackConfirm2/Root/Panel/_btnBuy");
        driver.Run(1);
        if (left == 3) Look("PackBought");
        EXPECT_EQ(player().Gem(), 1000 - (4 - left) * 60);
        driver.PressBack();
        driver.Run(1);
    }
    EXPECT_TRUE(driver.Shows("Sold out"));
    Look("SoldOut");
}

// Each case opens a page, walks to the button that buys and taps it twice while the server is
// slow. Just one purchase request may reach the server.
TEST_F(Shop, ASecondTapDuringASlowPurchaseBuysNothing) {
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5000); });
    using Page = ShopSceneParamer::Display;
    const struct {
        Page page;
        std::vector<std::string_view> buttons;  // the last one buys
    } cases[] = {
        {Page::Resource, {"_icon1/_root/_btnBuy", "ShopBuyResource/Root/Panel/_btnBuy"}},
        {Page::BattleItem, {"_icon0/_root/_btnBuy", "ShopBuyBattleItem/Root/Panel/_btnBuy"}},
        {Page::Recommend, {"BannerRecommendItem(Clone)/_btnBuy", "ShopGiftPackConfirm2/Root/Panel/_btnBuy"}},
        {Page::Recommend, {"_btnGet", "_icon1/_btnGet", "_BtnBuy"}},
        {Page::Gem, {"_btnMore", "VipPass(Clone)/_btnBuy"}},
    };
    // A running total, because the server's list of requests isn't emptied between the cases: 1 is
    // expected after the first case and 5 after the last.
    ptrdiff_t purchases = 0;
    for (const auto& [page, buttons] : cases) {
        SCOPED_TRACE(buttons.back());
        Open(page);
        // Buttons are told apart by their text, so the last one must not appear earlier in the
        // same list.
        for (const std::string_view button : buttons)
            if (button != buttons.back()) Tap(button);
        // The answer takes 0.5 seconds and the taps are 0.4 apart, so the second tap falls into
        // the time when the first purchase is still open. The fault has to be set before the first
        // tap.
        servers.Game()->InjectFault(Msg::PurchaseReqType, localserver::Fault::Delay(0.5));
        // Measured before the first tap, as the button may be covered or gone afterwards. The
        // second tap then hits the same spot, whatever lies there.
        const engine::Vec2 buy = driver.MiddleOf(buttons.back());
        // If the driver waited for background work, the answer could be in before the second tap,
        // and the test would prove nothing.
        driver.waitsForWorkers = false;
        for (int taps = 0; taps < 2; ++taps) {
            driver.Tap(buy);
            driver.Run(0.4);
        }
        driver.waitsForWorkers = true;
        driver.Run(1);
        EXPECT_EQ(std::ranges::count(servers.Game()->Requests(), Msg::PurchaseReqType), ++purchases);
        // Calls the driver directly and ignores the result, since the button isn't there in all
        // cases.
        driver.Tap("_okButton");  // some say thank you
        DialogManager::Instance()->CloseAllDialog();
        TransitionManager::Instance()->UnloadShopScene();
        driver.Run(1);
    }
}

TEST_F(Shop, OffersForNewPlayersEndWithTheirFirstWeek) {
    constexpr int64_t Hour = 3'600'000, Day = 24 * Hour;
    const int64_t begin = player().LoginData.CreateTime;
    Msg::EventShop offer;
    offer.set_enabled(true);
    offer.set_limitation_type(Msg::NewPlayerPurchaseLimitation);
    const struct {
        // Both times are milliseconds counted from the creation of the account, and an end of 0
        // means that the offer has none of its own. The earlier of the offer's end and the seventh
        // day decides: 3 days and 1 hour after creation leave 3d 23h, and an end after 10 days
        // still leaves just one day on day 6.
        int64_t after, end;
        bool isOpen, isLimited;
        const char* left;
    } cases[] = {
        {0, 0, true, false, "Until "},
        {3 * Day + Hour, 0, true, false, "3d 23h 0m left"},
        {6 * Day + Hour, 0, true, false, "23h 0m left"},
        {7 * Day, 0, true, true, "0h 0m left"},
        {7 * Day + 1000, 0, false, true, ""},
        {Day, 2 * Day, true, false, "1d 0h 0m left"},  // its own end comes first
        {3 * Day, 2 * Day, false, false, ""},
        {6 * Day, 10 * Day, true, false, "1d 0h 0m left"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.after / Hour << " h after, end " << c.end / Hour);
        const int64_t now = begin + c.after;
        driver.SetUtc(now);
        // The first call shows the difference between the two clocks, the second takes it off. If
        // the game reads now + 40 after the first, this sets now - 40, and the game then reads
        // now.
        driver.SetUtc(now + now - DateTimeUtil::GetNowTimestamp());  // the server's clock is a little off
        ASSERT_EQ(DateTimeUtil::GetNowTimestamp(), now);
        offer.set_start_time(begin);
        offer.set_end_time(c.end ? begin + c.end : 0);
        EXPECT_EQ(EventShopExtension::IsOpen(offer, DateTimeUtil::GetNowTimestamp()), c.isOpen);
        EXPECT_EQ(EventShopExtension::IsPurchaseLimited(offer), c.isLimited);
        // An empty expectation matches every text, so for closed offers the wording isn't checked.
        EXPECT_THAT(ShopManager::GetRemainTimeString(offer), testing::StartsWith(c.left));
    }
}

TEST_F(Shop, WithoutEnoughGemsTheGemPageIsOffered) {
    // Fewer than the 15 gems that a potion costs.
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5); });
    Open(ShopSceneParamer::Display::BattleItem);
    Tap("_icon0/_root/_btnBuy");
    Tap("ShopBuyBattleItem/Root/Panel/_btnBuy");
    Look("NoGems");
    Tap("_yesButton");
    EXPECT_TRUE(driver.Shows("7800 gems"));
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(Shop, TheGemPageIsAlsoOfferedWhenTheServerFindsTooFewGems) {
    // There are plenty of gems on the client, so its own check passes and the refusal comes from
    // the server's answer alone.
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5000); });
    Open(ShopSceneParamer::Display::Recommend);
    servers.Game()->InjectFault(Msg::PurchaseReqType, localserver::Fault::Answer(Msg::GemIsNotEnough));
    for (const char* button : {"_btnGet", "_icon1/_btnGet", "_BtnBuy", "_okButton", "_yesButton"})
        Tap(button);
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("7800 gems"));
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    Tap("_btnReturn");
    // Enters by the button of the home screen, not by Open, which would set the page itself. Only
    // so does it show that the gem page isn't kept as the start.
    Tap("_btnShop");
    EXPECT_TRUE(driver.Shows("Pictures, borders and pins")) << "the next visit begins with the offers";
}

TEST_F(Shop, TheFirstPurchaseOfAGemPackIsDoubled) {
    Open(ShopSceneParamer::Display::Gem);
    driver.Run(1);
    Tap("_icon2/_root/_btnBuy");
    // Waits for any gain and then checks the exact sum, so a wrong amount fails with its number
    // instead of a timeout. Doubled, 1440 gems make 500 + 2880 = 3380.
    ASSERT_TRUE(driver.RunUntil([] { return player().Gem() > 500; }));
    EXPECT_EQ(player().Gem(), 500 + 2 * 1440);
    driver.Run(1);
    Look("GemsBought");
}

TEST_F(Shop, AStoreThatDoesntAnswerIsAskedAgain) {
    Decide(R"({"network": "silent"})");
    VobPayment::Instance()->initialize({});  // it has forgotten what it sells
    Open(ShopSceneParamer::Display::Gem);
    driver.Run(2);
    // About four seconds have passed, two of them in Open, and the page must still be waiting
    // instead of giving up.
    EXPECT_FALSE(driver.Shows("The shop can't be reached"));
    driver.KeepPicture("ShopAsksTheStore");
    const DialogBehaviour* loading = DialogManager::Instance()->GetDialog(DialogType::Loading);
    ASSERT_TRUE(loading);
    EXPECT_FALSE(loading->GetObject().Find("Bg")->IsActive()) << "the page stays bright";
    EXPECT_TRUE(Sees("The shop can't be reached"));
    Look("NoStore");
    Tap("_okButton");
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    EXPECT_FALSE(driver.Shows("7800 gems"));

    Tap("_tab2");
    ASSERT_TRUE(driver.Tap("_tab1"));
    // The player leaves while the store is being asked. The loading dialog must go away with the
    // shop, or it would block the town.
    ASSERT_TRUE(driver.RunUntil([&] { return IsOpen(DialogType::Loading); }));
    TransitionManager::Instance()->UnloadShopScene();
    driver.Run(2);
    EXPECT_FALSE(IsOpen(DialogType::Loading)) << "the player has left";
    Open(ShopSceneParamer::Display::Recommend);

    Decide("{}");
    // Going to another page and back makes the gem page ask the store again, which now answers.
    Tap("_tab2");
    Tap("_tab1");
    EXPECT_TRUE(Sees("7800 gems"));
    driver.Run(1);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(Shop, APassBringsGiftsEachDay) {
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5000); });
    Open(ShopSceneParamer::Display::Gem);
    Tap("_btnMore");
    Look("Vip");
    Tap("VipPass(Clone)/_btnBuy");
    driver.Run(1);
    EXPECT_TRUE(player().IsVIP());
    // The gems fall by 1500 in all, so the pass itself costs 1600.
    EXPECT_EQ(player().Gem(), 3500);  // 100 come back at once
    Tap("_okButton");
    EXPECT_TRUE(driver.Shows("You are a VIP"));

    // The small titan in the town has them.
    driver.PressBack();
    driver.Run(2);
    Look("MiniTitan");
    driver.Tap(driver.MiddleOf("_transform_mini_titan/Figure"));
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("Upgrade")) << "the sky port behind it wasn't meant";
    Tap("MiniTitanInfo/_balloonTransform/BuildingBalloon/_button");
    Look("VipGifts");
    Tap("_btnClaim");
    // The daily gift adds 20 gems to the 3500.
    EXPECT_EQ(player().Gem(), 3520);
    driver.Run(1);
    // Once the gift is taken the balloon is gone, so a tap on it must fail.
    EXPECT_FALSE(driver.Tap("MiniTitanInfo/_balloonTransform/BuildingBalloon/_button"));
    Has([](Msg::PlayerData& record) {
        // A moment long past, so the next gift can be taken at once, without moving the clock.
        record.mutable_vip_data()->set_vip_next_takable_time(1);
    });  // the next day
    driver.Run(2);
    EXPECT_TRUE(driver.Tap("MiniTitanInfo/_balloonTransform/BuildingBalloon/_button"));
}

TEST_F(Shop, APassForMoneyShowsAtOnce) {
    Open(ShopSceneParamer::Display::Gem);
    Tap("_btnMore");
    // The path used for the other pass leads to the one sold for gems, so this one is reached by
    // its position.
    driver.Tap({484, 349});  // the pass for a year
    ASSERT_TRUE(driver.RunUntil([] { return player().IsVIP(); }));
    driver.Run(1);
    Tap("_okButton");
    EXPECT_TRUE(driver.Shows("You are a VIP"));
}

TEST_F(Shop, APassForAYearShowsTheTimeLeftInEveryLanguage) {
    constexpr int64_t Day = DateTimeUtil::MilliSecondOneDay;
    // The end is 395 days away when it is set. A little time passes before the texts are read, so
    // 394 whole days are left, and this number is looked for in each language.
    Has([](Msg::PlayerData& record) {
        record.mutable_vip_data()->set_vip_type(2);
        record.mutable_vip_data()->set_vip_end_time(DateTimeUtil::GetNowTimestamp() + 395 * Day);
    });
    for (int language = 0; language < 4; ++language) {
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        // Changing the index isn't enough: the event tells the texts that are already shown to
        // change their language.
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        const std::string number = std::to_string(language);
        Tap("MiniTitanInfo/_balloonTransform/BuildingBalloon/_button");
        EXPECT_TRUE(driver.Shows("394")) << language;
        Look("GiftsOfAYear" + number);
        driver.PressBack();
        driver.Run(1);
        Open(ShopSceneParamer::Display::Gem);
        EXPECT_TRUE(driver.Shows("394")) << language;
        Look("Year" + number);
        Tap("_btnMore");
        EXPECT_TRUE(driver.Shows("394")) << language;
        Look("YearMore" + number);
        // The first step back closes the list of passes, the second leaves the shop, so that the
        // next language starts in the town again.
        driver.PressBack();
        driver.Run(1);
        driver.PressBack();
        driver.Run(2);
    }
    // Shorter times have a date, which can't be taken for one of the past.
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    // The loop ends with language 3, hence the Chinese texts. From 300 days on the remaining time
    // is shown, and a single millisecond less gives a date.
    EXPECT_EQ(ShopManager::GetRemainTimeString(now + 300 * Day), "剩餘300天0小時0分");
    EXPECT_THAT(ShopManager::GetRemainTimeString(now + 300 * Day - 1), testing::StartsWith("截至"));
}

TEST_F(Shop, AnEndedPassBringsNothing) {
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    Has([now](Msg::PlayerData& record) {
        record.mutable_vip_data()->set_vip_type(1);
        // The pass runs out after 20 seconds. The gift dialog is opened after 5 and left open for
        // 20 more, so the pass ends while the player is looking at it.
        record.mutable_vip_data()->set_vip_end_time(now + 20'000);
    });
    driver.Run(5);
    Tap("MiniTitanInfo/_balloonTransform/BuildingBalloon/_button");
    driver.Run(20);
    Tap("_btnClaim");  // there is nothing to take any more
    EXPECT_FALSE(IsOpen(DialogType::TakeVipReward));
    EXPECT_FALSE(Shown("MiniTitanInfo/_balloonTransform/BuildingBalloon"));
    EXPECT_TRUE(driver.Shows("Your pass has ended."));

    Open(ShopSceneParamer::Display::Gem);
    Look("PassEnded");
    EXPECT_FALSE(driver.Shows("You are a VIP"));
    Tap("_btnMore");
    Look("PassEndedMore");
    EXPECT_FALSE(driver.Shows("You are a VIP"));
}

TEST_F(Shop, PassesCanBeOpenedFromTheTown) {
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5); });
    // Here the dialog stands over the town without a shop beneath, so accepting the gem offer has
    // to load the shop first.
    DialogManager::Instance()->CreateDialog(DialogType::ShopVip);
    driver.Run(1);
    Tap("VipPass(Clone)/_btnBuy");
    Tap("_yesButton");
    EXPECT_TRUE(Sees("7800 gems"));
}

TEST_F(Shop, TheFundPaysForClearedAreas) {
    Has([](Msg::PlayerData& record) {
        record.mutable_quest()->set_current_quest_id(301);
        record.mutable_quest()->set_last_cleared_quest_id(215);
    });
    Open(ShopSceneParamer::Display::Recommend);
    Tap("BannerGrowthFund(Clone)/_btnMore");
    Look("Fund");
    Tap("GrowthFundReward(Clone)/ReceiveBtn");
    EXPECT_TRUE(driver.Shows("Buy the fund first."));
    Tap("_okButton");
    // The store takes the money now, and the goods follow later. In between, the button must be
    // off so that the fund isn't paid for twice.
    Decide(R"({"purchase": "late"})");
    Tap("GrowthFund/Root/Panel/_btnBuy");
    Look("FundWarning");
    Tap("_okButton");
    EXPECT_FALSE(IsOn("GrowthFund/Root/Panel/_btnBuy")) << "it is paid for, and comes soon";
    ASSERT_TRUE(driver.RunUntil([] { return PlayerManager::Player()->ItemAttr->IsFundItemPurchased(); }));
    driver.Run(1);
    Look("FundBought");
    Tap("_okButton");
    // Read after the fund has arrived, so that the difference below is the reward alone.
    const int32_t gems = player().Gem();
    Tap("GrowthFundReward(Clone)/ReceiveBtn");
    EXPECT_EQ(player().Gem(), gems + 300);
    Look("FundReward");
    driver.PressBack();
    Look("FundTaken");  // what was taken is the last now
    EXPECT_FALSE(driver.Shows("At once"));
}

TEST_F(Shop, TheFundPaysForALimitedTime) {
    // The fund was bought at 0, so its end is also how long it lasts.
    const int64_t now = DateTimeUtil::GetNowTimestamp(), limit = ShopManager::GetGrowthFundEnd();
    // Bought just now, the fund has one reward waiting. Bought a second longer ago than it lasts,
    // it has none, though nothing else in the record differs.
    for (const auto& [bought, waiting] : {std::pair{now, 1}, {now - limit - 1000, 0}}) {
        Has([bought = bought](Msg::PlayerData& record) {
            record.mutable_fund_item_purchase_data()->set_fund_item_purchase_time(bought);
        });
        EXPECT_EQ(ShopUtility::GetGrowthFundBadgeNum(), waiting);
    }
}

TEST_F(Shop, AvatarsAreSoldInParts) {
    Has([](Msg::PlayerData& record) { record.mutable_base_data()->set_free_gem(5000); });
    Open(ShopSceneParamer::Display::Recommend);
    Tap("_btnGet");
    Look("Avatars");
    Tap("_icon1/_btnPreview");
    Look("AvatarPreview");
    driver.PressBack();
    driver.Run(1);
    Tap("_icon1/_btnGet");
    Look("AvatarBuy");
    Tap("_BtnBuy");
    driver.Run(1);
    // Only a loss of gems is checked, so the test doesn't depend on the price of the part.
    EXPECT_LT(player().Gem(), 5000);
    EXPECT_TRUE(driver.Shows("Thank you for your purchase!"));
    driver.PressBack();
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Yours"));
}

// The game's server delivers the item some time after the store has taken the money.
TEST_F(Shop, APaidItemCantBeBoughtAgainBeforeItArrives) {
    const std::string buy = "ShopBuyItemFormHome/Root/Panel/_btnBuy";
    // A cancelled purchase must leave no trace: when the offer is opened again, its button still
    // works.
    Decide(R"({"purchase": "cancelled"})");
    Tap("ShopIcon/_btn");
    Tap(buy);
    Tap("ShopIcon/_btn");
    EXPECT_TRUE(IsOn(buy));
    Decide(R"({"purchase": "late"})");
    Tap(buy);
    Tap("ShopIcon/_btn");
    Look("OnItsWay");
    EXPECT_FALSE(IsOn(buy));
    // The button is off, so this tap must do nothing. The ten seconds further down leave time for
    // a second delivery, which would lift the gems above 800.
    Tap(buy);
    ASSERT_TRUE(driver.RunUntil([] { return player().Gem() > 500; }));
    driver.Run(10);
    EXPECT_EQ(player().Gem(), 500 + 300);
    driver.PressBack();
    driver.Run(1);
    driver.PressBack();
    driver.Run(1);

    // The pass for a year, which can be bought again and again.
    const int64_t begin = DateTimeUtil::GetNowTimestamp();
    Open(ShopSceneParamer::Display::Gem);
    // The second round tries to buy the pass again while the first is still on its way.
    for (int tries = 0; tries < 2; ++tries) {
        Tap("_btnMore");
        driver.Tap({484, 349});
        driver.Run(1);
    }
    Look("PassOnItsWay");
    ASSERT_TRUE(driver.RunUntil([] { return player().IsVIP(); }));
    driver.Run(10);
    // One pass lasts about a year. Two would add up to roughly twice that, so an end less than 366
    // days away proves that just one was delivered.
    EXPECT_LT(player().VipData.VipEndTime - begin, 366 * DateTimeUtil::MilliSecondOneDay);
}

TEST_F(Shop, ALostConnectionDoesntChargeOrDeliverTwice) {
    // Changes nothing in the record; the request is what matters, as it needs a connection and so
    // brings about a new login.
    const auto sync = [this] { Has([](Msg::PlayerData&) {}); };  // logs in anew
    const std::string buy = "ShopBuyItemFormHome/Root/Panel/_btnBuy";
    Decide(R"({"purchase": "gateway"})");
    Tap("ShopIcon/_btn");
    Tap(buy);
    Tap("_okButton");  // the store doesn't know what has become of it
    servers.Game()->CloseConnections();
    sync();
    Tap("ShopIcon/_btn");
    EXPECT_FALSE(IsOn(buy)) << "the goods come behind the new login";
    // The test itself reports item 1021 as sold, so the goods arrive only after the button has
    // been checked.
    servers.Sold(PlayerManager::Player()->VobId, 1021, "order");
    ASSERT_TRUE(driver.RunUntil([] { return player().Gem() == 500 + 300; }));
    ASSERT_TRUE(driver.RunUntil([this] { return IsOpen(DialogType::ShopBuyResult); }));
    Tap("ShopBuyResult/Root/Panel/_btnOk");
    // The offer still lies beneath the result and must not be for sale again.
    EXPECT_FALSE(IsOn(buy)) << "it was there to be bought once";
    driver.PressBack();
    driver.Run(1);

    Decide(R"({"purchase": "late"})");
    const int64_t begin = DateTimeUtil::GetNowTimestamp();
    Open(ShopSceneParamer::Display::Gem);
    Tap("_btnMore");
    driver.Tap({484, 349});  // the pass for a year
    // Cut right after the payment, so the delivery finds no client to tell. The six seconds let it
    // reach the server's record while the client still believes that it has no pass.
    servers.Game()->CloseConnections();
    driver.Run(6);
    EXPECT_FALSE(player().IsVIP()) << "the goods have come, and nobody heard of them";
    // From the client's view nothing has arrived, so the player tries once more. This must not
    // lead to a second pass.
    Tap("_btnMore");
    driver.Tap({484, 349});
    driver.Run(1);
    sync();
    EXPECT_TRUE(Sees("Thank you for your purchase!"));
    Tap("_okButton");
    // The login may report the delivery once. A second thank you within ten seconds would mean
    // that the same order was handled again.
    driver.Run(10);
    EXPECT_FALSE(driver.Shows("Thank you for your purchase!"));
    EXPECT_TRUE(player().IsVIP());
    EXPECT_LT(player().VipData.VipEndTime - begin, 366 * DateTimeUtil::MilliSecondOneDay);
}

TEST_F(Shop, APaidItemArrivesAfterALostConnection) {
    Decide(R"({"purchase": "late"})");
    Tap("ShopIcon/_btn");
    Tap("ShopBuyItemFormHome/Root/Panel/_btnBuy");
    servers.Game()->CloseConnections();
    // The limit is raised to 60, since the game has to notice the loss and log in again before the
    // goods can come.
    EXPECT_TRUE(driver.RunUntil([this] { return IsOpen(DialogType::ShopBuyResult); }, 60));
    EXPECT_EQ(player().Gem(), 500 + 300);
}

TEST_F(Shop, TheFirstPurchaseBonusIsShownUntilThePurchase) {
    Decide(R"({"purchase": "late"})");
    Open(ShopSceneParamer::Display::Gem);
    driver.Run(1);
    // Counts how many offers on the page still promise the bonus. The first purchase takes one
    // promise away as soon as it is made, before the gems arrive, and the second must not take
    // another.
    const auto promised = [this] { return std::ranges::count(driver.Texts(), "First time"); };
    const auto before = promised();
    for (int purchases = 0; purchases < 2; ++purchases) {
        Tap("_icon2/_root/_btnBuy");
        EXPECT_EQ(promised(), before - 1);
    }
    Look("GemsOnTheirWay");
    driver.Run(6);
    // The first order is doubled and the second is not: 500 + 2880 + 1440 = 4820 gems. Both have
    // to arrive, in whatever order.
    EXPECT_TRUE(driver.Await([] { return player().Gem() == 500 + 2 * 1440 + 1440; }));
}

TEST_F(Shop, APaidItemArrivesAfterARestart) {
    Decide(R"({"purchase": "late"})");
    Tap("ShopIcon/_btn");
    Tap("ShopBuyItemFormHome/Root/Panel/_btnBuy");
    // Open orders are kept as files in this folder. The copy is made before the relaunch, because
    // the game clears the folder once the goods are delivered.
    const auto orders = driver.DataFolder() / "sdk/orders", copy = driver.DataFolder() / "copy";
    std::filesystem::copy(orders, copy);
    Relaunch();
    ASSERT_TRUE(driver.RunUntil([&] { return std::filesystem::is_empty(orders); }));
    // A game that is killed before the store knows of the delivery asks for the goods again.
    std::filesystem::copy(copy, orders);
    Restart();
    ASSERT_TRUE(driver.RunUntil([this] { return IsOpen(DialogType::ShopBuyResult); }));
    Look("BoughtBefore");
    // The same order has been asked for twice, yet its 300 gems were added once. The player still
    // gets to see the result.
    EXPECT_EQ(player().Gem(), 500 + 300);
    EXPECT_TRUE(std::filesystem::is_empty(orders));
    driver.Run(1);
    std::filesystem::copy(copy, orders);  // as if the file couldn't be removed
    // This time the result has been shown already, so the order must bring neither gems nor a
    // dialog.
    Restart();
    driver.Run(3);
    EXPECT_EQ(player().Gem(), 500 + 300);
    EXPECT_FALSE(IsOpen(DialogType::ShopBuyResult));
}

TEST_F(Shop, AnAvatarThatHasArrivedIsntSoldAgain) {
    const ShopGiftPackInfo pack = ShopManager::GetGiftPacks(ShopPlace::AVATAR_SHOP).at(0);
    const ShopItemData part = pack.ShownGroup().front().ItemData;
    DialogManager::Instance()->OpenDialog<DialogBuyAvatar>(
        DialogType::ShopBuyAvatar, [&](auto& dialog) { dialog.SetAvatarGiftPackData(pack, {}); });
    // The event comes while the player owns nothing of the pack, so the dialog has to stay open.
    GameEvent::Trigger(GameEventType::EventShopChanged);
    driver.Run(1);
    EXPECT_TRUE(IsOpen(DialogType::ShopBuyAvatar)) << "something else has been bought";
    // Gives the first part of the pack straight to the server's record, without a purchase. After
    // the sync the same event must close the dialog, since the part is now owned.
    Has([&](Msg::PlayerData& record) {
        const auto type = static_cast<Msg::PackObjType>(part.ObjectType);
        localserver::Give(record, localserver::MakePackObj(type, part.ObjectID, 1), 0);
    });
    GameEvent::Trigger(GameEventType::EventShopChanged);
    driver.Run(1);
    EXPECT_FALSE(IsOpen(DialogType::ShopBuyAvatar));
}

}  // namespace
