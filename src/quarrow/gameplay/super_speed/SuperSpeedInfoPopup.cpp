#include "quarrow/gameplay/super_speed/SuperSpeedInfoPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SuperSpeed {

using namespace Engine;
using namespace Infrastructure;

SuperSpeedInfoPopup::Pieces SuperSpeedInfoPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Blue});
    auto addLine = [&](const char* picture) -> Text& {
        return AddRow(tray.Object(), {.picture = picture, .size = {788, 190}, .roomOnTheRight = 24}).Label();
    };
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.levelsTxt = addLine("streak");
    pieces.activateTxt = addLine("super-speed");
    pieces.boostTxt = addLine("party");
    return pieces;
}

void SuperSpeedInfoPopup::Tell(InfoStory& story) {
    pieces_.headerTxt->SetText(TextOf(LocKeys::SuperSpeedInfoPopup::Header));
    pieces_.levelsTxt->SetText(
        TextOf(LocKeys::SuperSpeedInfoPopup::Levels, std::to_string(superSpeed_->MaxWinCount())));
    pieces_.activateTxt->SetText(TextOf(LocKeys::SuperSpeedInfoPopup::Activation));
    pieces_.boostTxt->SetText(TextOf(LocKeys::SuperSpeedInfoPopup::Boost));
    for (const Text* line : {&*pieces_.levelsTxt, &*pieces_.activateTxt, &*pieces_.boostTxt}) {
        story.Wait(0.4f);
        story.PopIn(*line->Object().Parent());
    }
}

SuperSpeedInfoPopup& BuildSuperSpeedInfoPopup(SceneObject& popup) {
    return popup.Add<SuperSpeedInfoPopup>(SuperSpeedInfoPopup::LayOut(popup));
}

}  // namespace Features::SuperSpeed
