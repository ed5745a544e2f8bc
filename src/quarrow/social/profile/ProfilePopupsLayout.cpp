#include "quarrow/social/profile/PlayerProfileEditPopup.h"
#include "quarrow/social/profile/PlayerProfilePopup.h"
#include "quarrow/social/profile/ProfileChoiceList.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::PlayerProfile {

using namespace Engine;
using namespace Infrastructure;

namespace {

PlayerProfilePopup::Stat AddStat(SceneObject& group, const char* picture) {
    SceneObject& card = AddCard(group, {250, 330}).Object();
    Place(AddIcon(card, picture, 120)).In(Spot::Top, {0, -24});
    PlayerProfilePopup::Stat stat;
    stat.valueTxt = AddText(card, {}, {.size = Style::HeadingText});
    Place(*stat.valueTxt).Size(220, 64).In(Spot::Top, {0, -156});
    stat.nameTxt =
        AddText(card, {}, {.size = Style::NoteText, .color = Style::SoftInk, .weight = Style::SemiBold});
    Place(*stat.nameTxt).Size(206, 84).In(Spot::Bottom, {0, 18});
    return stat;
}

}  // namespace

PlayerProfilePopup::Pieces PlayerProfilePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.levelTxt = tray.Title();
    pieces.picture = AddProfilePicture(tray.Object(), 320);
    pieces.editBtn = AddRoundButton(pieces.picture->Object(), Tone::Blue, "edit");
    pieces.editBtn->Object().SetName("Edit");
    Place(*pieces.editBtn).On(Spot::BottomRight, {-24, 40});
    pieces.nameTxt = AddText(tray.Object(), {}, {.size = 68});
    Place(*pieces.nameTxt).Size(740, 100);
    pieces.statHeaderTxt = AddText(tray.Object(), {}, {.color = Style::SoftInk, .weight = Style::SemiBold});
    Place(*pieces.statHeaderTxt).Size(740, 60);
    SceneObject& stats = AddGroup(tray, 19);
    pieces.stats = {AddStat(stats, "star"), AddStat(stats, "competition"), AddStat(stats, "streak")};
    return pieces;
}

PlayerProfileEditPopup::Pieces PlayerProfileEditPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {900, 1500}});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.picture = AddProfilePicture(tray.Object(), 230);
    Place(*pieces.picture).In(Spot::TopLeft, {70, -110});
    pieces.nameInput = AddInput(tray.Object(), 500, {});
    pieces.nameInput->Object().SetName("NameInput");
    Place(*pieces.nameInput).In(Spot::TopRight, {-70, -171});
    SceneObject& tabsRoot =
        Place(tray.Object().AddChild("TabsRoot")).Size(788, Style::XS.height).In(Spot::Top, {0, -380});
    pieces.tabsRoot = tabsRoot;

    auto addPage = [&tray](const char* name, int columns, float cellHeight) -> ProfileChoiceList& {
        SceneObject& page = Place(tray.Object().AddChild(name)).Fill({56, 56, 486, 276});
        return AddChoiceList(page, columns, cellHeight);
    };
    pieces.avatars = addPage("Avatars", 4, 176);
    pieces.frames = addPage("Frames", 4, 176);
    pieces.fonts = addPage("Fonts", 2, 130);

    pieces.saveBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.saveBtn->Object().SetName("Save");
    Place(*pieces.saveBtn).In(Spot::Bottom, {0, Style::TrayFootPadding});
    return pieces;
}

}  // namespace Features::PlayerProfile
