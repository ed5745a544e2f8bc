#include "engine/ui/RectMask.h"
#include "engine/ui/TypewriterText.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/ManualGridLayout.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Economy {

using namespace Engine;
using namespace Infrastructure;

RewardApplyPopup::Pieces RewardApplyPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddStageContent(popup);
    content.SetName("Collect");
    content.Add<TapArea>();
    Pieces pieces;
    CustomButton& button = content.Add<CustomButton>();
    button.SetScaleMod(ScaleMod::None);
    button.SetCancelTapOnMove(true);  // a long list of rewards scrolls
    pieces.collectRewardButton = button;

    Text& header = AddText(content, {}, {.size = Style::TitleText, .letters = Letters::White});
    Place(header).FillTop(120, {60, 60, 230, 0});
    pieces.header = header.Object().Add<TypewriterText>();
    pieces.bodyText = AddText(content, {}, {.letters = Letters::White, .weight = Style::SemiBold});
    Place(*pieces.bodyText).FillTop(130, {120, 120, 360, 0});

    // Two rows stand in it whole, also over a banner.
    SceneObject& window = Place(content.AddChild("Window")).Fill({0, 0, 490, 380});
    window.Add<RectMask>(Edges(), Vec2(0, 40));
    window.Add<TapArea>();
    SceneObject& rewards = Place(window.AddChild("Rewards"));
    pieces.contentRoot = rewards.Add<ManualGridLayout>(
        rewards,
        ManualGridLayout::Settings{
            .horizontalSpacing = 44, .verticalSpacing = 52, .padding = 50, .size = {1080, 0, 1080, 1e6f}});
    pieces.scrollRect = window.Add<ScrollView>(rewards.Rectangle());

    pieces.tapToContinueText = AddText(content, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(*pieces.tapToContinueText).FillBottom(100, {60, 60, 0, 240});
    return pieces;
}

}  // namespace Features::Economy
