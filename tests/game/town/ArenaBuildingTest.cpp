/*
 * Plays the arena dialog through the eyes of a player: the tests put a building or raid logs into
 * the player's record, open the dialog, tap and check what is shown and what the player owns. The
 * record has to be ready before Open, whose callback calls Set on the new dialog. The town, the
 * record and the synchronisation with the client come from InTown.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "engine/assets/Scenes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "game/town/dialogs/DialogBuildingRaid.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

class ArenaBuilding : public InTown {
protected:
    static constexpr int32_t Place = DialogBuildingRaid::ArenaPlaceId;

    // The wall clock counts milliseconds, hence the factor of 1000.
    int64_t Ago(int64_t seconds) { return driver.WallClock()() - seconds * 1000; }
    void Open() {
        DialogManager::Instance()->OpenDialog<DialogBuildingRaid>(DialogType::BuildingRaid,
                                                                  [](auto& dialog) { dialog.Set(); });
        driver.Run(2);
    }
    void AddLog(Msg::PlayerData& record, Msg::PvpLogType type, int32_t trophies, int32_t revenges) {
        Msg::PvpLog& log = *record.add_pvp_log_list();
        log.set_log_id(record.pvp_log_list_size());
        // The size already includes the new entry, so the first is 9 hours old and the fourth 6:
        // later entries are newer.
        log.set_log_time(Ago(3600 * (10 - record.pvp_log_list_size())));
        log.set_log_type(type);
        log.set_target_vobid(5);
        log.set_target_name("Rival " + std::to_string(log.log_id()));
        log.set_changed_trophy(trophies);
        log.set_changed_elixir(12);
        log.set_revange_count(revenges);
    }
};

TEST_F(ArenaBuilding, ElixirIsCollectedOnceAnHour) {
    // Ten seconds short of an hour, so the first tap must yield nothing and the run of 10 below
    // completes the hour.
    OwnsBuilding(Place, Msg::Arena,
                 [&](Msg::BuildingData& arena) { arena.set_last_collection_time(Ago(3590)); });
    Open();
    driver.KeepPicture("ArenaBuilding");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    const int32_t elixir = player().BaseAttr->Resource.Elixir;
    Tap("_collectButton");
    EXPECT_EQ(player().BaseAttr->Resource.Elixir, elixir);
    driver.Run(10);
    Tap("_collectButton");
    EXPECT_GT(player().BaseAttr->Resource.Elixir, elixir);
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("59m"));
}

TEST_F(ArenaBuilding, TheLogOffersRevengeForLostDefencesOnly) {
    Has([&](Msg::PlayerData& record) {
        AddLog(record, Msg::BeRaidedAndLose, -8, 3);
        AddLog(record, Msg::RaidAndLose, 0, 0);
        AddLog(record, Msg::RaidAndWin, 30, 0);
        AddLog(record, Msg::BeRaidedAndLose, -12, 2);
    });
    Open();
    driver.Run(1);
    driver.KeepPicture("ArenaLog");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    EXPECT_TRUE(driver.Shows("Rival 4"));
    EXPECT_TRUE(driver.Shows("+30"));
    int revenges = 0;
    // Adds 1 for a path that ends in the button's name, whichever row it is in. Two entries are
    // lost defences, with revenge counts of 3 and 2, yet one button is expected.
    for (const std::string& object : driver.ActiveObjects()) revenges += object.ends_with("/_revengeButton");
    EXPECT_EQ(revenges, 1);
}

TEST_F(ArenaBuilding, TheLongestNamesLeaveRoomForTheirNeighbours) {
    const std::string longest(24, 'W');
    Has([&](Msg::PlayerData& record) {
        record.mutable_personal_data()->set_name(longest);
        AddLog(record, Msg::RaidAndLose, 0, 0);
        record.mutable_pvp_log_list(0)->set_target_name(longest);
    });
    Open();
    driver.KeepPicture("ArenaLongNames");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    engine::Vec2 name[4], lost[4];
    engine::Scenes::Find("_nameText")->place.WorldCorners(name);
    engine::Scenes::Find("_lostPanel")->place.WorldCorners(lost);
    // The right edge of the name must not pass the left edge of the panel beside it.
    EXPECT_LE(name[2].x, lost[0].x);

    DialogManager::Instance()->CreateDialog(DialogType::SocialLeaderBoard);
    driver.Run(2);
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
}

TEST_F(ArenaBuilding, TheBackKeyLeadsToTheTown) {
    Go(TransitionManager::CHARA_SCENE);
    Open();
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

}  // namespace
