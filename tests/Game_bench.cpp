// The whole game: its start, step by step, and what a frame costs.
#include <benchmark/benchmark.h>

#include <ctime>

#include "GameFixture.h"
#include "engine/base/AllocationCount.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/core/scenes/SceneLoadController.h"

namespace {

using Features::Level::CollectableType;

double ProcessorSeconds() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// From nothing to the first frame of a level that can be played. The limit is 0.3 s.
void StartTheGame(benchmark::State& state) {
    auto& report = Infrastructure::AppLoggerService::I();
    report.SetEnabled(true);
    for (auto _ : state) {
        double before = ProcessorSeconds();
        report.BeginLoadingTimer();
        report.StartInitTimer();
        GameFixture game;
        game.UntilScene("2_game");
        state.SetIterationTime(ProcessorSeconds() - before);
    }
    report.PrintAppLoadLogIntoConsole();
    report.SetEnabled(false);
}
BENCHMARK(StartTheGame)->Iterations(5)->Unit(benchmark::kMillisecond)->UseManualTime();

// Runs frames and tells the slowest beside their mean.
template <class Frame>
void MeasureFrames(benchmark::State& state, Frame frame) {
    std::vector<double> times;
    times.reserve(state.max_iterations);
    uint64_t allocations = Engine::AllocationCount();
    for (auto _ : state) {
        double before = ProcessorSeconds();
        frame();
        times.push_back(ProcessorSeconds() - before);
        state.SetIterationTime(times.back());
    }
    state.counters["allocations"] = static_cast<double>(Engine::AllocationCount() - allocations);
    std::ranges::sort(times);
    state.counters["99of100_us"] = times[times.size() * 99 / 100] * 1e6;
    state.counters["slowest_us"] = times.back() * 1e6;
}

// 600 things, and a hole that eats its way through them. Limits: 1 ms, and 4 ms for 99 frames of 100.
void LevelFrame(benchmark::State& state) {
    GameFixture game(
        1, {.things = {{CollectableType::BlueberrySmile, 300}, {CollectableType::StrawberrySmile, 300}},
            .seconds = 1000});
    game.UntilScene("2_game");
    int frame = 0;
    const char* directions[] = {"0 1", "1 0.1", "0 -1", "1 0.1"};
    MeasureFrames(state, [&] {
        if (frame % 240 == 0) game.Do(std::string("stick ") + directions[frame / 240 % 4]);
        ++frame;
        game.Game().RunFrame(1 / 60.0f);
    });
}
BENCHMARK(LevelFrame)->Iterations(3000)->Unit(benchmark::kMicrosecond)->UseManualTime();

// Nothing happens in the menu. The limit is 0.2 ms.
void IdleMenuFrame(benchmark::State& state) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Service<Infrastructure::SceneLoadController>().LoadMetaScene();
    game.UntilScene("1_meta");
    game.Run(3);
    MeasureFrames(state, [&] { game.Game().RunFrame(1 / 60.0f); });
}
BENCHMARK(IdleMenuFrame)->Iterations(3000)->Unit(benchmark::kMicrosecond)->UseManualTime();

// A frame of the level with its picture, in software.
void DrawnLevelFrame(benchmark::State& state) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(3);
    game.Game().TakePicture();
    for (auto _ : state) {
        game.Game().RunFrame(1 / 60.0f);
        benchmark::DoNotOptimize(game.Game().TakePicture());
    }
}
BENCHMARK(DrawnLevelFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
