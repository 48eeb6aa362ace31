/*
 * Runs the synchronous and asynchronous loaders of an AssetManager against bundles that a local
 * content server hands out. The fixture downloads the bundles before a test body starts, and the
 * tests then compare what the loaders return for known, unknown and odd ids. Asynchronous loaders
 * answer through callbacks, which arrive while the driver runs, so the tests have to run it before
 * they look. A second fixture builds a small layout with an AsyncImage on top of this, and checks
 * what stays visible when loads overlap, fail or lose their image.
 */
#include <gtest/gtest.h>

#include <optional>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Layout.h"
#include "engine/objects/Classes.h"
#include "engine/objects/Object.h"
#include "framework/ServerConfig.h"
#include "game/assets/AssetManager.h"
#include "game/assets/AsyncImage.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

// The loaders, with all bundles of the content server.
class AssetLoadersTest : public testing::Test {
protected:
    // The members below are already constructed here, so the content server has its address. The
    // download is a routine that the driver has to run to its end before a test can load anything.
    AssetLoadersTest() {
        ServerConfig::ResourcesUrl = content.Address() + "/Production";
        const auto download = assets.StartRoutine(assets.DownloadAssetBundles({}, {}, "build", true));
        EXPECT_TRUE(driver.RunUntil([&] { return !download.IsRunning(); }));
        EXPECT_EQ(assets.Error(), "");
    }
    // The URL is a static setting that outlives the fixture, so it must not keep pointing to this
    // test's server.
    ~AssetLoadersTest() override { ServerConfig::ResourcesUrl.clear(); }

    // Waits for an asynchronous loader, and returns its sprite.
    template <class Load>
    engine::SpriteRef Await(Load load) {
        engine::SpriteRef loaded;
        bool isDone = false;
        // A null sprite is a valid answer, so a flag of its own tells "answered with nothing" from
        // "not answered yet".
        load([&](const engine::SpriteRef& sprite) {
            loaded = sprite;
            isDone = true;
        });
        EXPECT_TRUE(driver.RunUntil([&] { return isDone; }));
        return loaded;
    }

    // The order of these members matters: they are constructed from top to bottom, and the content
    // server takes its address from the member above it.
    Driver driver;                     // sets the folders that the servers read
    localserver::LocalServer address;  // for a free port
    localserver::ContentServer content{
        address.Address(), std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content-server"};
    AssetManager& assets = engine::Object::Make("Assets").Add<AssetManager>();
};

TEST_F(AssetLoadersTest, UnknownIdsGetASubstitute) {
    constexpr int32_t Unknown = 98765;
    // An unknown positive id and a negative one have different substitutes: the first comes from
    // the Common folder, the second from the folder above it.
    EXPECT_EQ(assets.LoadCharacterIcon(Unknown),
              assets.Load<engine::Sprite>("Asset/Chara/Common/default_chara_icon_type1"));
    EXPECT_EQ(assets.LoadCharacterIcon(-1),
              assets.Load<engine::Sprite>("Asset/Chara/default_chara_icon_type1"));
    // Here the loader is compared with itself for the id that stands in. Two null results would be
    // equal too, which is why the loops below also check that something was loaded.
    EXPECT_EQ(assets.LoadMonsterIcon(Unknown), assets.LoadMonsterIcon(10003));
    EXPECT_EQ(assets.LoadTitanPreview(Unknown), assets.LoadTitanOsvek(20003));
    EXPECT_EQ(assets.LoadCharaBustUp(Unknown), assets.LoadCharaBustUp(12001));
    EXPECT_EQ(assets.LoadGachaChara(Unknown), assets.LoadGachaChara(10001));
    const auto noItem = assets.Load<engine::Sprite>("Asset/ItemBattle/icon_default");
    for (const auto type : {Msg::Material, Msg::GeneralItem, Msg::BattleItem})
        EXPECT_EQ(assets.LoadItemIcon(Unknown, type), noItem);
    for (const auto& there :
         {assets.LoadCharacterIcon(-1), assets.LoadCharacterIcon(Unknown), assets.LoadMonsterIcon(Unknown),
          assets.LoadCharacterFullImage(Unknown), assets.LoadTitanIcon(Unknown), noItem,
          assets.LoadBuffIcon("unknown"), assets.LoadEquipIcon(Unknown), assets.LoadShopIcon("unknown"),
          assets.LoadDungeonBg()})
        EXPECT_TRUE(there);
    // The entries of such a braced list must share one type, so loaders with another result type
    // need a list of their own.
    for (const auto& there :
         {assets.LoadCharaBustUp(Unknown), assets.LoadGachaChara(Unknown), assets.LoadCharaPvpOsvek(Unknown),
          assets.LoadMonsterOsvek(Unknown), assets.LoadTitanPreview(Unknown)})
        EXPECT_TRUE(there);
    EXPECT_TRUE(assets.LoadAudioClip("unknown"));

    // The asynchronous loaders don't all follow the synchronous ones: an unknown monster still
    // gets a substitute, but AsyncLoadCharaFullImage answers with null, while
    // LoadCharacterFullImage above gives a picture.
    EXPECT_TRUE(Await([&](auto take) { assets.AsyncLoadMonsterIcon(Unknown, take); }));
    EXPECT_EQ(Await([&](auto take) { assets.AsyncLoadItemIcon(-1, Msg::Material, take); }), noItem);
    EXPECT_FALSE(Await([&](auto take) { assets.AsyncLoadCharaFullImage(Unknown, take); }));
    // For this item type the callback must not be called at all. The short run afterwards gives a
    // late call the time to show up as a failure.
    assets.AsyncLoadItemIcon(1, static_cast<Msg::ItemType>(5), [](const auto&) { FAIL(); });
    driver.Run(0.2);
}

// There are 15 pictures, and areas count from 1, so area 16 gives (16 - 1) % 15 + 1 = 1 and area
// 30 gives 15. Area 0 falls outside that formula and gets the first picture.
TEST_F(AssetLoadersTest, BackgroundsRepeatAfterTheLastArea) {
    for (const auto& [area, name] : {std::pair{1, "top_bg_00001"},
                                     {15, "top_bg_00015"},
                                     {16, "top_bg_00001"},
                                     {30, "top_bg_00015"},
                                     {0, "top_bg_00001"}})
        EXPECT_EQ(assets.LoadQuestBg(area, true)->name, name) << area;
    // The second argument chooses between the day and the night series, which repeats in the same
    // way.
    EXPECT_EQ(assets.LoadQuestBg(16, false)->name, "top_bg_night_00001");
}

TEST_F(AssetLoadersTest, DungeonsNameTheirIconsInThreeWays) {
    // The optional stays empty if no callback comes within the 0.3 seconds, so "no answer" differs
    // from an answer that holds an empty reference.
    const auto load = [&](const std::string& path) {
        std::optional<AssetManager::DungeonIcon> icon;
        assets.LoadDungeonIcon(path, [&](const auto& loaded) { icon = loaded; });
        driver.Run(0.3);
        return icon;
    };
    EXPECT_EQ(std::get<engine::SpriteRef>(*load("Common:icon_gem"))->name, "icon_gem");
    EXPECT_EQ(std::get<engine::SpriteRef>(*load("Common:daily_fire"))->name, "daily_fire")
        << "from its folder";
    EXPECT_EQ(std::get<engine::SpriteRef>(*load("CirclingDungeon/daily_wood"))->name, "daily_wood");
    // This checks just which alternative the prefix selects, not whether the template exists.
    EXPECT_TRUE(std::holds_alternative<AssetManager::TemplateRef>(*load("Prefab:unknown")));
    EXPECT_FALSE(load(""));
}

// --- Images whose pictures are loaded later --------------------------------------------------------------

class Card : public engine::Component {
public:
    // Bound by name to the child "Picture" of the component's object, so the layout in the fixture
    // below must use the same name.
    AsyncImage picture{this, "Picture"};
};

class AsyncImageTest : public AssetLoadersTest {
protected:
    // The class has to be registered before the layout that names it as a component is
    // instantiated.
    AsyncImageTest() {
        engine::Classes::Add<Card>("Card");
        const auto layout = engine::Layout::Parse(
            "<Object component='Card'><Image name='Picture' active='false'/></Object>", "Card");
        card = layout->Instantiate()->Get<Card>();
    }
    void LoadIcon(int32_t charaMstId) {
        card->picture.Load(&AssetManager::AsyncLoadCharacterIcon, charaMstId);
    }
    // Gives what a player would see: a sprite that remains in an inactive image counts as nothing.
    engine::SpriteRef Shown() const {
        return card->picture->GetObject().IsActive() ? card->picture->GetSprite() : nullptr;
    }

    engine::Ref<Card> card;
};

// Each later call, whether Load or Show, takes the image over, and an answer to an earlier load
// must then be dropped.
TEST_F(AsyncImageTest, ShowsOnlyThePictureOfTheLastCall) {
    LoadIcon(10001);
    EXPECT_FALSE(card->picture->GetObject().IsActive()) << "a blank image, while its picture is loaded";
    LoadIcon(10002);
    driver.Run(0.5);
    EXPECT_EQ(Shown(), assets.LoadCharacterIcon(10002));

    LoadIcon(10003);
    card->picture.Show(nullptr);
    driver.Run(0.5);
    EXPECT_FALSE(Shown()) << "the picture of a row's earlier entry";

    LoadIcon(10002);
    // The last load answers with null. The image must stay hidden, and the icon requested just
    // before must not fill the gap.
    card->picture.Load(&AssetManager::AsyncLoadCharaFullImage, 98765);
    driver.Run(0.5);
    EXPECT_FALSE(Shown()) << "there is no such picture";
}

TEST_F(AsyncImageTest, PicturesInMemoryAppearWithoutAFlicker) {
    LoadIcon(10001);
    driver.Run(0.5);
    LoadIcon(10002);
    driver.Run(0.5);
    LoadIcon(10001);
    // No frame has run since LoadIcon, so the picture must have been set within the call itself.
    EXPECT_EQ(Shown(), assets.LoadCharacterIcon(10001)) << "in the same frame";
    assets.AsyncLoadCharacterIcon(10004, {});  // which the next load has to wait for
    LoadIcon(10001);
    EXPECT_TRUE(Shown());
    // This icon isn't in memory yet, so the former picture has to disappear at once instead of
    // staying until the new one arrives.
    LoadIcon(10003);
    EXPECT_FALSE(Shown());
}

// The image goes away while its icon is still loading. The answer then has no receiver, and the
// loader must still get on to the next request.
TEST_F(AsyncImageTest, OtherPicturesAreLoadedAfterAnImageWasDestroyed) {
    LoadIcon(10001);
    card->GetObject().Destroy();
    driver.Step();
    EXPECT_FALSE(card);
    EXPECT_TRUE(Await([&](auto take) { assets.AsyncLoadCharacterIcon(10002, take); }));
}

}  // namespace
