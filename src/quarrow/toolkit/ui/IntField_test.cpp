#include "quarrow/toolkit/ui/IntField.h"

#include <gtest/gtest.h>

#include "quarrow/toolkit/ui/Buttons.h"
#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure {
namespace {

TEST(IntField, StopsOrCyclesAtItsBounds) {
    TestStage stage;
    struct {
        ClampType type;
        int atTop, atBottom;
    } cases[] = {{ClampType::ClampMinMax, 3, 0}, {ClampType::CycleMinMax, 0, 3}, {ClampType::None, 4, -1}};
    for (const auto& [type, atTop, atBottom] : cases) {
        IntField& field = AddIntField(stage.canvas, {.labelName = "Level", .clampType = type, .valueMax = 3});
        field.Initialize();
        auto buttons = field.Object().FindAllBelow<GameButton>();
        field.Set(3);
        stage.Tap(buttons[1]->Object());
        EXPECT_EQ(field.CurrentValue(), atTop);
        field.Set(0);
        stage.Tap(buttons[0]->Object());
        EXPECT_EQ(field.CurrentValue(), atBottom);
        if (type == ClampType::None) stage.SavePicture("int_field.png");
        field.Object().Destroy();
        stage.Pass(0.1f);
    }
}

}  // namespace
}  // namespace Infrastructure
