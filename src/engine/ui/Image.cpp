#include "engine/ui/Image.h"

namespace Engine {

void Image::SetSprite(Engine::Sprite sprite) {
    sprite_ = std::move(sprite);
    Repaint();
}

void Image::SetType(ImageType type) {
    type_ = type;
    Repaint();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (fillAmount_ == amount) return;
    fillAmount_ = amount;
    Repaint();
}

void Image::SetFillMethod(FillMethod method) {
    fillMethod_ = method;
    Repaint();
}

void Image::SetPictureScale(float scale) {
    pictureScale_ = scale;
    Repaint();
}

void Image::SetKeepsProportions(bool keeps) {
    keepsProportions_ = keeps;
    Repaint();
}

void Image::SetShapeOnly(bool shapeOnly) {
    shapeOnly_ = shapeOnly;
    Repaint();
}

void Image::SetNativeSize() {
    if (sprite_.image) GetRectTransform().SetSize(sprite_.Size());
}

void Image::CopyShape(const Image& other) {
    sprite_ = other.sprite_;
    type_ = other.type_;
    pictureScale_ = other.pictureScale_;
    keepsProportions_ = other.keepsProportions_;
    Repaint();
}

Rect Image::PictureRect(const Rect& rect) const {
    Vec2 size = sprite_.Size();
    if (!keepsProportions_ || size.x <= 0 || size.y <= 0) return rect;
    size *= std::min(rect.size.x / size.x, rect.size.y / size.y);
    return {rect.Center() - size * 0.5f, size};
}

void Image::Paint(Painter& painter, const Rect& rect) const {
    PictureLook look{.tint = Color().WithAlpha(1), .shapeOnly = shapeOnly_};
    if (!sprite_.image) {
        painter.Area(rect, look.tint);
        return;
    }
    switch (type_) {
        case ImageType::Simple:
            painter.Picture(sprite_, PictureRect(rect), look);
            break;
        case ImageType::Sliced:
            painter.PictureSliced(sprite_, rect, look, pictureScale_);
            break;
        case ImageType::Tiled:
            painter.PictureTiled(sprite_, rect, look, pictureScale_);
            break;
        case ImageType::Filled:
            PaintFilled(painter, PictureRect(rect), look);
            break;
    }
}

void Image::PaintFilled(Painter& painter, const Rect& rect, const PictureLook& look) const {
    switch (fillMethod_) {
        case FillMethod::Clockwise:
            painter.PicturePie(sprite_, rect, 0, fillAmount_ * 360, look);
            break;
        case FillMethod::Counterclockwise:
            painter.PicturePie(sprite_, rect, 0, fillAmount_ * -360, look);
            break;
        default:
            painter.PictureFilled(sprite_, rect, static_cast<FillFrom>(fillMethod_), fillAmount_, look);
    }
}

}  // namespace Engine
