// Short words for layout functions. A rectangle gets its size and where it stands in its parent:
//
//     SceneObject& tray = Place(popup.AddChild("Tray")).Size(900, 1100).On(Spot::Middle);
//     Place(tray.AddChild("Close")).Size(104).On(Spot::TopRight, {-30, -20});  // its centre 30 in, 20 down
//     Place(tray.AddChild("Claim")).Size(520, 172).In(Spot::Bottom, {0, 84});  // 84 above the tray's edge
//     Place(tray.AddChild("List")).Fill({56, 56, 120, 300});                   // left, right, top, bottom
//
// Without a word about it, a rectangle is 100 x 100 in its parent's middle.
#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

// Shares of the parent's rectangle.
namespace Spot {
constexpr Vec2 TopLeft{0, 1}, Top{0.5f, 1}, TopRight{1, 1};
constexpr Vec2 Left{0, 0.5f}, Middle{0.5f, 0.5f}, Right{1, 0.5f};
constexpr Vec2 BottomLeft{0, 0}, Bottom{0.5f, 0}, BottomRight{1, 0};
}  // namespace Spot

class Place {
public:
    explicit Place(SceneObject& object) : rect_(object.Rectangle()) {}
    explicit Place(const Component& part) : Place(part.Object()) {}

    const Place& Size(Vec2 size) const {
        rect_.SetSize(size);
        return *this;
    }
    const Place& Size(float width, float height) const { return Size({width, height}); }
    const Place& Size(float side) const { return Size({side, side}); }

    // Its centre on that spot of the parent, and from there.
    const Place& On(Vec2 spot, Vec2 offset = {0, 0}) const { return Stand(spot, Spot::Middle, offset); }
    // Snug inside the parent at that spot, and from there.
    const Place& In(Vec2 spot, Vec2 offset = {0, 0}) const { return Stand(spot, spot, offset); }
    // Any point of the rectangle on any spot of the parent.
    const Place& Stand(Vec2 spot, Vec2 pivot, Vec2 offset = {0, 0}) const;

    // As large as the parent less the margins.
    const Place& Fill(const Edges& margins = {}) const;
    // As wide as the parent, that high, at its top or bottom; it grows from there.
    const Place& FillTop(float height, const Edges& margins = {}) const;
    const Place& FillBottom(float height, const Edges& margins = {}) const;
    const Place& FillLeft(float width, const Edges& margins = {}) const;

    // Adds a component and gives it back: Place(row.AddChild("Name")).Fill(20).Add<Text>("...")
    template <class T, class... Args>
    T& Add(Args&&... args) const {
        return rect_.Object().Add<T>(std::forward<Args>(args)...);
    }
    operator SceneObject&() const { return rect_.Object(); }

private:
    RectTransform& rect_;
};

}  // namespace Engine
