#include "quarrow/gameplay/table/TableFloor.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"

namespace Features::LevelConfiguration {
namespace {

using Engine::Rect;
using Engine::Vec2;

// A table that widens towards the player, in two pieces.
const TableFloor Stairs({{{0, 0}, {20, 8}}, {{0, 8}, {10, 8}}});

TEST(TableFloor, KeepsTheHolesRimOnTheFloor) {
    struct Case {
        const char* where;
        Vec2 wanted, kept;
    };
    const Case cases[] = {
        {"free", {5, 9}, {5, 9}},
        {"over the seam of the pieces", {4, 8}, {4, 8}},
        {"at a wall", {10, -3}, {10, 2}},
        {"at the wall beside the step", {12, 13}, {8, 13}},
        {"deep into a corner", {-5, -5}, {1.4f, 1.4f}},
    };
    for (const Case& c : cases) {
        Vec2 kept = Stairs.KeepInside(c.wanted, 2);
        EXPECT_NEAR(glm::distance(kept, c.kept), 0, 0.05f) << c.where << ": " << kept.x << ", " << kept.y;
    }
}

TEST(TableFloor, EveryPlaceOnTheTableCanBeReachedByAHoleOfAnySize) {
    const TableFloor narrow({{{0, 0}, {7, 21}}, {{7, 0}, {7, 7}}, {{14, 0}, {7, 21}}});
    Engine::Random random;
    for (const TableFloor* floor : {&Stairs, &narrow}) {
        for (float radius : {0.7f, 2.0f, 3.6f}) {
            for (int i = 0; i < 3000; ++i) {
                // The smallest things are half a unit long.
                Vec2 place(random.Range(0.25f, 20.75f), random.Range(0.25f, 20.75f));
                auto isFloor = [&](Vec2 side) { return floor->Contains(place + side * 0.25f); };
                if (!isFloor({1, 1}) || !isFloor({1, -1}) || !isFloor({-1, 1}) || !isFloor({-1, -1}))
                    continue;
                Vec2 hole = floor->KeepInside(place, radius);
                // Steered on towards the thing, as a player would.
                for (int step = 0; step < 40; ++step)
                    hole = floor->KeepInside(hole + (place - hole) * 0.3f, radius);
                EXPECT_LT(glm::distance(hole, place), radius)
                    << place.x << ", " << place.y << " with radius " << radius;
            }
        }
    }
}

TEST(TableFloor, GivesARoomThatIsTooNarrowItsMiddle) {
    TableFloor lane({{{0, 0}, {3, 20}}});
    EXPECT_NEAR(lane.KeepInside({0.5f, 10}, 2.5f).x, 1.5f, 0.01f);
}

// Where a hole ends that is steered from one place to the next.
Vec2 Steer(const TableFloor& floor, float radius, Vec2 hole, const std::vector<Vec2>& aims) {
    for (Vec2 aim : aims) {
        for (int step = 0; step < 400 && glm::distance(hole, aim) > 0.1f; ++step) {
            Vec2 way = aim - hole;
            hole = floor.KeepInside(hole + way * std::min(1.0f, 0.15f / glm::length(way)), radius);
        }
    }
    return hole;
}

// Two lanes beside each other, joined at the near end.
TEST(TableFloor, AHoleThatGrewInALaneGetsOutAgain) {
    const TableFloor lanes({{{0, 0}, {7, 21}}, {{7, 0}, {7, 7}}, {{14, 0}, {7, 21}}});
    for (float radius : {3.0f, 3.6f, 5.1f}) {
        const Vec2 hole = Steer(lanes, radius, {3, 20}, {{3, 3}, {18, 3}, {18, 18}});
        EXPECT_GT(hole.x, 15) << radius;
        EXPECT_GT(hole.y, 14) << radius;
    }
}

// A step of the floor, or a lane, may have become too narrow for it.
TEST(TableFloor, AHoleThatGrewAnywhereGetsBackWithoutALeap) {
    const TableFloor steps({{{8, 0}, {12, 4}}, {{4, 4}, {20, 4}}, {{0, 8}, {28, 12}}});
    const TableFloor lanes({{{0, 0}, {7, 21}}, {{7, 0}, {7, 7}}, {{14, 0}, {7, 21}}});
    const TableFloor askew({{{0, 0}, {14, 12}}, {{7, 12}, {14, 15}}});
    Engine::Random random;
    for (const TableFloor* floor : {&steps, &lanes, &askew}) {
        for (int i = 0; i < 500; ++i) {
            const Vec2 grown =
                floor->KeepInside({random.Range(0.0f, 28.0f), random.Range(0.0f, 27.0f)}, 0.7f);
            const float radius = random.Range(0.8f, 5.2f);
            Vec2 hole = grown;
            for (int step = 0; step < 400; ++step) {  // pushed little by little, as in the game
                const Vec2 way = floor->KeepInside(hole, radius) - hole;
                hole += way * std::min(1.0f, 0.06f / std::max(glm::length(way), 0.001f));
                ASSERT_TRUE(floor->Contains(hole)) << grown.x << ", " << grown.y << " with radius " << radius;
            }
            for (float turn = 0; turn < 6; turn += 0.5f) {
                const Vec2 wish = hole + 0.2f * Vec2(std::cos(turn), std::sin(turn));
                EXPECT_LT(glm::distance(floor->KeepInside(wish, radius), wish), 0.25f)
                    << hole.x << ", " << hole.y << " with radius " << radius;
            }
        }
    }
}

// They share a part of their edges.
TEST(TableFloor, AHoleOfAnySizeGetsThroughADoorBetweenFieldsThatLieAskew) {
    const TableFloor fields({{{0, 0}, {14, 12}}, {{7, 12}, {14, 15}}});
    for (float radius : {2.0f, 3.6f, 5.1f})
        EXPECT_GT(Steer(fields, radius, {7, 6}, {{14, 20}}).y, 19) << radius;
}

TEST(TableFloor, AHoleThatGrewInAShallowBayGetsOutAgain) {
    const TableFloor tray({{{0, 0}, {28, 22}}, {{28, 7}, {3.6f, 8}}});
    for (float radius : {3.6f, 4.4f, 5.2f})
        EXPECT_LT(Steer(tray, radius, {30, 11}, {{14, 11}}).x, 15) << radius;
}

}  // namespace
}  // namespace Features::LevelConfiguration
