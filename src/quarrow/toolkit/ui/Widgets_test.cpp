// Every shared piece as living objects, on the same places as the sheet of components in the style:
// widgets.png beside the test program, to be looked at.
#include <gtest/gtest.h>

#include "quarrow/toolkit/ui/TestStage.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;
using Style::SlotKind;

class WidgetSheet : public testing::Test, protected TestStage {
protected:
    WidgetSheet() {
        ui.SetScreen({1080, 1777}, {{0, 0}, {1080, 1777}});
        canvas.Get<Canvas>().SetReferenceResolution({1080, 1777});
    }

    // Rectangles and centres as the painter has them: from the upper left, y down.
    void At(const Component& part, Vec2 center) { Place(part).On(Spot::TopLeft, {center.x, -center.y}); }
    void At(const Component& part, const Rect& rect) {
        Place(part).Size(rect.size);
        At(part, rect.Center());
    }
    SceneObject& Page(float x) {
        SceneObject& page =
            Place(canvas.AddChild("Page")).Size(1080, 3554).Stand(Spot::TopLeft, Spot::TopLeft, {x, 0});
        page.GetTransform().SetLocalScale(0.5f);
        page.Add<Shape>(Style::TableFloor);
        return page;
    }
    void Head(SceneObject& page, std::string title, float y) {
        SceneObject& head = page.AddChild("Head");
        At(head.Add<Shape>([](Painter& paint, const Rect& rect) { paint.Area(rect, Style::Grape); }),
           Rect{{0, y}, {1080, 72}});
        Place(AddText(head, std::move(title), {.letters = Letters::Plain, .align = AlignX::Left}))
            .Fill({40, 0, 0, 0});
    }
    void Note(SceneObject& page, std::string text, Vec2 at) {
        Text& note = AddText(page, std::move(text), {.size = 32, .weight = Style::SemiBold});
        Place(note).Size(500, 40);
        At(note, at);
    }

    void LeftPage(SceneObject& page);
    void RightPage(SceneObject& page);
};

void WidgetSheet::LeftPage(SceneObject& page) {
    Head(page, "Buttons", 590);
    At(AddButton(page, {.size = Style::XL, .width = 411, .text = "Play"}),
       Rect{{47, 702}, {411, 196}}.Center());
    At(AddButton(page, {.tone = Tone::Yellow, .size = Style::L, .width = 320, .text = "Claim"}),
       Vec2(650, 788));
    At(AddButton(page, {.tone = Tone::Blue, .size = Style::S, .width = 190, .text = "Info"}), Vec2(940, 758));
    At(AddButton(page, {.tone = Tone::Purple, .size = Style::XS, .width = 190, .text = "More"}),
       Vec2(940, 882));
    constexpr const char* Names[] = {"Go", "Ad", "Help", "Quit", "Hard", "Pass"};
    for (size_t i = 0; i < 6; ++i) {
        float x = 118 + 169 * static_cast<float>(i);
        ButtonSpec spec{static_cast<Tone>(i), Style::S, 142, Names[i], {}};
        At(AddButton(page, spec), Vec2(x, 1054));
        GameButton& pressed = AddButton(page, spec);
        At(pressed, Vec2(x, 1192));
        PointerEvent finger;
        finger.pointer = static_cast<int>(i);
        pressed.SetSpecificConfig({.useGlobalClickGate = false});
        pressed.SetCancelTapOnMove(true);
        Frame();
        finger.hit = pressed.Object();
        finger.position = pressed.GetRectTransform().WorldRect().Center();
        pressed.OnPointerDown(finger);
    }
    GameButton& disabled = AddButton(page, {.width = 309, .text = "Disabled"});
    disabled.SetInteractable(false);
    At(disabled, Vec2(201, 1378));
    At(AddButton(page, {.tone = Tone::Yellow, .width = 309, .text = "Free", .picture = "ad"}),
       Vec2(541, 1378));
    At(AddButton(page, {.width = 307, .text = "900", .picture = "coin"}), Vec2(880, 1378));
    At(AddCloseButton(page), Vec2(99, 1528));
    At(AddInfoButton(page), Vec2(229, 1528));
    At(AddRoundButton(page, Tone::Blue, "settings"), Vec2(359, 1528));

    Head(page, "Tray panel, title, corner buttons", 2168);
    Tray& tray = AddTray(page, {.size = {960, 330}, .title = "Title ribbon", .hasInfo = true});
    At(tray, Vec2(540, 2515));
    Card& card = AddCard(tray.Object(), {848, 118});
    Place(card).On(Spot::Middle, {0, -14});
    Place(AddText(card.Object(), "Card on the tray", {.weight = Style::SemiBold, .align = AlignX::Left}))
        .Fill({40, 0, 0, 0});

    Head(page, "Counters, price tags, timers", 2736);
    At(AddCounter(page, {.picture = "coin", .text = "2450", .width = 293, .hasPlus = true}), Vec2(212, 2890));
    Counter& lives = AddCounter(page, {.picture = "life", .text = "Full"});
    lives.SetInside("5");
    At(lives, Vec2(564, 2890));
    At(AddCounter(page, {.picture = "life-endless", .text = "1:58:20"}), Vec2(212, 3008));
    At(AddCounter(page, {.picture = "more-time", .text = "2d 06h", .width = 220, .height = 64}),
       Vec2(742, 3008));

    Head(page, "Bars and sliders", 3082);
    auto bar = [&](BarSpec spec, float share, Vec2 at) {
        Bar& made = AddBar(page, spec);
        made.SetShare(share);
        At(made, at);
    };
    bar({.text = "40/60"}, 0.66f, {283, 3230});
    bar({.tone = Tone::Green, .text = "1:45"}, 0.62f, {799, 3230});
    bar({.width = 290, .text = "0:40"}, 0.38f, {193, 3330});
    bar({.width = 290, .tone = Tone::Red, .text = "0:09"}, 0.09f, {525, 3330});
    At(AddSteps(page, 302, 5, 3), Vec2(199, 3429));
    Engine::Slider& slider = AddSlider(page, 300);
    slider.SetValue(0.55f);
    At(slider, Vec2(550, 3430));
}

void WidgetSheet::RightPage(SceneObject& page) {
    Head(page, "Toggles, tabs, input", 0);
    At(AddToggle(page, true), Vec2(126, 156));
    At(AddToggle(page, false), Vec2(314, 156));
    At(AddTabs(page, {"One", "Two"}, 176), Vec2(847, 152));
    At(AddInput(page, 470, "Your name"), Vec2(283, 291));
    TextInput& name = AddInput(page, 470, "Your name");
    name.SetText("Hoppy");
    At(name, Vec2(799, 291));

    Head(page, "Slots", 388);
    At(AddSlot(page, {.size = 150, .picture = "magnet", .amount = "x3"}), Vec2(781, 583));
    Slot& done = AddSlot(page, {.picture = "strawberry", .amount = "24"});
    done.SetDone(true);
    At(done, Vec2(160, 583));
    At(AddSlot(page, {.picture = "Cherry", .amount = "24"}), Vec2(320, 583));
    auto hole = [&](const char* picture, float x) -> Hole& {
        Hole& made = AddHole(page, 168, picture);
        At(made, Vec2(x, 822));
        return made;
    };
    Place(AddBadge(hole("freeze", 130).Object(), BadgeKind::Count, "3")).On(Spot::BottomRight, {-24, 24});
    hole("freeze", 330).SetFill(0.6f);
    Place(AddBadge(hole("grow", 530).Object(), BadgeKind::More)).On(Spot::BottomRight, {-24, 24});
    hole("finder", 730).SetNote("Free");
    Hole& locked = hole("magnet", 930);
    locked.SetLocked(true);
    locked.SetNote("Lv 30");

    Head(page, "Badges, flags, toasts", 1252);
    At(AddBadge(page, BadgeKind::News, "3"), Vec2(76, 1402));
    At(AddBadge(page, BadgeKind::News, "12"), Vec2(236, 1402));
    At(AddBadge(page, BadgeKind::Count, "3"), Vec2(330, 1402));
    At(AddBadge(page, BadgeKind::More), Vec2(410, 1402));
    At(AddBadge(page, BadgeKind::Done), Vec2(490, 1402));
    At(AddFlag(page, "Best price"), Vec2(670, 1402));
    At(AddFlag(page, "Popular", Tone::Blue), Vec2(926, 1402));
    At(AddToast(page, "Not enough coins", true), Vec2(290, 1526));
    At(AddToast(page, "<sprite name=missions> Mission done!", false), Vec2(800, 1526));

    Head(page, "Rows", 2164);
    Row& row = AddRow(page, {.picture = "music", .text = "Music", .size = {987, 125}});
    At(row, Vec2(540, 2477));
    Place(AddToggle(row.Object(), true)).In(Spot::Right, {-24, 0});
}

TEST_F(WidgetSheet, ShowsEveryPieceAlive) {
    LeftPage(Page(0));
    RightPage(Page(540));
    Frame();
    SavePicture("widgets.png");
}

}  // namespace
}  // namespace Infrastructure
