#include "quarrow/journey/settings/SettingsPopup.h"
#include "quarrow/social/account/PlayerNameButton.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

namespace {

SettingsPopup::Option AddOption(const Tray& tray, const char* picture) {
    Row& row = AddRow(tray.Object(), {.picture = picture});
    Toggle& toggle = AddToggle(row.Object());
    Place(toggle).In(Spot::Right, {-24, 0});
    return {row, toggle};
}

}  // namespace

SettingsPopup::Pieces SettingsPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.header = tray.Title();
    pieces.music = AddOption(tray, "music");
    pieces.sound = AddOption(tray, "sound");
    pieces.haptic = AddOption(tray, "vibration");
    pieces.graphics = AddOption(tray, "quality");
    pieces.fps = AddOption(tray, "frames");

    SceneObject& buttons = AddGroup(tray);
    pieces.support = AddButton(buttons, {.tone = Tone::Blue, .width = 380});
    pieces.leaveLevel = AddButton(buttons, {.tone = Tone::Red, .width = 380});
    pieces.leaveLevel->Object().SetName("Leave");
    pieces.withdrawConsent = AddLink(tray.Object(), {});
    Features::Social::AddPlayerNameButton(tray.Object());
    pieces.buildInfo = AddText(tray.Object(), {},
                               {.size = Style::NoteText, .color = Style::SoftInk, .weight = Style::Medium});
    return pieces;
}

}  // namespace Infrastructure
