/*
 * Paints a sprite centred in its rectangle and cut to the filled share, and repaints when either
 * changes.
 */
#include "engine/ui/Image.h"

namespace Engine {

void Image::SetSprite(Engine::Sprite sprite) {
    sprite_ = std::move(sprite);
    Repaint();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (fillAmount_ == amount) return;
    fillAmount_ = amount;
    Repaint();
}

void Image::Paint(Painter& painter, const Rect& rect) const {
    // Alpha stays out of the recording, because SetColor doesn't renew it for a mere fade.
    PictureLook look{.tint = Color().WithAlpha(1)};
    if (!sprite_.image) {
        painter.Area(rect, look.tint);
        return;
    }
    Rect place = rect;
    if (Vec2 size = sprite_.Size(); size.x > 0 && size.y > 0) {
        // A 200 x 100 sprite in a 100 x 100 rectangle is scaled by 0.5 to 100 x 50, with 25 free
        // above and below.
        place.size = size * std::min(rect.size.x / size.x, rect.size.y / size.y);
        place.min = rect.Center() - place.size * 0.5f;
    }
    if (fillAmount_ < 1) {
        painter.PictureFilled(sprite_, place, FillFrom::Left, fillAmount_, look);
    } else {
        painter.Picture(sprite_, place, look);
    }
}

}  // namespace Engine
