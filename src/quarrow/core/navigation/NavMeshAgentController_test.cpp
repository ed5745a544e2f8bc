/*
 * Lets an agent walk over a small mesh in frames of a tenth of a second and checks what the
 * controller makes of it. One test follows a complete path round the corners; the other takes a
 * partial path to its end and then leaves the mesh.
 */
#include "quarrow/core/navigation/NavMeshAgentController.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace Infrastructure {
namespace {

using namespace Engine;

// A floor like a U, seen from above, and an island behind it.
class NavMeshAgentControllerTest : public testing::Test {
protected:
    // Each piece is a corner and a size in x and z. The arms cover x 0 to 2 and 8 to 10, a strip
    // with z 0 to 2 joins them, and the island begins at x 14, out of reach.
    NavMeshAgentControllerTest() {
        mesh.Add({{0, 0}, {2, 10}});
        mesh.Add({{2, 0}, {6, 2}});
        mesh.Add({{8, 0}, {2, 10}});
        mesh.Add({{14, 8}, {2, 2}});
        object.GetTransform().SetPosition({1, 0, 9});
    }
    void Pass(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            clock.BeginFrame(0.1f);
            world.StartNew();
            world.Update();
        }
    }
    Vec3 Position() const { return object.GetTransform().Position(); }

    // Members are built in the order of their declaration: the world takes the clock and the agent
    // takes the mesh, so both must stand above their users.
    FrameClock clock;
    World world{clock};
    NavMesh mesh;
    SceneObject& object = world.AddRoot("Walker");
    NavMeshAgentController& controller = object.Add<NavMeshAgentController>(object.Add<NavMeshAgent>(mesh));
};

TEST_F(NavMeshAgentControllerTest, WalksRoundCornersToItsDestination) {
    Vec3 there(9, 0, 9);
    // The straight line at z 9 crosses the gap between the arms, while the next one stays within
    // the left arm.
    EXPECT_TRUE(controller.Raycast(Position(), there));
    EXPECT_FALSE(controller.Raycast(Position(), {1, 0, 1}));
    EXPECT_TRUE(controller.HasPath(Position(), there));
    controller.SetDestination(there, 2, false);
    // 200 frames are 20 seconds, enough for 40 at speed 2, about twice the way. The limit only
    // ends a walk that never arrives.
    for (int i = 0; i < 200 && controller.HasPath(); ++i) {
        Pass(0.1f);
        ASSERT_TRUE(mesh.Contains(Position())) << Position().x << " " << Position().z;
    }
    EXPECT_LT(glm::distance(Position(), there), 0.01f);
    // Two legs of 7 and the width between them; the shortest way takes 2 * sqrt(50) + 6.
    EXPECT_NEAR(clock.Time() * 2, 20.1, 1.5);
}

TEST_F(NavMeshAgentControllerTest, GoesAsFarAsItCanAndThenElsewhere) {
    Vec3 island(15, 0, 9);
    EXPECT_EQ(controller.CalculatePath(Position(), island), NavPathStatus::Partial);
    controller.SetDestination(island, 5, false);
    Pass(0.5f);
    controller.SetDestination({1, 0, 9}, 5, false);
    // After half a second at speed 5 the agent has gone about 2.5 of some 20, so the partial path
    // still holds and the new order was dropped.
    EXPECT_EQ(controller.GetDestinationPoint(), island);
    Pass(6);
    // The right edge of the right arm is as near to the island as the floor goes.
    EXPECT_LT(glm::distance(Position(), Vec3(10, 0, 9)), 0.01f);
    controller.SetDestination({1, 0, 9}, 5, false);
    EXPECT_EQ(controller.GetDestinationPoint(), Vec3(1, 0, 9));

    controller.Warp({50, 0, 50});
    EXPECT_FALSE(controller.IsAgentReady());
    controller.Move({1, 0, 0}, 1, 1);
    EXPECT_EQ(Position(), Vec3(50, 0, 50));
    // Both points lie on the left arm, but the agent itself is off the mesh, and that alone makes
    // the answer invalid.
    EXPECT_EQ(controller.CalculatePath({1, 0, 1}, {1, 0, 2}), NavPathStatus::Invalid);
}

}  // namespace
}  // namespace Infrastructure
