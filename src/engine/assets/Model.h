// A solid thing to draw and to bump into, baked from a picture or a profile. Lengths are shares of the
// thing's largest extent (1), its origin is the middle of its foot's plane: a model stands on y = 0.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {

struct Vertex {
    Vec3 position;
    Vec3 normal;
    Vec2 uv;  // from the top left of the skin
};

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;  // triangles, counter-clockwise from outside

    // A thing that stands as it was baked shows a camera 35 degrees or more above the table only its first
    // `upperIndices` indices, which use only its first `upperVertices` vertices.
    uint32_t upperIndices = 0;
    uint32_t upperVertices = 0;
};

struct Model {
    std::string name;
    // Finest first: three to be seen, then one that only throws shadows. A library gives them out apart.
    std::vector<Mesh> levels;
    std::vector<Vec3> hull;  // the collision shape: at most 20 points whose convex hull is the thing
    Vec3 extent{1, 1, 1};    // size of the box around it
    float size = 1;          // how long things of this kind usually are, beside others
};

}  // namespace Engine
