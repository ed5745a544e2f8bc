#include "quarrow/live_events/lava_quest/LavaLake.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::LavaQuest {

using namespace Engine;
using namespace Infrastructure;

LavaQuestEventPopup::Pieces LavaQuestEventPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    content.Add<TapArea>();
    Pieces pieces;
    pieces.tapToContinueBtn = content.Add<CustomButton>();
    pieces.tapToContinueBtn->SetScaleMod(ScaleMod::None);
    Tray& tray = AddBoard(content, Tone::Red);
    pieces.tray = tray;
    SceneObject& lake = Place(tray.Object().AddChild("Lake")).Fill(32);
    lake.Add<Shape>(LavaLake::Paint).SetRaycastTarget(false);
    lake.SetAsFirstSibling();  // under the ribbon and the buttons
    for (const auto& [size, x] : {std::pair(140.0f, -225.0f), std::pair(200.0f, -340.0f)}) {
        Icon& volcano = AddIcon(lake, "lava-quest", size);
        volcano.SetCastsShadow(false);
        Place(volcano).Stand(Spot::Top, Spot::Bottom, {x, -LavaLake::Horizon - 10});
    }
    SceneObject& platforms = Place(lake.AddChild("Platforms")).Fill();
    pieces.platformRoot = platforms;

    pieces.levelsState = AddCounter(lake, {.picture = "star", .width = 220});
    Place(*pieces.levelsState).On(Spot::Top, {-290, -110});
    pieces.playersState = AddCounter(lake, {.picture = "face-panda", .width = 220});
    Place(*pieces.playersState).On(Spot::Top, {-10, -110});
    pieces.timer = AddCounter(lake, {.picture = "time-up", .width = 260});
    Place(*pieces.timer).On(Spot::Top, {290, -110});

    SceneObject& normal = Place(lake.AddChild("Normal")).Fill();
    pieces.normalStateRoot = normal;
    pieces.descriptionTxt = AddText(normal, {}, {.letters = Letters::White});
    Place(*pieces.descriptionTxt).FillTop(80, {40, 40, 165, 0});
    pieces.rewardImage = AddIcon(normal, {}, 290);
    Place(*pieces.rewardImage).Stand(Spot::Bottom, Spot::Bottom, {0, LavaLake::LastPlatform + 16});
    pieces.rewardValueTxt =
        AddText(normal, {}, {.size = Style::TitleText, .letters = Letters::Coins, .align = AlignX::Left});
    Place(*pieces.rewardValueTxt).Size(300, 100).On(Spot::Bottom, {300, LavaLake::LastPlatform + 130});

    SceneObject& loose = Place(lake.AddChild("Loose")).Fill();
    pieces.lostStateRoot = loose;
    pieces.lostDescriptionTxt = AddToast(loose, {}, true);
    Place(*pieces.lostDescriptionTxt).On(Spot::Top, {0, -220});
    Place(AddIcon(loose, "life-broken", 220))
        .Stand(Spot::Bottom, Spot::Bottom, {0, LavaLake::LastPlatform + 20});

    SceneObject& faces = Place(lake.AddChild("Faces")).Fill();
    pieces.characterIconRoot = faces;
    // Where the first stone has sunk by then.
    pieces.tapToContinueTxt = AddText(lake, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(*pieces.tapToContinueTxt).FillBottom(90, {60, 60, 0, 40});
    return pieces;
}

LavaQuestEventPopup& BuildLavaQuestEventPopup(SceneObject& popup) {
    return popup.Add<LavaQuestEventPopup>(LavaQuestEventPopup::LayOut(popup));
}

}  // namespace Features::LavaQuest
