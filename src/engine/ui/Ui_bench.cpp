// What a frame of a large interface costs on the processor: 2,000 elements in 200 rows.
#include <benchmark/benchmark.h>

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TestScreen.h"
#include "engine/ui/Text.h"

namespace Engine {
namespace {

struct LargeInterface : TestScreen {
    LargeInterface() {
        SceneObject& list = Place(canvas.AddChild("List")).Fill();
        list.Add<VerticalLayout>();
        for (int i = 0; i < 200; ++i) {
            SceneObject& row = Place(list.AddChild("Row")).Size(1000, 9);
            row.Add<HorizontalLayout>(Arrangement{.alignX = AlignX::Left});
            row.Add<Image>().SetColor(Color::Rgb(0xFFE3A6));
            for (int k = 0; k < 8; ++k) Place(row.AddChild("Dot")).Size(8).Add<Image>();
            label = &row.AddChild("Label").Add<Text>("1234", TextStyle{.size = 8});
        }
        ShowFrame();
    }
    void ShowFrame() {
        ui.Layout();
        benchmark::DoNotOptimize(&ui.Compose());
    }
    Text* label;
};

void IdleInterfaceOf2000(benchmark::State& state) {
    LargeInterface large;
    for (auto _ : state) large.ShowFrame();
}
BENCHMARK(IdleInterfaceOf2000);

void InterfaceOf2000WithAChangedText(benchmark::State& state) {
    LargeInterface large;
    int count = 1000;
    for (auto _ : state) {
        large.label->SetText(std::to_string(++count % 1000 + 1000));
        large.ShowFrame();
    }
}
BENCHMARK(InterfaceOf2000WithAChangedText);

// The same text laid out and painted without an interface around it.
void InterfaceOf2000WithAChangedText_BareText(benchmark::State& state) {
    LargeInterface large;
    Recording recording;
    int count = 1000;
    for (auto _ : state) {
        Painter painter(recording);
        painter.Text(*large.font.Layout(std::to_string(++count % 1000 + 1000), {.size = 8}),
                     {{0, 0}, {100, 9}}, {});
        benchmark::DoNotOptimize(recording.quads.data());
    }
}
BENCHMARK(InterfaceOf2000WithAChangedText_BareText);

void InterfaceOf2000WithAMovedElement(benchmark::State& state) {
    LargeInterface large;
    float turn = 0;
    for (auto _ : state) {
        large.label->GetTransform().SetLocalEuler({0, 0, turn += 1});
        large.ShowFrame();
    }
}
BENCHMARK(InterfaceOf2000WithAMovedElement);

void InterfaceOf2000SwitchedOn(benchmark::State& state) {
    LargeInterface large;
    for (auto _ : state) {
        large.canvas.SetActive(false);
        large.canvas.SetActive(true);
        large.ShowFrame();
    }
}
BENCHMARK(InterfaceOf2000SwitchedOn)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
