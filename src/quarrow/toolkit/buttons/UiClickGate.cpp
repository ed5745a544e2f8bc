#include "quarrow/toolkit/buttons/UiClickGate.h"

#include "quarrow/toolkit/buttons/CustomButton.h"

namespace Infrastructure::UiClickGate {
namespace {

Engine::Ref<CustomButton> holder;
double heldSince = 0;

}  // namespace

bool TryAccept(CustomButton& button, double now) {
    if (holder && holder->IsAnswering() && now - heldSince <= MaxHoldSeconds) return false;
    holder = button;
    heldSince = now;
    return true;
}

}  // namespace Infrastructure::UiClickGate
