#include "quarrow/toolkit/main_ui/CanvasHelper.h"

#include <gtest/gtest.h>

#include "engine/ui/TestScreen.h"

namespace Infrastructure {
namespace {

using namespace Engine;

TEST(CanvasHelper, BringsElementsIntoTheSafeAreaAndFitsDistancesToTheScreen) {
    TestScreen screen;
    EXPECT_EQ(CanvasHelper::GetCorrectiveCoefficients(screen.canvas), Vec2(1));

    screen.ui.SetScreen({1080, 2400}, {{0, 60}, {1080, 2200}});
    SceneObject& element = screen.canvas.AddChild("Element");
    struct Case {
        Vec2 size, offset, expected;  // where its middle comes to stand
    };
    for (const Case& one : {Case{{200, 200}, {0, 0}, {540, 1200}},
                            {{200, 200}, {600, 1200}, {1080 - 120, 2260 - 120}},
                            {{200, 200}, {-600, -1200}, {120, 60 + 120}},
                            {{2000, 200}, {0, 0}, {20 + 1000, 1200}}}) {
        Place(element).Size(one.size).On(Spot::Middle, one.offset);
        screen.Frame();
        Vec3 place = CanvasHelper::GetClampedPositionToSafeArea(element.Rectangle(), 20);
        EXPECT_LT(glm::distance(Vec2(place), one.expected), 0.1f) << place.x << " " << place.y;
    }
    Vec2 factors = CanvasHelper::GetCorrectiveCoefficients(element);
    EXPECT_NEAR(factors.x, 0.8875f, 1e-4f);
    EXPECT_NEAR(factors.y, 0.8875f * 1.25f, 1e-4f);
}

}  // namespace
}  // namespace Infrastructure
