// How two rectangles of the interface lie on the screen, with any parents. A turned one counts as
// the upright box around it.
#pragma once

#include "engine/scene/Transform.h"

namespace Infrastructure {

// A corner on the outer one's upper or right edge lies outside.
inline bool Contains(const Engine::RectTransform& outer, const Engine::RectTransform& inner) {
    Engine::Rect bounds = outer.WorldRect(), rect = inner.WorldRect();
    return bounds.Contains(rect.min) && bounds.Contains(rect.Max());
}

// Edges that touch don't count.
inline bool Overlaps(const Engine::RectTransform& one, const Engine::RectTransform& other) {
    Engine::Rect a = one.WorldRect(), b = other.WorldRect();
    return glm::all(glm::lessThan(a.min, b.Max())) && glm::all(glm::lessThan(b.min, a.Max()));
}

}  // namespace Infrastructure
