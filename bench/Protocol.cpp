/*
 * Times the two halves of talking to a server: turning a large answer into packages and back, and
 * merging received data into the player. The Player function makes the messages for both. The
 * first baseline does serializing, LZ4 and parsing by hand, while CutAndJoin sends the same answer
 * through CutIntoPackages and PackageReader. The sync benchmarks go through Session, which holds
 * an engine and a PlayerManager, and compare an idle update, a full sync and a small one.
 */
#include <benchmark/benchmark.h>
#include <lz4.h>

#include "data/protocol/MsgHelper.h"
#include "data/protocol/Packages.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/objects/Object.h"

using namespace game;

// What the connection and the mirror cost, each compared with the bare work that can't be avoided.
namespace {

// Builds records with ids from 1, or from 20001 for items, so ids within a list are distinct. The
// other values come from the index by remainders: character 301 gets chara_mst_id 2 and level 61.
Msg::PlayerData Player(int charas, int equips, int items) {
    Msg::PlayerData data;
    for (int i = 1; i <= charas; ++i) {
        auto& chara = *data.add_chara_data_list();
        chara.set_dirty_flag(1598);
        chara.set_id(i);
        chara.set_chara_mst_id(i % 300 + 1);
        chara.set_level(i % 80);
        chara.set_exp(i * 37);
        chara.set_skill_level(i % 9);
    }
    for (int i = 1; i <= equips; ++i) {
        auto& equip = *data.add_equip_data_list();
        equip.set_dirty_flag(1054);
        equip.set_id(i);
        equip.set_equip_mst_id(i % 200 + 1);
        equip.set_level(i % 50);
        equip.set_exp(i * 11);
    }
    for (int i = 1; i <= items; ++i) {
        auto& item = *data.add_item_data_list();
        item.set_dirty_flag(18);
        item.set_id(20000 + i);
        item.set_num(i);
    }
    return data;
}

// A full answer of about 100 KB.
Msg::LoginRequireFullPlayerDataAns LargeAnswer() {
    Msg::LoginRequireFullPlayerDataAns answer;
    *answer.mutable_player_data() = Player(2200, 3000, 500);
    return answer;
}

void SerializeCompressAndParseAlone(benchmark::State& state) {
    const auto answer = LargeAnswer();
    for (auto _ : state) {
        const std::string bytes = answer.SerializeAsString();
        std::string back(bytes.size(), '\0');
        char block[PackageDefine::PackageDataMaxSize];
        // Each block is compressed by itself and unpacked to the same offset in `back`, so the
        // whole text is there again when the loop ends. The last block may be shorter, which the
        // minimum takes care of.
        for (size_t at = 0; at < bytes.size(); at += PackageDefine::PackageDataBlockSize) {
            const int size =
                static_cast<int>(std::min(PackageDefine::PackageDataBlockSize, bytes.size() - at));
            const int compressed = LZ4_compress_default(bytes.data() + at, block, size, sizeof block);
            LZ4_decompress_safe(block, back.data() + at, compressed, size);
        }
        Msg::LoginRequireFullPlayerDataAns parsed;
        benchmark::DoNotOptimize(parsed.ParseFromString(back));
        // Shows the serialized size before compression beside the result.
        state.SetLabel(std::to_string(bytes.size() / 1000) + " KB");
    }
}
BENCHMARK(SerializeCompressAndParseAlone)->Unit(benchmark::kMicrosecond);

void CutAndJoin(benchmark::State& state) {
    const auto answer = LargeAnswer();
    // One reader serves all iterations, as it would on a lasting connection. Each package goes to
    // it as soon as it is cut, and Next then takes out the joined message.
    PackageReader reader;
    for (auto _ : state) {
        CutIntoPackages(answer, Msg::LoginRequireFullPlayerDataAnsType,
                        [&](std::string package) { reader.Receive(package); });
        benchmark::DoNotOptimize(reader.Next());
    }
}
BENCHMARK(CutAndJoin)->Unit(benchmark::kMicrosecond);

// The engine is a member and is ready before the constructor's body makes the PlayerManager
// object, whose player the benchmarks then use.
class Session {
public:
    Session() {
        engine::Log::SetEnabled(false);
        engine::Object::Make("PlayerManager").Add<PlayerManager>();
    }
    // The type needs its namespace, because the function named Player above hides it here.
    game::Player& Get() { return *PlayerManager::Player(); }

private:
    engine::Engine engine_{{.headless = true}};
};

void IdleFrame(benchmark::State& state) {
    Session session;
    // Only the player's own update is timed; the engine isn't stepped, and no data has been
    // synced.
    for (auto _ : state) session.Get().Update();
}
BENCHMARK(IdleFrame);

void FullSync(benchmark::State& state) {
    Session session;
    const Msg::PlayerData data = Player(2000, 3000, 500);
    // The first iteration meets a player without these records; later ones bring the same ids and
    // values again.
    for (auto _ : state) session.Get().UpdateDirtyData(data, SyncType::All, true);
}
BENCHMARK(FullSync)->Unit(benchmark::kMicrosecond);

void SyncOfFiveRecords(benchmark::State& state) {
    Session session;
    session.Get().UpdateDirtyData(Player(2000, 3000, 500), SyncType::All, true);
    // Three characters, one piece of equipment and the base data make the five records. Their ids
    // are already among those of the full sync above, so they meet existing entries.
    Msg::PlayerData data = Player(3, 1, 0);
    data.mutable_base_data()->set_dirty_flag(2);
    for (auto _ : state) {
        // Runs through 1 to 50 and then back to 1, so the level differs from the last one in every
        // iteration.
        data.mutable_base_data()->set_level(data.base_data().level() % 50 + 1);
        session.Get().UpdateDirtyData(data, SyncType::ClientServerTrust | SyncType::ServerTrust, false);
    }
}
BENCHMARK(SyncOfFiveRecords)->Unit(benchmark::kMicrosecond);

}  // namespace
