#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/journey/lost/QuitLevelPopup.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

QuitLevelPopup::Pieces QuitLevelPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.icon = AddIcon(tray.Object(), {}, 260);
    pieces.lostItems = AddLostItemsRow(tray.Object());
    pieces.descriptionTxt = AddDescription(tray);
    pieces.quitBtn = AddButton(tray.Object(), {.tone = Tone::Red, .size = Style::L, .width = 788});
    pieces.quitBtn->Object().Add<CostlyButton>();
    return pieces;
}

}  // namespace Features::Level
