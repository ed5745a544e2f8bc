// One finger for all buttons that share this gate: while it presses one, other fingers press none. A finger
// that held it for too long loses it to the next press, so that a lost release can't lock the screen.
#pragma once

namespace Engine {
struct PointerEvent;
}

namespace Infrastructure::UiClickGate {

constexpr double MaxHoldSeconds = 3;

// `now` in unscaled seconds.
bool TryAccept(const Engine::PointerEvent& event, double now);
void Release(const Engine::PointerEvent& event);
void Reset();

}  // namespace Infrastructure::UiClickGate
