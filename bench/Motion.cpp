/*
 * Measures frames in which many things move at once: tweens, sequences, particles, figures and
 * animators. The engine benchmarks set up their things and then hand over to StepFrames, which
 * warms up, steps the timed frames and reports allocations and the time per thing. That only gives
 * a steady result if the number of moving things stays level, so durations are very long or
 * motions loop. The bare loops do similar arithmetic on plain vectors, with the same number of
 * things as the benchmark they are compared with.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/Engine.h"
#include "engine/assets/Layout.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"

using namespace engine;

// What moving things cost a frame, each compared with the same work in a bare loop.
namespace {

constexpr double Frame = 1.0 / 60;

// Steps frames in which nothing begins or ends, and counts what they allocate.
void StepFrames(benchmark::State& state, Engine& engine, int things) {
    // These frames take the work of starting out of both the time and the allocation count, which
    // is read only afterwards.
    for (int i = 0; i < 5; ++i) engine.Step(Frame);
    const int64_t before = Allocations();
    for (auto _ : state) engine.Step(Frame);
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
    state.SetItemsProcessed(state.iterations() * things);
}

void BareMoves(benchmark::State& state) {
    std::vector<Vec2> places(1000);
    float time = 0;
    for (auto _ : state) {
        time += 0.0001f;
        // The time moves on in each iteration, so the eased value has to be worked out again; it
        // is the same for all places.
        for (Vec2& place : places) place = Lerp(Vec2{0, 0}, Vec2{100, 100}, EaseValue(Ease::OutQuad, time));
        benchmark::DoNotOptimize(places.data());
    }
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(BareMoves);

void RunningTweens(benchmark::State& state) {
    Engine engine({.headless = true});
    // At a sixtieth per step, a duration of 1e6 takes 60 million steps, so no tween ends while it
    // is measured.
    for (int i = 0; i < 1000; ++i) Tweens::Move(Object::Make("Moved"), {100, 100}, 1e6f);
    StepFrames(state, engine, 1000);
}
BENCHMARK(RunningTweens);

void RunningSequences(benchmark::State& state) {
    Engine engine({.headless = true});
    for (int i = 0; i < 100; ++i) {
        Sequence sequence;
        for (int j = 0; j < 10; ++j) {
            Object& object = Object::Make("Moved");
            // The capture refers to the Object itself and not to the loop's local name, so it
            // stays valid after this turn of the loop, as long as the object lives.
            sequence.Join(Tweens::Move(object, {100, 100}, 1)).OnUpdate([&object] {
                benchmark::DoNotOptimize(object);
            });
        }
        // The tweens last only 1, which is 60 steps, so without looping they would finish early in
        // the measurement. The 100 sequences of 10 tweens give the 1000 things passed on below.
        sequence.SetLoops(-1, LoopType::BackAndForth);
    }
    StepFrames(state, engine, 1000);
}
BENCHMARK(RunningSequences);

void BareParticles(benchmark::State& state) {
    struct Particle {
        Vec2 position, velocity;
        float age, angle;
    };
    std::vector<Particle> particles(2000);
    for (auto _ : state) {
        for (Particle& particle : particles) {
            particle.age += 0.016f;
            // The velocity changes first and the new one moves the particle. None dies here, so
            // the baseline has no cost for births or removals.
            particle.velocity = particle.velocity * 0.99f + Vec2{0, -1};
            particle.position += particle.velocity * 0.016f;
            particle.angle += 1;
        }
        benchmark::DoNotOptimize(particles.data());
    }
    state.SetItemsProcessed(state.iterations() * 2000);
}
BENCHMARK(BareParticles);

void LiveParticles(benchmark::State& state) {
    Engine engine({.headless = true});
    for (int i = 0; i < 10; ++i) {
        Particles& particles = Object::Make("Effect").Add<Particles>();
        particles.SetEmitter(
            Emitter::Parse("duration 1 loop\nrate 400\nlife 0.5\nspeed 100 200\nturn 90\n"
                           "pull 0 -300\ndrag 1\nscale 0:1 1:0"));
        particles.Play();
    }
    // Particles need half a second, 30 frames, before as many die as are born. Sixty frames go
    // past that point and through one whole duration of the emitter.
    for (int i = 0; i < 60; ++i) engine.Step(Frame);
    StepFrames(state, engine, 2000);
}
BENCHMARK(LiveParticles);

void MovingFigures(benchmark::State& state) {
    Engine engine({.headless = true});
    for (int i = 0; i < 10; ++i) {
        Figure& figure = Object::Make("Figure").Add<Figure>();
        figure.LoadFigure("Hero");
        figure.Play("idle", true);
    }
    StepFrames(state, engine, 10);
}
BENCHMARK(MovingFigures);

void PlayingAnimators(benchmark::State& state) {
    Engine engine({.headless = true});
    const auto layout =
        Layout::Parse("<Object component='Animator'><Image name='A'/><Object name='B'/></Object>", "bench");
    // The tracks name A and B, so these must match the children in the layout above. The state
    // loops and therefore goes on for as long as it is measured.
    const auto motion = Motion::Parse(
        "state Wait loop\n. scale 0:1 1:2\nA y 0:0 0.5:10 1:0\nA alpha 0:0 1:1\nB rotation 0:0 1:360");
    // All 100 animators share one parsed layout and one motion; only the instances are separate.
    for (int i = 0; i < 100; ++i) {
        Animator& animator = *layout->Instantiate()->Get<Animator>();
        animator.SetMotion(motion);
        animator.Play("Wait");
    }
    StepFrames(state, engine, 100);
}
BENCHMARK(PlayingAnimators);

}  // namespace
