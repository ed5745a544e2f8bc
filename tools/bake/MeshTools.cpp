#include "bake/MeshTools.h"

#include <meshoptimizer.h>

#include <limits>

namespace Bake {

namespace {

struct Box {
    Vec3 min{std::numeric_limits<float>::max()};
    Vec3 max{std::numeric_limits<float>::lowest()};
};

Box BoxOf(const FineMesh& mesh) {
    Box box;
    for (const Vertex& vertex : mesh.vertices) {
        box.min = glm::min(box.min, vertex.position);
        box.max = glm::max(box.max, vertex.position);
    }
    return box;
}

// Whether a camera 50 degrees or more above the table can see a face with this normal from any side.
bool SeenFromAbove(Vec3 normal) {
    const float sideways = std::sqrt(normal.x * normal.x + normal.z * normal.z);
    return normal.y > -0.84f * sideways;
}

}  // namespace

Placement PlacementOf(const FineMesh& mesh) {
    const Box box = BoxOf(mesh);
    const Vec3 size = box.max - box.min;
    const float scale = 1.0f / std::max({size.x, size.y, size.z});
    return {{(box.min.x + box.max.x) * 0.5f, box.min.y, (box.min.z + box.max.z) * 0.5f}, scale, size * scale};
}

void Apply(const Placement& placement, FineMesh& mesh) {
    for (Vertex& vertex : mesh.vertices)
        vertex.position = (vertex.position - placement.foot) * placement.scale;
}

FineMesh Simplify(const FineMesh& fine, const Detail& detail) {
    FineMesh mesh;
    auto reduce = [&](const std::vector<uint32_t>& indices, int vertices, float error) {
        // A closed mesh has twice as many triangles as vertices.
        const size_t target = std::min(static_cast<size_t>(vertices) * 6, indices.size());
        std::vector<uint32_t> fewer(indices.size());
        fewer.resize(meshopt_simplify(fewer.data(), indices.data(), indices.size(),
                                      &fine.vertices[0].position.x, fine.vertices.size(), sizeof(Vertex),
                                      target, error, 0, nullptr));
        return fewer;
    };
    constexpr int Fewest = 40;
    mesh.indices = reduce(reduce(fine.indices, Fewest, detail.error), detail.vertices, 0.2f);
    mesh.vertices.resize(fine.vertices.size());
    mesh.vertices.resize(meshopt_optimizeVertexFetch(mesh.vertices.data(), mesh.indices.data(),
                                                     mesh.indices.size(), fine.vertices.data(),
                                                     fine.vertices.size(), sizeof(Vertex)));
    return mesh;
}

Mesh Finish(const FineMesh& fine) {
    std::vector<uint32_t> indices = fine.indices;
    meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), fine.vertices.size());

    std::vector<std::array<uint32_t, 3>> upper, lower;
    for (size_t i = 0; i < indices.size(); i += 3) {
        const Vec3 a = fine.vertices[indices[i]].position, b = fine.vertices[indices[i + 1]].position,
                   c = fine.vertices[indices[i + 2]].position;
        auto& half = SeenFromAbove(glm::cross(c - a, b - a)) ? upper : lower;
        half.push_back({indices[i], indices[i + 1], indices[i + 2]});
    }

    Mesh mesh;
    std::vector<int> place(fine.vertices.size(), -1);
    auto add = [&](const std::vector<std::array<uint32_t, 3>>& triangles) {
        for (const auto& triangle : triangles) {
            for (uint32_t vertex : triangle) {
                if (place[vertex] < 0) {
                    place[vertex] = static_cast<int>(mesh.vertices.size());
                    mesh.vertices.push_back(fine.vertices[vertex]);
                }
                mesh.indices.push_back(static_cast<uint16_t>(place[vertex]));
            }
        }
    };
    add(upper);
    mesh.upperIndices = static_cast<uint32_t>(mesh.indices.size());
    mesh.upperVertices = static_cast<uint32_t>(mesh.vertices.size());
    add(lower);
    return mesh;
}

std::vector<Vec3> HullOf(const FineMesh& mesh) {
    const Box box = BoxOf(mesh);
    const Vec3 size = glm::max(box.max - box.min, Vec3(1e-3f));
    std::vector<Vec3> hull;
    auto addRing = [&](int count, float elevation, float startTurn, std::optional<float> height) {
        for (int i = 0; i < count; ++i) {
            const float turn = startTurn + 2.0f * Pi * static_cast<float>(i) / static_cast<float>(count);
            const Vec3 towards(std::cos(turn) * std::cos(elevation), std::sin(elevation),
                               std::sin(turn) * std::cos(elevation));
            // In a box stretched to a cube, so that long things keep their sides.
            Vec3 furthest = mesh.vertices[0].position;
            float reach = std::numeric_limits<float>::lowest();
            for (const Vertex& vertex : mesh.vertices) {
                const float along = glm::dot((vertex.position - box.min) / size, towards);
                if (along > reach) {
                    reach = along;
                    furthest = vertex.position;
                }
            }
            if (height) furthest.y = *height;
            const bool known =
                std::ranges::any_of(hull, [&](Vec3 p) { return glm::distance(p, furthest) < 0.01f; });
            if (!known) hull.push_back(furthest);
        }
    };
    addRing(10, 0.0f, 0.0f, std::nullopt);
    addRing(5, 0.33f * Pi, 0.3f, box.max.y);
    addRing(5, -0.33f * Pi, 0.3f, box.min.y);
    return hull;
}

}  // namespace Bake
