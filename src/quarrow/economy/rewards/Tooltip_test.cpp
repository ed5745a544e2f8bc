#include "quarrow/toolkit/tooltips/Tooltip.h"

#include <gtest/gtest.h>

#include "quarrow/core/input/InputService.h"
#include "quarrow/economy/rewards/RewardTooltip.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;
using Features::Economy::RewardContainerVisualData;

class TooltipTest : public testing::Test, protected PopupFixture {
protected:
    TooltipTest()
        : PopupFixture([&](ScopeBuilder& list) {
              list.Instance(world.AddRoot("Input").Add<InputService>(ui, input));
          }) {}

    RectTransform& Target(Vec2 spot, Vec2 offset) {
        GameButton& button = AddButton(mainUI.Hud().Object(), {.size = Style::S, .text = "?"});
        Place(button).On(spot, offset);
        return button.GetRectTransform();
    }
    static Rect BodyOf(const Tooltip& tooltip) {
        return tooltip.Object().FindBelow<Bubble>()->GetRectTransform().WorldRect();
    }

    TooltipPool& tooltips = AddPool<TooltipPool>();
};

TEST_F(TooltipTest, StandsWhereThereIsRoomAndGoesWithTheNextPress) {
    RectTransform& low = Target(Spot::Bottom, {0, 300});
    RectTransform& corner = Target(Spot::TopLeft, {70, -70});
    Tooltip& above = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    above.Show("Opens at level 12", low);
    Tooltip& below = *tooltips.TryGetItem(TooltipType::GoldGold);
    below.Show("Unlock with the pass to get twice as many rewards", corner);
    Pass(0.4f);
    EXPECT_GT(BodyOf(above).min.y, low.WorldRect().Max().y);
    EXPECT_LT(BodyOf(below).Max().y, corner.WorldRect().min.y);
    EXPECT_GE(BodyOf(below).min.x, 9.9f);

    RewardContainerVisualData box;
    for (const char* picture : {"coin", "life", "magnet", "freeze", "grow", "finder", "more-time"}) {
        box.rewards.push_back({.icon = picture, .amountText = "x3"});
    }
    Tooltip& rewards = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    ShowRewards(rewards, box, Target(Spot::Middle, {200, -100}));
    Pass(0.4f);
    int lines = 0;
    for (const SceneObject* child : rewards.Object().FindChild("Body/Rewards")->Children()) {
        lines += child->ActiveSelf() && child->Name() == "Delimiter";
    }
    EXPECT_EQ(lines, 4);  // none after the third, the sixth and the last
    SavePicture("tooltips.png");

    // A second press while they go doesn't bring them back.
    for (int i = 0; i < 2; ++i) {
        Press({5, 900});
        Pass(0.1f);
    }
    EXPECT_TRUE(above.IsInPool());
    EXPECT_TRUE(rewards.IsInPool());
}

TEST_F(TooltipTest, KeepsClearOfNotchAndBanner) {
    ui.SetScreen({1080, 2400}, {{0, 60}, {1080, 2200}});
    RectTransform& high = Target(Spot::Top, {0, -70});
    Frame();
    EXPECT_NEAR(high.WorldRect().Center().y, 2260 - 70, 0.1f);
    Tooltip& tooltip = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    tooltip.Show("Below", high);
    Frame();
    EXPECT_LT(BodyOf(tooltip).Max().y, high.WorldRect().min.y);

    RectTransform& low = Target(Spot::Bottom, {0, 70});
    Tooltip& moved = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    moved.Show("Above", low);
    Pass(0.4f);
    const float gap = BodyOf(moved).min.y - low.WorldRect().Max().y;
    auto& frame = mainUI.SafeAreaTransform().Object().Get<MainUICanvasHandler>();
    for (auto [isOn, height, foot] : {std::tuple(true, 150, 150), {true, -1, 0}, {false, 150, 60}}) {
        frame.SetBanner(isOn, static_cast<float>(height));
        EXPECT_NEAR(low.WorldRect().Center().y, foot + 70, 0.1f);
        Frame();
        EXPECT_NEAR(BodyOf(moved).min.y - low.WorldRect().Max().y, gap, 0.1f);
    }
}

TEST_F(TooltipTest, GoesWithTheSceneThatShowedIt) {
    Tooltip& tooltip = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    tooltip.Show("Tap here", Target(Spot::Middle, {0, 0}));
    tooltip.SetCloseBgActive(true);
    Pass(0.4f);
    tooltips.ReleaseAllToPool();
    Frame();
    EXPECT_FALSE(tooltip.Object().IsActive());

    ASSERT_EQ(tooltips.TryGetItem(TooltipType::WhiteBlue), &tooltip);
    tooltip.Show("And here", Target(Spot::Middle, {0, 300}));
    Pass(0.4f);
    EXPECT_TRUE(tooltip.Object().IsActive());

    // Used again for words without a target it has forgotten the last one.
    tooltips.ReleaseAllToPool();
    ASSERT_EQ(tooltips.TryGetItem(TooltipType::WhiteBlue), &tooltip);
    tooltip.Show("Welcome back");
    Pass(0.4f);
    EXPECT_TRUE(tooltip.Object().IsActive());
    EXPECT_NEAR(BodyOf(tooltip).Center().y, ui.Screen().y / 2, 1);
}

class AnyPopup final : public PopupBase {};
AnyPopup& BuildAnyPopup(SceneObject& popup) {
    return popup.Add<AnyPopup>();
}

TEST_F(TooltipTest, LiesOverNoPopupThatOpens) {
    assets.Add(BuildAnyPopup);
    Tooltip& tooltip = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    tooltip.Show("Tap here", Target(Spot::Middle, {0, 0}));
    Pass(0.4f);
    Open<AnyPopup>();
    Pass(0.4f);
    EXPECT_TRUE(tooltip.IsInPool());
}

TEST_F(TooltipTest, AnEmptyBoxIsNotShown) {
    Tooltip& tooltip = *tooltips.TryGetItem(TooltipType::WhiteBlue);
    ShowRewards(tooltip, RewardContainerVisualData(), Target(Spot::Middle, {0, 0}));
    EXPECT_FALSE(tooltip.Object().IsActive());
}

}  // namespace
}  // namespace Infrastructure
