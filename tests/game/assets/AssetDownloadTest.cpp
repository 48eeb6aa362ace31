/*
 * Downloads bundles from a small web server inside the test and checks what can be loaded from
 * them afterwards. Publish puts a bundle on the server and returns its line, List joins such lines
 * into the list of bundles, and Download brings one group up to date. It also notes the progress,
 * the question about the size and the requests, which the tests then compare. Whether a bundle is
 * fetched again depends on its hash in the list, so a changed bundle needs a new list, too.
 */
#include <gtest/gtest.h>

#include "engine/assets/Bundle.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/system/Files.h"
#include "engine/system/System.h"
#include "framework/ServerConfig.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "tests/support/Driver.h"
#include "tests/support/WebServer.h"

using namespace game;

namespace {

const std::string Folder = "/AssetBundles/Android/";

class AssetDownloadTest : public testing::Test {
protected:
    AssetDownloadTest() { ServerConfig::ResourcesUrl = server.Address(); }
    // The address is global and would outlive the server, so it is cleared for the tests that
    // follow.
    ~AssetDownloadTest() override { ServerConfig::ResourcesUrl.clear(); }

    // A bundle with one text, "Asset/NAME", and its line for the list.
    std::string Publish(const std::string& path, const std::string& asset, const std::string& text) {
        auto& file = server.files[Folder + path] =
            engine::Bundle::Write({{"assets/assetbundleresources/" + asset + ".txt", text}});
        return engine::Format(R"({"Path":"{0}","Hash":"{1}"},)", path, engine::Hash::Of(file).ToText());
    }
    void List(std::string items) {
        // Each line from Publish ends with a comma, which JSON doesn't allow after the last item.
        // The check keeps pop_back away from an empty string.
        if (!items.empty()) items.pop_back();
        server.files[Folder + "assetbundlelist.json"] = R"({"CreatedTime":"now","Items":[)" + items + "]}";
    }
    // Downloads a group of bundles. Returns the error, or "".
    std::string Download(const std::string& header = "build") {
        // With -1 in both, a test can tell that no progress was reported or that no question was
        // asked. Taking the requests here drops the earlier ones, so the list kept below belongs
        // to this download alone.
        progress = question = -1;
        server.TakeRequests();
        // Notes the size and agrees at once, so a question never holds up a download.
        const auto ask = [this](int32_t size, std::function<void()> goOn) {
            question = size;
            goOn();
        };
        const auto routine = assets.StartRoutine(assets.DownloadAssetBundles(
            ask, [this](float part) { progress = part; }, header, /*skipMasterSize=*/true));
        EXPECT_TRUE(driver.RunUntil([&] { return !routine.IsRunning(); }));
        requests = server.TakeRequests();
        return assets.Error();
    }
    std::string Text(const std::string& path) {
        const auto text = assets.Load<engine::TextAsset>(path);
        return text ? text->bytes : "none";
    }
    bool HasAsked(const std::string& path) const {
        return std::count(requests.begin(), requests.end(), Folder + path) > 0;
    }

    // Members are built in this order and destroyed in reverse: the server outlives the driver,
    // and the driver exists before the object for the assets is made.
    WebServer server;
    Driver driver;
    AssetManager& assets = engine::Object::Make("Assets").Add<AssetManager>();
    std::vector<std::string> requests;  // of the last download
    float progress = -1;
    int32_t question = -1;
};

TEST_F(AssetDownloadTest, BringsAGroupUpToDate) {
    const std::string a = Publish("build/a", "one", "1"), b = Publish("build/b", "two", "2");
    List(a + b + Publish("hard/c", "three", "3") + Publish("builds/d", "four", "4") +
         Publish("e", "five", "5"));
    EXPECT_EQ(Download(), "");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(Text("Asset/One"), "1") << "in any letter case";
    EXPECT_EQ(Text("Asset/three"), "none");
    // A group is the whole part before the slash. "builds/d" begins with the same letters as
    // "build" but doesn't belong to it, and "e" has no group.
    EXPECT_FALSE(HasAsked("builds/d") || HasAsked("e"));

    // The new version of a bundle has an asset that the other bundle has, too: the later bundle in the list
    // counts.
    List(a + Publish("build/b", "one", "new"));
    assets.Reset();
    EXPECT_EQ(Text("Asset/one"), "none");
    EXPECT_EQ(Download(), "");
    EXPECT_EQ(Text("Asset/one"), "new");
    // The hash of this bundle is the same in the new list, so the copy on the disk is used.
    EXPECT_FALSE(HasAsked("build/a"));
    EXPECT_EQ(Download("hard"), "");
    EXPECT_EQ(Text("Asset/one"), "new") << "other groups stay";
}

TEST_F(AssetDownloadTest, AFailureKeepsWhatIsThere) {
    const std::string a = Publish("build/a", "one", "1"), b = Publish("build/b", "two", "2");
    List(a + b);
    // The list still has the hash of the good bundle, so these bytes are rejected. The good ones
    // are kept for the second attempt.
    const std::string there = std::exchange(server.files[Folder + "build/b"], "cut short");
    EXPECT_NE(Download(), "");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(Text("Asset/one"), "1");
    server.files[Folder + "build/b"] = there;
    EXPECT_EQ(Download(), "");
    EXPECT_FALSE(HasAsked("build/a"));
    EXPECT_EQ(Text("Asset/two"), "2");
}

TEST_F(AssetDownloadTest, DiskErrorsArentReportedAsNetworkErrors) {
    List(Publish("build/a", "one", "1"));
    const auto folder = engine::System::CacheFolder() / "bundles";
    // A file where the folder should be makes it impossible to store a bundle, although the server
    // answers well.
    ASSERT_TRUE(engine::Files::Write(folder, "in the way"));
    EXPECT_EQ(Download(), Localize("Common_disk_error"));
    std::filesystem::remove(folder);
    EXPECT_EQ(Download(), "");
}

TEST_F(AssetDownloadTest, ReadsOrRejectsTheListOfBundles) {
    List(Publish("build/a", "one", "1"));
    auto& list = server.files[Folder + "assetbundlelist.json"];
    const std::string good = list;
    struct {
        const char* what;
        std::string text;
        bool isError;
        // The order counts. The second case leaves one bundle known, and the three broken lists
        // after it must keep that one. The last list can be read, so it replaces the old one, but
        // its hash is too short and the bundle is left out.
        size_t bundles;
    } const cases[] = {
        {"no list in it", R"({"CreatedTime":""})", false, 0},
        {"with a mark at its beginning", "\xEF\xBB\xBF" + good, false, 1},
        {"cut short", good.substr(0, good.size() / 2), true, 1},
        {"empty", "", true, 1},
        {"a page of something else", "<html>Log in to this network</html>", true, 1},
        {"a bundle that can't be checked", R"({"Items":[{"Path":"build/x","Hash":"12"}]})", false, 0},
    };
    for (const auto& [what, text, isError, bundles] : cases) {
        list = text;
        EXPECT_EQ(Download() != "", isError) << what;
        EXPECT_EQ(assets.GetAssetBundleAvailable("build").size(), bundles) << what;
    }
    // This destroys the entry that the reference to the list points to, so it can't be used from
    // here on.
    server.files.clear();
    assets.Reset();
    EXPECT_EQ(Download(), "") << "a server without content is no error";
    EXPECT_EQ(progress, 1);
    // Now a missing file is answered with status 500. That is a failure of the server and, unlike
    // absent content, has to be reported.
    server.missing = 500;
    EXPECT_NE(Download(), "");
}

TEST_F(AssetDownloadTest, AsksBeforeALargeDownload) {
    List(Publish("build/a", "one", "1") + Publish("build/b", "two", "2"));
    server.files[Folder + "build/a"] = "damaged, so that it is asked for again and again";
    struct {
        const char *a, *b;  // the lengths that the server tells
        int32_t total, question;
    } const cases[] = {
        {"1048576", "0", 1048576, -1},
        {"1048576", "1", 1048577, 1048577},
        {"2147483647", "2147483647", 2147483647, 2147483647},
        {"", "-5", 0, -1},
        {"many", "7", 7, -1},
    };
    for (const auto& [a, b, total, asked] : cases) {
        server.lengths[Folder + "build/a"] = a;
        server.lengths[Folder + "build/b"] = b;
        Download();
        EXPECT_EQ(assets.TotalDownloadSize(), total) << a << " and " << b;
        EXPECT_EQ(question, asked) << a << " and " << b;
    }
}

// When its bundle can't be fetched, the load fails at once: a second request would block the frame.
TEST_F(AssetDownloadTest, ABundleThatCantBeFetchedIsRequestedOnlyOnce) {
    List(Publish("build/a", "one", "1"));
    ASSERT_EQ(Download(), "");
    std::filesystem::remove_all(engine::System::CacheFolder() / "bundles");
    server.files.clear();
    // Forgets the requests of the download, so that the comparison at the end sees those of the
    // load alone.
    server.TakeRequests();
    std::string loaded;
    assets.AsyncLoad<engine::TextAsset>("Asset/one",
                                        [&](const auto& text) { loaded = text ? text->bytes : "none"; });
    ASSERT_TRUE(driver.RunUntil([&] { return !loaded.empty(); }));
    EXPECT_EQ(loaded, "none");
    EXPECT_EQ(server.TakeRequests(), std::vector<std::string>{Folder + "build/a"});
}

TEST_F(AssetDownloadTest, LoadsRunInOrderAlsoWhenOneStopsOrThrows) {
    List(Publish("build/a", "one", "1") + Publish("build/b", "two", "2"));
    ASSERT_EQ(Download(), "");
    std::string order;
    const auto load = [&](const char* path) {
        return assets.AsyncLoad<engine::TextAsset>(path, [&](const auto& text) {
            order += text ? text->bytes : "none";
            // The text is "2" just once, right after the first load. Its exception must not keep
            // the later loads from running.
            if (order == "2") throw std::runtime_error("the caller's own trouble");
        });
    };
    load("Asset/two");
    load("Asset/one").Stop();
    auto stopped = load("Asset/two");
    load("Asset/nothing");
    load("Asset/one");
    driver.Step();
    stopped.Stop();
    driver.Run(0.5);
    // The first load adds "2" and throws. The second is stopped at once and the third after a
    // step, so neither adds anything. The missing asset adds "none", the last load "1".
    EXPECT_EQ(order, "2none1");

    assets.Unload(/*unloadAll=*/true);
    EXPECT_EQ(engine::Assets::Load<engine::TextAsset>("Asset/one")->bytes, "1")
        << "also for those who don't know of bundles";
}

}  // namespace
