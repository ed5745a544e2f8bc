// Cuts what lies below it to its rectangle, for the eye and for the finger alike. The paddings move each edge
// inwards and may be animated. A turned mask cuts to the upright box around it.
#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

class RectMask final : public UiPart {
public:
    explicit RectMask(Edges padding = {}, Vec2 softness = {0, 0})
        : UiPart(Role::Mask), padding_(padding), softness_(softness) {}

    const Edges& Padding() const { return padding_; }
    void SetPadding(const Edges& padding);
    // Over how many units the picture fades out inside the edges.
    Vec2 Softness() const { return softness_; }
    void SetSoftness(Vec2 softness);

    // What stays visible, in the world.
    Rect VisibleRect() const;

private:
    Edges padding_;
    Vec2 softness_;
};

}  // namespace Engine
