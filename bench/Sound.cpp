#include "engine/sound/Sound.h"

#include <benchmark/benchmark.h>

#include <list>

#include "engine/Engine.h"
#include "engine/sound/SoundBank.h"
#include "engine/system/Files.h"

using namespace engine;

// Posting an event without a sound device, compared with keeping the same callback in a list. Both with the
// frames that clear them away.
namespace {

constexpr int PostsPerFrame = 20;

void BareCallbackKept(benchmark::State& state) {
    std::list<std::function<void()>> kept;
    int ended = 0;
    for (auto _ : state) {
        for (int i = 0; i < PostsPerFrame; ++i) kept.emplace_back([&] { ++ended; });
        for (const auto& callback : kept) callback();
        kept.clear();
    }
    state.SetItemsProcessed(state.iterations() * PostsPerFrame);
}
BENCHMARK(BareCallbackKept);

void PostInSilence(benchmark::State& state) {
    Engine engine({.headless = true});
    const auto folder = std::filesystem::temp_directory_path() / "hexhaven-bench";
    // An empty WAV: its event ends in the next frame.
    const std::string wav(
        "RIFF\x24\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x80\x3e\0\0\2\0\x10\0data\0\0\0\0", 44);
    Files::Write(folder / "UI.bnk", SoundBank::Write({{"Play_tap", {{"tap"}}}}, {{"tap", wav}}));
    Sound::AddFolder(folder);
    if (!Sound::LoadBank("UI")) state.SkipWithError("no bank");
    const Sound::Emitter emitter = Sound::AddEmitter("SE");
    int ended = 0;
    for (auto _ : state) {
        for (int i = 0; i < PostsPerFrame; ++i) Sound::Post(SoundIdOf("Play_tap"), emitter, [&] { ++ended; });
        engine.Step(1.0 / 60);
    }
    if (ended == 0) state.SkipWithError("no notice came");
    state.SetItemsProcessed(state.iterations() * PostsPerFrame);
    std::filesystem::remove_all(folder);
}
BENCHMARK(PostInSilence);

}  // namespace
