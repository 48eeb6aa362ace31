/*
 * Checks that bundles downloaded over HTTP are verified by hash, kept on disk per version, and
 * dropped by age and total size. A local httplib server runs on its own thread and answers from a
 * map of published files, while the test thread runs the frames in which requests complete. A test
 * usually publishes a bundle, fetches it by name and hash, and compares the text inside it and the
 * count of fetches. The cache is reached through static calls, so its limits outlive a test and
 * are set back at the end.
 */
#include "engine/assets/BundleCache.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/system/Files.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// In seconds, the unit SetLimits is given here; SetUtc takes milliseconds, hence the extra factor
// of 1000 further down.
constexpr int64_t Day = 24 * 60 * 60;

// A content server that counts what is fetched.
class BundleCacheTest : public testing::Test {
protected:
    BundleCacheTest() {
        // Closes a connection after one answer, so that stop() and join() don't wait for idle
        // ones.
        server.set_keep_alive_max_count(1);
        server.Get("/(.*)", [this](const auto& request, auto& answer) {
            const auto found = files.find(request.matches[1]);
            // The comma with void() lets this path return void like the other one. A miss leaves
            // the counter alone.
            if (found == files.end()) return answer.status = 404, void();
            ++fetched;
            answer.set_content(found->second, "application/octet-stream");
        });
        port = server.bind_to_any_port("127.0.0.1");
        // Binding comes first, so the port is known before the thread starts. The wait after it
        // makes sure that the server really listens before a test sends something or the
        // destructor stops it.
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~BundleCacheTest() override {
        server.stop();
        thread.join();
        BundleCache::SetLimits(int64_t{4} << 30, 150 * Day);
    }

    // The hash covers the packed bundle, not the text alone. Publishing a known name replaces what
    // the server gives, so the older version can then come from the cache only.
    BundleVersion Publish(const std::string& name, const std::string& text) {
        files[name] = Bundle::Write({{"assets/assetbundleresources/text.txt", text}});
        return {name, Hash::Of(files[name])};
    }
    std::string Address(const BundleVersion& version) const {
        return "http://127.0.0.1:" + std::to_string(port) + "/" + version.name;
    }
    // Runs frames until the request is done, whether it succeeded or not; the caller looks at
    // Bundle() or Error().
    BundleRequest Fetch(const BundleVersion& version) {
        const BundleRequest request = BundleCache::Request(Address(version), version);
        EXPECT_TRUE(driver.RunUntil([&] { return request.IsDone(); }));
        return request;
    }
    static std::string TextOf(const std::shared_ptr<AssetBundle>& bundle) {
        return bundle ? bundle->Load<TextAsset>("assets/assetbundleresources/text")->bytes : "no bundle";
    }
    std::vector<std::filesystem::path> Stored() const {
        std::vector<std::filesystem::path> stored;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(System::CacheFolder()))
            if (entry.is_regular_file()) stored.push_back(entry.path());
        return stored;
    }

    Driver driver;
    httplib::Server server;
    std::thread thread;
    // Read by the server's thread without a lock, so the tests change it only between requests.
    std::map<std::string, std::string> files;
    // Atomic because the server's threads count while the test thread reads.
    std::atomic<int> fetched = 0;
    int port = 0;
};

TEST_F(BundleCacheTest, ABundleIsFetchedOnceForEachVersion) {
    const BundleVersion first = Publish("build/shop", "first");
    EXPECT_FALSE(BundleCache::Has(first));
    EXPECT_EQ(TextOf(Fetch(first).Bundle()), "first");
    EXPECT_TRUE(BundleCache::Has(first));
    // From here on the stored file answers, both with frames running and when waiting without
    // them, so the count stays at 1.
    EXPECT_EQ(TextOf(Fetch(first).Bundle()), "first");
    EXPECT_EQ(TextOf(BundleCache::RequestAndWait(Address(first), first)), "first");
    EXPECT_EQ(fetched, 1);

    const BundleVersion second = Publish(first.name, "second");
    EXPECT_EQ(TextOf(BundleCache::RequestAndWait(Address(second), second)), "second");
    EXPECT_EQ(fetched, 2);
    // Both versions lie side by side, as the hash is part of the path; the older one goes only
    // when DropOtherVersions is told which to keep.
    EXPECT_EQ(Stored().size(), 2u);
    BundleCache::DropOtherVersions(second);
    EXPECT_FALSE(BundleCache::Has(first));
    EXPECT_TRUE(BundleCache::Has(second));
}

TEST_F(BundleCacheTest, AFailureSaysWhyAndStoresNothing) {
    BundleVersion version = Publish("shop", "text");
    // One flipped bit in the expected hash makes intact bytes look damaged.
    version.hash.bytes[0] ^= 1;
    EXPECT_EQ(Fetch(version).Error(), "The file shop arrived damaged");
    EXPECT_EQ(Fetch({"missing", {}}).Error(), "404 Not Found");
    files["text"] = "no bundle";
    // Here the hash is right, so the download passes that check and fails only when it is opened
    // as a bundle.
    EXPECT_EQ(Fetch({"text", Hash::Of("no bundle")}).Error(), "The file text is no bundle");
    EXPECT_EQ(BundleCache::RequestAndWait(Address({"missing", {}}), {"missing", {}}), nullptr);
    EXPECT_TRUE(driver.HasLogged("The bundle missing can't be loaded: 404 Not Found"));
    EXPECT_FALSE(BundleCache::Has(version));
}

TEST_F(BundleCacheTest, ADamagedFileCountsAsMissing) {
    const BundleVersion version = Publish("shop", "text");
    // Follows the cache's layout: a folder named by the hash of the name, in it a file named by
    // the hash of the content. A change of the layout has to be made here too.
    const auto file = System::CacheFolder() / "bundles" / Hash::Of("shop").ToText() / version.hash.ToText();
    std::string damaged = files["shop"];
    // The length stays the same, so the damage shows only in the content.
    damaged.back() ^= 1;
    Files::Write(file, damaged);
    EXPECT_EQ(TextOf(Fetch(version).Bundle()), "text");
    // The one fetch proves that the damaged file wasn't used; the next line shows that the
    // download replaced it.
    EXPECT_EQ(fetched, 1);
    EXPECT_EQ(Files::Read(file), files["shop"]);
}

TEST_F(BundleCacheTest, WhatIsUnusedForLongestGoesFirst) {
    std::vector<BundleVersion> versions;
    for (const char* name : {"a", "b", "c"}) {
        versions.push_back(Publish(name, name));
        Fetch(versions.back());
        // The clock moves on after each fetch, so b is fetched at about day 1 and c at about day
        // 2, and the loop ends at day 3.
        driver.SetUtc(1'700'000'000'000 + static_cast<int64_t>(versions.size()) * Day * 1000);
    }
    const auto kept = [&] {
        std::string names;
        for (const auto& version : versions)
            if (BundleCache::Has(version)) names += version.name;
        return names;
    };
    // Makes a the latest used, at day 3. The order from the oldest is now b, c, a, and with room
    // for two bundles b has to go.
    BundleCache::MarkUsed(versions[0]);
    BundleCache::SetLimits(static_cast<int64_t>(2 * files["a"].size()), 150 * Day);
    EXPECT_EQ(kept(), "ac");
    // At day 152 and five seconds, c was last used a little over 150 days ago and goes. For a it
    // is about 149 days, so it stays; the size limit is far too high to matter.
    driver.SetUtc(1'700'000'000'000 + 152 * Day * 1000 + 5000);
    BundleCache::SetLimits(1000000, 150 * Day);
    EXPECT_EQ(kept(), "a");
    BundleCache::SetLimits(1, 150 * Day);
    EXPECT_EQ(kept(), "a") << "the newest one stays, however large";
    versions.push_back(Publish("large", std::string(1000, 'x')));
    // A bundle above the size limit is still delivered. Being the newest, it takes the place of a.
    EXPECT_FALSE(Fetch(versions.back()).IsFailed());
    EXPECT_EQ(kept(), "large");
}

}  // namespace
