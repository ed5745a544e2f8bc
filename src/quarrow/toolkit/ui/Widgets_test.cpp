// Every shared piece as living objects, on the same places as the sheet of components in the style, and below
// them what flies and what opens, halfway: widgets.png beside the test program, to be looked at.
#include <gtest/gtest.h>

#include "engine/ui/RectMask.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;
using Style::SlotKind;

class WidgetSheet : public testing::Test, protected PopupFixture {
protected:
    static constexpr Vec2 Sheet{1080, 2420};
    WidgetSheet() {
        ui.SetScreen(Sheet, {{0, 0}, Sheet});
        canvas.SetActive(true);
        for (Canvas* each : {&canvas.Get<Canvas>(), &mainUI.MainUICanvas()})
            each->SetReferenceResolution(Sheet);
        mainUI.Hud().Object().SetActive(false);
        mainUI.MainUICanvas().SetSortingOrder(1);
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
        page.Add<RectMask>();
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
    void PlayButtons(SceneObject& page);
    void Rows(SceneObject& page);
    void Tooltips(SceneObject& page);
    void OpenSmallPopup();
};

void WidgetSheet::LeftPage(SceneObject& page) {
    Head(page, "Text", 272);
    struct Sample {
        const char* text;
        TextSpec spec;
        Vec2 at;
    };
    const Style::ToneColors &purple = Style::ColorsOf(Tone::Purple), &green = Style::ColorsOf(Tone::Green);
    for (const Sample& sample :
         {Sample{"Title 84", {.size = 84, .letters = Letters::White, .color = purple.outline}, {206, 432}},
          {"Button 58", {.size = 58, .letters = Letters::White, .color = green.outline}, {595, 432}},
          {"+80", {.size = 92, .letters = Letters::Coins}, {915, 434}},
          {"Heading 50", {.size = 50}, {182, 534}},
          {"Row text 44", {.weight = Style::SemiBold}, {496, 534}},
          {"x3", {.letters = Letters::White}, {965, 534}}}) {
        Text& text = AddText(page, sample.text, sample.spec);
        Place(text).Size(500, 110);
        At(text, sample.at);
    }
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

    PlayButtons(page);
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

    Tooltips(page);
    Rows(page);

    Head(page, "Side widgets", 3002);
    struct Widget {
        const char* name;
        const char* picture;
        const char* news;
    };
    float x = 130;
    for (auto [name, picture, news] : {Widget{"11:42", "competition", "3"},
                                       {"12d", "pass", ""},
                                       {"Missions", "missions", "!"},
                                       {"No ads", "no-ads", ""},
                                       {"Lv 20", "lava-quest", ""}}) {
        Hole& widget = AddHole(page, 150, picture);
        widget.SetNote(name);
        if (*news) widget.SetBadge(BadgeKind::News, news);
        At(widget, Vec2(x, 3185));
        x += 200;
    }
}

void WidgetSheet::PlayButtons(SceneObject& page) {
    Head(page, "Play button by difficulty", 1620);
    auto play = [&](const char* text, Vec2 at) -> PlayButton& {
        SceneObject& small = page.AddChild("Small");
        small.GetTransform().SetLocalScale(0.64f);
        Place(small).On(Spot::TopLeft, {at.x, -at.y});
        PlayButton& button = AddPlayButton(small);
        button.SetText(text);
        return button;
    };
    play("Play level 24", {283, 1831});
    play("Play level 25", {797, 1831}).SetDifficulty(Tone::Orange, "hard", "Hard");
    play("Play level 30", {283, 2053}).SetDifficulty(Tone::Red, "very-hard", "Very hard");
    PlayButton& insane = play("Play level 40", {797, 2053});
    insane.SetDifficulty(Tone::Purple, "insane", "Insane");
    insane.SetStreak("x3");
}

void WidgetSheet::Tooltips(SceneObject& page) {
    Head(page, "Tooltips", 1616);
    auto bubble = [&](Style::TooltipKind kind, const Rect& place, Style::TailSide side,
                      float tail) -> SceneObject& {
        Bubble& made = page.AddChild("Bubble").Add<Bubble>(kind);
        made.SetTail(side, tail);
        At(made, place);
        return made.Object();
    };
    using enum Style::TooltipKind;
    AddText(bubble(White, {{44, 1725}, {483, 143}}, Style::TailSide::Below, -115), "Opens at level 12",
            {.weight = Style::SemiBold});
    AddText(bubble(Yellow, {{557, 1725}, {483, 143}}, Style::TailSide::Below, 125), "Unlock with the pass",
            {.letters = Letters::White, .color = Style::ColorsOf(Tone::Yellow).outline});
    AddText(bubble(White, {{44, 1932}, {483, 193}}, Style::TailSide::Right, 0), "<- this one", {});
    AddText(bubble(White, {{557, 1932}, {483, 193}}, Style::TailSide::Left, 0), "that one ->", {});
}

void WidgetSheet::Rows(SceneObject& page) {
    Head(page, "Rows", 2164);
    Row& row = AddRow(page, {.picture = "music", .text = "Music", .size = {987, 125}});
    At(row, Vec2(540, 2330));
    Place(AddToggle(row.Object(), true)).In(Spot::Right, {-24, 0});
    At(AddCard(page, {987, 125}, Style::CardKind::You), Vec2(540, 2477));

    Card& mission = AddCard(page, {987, 186}, Style::CardKind::Ready);
    At(mission, Vec2(540, 2665));
    SceneObject& card = mission.Object();
    Place(AddSlot(card, {.size = 138, .picture = "strawberry"})).In(Spot::Left, {24, 0});
    Place(AddText(card, "Eat 60 berries", {.weight = Style::SemiBold, .align = AlignX::Left}))
        .Fill({194, 300, 26, 92});
    Bar& progress = AddBar(card, {.width = 368, .height = 46, .text = "60/60"});
    progress.SetShare(1);
    Place(progress).In(Spot::BottomLeft, {199, 34});
    Place(AddButton(card, {.size = Style::S, .width = 257, .text = "Claim"})).In(Spot::Right, {-26, -16});
}

class SmallPopup final : public PopupBase {};

// A small screen within the sheet.
void WidgetSheet::OpenSmallPopup() {
    SceneObject& screen = mainUI.PopupRoot();
    Place(screen).Size(1080, 1920).On(Spot::BottomRight, {-200, 322});
    screen.GetTransform().SetLocalScale(0.32f);
    screen.Add<RectMask>();
    assets.Add("SmallPopup", ObjectTemplate("SmallPopup", [](SceneObject& popup) -> SmallPopup& {
                   Tray& tray = AddTray(AddPopupContent(popup), {.title = "Gift"});
                   AddHole(tray.Object(), 420, "box");
                   AddText(tray.Object(), "A present for you", {.size = Style::HeadingText});
                   AddButton(tray.Object(), {.size = Style::L, .width = 520, .text = "Open"});
                   return popup.Add<SmallPopup>();
               }));
    Open<SmallPopup>();
}

TEST_F(WidgetSheet, ShowsEveryPieceAlive) {
    LeftPage(Page(0));
    RightPage(Page(540));
    Place(canvas.AddChild("Floor")).FillBottom(Sheet.y - 1777).Add<Shape>(Style::TableFloor);
    auto& icons = AddPool<Pool::FloatingIconPool>();
    auto& texts = AddPool<Pool::FloatingTextPool>();
    Frame();
    OpenSmallPopup();
    for (int i = 0; i < 5; ++i) {
        icons.TryGetItem(Pool::FloatingIconType::Currency)->ShowAndFly("coin", {100, 100}, {500, 560});
        if (i == 2) texts.TryGetItem(Pool::FloatingTextType::FlyToUiFx)->Show("+80", {190, 420});
        if (i == 2)
            texts.TryGetItem(Pool::FloatingTextType::NotEnoughCurrency)->Show("Not enough coins", {360, 90});
        Pass(0.05f);
    }
    SavePicture("widgets.png");
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Infrastructure
