#include "quarrow/journey/settings/SettingsUIButton.h"

namespace Infrastructure {

SettingsUIButton& BuildSettingsUIButton(Engine::SceneObject& hud) {
    GameButton& button = AddRoundButton(hud, Tone::Blue, "settings");
    button.Object().SetName("Settings");
    Engine::Place(button).On(Engine::Spot::TopRight, {-92, -96});
    return button.Object().Add<SettingsUIButton>(button);
}

}  // namespace Infrastructure
