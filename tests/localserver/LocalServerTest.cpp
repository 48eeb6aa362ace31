/*
 * Checks the local server at three depths: whole servers reached over sockets, handlers called
 * directly with a Call, and the functions and Accounts beneath them that work on a player's record
 * or its file. Online pairs a server with a client, and the tests drive it until an answer or a
 * message has arrived. Where times matter, a test hands in its own clock or time, so that hours
 * and years pass without waiting. Tests of what is kept end one server or Accounts and open
 * another on the same folder.
 */
#include "localserver/LocalServer.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <asio.hpp>
#include <atomic>
#include <fstream>
#include <thread>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/MsgHelper.h"
#include "data/protocol/Packages.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/system/Files.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameEvent.h"
#include "localserver/Accounts.h"
#include "localserver/Changes.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Times.h"
#include "tests/data/masterdata/MstTest.h"
#include "tests/support/Await.h"
#include "tests/support/Online.h"

using namespace game;
using namespace game::localserver;

namespace {

TEST(LocalServerTest, ManyRunSideBySideOnTheSamePorts) {
    Driver driver;  // sets the folders that the servers read, and keeps the complaint out of sight
    // The ports are constants of LocalServer, so servers side by side need addresses of their own.
    // Left to themselves, these two find different ones; the third insists on one that is taken
    // and doesn't run.
    LocalServer first, second;
    EXPECT_TRUE(first.IsRunning() && second.IsRunning());
    EXPECT_NE(first.Address(), second.Address());
    const LocalServer third({.address = first.Address()});
    EXPECT_FALSE(third.IsRunning());
}

TEST(LocalServerTest, TellsItsTimeZoneAtTheLogin) {
    Online online;
    online.driver.SetUtcOffset(-4 * 3600);
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(DateTimeUtil::ServerTimezoneOffset, -4 * 3600);
}

TEST(LocalServerTest, KeepsItsFolderForItself) {
    Driver driver;
    const auto folder = driver.DataFolder() / "server";
    {
        // The folder is taken as long as first lives. The block ends its life, so that the server
        // after it may have the folder.
        const LocalServer first({.folder = folder});
        EXPECT_TRUE(first.IsRunning());
        EXPECT_FALSE(LocalServer({.folder = folder}).IsRunning());
    }
    EXPECT_TRUE(LocalServer({.folder = folder}).IsRunning());
}

TEST(LocalServerTest, MayBeNamedByItsHost) {
    Driver driver;
    EXPECT_EQ(LocalServer({.address = "localhost"}).Address(), "127.0.0.1");
    EXPECT_FALSE(LocalServer({.address = "no such host"}).IsRunning());
}

TEST(LocalServerTest, EachAccountHasAChatOfItsOwn) {
    Online online;
    const auto& lines = online.player.SocialAttr->ChatDataList;
    // Logs in as the account and looks for the line in its chat. A login brings some lines in any
    // case, so the wait ends even where Hello! is missing, and the client must drop the former
    // account's lines for 7002 to hear nothing.
    const auto hears = [&](int64_t account) {
        online.accountId = std::to_string(account);
        EXPECT_TRUE(online.Login() && online.Await([&] { return !lines.empty(); }));
        return std::ranges::any_of(lines, [](const auto& line) { return line->message() == "Hello!"; });
    };
    EXPECT_FALSE(hears(7001));
    Msg::SendGlobalChatMessageReq line;
    line.set_message("Hello!");
    const auto sent = WebApiRequest<Msg::SendGlobalChatMessageAns>::Request(line);
    ASSERT_TRUE(online.Until([&] { return sent->IsDone; }));
    EXPECT_FALSE(hears(7002));
    EXPECT_TRUE(hears(7001));
}

TEST(LocalServerTest, TimesAreCorrectedWhenTheClockIsSetBackDuringASession) {
    // Atomic, since the server asks for the time on its own thread while the test sets it.
    std::atomic<int64_t> now = 1'700'000'000'000;
    Online online({.clock = [&now] { return now.load(); }});
    ASSERT_TRUE(online.Login());
    online.server.Change(Online::Account, [&now](Msg::PlayerData& player) {
        player.mutable_stamina()->set_quest_stamina_last_updated_time(now);
    });
    const auto hears = [&online] {
        const auto sync = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
        EXPECT_TRUE(online.Until([&sync] { return sync->IsDone; }));
        return online.player.BaseAttr->Stamina.QuestStaminaLastUpdatedTime;
    };
    EXPECT_EQ(hears(), now);
    // The recorded time is now an hour ahead of the clock: 1'700'000'000'000 against
    // 1'699'996'400'000. The next sync has to bring it back to the clock, or the client would
    // count stamina from a time yet to come.
    now -= 3'600'000;
    EXPECT_EQ(hears(), now);
}

// A client that reads only when told to, and has little room for what it hasn't read.
class SlowClient {
public:
    SlowClient(const LocalServer& server, int32_t port) {
        const asio::ip::tcp::endpoint endpoint(asio::ip::make_address(server.Address()),
                                               static_cast<uint16_t>(port));
        socket_.open(endpoint.protocol());
        // Has to come before connect, since the room offered to the server is settled when the
        // connection is made.
        socket_.set_option(asio::socket_base::receive_buffer_size(1));  // the system's smallest
        socket_.connect(endpoint);
    }
    void Send(const google::protobuf::Message& message) {
        CutIntoPackages(message, MsgHelper::GetMsgTypeEnumValue(message),
                        [this](const std::string& package) { asio::write(socket_, asio::buffer(package)); });
    }
    // Drops messages of other types until one of type Answer comes, and blocks for as long as none
    // does. What follows the answer stays in the socket, where HasUnread sees it, except for the
    // rest of the last chunk of up to 4096 bytes, which is in reader_ by then.
    template <class Answer>
    std::shared_ptr<const Answer> Read() {
        for (;;) {
            if (const auto message = reader_.Next().message) {
                if (auto answer = std::dynamic_pointer_cast<const Answer>(message)) return answer;
                continue;
            }
            std::array<char, 4096> bytes;
            reader_.Receive({bytes.data(), socket_.read_some(asio::buffer(bytes))});
        }
    }
    bool HasUnread() const { return socket_.available() > 0; }

private:
    asio::io_context context_;
    asio::ip::tcp::socket socket_{context_};
    PackageReader reader_;
};

// A client that didn't get an answer logs in anew and repeats its request, perhaps much later.
TEST(LocalServerTest, RepeatsAnAnswerOnlyIfTheClientHasntReadIt) {
    Driver driver;
    std::atomic<int64_t> now = 1'700'000'000'000;
    LocalServer server({.clock = [&now] { return now.load(); }});
    // The login port gives a code that the game port asks for. The answer with the full data is
    // read as well, so the client is logged in when the test goes on.
    const auto logIn = [&server] {
        Msg::PlayerLoginToLSReq login;
        login.set_vobid(Online::Account);
        SlowClient first(server, LocalServer::LoginPort);
        first.Send(login);
        Msg::PlayerLoginToGSReq enter;
        enter.set_vobid(login.vobid());
        enter.set_validation_code(first.Read<Msg::PlayerLoginToLSAns>()->validation_code());
        auto client = std::make_unique<SlowClient>(server, LocalServer::GamePort);
        client->Send(enter);
        client->Send(Msg::LoginRequireFullPlayerDataReq());
        client->Read<Msg::LoginRequireFullPlayerDataAns>();
        return client;
    };
    // Takes all the room at the client, so that nothing more arrives.
    Msg::MarketPurchaseResultNotify longNotice;
    // The numbers 0 to 9999 in a row make 10 + 180 + 2700 + 36000 = 38890 characters, far more
    // than one read of 4096 bytes takes.
    for (int i = 0; i < 10'000; ++i) longNotice.mutable_sn()->append(std::to_string(i));
    // Each case sends a rename, then logs in again and repeats it. Success the second time means
    // that the first answer was repeated; PlayerNameIsNotChanged means that the request was
    // carried out anew, since the name is already that. isBlocked fills the client's room with the
    // long notice, reads lets it read the answer, and closes ends the old connection before the
    // new login.
    const struct {
        const char* name;
        bool isBlocked, reads, closes;
        Msg::ResultCode again;
        bool asksInVain = false;
    } cases[] = {
        {"Ann", false, true, true, Msg::PlayerNameIsNotChanged},
        {"Bob", false, false, true, Msg::Success},  // the answer has arrived, but wasn't read
        {"Cid", true, false, true, Msg::Success},
        {"Dan", true, false, false, Msg::Success},  // the server still takes the first connection for alive
        {"Eve", true, true, false, Msg::PlayerNameIsNotChanged},  // only what came later wasn't read
        // The server gets one more request, and never answers it. So the client has read the answer before.
        {"Fay", true, true, true, Msg::PlayerNameIsNotChanged, true},
    };
    for (const auto& [name, isBlocked, reads, closes, again, asksInVain] : cases) {
        server.Change(Online::Account,
                      [](Msg::PlayerData& player) { player.mutable_base_data()->set_free_gem(1000); });
        Msg::UpdatePlayerNameReq rename;
        rename.set_name(name);
        auto client = logIn();
        // Pushed before the rename, the notice keeps the answer from arriving; pushed after the
        // reading, further down, it leaves only later bytes unread.
        if (isBlocked && !reads) server.Push(Online::Account, longNotice);
        client->Send(rename);
        if (reads) EXPECT_EQ(client->Read<Msg::UpdatePlayerNameAns>()->result(), Msg::Success);
        if (asksInVain) {
            server.InjectFault(0, Fault::Silence());
            client->Send(rename);
        }
        if (isBlocked && reads) server.Push(Online::Account, longNotice);
        // Waits until the server has this rename, which the name tells from the former case's, and
        // until something lies unread at the client. For Ann nothing will: she has read the answer
        // and no notice follows.
        ASSERT_TRUE(Await([&] {
            const auto last = server.LastRequest<Msg::UpdatePlayerNameReq>();
            return last && last->name() == name && ((reads && !isBlocked) || client->HasUnread());
        }));
        std::this_thread::sleep_for(std::chrono::milliseconds(100));  // the system confirms what has arrived
        now += 20'000;
        if (closes) client.reset();
        const auto next = logIn();
        next->Send(rename);
        EXPECT_EQ(next->Read<Msg::UpdatePlayerNameAns>()->result(), again) << name;
    }
}

TEST(LocalServerTest, NewAccountsGetTheirTimesFromItsClock) {
    LocalServer server({.clock = [] { return int64_t{5000}; }});
    // Asking to change an unknown account creates it, and Change returns only after the function
    // has run, so created can be read right away.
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
    // The entry at index 1 was the hero 2, whose single new level sends him whole. The removed
    // hero 4 is there with his id alone, and a chara_mst_id of 0 marks him as gone.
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

class HandlersTest : public MstTest {};

TEST_F(HandlersTest, ARefusalLeavesTheRecordAsItWas) {
    SetUpRules("n_rename_required_gem,60\n");
    const Handlers handlers;
    Msg::PlayerData player = NewPlayer(1, 5), clientCopy = player;
    Call call{player, 1000, clientCopy};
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
    // The price of 60 takes the 30 free gems first and then 30 of the 50 paid ones, which leaves
    // 20. That is too little for Cid, and the refusal must leave name and gems alone.
    player.mutable_base_data()->set_free_gem(30);
    player.mutable_base_data()->set_paid_gem(50);
    // Brings the client's copy level with the direct edits, so that the next answer has only the
    // rename's changes to tell.
    clientCopy = player;
    EXPECT_EQ(rename("Bob"), Msg::Success);
    EXPECT_EQ(player.base_data().free_gem(), 0);
    EXPECT_EQ(player.base_data().paid_gem(), 20);
    EXPECT_EQ(rename("Cid"), Msg::GemIsNotEnough);
    EXPECT_EQ(player.personal_data().name(), "Bob");
    EXPECT_EQ(player.base_data().paid_gem(), 20);
}

// A deck has 16 bits for each id.
TEST(InventoryTest, NewHeroesAndEquipmentAlwaysFitIntoADeck) {
    Msg::PlayerData player = NewPlayer(1, 5);
    // 65535 is the largest number of 16 bits. After 65534 the first new hero still gets 65535; the
    // second would need 65536 and gets the lowest free id instead, which is 2. The equipment is
    // already at the end, so its new piece takes the gap at 3.
    player.mutable_chara_data_list()->rbegin()->set_id(65534);
    player.mutable_equip_data_list()->rbegin()->set_id(65535);
    player.mutable_chara_data_list()->DeleteSubrange(1, 2);  // the heroes 2 and 3
    player.mutable_equip_data_list()->DeleteSubrange(2, 1);
    Give(player, MakePackObj(Msg::PackObjType_Character, 10001, 2), 5);
    Give(player, MakePackObj(Msg::PackObjType_Equipment, 1001, 1), 5);
    const auto& heroes = player.chara_data_list();
    EXPECT_EQ(heroes[heroes.size() - 2].id(), 65535);
    EXPECT_EQ(heroes.rbegin()->id(), 2);
    EXPECT_EQ(player.equip_data_list().rbegin()->id(), 3);
}

TEST(InventoryTest, HalfARefillNeverOverfillsAStore) {
    Msg::PlayerData player = NewPlayer(1, 5);
    player.mutable_resource()->set_rice_max(100);
    // The expected values are half of what is missing, rounded down but at least 1: 100 missing
    // gives 50, 3 missing gives 1 and so 98, and 1 missing still gives 1. A store that is full or
    // above its limit stays as it is.
    const std::pair<int32_t, int32_t> cases[] = {{0, 50}, {97, 98}, {99, 100}, {100, 100}, {120, 120}};
    for (const auto& [before, after] : cases) {
        player.mutable_resource()->set_rice(before);
        Give(player, MakePackObj(Msg::PackObjType_HalfRice, 0, 1), 5);
        EXPECT_EQ(player.resource().rice(), after) << before;
    }
}

// By the posts' ids the client knows which ones are new to the player.
TEST(GuildPostsTest, KeepCountingTheirIdsInTheNextGuild) {
    const Handlers handlers;
    Msg::PlayerData player = NewPlayer(1, 5), clientCopy = player;
    player.add_guild_post_list()->set_post_id(220'000'000);  // older records have such numbers
    player.clear_guild_data();                               // he was dismissed
    Call call{player, 1000, clientCopy, 1};
    Msg::CreateGuildReq guild;
    guild.set_name("Newcomers");
    handlers.Answer(call, guild);
    Msg::SendGuildMessageReq words;
    words.set_message("Hello?");
    handlers.Answer(call, words);
    // The old post is gone from the list, yet its id must still count. Numbers that began anew
    // would lie below 220'000'000, and the client would take the new posts for old ones.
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
    // The first purchase gives firstTimeObjects in place of objects, not on top: 2 x 60, and then
    // 60 for the second, 180 in all.
    const SoldPack first{.id = 1, .objects = {gems}, .firstTimeObjects = {gems, gems}};
    EXPECT_EQ(GivePack(player, first, 100).size(), 2u);
    EXPECT_EQ(GivePack(player, first, 100).size(), 1u);
    EXPECT_EQ(player.base_data().paid_gem(), 180);
    GivePack(player, {.id = 14}, 300);
    EXPECT_EQ(player.fund_item_purchase_data().fund_item_purchase_time(), 300);
}

TEST(SalesTest, APassNeverTakesAwayWhatABetterOneGives) {
    enum Pass { Small = 11, Year = 12, Plus = 13 };
    // Days count from the first purchase. A pass bought while another runs keeps the start and the
    // better type, and adds its own length to the end: Plus until day 30 and Small on day 10 give
    // type 3 until day 60. Once the first has ended, even at the very moment on day 30, the second
    // starts on its own.
    const struct {
        const char* name;
        Pass first, second;
        int64_t secondDay;  // after the first was bought
        int32_t type;
        int64_t startDay, endDay;
    } cases[] = {
        {"one after the other", Small, Small, 10, 1, 0, 60},
        {"a small one while a better one runs", Plus, Small, 10, 3, 0, 60},
        {"a better one while a small one runs", Small, Year, 10, 2, 0, 30 + 365},
        {"a year while a better one runs", Plus, Year, 29, 3, 0, 30 + 365},
        {"a small one when the better one has just ended", Plus, Small, 30, 1, 30, 60},
        {"a small one long after the better one", Plus, Small, 100, 1, 100, 130},
    };
    for (const auto& [name, first, second, secondDay, type, startDay, endDay] : cases) {
        SCOPED_TRACE(name);
        constexpr int64_t Begin = 5000;
        Msg::PlayerData player = NewPlayer(1, Begin);
        GivePack(player, {.id = first}, Begin);
        GivePack(player, {.id = second}, Begin + secondDay * Day);
        EXPECT_EQ(player.vip_data().vip_type(), type);
        EXPECT_EQ(player.vip_data().vip_start_time(), Begin + startDay * Day);
        EXPECT_EQ(player.vip_data().vip_end_time(), Begin + endDay * Day);
    }
}

TEST(SalesTest, AnOrderIsDeliveredOnceAndReportedUntilTheClientConfirmsIt) {
    const auto folder =
        std::filesystem::path(testing::TempDir()) / ("hexhaven-sales-" + std::to_string(getpid()));
    // The whole server lives only for this statement. The order must therefore be on the disk by
    // the time the server ends, and the later one has to find it there.
    EXPECT_TRUE(Online({.folder = folder}).server.Sell(Online::Account, {.pcId = 1001, .number = "first"}))
        << "nobody is connected, and the server ends";
    Online online({.folder = folder});
    std::vector<std::string> reported;
    const auto listening =
        GameEvent::OnEvent([&](GameEventType type, int64_t, const GameEventObject& object) {
            if (type == GameEventType::BUY_GIFT_PACK)
                reported.push_back(std::any_cast<const Msg::MarketPurchaseResultNotify*>(object)->sn());
        });
    const auto sell = [&](int32_t product, const char* order) {
        return online.server.Sell(Online::Account, {.pcId = product, .number = order});
    };
    const auto sync = [&] {
        const auto request = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
        ASSERT_TRUE(online.Until([&] { return request->IsDone; }));
    };
    // Sell answers true for an order that is already delivered, so that the store can stop
    // repeating it, but gives nothing more. 500 gems to begin with and 120 for the first purchase
    // stay 620 through both logins.
    EXPECT_TRUE(sell(1001, "first")) << "the store hasn't heard that it is done";
    EXPECT_FALSE(sell(4711, "no such product"));
    for (int logins = 0; logins < 2; ++logins) {
        reported.clear();
        online.server.CloseConnections();
        ASSERT_TRUE(online.Login());
        ASSERT_TRUE(online.Await([&] { return !reported.empty(); }));
        EXPECT_EQ(reported, std::vector<std::string>{"first"});
        EXPECT_EQ(online.player.BaseAttr->Gem(), 500 + 120);
    }
    // Reported over the open connection, after the one from the last login, which makes two. It
    // isn't the first purchase any more, so it brings 60.
    EXPECT_TRUE(sell(1001, "second"));
    ASSERT_TRUE(online.Await([&] { return reported.size() == 2; }));
    EXPECT_EQ(online.player.BaseAttr->Gem(), 500 + 120 + 60);

    sync();
    online.server.CloseConnections();
    ASSERT_TRUE(online.Login());
    // The client has confirmed both orders. The store repeats the first, as if it couldn't remove its file.
    EXPECT_TRUE(sell(1001, "first"));
    sync();  // behind which nothing else is on its way
    EXPECT_EQ(reported.size(), 2u);
    EXPECT_EQ(online.player.BaseAttr->Gem(), 500 + 120 + 60);
    // The listener refers to reported, so it has to go before this test's variables do.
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
    // The second argument is the time given to a new account; this one exists, so it keeps 100.
    EXPECT_EQ(Accounts(folder).Get(5, 200).login_data().create_time(), 100);

    // Each text replaces the account's file. It is moved aside under a name that isn't taken yet,
    // hence the counting endings, and a new record from the time 200 takes its place. The misspelt
    // progres is an unknown field that is skipped, and as nothing else is left the record counts
    // as empty.
    const struct {
        const char *text, *mistake, *aside;
    } cases[] = {{"personal_data { nam", "line 1: ", "5.txt.damaged"},
                 {"", "it is empty", "5.txt.damaged-2"},
                 {"progres { level: 7 }", "it is empty", "5.txt.damaged-3"}};
    for (const auto& [text, mistake, aside] : cases) {
        std::ofstream(folder / "accounts/5.txt") << text;
        std::filesystem::path told;
        Accounts accounts(folder, {.onDamage = [&](const auto& file) { told = file; }});
        EXPECT_EQ(accounts.Get(5, 200).login_data().create_time(), 200);
        EXPECT_EQ(told, folder / "accounts" / aside);
        EXPECT_EQ(engine::Files::Read(told), text);
        EXPECT_TRUE(driver.HasLogged(std::string("can't be read (") + mistake));
    }
}

// The store repeats an order until it can be saved. Meanwhile the client's syncs change nothing.
TEST(AccountsTest, AFullDiskIsReportedOnceForAnOrderThatWaits) {
    Driver driver;
    const auto file = driver.DataFolder() / "server/accounts/5.txt";
    int reports = 0;
    Accounts accounts(driver.DataFolder() / "server", {.onDiskError = [&](int) { ++reports; }});
    Msg::PlayerData& player = accounts.Get(5, 100);
    const Msg::PlayerData before = player;
    // Each round is one outage with three failed tries, and one report is expected for it. A Save
    // that finds nothing to write succeeds, but must not count as the end of the outage; the real
    // write at the end of the round does, so the second round may report again.
    for (const int expected : {1, 2}) {
        player = before;
        ASSERT_TRUE(accounts.Save(5));
        std::filesystem::remove(file);
        std::filesystem::create_directories(file / "in the way");
        for (int tries = 0; tries < 3; ++tries) {
            player.mutable_base_data()->set_paid_gem(120);
            EXPECT_FALSE(accounts.Save(5, /*isAskedFor=*/false));
            player = before;
            EXPECT_TRUE(accounts.Save(5, /*isAskedFor=*/false)) << "there is nothing to write";
        }
        EXPECT_EQ(reports, expected);
        std::filesystem::remove_all(file);
        player.mutable_base_data()->set_paid_gem(120);
        EXPECT_TRUE(accounts.Save(5, /*isAskedFor=*/false));
    }
}

// Somebody starts an older game once more, or has edited the file.
TEST(AccountsTest, UnknownFieldsAreSkippedAndACopyOfTheFileIsKept) {
    Driver driver;
    const auto folder = driver.DataFolder() / "server";
    // moon and pets aren't known, nor is the value OnceInALifetime; what stands around them has to
    // survive: level 7, shop id 3 and the time 100.
    const std::string text =
        "login_data {\n  create_time: 100\n  moon: FULL\n}\npets {\n  name: \"Rex\"\n}\n"
        "event_shop_list {\n  id: 3\n  limitation_type: OnceInALifetime\n}\nbase_data {\n  level: 7\n}\n";
    ASSERT_TRUE(engine::Files::Write(folder / "accounts/5.txt", text));
    Accounts accounts(folder);
    EXPECT_EQ(accounts.Get(5, 200).base_data().level(), 7);
    EXPECT_EQ(accounts.Get(5, 200).event_shop_list(0).id(), 3);
    EXPECT_EQ(accounts.Get(5, 200).login_data().create_time(), 100);
    EXPECT_TRUE(accounts.Save(5));
    EXPECT_EQ(engine::Files::Read(folder / "accounts/5.txt.copy"), text);
    EXPECT_EQ(Accounts(folder).Get(5, 200).base_data().level(), 7);
    // The saved record has no unknown fields left, so reading it makes no second copy.
    EXPECT_FALSE(std::filesystem::exists(folder / "accounts/5.txt.copy-2"));
}

// Earlier versions refuse a record with an unknown field, so orders are written as comments.
TEST(AccountsTest, EarlierVersionsReadARecordWithAnOrder) {
    Driver driver;
    const auto folder = driver.DataFolder() / "server";
    Accounts accounts(folder);
    accounts.Get(5, 100).add_internal_untold_order_list()->set_sn("one");
    // The line break must not end the comment in the file, or this sn would come back changed.
    accounts.Get(5, 100).add_internal_untold_order_list()->set_sn("\n#+ two");
    accounts.Get(5, 100).add_internal_delivered_order_list("three");
    EXPECT_TRUE(accounts.Save(5));
    Msg::PlayerData there;
    const auto text = engine::Files::Read(folder / "accounts/5.txt").value_or("");
    // A plain parser skips everything from # to the end of the line, so it sees a record without
    // orders; Accounts finds them there again, which the last comparison shows.
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &there));
    EXPECT_EQ(there.internal_untold_order_list_size() + there.internal_delivered_order_list_size(), 0);
    EXPECT_EQ(Accounts(folder).Get(5, 200).SerializeAsString(), accounts.Get(5, 200).SerializeAsString());
}

// What follows from the tables is worked out anew: they may have changed since the record was written.
TEST(AccountsTest, AnOlderRecordIsUpdatedToTheCurrentTables) {
    const auto folder =
        std::filesystem::path(testing::TempDir()) / ("hexhaven-before-" + std::to_string(getpid()));
    // Hero 65537 doesn't fit the 16 bits of a deck, where he would turn into 1, the other hero. He
    // gets the free id 2, and favorite_chara_id has to follow. Offer 11 has an outdated price,
    // offer 99 has to vanish, and the experience lies below the start of level 20.
    ASSERT_TRUE(engine::Files::Write(folder / "accounts" / (std::to_string(Online::Account) + ".txt"), R"(
        login_data { create_time: 1 }
        base_data { level: 20 exp: 5000 free_gem: 2000 }
        resource { rice: 700 rice_max: 600 }
        building_list { place_id: 1 type: 1 level: 5 }
        battle { favorite_chara_id: 65537 }
        chara_data_list { id: 1 chara_mst_id: 10001 }
        chara_data_list { id: 65537 chara_mst_id: 10002 }
        event_shop_list { id: 11 pack_id: 11 gem_price: 5 enabled: true }
        event_shop_list { id: 99 pack_id: 99 gem_price: 1 enabled: true }
        event_shop_record_list { id: 24 purchase_count: 1 }
    )"));
    {
        Online online({.folder = folder});
        ASSERT_TRUE(online.Login());
        int64_t begin = 0;  // of the level; the server's thread has the tables
        online.server.Change(Online::Account, [&](const Msg::PlayerData&) {
            begin = PlayerMstDataManager::Instance()->GetLevelMst(20).AccumulateExp;
        });
        EXPECT_GT(begin, 5000);
        EXPECT_EQ(online.player.BaseAttr->BaseData.Exp, begin);
        EXPECT_EQ(online.player.BaseAttr->Resource.Rice, 700);
        EXPECT_GE(online.player.BaseAttr->Resource.RiceMax, 2000);
        const auto favorite = online.player.CharaAttr->FavoriteChara();
        ASSERT_TRUE(favorite);
        EXPECT_EQ(favorite->CharaMstId, 10002);
        EXPECT_EQ(favorite->Id, 2) << "fits into a deck";
        const auto& offers = online.player.ItemAttr->EventShopList;
        EXPECT_EQ(offers.at(11)->gem_price(), 1600);
        EXPECT_EQ(offers.count(99), 0u);
        EXPECT_EQ(offers.count(21), 1u);
        EXPECT_EQ(online.player.ItemAttr->EventShopRecordList.GetData(24)->PurchaseCount, 1);
    }
    std::filesystem::remove_all(folder);
}

// The file may be readable again a moment later.
TEST(AccountsTest, AnAccountThatCantBeReadNowIsNeitherReplacedNorPlayed) {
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
        // OK tries the login again. The quest 404 comes from the file written meanwhile, so the
        // failed reading must not be remembered.
        online.screens.Press(online.screens.ok);
        ASSERT_TRUE(online.Until([&] { return !online.manager.IsLoginPending(); }));
        EXPECT_EQ(online.player.QuestAttr->QuestData.CurrentQuestId, 404);
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
