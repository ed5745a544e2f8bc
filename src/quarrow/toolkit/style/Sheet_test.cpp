// Draws every shared part with its states on one sheet, to be looked at: sheet.png beside the test program, and
// prices.png with those of many countries.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/platform/GraphicsContext.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/PaintDevice.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/style/StyleAssets.h"

namespace Style {
namespace {

using namespace Engine;

// Turns one sheet of parts into a Recording, which Draw later paints to pixels. The page methods
// place parts by fixed coordinates in sheet units, and later calls paint over earlier ones, so the
// order of calls is the stacking order. A Sheet serves one drawing: both paint methods append to
// the same recording, and Paint also leaves its origin moved to the right.
class Sheet {
public:
    Sheet() : paint_(recording_) {}

    // Buttons with prices, and a letter that the typeface lacks shows as an empty box.
    const Recording& PaintPrices(std::span<const char* const> prices) {
        // Three cells of 360 make the 1080 units of a row. Price 4, for example, goes to column 1,
        // row 1: its cell starts at (360, 150) and its button at x = 395, since (360 - 290) / 2
        // leaves 35 on either side.
        constexpr Vec2 Cell(360, 150), Size(290, M.height);
        for (size_t i = 0; i < prices.size(); ++i) {
            const Rect rect{Cell * Vec2(i % 3, i / 3) + (Cell - Size) / 2.0f, Size};
            Button(paint_, rect, {Tone::Green});
            const Rect face = ButtonFace(rect);
            // The text may take 0.82 of the button's 290, about 238 units; a longer price shrinks
            // to fit instead of running over the rim.
            const auto layout = font_->Layout(
                prices[i], {.size = M.text, .maxWidth = Size.x * 0.82f, .fit = TextFit::Shrink});
            paint_.Text(*layout, face, ButtonText(M.text, Tone::Green));
            EXPECT_EQ(layout->Lines().size(), 1u) << prices[i];
            // Glyph 0 is the one a font keeps for characters that it lacks. EXPECT rather than
            // ASSERT, so one bad price doesn't keep the later ones from being painted and checked.
            for (const TextLayout::Glyph& glyph : layout->Glyphs()) EXPECT_NE(glyph.index, 0) << prices[i];
        }
        // A reference to the sheet's own member, so the sheet must outlive the drawing of it.
        return recording_;
    }
    const Recording& Paint() {
        LeftPage();
        // From here on the right page counts its x from 0 again. Nothing takes the move back, so
        // what belongs to the left page must be painted before it.
        paint_.Move({1080, 0});
        RightPage();
        // The origin is already at the right page, so this strip covers 2 units on either side of
        // the seam. It comes last because both floors would otherwise paint over it.
        paint_.Area({{-2, 0}, {4, 3554}}, White);
        return recording_;
    }

private:
    enum class From : uint8_t { Left, Middle, Right };

    // An unknown name fails the test and leaves this method alone: ASSERT returns from the
    // function it stands in, which is why it has to be void. The caller goes on with its next
    // part.
    void Icon(const char* name, Vec2 center, float size, float opacity = 1) {
        const Sprite* sprite = pictures_->Find(name);
        ASSERT_TRUE(sprite) << name;
        Style::Picture(paint_, *sprite, {center - size / 2, Vec2(size)}, opacity);
    }
    void Tick(Vec2 center, float size) {
        Badge(paint_, {center - size / 2, Vec2(size)}, BadgeKind::Done);
        // Painted straight from the painter, so the tick casts no shadow on its badge. At size 60
        // it is 42 wide and starts 21 before the centre, which leaves 9 on each side.
        paint_.Picture(*pictures_->Find("tick"), {center - size * 0.35f, Vec2(size * 0.7f)});
    }
    void NewsBadge(Vec2 center, std::string_view text) {
        // Texts up to 26 wide keep the badge as wide as it is high; longer ones stretch it, with
        // 15 on either side. Signs repeats this sum to space its row, so change both together.
        float width = std::max(56.0f, font_->Measure(text, {.size = 32}).x + 30);
        Badge(paint_, {center - Vec2(width, 56) / 2.0f, {width, 56}}, BadgeKind::News);
        Write(text, center, 32, InkText(White));
    }
    void CountBadge(Vec2 center, std::string_view text) {
        Badge(paint_, {center - 28.0f, Vec2(56)}, BadgeKind::Count);
        Write(text, center, 32, InkText());
    }
    void PlusBadge(Vec2 center) {
        Badge(paint_, {center - 28.0f, Vec2(56)}, BadgeKind::Done);
        Plus(paint_, center, 28);
    }
    void Name(std::string_view text, Vec2 center) {
        // 22 on either side of the text, but never under 132, so short names in a row get tags of
        // one width.
        float width = std::max(132.0f, font_->Measure(text, {.size = 32}).x + 44);
        Tag(paint_, {center - Vec2(width, 49) / 2.0f, {width, 49}});
        Write(text, center, 32, InkText());
    }
    // Text around a point: its start, middle or end, at the middle of its capitals.
    void Write(std::string_view text, Vec2 at, float size, TextLook look, int weight = Bold,
               From from = From::Middle) {
        auto layout = font_->Layout(text, {.size = size, .weight = weight});
        float width = layout->Size().x;
        // For a text 120 wide at x = 300, the left edge is 300 from its start, 240 from its middle
        // and 180 from its end.
        float left = at.x - (from == From::Left ? 0 : from == From::Middle ? width / 2 : width);
        // The place is already worked out in `left`, so an alignment that came with the look must
        // not shift the text again. The look is a copy; the caller's stays as it was.
        look.alignX = AlignX::Left;
        // A box without height: its top, middle and bottom are all at.y, so the line is set on
        // that height itself.
        paint_.Text(*layout, {{left, at.y}, {width, 0}}, look);
    }
    void Note(std::string_view text, Vec2 at, From from = From::Middle) {
        Write(text, at, 32, InkText(), SemiBold, from);
    }
    void Labelled(std::string_view text, const Rect& rect, float size, ButtonLook look) {
        Button(paint_, rect, look);
        // Centred on the face and not on the rect, so the label stays clear of the foot and sinks
        // along when the look is pressed.
        Write(text, ButtonFace(rect, look.isPressed).Center(), size, ButtonText(size, look.tone));
    }
    void Section(std::string_view title, float y, float height) {
        paint_.Area({{0, y}, {1080, 72}}, Grape);
        Write(title, {40, y + 36}, 44, InkText(White), Bold, From::Left);
        TableFloor(paint_, {{0, y + 72}, {1080, height}});
    }

    void LeftPage();
    void Buttons();
    void PlayButtons();
    void TrayAndTitle();
    void Counters();
    void Bars();
    void RightPage();
    void Controls();
    void Slots();
    void ReducedSlots();
    void Signs();
    void Tooltips();
    void Rows();
    void Widgets();

    // Members are made in the order in which they are declared: the folder first, the pictures
    // from it, then the font, which is loaded with both. Keep that order.
    ContentFolder content_ = ContentFolder::BesideProgram();
    std::unique_ptr<SpriteAtlas> pictures_ = LoadPictures(content_);
    std::unique_ptr<Font> font_ = LoadFont(content_, *pictures_);
    // Must stay above paint_, which is built on it in the constructor. All that the methods paint
    // gathers here.
    Recording recording_;
    Painter paint_;
};

void Sheet::LeftPage() {
    // The floor covers the whole page, so it has to come before the bands and the parts.
    TableFloor(paint_, {{0, 0}, {1080, 3554}});
    struct Head {
        const char* title;
        float y;
    };
    // The first entry alone names its type: the list takes its element type from it and the bare
    // braces after it convert. Each y is where a section's band starts; the parts below have fixed
    // coordinates of their own, so moving a band doesn't move them.
    for (auto [title, y] : {Head{"Colours", 0},
                            {"Text", 272},
                            {"Buttons", 590},
                            {"Play button by difficulty", 1620},
                            {"Tray panel, title, corner buttons", 2168},
                            {"Counters, price tags, timers", 2736},
                            {"Bars and sliders", 3082}}) {
        paint_.Area({{0, y}, {1080, 72}}, Grape);
        Write(title, {40, y + 36}, 44, InkText(White), Bold, From::Left);
    }
    struct Swatch {
        const char* name;
        Fill fill;
    };
    // Eight swatches at a step of 126: the last starts at 932 and ends at 1032, inside the page's
    // 1080.
    float x = 50;
    for (const auto& [name, fill] : {Swatch{"Ink", Ink},
                                     {"Soft ink", SoftInk},
                                     {"Grape", Grape},
                                     {"Night", Night},
                                     {"Hole", HoleInside},
                                     {"Honey", Honey},
                                     {"Cream", Cream},
                                     {"Table", Table}}) {
        paint_.Shadow({{x - 5, 99}, Vec2(110)}, 35, ShadowS);
        // A white edge of 5 around the colour. Its radius is 5 larger as well, 35 against 30, so
        // the edge keeps its width round the corners.
        paint_.Box({{x - 5, 99}, Vec2(110)}, {.fill = White, .radius = 35});
        paint_.Box({{x, 104}, Vec2(100)}, {.fill = fill, .radius = 30});
        Note(name, {x + 50, 236});
        x += 126;
    }
    Write("Title 84", {58, 432}, 84, WhiteText(84, ColorsOf(Tone::Purple).outline), Bold, From::Left);
    Write("Button 58", {595, 432}, 58, ButtonText(58, Tone::Green));
    Write("+80", {915, 434}, 92, CoinText(92));
    Write("Heading 50", {58, 534}, 50, InkText(), Bold, From::Left);
    Write("Row text 44", {496, 534}, 44, InkText(), SemiBold);
    Write("Soft text 32", {775, 534}, 32, InkText(SoftInk), SemiBold);
    Write("x3", {965, 534}, 44, WhiteText(44));
    Buttons();
    PlayButtons();
    TrayAndTitle();
    Counters();
    Bars();
}

void Sheet::Buttons() {
    // The test below reads the rim, foot and face of this button at fixed pixels, so moving or
    // resizing it means changing those spots too.
    Labelled("Play", {{47, 702}, {411, 196}}, 92, {Tone::Green});
    Labelled("Claim", {{490, 702}, {320, 172}}, 84, {Tone::Yellow});
    Labelled("Info", {{845, 702}, {190, 112}}, 50, {Tone::Blue});
    Labelled("More", {{845, 840}, {190, 84}}, 44, {.tone = Tone::Purple, .rim = ThinRim});
    Note("XL", {252, 940});
    Note("L", {649, 916});
    Note("S and XS", {938, 966});

    // Names and tones share the index, so this order has to follow the values of Tone. The test
    // relies on it: its spot for the pressed red face, x = 620, lies in button 3, which reaches
    // from 554 to 696.
    constexpr const char* Names[] = {"Go", "Ad", "Help", "Quit", "Hard", "Pass"};
    for (size_t i = 0; i < 6; ++i) {
        float x = 47 + 169 * static_cast<float>(i);
        Labelled(Names[i], {{x, 998}, {142, 112}}, 50, {static_cast<Tone>(i)});
        Labelled(Names[i], {{x, 1136}, {142, 112}}, 50, {.tone = static_cast<Tone>(i), .isPressed = true});
    }
    Note("At rest, and pressed below", {40, 1282}, From::Left);

    Labelled("Disabled", {{47, 1314}, {309, 128}}, 58, {Tone::Grey});
    // Labelled can only centre one text, so buttons with a picture are put together by hand. Their
    // contents sit at y = 1370 and not at the rect's middle, 1378, because the foot takes the
    // lower edge.
    Button(paint_, {{387, 1314}, {309, 128}}, {Tone::Yellow});
    Icon("ad", {476, 1370}, 76);
    Write("Free", {586, 1370}, 58, ButtonText(58, Tone::Yellow));
    Button(paint_, {{727, 1314}, {307, 128}}, {Tone::Green});
    Icon("coin", {826, 1370}, 74);
    Write("900", {920, 1370}, 58, ButtonText(58, Tone::Green));

    // Paints the button and gives back the middle of its face for the sign. It is called as an
    // argument of the sign's own call, so it has run before the sign is painted and the button
    // ends up underneath.
    auto round = [&](float x, Tone tone, bool isPressed) {
        Rect rect{{x, 1476}, Vec2(RoundButton)};
        Button(paint_, rect, {.tone = tone, .isPressed = isPressed, .isRound = true});
        return ButtonFace(rect, isPressed).Center();
    };
    Cross(paint_, round(47, Tone::Red, false), 52, ColorsOf(Tone::Red).outline);
    Write("i", round(177, Tone::Blue, false), 68, ButtonText(68, Tone::Blue));
    Icon("settings", round(307, Tone::Blue, false), 72);
    Cross(paint_, round(437, Tone::Red, true), 52, ColorsOf(Tone::Red).outline);
    Write("i", round(567, Tone::Grey, false), 68, ButtonText(68, Tone::Grey));
    Note("Round", {746, 1530});
}

void Sheet::PlayButtons() {
    struct Play {
        Vec2 at;
        const char* text;
        Tone tone;
        const char* name;
        const char* picture;
    };
    // A null name means a plain button without a tag; its picture is then never read, so name and
    // picture are set together or not at all.
    for (const Play& play : {Play{{47, 1756}, "Play level 24", Tone::Green, nullptr, nullptr},
                             {{561, 1756}, "Play level 25", Tone::Orange, "Hard", "hard"},
                             {{47, 1978}, "Play level 30", Tone::Red, "Very hard", "streak"},
                             {{561, 1978}, "Play level 40", Tone::Purple, "Insane", "insane"}}) {
        Rect rect{play.at, {473, 150}};
        // Before the button, as the glow belongs behind it.
        if (play.tone == Tone::Purple) StreakGlow(paint_, rect);
        Labelled(play.text, rect, 58, {play.tone});
        if (!play.name) continue;
        // 76 before the text and 16 after it. The picture is centred at 38 and 52 wide, so it
        // spans 12 to 64 and leaves 12 up to the text.
        float width = font_->Measure(play.name, {.size = 32}).x + 92;
        // The tag starts 38 above the button and is 60 high, so its lowest 22 lie on the button.
        // It is painted after the button for that reason.
        Rect tag{{rect.Center().x - width / 2, rect.min.y - 38}, {width, 60}};
        Tag(paint_, tag);
        Icon(play.picture, tag.min + Vec2(38, 30), 52);
        Write(play.name, tag.min + Vec2(76, 30), 32, InkText(ColorsOf(play.tone).outline), Bold, From::Left);
    }
    // Over the top right corner of the last button, which ends at x = 1034 and starts at y = 1978.
    Icon("streak", {1015, 1992}, 128);
    Write("x3", {1018, 2010}, 50, ButtonText(50, Tone::Orange));
}

void Sheet::TrayAndTitle() {
    Rect tray{{60, 2350}, {960, 330}};
    Tray(paint_, tray);
    // The ribbon spans y from 2276 to 2424 and the tray starts at 2350, so the upper half stands
    // out above the tray.
    Rect title{{239, 2276}, {604, 148}};
    Title(paint_, title);
    Write("Title ribbon", title.Center() - Vec2(0, 6), 84, ButtonText(84, Tone::Purple));
    // The card starts 46 below the ribbon. The test reads the tray's cream in that gap, at y =
    // 2452, and a card moved up would cover the spot.
    Rect card{{116, 2470}, {848, 118}};
    Card(paint_, card);
    Write("Card on the tray", {156, 2530}, 44, InkText(), SemiBold, From::Left);
    Write("Soft text", {924, 2530}, 38, InkText(SoftInk), SemiBold, From::Right);
    Rect close{{938, 2318}, Vec2(RoundButton)}, info{{38, 2318}, Vec2(RoundButton)};
    Button(paint_, info, {.tone = Tone::Blue, .isRound = true});
    Write("i", ButtonFace(info).Center(), 68, ButtonText(68, Tone::Blue));
    Button(paint_, close, {.tone = Tone::Red, .isRound = true});
    Cross(paint_, ButtonFace(close).Center(), 52, ColorsOf(Tone::Red).outline);
}

void Sheet::Counters() {
    auto counter = [&](const Rect& rect, const char* picture, std::string_view text, float textX,
                       bool hasPlus, std::string_view inside = {}) {
        Pill(paint_, rect);
        // The picture's middle is 26 in from the left end, or 34 when a number is written on it.
        // For the pill at x = 418 with a "5" inside, that is 452.
        Vec2 at(rect.min.x + 26 + (inside.empty() ? 0 : 8), rect.Center().y);
        // Higher than the pill on purpose: 76 * 1.3 is about 99, so the picture stands out some 11
        // above and below.
        Icon(picture, at, rect.size.y * 1.3f);
        if (!inside.empty()) Write(inside, at - Vec2(0, 4), 44, InkText(White));
        Write(text, {textX, rect.Center().y}, 44, InkText(White));
        if (!hasPlus) return;
        // 64 inside a pill 76 high: 6 are left above, below and, as 70 - 64, at the right end. It
        // lies within another part and so has no rim.
        Rect plus{{rect.Max().x - 70, rect.min.y + 6}, Vec2(64)};
        Button(paint_, plus, {.isRound = true, .rim = 0});
        Plus(paint_, ButtonFace(plus).Center(), 32);
    };
    counter({{66, 2852}, {293, 76}}, "coin", "2450", 213, true);
    counter({{418, 2852}, {292, 76}}, "life", "Full", 589, false, "5");
    counter({{760, 2852}, {276, 76}}, "life", "12:41", 904, true, "3");
    counter({{66, 2970}, {294, 76}}, "life-endless", "1:58:20", 234, false);

    auto pill = [&](const Rect& rect, const char* picture, Vec2 pictureAt, float size, std::string_view text,
                    float textX, float textSize) {
        Pill(paint_, rect);
        Icon(picture, pictureAt, size);
        Write(text, {textX, rect.Center().y}, textSize, InkText(White));
    };
    pill({{413, 2974}, {168, 68}}, "coin", {454, 3008}, 63, "900", 526, 44);
    pill({{632, 2976}, {220, 64}}, "more-time", {666, 3004}, 66, "2d 06h", 768, 38);
    pill({{893, 2978}, {138, 62}}, "coin", {928, 3010}, 76, "12", 988, 38);
}

void Sheet::Bars() {
    auto bar = [&](const Rect& rect, float share, BarLook look, std::string_view text, float textX,
                   float size) {
        Bar(paint_, rect, share, look);
        if (!text.empty()) Write(text, {textX, rect.Center().y}, size, WhiteText(size));
    };
    bar({{48, 3198}, {470, 64}}, 0.66f, {Tone::Yellow}, "40/60", 282, 44);
    bar({{564, 3198}, {470, 64}}, 0.62f, {Tone::Green}, "1:45", 799, 44);
    bar({{48, 3298}, {290, 64}}, 0.38f, {Tone::Yellow}, "0:40", 193, 44);
    // The shortest fill on the sheet: 0.09 of 290 is about 26, less than the bar's height of 64,
    // so this shows how the rounded ends cope with a small share.
    bar({{380, 3298}, {290, 64}}, 0.09f, {Tone::Red}, "0:09", 525, 44);
    bar({{744, 3298}, {290, 64}}, 0.45f, {Tone::Blue}, "0:52", 908, 44);
    // Painted after its bar, whose left end it covers: the hole's middle is 10 inside the bar, and
    // at 96 it is higher than the bar's 64.
    Hole(paint_, {754, 3330}, 96);
    Icon("freeze", {754, 3330}, 72);
    Steps(paint_, {{48, 3412}, {302, 34}}, 5, 3);
    Slider(paint_, {{400, 3412}, {300, 36}}, 0.55f);
    Bar(paint_, {{744, 3398}, {290, 60}}, 0.5f);
    Hole(paint_, {888, 3428}, 96);
    Icon("strawberry", {888, 3428}, 66);
}

void Sheet::RightPage() {
    // Coordinates of this page start at 0 because Paint has moved the origin by 1080. In the
    // finished picture, a point x of this page is at pixel (1080 + x) / 2.
    TableFloor(paint_, {{0, 0}, {1080, 3554}});
    struct Head {
        const char* title;
        float y;
    };
    for (auto [title, y] : {Head{"Toggles, tabs, input", 0},
                            {"Slots", 388},
                            {"Badges, flags, toasts", 1252},
                            {"Tooltips", 1616},
                            {"Rows", 2164},
                            {"Side widgets and bottom tabs", 3002}}) {
        paint_.Area({{0, y}, {1080, 72}}, Grape);
        Write(title, {40, y + 36}, 44, InkText(White), Bold, From::Left);
    }
    Controls();
    Slots();
    Signs();
    Tooltips();
    Rows();
    Widgets();
}

void Sheet::Controls() {
    Toggle(paint_, {{48, 116}, {156, 80}}, 1);
    // The words are off the middle: "On" is left of the switch's middle at 126, "Off" right of its
    // middle at 314, each leaving the other half free.
    Write("On", {100, 156}, 32, ButtonText(32, Tone::Green));
    Toggle(paint_, {{236, 116}, {156, 80}}, 0);
    Write("Off", {340, 156}, 32, ButtonText(32, Tone::Grey));
    CheckBox(paint_, {{429, 113}, Vec2(86)});
    Tick({580, 156}, 84);
    Labelled("One", {{661, 110}, {176, 84}}, 44, {.tone = Tone::Blue, .rim = ThinRim});
    QuietTab(paint_, {{857, 110}, {176, 84}});
    Write("Two", {945, 152}, 38, InkText(SoftInk));
    Input(paint_, {{48, 237}, {470, 108}}, false);
    Write("Your name", {84, 290}, 44, InkText(Color::Rgb(0xA99CCB)), SemiBold, From::Left);
    Input(paint_, {{564, 237}, {470, 108}}, true);
    Write("Hoppy", {600, 290}, 44, InkText(), SemiBold, From::Left);
    // The text cursor, painted by hand: 52 high around y = 290, the height on which the text is
    // set.
    paint_.Box({{732, 264}, {5, 52}}, {.fill = ColorsOf(Tone::Blue).face.bottom, .radius = 3});
}

void Sheet::Slots() {
    SlotTray(paint_, {{40, 496}, {620, 182}});
    constexpr const char* Things[] = {"Cherry", "star", "CakeCandlesSmile", "PineAppleSmile"};
    constexpr const char* Amounts[] = {"24", "7", "3", ""};
    // Slots of 132 at a step of 147 leave gaps of 15. The last one ends at 637, so the tray, from
    // 40 to 660, shows about the same margin at both ends.
    for (size_t i = 0; i < 4; ++i) {
        Rect slot{{64 + 147 * static_cast<float>(i), 515}, Vec2(132)};
        Slot(paint_, slot, SlotKind::InTray);
        Icon(Things[i], slot.Center() + Vec2(3, 0), 108);
        // An empty amount writes nothing; the last slot gets a tick in that corner instead.
        if (*Amounts[i])
            Write(Amounts[i], {slot.Max().x - 6, slot.Max().y - 22}, 50, WhiteText(50), Bold, From::Right);
    }
    Tick({608, 622}, 54);
    Rect magnet{{706, 508}, Vec2(150)}, streak{{890, 508}, Vec2(140)};
    Slot(paint_, magnet);
    Icon("magnet", magnet.Center() - Vec2(0, 8), 112);
    Write("x3", {781, 626}, 44, WhiteText(44));
    Slot(paint_, streak);
    Icon("streak", streak.Center() - Vec2(0, 4), 105);
    Badge(paint_, {{986, 494}, Vec2(50)}, BadgeKind::News);
    Cross(paint_, {1011, 519}, 28, Clear);
    Note("Lost", {960, 680});

    struct Booster {
        const char* name;
        const char* picture;
    };
    float x = 130;
    for (auto [name, picture] : {Booster{"Count", "freeze"},
                                 {"Running", "freeze"},
                                 {"Buy", "grow"},
                                 {"Free", "finder"},
                                 {"Locked", "magnet"}}) {
        Hole(paint_, {x, 822}, 168);
        // The name also chooses the state to paint. It is compared as a string_view because
        // comparing two char pointers would compare addresses and not letters.
        if (name == std::string_view("Running")) {
            HoleFill(paint_, {x, 822}, 168, 0.6f);
            // Over the blue fill, and without the shadow that Icon adds. Its middle is at y = 757
            // + 63 = 820, the same as for the other boosters.
            paint_.Picture(*pictures_->Find(picture), {Vec2(x - 63, 757), Vec2(126)});
        } else {
            Icon(picture, {x, 820}, 126, name == std::string_view("Locked") ? 0.35f : 1);
        }
        Note(name, {x, 958});
        x += 200;
    }
    // The holes stand at x = 130 + 200 * i, and the badges 60 to the right of them: 190 belongs to
    // "Count" at 130, 590 to "Buy" at 530. Reordering the list leaves the badges behind.
    CountBadge({190, 882}, "3");
    PlusBadge({590, 882});
    Pill(paint_, {{672, 876}, {118, 50}}, ColorsOf(Tone::Yellow).face);
    Write("Free", {731, 901}, 32, ButtonText(32, Tone::Yellow));
    Icon("lock", {930, 816}, 92);
    Name("Lv 30", {930, 900});

    ReducedSlots();
}

// Larger than they are here on their own screens.
void Sheet::ReducedSlots() {
    // Paints a slot in its own coordinates, with its top left at 0, 0. The scope ends with the
    // call, so the move and scale don't carry over to the next slot, whose `at` is again a point
    // of the page.
    auto reduced = [&](Vec2 at, float scale, auto paintSlot) {
        Painter::Scope scope(paint_);
        paint_.Move(at);
        paint_.Scale(Vec2(scale), {0, 0});
        paintSlot();
    };
    Vec2 booster(332), pass(376, 226);
    reduced({47, 993}, 0.68f, [&] {
        // The test looks for this slot's green outline 3 units left of its edge, at x = 44 and
        // half its height: 993 + 332 * 0.68 / 2 is about 1106.
        Slot(paint_, {{0, 0}, booster}, SlotKind::Chosen);
        Icon("more-time", {166, 138}, 220);
        Write("More time", {166, 282}, 38, InkText());
        Tick({308, 20}, 84);
    });
    reduced({306, 995}, 0.68f, [&] {
        Slot(paint_, {{0, 0}, booster});
        Icon("bigger-start", {166, 138}, 220);
        Write("Bigger start", {166, 282}, 38, InkText());
        // Undoes the reduction for the badge: 0.68 * 1.47 is about 1. Scaling around the badge's
        // own middle keeps it in place on the slot's corner.
        paint_.Scale(Vec2(1.47f), {308, 20});
        CountBadge({308, 20}, "2");
    });
    reduced({565, 994}, 0.59f, [&] {
        Slot(paint_, {{0, 0}, pass}, SlotKind::FreeReady);
        Icon("bigger-start", {148, 74}, 130);
        Write("x2", {250, 80}, 50, WhiteText(50));
        Labelled("Claim", {{62, 134}, {252, 84}}, 44, {.tone = Tone::Green, .rim = ThinRim});
    });
    reduced({810, 994}, 0.59f, [&] {
        Slot(paint_, {{0, 0}, pass}, SlotKind::Premium);
        Icon("box", {188, 92}, 150);
        Write("Box", {188, 194}, 44, WhiteText(44));
        Icon("lock", {340, 66}, 66);
    });
}

void Sheet::Signs() {
    float x = 48;
    for (const char* text : {"3", "!", "12"}) {
        // The same width as in NewsBadge, needed here to know where the next one starts. A text up
        // to 26 wide gives 56, so x moves on by 80. The row has to end before 302, the left edge
        // of the count badge.
        float width = std::max(56.0f, font_->Measure(text, {.size = 32}).x + 30);
        NewsBadge({x + width / 2, 1402}, text);
        x += width + 24;
    }
    CountBadge({330, 1402}, "3");
    PlusBadge({410, 1402});
    Tick({490, 1402}, 60);
    Flag(paint_, {{556, 1370}, {228, 64}});
    Write("Best price", {670, 1402}, 38, ButtonText(38, Tone::Red));
    Flag(paint_, {{830, 1370}, {192, 64}}, Tone::Blue);
    Write("Popular", {926, 1402}, 38, ButtonText(38, Tone::Blue));
    Toast(paint_, {{86, 1480}, {408, 92}}, ColorsOf(Tone::Red).face);
    Write("Not enough coins", {290, 1526}, 44, ButtonText(44, Tone::Red));
    Toast(paint_, {{598, 1480}, {404, 92}}, Night);
    Icon("missions", {656, 1526}, 72);
    Write("Mission done!", {836, 1526}, 44, InkText(White));
}

void Sheet::Tooltips() {
    // The upper tooltips end at y = 1868 and the lower ones start at 1932. Those 64 between them
    // hold the tails, 28 down from above and 28 up from below.
    Tooltip(paint_, {{44, 1725}, {483, 143}}, TooltipKind::White, TailSide::Below, 170);
    Write("Opens at level 12", {285, 1797}, 44, InkText(), SemiBold);
    Tooltip(paint_, {{557, 1725}, {483, 143}}, TooltipKind::Yellow, TailSide::Below, 924);
    Write("Unlock with the pass", {799, 1797}, 44, ButtonText(44, Tone::Yellow));

    auto reward = [&](const char* picture, const char* amount, float x, TextLook look) {
        Icon(picture, {x, 2004}, 108);
        Write(amount, {x, 2076}, 44, look);
    };
    auto divider = [&](float x, Color color) {
        paint_.Box({{x - 2, 1978}, {4, 98}}, {.fill = color, .radius = 2});
    };
    Tooltip(paint_, {{44, 1932}, {483, 193}}, TooltipKind::White, TailSide::Above, 285);
    reward("coin", "100", 141, WhiteText(44));
    reward("more-time", "x1", 285, WhiteText(44));
    reward("life", "1 h", 428, WhiteText(44));
    // Halfway between neighbouring rewards: 141 and 285 give 213, 285 and 428 give 356.5.
    divider(214, Color::Rgb(0xBBD7F3));
    divider(357, Color::Rgb(0xBBD7F3));
    Tooltip(paint_, {{557, 1932}, {483, 193}}, TooltipKind::Yellow, TailSide::Above, 683);
    reward("magnet", "x3", 694, ButtonText(44, Tone::Yellow));
    reward("coin", "500", 904, ButtonText(44, Tone::Yellow));
    divider(799, ColorsOf(Tone::Yellow).foot.WithAlpha(0.6f));
}

void Sheet::Rows() {
    // The weight does double duty: Bold marks the player's own row and so also picks the violet
    // face and the golden ring. Another row set in Bold would get them too.
    auto player = [&](float y, const char* face, const char* name, const char* points, int weight) {
        bool isYou = weight == Bold;
        Vec2 at(228, y);
        paint_.Circle(at, 47,
                      {.fill = isYou ? Fill{Color::Rgb(0xD8C8FF), Color::Rgb(0xB79CFA)} : Table,
                       .line = 5,
                       .lineColor = isYou ? Color::Rgb(0xFFC35B) : Color::Rgb(0xB9C9F2)});
        Icon(face, at, 78);
        Write(name, {301, y}, 44, InkText(), weight, From::Left);
        Icon("competition-point", {728, y - 2}, 66);
        Write(points, {769, y}, 44, InkText(), Bold, From::Left);
    };
    Card(paint_, {{44, 2268}, {990, 124}});
    Icon("medal-first", {115, 2331}, 106);
    player(2330, "face-lion", "Leo", "412", SemiBold);
    Icon("box", {958, 2331}, 114);
    Card(paint_, {{46, 2414}, {987, 125}}, CardKind::You);
    Write("4", {115, 2477}, 50, InkText(ColorsOf(Tone::Green).outline));
    player(2477, "face-fox", "You", "290", Bold);
    Icon("coin", {958, 2477}, 90);

    Card(paint_, {{46, 2572}, {987, 186}}, CardKind::Ready);
    Slot(paint_, {{69, 2597}, Vec2(138)});
    Icon("strawberry", {138, 2666}, 120);
    Write("Eat 60 berries", {240, 2634}, 44, InkText(), SemiBold, From::Left);
    // Full, so that the fill reaches its greatest length and the dark gap around it can be tested.
    // The spot is 3 inside the left end, within the gap of 5 that `rim` sets; a rim thinner than 3
    // would put it on the fill.
    Bar(paint_, {{245, 2678}, {368, 46}}, 1, {.rim = 5});
    Write("60/60", {429, 2701}, 32, WhiteText(32));
    Labelled("Claim", {{751, 2624}, {257, 112}}, 50, {Tone::Green});
    // Painted after the button, as its lowest 15 lie over the button's top edge at 2624.
    Tag(paint_, {{810, 2586}, {144, 53}});
    Icon("mission-point", {837, 2611}, 58);
    Write("x15", {906, 2613}, 32, InkText());

    Card(paint_, {{45, 2782}, {989, 186}});
    Slot(paint_, {{69, 2807}, Vec2(138)});
    Icon("magnet", {138, 2876}, 120);
    Write("Use 5 boosters", {240, 2844}, 44, InkText(), SemiBold, From::Left);
    Bar(paint_, {{245, 2888}, {437, 46}}, 0.6f, {.tone = Tone::Green, .rim = 5});
    Write("3/5", {463, 2911}, 32, WhiteText(32));
    Icon("mission-point", {922, 2856}, 108);
    Write("x10", {922, 2924}, 44, WhiteText(44));
}

void Sheet::Widgets() {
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
        Hole(paint_, {x, 3185}, 150);
        Icon(picture, {x, 3167}, 132);
        Name(name, {x, 3264});
        // An empty string stands for no news. It must not be null, since its first character is
        // read.
        if (*news) NewsBadge({x + 58, 3124}, news);
        x += 200;
    }
    BottomTabs(paint_, {{0, 3372}, {1080, 182}});
    // Starts 34 above the bar of tabs and ends with it at 3554, the bottom of the page. It comes
    // after the bar to cover its part of it.
    ChosenTab(paint_, {{340, 3338}, {400, 216}});
    Hole(paint_, {540, 3394}, 136);
    Icon("strawberry", {540, 3392}, 98);
    Write("Play", {540, 3504}, 50, ButtonText(50, Tone::Yellow));
    Icon("shop", {165, 3461}, 120);
    NewsBadge({219, 3413}, "!");
    Icon("team", {918, 3461}, 130);
}

// Paints a recording on white at half size, writes it as a PNG and returns the pixels. `size` is
// in pixels, so it covers twice as many sheet units: 1080 by 1777 shows both pages, 2160 by 3554.
Engine::Picture Draw(const Recording& recording, IVec2 size, const std::string& file) {
    auto graphics = GraphicsContext::Offscreen(size.x, size.y);
    PaintDevice device;
    DisplayList list;
    list.Begin(size);
    list.Add(recording, Placement::OnScreen(size, 0.5f));
    graphics->Begin(White);
    device.Draw(list);
    Engine::Picture picture = graphics->ReadPicture();
    // Encoded from a picture already read back, so the checks of the caller work on the pixels
    // themselves and not on the file.
    std::vector<uint8_t> bytes = EncodePng(picture);
    std::ofstream(ContentFolder::BesideProgram().Root() + "/../" + file, std::ios::binary)
        .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    return picture;
}

TEST(Sheet, HasTheSignsOfManyCurrencies) {
    constexpr const char* Prices[] = {"$4.99",
                                      "4,99\u00A0€",
                                      "£4.99",
                                      "¥800",
                                      "₩6,600",
                                      "₹449.00",
                                      "449,00\u00A0₽",
                                      "₺169,99",
                                      "₴209,99",
                                      "125.000\u00A0₫",
                                      "₱299.00",
                                      "฿179.00",
                                      "R$\u00A024,90",
                                      "Rp\u00A01.599.000,00",
                                      "₪17.90",
                                      "24,99\u00A0zł",
                                      "129,00\u00A0Kč",
                                      "₦7,900.00",
                                      "₸2\u202F490",
                                      "CHF\u00A05.00",
                                      "1\u202F990,00\u00A0Ft"};
    Sheet sheet;
    // 21 prices in rows of three make 7 rows of 150, or 1050 units, and half of that is 525. A
    // 22nd price starts a new row and needs a height of 600.
    Draw(sheet.PaintPrices(Prices), {540, 525}, "prices.png");
}

TEST(Sheet, ShowsEveryPart) {
    Sheet sheet;
    const Engine::Picture picture = Draw(sheet.Paint(), {1080, 1777}, "sheet.png");

    // Spots of parts that follow from the style's numbers, in pixels of the sheet.
    struct Spot {
        const char* part;
        // Half the sheet's units. The button's rim at (125, 349) is the point (250, 698), 4 above
        // the top of the button at 702 and so within its rim of 7. Spots of the right page have x
        // from 540 on.
        IVec2 at;
        Color color;
    };
    const ToneColors &green = ColorsOf(Tone::Green), &red = ColorsOf(Tone::Red);
    // The colour halfway down a gradient, for spots at about half the height of a part. Spots near
    // an edge are compared with one end of the gradient or with a plain colour.
    auto middle = [](const Fill& fill) { return Lerp(fill.top, fill.bottom, 0.5f); };
    for (const auto& [part, at, color] :
         {Spot{"button's rim", {125, 349}, White},
          {"button's foot", {125, 446}, green.foot},
          {"button's face", {40, 396}, middle(green.face)},
          {"pressed button's face", {310, 574}, red.face.bottom},
          {"tray's foot", {270, 1336}, HoneyFoot},
          {"tray's cream", {270, 1226}, middle(Cream)},
          {"ribbon's foot", {270, 1209}, ColorsOf(Tone::Purple).foot},
          {"pill", {330, 1445}, middle(Night)},
          {"full bar's gap", {664, 1350}, middle(Night)},
          {"chosen slot's outline", {562, 553}, green.face.bottom},
          {"tooltip's outline", {700, 933}, ColorsOf(Tone::Blue).face.bottom}}) {
        const uint8_t* pixel = picture.At(at.x, at.y);
        // Colours run from 0 to 1 and pixels from 0 to 255. The 9 steps of tolerance allow for a
        // spot that isn't exactly at the gradient's middle and for rounding. A miss names its
        // part, and the other spots are still checked.
        EXPECT_NEAR(pixel[0], color.r * 255, 9) << part;
        EXPECT_NEAR(pixel[1], color.g * 255, 9) << part;
        EXPECT_NEAR(pixel[2], color.b * 255, 9) << part;
    }
}

}  // namespace
}  // namespace Style
