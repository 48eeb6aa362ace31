#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/system/Files.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "sdk/VobPayment.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// A player's action counts only once the server has saved it.
class FullDisk : public GameFixture {
protected:
    // Puts a file where the folder was, so that nothing can be saved.
    void SetFull(bool isFull) {
        const auto accounts = driver.GameData() / "server/accounts",
                   aside = driver.GameData() / "server/aside";
        if (isFull) {
            std::filesystem::rename(accounts, aside);
            ASSERT_TRUE(engine::Files::Write(accounts, "in the way"));
        } else {
            std::filesystem::remove(accounts);
            std::filesystem::rename(aside, accounts);
        }
    }
    static auto ChooseChannel(Msg::GlobalChannelType channel) {
        Msg::SetGlobalChatChannelReq message;
        message.set_channel(channel);
        return WebApiRequest<Msg::SetGlobalChatChannelAns>::Request(message);
    }
    static int32_t Channel() { return PlayerManager::Player()->BaseAttr->BaseData.Channel; }
};

TEST_F(FullDisk, BlocksEachActionAndShowsTheReason) {
    const std::string why = Localize("Common_disk_error"), again = Localize("InternalError");
    for (const auto channel : {Msg::GlobalChannelType_Japanese, Msg::GlobalChannelType_Chinese}) {
        const int32_t before = Channel();
        SetFull(true);
        const auto request = ChooseChannel(channel);
        ASSERT_TRUE(Sees(why));
        ASSERT_TRUE(Sees(again));
        driver.KeepPicture("disk-full");
        Tap("_okButton");
        EXPECT_EQ(Channel(), before);

        Tap("_yesButton");
        ASSERT_TRUE(Sees(why));
        ASSERT_TRUE(Sees(again));
        Tap("_okButton");
        SetFull(false);
        Tap("_yesButton");
        ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
        EXPECT_FALSE(request->IsError);
        EXPECT_EQ(Channel(), channel);
    }
    localserver::Accounts kept(driver.GameData() / "server");
    EXPECT_EQ(kept.Get(PlayerManager::Player()->VobId, 0).base_data().channel(),
              Msg::GlobalChannelType_Chinese);
}

TEST_F(FullDisk, IsReportedOnceWhileThePlayerDoesNothing) {
    SetFull(true);
    servers.Game()->Change(PlayerManager::Player()->VobId,
                           [](Msg::PlayerData& player) { player.mutable_resource()->set_rice(7); });
    ASSERT_TRUE(Sees(Localize("Common_disk_error")));
    Tap("_okButton");
    const auto asked = servers.Game()->Requests().size();
    driver.Run(70);
    EXPECT_GT(servers.Game()->Requests().size(), asked) << "the game asks by itself";
    EXPECT_FALSE(driver.Shows(Localize("Common_disk_error")));
}

TEST_F(FullDisk, DelaysPaidGoodsUntilThereIsRoom) {
    const auto owned = [] { return PlayerManager::Player()->BaseAttr->Gem(); };
    const int32_t before = owned();
    const auto isThanked = [] { return DialogManager::Instance()->GetDialog(DialogType::ShopBuyResult); };
    SetFull(true);
    ASSERT_TRUE(VobPayment::Instance()->buyItem("1001", {}));
    ASSERT_TRUE(Sees(Localize("Common_disk_error")));
    EXPECT_EQ(owned(), before);
    EXPECT_FALSE(isThanked());
    Restart();
    EXPECT_EQ(owned(), before);
    SetFull(false);
    ASSERT_TRUE(driver.RunUntil(isThanked, 100));
    EXPECT_EQ(owned(), before + 120);
    driver.Run(1);
    Restart();
    EXPECT_FALSE(driver.RunUntil(isThanked, 3));
    EXPECT_EQ(owned(), before + 120);
}

TEST_F(FullDisk, DoesntPreventTheLogin) {
    SetFull(true);
    Restart();
    EXPECT_TRUE(IsAt(TransitionManager::BUILDING_SCENE));
}

}  // namespace
