// Draws every shared part with its states on one sheet, to be looked at: sheet.png beside the test program.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/platform/GraphicsContext.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/PaintDevice.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Style {
namespace {

using namespace Engine;

std::vector<uint8_t> ReadFile(const std::string& path) {
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw std::runtime_error(path + " can't be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

std::vector<FontFile> Fredoka() {
    std::vector<FontFile> files;
    for (int weight : {500, 600, 700}) {
        for (const char* letters : {"latin", "latin-ext"}) {
            std::string name = fmt::format("fredoka-{}-{}-normal.woff", letters, weight);
            files.push_back({name, weight, ReadFile("node_modules/@fontsource/fredoka/files/" + name)});
        }
    }
    return files;
}

class Sheet {
public:
    Sheet() : paint_(recording_) {}

    const Recording& Paint() {
        LeftPage();
        paint_.Move({1080, 0});
        RightPage();
        paint_.Area({{-2, 0}, {4, 3554}}, White);
        return recording_;
    }

private:
    enum class From : uint8_t { Left, Middle, Right };

    const Sprite& Emoji(const std::string& code) {
        auto found = emojis_.find(code);
        if (found != emojis_.end()) return found->second;
        auto load = [code] {
            return DecodePicture(ReadFile("node_modules/@lobehub/fluent-emoji-3d/assets/" + code + ".webp"),
                                 code);
        };
        return emojis_.emplace(code, Sprite::Whole(PaintImage::Of(IVec2(256), load))).first->second;
    }
    void Icon(const std::string& code, Vec2 center, float size, float opacity = 1) {
        Rect rect{center - size / 2, Vec2(size)};
        if (code == "coin") {
            Coin(paint_, Emoji("2b50"), rect);
        } else {
            Style::Picture(paint_, Emoji(code), rect, opacity);
        }
    }
    void WhiteIcon(const std::string& code, Vec2 center, float size) {
        paint_.Picture(Emoji(code), {center - size / 2, Vec2(size)}, {.tint = White, .shapeOnly = true});
    }
    void Tick(Vec2 center, float size) {
        Badge(paint_, {center - size / 2, Vec2(size)}, BadgeKind::Done);
        WhiteIcon("2714-fe0f", center, size * 0.6f);
    }
    // Text around a point: its start, middle or end, at the middle of its capitals.
    void Write(std::string_view text, Vec2 at, float size, TextLook look, int weight = Bold,
               From from = From::Middle) {
        auto layout = font_.Layout(text, {.size = size, .weight = weight});
        float width = layout->Size().x;
        float left = at.x - (from == From::Left ? 0 : from == From::Middle ? width / 2 : width);
        look.alignX = AlignX::Left;
        paint_.Text(*layout, {{left, at.y}, {width, 0}}, look);
    }
    void Note(std::string_view text, Vec2 at, From from = From::Middle) {
        Write(text, at, 32, InkText(), SemiBold, from);
    }
    void Labelled(std::string_view text, const Rect& rect, float size, ButtonLook look) {
        Button(paint_, rect, look);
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
    void Signs();
    void Tooltips();
    void Rows();
    void Widgets();

    Font font_{Fredoka()};
    std::map<std::string, Sprite> emojis_;
    Recording recording_;
    Painter paint_;
};

void Sheet::LeftPage() {
    TableFloor(paint_, {{0, 0}, {1080, 3554}});
    struct Head {
        const char* title;
        float y;
    };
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
    Write("Soft text 32", {776, 534}, 32, InkText(SoftInk), Medium);
    Write("x3", {965, 534}, 44, WhiteText(44));
    Buttons();
    PlayButtons();
    TrayAndTitle();
    Counters();
    Bars();
}

void Sheet::Buttons() {
    Labelled("Play", {{47, 702}, {411, 196}}, 92, {Tone::Green});
    Labelled("Claim", {{490, 702}, {320, 172}}, 84, {Tone::Yellow});
    Labelled("Info", {{845, 702}, {190, 112}}, 50, {Tone::Blue});
    Labelled("More", {{845, 840}, {190, 84}}, 44, {.tone = Tone::Purple, .isSmall = true});
    Note("XL", {252, 940});
    Note("L", {649, 916});
    Note("S and XS", {938, 966});

    constexpr const char* Names[] = {"Go", "Ad", "Help", "Quit", "Hard", "Pass"};
    for (size_t i = 0; i < 6; ++i) {
        float x = 47 + 169 * static_cast<float>(i);
        Labelled(Names[i], {{x, 998}, {142, 112}}, 50, {static_cast<Tone>(i)});
        Labelled(Names[i], {{x, 1136}, {142, 112}}, 50, {.tone = static_cast<Tone>(i), .isPressed = true});
    }
    Note("At rest, and pressed below", {40, 1282}, From::Left);

    Labelled("Disabled", {{47, 1314}, {309, 128}}, 58, {Tone::Grey});
    Button(paint_, {{387, 1314}, {309, 128}}, {Tone::Yellow});
    Icon("1f3ac", {476, 1370}, 68);
    Write("Free", {586, 1370}, 58, ButtonText(58, Tone::Yellow));
    Button(paint_, {{727, 1314}, {307, 128}}, {Tone::Green});
    Icon("coin", {826, 1370}, 62);
    Write("900", {920, 1370}, 58, ButtonText(58, Tone::Green));

    auto round = [&](float x, Tone tone, bool isPressed) {
        Rect rect{{x, 1476}, Vec2(RoundButton)};
        Button(paint_, rect, {.tone = tone, .isPressed = isPressed, .isRound = true});
        return ButtonFace(rect, isPressed).Center();
    };
    Cross(paint_, round(47, Tone::Red, false), 52, ColorsOf(Tone::Red).outline);
    Write("i", round(177, Tone::Blue, false), 68, ButtonText(68, Tone::Blue));
    Icon("2699-fe0f", round(307, Tone::Blue, false), 62);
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
    for (const Play& play : {Play{{47, 1756}, "Play level 24", Tone::Green, nullptr, nullptr},
                             {{561, 1756}, "Play level 25", Tone::Orange, "Hard", "1f336-fe0f"},
                             {{47, 1978}, "Play level 30", Tone::Red, "Very hard", "1f525"},
                             {{561, 1978}, "Play level 40", Tone::Purple, "Insane", "1f608"}}) {
        Rect rect{play.at, {473, 150}};
        if (play.tone == Tone::Purple) StreakGlow(paint_, rect);
        Labelled(play.text, rect, 58, {play.tone});
        if (!play.name) continue;
        float width = font_.Measure(play.name, {.size = 32}).x + 108;
        Rect tag{{rect.Center().x - width / 2, rect.min.y - 38}, {width, 60}};
        Tag(paint_, tag);
        Icon(play.picture, tag.min + Vec2(40, 30), 46);
        Write(play.name, tag.min + Vec2(76, 30), 32, InkText(ColorsOf(play.tone).outline), Bold, From::Left);
    }
    Icon("1f525", {1017, 1992}, 108);
    Write("x3", {1020, 2012}, 44, ButtonText(44, Tone::Orange));
}

void Sheet::TrayAndTitle() {
    Rect tray{{60, 2350}, {960, 330}};
    Tray(paint_, tray);
    Rect title{{239, 2276}, {604, 148}};
    Title(paint_, title);
    Write("Title ribbon", title.Center() - Vec2(0, 6), 84, ButtonText(84, Tone::Purple));
    Rect card{{114, 2468}, {852, 124}};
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
        Vec2 at(rect.min.x + 26, rect.Center().y);
        Icon(picture, at, rect.size.y * 1.3f);
        if (!inside.empty()) Write(inside, at - Vec2(0, 4), 44, InkText(White));
        Write(text, {textX, rect.Center().y}, 44, InkText(White));
        if (!hasPlus) return;
        Rect plus{{rect.Max().x - 70, rect.min.y + 6}, Vec2(64)};
        Badge(paint_, plus, BadgeKind::Done);
        Plus(paint_, plus.Center(), 32);
    };
    counter({{66, 2852}, {293, 76}}, "coin", "2450", 213, true);
    counter({{418, 2852}, {292, 76}}, "2764-fe0f", "Full", 589, false, "5");
    counter({{760, 2852}, {276, 76}}, "2764-fe0f", "12:41", 904, true, "3");
    counter({{66, 2970}, {294, 76}}, "2764-fe0f", "1:58:20", 234, false);
    WhiteIcon("267e-fe0f", {92, 3006}, 52);

    auto pill = [&](const Rect& rect, const char* picture, Vec2 pictureAt, float size, std::string_view text,
                    float textX, float textSize) {
        Pill(paint_, rect);
        Icon(picture, pictureAt, size);
        Write(text, {textX, rect.Center().y}, textSize, InkText(White));
    };
    pill({{413, 2974}, {168, 68}}, "coin", {454, 3008}, 54, "900", 526, 44);
    pill({{632, 2976}, {220, 64}}, "23f0", {666, 3006}, 56, "2d 06h", 768, 38);
    pill({{893, 2978}, {138, 62}}, "coin", {928, 3010}, 64, "12", 988, 38);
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
    bar({{380, 3298}, {290, 64}}, 0.09f, {Tone::Red}, "0:09", 525, 44);
    bar({{744, 3298}, {290, 64}}, 0.45f, {Tone::Blue}, "0:52", 908, 44);
    Hole(paint_, {754, 3330}, 96);
    Icon("2744-fe0f", {754, 3330}, 62);
    Steps(paint_, {{48, 3412}, {302, 34}}, 5, 3);
    Slider(paint_, {{400, 3412}, {300, 36}}, 0.55f);
    Bar(paint_, {{744, 3398}, {290, 60}}, 0.5f);
    Hole(paint_, {888, 3428}, 96);
    Icon("1f353", {888, 3428}, 56);
}

void Sheet::RightPage() {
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
    Write("On", {100, 156}, 32, ButtonText(32, Tone::Green));
    Toggle(paint_, {{236, 116}, {156, 80}}, 0);
    Write("Off", {340, 156}, 32, ButtonText(32, Tone::Grey));
    CheckBox(paint_, {{425, 108}, Vec2(96)});
    Badge(paint_, {{538, 114}, Vec2(84)}, BadgeKind::Done);
    WhiteIcon("2714-fe0f", {580, 156}, 50);
    Labelled("One", {{661, 110}, {176, 84}}, 44, {.tone = Tone::Blue, .isSmall = true});
    QuietTab(paint_, {{857, 110}, {176, 84}});
    Write("Two", {945, 152}, 38, InkText(SoftInk));
    Input(paint_, {{43, 232}, {480, 116}}, false);
    Write("Your name", {84, 290}, 44, InkText(Color::Rgb(0xA99CCB)), SemiBold, From::Left);
    Input(paint_, {{557, 229}, {483, 122}}, true);
    Write("Hoppy", {600, 290}, 44, InkText(), SemiBold, From::Left);
    paint_.Box({{732, 264}, {5, 52}}, {.fill = ColorsOf(Tone::Blue).face.bottom, .radius = 3});
}

void Sheet::Slots() {
    SlotTray(paint_, {{40, 496}, {620, 180}});
    constexpr const char* Things[] = {"1f352", "2b50", "1f382", "1f34d"};
    constexpr const char* Amounts[] = {"24", "7", "3", ""};
    for (size_t i = 0; i < 4; ++i) {
        Rect slot{{64 + 147 * static_cast<float>(i), 515}, Vec2(132)};
        Slot(paint_, slot, SlotKind::InTray);
        Icon(Things[i], slot.Center() + Vec2(3, 0), 99);
        if (*Amounts[i])
            Write(Amounts[i], {slot.Max().x - 6, slot.Max().y - 24}, 58, WhiteText(58), Bold, From::Right);
    }
    Tick({608, 622}, 54);
}

void Sheet::Signs() {}
void Sheet::Tooltips() {}
void Sheet::Rows() {}
void Sheet::Widgets() {}

TEST(Sheet, ShowsEveryPart) {
    auto graphics = GraphicsContext::Offscreen(1080, 1777);
    PaintDevice device;
    Sheet sheet;
    const Recording& recording = sheet.Paint();
    DisplayList list;
    list.Begin(graphics->Size());
    list.Add(recording, Placement::OnScreen(graphics->Size(), 0.5f));
    graphics->Begin(White);
    device.Draw(list);
    Engine::Picture picture = graphics->ReadPicture();

    std::vector<uint8_t> file = EncodePng(picture);
    std::ofstream("sheet.png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
    fmt::print("{} quads, {} runs, {} batches\n", recording.quads.size(), recording.runs.size(),
               list.BatchCount());
}

}  // namespace
}  // namespace Style
