// The whole game: its start, step by step, and what a frame costs.
#include <benchmark/benchmark.h>

#include <ctime>

#include "GameFixture.h"
#include "engine/base/AllocationCount.h"
#include "engine/ui/Joystick.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

using Features::Level::CollectableType;

double ProcessorSeconds(clockid_t clock = CLOCK_PROCESS_CPUTIME_ID) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// From nothing to the first frame of a level that can be played, without pictures. The limit is 0.3 s.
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

// The same with everything that the player sees meanwhile. Counts the main thread alone, as others draw in software
// what a phone's graphics card draws. The limit is 0.25 s.
void StartTheGameWithPictures(benchmark::State& state) {
    for (auto _ : state) {
        const double before = ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID);
        GameFixture game;
        auto isPlayable = [&] {
            Engine::Scope* services = game.Game().Services();
            return services && services->Resolve<Infrastructure::SceneLoadController>().IsGameSceneActive() &&
                   !services->Resolve<Infrastructure::LoadScreenUI>().IsOpened();
        };
        while (!isPlayable()) {
            game.Game().RunFrame(1 / 60.0f);
            benchmark::DoNotOptimize(game.Game().TakePicture());
        }
        state.SetIterationTime(ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID) - before);
    }
}
BENCHMARK(StartTheGameWithPictures)->Iterations(5)->Unit(benchmark::kMillisecond)->UseManualTime();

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
    const std::vector<CollectableType> kinds = {CollectableType::BlueberrySmile,
                                                CollectableType::StrawberrySmile};
    GameFixture game(1, {.things = {{kinds[0], 300}, {kinds[1], 300}}, .tasks = kinds, .seconds = 1000});
    game.UntilScene("2_game");
    // Out from the middle in a spiral, each round beside the last.
    float way = 1, angle = 0;
    MeasureFrames(state, [&] {
        way += 0.08f;
        angle += 0.08f / std::sqrt(way * 0.5f);
        game.Service<Infrastructure::InputService>().MovementJoystick().Tilt(
            {std::cos(angle), std::sin(angle)});
        game.Game().RunFrame(1 / 60.0f);
    });
    Engine::JsonValue tasks(game.Do("state")["tasks"]);
    state.counters["eaten"] = 600 - tasks["BlueberrySmile"].AsInt() - tasks["StrawberrySmile"].AsInt();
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
