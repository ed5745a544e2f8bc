// The shared parts of the interface, each a function that paints one of them into a rectangle. They keep no
// state and write no text: a screen puts its texts on top, with the text looks of Style.h. `rect` is the part
// itself; rims and shadows reach beyond it.
#pragma once

#include "quarrow/toolkit/style/Style.h"

namespace Style {

using Engine::Painter;
using Engine::Sprite;

// ---- Buttons
struct ButtonLook {
    Tone tone = Tone::Green;
    bool isPressed = false;
    bool isRound = false;
    // ThinRim for the smallest ones, whose shadow is lighter too; 0 for a button inside another part.
    float rim = 7;
};
constexpr float ThinRim = 5;
void Button(Painter& paint, const Rect& rect, const ButtonLook& look);
// How far a pressed button's text sinks.
float PressDepth(const Rect& rect);
// The middle of a button's text: that of its face, without the foot.
Rect ButtonFace(const Rect& rect, bool isPressed = false);
// Behind a play button at the best win streak.
void StreakGlow(Painter& paint, const Rect& button);

// ---- Panels
void Tray(Painter& paint, const Rect& rect);
// Honey without the cream inside: for slots.
void SlotTray(Painter& paint, const Rect& rect);
// The ribbon over a tray.
void Title(Painter& paint, const Rect& rect, Tone tone = Tone::Purple);

enum class CardKind : uint8_t { Plain, Ready, Done, You };
void Card(Painter& paint, const Rect& rect, CardKind kind = CardKind::Plain);

enum class TooltipKind : uint8_t { White, Yellow };
enum class TailSide : uint8_t { None, Above, Below, Left, Right };
// The tail sticks out by that much; `tailAt` is its middle's x, or y where it is on the left or right.
constexpr float TailLength = 28;
void Tooltip(Painter& paint, const Rect& rect, TooltipKind kind, TailSide side, float tailAt);
void Toast(Painter& paint, const Rect& rect, const Fill& fill);

// ---- Slots and holes
enum class SlotKind : uint8_t { Table, Chosen, Free, FreeReady, Premium, InTray };
void Slot(Painter& paint, const Rect& rect, SlotKind kind = SlotKind::Table);
void Hole(Painter& paint, Vec2 center, float diameter);
// While a booster runs: blue from below, under the picture.
void HoleFill(Painter& paint, Vec2 center, float diameter, float share);

// A picture with the shadow that it casts.
void Picture(Painter& paint, const Sprite& sprite, const Rect& rect, float opacity = 1);

// ---- Counters and bars
// A pill with a white rim: dark for counters, prices and times.
void Pill(Painter& paint, const Rect& rect, const Fill& fill = Night);
// White pill for names and short notes.
void Tag(Painter& paint, const Rect& rect);

struct BarLook {
    Tone tone = Tone::Yellow;
    std::optional<Fill> face = {};  // instead of the tone's
    float rim = 7;                  // and gap
    // Of its fill, while it flashes.
    float flash = 0;
};
void Bar(Painter& paint, const Rect& rect, float share, const BarLook& look = {});
// The face of a button in any colour.
Fill FaceOf(Color color);
// Over a bar that stands still.
void Frost(Painter& paint, const Rect& bar);
void Steps(Painter& paint, const Rect& rect, int count, float done);

// ---- Controls; `on` may lie between 0 and 1 while the knob moves
void Toggle(Painter& paint, const Rect& rect, float on);
void Slider(Painter& paint, const Rect& rect, float share);
void Input(Painter& paint, const Rect& rect, bool isActive);
void CheckBox(Painter& paint, const Rect& rect);
// One of several small tabs in a row that is not chosen; the chosen one is a small blue button.
void QuietTab(Painter& paint, const Rect& rect);

// ---- Signs
// White, with a hard shadow in the outline colour of what they lie on.
void Cross(Painter& paint, Vec2 center, float size, Color drop);
void Plus(Painter& paint, Vec2 center, float size, Color drop = Clear);
enum class BadgeKind : uint8_t { News, Count, Done };
void Badge(Painter& paint, const Rect& rect, BadgeKind kind);
void Flag(Painter& paint, const Rect& rect, Tone tone = Tone::Red);

// ---- Pages
void TableFloor(Painter& paint, const Rect& rect);
// The table as a stage, with light that turns round its middle: where gifts are handed over.
void Stage(Painter& paint, const Rect& rect);
void PageHead(Painter& paint, const Rect& rect);
void BottomTabs(Painter& paint, const Rect& rect);
void ChosenTab(Painter& paint, const Rect& rect);

}  // namespace Style
