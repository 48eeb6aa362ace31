/*
 * Plays on the world map and in its areas: how areas unlock, how the player moves between town,
 * world, area and quest, and how the camera answers to fingers. Most tests first set the player's
 * progress and then enter the scene, which reads it together with the parameters for entering. Two
 * tests don't play at all but build the area maps one after another and measure them, so that a
 * new layout or picture is checked as well. Areas 1 to 15 belong to the normal mode and 16 to 30
 * to the hard one.
 */
#include <set>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/motion/Animator.h"
#include "engine/render/Sprite.h"
#include "framework/ServerConfig.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "game/quest/AreaMap.h"
#include "game/quest/QuestCamera.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The world with its areas, and their quests.
class MapsTest : public GameFixture {
protected:
    using Status = AreaNode::AreaStatus;

    // All quests up to this one are cleared, without stars.
    void HasCleared(int32_t questId, int32_t next) {
        // The next quest is passed in because the ids don't simply count on: 1515 is followed by
        // 1601.
        Change([&](Msg::PlayerData& player) {
            player.mutable_quest()->set_quest_id_ex(questId);
            player.mutable_quest()->set_current_quest_id(next);
            player.mutable_quest()->set_main_scenior_id(9'999'999);  // no stories on the way
        });
    }
    // Works only while the world map is loaded, as the result of Find is used without a check.
    static Status StatusOf(int32_t areaId) {
        return engine::Scenes::Find<WorldMapController>()->GetAreaStatus(areaId);
    }
};

TEST_F(MapsTest, LeadFromTheTownThroughAStoryToAQuestAndBack) {
    Tap("_btnMap");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("Quest"); }));
    driver.Run(1);
    driver.KeepPicture("world");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_EQ(StatusOf(1), Status::New);
    EXPECT_EQ(StatusOf(2), Status::Lock);

    Tap("_area/1/AreaNode/Body/_areaBtn");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("RendlStory"); })) << "the area's story comes first";
    Tap("_btnSkip");
    // Taps again in each round, since the question may come up a little after the skip.
    ASSERT_TRUE(driver.RunUntil([&] {
        driver.Tap("_yesButton");
        return IsAt("Quest");
    }));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Harbour Meadow"));
    driver.KeepPicture("area");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());

    HasCleared(101, 102);  // else the tutorial starts in quest 101, and its page can't be left
    Tap("_quest/Quest1/_questBtn");
    EXPECT_TRUE(driver.RunUntil([&] { return Shown("_btnNext"); }));
    driver.PressBack();
    // The page needs a moment to close before its button is gone.
    driver.Run(1.5);
    EXPECT_FALSE(Shown("_btnNext"));
    // One tap leads up one level only, so the town takes two.
    Tap("_btnHome");
    EXPECT_TRUE(Shown("_worldCanvas")) << "from an area to the world";
    Tap("_btnHome");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); })) << "and from there to the town";
}

TEST_F(MapsTest, TellHowFarThePlayerIsInEachArea) {
    // Quest 303 puts the player in the middle of area 3: area 1 lies behind, 3 is begun and has no
    // mark of its own, and 4 is still locked. The button for the mode stays hidden, as the normal
    // quests aren't finished.
    HasCleared(303, 304);
    Go("Quest");
    EXPECT_EQ(StatusOf(1), Status::Clear);
    EXPECT_EQ(StatusOf(3), Status::None);
    EXPECT_EQ(StatusOf(4), Status::Lock);
    EXPECT_FALSE(Shown("_btnMode"));
}

TEST_F(MapsTest, OpenTheHardModeAfterTheLastQuest) {
    HasCleared(1515, 1601);
    // With an area set, the scene opens inside it instead of on the world map.
    ParameterManager::Instance()->EnterQuestSceneParameter.AreaId = 1;
    Go("Quest");
    driver.Run(1);
    // Nothing is served at the new address, so the download fails. The exchange hands back the old
    // one, which has to be restored below before the download can succeed.
    const std::string content = std::exchange(ServerConfig::ResourcesUrl, "http://127.0.0.1:1");
    Tap("_btnMode");
    EXPECT_TRUE(driver.Shows("Hard mode is open!"));
    Tap("_okButton");
    ASSERT_TRUE(Sees("Go on")) << "without the pictures, if the player wants that";
    driver.KeepPicture("area-hard-no-download");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // From here on the pictures can be loaded, so the next tap leads to the question about the
    // size.
    ServerConfig::ResourcesUrl = content;
    Tap("_yesButton");
    ASSERT_TRUE(Sees("MB")) << "a large download is asked for";
    Tap("_okButton");
    EXPECT_FALSE(driver.Tap("_quest/Quest1/_questBtn")) << "the map of the other mode is about to go";
    driver.Run(3);
    driver.KeepPicture("area-hard");
    EXPECT_TRUE(driver.Shows("Harbour Meadow"));
    EXPECT_TRUE(engine::Assets::Load<engine::Sprite>("Asset/Quest/Area/Hard/area_01"))
        << "it came with the download";
    GameHooks::Get().UnloadAssets();  // as after a battle
    // Drops what was logged so far. Messages about the hard pictures count only if the way back to
    // the world causes them after the unloading.
    driver.ForgetLog();
    Tap("_btnHome");
    EXPECT_FALSE(driver.HasLogged("Hard")) << testing::PrintToString(driver.Log());
    driver.Run(1);
    driver.KeepPicture("world-hard");
    // In hard mode the islands stand for areas 16 and up, and of these only the first is open.
    EXPECT_EQ(StatusOf(16), Status::New);
    EXPECT_EQ(StatusOf(17), Status::Lock);
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());

    // Looks the island up at each call, so that it reads the one shown at that time. Island 2 is
    // area 17 in hard mode, which is locked and so stands still.
    const auto speed = [] { return engine::Scenes::Find("_area/2")->GetBelow<engine::Animator>()->Speed(); };
    EXPECT_EQ(speed(), 0);
    Tap("_btnMode");
    driver.Run(2);
    EXPECT_EQ(speed(), 1) << "an island that was locked in the other mode moves again";
}

TEST_F(MapsTest, OpenOnceAtTheAreaOfTheFocusAreaHook) {
    HasCleared(303, 304);
    Go("Quest");
    // Where the camera stands by itself, for the player's own progress. Both later visits are
    // measured against it.
    const engine::Vec2 own = QuestCamera::Instance()->GetObject().place.WorldPosition();
    Go("BuildingScene");
    // Has to be called before the scene is entered, which then starts at area 1, clearly lower
    // than the player's own place.
    GameHooks::Get().FocusArea(1);
    Go("Quest");
    EXPECT_LT(QuestCamera::Instance()->GetObject().place.WorldPosition().y, own.y - 20);
    Go("BuildingScene");
    Go("Quest");
    EXPECT_EQ(QuestCamera::Instance()->GetObject().place.WorldPosition(), own) << "only once";
}

TEST_F(MapsTest, HaveAPlaceForEveryQuest) {
    Go("Quest");
    for (int32_t areaId = 1; areaId <= 30; ++areaId) {
        SCOPED_TRACE(areaId);
        ParameterManager::Instance()->EnterQuestSceneParameter.AreaId = areaId;
        const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(areaId);
        ASSERT_TRUE(area);
        // A map of its own, apart from the scene's, so no area has to be unlocked for the test.
        auto* map = engine::Instantiate("Quest/AreaMap")->Get<AreaMapController>();
        map->Set(areaId, areaId > 15 ? MapMode::Hard : MapMode::Normal);
        // The map may have more places than this mode has quests.
        auto& more = engine::Object::Make("More", map->GetObject().Find("_places")).Add<QuestInfo>();
        // One more than the last quest: with 15 quests this place has number 16. It must get
        // neither a node nor a way to it.
        more.QuestNo = static_cast<int32_t>(area->QuestList.size()) + 1;
        driver.Step();
        // A set, so that two nodes with the same quest count once and the comparison below fails.
        std::set<int32_t> shown;
        for (const auto* node : map->GetObject().GetAllBelow<MapArea::QuestNode>())
            shown.insert(node->QuestId);
        EXPECT_EQ(shown.size(), area->QuestList.size());
        // The quests form one chain, so 15 of them are joined by 14 ways.
        EXPECT_EQ(map->GetObject().GetAllBelow<MapArea::QuestEdge>().size(), shown.size() - 1)
            << "no way leads to where nothing is";
        // Removed before the next area, or the maps would pile up in the scene.
        map->GetObject().Destroy();
    }
}

TEST_F(MapsTest, KeepEveryQuestOnItsIslandAndFreeOfTheOthers) {
    Change([](Msg::PlayerData& player) {
        player.mutable_quest()->set_quest_id_ex(1515);
        player.mutable_quest()->set_current_quest_id(1601);
        for (int32_t areaId = 1; areaId <= 15; ++areaId) {
            auto& stars = *player.add_quest_achieved_list();
            stars.set_area_id(areaId);
            // The lowest 45 bits are set: three stars for each of 15 quests. That doesn't fit into
            // 32 bits, hence the int64_t.
            stars.set_value((int64_t{1} << 45) - 1);
        }
    });
    Go("Quest");
    // One visible piece of a quest's sign, with its box in world coordinates. The name only serves
    // the messages.
    struct Part {
        int32_t quest;
        std::string name;
        engine::Rect box;
    };
    for (int32_t areaId = 1; areaId <= 15; ++areaId) {
        auto* map = engine::Instantiate("Quest/AreaMap")->Get<AreaMapController>();
        map->Set(areaId, MapMode::Normal);
        driver.Step(2);
        const engine::Object& island = *map->GetObject().Find("_island");
        const engine::Texture& picture = *island.Get<engine::Image>()->GetSprite()->texture;
        // Turns a place in the world into a pixel of the island's picture and tells whether that
        // is fully opaque. Places outside the image end early, before a pixel is looked up.
        const auto isOnIsland = [&](engine::Vec2 place) {
            const engine::Rect area = island.place.LocalRect();
            const engine::Vec2 local = island.place.WorldToLocal(place);
            if (!area.Contains(local)) return false;
            // Measured from the upper left corner. Heights grow upwards here but pixel rows
            // downwards, hence the minus below: 50 under the top of an area 200 high is row 100 of
            // a picture 400 high.
            const engine::Vec2 pixel = local - engine::Vec2{area.x, area.Top()};
            const int x = static_cast<int>(pixel.x * picture.Size().x / area.width);
            const int y = static_cast<int>(-pixel.y * picture.Size().y / area.height);
            return picture.Pixels()[static_cast<size_t>(y) * picture.Width() + x].a == 255;
        };
        std::vector<Part> parts;
        for (const auto* node : map->GetObject().GetAllBelow<MapArea::QuestNode>()) {
            for (const char* name :
                 {"_numberImage", "_starImage0", "_starImage1", "_starImage2", "_bossImage"}) {
                const engine::Object* part = node->GetObject().Find(name);
                ASSERT_TRUE(part) << name;
                // Pieces that aren't shown, such as the boss's mark on a plain quest, can't cover
                // anything.
                if (!part->IsActive()) continue;
                engine::Vec2 corners[4];
                part->place.WorldCorners(corners);
                const engine::Vec2 size = corners[2] - corners[0];
                parts.push_back({node->QuestNo, name, {corners[0].x, corners[0].y, size.x, size.y}});
                // The boss's mark may reach beyond the island. It is already in the list, so it
                // still has to keep clear of other quests.
                if (name == std::string_view("_bossImage")) continue;
                // Tests the middle of each side, not the corners. The remainder joins the last
                // corner to the first.
                for (int side = 0; side < 4; ++side)
                    EXPECT_TRUE(isOnIsland((corners[side] + corners[(side + 1) % 4]) / 2))
                        << "area " << areaId << ": " << name << " of " << node->QuestNo;
            }
        }
        // A number and three stars for each of 15 quests make 60, so more than 60 means that a
        // boss is shown too. It also keeps the loops below from passing on an empty list.
        EXPECT_GT(parts.size(), 15u * 4);
        // The order of the quest numbers lets each pair count once and leaves out pieces of the
        // same quest, which may touch.
        for (const Part& part : parts)
            for (const Part& other : parts)
                EXPECT_FALSE(part.quest < other.quest && part.box.Overlaps(other.box))
                    << "area " << areaId << ": " << part.name << " of " << part.quest << " and " << other.name
                    << " of " << other.quest;
        map->GetObject().Destroy();
    }
}

TEST_F(MapsTest, LeadToTheTitanOfTheGuild) {
    HasCleared(101, 102);
    Go("Quest");
    driver.Run(1);
    const int32_t titan = PlayerManager::Player()->SocialAttr->GetCurrTitan();
    // The remainder picks one of three signs: titan 7 would be at _titanUI1.
    const std::string way = "_titanUI" + std::to_string(titan % 3) + "/_button";
    EXPECT_TRUE(Shown(way));
    Tap("_area/1/AreaNode/Body/_areaBtn");
    driver.Run(2);
    EXPECT_FALSE(Shown(way)) << "only the world shows it";
    // Back to the world first, as the sign can't be tapped from within an area.
    Tap("_btnHome");
    driver.Run(2);
    Tap(way);
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("Titan"); }));
}

TEST_F(MapsTest, MoveWhenAnIslandsNameIsDragged) {
    HasCleared(101, 102);
    Go("Quest");
    driver.Run(1);
    const float start = QuestCamera::Instance()->GetObject().place.WorldPosition().x;
    // The finger moves to the right and the map with it, so the camera goes to the left and its x
    // falls.
    ASSERT_TRUE(driver.Drag("_area/1/AreaNode/Body/_areaBtn", {60, 0}, 0.5));
    EXPECT_LT(QuestCamera::Instance()->GetObject().place.WorldPosition().x, start - 5)
        << "the map moves along";
    driver.Run(1);
    // The drag began on the button of an area, which must not have opened.
    EXPECT_TRUE(Shown("_worldCanvas"));
}

TEST_F(MapsTest, StayWhenTheFirstFingerOfAZoomLeaves) {
    Go("Quest");
    driver.Run(1);
    const engine::Object& camera = QuestCamera::Instance()->GetObject();
    driver.Press({120, 500}, 0);
    driver.Press({420, 700}, 1);
    // The second finger ends at 460, 40 to the right of where it began.
    for (float way = 0; way < 50; way += 10) driver.Move({420 + way, 700}, 1);
    driver.Release(0);
    // Taken after the release, so that only what the remaining finger does is measured.
    const engine::Vec2 before = camera.place.WorldPosition();
    // The finger goes on from 460 to 474, which moves the camera a little. Were it measured from
    // the finger that left at 120, the map would leap by some 350 pixels instead.
    for (float way = 50; way < 55; ++way) driver.Move({420 + way, 700}, 1);
    EXPECT_NEAR(camera.place.WorldPosition().x, before.x, 1);
    EXPECT_LT(camera.place.WorldPosition().x, before.x) << "the other finger goes on dragging";
    EXPECT_NEAR(camera.place.WorldPosition().y, before.y, 0.01f);
}

TEST_F(MapsTest, HoldTheWorldStillBehindAnArea) {
    HasCleared(101, 102);
    Go("Quest");
    driver.Run(1);
    EXPECT_TRUE(QuestCamera::Instance()->PinchInOutEnable);
    Tap("_area/1/AreaNode/Body/_areaBtn");
    driver.Run(2);
    // The two flags change together: behind an area the camera is frozen and can't zoom, and back
    // in the world both are undone.
    EXPECT_TRUE(QuestCamera::Instance()->Freez);
    EXPECT_FALSE(QuestCamera::Instance()->PinchInOutEnable);
    Tap("_btnHome");
    driver.Run(2);
    EXPECT_FALSE(QuestCamera::Instance()->Freez);
    EXPECT_TRUE(QuestCamera::Instance()->PinchInOutEnable);
}

}  // namespace
