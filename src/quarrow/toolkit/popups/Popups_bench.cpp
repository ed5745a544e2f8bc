// A large popup, of the size of a full board: made and opened for the first time, with its layout, and opened
// again. Limits: 1.6 ms, and less the second time. Beside them, pooled items that go out and back.
#include <benchmark/benchmark.h>

#include "engine/base/AllocationCount.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;

class BoardPopup final : public PopupBase {};

BoardPopup& BuildBoard(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {1000, 1670}, .title = "Missions"});
    SceneObject& list = AddBoardList(tray).Content().Object();
    for (int i = 0; i < 12; ++i) {
        SceneObject& card = AddRow(list, {.picture = "missions", .text = "Eat 40 strawberries"}).Object();
        Place(AddBar(card, {.width = 400, .text = "12/40"})).On(Spot::Middle, {0, -40});
        Place(AddSlot(card, {.picture = "coin", .amount = "50"})).In(Spot::Right, {-30, 0});
        Place(AddButton(card, {.size = Style::S, .width = 200, .text = "Claim"})).In(Spot::Right, {-180, 0});
    }
    return popup.Add<BoardPopup>();
}

struct Board : PopupFixture {
    Board() {
        assets.Add(BuildBoard);
        ui.Layout();
    }
    BoardPopup& Show() {
        auto& popup = Open<BoardPopup>();
        Frame();
        Frame();  // now it has grown out of nothing
        benchmark::DoNotOptimize(&ui.Compose());
        return popup;
    }
    int Objects(const SceneObject& object) const {
        int count = 1;
        for (SceneObject* child : object.Children()) count += Objects(*child);
        return count;
    }
};

void OpenLargePopupFirst(benchmark::State& state) {
    Board board;
    for (auto _ : state) {
        BoardPopup& popup = board.Show();
        state.PauseTiming();
        state.counters["objects"] = board.Objects(popup.Object());
        board.popups.Dispose(popup);
        board.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenLargePopupFirst)->Unit(benchmark::kMicrosecond);

// As many scene objects with nothing on them.
void OpenLargePopupFirst_BareObjects(benchmark::State& state) {
    Board board;
    BoardPopup& popup = board.Show();
    const int count = board.Objects(popup.Object());
    for (auto _ : state) {
        SceneObject& root = board.world.AddRoot("Bare");
        for (int i = 1; i < count; ++i) root.AddRectChild("Object");
        state.PauseTiming();
        root.Destroy();
        board.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenLargePopupFirst_BareObjects)->Unit(benchmark::kMicrosecond);

void OpenLargePopupAgain(benchmark::State& state) {
    Board board;
    for (auto _ : state) {
        BoardPopup& popup = board.Show();
        state.PauseTiming();
        popup.InstantClose();
        board.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenLargePopupAgain)->Unit(benchmark::kMicrosecond);

Pool::PoolableSceneObject& BuildBox(SceneObject& object) {
    return object.Add<Pool::PoolableSceneObject>();
}

void TakeAndReturnPooledItem(benchmark::State& state) {
    PopupFixture stage;
    auto& boxes = stage.AddPool<Pool::ComponentPoolSingle<Pool::PoolableSceneObject>>(BuildBox);
    Pool::PoolableSceneObject* box = boxes.TryGetItem();
    stage.Frame();
    box->ReleaseToPool();
    uint64_t before = Engine::AllocationCount();
    for (auto _ : state) boxes.TryGetItem()->ReleaseToPool();
    state.counters["allocations"] = static_cast<double>(Engine::AllocationCount() - before);
}
BENCHMARK(TakeAndReturnPooledItem);

}  // namespace
}  // namespace Infrastructure
