#pragma once

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/Login.pb.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

// A player in his town, with the buildings that a test needs.
class InTown : public GameFixture {
protected:
    static game::BuildingManager& town() { return *game::BuildingManager::Instance(); }
    static game::BuildingGrid& place(int32_t id) { return *town().GetBuildingGrid(id); }
    static const game::Player& player() { return *game::PlayerManager::Player(); }

    // Adds a finished building, as if the player had had it since the login.
    void OwnsBuilding(int32_t id, Msg::BuildingType type,
                      const std::function<void(Msg::BuildingData&)>& change = {}) {
        Has([&](Msg::PlayerData& record) {
            Msg::BuildingData& building = *record.add_building_list();
            building.set_place_id(id);
            building.set_type(type);
            building.set_level(1);
            if (change) change(building);
        });
        ASSERT_NE(game::BuildingUtility::GetBuildingData(id), nullptr);
        place(id).Reset();
    }
    // Changes the player's data on the server, and sends them to the client at once.
    void Has(const std::function<void(Msg::PlayerData&)>& change) {
        servers.Game()->Change(player().VobId, change);
        const auto sync = game::WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
        ASSERT_TRUE(driver.RunUntil([&] { return sync->IsDone; }));
    }
};
