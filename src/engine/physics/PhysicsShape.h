// A convex solid for colliders. Copies are cheap and share their points, so a kind of thing makes its shape
// once and each of its bodies scales it. Several shapes on one body make a hollow or branched one.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {

class PhysicsShape {
public:
    enum class Kind : uint8_t { Box, Sphere, Cylinder, Hull };

    // All but hulls lie round their own middle. Cylinders stand upright, `height` in all.
    static PhysicsShape Box(Vec3 size);
    static PhysicsShape Sphere(float radius);
    static PhysicsShape Cylinder(float radius, float height);
    // The convex hull of the points, at best 20 or fewer. Throws invalid_argument when they span no solid.
    static PhysicsShape Hull(std::span<const Vec3> points);

    Kind GetKind() const { return kind_; }
    // The box around the shape.
    Vec3 Size() const { return size_; }
    Vec3 Center() const { return center_; }
    // Where the shape balances.
    Vec3 CenterOfMass() const { return centerOfMass_; }
    std::span<const Vec3> Points() const {
        return points_ ? std::span<const Vec3>(*points_) : std::span<const Vec3>();
    }

private:
    Kind kind_ = Kind::Box;
    Vec3 size_{1, 1, 1};
    Vec3 center_{0, 0, 0};
    Vec3 centerOfMass_{0, 0, 0};
    std::shared_ptr<const std::vector<Vec3>> points_;
};

}  // namespace Engine
