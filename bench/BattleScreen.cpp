/*
 * Times single frames of a crowded battle screen, and beside them frames with only bare particle
 * effects. Both start a new burst every `Wave` frames with the timer stopped, so the timed part is
 * what it costs to keep the effects going. The full version also moves the pieces and counts the
 * memory requests of its timed frames.
 */
#include <benchmark/benchmark.h>

#include "app/GameClasses.h"
#include "bench/Allocations.h"
#include "engine/Engine.h"
#include "engine/assets/Layout.h"
#include "game/battlescreen/EnemyDisplay.h"
#include "game/battlescreen/ZibuEffectController.h"

using namespace game;

// The fullest moment of a battle: blows hail down on five enemies while pieces fall.
namespace {

constexpr double Frame = 1.0 / 60;
constexpr int Wave = 20;  // frames between one hail of blows and the next

// The same particles and pictures, as they would fly without any battle.
void BareEffects(benchmark::State& state) {
    engine::Engine engine({.headless = true});
    engine::Object& parent = engine::Object::Make("Effects");
    // Ten, as many as the hit effects that each wave of the full benchmark begins.
    for (int i = 0; i < 10; ++i) engine::Instantiate("effect/BurstFire", &parent);
    int frame = 0;
    for (auto _ : state) {
        // True for the first frame and then for every twentieth, so that the effects never run
        // out, however many iterations there are.
        if (frame++ % Wave == 0) {
            state.PauseTiming();
            for (auto* particles : parent.GetAllBelow<engine::Particles>()) particles->PlayAlone();
            state.ResumeTiming();
        }
        engine.Step(Frame);
    }
}
BENCHMARK(BareEffects);

void FullestMoment(benchmark::State& state) {
    engine::Engine engine({.headless = true});
    AddGameClasses();
    // The controller is built from a small layout of its own, so no whole battle scene is needed.
    // AddGameClasses has to come first, as the layout names a game class.
    engine::Object& root = *engine::Layout::Parse(
                                "<ZibuEffectController><Canvas name='_effectContainer' inWorld='true'/>"
                                "<Canvas name='Places'/></ZibuEffectController>",
                                "bench")
                                ->Instantiate();
    auto& effects = *root.Get<ZibuEffectController>();
    engine::Object* places = root.Find("Places");
    std::vector<EnemyDisplay*> enemies;
    for (int i = 0; i < 5; ++i)
        enemies.push_back(engine::Instantiate("battle/EnemyDisplay", places)->Get<EnemyDisplay>());
    std::vector<engine::Object*> pieces;
    for (int i = 0; i < 35; ++i)
        pieces.push_back(engine::Layout::Parse("<Image size='82 82'/>", "piece")->Instantiate(places));

    int frame = 0;
    int64_t allocated = 0;
    for (auto _ : state) {
        // `frame` goes up only in the timed part below, so the first wave comes before any frame
        // is measured.
        if (frame % Wave == 0) {
            state.PauseTiming();
            for (int i = 0; i < 10; ++i)
                effects.BeginHitEffect(false, i % 2 == 0, Constants::ATTRIBUTE_POOL[i % 5], {});
            // Thirty numbers over five enemies make six for each; the third argument runs through
            // -1, 0 and 1.
            for (int i = 0; i < 30; ++i) enemies[i % 5]->ShowDamageText(123, i % 3 - 1, false, false, false);
            // The first step after the blows is left out of the timing, and so is what it does to
            // set them up.
            engine.Step(Frame);
            state.ResumeTiming();
        }
        const int64_t before = Allocations();
        ++frame;
        // Seven columns, 82 apart like the width of a piece. Each piece moves by one unit a frame
        // and jumps back after sixty, so every piece has a new position in every frame.
        for (int i = 0; i < 35; ++i)
            pieces[i]->place.SetPosition(
                {static_cast<float>(i % 7) * 82, static_cast<float>(frame % 60 + i)});
        engine.Step(Frame);
        // The first ten waves, up to frame 200, aren't counted: memory that is asked for once and
        // then used again would blur the number for a steady battle.
        if (frame > 10 * Wave) allocated += Allocations() - before;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocated), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FullestMoment);

}  // namespace
