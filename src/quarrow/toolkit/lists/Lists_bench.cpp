// A frame of scrolling through a thousand rows, beside the same through thirty, and the list's first frame.
#include <benchmark/benchmark.h>

#include "engine/base/AllocationCount.h"
#include "quarrow/toolkit/lists/ListFixture.h"

namespace Infrastructure {
namespace {

void ScrollList(benchmark::State& state) {
    ListFixture screen(static_cast<int>(state.range(0)));
    ScrollElementList<int>& list = screen.list;
    float way = list.ElementsRoot().Rectangle().Size().y - list.ViewportHeight();
    float at = 0, step = 17;
    auto frame = [&] {
        if (at + step < 0 || at + step > std::min(way, 3000.0f)) step = -step;
        list.ElementsRoot().Rectangle().SetAnchoredPosition({0, at += step});
        screen.Frame();
        benchmark::DoNotOptimize(&screen.ui.Compose());
    };
    for (int i = 0; i < 500; ++i) frame();
    uint64_t before = Engine::AllocationCount();
    for (auto _ : state) frame();
    state.counters["allocations"] = static_cast<double>(Engine::AllocationCount() - before);
}
BENCHMARK(ScrollList)->Arg(30)->Arg(1000)->Unit(benchmark::kMicrosecond);

void OpenList(benchmark::State& state) {
    for (auto _ : state) {
        ListFixture screen(static_cast<int>(state.range(0)));
        screen.Frame();
        benchmark::DoNotOptimize(&screen.ui.Compose());
    }
}
BENCHMARK(OpenList)->Arg(0)->Arg(30)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Infrastructure
