#include "quarrow/core/device/HudLayout.h"

#include "quarrow/core/settings/SettingsUIButton.h"

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud) {
    BuildSettingsUIButton(hud);
}

}  // namespace Infrastructure
