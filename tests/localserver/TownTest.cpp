/*
 * Sends requests to the local server through the fixture's Ask and checks what they make of the
 * town: building, training, moving, and times that were saved under a wrong clock. The helpers
 * wrap one request each and mostly hand back the result code, while the tests read the effects
 * straight from `player`. Time stands still unless a test changes `now`, in milliseconds. Work
 * that has ended shows up in `player` once a later request has been handled, so the order is to
 * ask, let time pass, and then look.
 */
#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Stamina.h"
#include "localserver/Times.h"
#include "localserver/Town.h"
#include "tests/localserver/HandlersFixture.h"

using namespace game;
using namespace game::localserver;

namespace {

// A town on the server.
class ServersTown : public HandlersFixture {
protected:
    // Plenty of everything, so that a refusal in a test comes from the rule it is about and not
    // from the costs. The 0 is a position in the list, not a place id, so the fixture's player
    // must own a building already.
    ServersTown() {
        auto& resource = *player.mutable_resource();
        resource.set_recruit(100);
        resource.set_rice(100'000);
        resource.set_iron(100'000);
        player.mutable_base_data()->set_free_gem(1000);
        player.mutable_building_list(0)->set_level(3);
    }

    Msg::ResultCode Build(int32_t place, Msg::BuildingType type) {
        Msg::CreateBuildingReq request;
        request.set_place_id(place);
        request.set_type(type);
        return Ask<Msg::CreateBuildingAns>(request).result();
    }
    // `count` is how many shall still be made from now on, not how many to add. 0 ends the task.
    Msg::ResultCode Order(int32_t place, int32_t task, int32_t count) {
        Msg::SetBuildingTaskReq request;
        request.set_place_id(place);
        request.set_task_id(task);
        request.set_task_value(count);
        return Ask<Msg::SetBuildingTaskAns>(request).result();
    }
    Msg::TakeBuildingTaskResultAns Take(int32_t place) {
        Msg::TakeBuildingTaskResultReq request;
        request.set_place_id(place);
        return Ask<Msg::TakeBuildingTaskResultAns>(request);
    }
    // Moving the clock alone leaves `player` as it was. The request that follows has nothing to do
    // with buildings and gives the server its chance to settle what is due; Pass(0) does just
    // that.
    void Pass(int64_t seconds) {
        now += seconds * 1000;
        Ask<Msg::SetAchievementTutorialAns>(Msg::SetAchievementTutorialReq());
    }
    // For places that are known to have a building: FindBuilding's result is dereferenced
    // unchecked, and it is empty for a free place.
    const Msg::BuildingData& At(int32_t place) { return *FindBuilding(player, place); }
};

// The clock was ahead by a year, and the player has played meanwhile.
TEST_F(ServersTown, NothingWaitsForTimesThatWereSavedWhileTheClockWasAhead) {
    const auto gift = [&] {
        const auto answer = Ask<Msg::CheckAndTakeLoginBonusAns>(Msg::CheckAndTakeLoginBonusReq());
        return std::ranges::any_of(answer.taken_login_bonus_list(),
                                   [](const auto& taken) { return taken.is_taken(); });
    };
    EXPECT_TRUE(gift());
    // With a right clock nothing may change, down to the last serialized byte.
    const Msg::PlayerData right = player;
    ForgetWrongClock(player, now);
    EXPECT_EQ(player.SerializeAsString(), right.SerializeAsString());

    // `today` keeps the old time while `now` jumps ahead. Everything up to the return leaves times
    // in the future behind: a running order, an unfinished rice field, spent stamina and a taken
    // gift.
    const int64_t today = std::exchange(now, now + 365 * Day);
    EXPECT_TRUE(gift());
    EXPECT_EQ(Build(2, Msg::Camp), Msg::Success);
    Pass(3600);
    EXPECT_EQ(Order(2, 1, 1), Msg::Success);
    EXPECT_EQ(Build(3, Msg::RiceField), Msg::Success);
    EXPECT_TRUE(SpendQuestStamina(player, 5, now));

    now = today;
    ForgetWrongClock(player, now);
    Pass(0);
    EXPECT_EQ(player.stamina().quest_stamina_last_updated_time(), now);
    EXPECT_LE(player.daily_mission_data().daily_mission_next_reset_time(), now + Day);
    EXPECT_LE(player.icon_shop_data().expired_time(), now + 7 * Day);
    for (const auto& dungeon : player.event_dungeon_list()) EXPECT_LE(dungeon.start_time(), now);
    // The field was still being built when the clock went back. It counts as finished instead of
    // waiting for a year.
    EXPECT_EQ(At(3).level(), 1);
    EXPECT_LE(At(3).last_collection_time(), now);
    EXPECT_EQ(Take(2).result(), Msg::Success);
    // Today's gift was taken before the jump, so there is no second one until a day has passed.
    // Day is in milliseconds, Pass takes seconds.
    EXPECT_FALSE(gift());
    Pass(Day / 1000);
    EXPECT_TRUE(gift());
}

TEST_F(ServersTown, OneBuilderWorksAtATimeAndOnFreePlotsOnly) {
    EXPECT_EQ(Build(2, Msg::Camp), Msg::Success);
    EXPECT_EQ(Build(3, Msg::Silo), Msg::AnotherBuildingIsInUpgrading);
    Pass(10);
    EXPECT_EQ(At(2).level(), 1);
    EXPECT_EQ(At(2).upgrade_end_time(), 0);
    EXPECT_EQ(Build(2, Msg::Silo), Msg::ThisPlaceAlreadyHasAnotherBuilding);
    EXPECT_EQ(Build(30, Msg::Silo), Msg::YouCanNotBuildInThisPlaceNow);  // the sky port is too small
    EXPECT_EQ(Build(36, Msg::Silo), Msg::YouCanNotBuildInThisPlaceNow);  // the arena's
    // Place 3 is free, as the silo below shows. It is the second camp that is refused.
    EXPECT_EQ(Build(3, Msg::Camp), Msg::YouCanNotBuildThisKindOfBuildingMore);
    const int32_t room = player.resource().rice_max();
    EXPECT_EQ(Build(3, Msg::Silo), Msg::Success);
    Pass(10);
    EXPECT_GT(player.resource().rice_max(), room);
}

TEST_F(ServersTown, HeroesAreTrainedOneAfterTheOther) {
    Build(2, Msg::Camp);
    Pass(10);
    // The seconds for one hero, with the player's training speed counted in, as the server does
    // for the end times below.
    const int64_t piece = TimeFor(player, BuildingMstDataManager::Instance()->GetCampSettingMst(1)->Time,
                                  Msg::IncreaseCharacterTrainingSpeed) /
                          1000;
    const int32_t charas = player.chara_data_list_size(), recruits = player.resource().recruit();
    ASSERT_EQ(Order(2, 1, 3), Msg::Success);
    const int32_t cost = (recruits - player.resource().recruit()) / 3;
    EXPECT_GT(cost, 0);
    EXPECT_EQ(Take(2).result(), Msg::TaskIsNotFinishYet);
    EXPECT_EQ(Order(2, 2, 1), Msg::YouCanNotMakeDifferentObjInTheSameTime);

    Pass(piece);
    // Two are left to make; five shall be. What is finished isn't paid again.
    ASSERT_EQ(Order(2, 1, 5), Msg::Success);
    // One is finished and five are to come, which makes six. Three were paid at first, so three
    // more are paid now, and the end is five pieces away because the clock stands exactly at the
    // end of the first.
    EXPECT_EQ(At(2).task_value(), 6);
    EXPECT_EQ(player.resource().recruit(), recruits - 6 * cost);
    EXPECT_EQ(At(2).task_end_time(), now + 5 * piece * 1000);

    EXPECT_EQ(Take(2).making_chara_result_list_size(), 1);
    EXPECT_EQ(player.chara_data_list_size(), charas + 1);
    // The five that weren't begun or finished are paid back, so in the end one hero was paid for.
    ASSERT_EQ(Order(2, 1, 0), Msg::Success);  // enough
    EXPECT_EQ(At(2).task_id(), 0);
    EXPECT_EQ(At(2).task_end_time(), 0);
    EXPECT_EQ(player.resource().recruit(), recruits - cost);
}

TEST_F(ServersTown, BuildingsMoveWithAllThatTheyAre) {
    Build(2, Msg::Camp);
    Pass(10);
    Msg::MoveBuildingReq request;
    request.set_place_id(2);
    request.set_target_place_id(5);
    EXPECT_EQ(Ask<Msg::MoveBuildingAns>(request).result(), Msg::Success);
    EXPECT_FALSE(FindBuilding(player, 2));
    EXPECT_EQ(At(5).type(), Msg::Camp);
    // The target is still 5, where the camp stands now.
    request.set_place_id(1);
    EXPECT_EQ(Ask<Msg::MoveBuildingAns>(request).result(), Msg::YouCanNotBuildInThisPlaceNow);
}

}  // namespace
