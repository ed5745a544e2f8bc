#include <gtest/gtest.h>

#include "quarrow/toolkit/ui/ManualGridLayout.h"
#include "quarrow/toolkit/ui/RectTransformExtensions.h"
#include "quarrow/toolkit/ui/StickySlotController.h"
#include "quarrow/toolkit/ui/TestStage.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;

class LayoutHelpers : public testing::Test, protected TestStage {};

TEST_F(LayoutHelpers, GridCentresItsRowsAndFitsItsBox) {
    SceneObject& box = canvas.AddChild("Box");
    SceneObject& content = Place(box.AddChild("Content")).Fill();
    auto& grid = box.Add<ManualGridLayout>(
        content, ManualGridLayout::Settings{.padding = 10, .size = {.minWidth = 100, .minHeight = 100}});
    grid.RebuildLayout();
    EXPECT_EQ(box.Rectangle().Size(), Vec2(100));

    std::vector<SceneObject*> items;
    for (int i = 0; i < 4; ++i) items.push_back(&content.AddChild("Item"));
    grid.RebuildLayout();
    EXPECT_EQ(box.Rectangle().Size(), Vec2(3 * 100 + 2 * 20 + 20, 2 * 100 + 20 + 20));
    EXPECT_EQ(items[3]->Rectangle().WorldRect().Center().x, items[1]->Rectangle().WorldRect().Center().x);

    grid.OverrideSize({.minWidth = 100, .minHeight = 100, .maxWidth = 270, .maxHeight = 400});
    grid.RebuildLayout();
    EXPECT_EQ(box.Rectangle().Size().x, 240);
    EXPECT_EQ(items[3]->Rectangle().WorldRect().Center().x, items[1]->Rectangle().WorldRect().Center().x);
}

TEST_F(LayoutHelpers, ShortTextsGetNarrowBoxesAndLongOnesWide) {
    Text& text = AddText(canvas, "Hi");
    RectTransform& box = canvas.AddChild("Box").Rectangle();
    ResizeTargetToText(box, text, {.minWidth = 100, .minHeight = 100, .maxWidth = 400, .maxHeight = 400}, {});
    EXPECT_EQ(box.Size(), Vec2(200, 100));
    text.SetText("Eat everything on the list before the time runs out, and the next level opens");
    ResizeTargetToText(box, text, {.minWidth = 100, .minHeight = 100, .maxWidth = 900, .maxHeight = 400}, {});
    EXPECT_GT(box.Size().x, 1.8f * box.Size().y);
    EXPECT_GE(box.Size().y, text.PreferredHeight(box.Size().x));
}

TEST_F(LayoutHelpers, RectanglesAreComparedAsTheScreenShowsThem) {
    SceneObject& frame = Place(canvas.AddChild("Window")).Size(400, 400);
    const RectTransform& window = frame.Rectangle();
    SceneObject& far = canvas.AddChild("Far").AddChild("Away");
    struct Case {
        float x;
        bool isInside, overlaps;
    };
    for (const Case& one : {Case{0, true, true},
                            {-150, true, true},
                            {150, false, true},
                            {249, false, true},
                            {250, false, false},
                            {-250, false, false}}) {
        Place(far).On(Spot::Middle, {one.x, 0});
        EXPECT_EQ(Contains(window, far.Rectangle()), one.isInside) << one.x;
        EXPECT_EQ(Overlaps(window, far.Rectangle()), one.overlaps) << one.x;
    }
}

TEST_F(LayoutHelpers, AStickySlotStaysInSightAndReturnsToItsPlace) {
    SceneObject& window = Place(canvas.AddChild("Window")).Size(600, 500);
    ScrollView& list = AddScrollList(window, {});
    for (int i = 0; i < 20; ++i) AddCard(list.Content().Object(), {600, 100});
    SceneObject& lowerEdge = Place(canvas.AddChild("Pinned")).Size(600, 100).On(Spot::Middle, {0, -200});
    auto& sticky = canvas.Add<StickySlotController>(list, lowerEdge, PinType::Bottom);
    Frame();

    SceneObject& own = *list.Content().Object().Children()[9];
    sticky.Initialize();
    sticky.SetTarget(own);
    EXPECT_TRUE(sticky.IsPinned());
    EXPECT_NEAR(own.Rectangle().WorldRect().min.y, lowerEdge.Rectangle().WorldRect().min.y, 0.1f);

    list.SetNormalizedPosition({0, 0.5f});
    Pass(0.1f);
    EXPECT_FALSE(sticky.IsPinned());
    EXPECT_EQ(own.SiblingIndex(), 9);
    Rect above = list.Content().Object().Children()[8]->Rectangle().WorldRect();
    EXPECT_NEAR(own.Rectangle().WorldRect().Max().y, above.min.y, 0.1f);
}

}  // namespace
}  // namespace Infrastructure
