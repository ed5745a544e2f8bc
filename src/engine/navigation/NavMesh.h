// Where characters may walk, and the ways over it: level rectangles side by side, seen from above.
//
//     NavMesh floor;
//     floor.Add({{0, 0}, {10, 4}});
//     NavPath way = floor.FindPath({1, 0, 1}, {9, 0, 3});
#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Handle.h"
#include "engine/base/Math.h"

namespace Engine {

// Partial ends at the reachable point nearest to the target.
ENGINE_ENUM(NavPathStatus, int32_t, Complete = 0, Partial = 1, Invalid = 2);

struct NavPath {
    NavPathStatus status = NavPathStatus::Invalid;
    std::vector<Vec3> corners;  // the start and the end among them

    float Length() const;
};

class NavMesh : public Referable {
public:
    // In x and z. Areas that touch are connected.
    void Add(const Rect& area) { areas_.push_back(area); }

    bool Contains(Vec3 point) const { return AreaAt(point) >= 0; }
    // The nearest point that can be stood on; the point itself on an empty mesh.
    Vec3 Nearest(Vec3 point) const;
    NavPath FindPath(Vec3 from, Vec3 to) const;
    // Whether the straight line leaves the mesh on its way.
    bool Raycast(Vec3 from, Vec3 to) const;

private:
    int AreaAt(Vec3 point) const;
    // The areas on the way from one to another; empty when there is no way.
    std::vector<int> Connect(int from, int to) const;
    std::vector<bool> Reachable(int from) const;

    std::vector<Rect> areas_;
};

}  // namespace Engine
