#include "quarrow/core/input/HoldToSteer.h"

#include "quarrow/core/input/InputService.h"

namespace Infrastructure {

void HoldToSteer::OnPointerDown(Engine::PointerEvent& event) {
    input_->OnSlotPressed(event);
}
void HoldToSteer::OnPointerUp(Engine::PointerEvent& event) {
    input_->OnSlotReleased(event);
}
void HoldToSteer::OnDrag(Engine::PointerEvent& event) {
    input_->OnSlotDragged(event);
}

}  // namespace Infrastructure
