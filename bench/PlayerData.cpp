/*
 * Fills a player with thousands of records through the same UpdateDirtyData call that takes in
 * protocol data, then times finding them by id. Owner does the filling, and LookUp asks for all
 * ids of one kind in a shuffled order and reports the time for one question. BareMap runs the same
 * LookUp on a plain hash map of shared pointers as the baseline. The last benchmark walks through
 * whole lists instead and counts allocations.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <numeric>
#include <random>
#include <unordered_map>

#include "bench/Allocations.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/Engine.h"
#include "engine/base/Log.h"

// What a look-up in the player's data costs, for a player who owns a lot.
namespace {

using namespace game;

// The same numbers size the data in Owner and the range of ids in LookUp, so each id asked for was
// put in beforehand.
constexpr int Characters = 2000, Equipment = 3000, Decks = 5, Items = 500, Buildings = 60, OtherPlayers = 300;

// An engine and a player with ids from 1 upwards in each list. The engine is declared first and so
// exists before the player is constructed and outlives it.
struct Owner {
    Owner() {
        // Logging is switched off before the player is set up, so that messages don't weigh on
        // what follows.
        engine::Log::SetEnabled(false);
        player.Init();
        Msg::PlayerData data;
        for (int id = 1; id <= Characters; ++id) {
            // add_ appends a message and mutable_ reaches the same one again by its index, which
            // is one less than the id because ids start at 1.
            data.add_chara_data_list()->set_id(id);
            data.mutable_chara_data_list(id - 1)->set_chara_mst_id(10000 + id);
        }
        for (int id = 1; id <= Equipment; ++id) {
            data.add_equip_data_list()->set_id(id);
            data.mutable_equip_data_list(id - 1)->set_equip_mst_id(id);
        }
        for (int id = 1; id <= Items; ++id) {
            data.add_item_data_list()->set_id(id);
            // Gives 1, 2, 0 in turn, so every third item has a num of 0.
            data.mutable_item_data_list(id - 1)->set_num(id % 3);
        }
        for (int id = 1; id <= Decks; ++id) data.add_deck_list()->set_id(id);
        for (int place = 1; place <= Buildings; ++place) data.add_building_list()->set_place_id(place);
        for (int id = 1; id <= OtherPlayers; ++id) data.add_follower_list()->set_vobid(id);
        player.UpdateDirtyData(data, SyncType::All, true);
    }
    engine::Engine engine{{.headless = true}};
    Player player;
};

// Ids from 1 to `count` as a screen may ask for them: in no order.
std::vector<int32_t> Shuffled(int count) {
    std::vector<int32_t> ids(count);
    std::iota(ids.begin(), ids.end(), 1);
    // The generator has its default seed, so the order is the same in every run and results stay
    // comparable.
    std::shuffle(ids.begin(), ids.end(), std::minstd_rand());
    return ids;
}

template <class Ask>
void LookUp(benchmark::State& state, int count, const Ask& ask) {
    const std::vector<int32_t> ids = Shuffled(count);
    for (auto _ : state)
        for (const int32_t id : ids) benchmark::DoNotOptimize(ask(id));
    state.SetItemsProcessed(state.iterations() * count);
}

void BareMap(benchmark::State& state) {
    std::unordered_map<int32_t, std::shared_ptr<int>> map;
    for (int id = 1; id <= Characters; ++id) map[id] = std::make_shared<int>(id);
    // Returns a copy of the shared pointer, so raising and lowering its count is part of the
    // baseline. The result of find isn't checked, which holds because LookUp stays within the ids
    // put in above.
    LookUp(state, Characters, [&](int32_t id) { return map.find(id)->second; });
}
BENCHMARK(BareMap);

void CharacterById(benchmark::State& state) {
    Owner owner;
    LookUp(state, Characters, [&](int32_t id) { return owner.player.CharaAttr->GetCharaDataById(id); });
}
BENCHMARK(CharacterById);

void EquipmentById(benchmark::State& state) {
    Owner owner;
    LookUp(state, Equipment, [&](int32_t id) { return owner.player.CharaAttr->GetEquipById(id); });
}
BENCHMARK(EquipmentById);

void DeckById(benchmark::State& state) {
    Owner owner;
    // With five decks an iteration is only five questions, yet the time per item can still be
    // compared with the others.
    LookUp(state, Decks, [&](int32_t id) { return owner.player.CharaAttr->GetDeckById(id); });
}
BENCHMARK(DeckById);

void ItemById(benchmark::State& state) {
    Owner owner;
    LookUp(state, Items, [&](int32_t id) { return owner.player.ItemAttr->GetItemById(id); });
}
BENCHMARK(ItemById);

void BuildingById(benchmark::State& state) {
    Owner owner;
    LookUp(state, Buildings, [&](int32_t id) { return owner.player.BuildingAttr->GetBuildingDataById(id); });
}
BENCHMARK(BuildingById);

void OtherPlayerById(benchmark::State& state) {
    Owner owner;
    LookUp(state, OtherPlayers,
           [&](int32_t id) { return owner.player.SocialAttr->SocialPlayerList.GetData(id); });
}
BENCHMARK(OtherPlayerById);

// Lists are views of what is there, so walking through them asks for no memory.
void WalkingThroughLists(benchmark::State& state) {
    Owner owner;
    const Player& player = owner.player;
    // Read after the owner is filled, so that filling isn't counted.
    const int64_t before = Allocations();
    for (auto _ : state) {
        // The sum makes the loops read a field of every entry, so the compiler can't drop them.
        int64_t sum = 0;
        for (const auto& chara : player.CharaAttr->CharaDataList.AllData()) sum += chara->Level;
        for (const auto& item : player.ItemAttr->GetItemListByType(Msg::Material)) sum += item->Num;
        for (const auto& other : player.SocialAttr->SocialPlayerList.AllData()) sum += other->IsFollower;
        for (const auto& deck : player.CharaAttr->GetDeckExList()) sum += deck->Id;
        benchmark::DoNotOptimize(sum);
    }
    // This is the total over all iterations and not an average, so even a single allocation shows
    // up.
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(WalkingThroughLists);

}  // namespace
