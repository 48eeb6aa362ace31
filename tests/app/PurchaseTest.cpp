#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "app/Servers.h"
#include "engine/Scenes.h"
#include "framework/Neighbours.h"
#include "framework/SdkInfo.h"
#include "framework/TransitionManager.h"
#include "playerdata/BaseAttrComponent.h"
#include "protocol/AccountLogin.h"
#include "protocol/Player.h"
#include "protocol/PlayerManager.h"
#include "sdk/AccountServices.h"
#include "sdk/VobPayment.h"
#include "sdk/standin/SdkStandIn.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

// The game as `./play` starts it: with servers and a store of its own.
class PurchaseTest : public testing::Test {
protected:
    PurchaseTest() {
        AddGameClasses();
        standin::SdkStandIn::Use({driver.DataFolder() / "sdk", [this](const standin::SdkStandIn::Sale& sale) {
                                      servers.Sold(std::stoll(sale.vobId), std::stoi(sale.pcId), sale.order);
                                  }});
        InstallAccountServices();
        engine::Scenes::Load("Starter");
    }
    ~PurchaseTest() override {
        Neighbours::Get() = {};
        SdkInfo::Provide(nullptr);
        AccountLogin::Provide(nullptr);
        standin::SdkStandIn::Remove();
    }
    bool Sees(std::string_view text) {
        return driver.RunUntil([&] { return driver.Shows(text); });
    }

    Driver driver;
    Servers servers{""};
};

TEST_F(PurchaseTest, ANewGuestBuysGemsAndHasThem) {
    ASSERT_TRUE(Sees("Long ago"));
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    ASSERT_TRUE(Sees("new content will be downloaded"));
    ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(Sees("Welcome, Player 1000000001!"));

    const auto owned = [] { return PlayerManager::Player()->BaseAttr->Gem(); };
    ASSERT_EQ(owned(), 0);
    for (const int32_t gems : {120, 180}) {  // the first time there are as many on top
        int ends = 0;
        ASSERT_TRUE(VobPayment::Instance()->buyItem("1001", [&](const VobException& error, bool) {
            EXPECT_FALSE(error.isOccurred());
            ++ends;
        }));
        EXPECT_TRUE(driver.Await([&] { return owned() == gems && ends > 0; })) << owned();
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(Sees("Handful of Gems"));
        driver.Run(0.4);
        EXPECT_TRUE(driver.Shows("×60"));
        driver.KeepPicture("Bought");
        ASSERT_TRUE(driver.Tap("_btnOk"));
        driver.Run(0.5);
    }
}

}  // namespace
