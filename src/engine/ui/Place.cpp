#include "engine/ui/Place.h"

namespace Engine {

const Place& Place::Stand(Vec2 spot, Vec2 pivot, Vec2 offset) const {
    Vec2 size = rect_.Size();
    rect_.SetAnchors(spot, spot);
    rect_.SetPivot(pivot);
    rect_.SetSizeDelta(size);
    rect_.SetAnchoredPosition(offset);
    return *this;
}

const Place& Place::Fill(const Edges& m) const {
    rect_.SetAnchors({0, 0}, {1, 1});
    rect_.SetOffsets({m.left, m.bottom}, {-m.right, -m.top});
    return *this;
}

const Place& Place::FillTop(float height, const Edges& m) const {
    rect_.SetAnchors({0, 1}, {1, 1});
    rect_.SetPivot(Spot::Top);
    rect_.SetOffsets({m.left, -m.top - height}, {-m.right, -m.top});
    return *this;
}

const Place& Place::FillBottom(float height, const Edges& m) const {
    rect_.SetAnchors({0, 0}, {1, 0});
    rect_.SetPivot(Spot::Bottom);
    rect_.SetOffsets({m.left, m.bottom}, {-m.right, m.bottom + height});
    return *this;
}

const Place& Place::FillLeft(float width, const Edges& m) const {
    rect_.SetAnchors({0, 0}, {0, 1});
    rect_.SetPivot(Spot::Left);
    rect_.SetOffsets({m.left, m.bottom}, {m.left + width, -m.top});
    return *this;
}

}  // namespace Engine
