/*
 * Runs the master data update against a real HTTP server on its own thread in the same process. A
 * test puts master files and a version list into the served folder with Publish, drives the game
 * with Update until the routine ends, and compares Values with the numbers it wrote. Some tests
 * also put files straight into the game's local folder or into the server's, to play a file that
 * is damaged or comes late. The server, the game and the managers are shared state, so the order
 * of Publish and Update within a test matters.
 */
#include "data/masterdata/MstDataManager.h"

#include <httplib.h>

#include <thread>

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "engine/system/Files.h"
#include "framework/shared/ParameterManager.h"
#include "tests/framework/GlobalScene.h"
#include "tools/content/Csv.h"
#include "tools/content/Tables.h"

using namespace game;

namespace {

// The game with a content server, whose master files a test writes.
class MstDataManagerTest : public GlobalScene {
protected:
    // The port is bound here and not on the thread, because the URL hook needs its number. The
    // shared tables are reset before the game starts, so that no rows of an earlier test are left
    // in them.
    MstDataManagerTest() {
        server.set_mount_point("/", Served("").string());
        // One request a connection, so no worker sits waiting on an idle connection when the
        // server has to stop.
        server.set_keep_alive_max_count(1);
        const int port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        MstDataManager::Data().Reset();
        StartGame();
        GameHooks::Get().ResourcesUrl = [port] { return "http://127.0.0.1:" + std::to_string(port); };
    }
    // stop() makes listen_after_bind return, and only then can join end. A std::thread destroyed
    // while still joinable would terminate the program.
    ~MstDataManagerTest() override {
        server.stop();
        thread.join();
    }

    static MstDataManager& Manager() { return *MstDataManager::Instance(); }
    // An empty name gives the server's root, one level above MasterData, so the files are served
    // under /MasterData/. The folders are created first because a mount point must be an existing
    // directory.
    std::filesystem::path Served(const std::string& file) const {
        const auto folder = driver.DataFolder() / "server/MasterData";
        std::filesystem::create_directories(folder);
        return file.empty() ? folder.parent_path() : folder / file;
    }
    static std::string File(const std::map<std::string, std::string>& tables) {
        MasterData data;
        for (const auto& [name, rows] : tables)
            data.AddTable(content::ReadTable(content::Csv::Parse(rows, name + ".csv")));
        return data.Save();
    }
    // What the server has from now on, and which version of it.
    void Publish(const std::map<std::string, std::string>& files, int version) {
        std::string list;
        for (const auto& [name, bytes] : files) {
            // Empty bytes list a file without writing it, so the game is told of a file that the
            // server doesn't have, unless an earlier call left one there.
            if (!bytes.empty()) engine::Files::Write(Served(name), bytes);
            // The version is the third field, as in "gacha_master_data.bytes,0,2,0.1".
            list += name + ",0," + std::to_string(version) + ",0.1\n";
        }
        engine::Files::Write(Served("MasterDataVersion.txt"), list);
    }
    // Starts it, and says whether it ended without asking the player.
    bool Update(bool isReloadAll) {
        // Still true from an earlier update in the same test, which would end the wait at once.
        isDone = false;
        Manager().StartRoutine([this, isReloadAll]() -> engine::Routine {
            co_await Manager().UpdateMasterData(isReloadAll);
            // Reached only when the awaited update ends. While a dialog waits for the player the
            // flag stays false, RunUntil gives up, and the routine lives on for the test to
            // continue.
            isDone = true;
        });
        return driver.RunUntil([this] { return isDone; });
    }

    // What each manager reads, with one value in it.
    static std::map<std::string, std::string> Tables(int value) {
        // Only user_level and daily_mission carry the value. The others are bare headers, needed
        // because a manager's setup fails when one of its tables is missing.
        const std::string number = std::to_string(value);
        return {{"user_level", "n_level,n_gem\n1," + number + "\n"},
                {"system_const", "n_id\n"},
                {"profile_avatar_id", "n_id\n"},
                {"guild_avatar", "n_id\n"},
                {"daily_mission", "n_id,n_point\n1," + number + "\n"},
                {"daily_mission_bouns", "n_id\n"},
                {"7_days_mission", "n_id\n"}};
    }
    static std::map<std::string, std::string> Gachas(int value) {
        return {{"gacha_config", "n_id,n_gem1\n1," + std::to_string(value) + "\n"},
                {"tutorial_drop", "n_id\n"}};
    }
    // One value each of the player's tables, the missions and the gachas.
    static std::string Values() {
        // A mission or gacha that hasn't been read counts as 0, so "1 1 0" means that level and
        // mission came from Tables(1) and no gacha was loaded.
        const auto* mission = DailyMissionDataManager::Instance()->FindDailyMissionMst(1);
        const auto* gacha = GachaMstDataManager::Instance()->GetGachaMst(1);
        return std::to_string(PlayerMstDataManager::Instance()->GetLevelMst(1).Gem) + " " +
               std::to_string(mission ? mission->point : 0) + " " +
               std::to_string(gacha ? gacha->GemNum1 : 0);
    }

    httplib::Server server;
    std::thread thread;
    // A member and not a local of Update, since the routine that sets it can outlast that call.
    bool isDone = false;
};

TEST_F(MstDataManagerTest, AnUpdateReadsWhatHasCome) {
    Publish({{"master_data.bytes", File(Tables(1))}, {"gacha_master_data.bytes", File(Gachas(1))}}, 1);
    EXPECT_EQ(Manager().Status(), MstDataState::NonLoad);
    ASSERT_TRUE(Update(true));
    EXPECT_EQ(Manager().Status(), MstDataState::Loaded);
    EXPECT_EQ(Values(), "1 1 1");
    // A file that was never published is logged, but the update still ends as Loaded.
    EXPECT_TRUE(driver.HasLogged("shop_master_data.bytes is missing"));

    // A file sets up its own managers only, and missions are left to the next full load.
    auto gachas = Gachas(2);
    // This level of 7 must not show up: the check below still finds 1, because the gacha file
    // doesn't set up the player's manager.
    gachas["user_level"] = "n_level,n_gem\n1,7\n";
    Publish({{"gacha_master_data.bytes", File(gachas)}}, 2);
    ASSERT_TRUE(Update(false));
    EXPECT_EQ(Values(), "1 1 2");
    Publish({{"master_data.bytes", File(Tables(3))}}, 3);
    ASSERT_TRUE(Update(false));
    EXPECT_EQ(Values(), "3 1 2");
    ASSERT_TRUE(Update(true)) << "nothing new, but all is read";
    EXPECT_EQ(Values(), "3 3 2");
    EXPECT_TRUE(std::filesystem::exists(ParameterManager::MasterDataPath() + "gacha_master_data.bytes"))
        << "a file that repeats a table is whole, and isn't fetched anew at every start";
}

TEST_F(MstDataManagerTest, TheSameFilesMakeNoNewRows) {
    Publish({{"master_data.bytes", File(Tables(1))}}, 1);
    ASSERT_TRUE(Update(true));
    // The pointers are compared, not the values: a full load of the same bytes has to leave the
    // row where it is, for code that still holds its address.
    const auto* mission = DailyMissionDataManager::Instance()->FindDailyMissionMst(1);
    ASSERT_TRUE(Update(true));
    EXPECT_EQ(DailyMissionDataManager::Instance()->FindDailyMissionMst(1), mission);
}

TEST_F(MstDataManagerTest, ADamagedFileChangesNoManagerAndIsFetchedAgain) {
    Publish({{"master_data.bytes", File(Tables(1))}}, 1);
    ASSERT_TRUE(Update(true));
    // The first update has complained of the missing shop_master_data.bytes, whose name ends in
    // master_data.bytes. Left in the log, that message could pass for the one checked below.
    driver.ForgetLog();
    // One extra byte is enough to make the file damaged.
    Publish({{"master_data.bytes", File(Tables(2)) + "x"}}, 2);
    ASSERT_TRUE(Update(false));
    EXPECT_EQ(Values(), "1 1 0");
    EXPECT_TRUE(driver.HasLogged("master_data.bytes is missing or damaged"));
    // The same version number as the damaged file, so this one arrives only if the damaged one
    // wasn't noted as received.
    Publish({{"master_data.bytes", File(Tables(2))}}, 2);
    ASSERT_TRUE(Update(false));
    EXPECT_EQ(Values(), "2 1 0");
}

TEST_F(MstDataManagerTest, TablesThatThePublisherTakesBackAreReplaced) {
    Publish({{"master_data.bytes", File(Tables(1))}}, 1);
    ASSERT_TRUE(Update(true));
    Publish({{"master_data.bytes", File(Tables(2))}}, 2);
    ASSERT_TRUE(Update(false));
    EXPECT_EQ(Values(), "2 1 0");
    // The bytes of version 1 again under a new number. Skipping unchanged tables must therefore go
    // by what was read last, which is 2, and not by what was read at some time before.
    Publish({{"master_data.bytes", File(Tables(1))}}, 3);
    ASSERT_TRUE(Update(true));
    EXPECT_EQ(Values(), "1 1 0");
}

TEST_F(MstDataManagerTest, AFullLoadFetchesDamagedFilesOnceMore) {
    const std::string name = "master_data.bytes", whole = File(Tables(1)), damaged = whole + "x";
    const std::string local = ParameterManager::MasterDataPath();
    // Counts the downloads since the log was last cleared.
    const auto downloads = [&] {
        const std::vector<std::string> log = driver.Log();
        return std::ranges::count(log, "Download single file: " + name);
    };
    Publish({{name, whole}}, 1);
    engine::Files::Write(local + name, damaged);
    // The local list already names version 1, so by the versions nothing is due. The one download
    // counted below comes from the file failing to load.
    engine::Files::Write(local + "MasterDataVersion.txt", name + ",0,1,0.1\n");
    ASSERT_TRUE(Update(true));
    EXPECT_EQ(Values(), "1 1 0") << "damaged on the disk";
    EXPECT_EQ(downloads(), 1);

    driver.ForgetLog();
    Publish({{name, damaged}}, 2);
    ASSERT_TRUE(Update(true));
    // One download for the new version and one more after it proved damaged; then the load ends
    // instead of trying forever.
    EXPECT_EQ(downloads(), 2) << "damaged on the server";
    Publish({{name, File(Tables(2))}}, 2);
    ASSERT_TRUE(Update(true));
    EXPECT_EQ(Values(), "2 2 0");
}

TEST_F(MstDataManagerTest, AfterAnErrorThePlayerTriesAgain) {
    // The map puts the gacha file first, so it has come by the time master_data.bytes, listed but
    // not served, fails.
    Publish({{"gacha_master_data.bytes", File(Gachas(5))}, {"master_data.bytes", ""}}, 1);
    for (int i = 0; i < 2; ++i) {
        // Only the first turn starts an update. The second just checks that the same routine is
        // still waiting, as another Update would start a second one beside it.
        EXPECT_FALSE(i == 0 ? Update(false) : isDone);
        ASSERT_TRUE(driver.Tap("_okButton"));
        driver.Run(1);
    }
    EXPECT_FALSE(isDone);
    // Written without Publish, since the list already names the file.
    engine::Files::Write(Served("master_data.bytes"), File(Tables(5)));
    ASSERT_TRUE(driver.Tap("_okButton"));
    EXPECT_TRUE(driver.RunUntil([this] { return isDone; }));
    // The mission is 0 because Update(false) leaves missions out.
    EXPECT_EQ(Values(), "5 0 5") << "also what came before the errors";
}

TEST_F(MstDataManagerTest, TheLaterTableReplacesAText) {
    TextMstDataManager& texts = *TextMstDataManager::Instance();
    const auto text = [&](int32_t language, std::string_view id) {
        bool isExist = false;
        const std::string& found = texts.GetLocalizeText(language, id, isExist);
        // Keeps a text that exists but is empty apart from one that isn't there.
        return isExist ? found : "none";
    };
    EXPECT_EQ(text(0, "Common_btn_ok"), "OK") << "comes with the game";
    // False although a text was just found: the texts that come with the game don't count as
    // ready.
    EXPECT_FALSE(texts.IsReady());
    // Both text tables have "hi", and b_text_2 wins with "Hi". Common_btn_ok is only in a_text_1
    // and replaces the text that came with the game.
    Publish(
        {{"master_text_data.bytes", File({{"a_text_1", "s_text_id,s_english\nCommon_btn_ok,Fine\nhi,Hello\n"},
                                          {"b_text_2", "s_text_id,s_english\nhi,Hi\n"},
                                          {"text_Tips_other", "s_text_id\ntip1\ntip2\n"}})}},
        1);
    ASSERT_TRUE(Update(false));
    EXPECT_TRUE(texts.IsReady());
    EXPECT_EQ(text(0, "Common_btn_ok"), "Fine");
    EXPECT_EQ(text(0, "hi"), "Hi");
    EXPECT_EQ(text(1, "hi"), "") << "there, but without a column";
    EXPECT_EQ(text(0, "bye"), "none");
    EXPECT_EQ(text(99, "hi"), "none");
    EXPECT_EQ(texts.GetTipsTextIdList(TipsTable::Other), (std::vector<std::string>{"tip1", "tip2"}));
    EXPECT_TRUE(texts.GetTipsTextIdList(TipsTable::Ingame).empty());
    EXPECT_EQ(texts.GetLanguageDataByLocale("ja")->Id, 1);
    // Locales are matched by case.
    EXPECT_EQ(texts.GetLanguageDataByLocale("JA"), nullptr);
}

}  // namespace
