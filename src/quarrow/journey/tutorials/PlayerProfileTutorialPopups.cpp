#include "quarrow/journey/tutorials/PlayerProfileTutorialPopups.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/social/profile/ProfileChoiceList.h"
#include "quarrow/social/profile/ProfileInputs.h"
#include "quarrow/social/profile/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using namespace PlayerProfile;

// ---- The name

void PlayerProfileNamePopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::PlayerProfileNamePopup::Header));
    pieces_.changeNameTxt->SetText(TextOf(LocKeys::PlayerProfileNamePopup::Change));
    pieces_.saveBtn->SetText(TextOf(LocKeys::PlayerProfileNamePopup::SaveButton));
    TakeOnlyNames(*pieces_.playerNameEdit, OnWrongSymbol);
    subscriptions_ +=
        pieces_.saveBtn->OnClick.Subscribe([this] { OnSave.Raise(TakeName(*pieces_.playerNameEdit)); });
}

void PlayerProfileNamePopup::Refresh(const std::string& name) {
    pieces_.playerNameEdit->SetText(name);
}

PlayerProfileNamePopup::Pieces PlayerProfileNamePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.hasClose = false});
    Pieces pieces{.headerTxt = tray.Title()};
    pieces.playerNameEdit = AddInput(tray.Object(), 740, {});
    pieces.playerNameEdit->Object().SetName("NameInput");
    pieces.changeNameTxt = AddText(tray.Object(), {}, {.color = Style::SoftInk, .weight = Style::SemiBold});
    Place(*pieces.changeNameTxt).Size(740, 60);
    pieces.saveBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.saveBtn->Object().SetName("Save");
    return pieces;
}

PlayerProfileNamePopup& BuildPlayerProfileNamePopup(SceneObject& popup) {
    return popup.Add<PlayerProfileNamePopup>(PlayerProfileNamePopup::LayOut(popup));
}

// ---- The face

void PlayerProfileAvatarPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::PlayerProfileAvatarPopup::Header));
    pieces_.saveBtn->SetText(TextOf(LocKeys::PlayerProfileEditPopup::SaveButton));
    AddAvatars(*pieces_.avatarList, configProvider_->Get<PlayerProfileConfiguration>());
    subscriptions_ += pieces_.avatarList->OnChosen.Subscribe([this](const std::string& avatarId) {
        currentAvatarId_ = avatarId;
        pieces_.avatarList->Select(avatarId);
        pieces_.saveBtn->SetInteractable(true);
    });
    subscriptions_ += pieces_.saveBtn->OnClick.Subscribe([this] { OnSave.Raise(currentAvatarId_); });
}

// One has to be chosen, also when it is the one that is worn.
void PlayerProfileAvatarPopup::Refresh(const std::string& avatarId) {
    currentAvatarId_ = avatarId;
    pieces_.avatarList->Select(avatarId);
    pieces_.avatarList->MarkSaved(avatarId);
    pieces_.saveBtn->SetInteractable(false);
}

PlayerProfileAvatarPopup::Pieces PlayerProfileAvatarPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {900, 1180}, .hasClose = false});
    Pieces pieces{.headerTxt = tray.Title()};
    SceneObject& window = Place(tray.Object().AddChild("Avatars")).Fill({56, 56, 130, 276});
    pieces.avatarList = AddChoiceList(window, 4, 176);
    pieces.saveBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.saveBtn->Object().SetName("Save");
    Place(*pieces.saveBtn).In(Spot::Bottom, {0, Style::TrayFootPadding});
    return pieces;
}

PlayerProfileAvatarPopup& BuildPlayerProfileAvatarPopup(SceneObject& popup) {
    return popup.Add<PlayerProfileAvatarPopup>(PlayerProfileAvatarPopup::LayOut(popup));
}

}  // namespace Features::Tutorials
