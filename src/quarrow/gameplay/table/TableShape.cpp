/*
 * Turns rows of text into the pieces and colliders of a table. TableMaker reads the rows as a grid
 * of squares, then covers the floor with rectangles, puts a border along each straight run of edge
 * and sets corner pieces at the grid points where edges turn. Borders are drawn short by one
 * corner length at either end, and the corners fill those places. The steps share just the grid
 * and the growing `table_`, which Make hands over at the end.
 */
#include "quarrow/gameplay/table/TableShape.h"

#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/gameplay/table/TablePieces.h"

namespace Features::LevelConfiguration {

using namespace Engine;
using Features::Level::LayerConstants;

namespace {

constexpr float BorderHeight = 8;  // nothing that is kicked about gets over it
constexpr float BackgroundDepth = 9;
constexpr float BackgroundSize = 260;

class TableMaker {
public:
    // Keeps a reference to `rows`, which must outlive the maker. The longest row sets the width;
    // IsFloor treats what a shorter row lacks as no floor.
    TableMaker(const std::vector<std::string_view>& rows, float cell) : rows_(rows), cell_(cell) {
        for (std::string_view row : rows) width_ = std::max(width_, static_cast<int>(row.size()));
        height_ = static_cast<int>(rows.size());
    }

    // Moves the result out, so a maker is good for one call.
    LevelTableJSON Make() {
        AddFloor();
        AddBorders();
        AddCorners();
        AddPiece(TableModelElement::Plane, LevelTableElementType::Background, {0, -BackgroundDepth, 0}, 0,
                 {BackgroundSize, 1, BackgroundSize});
        return std::move(table_);
    }

private:
    // Squares count from the lower left; outside there is none.
    bool IsFloor(int x, int y) const {
        if (y < 0 || y >= height_ || x < 0) return false;
        // The last line of text is y = 0. For {"XX..", "XXXX"}, square (2, 1) reads the '.' of the
        // first line and (2, 0) an X of the second.
        std::string_view row = rows_[height_ - 1 - y];
        return x < static_cast<int>(row.size()) && row[x] == 'X';
    }
    // A corner of squares, in the table's space.
    Vec3 At(float x, float y) const { return {(x - width_ * 0.5f) * cell_, 0, (y - height_ * 0.5f) * cell_}; }

    void AddPiece(TableModelElement model, LevelTableElementType type, Vec3 position, float turn,
                  Vec3 scale) {
        table_.elementData.push_back({position, Vec3(0, turn, 0), scale, type, model});
    }
    void AddBox(Vec3 center, Vec3 size, int layer, bool isTablePlane) {
        table_.colliderData.push_back({.localPosition = center,
                                       .localScale = Vec3(1),
                                       .size = size,
                                       .layer = layer,
                                       .isTablePlane = isTablePlane});
    }

    // The fewest rectangles that a row-by-row search finds.
    void AddFloor() {
        std::vector<bool> taken(width_ * height_);
        // IsFloor must be asked first: it is false outside the grid, which stops the searches
        // below before `taken` is read out of range.
        auto isFree = [&](int x, int y) { return IsFloor(x, y) && !taken[y * width_ + x]; };
        for (int y = 0; y < height_; ++y) {
            for (int x = 0; x < width_; ++x) {
                if (!isFree(x, y)) continue;
                // Grows to the right first, then upwards as long as the full width is free. For
                // {"XX..", "XXXX"} this gives a 4 by 1 rectangle at the bottom and a 2 by 1 above
                // it.
                int endX = x, endY = y + 1;
                while (isFree(endX, y)) ++endX;
                auto isRowFree = [&](int row) {
                    for (int i = x; i < endX; ++i) {
                        if (!isFree(i, row)) return false;
                    }
                    return true;
                };
                while (endY < height_ && isRowFree(endY)) ++endY;
                for (int j = y; j < endY; ++j) std::fill_n(taken.begin() + j * width_ + x, endX - x, true);
                Vec3 from = At(x, y), to = At(endX, endY), middle = (from + to) * 0.5f, size = to - from;
                // The box is 1 high and sunk by half of that, so its top lies at height 0, level
                // with the visible plane.
                AddBox(middle - Vec3(0, 0.5f, 0), {size.x, 1, size.z}, LayerConstants::TableLayer, true);
                AddPiece(TableModelElement::Plane, LevelTableElementType::TopPlane, middle, 0,
                         {size.x, 1, size.z});
            }
        }
    }

    // An edge of the floor from one corner to the next, with the side on which it ends.
    void AddBorder(Vec3 from, Vec3 to, Vec3 outwards) {
        Vec3 middle = (from + to) * 0.5f;
        float length = glm::distance(from, to);
        // The turn brings the mesh's +x to `outwards`: 0 degrees for +x, 90 for -z, -90 for +z.
        float turn = glm::degrees(std::atan2(-outwards.z, outwards.x));
        // The mesh is 1 long, so the scale is its length. An edge of one square with a cell of 6
        // leaves 6 - 2 = 4; with a cell of 2 or less nothing would be left.
        Vec3 scale(1, 1, length - 2 * TableCornerLength);
        AddPiece(TableModelElement::BorderTop, LevelTableElementType::SidePlane, middle, turn, scale);
        AddPiece(TableModelElement::BorderWall, LevelTableElementType::TableBase, middle, turn, scale);
        AddPiece(TableModelElement::BorderBase, LevelTableElementType::SidePlane, middle, turn, scale);
        // One unit thick and as long as the whole edge, without the cut for corners, so AddCorner
        // needs no collider of its own. Half a unit outwards puts its inner face exactly on the
        // edge.
        Vec3 size = glm::abs(outwards) + glm::abs(to - from);
        AddBox(middle + outwards * 0.5f + Vec3(0, BorderHeight / 2, 0), {size.x, BorderHeight, size.z},
               LayerConstants::BorderLayer, false);
    }

    void AddBorders() {
        // Side 0 finds floor above or right of a line with none on the other side, side 1 the
        // reverse. Lines run up to and including `height_` and `width_`, as a grid has one more
        // line than squares.
        for (int side : {0, 1}) {
            // Edges along x with the floor above or below them, then along z.
            for (int y = 0; y <= height_; ++y) {
                for (int x = 0; x < width_; ++x) {
                    // Joins neighbouring edges into one border. The inner loop stops at a square
                    // that fails the test or at the end, so the outer step past it loses nothing.
                    int start = x;
                    while (x < width_ && IsFloor(x, y - side) && !IsFloor(x, y - 1 + side)) ++x;
                    if (x > start) AddBorder(At(start, y), At(x, y), {0, 0, side ? 1 : -1});
                }
            }
            for (int x = 0; x <= width_; ++x) {
                for (int y = 0; y < height_; ++y) {
                    int start = y;
                    while (y < height_ && IsFloor(x - side, y) && !IsFloor(x - 1 + side, y)) ++y;
                    if (y > start) AddBorder(At(x, start), At(x, y), {side ? 1 : -1, 0, 0});
                }
            }
        }
    }

    void AddCorners() {
        for (int y = 0; y <= height_; ++y) {
            for (int x = 0; x <= width_; ++x) {
                // The four squares round the corner, each with the turn that brings the lower left one there.
                const bool squares[] = {IsFloor(x - 1, y - 1), IsFloor(x - 1, y), IsFloor(x, y),
                                        IsFloor(x, y - 1)};
                int count = squares[0] + squares[1] + squares[2] + squares[3];
                if (count != 1 && count != 3) continue;
                // One floor square means the corner points out, three that it points in. The odd
                // square out, floor or gap, gives the turn: at (2, 1) of {"XX..", "XXXX"} the
                // upper right is missing, so i = 2 and the inner corner turns by 180 degrees.
                bool isOuter = count == 1;
                for (int i = 0; i < 4; ++i) {
                    if (squares[i] == isOuter) AddCorner(At(x, y), 90.0f * static_cast<float>(i), isOuter);
                }
            }
        }
    }

    void AddCorner(Vec3 place, float turn, bool isOuter) {
        using enum TableModelElement;
        // Corners keep scale 1 whatever the cell, which is why borders give up a fixed
        // TableCornerLength at each end.
        AddPiece(isOuter ? OuterCornerTop : InnerCornerTop, LevelTableElementType::SidePlane, place, turn,
                 Vec3(1));
        AddPiece(isOuter ? OuterCornerWall : InnerCornerWall, LevelTableElementType::TableBase, place, turn,
                 Vec3(1));
        AddPiece(isOuter ? OuterCornerBase : InnerCornerBase, LevelTableElementType::SidePlane, place, turn,
                 Vec3(1));
    }

    const std::vector<std::string_view>& rows_;
    float cell_;
    int width_ = 0;
    int height_ = 0;
    LevelTableJSON table_;
};

}  // namespace

LevelTableDto MakeTable(std::string id, const std::vector<std::string_view>& rows, float cell) {
    LevelTableDto table;
    table.id = std::move(id);
    table.jsonObject = TableMaker(rows, cell).Make();
    return table;
}

}  // namespace Features::LevelConfiguration
