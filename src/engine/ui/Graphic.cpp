/*
 * Sorts changes into those that need a new recording and those that only fade the old one.
 */
#include "engine/ui/Graphic.h"

namespace Engine {

void Graphic::SetColor(Engine::Color color) {
    if (color_ == color) return;
    // Compared without alpha: going from 1 to 0.5 keeps the recording, unless it was already old.
    bool onlyFades = color_.WithAlpha(1) == color.WithAlpha(1);
    color_ = color;
    isOld_ = isOld_ || !onlyFades;
    MarkLooks();
}

bool Graphic::IsHit(Vec2 point) const {
    const RectTransform& rect = GetRectTransform();
    return Edges(-touchMargin_).Of(rect.GetRect()).Contains(Vec2(rect.PointToLocal(Vec3(point, 0))));
}

void Graphic::Repaint() {
    isOld_ = true;
    MarkLooks();
}

void Graphic::MarkLooks() {
    looksChanged_ = true;
    ++GetWorld().Changes().looks;
}

}  // namespace Engine
