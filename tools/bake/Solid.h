// Things that no picture shows, built from simple round-edged shapes the way one kneads figures from clay.
//
// A solid is a list of shapes, each a distance function: below 0 inside, growing outwards. Shapes are joined
// in their order; one that cuts takes its own form away from all before it. Sizes and places are in any unit,
// since the finished thing is scaled to length 1. x is right, y up, z away from the player.
#pragma once

#include "bake/ContentFile.h"
#include "bake/PictureTools.h"

namespace Bake {

enum class ShapeKind { Ball, Box, Cylinder, Ring, Rod, Lathe, Plate };

// Paint on a shape, in the shape's own space; later coats cover earlier ones.
struct Coat {
    enum class Kind { Stripes, Dots, Icing, Rings, Inset, Wedges, Swirl };
    Kind kind = Kind::Dots;
    std::vector<Vec3> colours;  // marks take them in turn
    int axis = 1;               // stripes run across it
    float count = 6;
    float size = 0.5f;    // of each stripe, dot or wedge in shares of its place; of rings: the radius
    float from = 0;       // icing covers all above this height
    float wave = 0;       // and runs down this far
    bool upOnly = false;  // only where the shape faces up
};

struct Shape {
    ShapeKind kind = ShapeKind::Ball;
    Vec3 size{1};  // whole width, height, depth
    float round = 0;
    Vec3 from{0}, to{0};        // ends of a rod
    std::vector<Vec2> outline;  // of a lathe (radius, height) or a plate (x, z)
    bool square = false;        // a lathe that turns four flat sides
    Vec3 at{0};
    Quat turn = Engine::NoRotation;
    float blend = 0;  // how softly it runs into what was there before
    bool cut = false;
    bool bare = false;  // a cut without a colour of its own shows that of what it cuts
    Vec3 colour{1};
    std::vector<Coat> coats;

    float Distance(Vec3 local) const;
    Vec3 ColourAt(Vec3 local, Vec3 localNormal) const;
};

class Solid {
public:
    // `pose` turns the whole, in degrees.
    static Solid FromJson(const Json& shapes, Vec3 pose);

    const std::vector<Shape>& Shapes() const { return shapes_; }
    float Distance(Vec3 at) const { return Evaluate(at).distance; }
    // The paint at a place on the surface, without light.
    Vec3 ColourAt(Vec3 at, Vec3 normal) const;

private:
    struct Hit {
        float distance;
        const Shape* shape;
    };
    Hit Evaluate(Vec3 at) const;

    std::vector<Shape> shapes_;
};

}  // namespace Bake
