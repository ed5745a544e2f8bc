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
    std::vector<std::string> buttons;
    for (const Ending& ending : Endings) buttons.emplace_back(ending.name);
    const size_t chosen = co_await AskStandInQuestion(
        parent, ui, "Advertisement",
        "An advertisement would play here.\n<size=70%>" + std::string(placement.key) + "</size>",
        std::move(buttons));
    co_return Endings[chosen].result;
}

Task<size_t> AskStandInQuestion(SceneObject& parent, UiSystem& ui, std::string name, std::string words,
                                std::vector<std::string> buttons) {
    Ref<SceneObject> page = parent.AddRectChild(std::move(name));
    page->Add<Canvas>(ui, OverEverything);
    Place(page->AddChild("Wall")).Fill().Add<Shape>([](Painter& paint, const Rect& rect) {
        paint.Box(rect, {.fill = Wall});
    });
    AddWords(Place(page->AddChild("Note")).Size(960, 300).On({0.5f, 0.7f}), std::move(words), 56);

    Completion<size_t> chosen;
    Subscriptions clicks;
    float height = 0;
    for (size_t i = 0; i < buttons.size(); ++i) {
        SceneObject& button = Place(page->AddChild(buttons[i])).Size(640, 130).On(Spot::Middle, {0, height});
        height -= 160;
        button.Add<Shape>(
            [](Painter& paint, const Rect& rect) { paint.Box(rect, {.fill = Plate, .radius = 30}); });
        AddWords(button, buttons[i], 50);
        clicks += button.Add<Button>().OnClick.Subscribe([chosen, i]() mutable { chosen.SetResult(i); });
    }
    const size_t answer = co_await chosen.Wait();
    if (page) page->Destroy();
    co_return answer;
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
