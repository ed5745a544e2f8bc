// Keeps elements of the interface inside the part of the screen that no notch covers.
#pragma once

#include "engine/scene/Transform.h"

namespace Infrastructure::CanvasHelper {

// Of the canvas above, in the world: pixels from the lower left.
Engine::Rect GetSafeAreaWorldRect(const Engine::SceneObject& target);
// How far the element must move to stand inside, with a margin. One that is too large keeps its lower left
// corner.
Engine::Vec2 GetClampOffsetToSafeArea(const Engine::RectTransform& element, float margin);

}  // namespace Infrastructure::CanvasHelper
