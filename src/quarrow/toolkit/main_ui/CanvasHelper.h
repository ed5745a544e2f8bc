// Keeps elements of the interface inside the part of the screen that no notch covers, and fits distances to
// the screen. What is asked about must stand on a canvas.
#pragma once

#include "engine/scene/Transform.h"

namespace Infrastructure::CanvasHelper {

// Of the canvas above, in the world: pixels from the lower left.
Engine::Rect GetSafeAreaWorldRect(const Engine::SceneObject& target);
// How far the element must move to stand inside, with a margin. One that is too large keeps its lower left
// corner.
Engine::Vec2 GetClampOffsetToSafeArea(const Engine::RectTransform& element, float margin);
// Where it then stands in the world.
Engine::Vec3 GetClampedPositionToSafeArea(const Engine::RectTransform& element, float margin);

// How much wider the screen's form is than the design's: 1 for the same form.
float GetDiffScreenRatio(const Engine::SceneObject& target);
// For distances given in pixels of the design, along x and y: what they are on this screen.
Engine::Vec2 GetCorrectiveCoefficients(const Engine::SceneObject& target);

}  // namespace Infrastructure::CanvasHelper
