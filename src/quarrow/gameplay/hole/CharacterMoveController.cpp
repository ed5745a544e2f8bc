#include "quarrow/gameplay/hole/CharacterMoveController.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/gameplay/hole/CharacterView.h"

namespace Features::Level {

void CharacterMoveController::Tick() {
    if (clock_.Delta() > 0) view_.Tick({input_.X(), input_.Y()}, clock_.Delta());
}

void CharacterMoveController::FixedTick() {
    if (!input_.HasInput()) {
        StopMove();
        return;
    }
    view_.FixedTick({input_.X(), input_.Y()}, moveSpeed_, clock_.Delta());
    isMoving_ = true;
}

void CharacterMoveController::StopMove() {
    if (isMoving_) view_.StopMove();
    isMoving_ = false;
}

}  // namespace Features::Level
