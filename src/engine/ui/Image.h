// A picture; without one, a plain rectangle of its colour.
#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

enum class ImageType : uint8_t {
    Simple,
    Sliced,  // keeps its corners, stretches the rest
    Tiled,
    Filled,  // shows the share that FillAmount says
};

// The first four are the painter's FillFrom; the others sweep round the middle, from the top.
enum class FillMethod : uint8_t { FromLeft, FromRight, FromTop, FromBottom, Clockwise, Counterclockwise };

class Image final : public Graphic {
public:
    Image() = default;
    explicit Image(Engine::Sprite sprite, ImageType type = ImageType::Simple)
        : sprite_(std::move(sprite)), type_(type) {}

    const Engine::Sprite& Sprite() const { return sprite_; }
    void SetSprite(Engine::Sprite sprite);
    ImageType Type() const { return type_; }
    void SetType(ImageType type);

    // From 0 to 1, for Filled.
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);
    FillMethod GetFillMethod() const { return fillMethod_; }
    void SetFillMethod(FillMethod method);

    // Of the corners of a sliced and the copies of a tiled picture.
    float PictureScale() const { return pictureScale_; }
    void SetPictureScale(float scale);
    // Fits the picture into the rectangle without distortion. On at first.
    bool KeepsProportions() const { return keepsProportions_; }
    void SetKeepsProportions(bool keeps);
    // Only the picture's shape, in the colour: for cast shadows and white signs.
    void SetShapeOnly(bool shapeOnly);
    // Makes the rectangle as large as the picture.
    void SetNativeSize();
    // Takes over picture, type and scale, so that both have one shape.
    void CopyShape(const Image& other);

    void Paint(Painter& painter, const Rect& rect) const override;

private:
    Rect PictureRect(const Rect& rect) const;
    void PaintFilled(Painter& painter, const Rect& rect, const PictureLook& look) const;

    Engine::Sprite sprite_;
    ImageType type_ = ImageType::Simple;
    FillMethod fillMethod_ = FillMethod::FromLeft;
    float fillAmount_ = 1;
    float pictureScale_ = 1;
    bool keepsProportions_ = true;
    bool shapeOnly_ = false;
};

}  // namespace Engine
