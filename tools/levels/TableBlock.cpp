/*
 * Turns one rectangle of floor into colliders and visible pieces and appends them to a table's
 * description. AddTo lays the floor, then a wall on each marked side, then the pieces of each
 * marked corner. Walls and corners find their direction and their neighbours in two constant
 * tables that are read by enum value. A wall and its frame are shortened separately, because the
 * collider and the visible frame leave different room at a corner.
 */
#include "levels/TableBlock.h"

#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/gameplay/table/TablePieces.h"

namespace Levels {

using namespace Engine;
using namespace Features::LevelConfiguration;
using Features::Level::LayerConstants;

namespace {

// How far in all the boxes reach over what they belong to, so that nothing slips through between two.
constexpr float PlaneMargin = 0.4f;
constexpr float WallLengthMargin = 0.4f;
constexpr float PlaneHeight = 1;
constexpr float WallHeight = 8;  // nothing that is kicked about gets over it
constexpr float WallWidth = 1;
// What a wall leaves to the corner where the table's edge turns inwards.
constexpr float InnerCornerPadding = 0.3f;

constexpr Wall AllWalls[] = {Wall::Top, Wall::Right, Wall::Bottom, Wall::Left};
constexpr Corner AllCorners[] = {Corner::TopRight, Corner::BottomRight, Corner::BottomLeft, Corner::TopLeft};

struct WallSettings {
    Corner clockwise, antiClockwise;  // its ends
    float angle;
    Vec2 outwards;
};
// Read by Index(wall), so the rows have to keep the order of the enum: Top, Bottom, Left, Right.
// The angle turns a box's own z to point outwards.
constexpr WallSettings Walls[] = {{Corner::TopRight, Corner::TopLeft, 0, {0, 1}},
                                  {Corner::BottomLeft, Corner::BottomRight, 180, {0, -1}},
                                  {Corner::TopLeft, Corner::BottomLeft, -90, {-1, 0}},
                                  {Corner::BottomRight, Corner::TopRight, 90, {1, 0}}};

struct CornerSettings {
    Wall clockwise, antiClockwise;
    float angle;
    Vec2 outwards;
};
// In the order of the enum too: TopLeft, TopRight, BottomLeft, BottomRight. Half the block's size
// times `outwards` leads from its middle to the corner.
constexpr CornerSettings Corners[] = {{Wall::Top, Wall::Left, 0, {-1, 1}},
                                      {Wall::Right, Wall::Top, 90, {1, 1}},
                                      {Wall::Left, Wall::Bottom, -90, {-1, -1}},
                                      {Wall::Bottom, Wall::Right, 180, {1, -1}}};

size_t Index(auto value) {
    return static_cast<size_t>(value);
}

Vec3 OnTable(Vec2 place) {
    return {place.x, 0, place.y};
}

void AddFloor(const Rect& area, LevelTableJSON& table) {
    Vec3 middle = OnTable(area.Center()), scale(area.size.x, 1, area.size.y);
    // The size counts in units of the scale: for a side of 8 it is 0.4 / 8 + 1 = 1.05, which makes
    // 8.4, so the box reaches 0.2 over each edge. The centre lies half the height down, which puts
    // the upper face at 0.
    table.colliderData.push_back(
        {.localPosition = middle,
         .localScale = scale,
         .center = Vec3(0, -PlaneHeight / 2, 0),
         .size = Vec3(PlaneMargin / scale.x + 1, PlaneHeight, PlaneMargin / scale.z + 1),
         .layer = LayerConstants::TableLayer,
         .isTablePlane = true});
    // The visible plane has the bare area without the margin; TableTest takes its floor from here.
    table.elementData.push_back(
        {middle, Vec3(0), scale, LevelTableElementType::TopPlane, TableModelElement::Plane});
}

// The frame's top, wall and foot.
void AddFrame(Vec2 place, float turn, float length, const TableModelElement (&models)[3],
              LevelTableJSON& table) {
    using enum LevelTableElementType;
    constexpr LevelTableElementType types[] = {SidePlane, TableBase, SidePlane};
    for (int i = 0; i < 3; ++i)
        table.elementData.push_back(
            {OnTable(place), Vec3(0, turn, 0), Vec3(1, 1, length), types[i], models[i]});
}

void AddWall(const TableBlock& block, Wall wall, LevelTableJSON& table) {
    const WallSettings& settings = Walls[Index(wall)];
    const Vec2 along(settings.outwards.y, -settings.outwards.x);  // clockwise
    const Vec2 middle = block.area.Center() + settings.outwards * block.area.size * 0.5f;
    const float side = std::abs(glm::dot(along, block.area.size));

    // What is left when each end gives its share to the corner there.
    auto between = [&](auto shareOf) {
        // A share taken at one end moves the middle towards the other. On a side of 14 with 0.3
        // taken at the clockwise end, 13.7 is left and the middle moves back by 0.15.
        float clockwise = shareOf(settings.clockwise), antiClockwise = shareOf(settings.antiClockwise);
        return std::pair(middle + along * ((antiClockwise - clockwise) / 2),
                         side - clockwise - antiClockwise);
    };
    auto [place, length] = between([&](Corner corner) {
        // Past an inner corner the wall's line runs on over floor. The box reaches 0.2 beyond its
        // length, so a padding of 0.3 ends it 0.1 before the corner instead of 0.2 inside the
        // floor.
        bool isInner =
            block.corners[Index(corner)] && block.GetOrientation(corner) != CornerOrientation::Outer;
        return isInner ? InnerCornerPadding : 0;
    });
    table.colliderData.push_back({.localPosition = OnTable(place),
                                  .localRotation = Vec3(0, settings.angle, 0),
                                  .localScale = Vec3(length, 1, 1),
                                  .center = Vec3(0, WallHeight / 2, WallWidth / 2),
                                  .size = Vec3(WallLengthMargin / length + 1, WallHeight, WallWidth),
                                  .layer = LayerConstants::BorderLayer});

    // The frame gives way at every marked corner, inner or outer, since the corner's own pieces
    // fill that stretch.
    auto [framePlace, frameLength] =
        between([&](Corner corner) { return block.corners[Index(corner)] ? TableCornerLength : 0; });
    using enum TableModelElement;
    AddFrame(framePlace, settings.angle - 90, frameLength, {BorderTop, BorderWall, BorderBase}, table);
}

void AddCorner(const TableBlock& block, Corner corner, LevelTableJSON& table) {
    const CornerSettings& settings = Corners[Index(corner)];
    const Vec2 place = block.area.Center() + settings.outwards * block.area.size * 0.5f;
    using enum TableModelElement;
    // With just one wall of its own the block adds nothing here, or an inner corner would be shown
    // more than once. Inner pieces stand half a turn round from outer ones.
    if (block.GetOrientation(corner) == CornerOrientation::Outer)
        AddFrame(place, settings.angle - 90, 1, {OuterCornerTop, OuterCornerWall, OuterCornerBase}, table);
    else if (block.GetOrientation(corner) == CornerOrientation::Inner)
        AddFrame(place, settings.angle + 90, 1, {InnerCornerTop, InnerCornerWall, InnerCornerBase}, table);
}

}  // namespace

// Looks at the walls alone: a spot amid the floor gives Inner as well, so callers ask `corners`
// first.
CornerOrientation TableBlock::GetOrientation(Corner corner) const {
    bool clockwise = walls[Index(Corners[Index(corner)].clockwise)];
    bool antiClockwise = walls[Index(Corners[Index(corner)].antiClockwise)];
    using enum CornerOrientation;
    if (clockwise) return antiClockwise ? Outer : Clockwise;
    return antiClockwise ? AntiClockwise : Inner;
}

void TableBlock::AddTo(LevelTableJSON& table) const {
    AddFloor(area, table);
    for (Wall wall : AllWalls) {
        if (walls[Index(wall)]) AddWall(*this, wall, table);
    }
    for (Corner corner : AllCorners) {
        if (corners[Index(corner)]) AddCorner(*this, corner, table);
    }
}

}  // namespace Levels
