#include "quarrow/core/device/HudLayout.h"

#include "quarrow/core/settings/SettingsUIButton.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud, const Engine::SpriteAtlas& pictures) {
    Features::Level::BuildLevelTimerHud(hud, pictures);
    Features::Level::BuildLevelTasksHud(hud, pictures);
    BuildSettingsUIButton(hud);
}

}  // namespace Infrastructure
