/*
 * Tests how assets are found, made, kept and dropped, and how the bundle archive guards its
 * contents. A small asset type, Number, is registered for this; its loader adds up two files, so
 * that a value tells which files were read. AssetsTest loads it from resources and from bundles it
 * writes into the driver's data folder. BundleTest works one level lower, on the bytes of an
 * archive, which it changes before opening them.
 */
#include "engine/assets/Assets.h"

#include <gtest/gtest.h>

#include "engine/assets/Bundle.h"
#include "engine/assets/Layout.h"
#include "engine/objects/Routine.h"
#include "engine/system/Files.h"
#include "engine/system/MainThread.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

struct Number {
    int value;
};

}  // namespace

// Read on a worker, made on the main thread.
template <>
const AssetType& engine::AssetTypeOf<Number>() {
    // The loader reads and parses, then returns a function that makes the asset later. An empty
    // function means the file is damaged; text that is no number makes std::stoi throw, which
    // Assets has to turn into a logged line and no asset.
    static const AssetType type{
        "number", {".number", ".no"}, "", [](const AssetFile& file) -> AssetType::Make {
            if (file.bytes == "?") return {};
            // The file beside it is optional and counts as 0 if there is none: 40 with a 2 beside
            // it gives 42, 40 alone would give 40.
            const int sum = std::stoi(file.bytes) + std::stoi(file.ReadBeside(".more").value_or("0"));
            // Gives no asset when called on another thread, so a mistake there shows up as a
            // failed load in the tests.
            return [=] { return MainThread::IsCurrent() ? std::make_shared<Number>(Number{sum}) : nullptr; };
        }};
    return type;
}

namespace {

class AssetsTest : public testing::Test {
protected:
    // Writes the files as a real archive and opens it from disk, so the tests take the same way as
    // a bundle that was stored there.
    std::shared_ptr<AssetBundle> Open(std::string name, std::vector<Bundle::File> files) {
        const auto path = driver.DataFolder() / name;
        Files::Write(path, Bundle::Write(std::move(files)));
        return AssetBundle::Open(path, name);
    }
    Driver driver;
};

TEST_F(AssetsTest, TheTypeDecidesWhichFileOfAPathIsLoaded) {
    driver.AddResource("Asset/Moon.number", "40");
    driver.AddResource("Asset/Moon.more", "2");
    driver.AddResource("Asset/Moon.txt", "a text");
    driver.AddResource("layouts/Asset/Moon.xml", "<Object/>");
    EXPECT_EQ(Assets::Load<Number>("Asset/Moon")->value, 42);
    EXPECT_EQ(Assets::Load<TextAsset>("Asset/Moon")->bytes, "a text");
    // The layout gives its object no name, so it gets the last part of the path. Layouts in the
    // resources lie below layouts/, which the caller leaves out.
    EXPECT_EQ(Assets::Load<Layout>("Asset/Moon")->Instantiate()->Name(), "Moon");
    EXPECT_TRUE(Assets::Has<Number>("Asset/Moon"));
    EXPECT_FALSE(Assets::Has<Number>("Asset/Sun"));
}

TEST_F(AssetsTest, WhatIsMissingOrDamagedGivesNoneAndOneLine) {
    driver.AddResource("Odd.number", "?");
    driver.AddResource("Bad.number", "no number");
    EXPECT_EQ(Assets::Load<Number>("Odd"), nullptr);
    EXPECT_TRUE(driver.HasLogged("The number \"Odd.number\" is damaged"));
    EXPECT_EQ(Assets::Load<Number>("Bad"), nullptr);
    EXPECT_TRUE(driver.HasLogged("Bad.number"));
    driver.ForgetLog();
    // Asking again for what is missing gives none again, but must not fill the log.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Assets::Load<Number>("never made"), nullptr);
    EXPECT_EQ(driver.Log().size(), 1u);
}

TEST_F(AssetsTest, AnAssetIsMadeOnceAndDroppedWhenNothingRefersToIt) {
    driver.AddResource("One.number", "1");
    auto first = Assets::Load<Number>("One");
    EXPECT_EQ(first, Assets::Load<Number>("One"));
    Assets::UnloadUnused();
    EXPECT_EQ(first, Assets::Load<Number>("One"));
    const std::weak_ptr<const Number> watch = first;
    first.reset();
    // Assets keeps its own reference, so letting go of the last one outside isn't enough;
    // UnloadUnused then drops it.
    EXPECT_FALSE(watch.expired());
    Assets::UnloadUnused();
    EXPECT_TRUE(watch.expired());
}

TEST_F(AssetsTest, WaitingForAnAssetGivesTheSameOneAsLoadingIt) {
    driver.AddResource("Late.number", "7");
    std::vector<std::shared_ptr<const Number>> got;
    // The path is taken by value so that it lives in the coroutine's frame, across the wait. The
    // result goes out through a pointer to a vector that the test keeps until all three are done.
    const auto load = [](std::string path, decltype(got)* got) -> Routine {
        const auto loading = Assets::LoadAsync<Number>(path);
        // True for the missing asset as well: it says that the loading is over, not that there is
        // something to get.
        EXPECT_TRUE(co_await loading);
        got->push_back(loading.Get());
    };
    for (const char* path : {"Late", "Late", "Missing number"}) Routines::Start(load(path, &got));
    EXPECT_TRUE(got.empty());
    ASSERT_TRUE(driver.RunUntil([&] { return got.size() == 3; }));
    EXPECT_EQ(std::count(got.begin(), got.end(), nullptr), 1);
    EXPECT_EQ(std::count(got.begin(), got.end(), Assets::Load<Number>("Late")), 2);
}

TEST_F(AssetsTest, LoadedBundlesComeBeforeTheResourcesAndTheNewestFirst) {
    driver.AddResource("Asset/Shop/Gem1.number", "1");
    driver.AddResource("Plain.number", "1");
    const auto value = [](const char* path) { return Assets::Load<Number>(path)->value; };
    // Loaded once before the bundles are opened, so that the checks below also show that an asset
    // already made doesn't hide a newer bundle.
    EXPECT_EQ(value("Asset/Shop/Gem1"), 1);

    const std::string prefix = "assets/assetbundleresources/";
    // The path Asset/Shop/Gem1 is looked up in a bundle without Asset/, in lower case and below
    // this prefix. The files end in .no, the type's second ending.
    const auto old = Open("old", {{prefix + "shop/gem1.no", "2"}, {prefix + "plain.no", "9"}});
    const auto young = Open("young", {{prefix + "shop/gem1.no", "3"}, {prefix + "shop/gem1.more", "30"}});
    EXPECT_EQ(value("Asset/Shop/Gem1"), 33) << "what lies beside it comes from the same bundle";
    EXPECT_EQ(value("Plain"), 1) << "only paths below Asset/ lie in bundles";
    EXPECT_EQ(old->Load<Number>(prefix + "shop/gem1.no")->value, 2);
    EXPECT_EQ(old->Load<Number>(prefix + "shop/gem1.xml")->value, 2) << "the type decides";

    const auto held = Assets::Load<Number>("Asset/Shop/Gem1");
    // Unloading takes the bundle out of the search, so the older one answers with 2. The asset
    // already held stays usable.
    young->Unload();
    EXPECT_FALSE(young->IsLoaded());
    EXPECT_TRUE(young->AssetNames().empty());
    EXPECT_EQ(held->value, 33);
    EXPECT_EQ(value("Asset/Shop/Gem1"), 2);
    AssetBundle::UnloadAll();
    EXPECT_EQ(value("Asset/Shop/Gem1"), 1);
    EXPECT_EQ(old->Load<Number>(prefix + "shop/gem1.no"), nullptr);
}

TEST_F(AssetsTest, DownloadedLayoutsAreFoundLikeAllOthers) {
    // The page refers to the downloaded banner with Use, so layouts inside layouts have to be
    // searched for in bundles as well.
    const auto event = Open("event", {{"assets/assetbundleresources/event/banner.xml", "<Object/>"}});
    driver.AddResource("layouts/Page.xml", "<Object><Use layout='Asset/Event/Banner' name='Part'/></Object>");
    EXPECT_TRUE(Layout::Exists("Asset/Event/Banner"));
    EXPECT_TRUE(Instantiate("Asset/Event/Banner"));
    EXPECT_TRUE(Instantiate("Page")->Find("Part"));
    EXPECT_TRUE(driver.Log().empty());
}

// --- The archive -----------------------------------------------------------------------------------------

class BundleTest : public testing::Test {
protected:
    std::shared_ptr<const Bundle> Open(std::string_view bytes) {
        Files::Write(file, bytes);
        return Bundle::Open(file);
    }
    Driver driver;
    // Declared after the driver because it is initialized from it. Each Open writes over this one
    // file.
    std::filesystem::path file = driver.DataFolder() / "test.bundle";
};

TEST_F(BundleTest, GivesBackWhatWasWritten) {
    const std::string text(100000, 'x');
    std::string noise;
    // A fixed sequence of 5000 bytes, the same in each run, that hardly gets smaller when packed.
    // With the 100000 equal letters, the limit of 7000 holds only if those are packed.
    for (uint32_t i = 0, x = 1; i < 5000; ++i)
        noise += static_cast<char>((x = x * 1664525 + 1013904223) >> 24);
    const std::string bytes = Bundle::Write({{"b/text", text}, {"a", noise}, {"empty", ""}});
    EXPECT_LT(bytes.size(), 7000u);
    const auto bundle = Open(bytes);
    ASSERT_TRUE(bundle);
    // The names come back sorted, not in the order they were written.
    EXPECT_EQ(bundle->Names(), (std::vector<std::string>{"a", "b/text", "empty"}));
    EXPECT_EQ(bundle->Read("b/text"), text);
    EXPECT_EQ(bundle->Read("a"), noise);
    EXPECT_EQ(bundle->Read("empty"), "");
    // The first part of a longer name is no file by itself.
    EXPECT_EQ(bundle->Read("b"), std::nullopt);
}

// Whatever byte changes and wherever the file ends: it can't be opened, or one of its files can't be read.
TEST_F(BundleTest, EveryDamageIsFound) {
    const std::string bytes = Bundle::Write({{"one", std::string(500, 'x')}, {"two", "a short text"}});
    for (size_t i = 0; i < bytes.size(); ++i) {
        std::string damaged = bytes;
        // Flipping bits with a value other than 0 changes the byte whatever it was, so no round
        // tests an undamaged archive.
        damaged[i] = static_cast<char>(damaged[i] ^ 0x41);
        const auto bundle = Open(damaged);
        // It is enough that one of the three fails: damage in the index stops the opening, damage
        // in a file's contents stops only the reading of that file.
        EXPECT_FALSE(bundle && bundle->Read("one") && bundle->Read("two")) << "byte " << i;
        EXPECT_FALSE(Open(bytes.substr(0, i))) << "cut at " << i;
    }
    EXPECT_FALSE(Open(bytes + "x"));
    EXPECT_TRUE(driver.HasLogged("test.bundle is damaged"));
}

TEST_F(BundleTest, ADamagedFileGivesNoneAndTheOthersStay) {
    std::string bytes = Bundle::Write({{"one", "the first text"}, {"two", "the second text"}});
    // Neither file's name contains this word, so the change is in the contents of the second file.
    // The index stays whole and the bundle still opens.
    bytes[bytes.find("second")] = 'S';
    const auto bundle = Open(bytes);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Read("one"), "the first text");
    EXPECT_EQ(bundle->Read("two"), std::nullopt);
    EXPECT_TRUE(driver.HasLogged("two is damaged in the bundle"));
}

TEST_F(BundleTest, NamesThatLeaveTheFolderAreRefused) {
    EXPECT_THROW(Bundle::Write({{"../a", ""}}), std::invalid_argument);
    // Two files of the same name are refused as well.
    EXPECT_THROW(Bundle::Write({{"a", ""}, {"a", ""}}), std::invalid_argument);

    // As somebody else might write it: the index with its true hash.
    std::string bytes = Bundle::Write({{"aaaa", "outside"}, {"good", "inside"}});
    // The new name is as long as the old one, so everything after it stays in its place.
    bytes.replace(bytes.find("aaaa"), 4, "../a");
    const size_t indexBegin = 28, indexEnd = bytes.find("outside");
    // The index reaches up to the contents of the first file, and its hash lies from byte 8 on.
    // Without the new hash the bundle wouldn't open at all, and the check of the names would never
    // be reached.
    const Hash hash = Hash::Of(std::string_view(bytes).substr(indexBegin, indexEnd - indexBegin));
    std::copy(hash.bytes.begin(), hash.bytes.end(), bytes.begin() + 8);
    const auto bundle = Open(bytes);
    ASSERT_TRUE(bundle);
    // Only the refused entry is left out; the rest of the bundle can be read as usual.
    EXPECT_EQ(bundle->Names(), std::vector<std::string>{"good"});
    EXPECT_EQ(bundle->Read("../a"), std::nullopt);
    EXPECT_EQ(bundle->Read("good"), "inside");
    EXPECT_TRUE(driver.HasLogged("\"../a\", which is refused"));
}

}  // namespace
