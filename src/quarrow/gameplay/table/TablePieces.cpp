/*
 * Builds the table's meshes by sweeping a profile, a line of points across the border, along a row
 * of stations. Border uses two stations, OuterCorner an arc of them, and InnerCorner joins two
 * sweeps at a mitre; Plane is a plain square. MakeTablePiece picks shape and profile for an
 * element and builds a new mesh on each call. The ends of the corner pieces match the
 * cross-section of a border, so pieces can be set end to end.
 */
#include "quarrow/gameplay/table/TablePieces.h"

#include <span>

namespace Features::LevelConfiguration {

using namespace Engine;

namespace {

// From the table outwards (x) and up (y).
constexpr Vec2 TopProfile[] = {{-0.02f, -0.1f}, {0, 0.1f},      {0.05f, 0.24f}, {0.15f, 0.33f},
                               {0.28f, 0.36f},  {0.56f, 0.36f}, {0.69f, 0.33f}, {0.79f, 0.24f},
                               {0.84f, 0.1f},   {0.84f, -0.05f}};
// Starts at the last point of TopProfile and ends at the first of BaseProfile. Change such shared
// points together, or a gap opens between the pieces.
constexpr Vec2 WallProfile[] = {{0.84f, -0.05f}, {0.78f, -0.09f}, {0.78f, -1.1f}};
constexpr Vec2 BaseProfile[] = {
    {0.78f, -1.1f}, {0.9f, -1.16f}, {0.94f, -1.26f}, {0.94f, -1.5f}, {0.7f, -1.62f}};

// Where the profile stands at each station of its way, and which way is outwards there.
struct Station {
    Vec2 origin;  // x and z of the table's edge
    Vec2 outwards;
    float stretch = 1;  // in a mitre the profile is longer
};

// The order of stations decides which side the triangles face: where outwards is +x, the stations
// must advance towards +z. The profile needs two points or more, otherwise `along` is zero and has
// no direction.
Mesh Sweep(std::span<const Vec2> profile, std::span<const Station> stations) {
    Mesh mesh;
    const int rows = static_cast<int>(profile.size());
    for (const Station& station : stations) {
        for (int j = 0; j < rows; ++j) {
            Vec2 along = profile[std::min(j + 1, rows - 1)] - profile[std::max(j - 1, 0)];
            // A quarter turn of the profile's direction gives its normal: running outwards (1, 0)
            // it becomes (0, 1), up; running down (0, -1) it becomes (1, 0), outwards. The points
            // must therefore be listed from the table over the top and down.
            Vec2 slope = glm::normalize(Vec2(-along.y, along.x));
            Vec2 place = station.origin + station.outwards * (profile[j].x * station.stretch);
            Vec3 normal(station.outwards.x * slope.x, slope.y, station.outwards.y * slope.x);
            mesh.vertices.push_back({{place.x, profile[j].y, place.y}, glm::normalize(normal), {0, 0}});
        }
    }
    for (size_t i = 0; i + 1 < stations.size(); ++i) {
        for (int j = 0; j + 1 < rows; ++j) {
            int a = static_cast<int>(i) * rows + j;
            // Two triangles fill the patch between point j and j + 1 of this station and the same
            // points of the next, which lie `rows` vertices further on.
            for (int corner : {0, 1, rows, rows, 1, rows + 1})
                mesh.indices.push_back(static_cast<uint16_t>(a + corner));
        }
    }
    return mesh;
}

Mesh Border(std::span<const Vec2> profile) {
    const Station stations[] = {{{0, -0.5f}, {1, 0}}, {{0, 0.5f}, {1, 0}}};
    return Sweep(profile, stations);
}

// The table lies towards -x and -z of the corner.
Mesh OuterCorner(std::span<const Vec2> profile) {
    constexpr int Steps = 8;
    std::vector<Station> stations;
    for (int i = 0; i <= Steps; ++i) {
        float angle = Pi / 2 * static_cast<float>(i) / Steps;
        Vec2 outwards(std::cos(angle), std::sin(angle));
        // The arc runs from (0, -1), facing +x, to (-1, 0), facing +z, where straight borders take
        // over. The floor's square tip lies about 0.41 outside the arc, hidden beneath the raised
        // frame.
        stations.push_back({Vec2(-TableCornerLength) + outwards * TableCornerLength, outwards});
    }
    return Sweep(profile, stations);
}

// The table lies everywhere but towards -x and -z of the corner; its edges run that way.
Mesh InnerCorner(std::span<const Vec2> profile) {
    const float diagonal = std::sqrt(2.0f);
    // The diagonal stretch keeps both arms at their full width: a profile x of 0.84 lands on
    // (-0.84, -0.84), which is 0.84 out from either edge.
    const Station mitre{{0, 0}, {-1 / diagonal, -1 / diagonal}, diagonal};
    const Station first[] = {{{-TableCornerLength, 0}, {0, -1}}, mitre};
    const Station second[] = {mitre, {{0, -TableCornerLength}, {-1, 0}}};
    // Each arm keeps its own normals, so that the mitre shows.
    Mesh mesh = Sweep(profile, first);
    Mesh other = Sweep(profile, second);
    auto offset = static_cast<uint16_t>(mesh.vertices.size());
    const size_t rows = profile.size();
    for (size_t j = 0; j < rows; ++j) {
        // The mitre is the last station of the first arm but the first station of the second, so
        // the normals are copied in opposite directions.
        mesh.vertices[rows + j].normal = mesh.vertices[j].normal;
        other.vertices[j].normal = other.vertices[rows + j].normal;
    }
    mesh.vertices.insert(mesh.vertices.end(), other.vertices.begin(), other.vertices.end());
    // The second arm's indices count from zero and must skip the vertices of the first: 20 of them
    // for the ten-point top profile.
    for (uint16_t index : other.indices) mesh.indices.push_back(index + offset);
    return mesh;
}

Mesh Plane() {
    Mesh mesh;
    for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
        mesh.vertices.push_back({{corner.x - 0.5f, 0, corner.y - 0.5f}, {0, 1, 0}, corner});
    mesh.indices = {0, 1, 2, 0, 2, 3};
    return mesh;
}

}  // namespace

std::shared_ptr<const Mesh> MakeTablePiece(TableModelElement element) {
    auto make = [](Mesh mesh) { return std::make_shared<const Mesh>(std::move(mesh)); };
    switch (element) {
        case TableModelElement::None:
            return nullptr;
        case TableModelElement::Plane:
            return make(Plane());
        case TableModelElement::InnerCornerTop:
            return make(InnerCorner(TopProfile));
        case TableModelElement::InnerCornerWall:
            return make(InnerCorner(WallProfile));
        case TableModelElement::InnerCornerBase:
            return make(InnerCorner(BaseProfile));
        case TableModelElement::OuterCornerTop:
            return make(OuterCorner(TopProfile));
        case TableModelElement::OuterCornerWall:
            return make(OuterCorner(WallProfile));
        case TableModelElement::OuterCornerBase:
            return make(OuterCorner(BaseProfile));
        case TableModelElement::BorderTop:
            return make(Border(TopProfile));
        case TableModelElement::BorderWall:
            return make(Border(WallProfile));
        case TableModelElement::BorderBase:
            return make(Border(BaseProfile));
    }
    // Reached only by a value that is none of the listed elements.
    return nullptr;
}

}  // namespace Features::LevelConfiguration
