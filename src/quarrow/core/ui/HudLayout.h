// The parts of the HUD, each built by its own feature. One line a part, from the back to the front.
#pragma once

namespace Engine {
class SceneObject;
}  // namespace Engine

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud);

}  // namespace Infrastructure
