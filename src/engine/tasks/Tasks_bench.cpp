// A frame with 1,000 tasks that wait, beside a bare loop that tests as many conditions.
#include <benchmark/benchmark.h>

#include "engine/base/AllocationCount.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {
namespace {

constexpr int Count = 1000;

void TickThousandWaitingTasks(benchmark::State& state) {
    FrameClock clock;
    TaskLoop loop(clock);
    int frame = 0;
    std::vector<Task<>> tasks;
    for (int i = 0; i < Count; ++i) {
        tasks.push_back([](const int& now) -> Task<> { co_await Until([&now] { return now < 0; }); }(frame));
    }
    uint64_t before = AllocationCount();
    for (auto _ : state) {
        ++frame;
        clock.BeginFrame(0.016f);
        loop.Tick();
    }
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(TickThousandWaitingTasks)->Unit(benchmark::kMicrosecond);

void TickThousandWaitingTasks_BareLoop(benchmark::State& state) {
    int frame = 0;
    std::vector<std::function<bool()>> conditions(Count, [&frame] { return frame < 0; });
    for (auto _ : state) {
        ++frame;
        for (const auto& condition : conditions) {
            bool isOver = condition();
            benchmark::DoNotOptimize(isOver);
        }
    }
}
BENCHMARK(TickThousandWaitingTasks_BareLoop)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
