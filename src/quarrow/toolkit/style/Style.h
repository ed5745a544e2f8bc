// The look of the interface in numbers: colours, text sizes, shadows, button faces. A change here changes the
// whole game. Sizes are for a canvas of 1080 x 1920; Parts.h paints with them.
#pragma once

#include <array>

#include "engine/base/Enum.h"
#include "engine/ui/paint/Painter.h"
#include "engine/ui/paint/TextLayout.h"

namespace Style {

using Engine::Color;
using Engine::Fill;
using Engine::Rect;
using Engine::Vec2;

// Colours that are more than one part's own.
constexpr Color Ink = Color::Rgb(0x2C1B66);
constexpr Color SoftInk = Color::Rgb(0x6A5A9E);
constexpr Color White = Color::Rgb(0xFFFFFF);
constexpr Color Clear = {1, 1, 1, 0};
constexpr Fill Grape{Color::Rgb(0x9B7DF2), Color::Rgb(0x7251D6)};
constexpr Color GrapeFoot = Color::Rgb(0x4C32A8);
constexpr Fill Night{Color::Rgb(0x2B2370), Color::Rgb(0x463C9C)};
constexpr Fill HoleInside{Color::Rgb(0x3F52D8), Color::Rgb(0x0B0A2C)};
constexpr Fill Honey{Color::Rgb(0xFFE3A6), Color::Rgb(0xF8C069)};
constexpr Color HoneyFoot = Color::Rgb(0xD2893A);
constexpr Fill Cream{Color::Rgb(0xFFFDF6), Color::Rgb(0xFFF0D6)};
constexpr Fill Table{Color::Rgb(0xB4E6FB), Color::Rgb(0x8BD0F0)};
constexpr std::array TableTiles{Color::Rgb(0x85CCED), Color::Rgb(0x91D6F4)};
constexpr Fill Paper{White, Color::Rgb(0xEAF0FF)};  // small white pills
constexpr Fill Chosen{Color::Rgb(0xD9F8B4), Color::Rgb(0x9BE26A)};
constexpr Color Dim = Color::Rgb(0x1A1150, 0.62f);

// What a button's colour says: green go, claim, pay; yellow free for an ad; blue help; red close, very hard;
// orange hard; purple pass, titles, insane; grey can't be pressed.
ENGINE_ENUM(Tone, uint8_t, Green, Yellow, Blue, Red, Orange, Purple, Grey);

struct ToneColors {
    Fill face;
    Color foot;
    Color outline;  // of text on it
};
constexpr std::array<ToneColors, 7> Tones{{
    {{Color::Rgb(0xA5EC52), Color::Rgb(0x4FC62E)}, Color::Rgb(0x2C9420), Color::Rgb(0x1C6E1B)},
    {{Color::Rgb(0xFFE868), Color::Rgb(0xFFB92A)}, Color::Rgb(0xDE860C), Color::Rgb(0x9A4E00)},
    {{Color::Rgb(0x6FD4FF), Color::Rgb(0x2B98F4)}, Color::Rgb(0x176BC2), Color::Rgb(0x10499A)},
    {{Color::Rgb(0xFF8C93), Color::Rgb(0xF03A5F)}, Color::Rgb(0xB81C43), Color::Rgb(0x85102F)},
    {{Color::Rgb(0xFFC04F), Color::Rgb(0xFF8424)}, Color::Rgb(0xCC560C), Color::Rgb(0x8E3600)},
    {{Color::Rgb(0xB592FF), Color::Rgb(0x7B4FE0)}, Color::Rgb(0x5230AC), Color::Rgb(0x3A1D8A)},
    {{Color::Rgb(0xDAD5E8), Color::Rgb(0xB9B1CF)}, Color::Rgb(0x958BB3), Color::Rgb(0x776C98)},
}};
constexpr const ToneColors& ColorsOf(Tone tone) {
    return Tones[static_cast<size_t>(tone)];
}

constexpr Color ShadowColor = Color::Rgb(0x1B1F5C);
constexpr Engine::ShadowLook ShadowS{.down = 5, .blur = 12, .color = ShadowColor.WithAlpha(0.24f)};
constexpr Engine::ShadowLook ShadowM{.down = 9, .blur = 22, .color = ShadowColor.WithAlpha(0.35f)};
constexpr Engine::ShadowLook ShadowL{.down = 20, .blur = 56, .color = ShadowColor.WithAlpha(0.50f)};

// A button's height and text size.
struct ButtonSize {
    float height;
    float text;
};
constexpr ButtonSize XL{196, 92}, L{172, 84}, M{128, 58}, S{112, 50}, XS{84, 44};
constexpr float RoundButton = 104;
constexpr float TouchArea = 120;  // at least, each way

// Text sizes with a name; weight 700 but for rows and notes.
constexpr float TitleText = 84, HeadingText = 50, RowText = 44, NoteText = 32;
constexpr int Bold = 700, SemiBold = 600, Medium = 500;

// Gaps of a screen.
constexpr float ScreenEdge = 40, TrayPadding = 56, TrayFootPadding = 84, CardGap = 24, RowGap = 18;

// How things move: seconds of real time, scales and pixels.
namespace Motion {
constexpr float ActAfter = 0.12f;
constexpr float DimTime = 0.2f;
constexpr float PopupInTime = 0.35f, PopupInScale = 0.7f, PopupOvershoot = 1.7f;
constexpr float TitleDropTime = 0.3f, TitleDrop = 60, CardGap = 0.05f;
constexpr float PopupOutTime = 0.16f, PopupOutScale = 0.85f;
constexpr float CountTime = 0.6f, CountBounce = 1.25f;
constexpr float FlyTime = 0.55f;
constexpr float BarTime = 0.6f, BarFlashTime = 0.15f;
constexpr float LockTurn = 15, LockTime = 0.3f;
}  // namespace Motion

// White text with outline and hard drop in one colour; their widths follow from the size.
Engine::TextLook WhiteText(float size, Color outline = Ink);
// White text on the button of that tone.
Engine::TextLook ButtonText(float size, Tone tone);
// Ink text has neither.
Engine::TextLook InkText(Color color = Ink);
// Sums of coins, golden.
Engine::TextLook CoinText(float size);

}  // namespace Style
