// From a solid's distance function to a mesh and its skin.
//
// The skin shows the solid from six sides, each in a cell of its own; a triangle takes its colours from the
// side that sees it best. Colours carry a little soft shade of their own, as the installed pictures do, so
// that both sorts of things are one family.
#pragma once

#include "bake/Face.h"
#include "bake/MeshTools.h"
#include "bake/Solid.h"

namespace Bake {

class SolidMesh {
public:
    // The skin will be a square of so many pixels a side.
    SolidMesh(const Solid& solid, std::optional<FacePlan> face, int skinSize);

    const FineMesh& Surface() const { return surface_; }
    // The same mesh with places on the skin; vertices between two sides are doubled.
    FineMesh Dress(const FineMesh& mesh) const;
    // The same for one that is made of blocks: its light is right as it is.
    FineMesh DressBlocks(const FineMesh& mesh) const;
    Picture Skin() const;

private:
    // The distance function on a grid: following rays through it is many times faster than asking every
    // shape.
    struct Grid {
        Vec3 origin{0};
        float step = 1;
        glm::ivec3 count{0};
        std::vector<float> values;

        float At(glm::ivec3 p) const {
            return values[(static_cast<size_t>(p.z) * count.y + p.y) * count.x + p.x];
        }
        float Sample(Vec3 at) const;
        Vec3 Normal(Vec3 at) const;
        Vec3 Size() const { return Vec3(count - 1) * step; }
    };
    struct Side {
        Vec3 towards;  // from the solid to who looks at it
        Vec3 right, up;
        Vec2 cellAt, cellSize;  // on the skin, 0 to 1
    };
    static const std::array<Side, 6>& Sides();

    // What one sees from a side: how far each place lies from the middle towards who looks. Twice as fine as
    // the skin.
    struct Relief {
        int width, height;
        std::vector<float> values;
    };

    static Grid SampleGrid(const Solid& solid);
    FineMesh FindSurface() const;
    Relief ReliefFrom(const Side& side) const;
    std::optional<Vec3> Hit(Vec3 from, Vec3 way) const;
    // Both in shares, from the upper left: of what a side shows, and of the skin.
    Vec2 PlaceFrom(const Side& side, Vec3 at) const;
    Vec2 PlaceOnSkin(const Side& side, Vec3 at) const;
    bool Sees(size_t side, Vec3 at) const;
    size_t BestSide(std::span<const Vec3> places, Vec3 normal) const;
    std::optional<Vec3> FlatNormal(const std::array<Vec3, 3>& corners, Vec3 middle) const;
    Vec3 Shaded(Vec3 at) const;
    Picture View(size_t side) const;
    void FindFace();

    const Solid& solid_;
    Grid grid_;
    Vec3 middle_{0};
    float reach_ = 1;  // half of the largest extent
    int skinSize_;
    FineMesh surface_;
    std::vector<Relief> reliefs_;
    std::optional<FacePlan> face_;
    Vec3 faceTowards_{0}, faceRight_{0}, faceDown_{0}, faceAt_{0};
};

}  // namespace Bake
