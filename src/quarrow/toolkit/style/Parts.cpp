#include "quarrow/toolkit/style/Parts.h"

namespace Style {
namespace {

constexpr float Round = 1e6f;  // a radius for round ends

Rect Grown(const Rect& rect, float by) {
    return {rect.min - by, rect.size + by * 2};
}

Rect Inset(const Rect& rect, float by) {
    return Grown(rect, -by);
}

// Without a strip at the bottom.
Rect Above(const Rect& rect, float strip) {
    return {rect.min, {rect.size.x, rect.size.y - strip}};
}

float Ends(const Rect& rect) {
    return std::min(rect.size.x, rect.size.y) / 2;
}

// A shadow, and on it the white rim around a part.
void Rim(Painter& paint, const Rect& rect, float radius, float width, const Engine::ShadowLook& shadow,
         const Fill& fill = White) {
    Rect rim = Grown(rect, width);
    paint.Shadow(rim, radius + width, shadow);
    paint.Box(rim, {.fill = fill, .radius = radius + width});
}

float FootOf(const Rect& rect) {
    return rect.size.y * 0.085f;
}

float ButtonRadius(const Rect& rect, bool isRound) {
    return isRound ? rect.size.y / 2 : std::min(rect.size.y * 0.42f, 64.0f);
}

}  // namespace

float PressDepth(const Rect& rect) {
    return FootOf(rect) - 3;
}

Rect ButtonFace(const Rect& rect, bool isPressed) {
    Rect face = Above(rect, FootOf(rect));
    if (isPressed) face.min.y += PressDepth(rect);
    return face;
}

void Button(Painter& paint, const Rect& rect, const ButtonLook& look) {
    const ToneColors& colors = ColorsOf(look.tone);
    Rect face = ButtonFace(rect, look.isPressed);
    Rect body{face.min, {rect.size.x, rect.Max().y - face.min.y}};
    float radius = ButtonRadius(rect, look.isRound);
    Rim(paint, body, radius, look.isSmall ? 5 : 7, look.isSmall ? ShadowS : ShadowM);
    paint.Box(body, {.fill = colors.foot, .radius = radius});
    if (look.isPressed) {
        paint.Box(face, {.fill = colors.face.Turned(), .radius = radius});
        return;
    }
    float height = rect.size.y;
    paint.Box(face, {.fill = colors.face,
                     .radius = radius,
                     .lineColor = White.WithAlpha(0.75f),
                     .topLine = std::max(0.025f * height, 3.0f)});
    Rect gloss{face.min + Vec2(0.12f, 0.075f) * height, {face.size.x - 0.24f * height, face.size.y * 0.4f}};
    paint.Box(gloss, {.fill = {White.WithAlpha(0.42f), White.WithAlpha(0.08f)}, .radius = Round});
}

void StreakGlow(Painter& paint, const Rect& button) {
    paint.Shadow(button, ButtonRadius(button, false),
                 {.blur = 46, .spread = 22, .color = Color::Rgb(0xFFF4A8)});
}

void SlotTray(Painter& paint, const Rect& rect) {
    float radius = 56, foot = 12;
    paint.Shadow(rect, radius, ShadowM);
    paint.Box(rect, {.fill = HoneyFoot, .radius = radius});
    paint.Box(Above(rect, foot),
              {.fill = Honey, .radius = radius, .lineColor = White.WithAlpha(0.8f), .topLine = 5});
}

void Tray(Painter& paint, const Rect& rect) {
    float radius = 76, foot = 18;
    paint.Shadow(rect, radius, ShadowL);
    paint.Box(rect, {.fill = HoneyFoot, .radius = radius});
    Rect face = Above(rect, foot);
    paint.Box(face, {.fill = Honey, .radius = radius, .lineColor = White.WithAlpha(0.8f), .topLine = 6});
    paint.Box(Inset(face, 26), {.fill = Cream, .radius = 54, .line = 5, .lineColor = Color::Rgb(0xE6A654)});
}

Rect TitleRect(const Rect& tray) {
    Vec2 size(600, 148);
    return {{tray.Center().x - size.x / 2, tray.min.y - 74}, size};
}

void Title(Painter& paint, const Rect& rect, Tone tone) {
    const ToneColors& colors = ColorsOf(tone);
    for (float side : {-1.0f, 1.0f}) {
        Vec2 size(90, 115);
        float outside = side < 0 ? rect.min.x - 52 : rect.Max().x + 52 - size.x;
        Rect tail{{outside, rect.min.y + 44}, size};
        Rim(paint, tail, 24, 7, ShadowS);
        paint.Box(tail, {.fill = {colors.face.bottom, colors.foot}, .radius = 24});
    }
    float radius = 44, foot = 12;
    Rim(paint, rect, radius, 7, ShadowM);
    paint.Box(rect, {.fill = colors.foot, .radius = radius});
    Rect face = Above(rect, foot);
    paint.Box(face,
              {.fill = colors.face, .radius = radius, .lineColor = White.WithAlpha(0.75f), .topLine = 4});
    Rect gloss{face.min + Vec2(18, 11), {face.size.x - 36, face.size.y * 0.4f}};
    paint.Box(gloss, {.fill = {White.WithAlpha(0.42f), White.WithAlpha(0.08f)}, .radius = Round});
}

void Card(Painter& paint, const Rect& rect, CardKind kind) {
    float radius = 40;
    struct Look {
        Fill fill;
        Color outline;
        float width;
    };
    Look look{};
    switch (kind) {
        case CardKind::Plain:
            look = {{White, Color::Rgb(0xFFF7E6)}, Color::Rgb(0xF0D3A0), 4};
            break;
        case CardKind::Ready:
            look = {{Color::Rgb(0xFFF6C9), Color::Rgb(0xFFE08A)}, Color::Rgb(0xFFC02E), 7};
            break;
        case CardKind::Done:
            look = {{Color::Rgb(0xEAF7DC), Color::Rgb(0xD3EFBB)}, Color::Rgb(0xA6D987), 4};
            break;
        case CardKind::You:
            Rim(paint, rect, radius, 7, ShadowM);
            paint.Box(rect, {.fill = Chosen, .radius = radius});
            return;
    }
    paint.Shadow(rect, radius, ShadowS);
    paint.Box(rect, {.fill = look.fill, .radius = radius, .line = look.width, .lineColor = look.outline});
}

void Tooltip(Painter& paint, const Rect& rect, TooltipKind kind, TailSide side, float tailX) {
    bool isWhite = kind == TooltipKind::White;
    const ToneColors& yellow = ColorsOf(Tone::Yellow);
    Fill fill = isWhite ? Fill{White, Color::Rgb(0xDDF1FF)} : yellow.face;
    Color outline = isWhite ? ColorsOf(Tone::Blue).face.bottom : yellow.foot;
    float radius = 40, width = 7, square = 56;
    paint.Shadow(rect, radius, ShadowM);
    paint.Box(rect, {.fill = fill, .radius = radius, .line = width, .lineColor = outline});
    if (side == TailSide::None) return;

    bool isBelow = side == TailSide::Below;
    float edge = isBelow ? rect.Max().y : rect.min.y;
    Color color = isBelow ? fill.bottom : fill.top;
    Vec2 center(tailX, isBelow ? edge - width : edge + width);
    Painter::Scope scope(paint);
    // Only the half outside shows, and it opens the outline between them.
    float reach = square;
    paint.CutTo({{tailX - reach, isBelow ? edge - width : edge - reach}, {reach * 2, reach + width}});
    paint.Turn(45, center);
    paint.Box({center - square / 2, Vec2(square)},
              {.fill = color, .radius = 12, .line = width, .lineColor = outline});
}

void Toast(Painter& paint, const Rect& rect, const Fill& fill) {
    Rim(paint, rect, Ends(rect), 7, ShadowM);
    paint.Box(rect, {.fill = fill, .radius = Round, .lineColor = White.WithAlpha(0.4f), .topLine = 4});
}

void Slot(Painter& paint, const Rect& rect, SlotKind kind) {
    float radius = std::min(0.22f * rect.size.x, 36.0f);
    bool isWide = kind == SlotKind::Free || kind == SlotKind::FreeReady || kind == SlotKind::Premium;
    if (isWide) radius = 44;
    Fill fill = Table;
    if (kind == SlotKind::Chosen) fill = Chosen;
    if (kind == SlotKind::Free || kind == SlotKind::FreeReady)
        fill = {Color::Rgb(0xDDF5FF), Color::Rgb(0x93D4F2)};
    if (kind == SlotKind::Premium) fill = {Color::Rgb(0xFFF3C4), Color::Rgb(0xFFD061)};

    if (kind == SlotKind::Chosen || kind == SlotKind::FreeReady) {
        paint.Shadow(rect, radius, ShadowS);
        paint.Box(
            rect,
            {.fill = fill, .radius = radius, .line = 8, .lineColor = ColorsOf(Tone::Green).face.bottom});
        return;
    }
    if (kind != SlotKind::InTray) Rim(paint, rect, radius, 5, ShadowS);
    paint.Box(rect, {.fill = fill,
                     .radius = radius,
                     .lineColor = isWide ? Clear : Color::Rgb(0x286EAA, 0.25f),
                     .topLine = 5});
}

void Hole(Painter& paint, Vec2 center, float diameter, float running) {
    float radius = diameter / 2, ring = diameter * 0.055f;
    Rect outside{center - radius, Vec2(diameter)};
    paint.Shadow(outside, radius, ShadowM);
    paint.Circle(center, radius, {.fill = {White, Color::Rgb(0xE6F0FF)}});
    Engine::BoxLook inside{
        .fill = HoleInside, .lineColor = Color::Rgb(0x0A0A32, 0.45f), .topLine = diameter * 0.03f};
    paint.Circle(center, radius - ring, inside);
    if (running <= 0) return;
    Painter::Scope scope(paint);
    Rect hole = Inset(outside, ring);
    float height = hole.size.y * std::min(running, 1.0f);
    paint.CutTo({{hole.min.x, hole.Max().y - height}, {hole.size.x, height}});
    paint.Circle(center, radius - ring, {.fill = {Color::Rgb(0x6FD4FF), Color::Rgb(0x2B98F4)}});
}

void Picture(Painter& paint, const Sprite& sprite, const Rect& rect, float opacity) {
    Rect below{rect.min + Vec2(0, rect.size.y * 0.055f), rect.size};
    paint.Picture(sprite, below, {.tint = ShadowColor.WithAlpha(0.28f * opacity), .shapeOnly = true});
    paint.Picture(sprite, rect, {.tint = White.WithAlpha(opacity)});
}

void Pill(Painter& paint, const Rect& rect) {
    Rim(paint, rect, Ends(rect), 5, ShadowS);
    paint.Box(rect, {.fill = Night, .radius = Round});
}

void Tag(Painter& paint, const Rect& rect) {
    paint.Shadow(rect, Ends(rect), ShadowS);
    paint.Box(rect, {.fill = Paper, .radius = Round});
}

void Bar(Painter& paint, const Rect& rect, float share, const BarLook& look) {
    Rim(paint, rect, Ends(rect), look.rim, ShadowS);
    paint.Box(rect, {.fill = Night, .radius = Round});
    if (share <= 0) return;
    Rect fill = Inset(rect, look.rim);
    // Never narrower than a drop.
    fill.size.x = std::max(fill.size.x * std::min(share, 1.0f), fill.size.y);
    paint.Box(fill, {.fill = ColorsOf(look.tone).face,
                     .radius = Round,
                     .lineColor = White.WithAlpha(0.75f),
                     .topLine = 3});
    float height = fill.size.y;
    Rect streak{fill.min + Vec2(0.4f, 0.16f) * height, {fill.size.x - 0.8f * height, 0.24f * height}};
    streak.size.x = std::max(streak.size.x, streak.size.y);
    paint.Box(streak, {.fill = White.WithAlpha(0.45f), .radius = Round});
    if (look.flash > 0) paint.Box(fill, {.fill = White.WithAlpha(look.flash), .radius = Round});
}

Tone TimeTone(float share, bool isFrozen) {
    if (isFrozen) return Tone::Blue;
    return share > 0.5f ? Tone::Green : share > 0.2f ? Tone::Yellow : Tone::Red;
}

void Steps(Painter& paint, const Rect& rect, int count, int done) {
    if (count <= 0) return;
    float gap = 10;
    float width = (rect.size.x - gap * static_cast<float>(count - 1)) / static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
        Rect step{rect.min + Vec2((width + gap) * static_cast<float>(i), 0), {width, rect.size.y}};
        Fill fill = i < done ? ColorsOf(Tone::Orange).face : Fill{Color::Rgb(0xE3D3EE), Color::Rgb(0xD2C0E2)};
        paint.Box(step, {.fill = fill, .radius = Round});
    }
}

void Toggle(Painter& paint, const Rect& rect, float on) {
    Fill off{Color::Rgb(0x8B81AA), Color::Rgb(0xA79DC4)};
    Fill green{ColorsOf(Tone::Green).foot, ColorsOf(Tone::Green).face.bottom};
    Rim(paint, rect, Ends(rect), 5, ShadowS);
    paint.Box(rect,
              {.fill = {Lerp(off.top, green.top, on), Lerp(off.bottom, green.bottom, on)}, .radius = Round});
    float knob = rect.size.y * 0.8f, gap = (rect.size.y - knob) / 2;
    float x = std::lerp(rect.min.x + gap, rect.Max().x - gap - knob, on);
    Rect place{{x, rect.min.y + gap}, Vec2(knob)};
    paint.Shadow(place, knob / 2, ShadowS);
    paint.Box(place, {.fill = {White, Color::Rgb(0xDCE4F8)}, .radius = Round});
}

void Slider(Painter& paint, const Rect& rect, float share) {
    Bar(paint, rect, share, {.tone = Tone::Green, .rim = 5});
    float knob = 72;
    Vec2 center(rect.min.x + rect.size.x * std::clamp(share, 0.0f, 1.0f), rect.Center().y);
    paint.Shadow({center - knob / 2, Vec2(knob)}, knob / 2, ShadowS);
    paint.Circle(center, knob / 2,
                 {.fill = {White, Color::Rgb(0xDCE4F8)}, .line = 4, .lineColor = ColorsOf(Tone::Green).foot});
}

void Input(Painter& paint, const Rect& rect, bool isActive) {
    float radius = 36, width = isActive ? 7 : 5;
    Color outline = isActive ? ColorsOf(Tone::Blue).face.bottom : Color::Rgb(0xC9BDE6);
    paint.Shadow(rect, radius, ShadowS);
    paint.Box(rect, {.fill = outline, .radius = radius});
    paint.Box(Inset(rect, width), {.fill = {White, Color::Rgb(0xF4F8FF)},
                                   .radius = radius - width,
                                   .lineColor = Ink.WithAlpha(0.12f),
                                   .topLine = 4});
}

void CheckBox(Painter& paint, const Rect& rect) {
    paint.Box(
        rect,
        {.fill = {White, Color::Rgb(0xF4F8FF)}, .radius = 28, .line = 5, .lineColor = Color::Rgb(0xC9BDE6)});
}

void QuietTab(Painter& paint, const Rect& rect) {
    float radius = ButtonRadius(rect, false);
    Rim(paint, rect, radius, 5, ShadowS);
    paint.Box(rect, {.fill = {Color::Rgb(0xE9DDF5), Color::Rgb(0xD6C8EA)}, .radius = radius});
}

namespace {

void Bars(Painter& paint, Vec2 center, float size, float turn, Color drop) {
    Vec2 half(size / 2, size * 0.135f);
    for (auto [color, down] : {std::pair{drop, size * 0.11f}, {White, 0.0f}}) {
        if (color.a == 0) continue;
        for (float degrees : {turn, turn + 90}) {
            Painter::Scope scope(paint);
            Vec2 at = center + Vec2(0, down);
            paint.Turn(degrees, at);
            paint.Box({at - half, half * 2.0f}, {.fill = color, .radius = Round});
        }
    }
}

}  // namespace

void Cross(Painter& paint, Vec2 center, float size, Color drop) {
    Bars(paint, center, size, 45, drop);
}

void Plus(Painter& paint, Vec2 center, float size, Color drop) {
    Bars(paint, center, size, 0, drop);
}

void Badge(Painter& paint, const Rect& rect, BadgeKind kind) {
    float radius = Ends(rect), rim = 5;
    if (kind == BadgeKind::Count) {
        Rim(paint, rect, radius, rim, ShadowS, Grape.bottom);
        paint.Box(rect, {.fill = Paper, .radius = Round});
        return;
    }
    Rim(paint, rect, radius, rim, ShadowS);
    paint.Box(rect, {.fill = ColorsOf(kind == BadgeKind::News ? Tone::Red : Tone::Green).face,
                     .radius = Round,
                     .lineColor = White.WithAlpha(0.4f),
                     .topLine = 3});
}

void Flag(Painter& paint, const Rect& rect, Tone tone) {
    Rim(paint, rect, 22, 6, ShadowS);
    paint.Box(rect,
              {.fill = ColorsOf(tone).face, .radius = 22, .lineColor = White.WithAlpha(0.4f), .topLine = 3});
}

void TableFloor(Painter& paint, const Rect& rect) {
    constexpr float Tile = 135;
    paint.Area(rect, TableTiles[0]);
    for (int row = 0; static_cast<float>(row) * Tile < rect.size.y; ++row) {
        for (int column = (row + 1) % 2; static_cast<float>(column) * Tile < rect.size.x; column += 2) {
            Vec2 at = Vec2(column, row) * Tile;
            paint.Area({rect.min + at, glm::min(Vec2(Tile), rect.size - at)}, TableTiles[1]);
        }
    }
}

void PageHead(Painter& paint, const Rect& rect) {
    paint.Shadow(rect, 0, ShadowM);
    paint.Area(rect, GrapeFoot);
    paint.Area(Above(rect, 6), Grape);
}

void BottomTabs(Painter& paint, const Rect& rect) {
    paint.Shadow(rect, 0, {.down = -6, .blur = 20, .color = ShadowColor.WithAlpha(0.3f)});
    paint.Area(rect, {Color::Rgb(0x6A49C9), Color::Rgb(0x4E33A6)});
    paint.Area({rect.min, {rect.size.x, 5}}, White.WithAlpha(0.3f));
}

void ChosenTab(Painter& paint, const Rect& rect) {
    float radius = 56, rim = 7;
    Rect plate{rect.min, rect.size + Vec2(0, rim)};
    Engine::BoxLook look{.fill = White, .radius = radius + rim, .radiusBelow = 0};
    paint.Shadow(plate, radius, {.down = 0, .blur = 20, .color = ShadowColor.WithAlpha(0.3f)});
    paint.Box(Grown(plate, rim), look);
    paint.Box(plate, {.fill = Honey,
                      .radius = radius,
                      .radiusBelow = 0,
                      .lineColor = White.WithAlpha(0.8f),
                      .topLine = 6});
}

}  // namespace Style
