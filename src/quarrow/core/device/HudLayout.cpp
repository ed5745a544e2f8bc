#include "quarrow/core/device/HudLayout.h"

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud) { (void)hud; }

}  // namespace Infrastructure
