#include "engine/render/WorldRenderer.h"

#include <benchmark/benchmark.h>

#include "engine/assets/ContentFolder.h"

namespace Engine {
namespace {

// A table laid closely with thirty kinds in turn, seen as the player sees it: some 200 things in 540 x 960
// pixels.
struct LaidTable {
    LaidTable() {
        const std::vector<Model>& models = library.Models();
        size_t next = 0;
        for (float z = -10; z < 22; z += 1.35f) {
            for (float x = -10; x < 10; x += 1.35f) {
                if (glm::length(Vec2(x, z)) < 2.2f) continue;
                things.emplace_back(world, models[next++ % 30]);
                things.back().SetPose({x, 0, z}, FromEuler({0, x * z * 40, 0}), Vec3(1.2f));
            }
        }
        auto floor = std::make_shared<Mesh>();
        for (Vec2 corner : {Vec2(-30, -30), Vec2(30, -30), Vec2(-30, 30), Vec2(30, 30)}) {
            floor->vertices.push_back({{corner.x, 0, corner.y}, {0, 1, 0}, {}});
        }
        floor->indices = {0, 1, 2, 1, 3, 2};
        auto pattern = std::make_shared<Picture>(256, 256);
        std::fill(pattern->rgba.begin(), pattern->rgba.end(), uint8_t{240});
        ground = RenderSurface(world, floor,
                               {.color = Color::Rgb(0x93DBFA), .pattern = pattern, .hasOpening = true});
        world.opening = {.radius = 1.5f};
        view.camera = {
            .position = {0, 16.5f, -8.6f}, .rotation = FromEuler({62.5f, 0, 0}), .screen = {540, 960}};
        Draw(world);  // uploads everything
    }
    void Draw(const RenderWorld& shown) {
        graphics->Begin({});
        renderer.Draw(shown, view, *graphics);
        graphics->Present();
    }

    std::unique_ptr<GraphicsContext> graphics = GraphicsContext::Offscreen(540, 960);
    ModelLibrary library = ModelLibrary::In(ContentFolder::BesideProgram());
    WorldRenderer renderer{library};
    RenderWorld world;
    std::vector<RenderProp> things;
    RenderSurface ground;
    RenderView view;
};

// In software, as on a machine without a graphics card.
void DrawTableInSoftware(benchmark::State& state) {
    LaidTable table;
    table.view.smoothEdges = state.range(0) != 0;
    table.Draw(table.world);
    for (auto _ : state) table.Draw(table.world);
    state.counters["things"] = table.renderer.DrawnProps();
}
BENCHMARK(DrawTableInSoftware)
    ->ArgName("smooth")
    ->Arg(1)
    ->Arg(0)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

// What the driver takes for the same picture with nothing in it.
void DrawTableInSoftware_EmptyPicture(benchmark::State& state) {
    LaidTable table;
    RenderWorld empty;
    for (auto _ : state) table.Draw(empty);
}
BENCHMARK(DrawTableInSoftware_EmptyPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Engine
