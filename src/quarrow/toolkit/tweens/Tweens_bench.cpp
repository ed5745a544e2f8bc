// A frame with 1,000 running tweens, beside a bare loop that does the same sums on plain arrays. The limit is
// 50 us, and no allocation.
#include <benchmark/benchmark.h>

#include "engine/base/AllocationCount.h"
#include "quarrow/toolkit/tweens/TweenFixture.h"

namespace Infrastructure {
namespace {

using Engine::Vec3;

constexpr int Count = 1000;
constexpr float FrameTime = 0.016f;
constexpr float Duration = 100000;  // longer than any run, with a value that changes in every frame

void TickThousandTweens(benchmark::State& state) {
    TweenFixture game;
    for (int i = 0; i < Count; ++i) {
        Engine::Transform& target = game.root.AddRectChild("Thing").GetTransform();
        BroTween::Scale(target, Vec3(0), Vec3(Duration), Duration).SetEase(Ease::OutQuad).Play();
    }
    game.clock.BeginFrame(FrameTime);
    game.tweens.Tick();
    uint64_t before = Engine::AllocationCount();
    for (auto _ : state) game.tweens.Tick();
    state.counters["allocations"] = static_cast<double>(Engine::AllocationCount() - before);
}
BENCHMARK(TickThousandTweens)->Unit(benchmark::kMicrosecond);

void TickThousandTweens_BareLoop(benchmark::State& state) {
    struct Value {
        Vec3 from{0}, to{Duration};
        float time = 0;
    };
    std::vector<Value> values(Count);
    std::vector<Vec3> targets(Count);
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i) {
            Value& value = values[i];
            value.time += FrameTime;
            float t = std::clamp(value.time / Duration, 0.0f, 1.0f);
            targets[i] = value.from + (value.to - value.from) * (t * (2 - t));
        }
        benchmark::DoNotOptimize(targets.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(TickThousandTweens_BareLoop)->Unit(benchmark::kMicrosecond);

// Three tweens and two calls on a timeline, played to their end: what each press, toast or flying icon costs.
void PlayASequence(benchmark::State& state) {
    TweenFixture game;
    Engine::Transform& target = game.root.AddRectChild("Thing").GetTransform();
    int calls = 0;
    auto play = [&] {
        BroTween::Sequence()
            .AppendCallback([&calls] { ++calls; })
            .Append(BroTween::Scale(target, Vec3(0), Vec3(1), 0.01f).SetEase(Ease::OutBack))
            .Append(BroTween::PositionLocal(target, Vec3(0), Vec3(1), 0.01f))
            .Append(BroTween::ShakePosition(target, {.strength = Vec3(1), .duration = 0.01f}))
            .AppendCallback([&calls] { ++calls; })
            .Play();
        for (int i = 0; i < 4; ++i) game.tweens.Tick();
    };
    game.clock.BeginFrame(FrameTime);
    for (int i = 0; i < 100; ++i) play();
    uint64_t before = Engine::AllocationCount();
    for (auto _ : state) play();
    state.counters["allocations"] = static_cast<double>(Engine::AllocationCount() - before);
}
BENCHMARK(PlayASequence)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Infrastructure
