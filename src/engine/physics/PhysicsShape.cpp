/*
 * Builds the shapes that colliders use. Boxes, spheres and cylinders are described by their full
 * size alone, while a hull is computed once by Bullet and keeps its corners, bounding box and
 * balance point.
 */
#include "engine/physics/PhysicsShape.h"

#include <LinearMath/btConvexHullComputer.h>

namespace Engine {

namespace {

// The middle of the hull's volume, from the tetrahedra between its faces and one inner point.
Vec3 BalancePoint(const btConvexHullComputer& hull, Vec3 inside) {
    auto at = [&](int vertex) {
        const btVector3& p = hull.vertices[vertex];
        return Vec3(p.x(), p.y(), p.z()) - inside;
    };
    float volume = 0;
    Vec3 moment{0, 0, 0};
    for (int i = 0; i < hull.faces.size(); ++i) {
        const auto* first = &hull.edges[hull.faces[i]];
        Vec3 a = at(first->getSourceVertex());
        // Cuts the face into a fan of triangles round its first corner, stopping at the edge that
        // leads back there; a face with four corners gives two.
        for (const auto* edge = first->getNextEdgeOfFace();
             edge->getTargetVertex() != first->getSourceVertex(); edge = edge->getNextEdgeOfFace()) {
            Vec3 b = at(edge->getSourceVertex()), c = at(edge->getTargetVertex());
            // This is six times the tetrahedron's volume; the factor cancels out in the division
            // at the end. Dropping the sign is right only because the inner point lies within the
            // hull, so no part has to be subtracted.
            float part = std::abs(glm::dot(a, glm::cross(b, c)));
            volume += part;
            // The mean of four corners, the fourth being the inner point, which is the origin
            // here.
            moment += (a + b + c) * (part * 0.25f);
        }
    }
    return volume > 0 ? inside + moment / volume : inside;
}

}  // namespace

PhysicsShape PhysicsShape::Box(Vec3 size) {
    PhysicsShape shape;
    shape.size_ = size;
    return shape;
}

PhysicsShape PhysicsShape::Sphere(float radius) {
    PhysicsShape shape;
    shape.kind_ = Kind::Sphere;
    shape.size_ = Vec3(radius * 2);
    return shape;
}

PhysicsShape PhysicsShape::Cylinder(float radius, float height) {
    PhysicsShape shape;
    shape.kind_ = Kind::Cylinder;
    shape.size_ = {radius * 2, height, radius * 2};
    return shape;
}

PhysicsShape PhysicsShape::Hull(std::span<const Vec3> points) {
    btConvexHullComputer hull;
    // With fewer than four points the hull stays empty and the check below throws; this also keeps
    // points[0] from being read in an empty span.
    if (points.size() >= 4) hull.compute(&points[0].x, sizeof(Vec3), static_cast<int>(points.size()), 0, 0);
    // The simplest solid, a tetrahedron, has four faces.
    if (hull.faces.size() < 4) {
        throw std::invalid_argument(
            fmt::format("a hull needs points that span a solid; these {} don't", points.size()));
    }
    auto corners = std::make_shared<std::vector<Vec3>>();
    Vec3 min(hull.vertices[0].x(), hull.vertices[0].y(), hull.vertices[0].z()), max = min, sum{0, 0, 0};
    for (int i = 0; i < hull.vertices.size(); ++i) {
        Vec3 corner(hull.vertices[i].x(), hull.vertices[i].y(), hull.vertices[i].z());
        corners->push_back(corner);
        min = glm::min(min, corner);
        max = glm::max(max, corner);
        sum += corner;
    }
    PhysicsShape shape;
    shape.kind_ = Kind::Hull;
    shape.size_ = max - min;
    shape.center_ = (min + max) * 0.5f;
    // The mean of a convex hull's corners lies inside it, as BalancePoint needs.
    shape.centerOfMass_ = BalancePoint(hull, sum / static_cast<float>(corners->size()));
    shape.points_ = std::move(corners);
    return shape;
}

}  // namespace Engine
