#include "quarrow/toolkit/buttons/UiClickGate.h"

#include "engine/ui/PointerEvents.h"

namespace Infrastructure::UiClickGate {
namespace {

struct Holder {
    int pointer;
    double since;
};
std::optional<Holder> holder;

}  // namespace

bool TryAccept(const Engine::PointerEvent& event, double now) {
    if (holder && now - holder->since > MaxHoldSeconds) Reset();
    if (!holder) holder = Holder{event.pointer, now};
    return holder->pointer == event.pointer;
}

void Release(const Engine::PointerEvent& event) {
    if (holder && holder->pointer == event.pointer) Reset();
}

void Reset() {
    holder.reset();
}

}  // namespace Infrastructure::UiClickGate
