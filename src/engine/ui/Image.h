// A picture, as large as fits the rectangle without distortion; without one, a plain rectangle of its colour.
#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

class Image final : public Graphic {
public:
    Image() = default;
    explicit Image(Engine::Sprite sprite) : sprite_(std::move(sprite)) {}

    const Engine::Sprite& Sprite() const { return sprite_; }
    void SetSprite(Engine::Sprite sprite);

    // The share of the picture that is shown, from the left: 0 to 1.
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);

    void Paint(Painter& painter, const Rect& rect) const override;

private:
    Engine::Sprite sprite_;
    float fillAmount_ = 1;
};

}  // namespace Engine
