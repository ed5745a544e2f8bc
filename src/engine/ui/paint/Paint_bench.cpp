// 2,000 elements, half of them scrolled away: what a frame costs when nothing, one text or everything has
// changed.
#include <benchmark/benchmark.h>

#include "engine/assets/ContentFolder.h"
#include "engine/platform/GraphicsContext.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/PaintDevice.h"
#include "engine/ui/paint/Painter.h"

namespace Engine {
namespace {

constexpr Vec2 Screen(1080, 1920);

class Interface {
public:
    Interface() : elements_(2000) {
        for (size_t i = 0; i < elements_.size(); ++i) PaintElement(i, static_cast<int>(i));
    }

    void PaintElement(size_t index, int number) {
        Painter paint(elements_[index]);
        Rect rect{{0, 0}, {60, 24}};
        paint.Shadow(rect, 8, {.down = 2, .blur = 4, .color = Color::Rgb(0x1B1F5C, 0.3f)});
        paint.Box(rect, {.fill = Color::Rgb(0x4FC62E), .radius = 8});
        auto text = font_.Layout(fmt::format("{:04}", number), {.size = 16});
        paint.Text(*text, rect, {.outline = Color::Rgb(0x1C6E1B), .outlineWidth = 2, .drop = 1});
    }
    Placement PlaceOf(size_t index) const {
        Placement placement = Placement::OnScreen(Screen);
        placement.place = placement.place.Of(Affine::Move(Vec2(index % 15, index / 15 % 60) * Vec2(72, 32)));
        if (index >= 900) placement.place.at.y -= 2 * Screen.y;
        return placement;
    }
    void Build(DisplayList& list) const {
        list.Begin(Screen);
        for (size_t i = 0; i < elements_.size(); ++i) list.Add(elements_[i], PlaceOf(i));
    }
    const Recording& At(size_t index) const { return elements_[index]; }

private:
    static std::vector<FontFile> Files() {
        return {{"700-latin.woff", 700, ContentFolder::BesideProgram().ReadBytes("fonts/700-latin.woff")}};
    }

    Font font_{Files()};
    std::vector<Recording> elements_;
};

// The card's side of an idle frame: the same few calls as before. It draws into one pixel, so that filling
// doesn't count; a driver in software still moves the corners of all 14,000 quads.
void PaintUnchangedList(benchmark::State& state) {
    auto graphics = GraphicsContext::Offscreen(1, 1);
    PaintDevice device;
    Interface elements;
    DisplayList list;
    elements.Build(list);
    for (auto _ : state) device.Draw(list);
    state.counters["batches"] = static_cast<double>(list.BatchCount());
}
BENCHMARK(PaintUnchangedList)->Unit(benchmark::kMicrosecond);

void PaintListWithAChangedText(benchmark::State& state) {
    Interface elements;
    DisplayList list;
    elements.Build(list);
    int number = 0;
    for (auto _ : state) {
        elements.PaintElement(500, number = (number + 1) % 10000);
        if (!list.Update(500, elements.At(500), elements.PlaceOf(500))) state.SkipWithError("no room");
    }
}
BENCHMARK(PaintListWithAChangedText)->Unit(benchmark::kMicrosecond);

void PaintListAnew(benchmark::State& state) {
    Interface elements;
    DisplayList list;
    for (auto _ : state) elements.Build(list);
}
BENCHMARK(PaintListAnew)->Unit(benchmark::kMicrosecond);

// The bare cost of moving as many bytes.
void PaintListAnew_BareCopy(benchmark::State& state) {
    Interface elements;
    size_t count = 0;
    for (size_t i = 0; i < 2000; ++i) count += elements.At(i).quads.size();
    std::vector<PaintQuad> from(count), to(count);
    for (auto _ : state) {
        std::copy(from.begin(), from.end(), to.begin());
        benchmark::DoNotOptimize(to.data());
    }
}
BENCHMARK(PaintListAnew_BareCopy)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
