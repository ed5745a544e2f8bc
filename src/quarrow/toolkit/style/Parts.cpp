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

// A white ring around a part, to be covered by it.
void Rim(Painter& paint, const Rect& rect, float radius, float width) {
    paint.Box(Grown(rect, width), {.fill = White, .radius = radius + width});
}

// A part with a ring around it. The shadow is the part's own, so that little of it shows: it lies flat.
void Plate(Painter& paint, const Rect& rect, float radius, const Fill& fill, float ring, Color color = White,
           const Engine::ShadowLook& shadow = ShadowS) {
    paint.Shadow(rect, radius, shadow);
    paint.Box(Grown(rect, ring), {.fill = fill, .radius = radius + ring, .line = ring, .lineColor = color});
}

// A bright or dark line inside the top of what is there already.
void TopLine(Painter& paint, const Rect& rect, float radius, float width, Color color) {
    Rect top{rect.min, {rect.size.x, std::min(rect.size.y, radius * 2 + width)}};
    paint.Box(top, {.radius = radius, .lineColor = color, .topLine = width});
}

// The foot shows only where the face above it rounds its lower corners. Cut there, it can't shine through the
// face's edge further up.
void Foot(Painter& paint, const Rect& rect, float height, float radius, Color color) {
    Painter::Scope scope(paint);
    float top = rect.Max().y - height - radius;
    paint.CutTo({{rect.min.x - 4, top}, {rect.size.x + 8, rect.size.y}});
    paint.Box(rect, {.fill = color, .radius = radius});
}

// A face with a bright line inside its top, and a gloss that many pixels from its sides and top.
void Shine(Painter& paint, const Rect& face, const Fill& fill, float radius, float line, Vec2 gap) {
    paint.Box(face, {.fill = fill, .radius = radius, .lineColor = White.WithAlpha(0.75f), .topLine = line});
    Rect gloss{face.min + gap, {face.size.x - gap.x * 2, face.size.y * 0.4f}};
    paint.Box(gloss, {.fill = {White.WithAlpha(0.42f), White.WithAlpha(0.08f)}, .radius = Round});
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
    if (look.rim > 0) {
        paint.Shadow(Grown(body, look.rim), radius + look.rim, look.rim > ThinRim ? ShadowM : ShadowS);
        Rim(paint, body, radius, look.rim);
    }
    Foot(paint, body, rect.Max().y - face.Max().y, radius, colors.foot);
    if (look.isPressed) {
        paint.Box(face, {.fill = colors.face.Turned(), .radius = radius});
        return;
    }
    float height = rect.size.y;
    Shine(paint, face, colors.face, radius, std::max(0.025f * height, 3.0f), Vec2(0.12f, 0.075f) * height);
}

void StreakGlow(Painter& paint, const Rect& button) {
    paint.Shadow(button, ButtonRadius(button, false),
                 {.blur = 46, .spread = 22, .color = Color::Rgb(0xFFF4A8)});
}

namespace {

void HoneyPlate(Painter& paint, const Rect& rect, float radius, float foot, float line) {
    Foot(paint, rect, foot, radius, HoneyFoot);
    paint.Box(Above(rect, foot),
              {.fill = Honey, .radius = radius, .lineColor = White.WithAlpha(0.8f), .topLine = line});
}

}  // namespace

void SlotTray(Painter& paint, const Rect& rect) {
    paint.Shadow(rect, 56, ShadowM);
    HoneyPlate(paint, rect, 56, 12, 5);
}

void Tray(Painter& paint, const Rect& rect) {
    float foot = 18;
    paint.Shadow(rect, 76, ShadowL);
    HoneyPlate(paint, rect, 76, foot, 6);
    // 26 inside, with its line around it.
    paint.Box(Inset(Above(rect, foot), 21),
              {.fill = Cream, .radius = 59, .line = 5, .lineColor = Color::Rgb(0xE6A654)});
}

void Title(Painter& paint, const Rect& rect, Tone tone) {
    const ToneColors& colors = ColorsOf(tone);
    Vec2 tail(90, 115);
    for (float left : {rect.min.x - 52, rect.Max().x + 52 - tail.x}) {
        Rect place{{left, rect.min.y + 44}, tail};
        Plate(paint, place, 24, {colors.face.bottom, colors.foot}, 7, White, ShadowM);
    }
    float radius = 44;
    paint.Shadow(Grown(rect, 7), radius + 7, ShadowM);
    Rim(paint, rect, radius, 7);
    Foot(paint, rect, 12, radius, colors.foot);
    Shine(paint, Above(rect, 12), colors.face, radius, 4, {18, 11});
}

void Card(Painter& paint, const Rect& rect, CardKind kind) {
    float radius = 40;
    switch (kind) {
        case CardKind::Plain:
            Plate(paint, rect, radius, {White, Color::Rgb(0xFFF7E6)}, 4, Color::Rgb(0xF0D3A0));
            break;
        case CardKind::Ready:
            Plate(paint, rect, radius, {Color::Rgb(0xFFF6C9), Color::Rgb(0xFFE08A)}, 7, Color::Rgb(0xFFC02E));
            break;
        case CardKind::Done:
            Plate(paint, rect, radius, {Color::Rgb(0xEAF7DC), Color::Rgb(0xD3EFBB)}, 4, Color::Rgb(0xA6D987));
            break;
        case CardKind::You:
            Plate(paint, rect, radius, Chosen, 7, White, ShadowM);
            break;
    }
}

void Tooltip(Painter& paint, const Rect& rect, TooltipKind kind, TailSide side, float tailAt) {
    bool isWhite = kind == TooltipKind::White;
    const ToneColors& yellow = ColorsOf(Tone::Yellow);
    Fill fill = isWhite ? Fill{White, Color::Rgb(0xDDF1FF)} : yellow.face;
    Color outline = isWhite ? ColorsOf(Tone::Blue).face.bottom : yellow.foot;
    float radius = 40, width = 7, square = 56;
    paint.Shadow(rect, radius, ShadowM);
    paint.Box(rect, {.fill = fill, .radius = radius, .line = width, .lineColor = outline});
    if (side == TailSide::None) return;

    // The tail is a square on its corner. Only the part outside shows, and it opens the outline between them.
    bool isBeside = side == TailSide::Left || side == TailSide::Right;
    bool isAtEnd = side == TailSide::Below || side == TailSide::Right;
    Vec2 outwards = (isBeside ? Vec2(1, 0) : Vec2(0, 1)) * (isAtEnd ? 1.0f : -1.0f);
    Vec2 edge = isAtEnd ? rect.Max() : rect.min;
    Vec2 root = isBeside ? Vec2(edge.x, tailAt) : Vec2(tailAt, edge.y);
    Vec2 center = root - outwards * 12.0f, open = root - outwards * (width + 1);
    float share = isBeside ? (tailAt - rect.min.y) / rect.size.y : isAtEnd ? 1.0f : 0.0f;

    Painter::Scope scope(paint);
    paint.CutTo({open + outwards * square - square, Vec2(square * 2)});
    paint.Turn(45, center);
    paint.Box(
        {center - square / 2, Vec2(square)},
        {.fill = Lerp(fill.top, fill.bottom, share), .radius = 16, .line = width, .lineColor = outline});
}

void Toast(Painter& paint, const Rect& rect, const Fill& fill) {
    Plate(paint, rect, Ends(rect), fill, 7, White, ShadowM);
    TopLine(paint, rect, Ends(rect), 4, White.WithAlpha(0.4f));
}

void Slot(Painter& paint, const Rect& rect, SlotKind kind) {
    const Color green = ColorsOf(Tone::Green).face.bottom, shade = Color::Rgb(0x286EAA, 0.25f);
    const Fill free{Color::Rgb(0xDDF5FF), Color::Rgb(0x93D4F2)},
        premium{Color::Rgb(0xFFF3C4), Color::Rgb(0xFFD061)};
    float radius = std::min(0.22f * rect.size.x, 36.0f), wide = 44;
    switch (kind) {
        case SlotKind::InTray:
            paint.Box(rect, {.fill = Table, .radius = radius, .lineColor = shade, .topLine = 5});
            return;
        case SlotKind::Table:
            Plate(paint, rect, radius, Table, 5);
            TopLine(paint, rect, radius, 5, shade);
            return;
        case SlotKind::Chosen:
            Plate(paint, rect, radius, Chosen, 8, green);
            break;
        case SlotKind::Free:
            Plate(paint, rect, radius = wide, free, 5);
            break;
        case SlotKind::FreeReady:
            Plate(paint, rect, radius = wide, free, 8, green);
            break;
        case SlotKind::Premium:
            Plate(paint, rect, radius = wide, premium, 5);
            break;
    }
    TopLine(paint, rect, radius, 5, White.WithAlpha(0.75f));
}

namespace {

float RingOf(float diameter) {
    return diameter * 0.055f;
}

}  // namespace

void Hole(Painter& paint, Vec2 center, float diameter) {
    float radius = diameter / 2;
    paint.Shadow({center - radius, Vec2(diameter)}, radius, ShadowM);
    paint.Circle(center, radius, {.fill = {White, Color::Rgb(0xE6F0FF)}});
    paint.Circle(center, radius - RingOf(diameter),
                 {.fill = HoleInside, .lineColor = Color::Rgb(0x0A0A32, 0.45f), .topLine = diameter * 0.03f});
}

void HoleFill(Painter& paint, Vec2 center, float diameter, float share) {
    if (share <= 0) return;
    float radius = diameter / 2 - RingOf(diameter);
    float top = center.y + radius - 2 * radius * std::min(share, 1.0f);
    Painter::Scope scope(paint);
    paint.CutTo({{center.x - radius, top}, Vec2(radius * 2)});
    paint.Circle(center, radius, {.fill = ColorsOf(Tone::Blue).face});
}

void Picture(Painter& paint, const Sprite& sprite, const Rect& rect, float opacity) {
    Rect below{rect.min + Vec2(0, rect.size.y * 0.055f), rect.size};
    paint.Picture(sprite, below, {.tint = ShadowColor.WithAlpha(0.28f * opacity), .shapeOnly = true});
    paint.Picture(sprite, rect, {.tint = White.WithAlpha(opacity)});
}

void Pill(Painter& paint, const Rect& rect, const Fill& fill) {
    Plate(paint, rect, Ends(rect), fill, 5);
}

void Tag(Painter& paint, const Rect& rect) {
    paint.Shadow(rect, Ends(rect), ShadowS);
    paint.Box(rect, {.fill = Paper, .radius = Round});
}

void Bar(Painter& paint, const Rect& rect, float share, const BarLook& look) {
    Plate(paint, rect, Ends(rect), Night, look.rim);
    if (share <= 0) return;
    Rect fill = Inset(rect, look.rim);
    // Never narrower than a drop.
    fill.size.x = std::max(fill.size.x * std::min(share, 1.0f), fill.size.y);
    paint.Box(fill, {.fill = look.face.value_or(ColorsOf(look.tone).face),
                     .radius = Round,
                     .lineColor = White.WithAlpha(0.75f),
                     .topLine = 3});
    float height = fill.size.y;
    Rect streak{fill.min + Vec2(0.4f, 0.16f) * height, {fill.size.x - 0.8f * height, 0.24f * height}};
    streak.size.x = std::max(streak.size.x, streak.size.y);
    paint.Box(streak, {.fill = White.WithAlpha(0.45f), .radius = Round});
    if (look.flash > 0) paint.Box(fill, {.fill = White.WithAlpha(look.flash), .radius = Round});
}

Fill FaceOf(Color color) {
    return {Engine::Lerp(color, Color{1, 1, 0.75f, color.a}, 0.4f), color};
}

void Frost(Painter& paint, const Rect& bar) {
    paint.Box(Grown(bar, 7), {.fill = {White.WithAlpha(0.75f), Color::Rgb(0xBFEBFF, 0.35f)},
                              .radius = Round,
                              .line = 7,
                              .lineColor = Color::Rgb(0xE4F8FF)});
}

void Steps(Painter& paint, const Rect& rect, int count, float done) {
    if (count <= 0) return;
    float gap = 10;
    float width = (rect.size.x - gap * static_cast<float>(count - 1)) / static_cast<float>(count);
    auto pill = [&](const Rect& place, const Fill& fill) {
        paint.Box(place, {.fill = fill, .radius = Round, .lineColor = White.WithAlpha(0.4f), .topLine = 3});
    };
    for (int i = 0; i < count; ++i) {
        Rect step{rect.min + Vec2((width + gap) * static_cast<float>(i), 0), {width, rect.size.y}};
        float share = done - static_cast<float>(i);
        if (share < 1) pill(step, {Color::Rgb(0xE3D3EE), Color::Rgb(0xD2C0E2)});
        if (share <= 0) continue;
        step.size.x = std::max(width * std::min(share, 1.0f), std::min(width, step.size.y));
        pill(step, ColorsOf(Tone::Orange).face);
    }
}

void Toggle(Painter& paint, const Rect& rect, float on) {
    Fill off{Color::Rgb(0x8B81AA), Color::Rgb(0xA79DC4)};
    Fill green{ColorsOf(Tone::Green).foot, ColorsOf(Tone::Green).face.bottom};
    Plate(paint, rect, Ends(rect), {Lerp(off.top, green.top, on), Lerp(off.bottom, green.bottom, on)}, 5);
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
    paint.Circle(center, knob / 2 + 3, {.fill = ColorsOf(Tone::Green).foot});
    paint.Circle(center, knob / 2, {.fill = {White, Color::Rgb(0xDCE4F8)}});
}

void Input(Painter& paint, const Rect& rect, bool isActive) {
    const Fill fill{White, Color::Rgb(0xF4F8FF)};
    float radius = 36;
    if (isActive) {
        Plate(paint, rect, radius, fill, 7, ColorsOf(Tone::Blue).face.bottom);
    } else {
        Plate(paint, rect, radius, fill, 5, Color::Rgb(0xC9BDE6));
    }
    TopLine(paint, rect, radius, 5, Ink.WithAlpha(0.12f));
}

void CheckBox(Painter& paint, const Rect& rect) {
    paint.Box(
        Grown(rect, 5),
        {.fill = {White, Color::Rgb(0xF4F8FF)}, .radius = 29, .line = 5, .lineColor = Color::Rgb(0xC9BDE6)});
}

void QuietTab(Painter& paint, const Rect& rect) {
    float radius = ButtonRadius(rect, false);
    Plate(paint, rect, radius, {Color::Rgb(0xE9DDF5), Color::Rgb(0xD6C8EA)}, 5);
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
    float radius = Ends(rect), ring = 5;
    if (kind == BadgeKind::Count) {
        Plate(paint, rect, radius, Paper, ring, Grape.bottom);
        return;
    }
    Plate(paint, rect, radius, ColorsOf(kind == BadgeKind::News ? Tone::Red : Tone::Green).face, ring);
    TopLine(paint, rect, radius, 3, White.WithAlpha(0.4f));
}

void Flag(Painter& paint, const Rect& rect, Tone tone) {
    Plate(paint, rect, 22, ColorsOf(tone).face, 5);
    TopLine(paint, rect, 22, 3, White.WithAlpha(0.4f));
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

void Stage(Painter& paint, const Rect& rect) {
    constexpr int Rays = 14;
    constexpr float Sweep = 360.0f / (2 * Rays);
    paint.Area(rect, {Color::Rgb(0x5FB9EC), Color::Rgb(0x2F7FD6)});
    float reach = glm::length(rect.size) / 2;
    Rect light{rect.Center() - reach, Vec2(2 * reach)};
    for (int ray = 0; ray < Rays; ++ray)
        paint.Pie(light, {.fill = White.WithAlpha(0.16f), .radius = reach},
                  2 * Sweep * static_cast<float>(ray), Sweep);
    constexpr float Glow = 520;
    paint.Circle(rect.Center(), Glow, {.fill = White.WithAlpha(0.55f), .soft = 1.4f * Glow});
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
