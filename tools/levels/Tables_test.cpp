/*
 * Tests tables from their description to the finished pieces and colliders. Both ways of
 * describing a table are compared with each other, the colliders are probed along the whole edge,
 * and faulty descriptions must name their mistakes. Make stands between most tests and the code;
 * only the test of crossing outlines calls it directly.
 */
#include "levels/Tables.h"

#include <gmock/gmock.h>

#include <set>

#include "levels/TableBuilder.h"
#include "quarrow/gameplay/table/LayerConstants.h"

namespace Levels {
namespace {

using namespace Engine;
using namespace Features::LevelConfiguration;
using testing::HasSubstr;

LevelTableJSON Make(const char* description) {
    // The layers come first, since the colliders are given theirs from LayerConstants while the
    // table is made.
    Features::Level::LayerConstants::Initialize(Features::Level::LayerConstants::MakeLayers());
    return MakeTable("Table", Bake::Json::parse(description)).jsonObject;
}

TEST(Tables, AnOutlineMakesWhatADrawingMakes) {
    // The same shape twice. The drawing's first line lies farthest from the player, so its "X.X"
    // is the outline's part from 14 to 21.
    LevelTableJSON drawn = Make(R"({"square": 7, "floor": ["X.X", "XXX", ".XX"]})");
    LevelTableJSON built =
        Make(R"({"outline": [[7, 0], [21, 0], [21, 21], [14, 21], [14, 14], [7, 14], [7, 21],
                                                [0, 21], [0, 7], [7, 7]]})");
    auto pieces = [](const LevelTableJSON& table) {
        // Sizes are summed by model, so it doesn't matter how either way cuts the floor: its 7
        // squares of 7 by 7 come to 343 in any case. Corners can't be cut and are compared one by
        // one.
        std::map<TableModelElement, float> sizes;
        std::multiset<std::tuple<TableModelElement, int, int, int>> corners;
        for (const TableElementData& element : table.elementData) {
            Vec3 place = element.localPosition.ToVector3(), scale = element.localScale.ToVector3();
            // Brings turns to 0 up to 359, so that -90 and 270 are the same: -90 + 720 = 630,
            // which leaves 270.
            int turn = static_cast<int>(element.localRotation.ToVector3().y + 720) % 360;
            sizes[element.model] += scale.x * scale.z;
            if (element.model >= TableModelElement::InnerCornerTop &&
                element.model <= TableModelElement::OuterCornerBase)
                corners.emplace(element.model, std::lround(place.x * 10), std::lround(place.z * 10), turn);
        }
        return std::pair(sizes, corners);
    };
    EXPECT_EQ(pieces(built), pieces(drawn));
}

// Just outside the floor a wall stands everywhere, and a block's floor and walls reach over its own sides.
TEST(Tables, NothingSlipsOutBetweenBlocks) {
    LevelTableJSON table = Make(R"({"outline": [[0, 0], [14, 0], [14, 6], [8, 6], [8, 14], [0, 14]]})");
    auto holds = [&](Vec2 place, bool isFloor) {
        return std::ranges::any_of(table.colliderData, [&](const TableColliderData& box) {
            // Takes the point into the box's own measure by undoing place, turn and scale in that
            // order. Height is left out of the comparison.
            Vec3 local = glm::inverse(box.localRotation.ToQuaternion()) *
                         (Vec3(place.x, 0, place.y) - box.localPosition.ToVector3());
            Vec3 way = glm::abs(local / box.localScale.ToVector3() - box.center.ToVector3());
            Vec3 reach = box.size.ToVector3() / 2.0f;
            return box.isTablePlane == isFloor && way.x <= reach.x && way.z <= reach.z;
        });
    };
    // The outline after centring, with its middle [7, 7] moved to the origin.
    const Vec2 corners[] = {{-7, -7}, {7, -7}, {7, -1}, {1, -1}, {1, 7}, {-7, 7}};
    for (int i = 0; i < 6; ++i) {
        Vec2 from = corners[i], to = corners[(i + 1) % 6], along = glm::normalize(to - from);
        // To the right of the way, which is outside as the points run anticlockwise. 0.15 stays
        // within the 0.2 by which the floor reaches over.
        Vec2 outwards = Vec2(along.y, -along.x) * 0.15f;
        // Starts at 0.11 because a wall's box ends 0.1 before the inner corner at [1, -1]. Without
        // that gap the box would cover points inside the floor there, and the last expectation
        // would fail.
        for (float way = 0.11f; way < glm::distance(from, to) - 0.1f; way += 0.05f) {
            EXPECT_TRUE(holds(from + along * way + outwards, false)) << i << " " << way;
            EXPECT_TRUE(holds(from + along * way + outwards, true)) << i << " " << way;
            EXPECT_FALSE(holds(from + along * way - outwards, false)) << i << " " << way;
        }
    }
}

TEST(Tables, AnOutlineMayNotMeetItself) {
    EXPECT_FALSE(HasIntersections({{0, 0}, {5, 0}, {5, 5}, {0, 5}}));
    EXPECT_TRUE(HasIntersections({{0, 0}, {5, 5}, {5, 0}, {0, 5}}));
    // Nothing crosses here, but the side from [4, 0] to [2, 0] lies on the first one, and touching
    // counts.
    EXPECT_TRUE(HasIntersections({{0, 0}, {9, 0}, {9, 5}, {4, 5}, {4, 0}, {2, 0}, {2, 5}, {0, 5}}));
    // Three sides are all neighbours of each other, so there is no pair to test.
    EXPECT_FALSE(HasIntersections({{0, 0}, {5, 0}, {0, 0}}));
}

TEST(Tables, DesignersReadAllThatIsWrong) {
    // All complaints of a case must stand in one message. The comb has 12 teeth and a back, 13
    // rectangles in all. In the last case the misspelt field is reported before the outline is
    // looked at.
    const std::pair<const char*, std::vector<const char*>> cases[] = {
        {R"({"square": 7, "floor": ["XO.", "..X"]})",
         {"unknown letter 'O'", "line 2", "touches the rest at no side"}},
        {R"({"square": 7, "floor": ["..."]})", {"no floor"}},
        {R"({"square": 7, "floor": ["X.X.X.X.X.X.X.X.X.X.X.X", "XXXXXXXXXXXXXXXXXXXXXXX"]})",
         {"13 rectangles", "can show 12"}},
        {R"({"outline": [[0, 0], [9, 1], [9, 9], [0, 9]]})", {"[0, 0] to [9, 1] runs askew"}},
        {R"({"outline": [[0, 0], [9, 0], [9, 1], [4, 1], [4, -5], [0, -5]]})", {"too short", "crosses"}},
        {R"({"outline": [[0, 0], [9, 0]], "square": 7, "flor": []})", {"no field 'flor'"}},
    };
    for (const auto& [description, complaints] : cases) {
        try {
            Make(description);
            ADD_FAILURE() << description;
        } catch (const std::runtime_error& error) {
            for (const char* complaint : complaints) EXPECT_THAT(error.what(), HasSubstr(complaint));
        }
    }
}

}  // namespace
}  // namespace Levels
