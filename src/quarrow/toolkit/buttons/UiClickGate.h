// One tap is answered before the next is taken: from a button's press until it has acted, no other button that
// shares this gate takes a press. A finger that rests for too long loses the gate to the next press, so that a
// lost release can't lock the screen.
#pragma once

namespace Infrastructure {

class CustomButton;

namespace UiClickGate {

constexpr double MaxHoldSeconds = 3;

// `now` in unscaled seconds.
bool TryAccept(CustomButton& button, double now);

}  // namespace UiClickGate
}  // namespace Infrastructure
