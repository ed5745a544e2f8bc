// Where one element of the interface stands beside another.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

namespace Engine {
class RectTransform;
}

namespace Infrastructure {

// Above the target, below it, on its left and on its right.
ENGINE_ENUM(UiOrientationType, int32_t, TopDown = 0, BottomUp = 1, LeftToRight = 2, RightToLeft = 3);

// From the target to the element.
Engine::Vec2 DirectionOf(UiOrientationType orientation);
// Their edges touch; `offset` moves the element away from there.
void PlaceBeside(Engine::RectTransform& element, const Engine::RectTransform& target,
                 UiOrientationType orientation, Engine::Vec2 offset = {0, 0});

}  // namespace Infrastructure
