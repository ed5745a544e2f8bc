#include "quarrow/social/cloud_save/CloudSavePopup.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Social {

using namespace Engine;
using namespace Infrastructure;

namespace {

CloudSavePopup::Choice AddChoice(SceneObject& group, const char* name, const char* picture) {
    Card& card = AddCard(group, {382, 600});
    card.Object().SetName(name);
    CloudSavePopup::Choice choice;
    choice.captionTxt = AddText(
        card.Object(), {}, {.size = Style::NoteText, .color = Style::SoftInk, .weight = Style::SemiBold});
    Place(*choice.captionTxt).Size(330, 50).In(Spot::Top, {0, -28});
    Place(AddIcon(card.Object(), picture, 170)).In(Spot::Top, {0, -92});
    choice.levelTxt = AddText(card.Object(), {}, {.size = Style::HeadingText});
    Place(*choice.levelTxt).Size(330, 70).In(Spot::Top, {0, -278});
    choice.coinsTxt = AddText(card.Object(), {}, {.weight = Style::SemiBold});
    Place(*choice.coinsTxt).Size(330, 64).In(Spot::Top, {0, -350});
    choice.keepBtn = AddButton(card.Object(), {.size = Style::M, .width = 320});
    choice.keepBtn->Object().SetName(std::string("Keep") + name);
    Place(*choice.keepBtn).In(Spot::Bottom, {0, 32});
    choice.keepBtn->Object().Add<CostlyButton>();  // the other game is lost
    return choice;
}

}  // namespace

CloudSavePopup::Pieces CloudSavePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.hasClose = false});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.descriptionTxt = AddDescription(tray);
    SceneObject& choices = AddGroup(tray);
    pieces.here = AddChoice(choices, "Here", "device");
    pieces.cloud = AddChoice(choices, "Cloud", "cloud");
    return pieces;
}

}  // namespace Features::Social
