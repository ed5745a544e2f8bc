/*
 * Makes a table from the points of its edge. The outline is checked, moved so that its middle lies
 * at the origin, and laid over a grid whose lines run through all its points. The squares of that
 * grid which are floor are joined into rectangles, and each of these adds its own pieces to the
 * table. The check has to come first: the cutting counts on straight sides that never meet.
 */
#include "levels/TableBuilder.h"

#include <set>

#include "bake/ContentFile.h"
#include "engine/render/RenderWorld.h"
#include "quarrow/gameplay/table/TablePieces.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Levels {

using namespace Engine;
using Features::LevelConfiguration::LevelTableDto;
using Features::LevelConfiguration::TableCornerLength;

namespace {

// On which side of the way from p to q a point lies: -1, 1, or 0 on the line itself.
int Orientation(Vec2 p, Vec2 q, Vec2 point) {
    // The cross product of the way and the point's offset: from (0, 0) to (2, 0), the point (1, 1)
    // gives 2 and so 1, which is the left side.
    float difference = (q.x - p.x) * (point.y - p.y) - (q.y - p.y) * (point.x - p.x);
    return (difference > 0) - (difference < 0);
}

bool Intersect(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    // Without this, two sides on the same line but far apart would count as meeting, since all
    // four orientations are 0 there. The comparison is strict, so sides that merely touch go on to
    // the test below.
    if (glm::any(glm::lessThan(glm::max(a, b), glm::min(c, d))) ||
        glm::any(glm::lessThan(glm::max(c, d), glm::min(a, b))))
        return false;
    return Orientation(a, b, c) * Orientation(a, b, d) <= 0 &&
           Orientation(c, d, a) * Orientation(c, d, b) <= 0;
}

// Gathers all complaints before throwing, so that they can be mended in one go. Two equal points
// in a row count as a side that is too short.
void Check(const std::vector<Vec2>& points) {
    Bake::Mistakes mistakes;
    if (points.size() < 4) mistakes.Add("the outline needs four points or more");
    for (size_t i = 0; i < points.size(); ++i) {
        Vec2 from = points[i], to = points[(i + 1) % points.size()], way = glm::abs(to - from);
        auto complain = [&](const char* what) {
            mistakes.Add(
                fmt::format("the side from [{}, {}] to [{}, {}] {}", from.x, from.y, to.x, to.y, what));
        };
        if (std::min(way.x, way.y) > 0)
            complain("runs askew: sides go straight across or away from the player");
        else if (std::max(way.x, way.y) < 2 * TableCornerLength)
            complain("is too short for two corners");
    }
    if (HasIntersections(points)) mistakes.Add("the outline crosses or touches itself");
    mistakes.Throw();
}

// The squares between the lines on which the outline's points lie.
class Squares {
public:
    explicit Squares(const std::vector<Vec2>& outline) : outline_(outline) {
        std::set<float> xs, ys;
        for (Vec2 point : outline) {
            xs.insert(point.x);
            ys.insert(point.y);
        }
        // Sorted and without duplicates, so n lines leave n - 1 strips between them. Points on one
        // line must have exactly equal coordinates, or a sliver of a strip would come between.
        xs_.assign(xs.begin(), xs.end());
        ys_.assign(ys.begin(), ys.end());
    }

    // Each as large as it gets with either a wall or more floor along the whole of every side.
    std::vector<TableBlock> CutIntoBlocks() {
        // Grows each block to the right first, then away from the player. The outline in
        // TableBuilder.h gives four: the stem's foot can't join the squares beside it, which have
        // a wall where it has floor, nor the stem beyond, which has walls where it has floor. As
        // `taken_` stays filled, this works once per object.
        std::vector<TableBlock> blocks;
        for (int y = 0; y < Height(); ++y) {
            for (int x = 0; x < Width(); ++x) {
                IVec2 from(x, y), to(x + 1, y + 1);
                if (!IsBlock(from, to)) continue;
                while (IsBlock(from, {to.x + 1, to.y})) ++to.x;
                while (IsBlock(from, {to.x, to.y + 1})) ++to.y;
                for (int i = from.x; i < to.x; ++i) {
                    for (int j = from.y; j < to.y; ++j) taken_.emplace(i, j);
                }
                blocks.push_back(MakeBlock(from, to));
            }
        }
        return blocks;
    }

private:
    int Width() const { return static_cast<int>(xs_.size()) - 1; }
    int Height() const { return static_cast<int>(ys_.size()) - 1; }

    bool IsFloor(int x, int y) const {
        // Beyond the grid there is no floor, so callers may ask for neighbours without checking
        // bounds, and growing blocks stop there.
        if (x < 0 || y < 0 || x >= Width() || y >= Height()) return false;
        // The middle of a square never lies on a grid line, so no side can pass exactly through
        // it. Sides that run across have both ends at one y and are never counted.
        Vec2 middle((xs_[x] + xs_[x + 1]) / 2, (ys_[y] + ys_[y + 1]) / 2);
        // Inside is where an odd number of sides lies to the left.
        bool isInside = false;
        for (size_t i = 0; i < outline_.size(); ++i) {
            Vec2 a = outline_[i], b = outline_[(i + 1) % outline_.size()];
            if ((a.y > middle.y) != (b.y > middle.y) && a.x < middle.x) isInside = !isInside;
        }
        return isInside;
    }

    // All floor that no block has taken, with as much beside a square as beside its neighbour, on each side.
    bool IsBlock(IVec2 from, IVec2 to) const {
        for (int x = from.x; x < to.x; ++x) {
            for (int y = from.y; y < to.y; ++y) {
                if (!IsFloor(x, y) || taken_.contains({x, y})) return false;
            }
            if (IsFloor(x, from.y - 1) != IsFloor(from.x, from.y - 1) ||
                IsFloor(x, to.y) != IsFloor(from.x, to.y))
                return false;
        }
        for (int y = from.y; y < to.y; ++y) {
            if (IsFloor(from.x - 1, y) != IsFloor(from.x - 1, from.y) ||
                IsFloor(to.x, y) != IsFloor(to.x, from.y))
                return false;
        }
        return true;
    }

    // Whether the edge turns where four squares meet; the one to the upper right is named.
    bool IsCorner(int x, int y) const {
        // One square of floor makes an outer corner and three an inner one. Two make a straight
        // edge, as squares that touch only diagonally would need an outline that meets itself.
        return (IsFloor(x, y) + IsFloor(x - 1, y) + IsFloor(x, y - 1) + IsFloor(x - 1, y - 1)) % 2 == 1;
    }

    TableBlock MakeBlock(IVec2 from, IVec2 to) const {
        // IsBlock has made each side alike along its whole length, so the first square beside it
        // speaks for all. The lists follow the enums Wall and Corner, and `to.y` is the top.
        Vec2 min(xs_[from.x], ys_[from.y]), max(xs_[to.x], ys_[to.y]);
        return {
            {min, max - min},
            {!IsFloor(from.x, to.y), !IsFloor(from.x, from.y - 1), !IsFloor(from.x - 1, from.y),
             !IsFloor(to.x, from.y)},
            {IsCorner(from.x, to.y), IsCorner(to.x, to.y), IsCorner(from.x, from.y), IsCorner(to.x, from.y)}};
    }

    const std::vector<Vec2>& outline_;
    std::vector<float> xs_, ys_;
    std::set<std::pair<int, int>> taken_;
};

}  // namespace

bool HasIntersections(const std::vector<Vec2>& points) {
    const size_t count = points.size();
    if (count <= 3) return false;
    for (size_t i = 0; i < count; ++i) {
        for (size_t j = i + 2; j < count; ++j) {
            // Sides next to each other share a point and would always meet, hence the start at i +
            // 2 and the exception for the first and last side.
            if (j - i != count - 1 && Intersect(points[i], points[i + 1], points[j], points[(j + 1) % count]))
                return true;
        }
    }
    return false;
}

LevelTableDto BuildTable(std::string id, const std::vector<Vec2>& outline) {
    Check(outline);
    Vec2 min = outline[0], max = min;
    for (Vec2 point : outline) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    std::vector<Vec2> centred;
    // Taking the same amount from all points keeps equal coordinates equal, which the grid in
    // Squares needs.
    for (Vec2 point : outline) centred.push_back(point - (min + max) / 2.0f);

    std::vector<TableBlock> blocks = Squares(centred).CutIntoBlocks();
    if (blocks.size() > RenderWorld::MaxGround)
        throw std::runtime_error(
            fmt::format("the outline makes {} blocks, and a table can show {}: use fewer corners",
                        blocks.size(), RenderWorld::MaxGround));
    LevelTableDto table =
        Features::LevelConfiguration::MakeTable(std::move(id), {}, 1);  // the ground around it
    for (const TableBlock& block : blocks) block.AddTo(table.jsonObject);
    return table;
}

}  // namespace Levels
