#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "data/masterdata/MstDataManager.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/objects/Object.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/HeadlessBattleScreen.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/battle/ZibuSkillController.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuManager.h"
#include "game/sound/SonqSoundManager.h"
#include "localserver/Accounts.h"

using namespace game;

// A quest of three waves that plays itself without a picture, compared with as many frames in which a routine
// only waits, as the battle's does between its moves.
namespace {

constexpr double Frame = 1.0 / 60;

// The device's clock, at the frames' pace: so sounds end while the battle goes on, as they do for a player.
struct FrameTime : engine::TimeSource {
    int64_t UtcMilliseconds() override { return static_cast<int64_t>(now * 1000); }
    int UtcOffsetSeconds(int64_t) override { return 0; }
    double Seconds() override { return now; }
    double now = 1e9;
};

// An empty folder for what the game writes and downloads.
std::filesystem::path FreshData() {
    namespace fs = std::filesystem;
    const fs::path data = fs::temp_directory_path() / "hexhaven-benchmark";
    fs::remove_all(data);
    fs::create_directories(data);
    return data;
}

struct Quest {
    Quest() {
        engine::Clock::Use(time);
        engine::Log::SetEnabled(false);
        const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                             "content-server/Production/MasterData";
        engine::Object::Make("Parameters").Add<ParameterManager>();
        std::filesystem::create_directories(ParameterManager::MasterDataPath());
        std::filesystem::copy(content, ParameterManager::MasterDataPath());
        engine::Object::Make("MasterData").Add<MstDataManager>().LoadMstData();
        engine::Object::Make("Session").Add<PlayerManager>();
        engine::Object::Make("Sound").Add<SonqSoundManager>();
        PlayerManager::Player()->UpdateDirtyData(localserver::NewPlayer(7, 0), SyncType::All, true);
        ParameterManager::Instance()->EnterPuzzleParameter.Reset();
        ParameterManager::Instance()->EnterPuzzleParameter.QuestId = 102;  // the first with three waves
    }
    ~Quest() { engine::Clock::Use(nullptr); }
    void Step() {
        time->now += Frame;
        engine.Step(Frame);
    }
    // The frames until the last wave is won.
    int Play() {
        engine::Random::Seed(5);
        ZibuCache::Allocate();
        engine::Object& root = engine::Object::Make("Battle");
        root.SetActive(false);
        root.Add<HeadlessBattleScreen>();
        root.Add<ZibuManager>();
        root.Add<ZibuCombatManager>();
        root.Add<ZibuSkillController>();
        root.Add<ZibuItemController>();
        auto& battle = root.Add<ZibuPanelController>();
        root.SetActive(true);
        int frames = 0;
        while (!battle.IsAcceptInput()) Step();
        battle.SetAutoplay(true);
        const auto start = std::chrono::steady_clock::now();
        for (; !battle.IsQuestOver(); ++frames) Step();
        seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        root.Destroy();
        Step();
        ZibuCache::Free();
        return frames;
    }
    std::shared_ptr<FrameTime> time = std::make_shared<FrameTime>();
    engine::Engine engine{{.headless = true, .data = FreshData()}};
    double seconds = 0;  // of the last battle, without its opening
};

engine::Routine Wait() { co_await engine::Seconds(1e9f); }

// `ratio` compares the battle with the empty frames. The two are measured in turns, so that a busy machine
// slows both.
void BattleOfThreeWaves(benchmark::State& state) {
    Quest quest;
    auto& owner = engine::Object::Make("Owner").Add<engine::Component>();
    double battles = 0, emptyFrames = 0;
    int frames = 0;
    for (auto _ : state) {
        frames = quest.Play();
        state.SetIterationTime(quest.seconds);
        battles += quest.seconds;

        owner.StartRoutine(Wait());
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < frames; ++i) quest.Step();
        emptyFrames += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        owner.StopRoutines();
    }
    state.counters["frames"] = frames;
    state.counters["ratio"] = battles / emptyFrames;
}
BENCHMARK(BattleOfThreeWaves)->Unit(benchmark::kMicrosecond)->UseManualTime();

}  // namespace
