#include "stand_ins/publisher_sdk/StandInAd.h"

#include "engine/tasks/Completion.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Place.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace StandIns {

using namespace Engine;
using Infrastructure::AdResult;

namespace {

constexpr int OverEverything = 10000;
constexpr Color Wall = Color::Rgb(0x15151C), Plate = Color::Rgb(0x3A3A4A);

struct Ending {
    const char* name;
    AdResult result;
};
constexpr Ending Endings[] = {
    {"Finished", AdResult::Finished}, {"Closed early", AdResult::ClosedEarly}, {"Failed", AdResult::Refused}};

void AddWords(SceneObject& parent, std::string words, float size) {
    Place(parent.AddChild("Words")).Fill().Add<Text>(std::move(words), TextStyle{.size = size});
}

}  // namespace

Task<AdResult> PlayStandInAd(SceneObject& parent, UiSystem& ui, Infrastructure::AdPlacement placement) {
    Ref<SceneObject> page = parent.AddRectChild("Advertisement");
    page->Add<Canvas>(ui, OverEverything);
    Place(page->AddChild("Wall")).Fill().Add<Shape>([](Painter& paint, const Rect& rect) {
        paint.Box(rect, {.fill = Wall});
    });
    AddWords(Place(page->AddChild("Note")).Size(960, 300).On({0.5f, 0.7f}),
             "An advertisement would play here.\n<size=70%>" + std::string(placement.key) + "</size>", 56);

    Completion<AdResult> ended;
    Subscriptions clicks;
    float height = 0;
    for (const Ending& ending : Endings) {
        SceneObject& button = Place(page->AddChild(ending.name)).Size(640, 130).On(Spot::Middle, {0, height});
        height -= 160;
        button.Add<Shape>(
            [](Painter& paint, const Rect& rect) { paint.Box(rect, {.fill = Plate, .radius = 30}); });
        AddWords(button, ending.name, 50);
        clicks += button.Add<Button>().OnClick.Subscribe(
            [ended, result = ending.result]() mutable { ended.SetResult(result); });
    }
    AdResult result = co_await ended.Wait();
    if (page) page->Destroy();
    co_return result;
}

SceneObject& AddStandInBanner(SceneObject& parent, UiSystem& ui) {
    SceneObject& banner = parent.AddRectChild("Banner");
    banner.Add<Canvas>(ui, OverEverything);
    SceneObject& strip = Place(banner.AddChild("Strip")).FillBottom(StandInBannerHeight);
    strip.Add<Shape>([](Painter& paint, const Rect& rect) { paint.Box(rect, {.fill = Plate}); });
    AddWords(strip, "A banner would stand here.", 40);
    return banner;
}

}  // namespace StandIns
