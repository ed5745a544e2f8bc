// A grid of numbers that can be read between its points: the inside of a silhouette, its height, its
// distance. Positions are in cells, (0, 0) being the middle of the first one.
#pragma once

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

namespace Bake {

using namespace Engine;

struct Field {
    int size = 0;
    std::vector<float> values;

    explicit Field(int size, float value = 0.0f)
        : size(size), values(static_cast<size_t>(size) * static_cast<size_t>(size), value) {}
    float& At(int x, int y) { return values[static_cast<size_t>(y) * size + x]; }
    float At(int x, int y) const { return values[static_cast<size_t>(y) * size + x]; }
    float Sample(Vec2 at) const;
    Vec2 Gradient(Vec2 at) const;
};

// How much of each cell the picture covers, 0 to 1. Specks apart from the main shape are left out.
Field SilhouetteOf(const Picture& picture, int size);

// The soap film over the silhouette: laplace(u) = -4 inside, 0 outside. A disc of radius r has r^2 in its
// middle.
Field FilmOver(const Field& silhouette);

// Distance to the silhouette's edge, 0 outside.
Field DistanceInside(const Field& silhouette);

void Blur(Field& field, int times);

}  // namespace Bake
