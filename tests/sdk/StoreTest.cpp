#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobPayment.h"
#include "sdk/account/VobLogin.h"
#include "tests/sdk/SdkTest.h"

using game::VobException;
using game::VobPayment;
using game::standin::SdkStandIn;

namespace {

class StoreTest : public SdkTest {
protected:
    static VobPayment& store() { return *VobPayment::Instance(); }
    static std::string AnyItem() { return store().GetVobGameItems().at(0).getId(); }

    struct End {
        bool isFailed, isCancelled;
        bool operator==(const End&) const = default;
    };
    std::vector<End> ends;
    VobPayment::OnItemBuy Ended() {
        return [this](const VobException& error, bool isCancelled) {
            ends.push_back({error.isOccurred(), isCancelled});
        };
    }
    void Buy(const std::string& item, const char* outcome) {
        Decide({{"purchase", outcome}});
        EXPECT_TRUE(store().buyItem(item, Ended()));
    }
    // The game's server reports that the item was delivered.
    static void Deliver(const std::string& item, const std::string& order = {}) {
        Msg::MarketPurchaseResultNotify notice;
        notice.set_sn(order);
        notice.set_pc_id(std::stoi(item));
        game::GameEvent::Trigger(game::GameEventType::BUY_GIFT_PACK, 0, &std::as_const(notice));
    }
};

TEST_F(StoreTest, EveryPurchaseCallsItsListenerOnce) {
    SignIn();
    ASSERT_FALSE(store().GetVobGameItems().empty());
    EXPECT_EQ(store().GetVobGameItems()[0].getPurchase().getCurrentShopPirce(), "$0.99");
    const struct {
        const char* outcome;
        End end;
        size_t sales;
    } cases[] = {
        {"finished", {false, false}, 1},
        {"cancelled", {true, true}, 0},
        {"failed", {true, false}, 0},
        {"gateway", {true, false}, 0},
    };
    for (const auto& [outcome, end, sold] : cases) {
        SCOPED_TRACE(outcome);
        Decide({{"purchase", outcome}});
        ends.clear();
        sales.clear();
        EXPECT_TRUE(store().buyItem(AnyItem(), Ended()));
        driver.Step(20);
        EXPECT_EQ(ends, std::vector{end});
        ASSERT_EQ(sales.size(), sold);
        if (sold) EXPECT_EQ(sales[0].pcId, AnyItem());
    }
}

TEST_F(StoreTest, APaidProductIsOnItsWayUntilItIsDelivered) {
    SignIn();
    const std::string item = AnyItem();
    for (const auto& [outcome, isPaid] :
         std::initializer_list<std::pair<const char*, bool>>{{"finished", true},
                                                             {"gateway", true},
                                                             {"cancelled", false},
                                                             {"failed", false},
                                                             {"subscribed", false}}) {
        SCOPED_TRACE(outcome);
        ends.clear();
        Buy(item, outcome);
        EXPECT_TRUE(store().IsOnItsWay(item)) << "from the tap on";
        driver.Step(20);
        EXPECT_EQ(ends.size(), 1u);
        EXPECT_EQ(store().IsOnItsWay(item), isPaid);
        game::GameEvent::Trigger(game::GameEventType::LoginEnded, Msg::Success);
        EXPECT_EQ(store().IsOnItsWay(item), isPaid) << "a new login brings nothing";
        Deliver(item);
        EXPECT_FALSE(store().IsOnItsWay(item));
    }
    Buy(item, "finished");
    Deliver(item);  // the server was faster than the store
    driver.Step(20);
    EXPECT_FALSE(store().IsOnItsWay(item));
}

TEST_F(StoreTest, ACancelledPurchaseLeavesOtherProductsOnTheirWay) {
    SignIn();
    const std::string paid = AnyItem(), other = store().GetVobGameItems().at(1).getId();
    Buy(paid, "finished");
    Buy(other, "cancelled");  // before the store has confirmed the first
    driver.Step(20);
    EXPECT_TRUE(store().IsOnItsWay(paid));
    EXPECT_FALSE(store().IsOnItsWay(other));

    Buy(paid, "finished");
    Deliver(paid, "1");
    Deliver(paid, "1");  // told again after a lost connection
    EXPECT_TRUE(store().IsOnItsWay(paid)) << "two were bought, and one has come";
    Deliver(paid, "2");
    EXPECT_FALSE(store().IsOnItsWay(paid));
}

// The game may be closed, or its server out of reach, between the payment and the goods.
TEST_F(StoreTest, APaidOrderIsReportedUntilTheServerHasDeliveredIt) {
    SignIn();
    Buy(AnyItem(), "finished");
    driver.Step(20);
    ASSERT_EQ(sales.size(), 1u);
    SdkStandIn::Delivered(sales[0].order);
    Buy(AnyItem(), "gateway");
    driver.Step(20);
    EXPECT_EQ(sales.size(), 1u);

    ASSERT_TRUE(engine::Files::Write(Folder() / "orders/damaged.json", "{"));
    UseStandIn();  // as after a new start
    driver.Step();
    ASSERT_EQ(sales.size(), 2u);
    EXPECT_EQ(sales[1].pcId, sales[0].pcId);
    EXPECT_NE(sales[1].order, sales[0].order);

    // The item wasn't delivered, and is for sale again. The next purchase of it costs nothing: it uses the
    // order that was paid. The one after that makes a new order.
    store().initialize({});
    driver.Step(20);
    for (int purchases = 0; purchases < 2; ++purchases) {
        Buy(AnyItem(), "finished");
        driver.Step(20);
    }
    ASSERT_EQ(sales.size(), 4u);
    EXPECT_EQ(sales[2].order, sales[1].order);
    EXPECT_NE(sales[3].order, sales[1].order);
    for (const Sale& sale : sales) SdkStandIn::Delivered(sale.order);
    UseStandIn();
    driver.Step();
    EXPECT_EQ(sales.size(), 4u);
}

TEST_F(StoreTest, ADeliveredOrderIsntReportedAgainEvenIfItsFileCantBeRemoved) {
    SignIn();
    Buy(AnyItem(), "finished");
    driver.Step(20);
    ASSERT_EQ(sales.size(), 1u);
    const auto order = Folder() / "orders" / (sales[0].order + ".json");
    std::filesystem::remove(order);
    ASSERT_TRUE(engine::Files::Write(order / "file", "in the way"));
    SdkStandIn::Delivered(sales[0].order);
    driver.Run(130);
    EXPECT_EQ(sales.size(), 1u);
    std::filesystem::remove(order / "file");
    driver.Run(61);
    EXPECT_FALSE(std::filesystem::exists(order));
}

TEST_F(StoreTest, NothingIsPaidWhenTheOrderCantBeSavedOrReported) {
    SignIn();
    const auto isRefused = [this] {
        login()->BuyItem(AnyItem(), {});
        driver.Run(0.5);
        EXPECT_FALSE(store().IsOnItsWay(AnyItem()));
        return driver.Shows(game::Localize("Shop_text_50")) && driver.Tap("_okButton");
    };
    ASSERT_TRUE(engine::Files::Write(Folder() / "orders", "in the way"));
    EXPECT_TRUE(isRefused()) << "the disk takes no order";
    std::filesystem::remove(Folder() / "orders");

    SdkStandIn::Use({Folder(), {}});  // the game's servers are elsewhere, and don't hear of it
    store().initialize({});
    driver.Step(20);
    EXPECT_TRUE(isRefused());
}

TEST_F(StoreTest, ARefusedPurchaseDoesntCallItsListener) {
    SignIn();
    EXPECT_FALSE(store().buyItem("no such thing", Ended()));
    for (const int limit : {1, 5}) {  // the second one has no name here
        Decide({{"purchaseLimit", limit}});
        EXPECT_FALSE(store().buyItem(AnyItem(), Ended()));
        driver.Run(0.5);
        EXPECT_TRUE(driver.Shows(game::Localize("Shop_text_52")));
        EXPECT_TRUE(driver.Tap("_okButton"));
    }
    EXPECT_TRUE(driver.HasLogged("buyProduce failure:5"));
    Decide({});
    store().initialize({});  // and the store starts anew, with an error
    driver.Step(20);
    EXPECT_TRUE(ends.empty());
}

TEST_F(StoreTest, AStoreThatCannotStartSellsNothingAndShowsItsItems) {
    Decide({{"storeSetup", "3"}});
    SignIn();
    ASSERT_FALSE(store().GetVobGameItems().empty());
    EXPECT_FALSE(store().buyItem(AnyItem(), Ended()));
}

// The server tells what a purchase has brought. However often the player has signed in, that is shown once.
TEST_F(StoreTest, TheResultOfAPurchaseIsShownOnceUnlessItsPageShowsIt) {
    SignIn();
    SignIn();
    const auto text = [](const char* id) { return game::Localize(id); };
    const auto tell = [&](int32_t pack, Msg::ResultCode result) {
        Msg::MarketPurchaseResultNotify notice;
        notice.set_pack_id(pack);
        notice.set_result(result);
        game::GameEvent::Trigger(game::GameEventType::BUY_GIFT_PACK, 0, &std::as_const(notice));
        driver.Run(0.4);
    };
    tell(1, Msg::Success);
    ASSERT_TRUE(dialogs()->GetDialog(game::DialogType::ShopBuyResult));
    dialogs()->CloseTopDialog();
    driver.Run(0.5);
    EXPECT_FALSE(dialogs()->IsOpenDialog());

    for (const int32_t pack : {11, 14}) {  // a pass and the fund
        tell(pack, Msg::Success);
        EXPECT_FALSE(dialogs()->IsOpenDialog()) << pack;
        EXPECT_TRUE(driver.Shows(text("Shop_text_49"))) << pack;
        ASSERT_TRUE(driver.Tap("_okButton"));
    }
    tell(1, Msg::GemIsNotEnough);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(driver.Shows(text("Shop_text_50") + ":GemIsNotEnough"));
    ASSERT_TRUE(driver.Tap("_okButton"));

    Msg::PurchaseAns answer;
    answer.set_shop_type(Msg::ShopType_ResourcesShop);
    game::GameEvent::Trigger(game::GameEventType::BUY_GEM, 0, &std::as_const(answer));
    EXPECT_FALSE(dialogs()->IsOpenDialog());

    // The connection broke: the request is sent again, and may well succeed.
    answer.set_shop_type(Msg::ShopType_GemsShop);
    answer.set_result(Msg::RequestIsTimeout);
    game::GameEvent::Trigger(game::GameEventType::BUY_GEM, 0, &std::as_const(answer));
    driver.Run(0.4);
    EXPECT_FALSE(driver.Shows(text("Shop_text_50")));
}

TEST_F(StoreTest, APurchaseBelongsToTheAccountThatIsSignedIn) {
    SignIn();
    const std::string item = AnyItem();
    Buy(item, "finished");
    driver.Step(20);
    sales.clear();
    std::string account;
    game::VobLogin::Instance()->setCheckStateBox({});
    game::VobLogin::Instance()->SwitchToGooglePlay(
        [&](const VobException&, const game::VobSession& session) { account = session.getVobId(); });
    ASSERT_TRUE(driver.RunUntil([&] { return !account.empty(); }));
    login()->State = LoginState::Logining;
    login()->Login();
    ASSERT_TRUE(driver.RunUntil([&] { return login()->State == LoginState::Successful; }));
    driver.Step(10);
    EXPECT_FALSE(store().IsOnItsWay(item)) << "to somebody else";
    EXPECT_TRUE(store().buyItem(item, Ended()));
    driver.Step(20);
    ASSERT_EQ(sales.size(), 1u);
    EXPECT_EQ(sales[0].vobId, account);
}

TEST_F(StoreTest, RestartingTheStoreCancelsTheOpenPurchase) {
    SignIn();
    EXPECT_TRUE(store().buyItem(AnyItem(), Ended()));
    store().initialize({});
    EXPECT_EQ(ends, (std::vector{End{false, true}}));
    driver.Step(20);
    EXPECT_EQ(ends.size(), 1u);
}

}  // namespace
