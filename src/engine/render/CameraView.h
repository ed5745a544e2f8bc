// Where a camera looks from, and the way between the world and its screen. Screen points are pixels from the
// lower left, viewport points run from 0 to 1; the z of either is the distance from the camera along its
// view, negative behind it. Plain arithmetic: works without a display.
#pragma once

#include "engine/base/Math.h"

namespace Engine {

struct CameraView {
    Vec3 position{0, 10, 0};
    Quat rotation = NoRotation;  // unturned, a camera looks along z
    float fieldOfView = 50;      // degrees from the lower to the upper edge
    float nearest = 0.3f;
    float farthest = 300;
    Vec2 screen{1080, 1920};

    // Screens taller than 9 : 16 show as much from side to side as that one does.
    void FitScreen(Vec2 pixels);

    Mat4 View() const;
    Mat4 Projection() const;
    Mat4 ViewProjection() const { return Projection() * View(); }

    Vec3 WorldToViewport(const Vec3& world) const;
    Vec3 WorldToScreen(const Vec3& world) const;
    Vec3 ViewportToWorld(const Vec3& viewport) const;
    Vec3 ScreenToWorld(const Vec3& point) const;
    // The point at the given height that a screen point shows; for a look above the horizon, the far
    // distance.
    Vec3 ScreenToPlane(Vec2 point, float height = 0) const;

    // Pixels that a length of 1 fills at distance 1.
    float PixelsPerUnit() const;
};

}  // namespace Engine
