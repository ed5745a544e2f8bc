#include "quarrow/social/profile/PlayerProfileWidget.h"

#include "engine/ui/Place.h"

namespace Features::PlayerProfile {

using namespace Engine;

PlayerProfileWidget& BuildPlayerProfileWidget(SceneObject& hud) {
    SceneObject& widget = Place(hud.AddChild("Profile")).Size(Style::TouchArea).On(Spot::TopLeft, {92, -88});
    widget.Add<TapArea>();
    auto& button = widget.Add<Infrastructure::CustomButton>();
    widget.SetActive(false);  // until the menu shows it
    return widget.Add<PlayerProfileWidget>(button, AddProfilePicture(widget, Style::TouchArea));
}

}  // namespace Features::PlayerProfile
