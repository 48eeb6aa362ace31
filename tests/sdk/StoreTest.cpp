#include "framework/StringExtension.h"
#include "sdk/VobPayment.h"
#include "tests/sdk/SdkTest.h"

using game::VobException;
using game::VobPayment;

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
};

TEST_F(StoreTest, EveryPurchaseEndsOnceForItsBuyer) {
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

TEST_F(StoreTest, ARefusedPurchaseNeverCallsItsBuyer) {
    SignIn();
    EXPECT_FALSE(store().buyItem("no such thing", Ended()));
    Decide({{"purchaseLimit", 1}});
    EXPECT_FALSE(store().buyItem(AnyItem(), Ended()));
    driver.Run(0.5);
    EXPECT_TRUE(driver.Shows(game::StringExtension::Localize("Shop_text_52")));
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

}  // namespace
