#include "localserver/LocalServer.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/Files.h"
#include "framework/GameEvent.h"
#include "localserver/Accounts.h"
#include "localserver/Changes.h"
#include "localserver/Handlers.h"
#include "tests/support/Online.h"

using namespace game;
using namespace game::localserver;

namespace {

TEST(LocalServerTest, ManyRunSideBySideOnTheSamePorts) {
    Driver driver;  // sets the folders that the servers read, and keeps the complaint out of sight
    LocalServer first, second;
    EXPECT_TRUE(first.IsRunning() && second.IsRunning());
    EXPECT_NE(first.Address(), second.Address());
    const LocalServer third({.address = first.Address()});
    EXPECT_FALSE(third.IsRunning());
}

TEST(LocalServerTest, ItsAccountsLiveByItsClock) {
    LocalServer server({.clock = [] { return int64_t{5000}; }});
    int64_t created = 0;
    server.Change(1, [&](const Msg::PlayerData& player) { created = player.login_data().create_time(); });
    EXPECT_EQ(created, 5000);
}

TEST(ChangesTest, TellOnlyWhatTheClientNeeds) {
    Msg::PlayerData before = NewPlayer(1, 5), after = before, changes;
    WriteChanges(before, after, changes);
    EXPECT_EQ(changes.ByteSizeLong(), 0u);

    after.mutable_base_data()->set_level(2);
    after.mutable_chara_data_list(1)->set_level(9);
    after.mutable_chara_data_list()->DeleteSubrange(3, 1);  // the character 4
    after.add_item_data_list()->set_id(20009);
    after.add_notification_list()->set_type(Msg::AddFollower);
    WriteChanges(before, after, changes);
    EXPECT_EQ(changes.base_data().dirty_flag(), 254);
    ASSERT_EQ(changes.chara_data_list_size(), 2);
    EXPECT_EQ(changes.chara_data_list(0).id(), 2);
    EXPECT_EQ(changes.chara_data_list(0).chara_mst_id(), 10002) << "whole";
    EXPECT_EQ(changes.chara_data_list(1).id(), 4);
    EXPECT_EQ(changes.chara_data_list(1).chara_mst_id(), 0) << "removed";
    EXPECT_EQ(changes.item_data_list_size(), 1);
    EXPECT_EQ(changes.notification_list_size(), 1);
    EXPECT_FALSE(changes.has_resource());
    EXPECT_EQ(changes.building_list_size(), 0);
}

TEST(HandlersTest, ARefusalLeavesTheRecordAsItWas) {
    const Handlers handlers;
    Msg::PlayerData player = NewPlayer(1, 5), heard = player;
    Call call{player, 1000, heard};
    const auto rename = [&](const char* name) {
        Msg::UpdatePlayerNameReq request;
        request.set_name(name);
        const auto answer =
            std::static_pointer_cast<Msg::UpdatePlayerNameAns>(handlers.Answer(call, request));
        EXPECT_EQ(answer->sync_data().server_time(), 1000);
        EXPECT_EQ(answer->sync_data().has_personal_data(), answer->result() == Msg::Success);
        return answer->result();
    };
    EXPECT_EQ(rename(""), Msg::InvalidPlayerName);
    EXPECT_EQ(rename("Newcomer"), Msg::Success) << "the first name";
    EXPECT_EQ(rename("Ann"), Msg::Success) << "one change is free";
    EXPECT_EQ(rename("Ann"), Msg::PlayerNameIsNotChanged);
    player.mutable_base_data()->set_free_gem(30);
    player.mutable_base_data()->set_paid_gem(50);
    heard = player;
    EXPECT_EQ(rename("Bob"), Msg::Success);
    EXPECT_EQ(player.base_data().free_gem(), 0);
    EXPECT_EQ(player.base_data().paid_gem(), 30);
    EXPECT_EQ(rename("Cid"), Msg::GemIsNotEnough);
    EXPECT_EQ(player.personal_data().name(), "Bob");
    EXPECT_EQ(player.base_data().paid_gem(), 30);
}

// By these numbers the client tells what is new to the player.
TEST(GuildPostsTest, CountOnInTheNextGuild) {
    const Handlers handlers;
    Msg::PlayerData player = NewPlayer(1, 5), heard = player;
    player.add_guild_post_list()->set_post_id(220'000'000);  // older records have such numbers
    player.clear_guild_data();                               // he was dismissed
    Call call{player, 1000, heard, 1};
    Msg::CreateGuildReq guild;
    guild.set_name("Newcomers");
    handlers.Answer(call, guild);
    Msg::SendGuildMessageReq words;
    words.set_message("Hello?");
    handlers.Answer(call, words);
    ASSERT_EQ(player.guild_post_list_size(), 2);
    EXPECT_EQ(player.guild_post_list(0).post_type(), Msg::UnknownPostType) << "nothing of the former guild";
    EXPECT_EQ(player.guild_post_list(1).s_param(), "Hello?");
    EXPECT_GT(player.guild_post_list(0).post_id(), 220'000'000);
    EXPECT_EQ(player.guild_post_list(1).post_id(), player.guild_post_list(0).post_id() + 1);
}

TEST(SalesTest, GiveWhatWasPaidFor) {
    Msg::PlayerData player = NewPlayer(1, 5);
    Msg::PackObjData gems;
    gems.set_type(Msg::PackObjType_PaidGem);
    gems.set_num(60);
    const Sale first{.pcId = 1001, .packId = 1, .objects = {gems}, .firstTimeObjects = {gems, gems}};
    EXPECT_EQ(Deliver(player, first, 100).size(), 2u);
    EXPECT_EQ(Deliver(player, first, 100).size(), 1u);
    EXPECT_EQ(player.base_data().paid_gem(), 180);

    constexpr int64_t Day = 86'400'000;
    for (int i = 0; i < 2; ++i) Deliver(player, {.packId = 11}, 100);
    EXPECT_EQ(player.vip_data().vip_type(), 1);
    EXPECT_EQ(player.vip_data().vip_start_time(), 100);
    EXPECT_EQ(player.vip_data().vip_end_time(), 100 + 60 * Day);
    Deliver(player, {.packId = 14}, 300);
    EXPECT_EQ(player.fund_item_purchase_data().fund_item_purchase_time(), 300);
}

TEST(SalesTest, AreServedOnceAndToldUntilTheClientHasHeard) {
    const auto folder =
        std::filesystem::path(testing::TempDir()) / ("hexhaven-sales-" + std::to_string(getpid()));
    Online online({.folder = folder});
    std::vector<std::string> heard;
    const auto listening =
        GameEvent::OnEvent([&](GameEventType type, int64_t, const GameEventObject& object) {
            if (type == GameEventType::BUY_GIFT_PACK)
                heard.push_back(std::any_cast<const Msg::MarketPurchaseResultNotify*>(object)->sn());
        });
    const auto sell = [&](int32_t product, const char* order) {
        return online.server.Sell(Online::Account, {.pcId = product, .order = order});
    };
    EXPECT_TRUE(LocalServer({.folder = folder}).Sell(Online::Account, {.pcId = 1001, .order = "first"}))
        << "nobody is connected, and the server ends";
    const auto sync = [&] {
        const auto request = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
        ASSERT_TRUE(online.Until([&] { return request->IsDone; }));
    };
    EXPECT_TRUE(sell(1001, "first")) << "the store hasn't heard that it is done";
    EXPECT_FALSE(sell(4711, "no such product"));
    for (int logins = 0; logins < 2; ++logins) {
        heard.clear();
        online.server.CloseConnections();
        ASSERT_TRUE(online.Login());
        ASSERT_TRUE(online.Await([&] { return !heard.empty(); }));
        EXPECT_EQ(heard, std::vector<std::string>{"first"});
        EXPECT_EQ(online.player.BaseAttr->Gem(), 500 + 120);
    }
    EXPECT_TRUE(sell(1001, "second"));
    ASSERT_TRUE(online.Await([&] { return heard.size() == 2; }));
    EXPECT_EQ(online.player.BaseAttr->Gem(), 500 + 120 + 60);

    sync();
    online.server.CloseConnections();
    ASSERT_TRUE(online.Login());
    sync();  // behind which nothing else is on its way
    EXPECT_EQ(heard.size(), 2u);
    GameEvent::Remove(listening);
    std::filesystem::remove_all(folder);
}

TEST(AccountsTest, AreKeptAndADamagedOneIsSetAside) {
    Driver driver;
    const auto folder = driver.DataFolder() / "server";
    {
        Accounts accounts(folder);
        accounts.Get(5, 100).mutable_personal_data()->set_name("Zoë");
        accounts.Save(5);
    }
    EXPECT_EQ(Accounts(folder).Get(5, 200).personal_data().name(), "Zoë");
    EXPECT_EQ(Accounts(folder).Get(5, 200).login_data().create_time(), 100);

    for (const auto& [text, mistake] : {std::pair{"personal_data { nam", "line 1: "}, {"", "it is empty"}}) {
        std::ofstream(folder / "accounts/5.txt") << text;
        EXPECT_EQ(Accounts(folder).Get(5, 200).login_data().create_time(), 200);
        EXPECT_EQ(engine::Files::Read(folder / "accounts/5.txt.damaged"), text);
        EXPECT_TRUE(driver.HasLogged(std::string("can't be read (") + mistake));
    }
}

// It may be there again a moment later.
TEST(AccountsTest, WhatTheDiskCantGiveNowIsNeitherReplacedNorPlayed) {
    const auto folder =
        std::filesystem::path(testing::TempDir()) / ("hexhaven-accounts-" + std::to_string(getpid()));
    const auto file = folder / "accounts" / (std::to_string(Online::Account) + ".txt");
    {
        Online online({.folder = folder});
        std::filesystem::create_directories(file);  // no file that can be read
        online.manager.Login();
        ASSERT_TRUE(online.Until([&] { return !online.screens.panel.empty(); }));
        EXPECT_EQ(online.screens.panel, "InternalError");
        EXPECT_TRUE(std::filesystem::is_directory(file));

        std::filesystem::remove(file);
        Accounts accounts(folder);
        accounts.Get(Online::Account, 100).mutable_quest()->set_current_quest_id(404);
        ASSERT_TRUE(accounts.Save(Online::Account));
        online.screens.Press(online.screens.ok);
        ASSERT_TRUE(online.Until([&] { return !online.manager.IsLoginPending(); }));
        EXPECT_EQ(online.player.QuestAttr->QuestData.CurrentQuestId, 404);
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
