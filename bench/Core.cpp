/*
 * Measures the engine's fixed costs per frame: waiting routines, an empty frame, idle components,
 * and building and destroying a tree of objects. Each engine benchmark makes its own headless
 * engine and does its setup before the timed loop, then steps frames of a sixtieth of a second.
 * The bare versions do comparable work with standard containers only. Where a thousand things are
 * handled per iteration, the item count turns the result into a cost for one.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/assets/Layout.h"

using namespace engine;

// What a frame costs, each measurement compared with a bare baseline.
namespace {

// The condition is never true, so the routine stays suspended and its test is the work that
// remains in each frame.
Routine Wait() {
    co_await Until([] { return false; });
}

void BareCalls(benchmark::State& state) {
    const std::vector<std::function<bool()>> tests(1000, [] { return false; });
    for (auto _ : state)
        for (const auto& test : tests) benchmark::DoNotOptimize(test());
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(BareCalls);

void WaitingRoutines(benchmark::State& state) {
    Engine engine({.headless = true});
    Component& owner = Object::Make("Owner").Add<Component>();
    for (int i = 0; i < 1000; ++i) owner.StartRoutine(Wait());
    for (auto _ : state) engine.Step(1.0 / 60);
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(WaitingRoutines);

void EmptyFrame(benchmark::State& state) {
    Engine engine({.headless = true});
    for (auto _ : state) engine.Step(1.0 / 60);
}
BENCHMARK(EmptyFrame);

void FrameWithIdleComponents(benchmark::State& state) {
    Engine engine({.headless = true});
    for (int i = 0; i < 10000; ++i) Object::Make("Idle").Add<Component>();
    // One frame runs untimed, so that whatever the first frame does for 10000 new components stays
    // out of the result.
    engine.Step(1.0 / 60);
    for (auto _ : state) engine.Step(1.0 / 60);
}
BENCHMARK(FrameWithIdleComponents);

struct Plain {
    std::string name;
    std::vector<std::unique_ptr<Plain>> children;
};

void BareTree(benchmark::State& state) {
    for (auto _ : state) {
        Plain top;
        // Plain holds unique_ptrs and can't be copied, so the temporary is moved into place. The
        // tree is also freed within the iteration, as the objects are in the benchmark below.
        for (int i = 0; i < 100; ++i) top.children.push_back(std::make_unique<Plain>(Plain{"Child", {}}));
        benchmark::DoNotOptimize(top);
    }
}
BENCHMARK(BareTree);

void TreeOfHundredObjects(benchmark::State& state) {
    Engine engine({.headless = true});
    std::string xml = "<Object name='Dialog'>";
    // Ten rows of nine cells and the dialog make 1 + 10 + 90 = 101 objects, as many nodes as
    // BareTree has with its top.
    for (int i = 0; i < 10; ++i) {
        xml += "<Object name='Row' anchor='stretch top' margin='4' size='0 40'>";
        for (int j = 0; j < 9; ++j) xml += "<Object name='Cell' anchor='left' pos='10 0' size='80 30'/>";
        xml += "</Object>";
    }
    const auto layout = Layout::Parse(xml + "</Object>", "bench");
    for (auto _ : state) {
        // The layout is parsed once outside the loop, so only instantiating and destroying count,
        // together with the frame that follows. EmptyFrame tells how much of the time is that
        // frame.
        layout->Instantiate()->Destroy();
        engine.Step(1.0 / 60);
    }
}
BENCHMARK(TreeOfHundredObjects);

}  // namespace
