/*
 * Reads a table's description and picks the way to build it: an outline goes to BuildTable, a
 * drawing is checked here and handed to the game's own MakeTable. Both ways refuse a table with
 * more rectangles of floor than can be shown.
 */
#include "levels/Tables.h"

#include <set>

#include "engine/render/RenderWorld.h"
#include "levels/TableBuilder.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Levels {

using Bake::Json;
using namespace Engine;

namespace {

using Drawing = std::vector<std::string>;

// Takes the square and all that hangs together with it by their sides.
void TakePart(std::set<std::pair<size_t, size_t>>& squares, size_t row, size_t column) {
    // Erasing before going on ends the recursion, as no square is taken twice. Above row 0 or left
    // of column 0 the index wraps round to a huge number, which is not in the set either.
    if (!squares.erase({row, column})) return;
    TakePart(squares, row + 1, column);
    TakePart(squares, row - 1, column);
    TakePart(squares, row, column + 1);
    TakePart(squares, row, column - 1);
}

void Check(const Drawing& rows) {
    Bake::Mistakes mistakes;
    std::set<std::pair<size_t, size_t>> squares;
    for (size_t row = 0; row < rows.size(); ++row) {
        for (size_t column = 0; column < rows[row].size(); ++column) {
            char letter = rows[row][column];
            if (letter == 'X')
                squares.emplace(row, column);
            else if (letter != '.')
                mistakes.Add(
                    fmt::format("line {}: unknown letter '{}': X is floor, a dot none", row + 1, letter));
        }
    }
    if (squares.empty())
        mistakes.Add("there is no floor");
    else
        TakePart(squares, squares.begin()->first, squares.begin()->second);
    if (!squares.empty())
        mistakes.Add(fmt::format(
            "line {}: a part of the floor touches the rest at no side, so the hole can't go there",
            squares.begin()->first + 1));
    mistakes.Throw();
}

}  // namespace

LevelTableDto MakeTable(const std::string& id, const Json& description) {
    static const std::set<std::string_view> known = {"floor", "square", "outline", "about"};
    for (const auto& [field, value] : description.items()) {
        if (!known.contains(field)) Bake::UnknownField(field);
    }
    // An outline takes precedence: "floor" and "square" are not read beside it.
    if (description.contains("outline")) {
        std::vector<Vec2> outline;
        for (const Json& point : description["outline"]) outline.push_back(Bake::PairFrom(point));
        return BuildTable(id, outline);
    }
    auto rows = description.at("floor").get<Drawing>();
    Check(rows);
    LevelTableDto table =
        Features::LevelConfiguration::MakeTable(id, {rows.begin(), rows.end()}, description.at("square"));
    // Counted afterwards, because the rectangles are known only once the drawing has been cut;
    // each has one collider marked as table plane.
    const auto parts = static_cast<size_t>(std::ranges::count_if(
        table.jsonObject.colliderData, &Features::LevelConfiguration::TableColliderData::isTablePlane));
    // In any part beyond that the hole would show no shaft.
    if (parts > RenderWorld::MaxGround)
        throw std::runtime_error(
            fmt::format("the floor has {} rectangles, and a table can show {}: bring its edges into line",
                        parts, RenderWorld::MaxGround));
    return table;
}

}  // namespace Levels
