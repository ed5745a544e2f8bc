#include <benchmark/benchmark.h>

#include "quarrow/gameplay/CrowdedTable.h"

namespace Features::Level {
namespace {

// A whole frame of a level, drawing aside, while the hole eats its way over the table.
void LevelFrame(benchmark::State& state) {
    LevelFixture level(CrowdedTable(static_cast<int>(state.range(0)), 1));
    float edge = level.source.TableEdge();
    Engine::Vec2 way(0.6f, 1);
    for (auto _ : state) {
        Engine::Vec3 place = level.Get<CharacterManager>().GetPosition();
        if (std::abs(place.x) > edge - 4 && place.x * way.x > 0) way.x = -way.x;
        if (std::abs(place.z) > edge - 4 && place.z * way.y > 0) way.y = -way.y;
        level.input.MovementJoystick().Tilt(way);
        level.Frame();
    }
    state.counters["eaten"] = static_cast<double>(level.eaten.size());
}
BENCHMARK(LevelFrame)->Arg(600)->Arg(2000)->Iterations(3000)->Unit(benchmark::kMillisecond);

void StartLevel(benchmark::State& state) {
    LevelFixture::Settings settings = CrowdedTable(600, 1);
    for (auto _ : state) LevelFixture level(settings);
}
BENCHMARK(StartLevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Features::Level
