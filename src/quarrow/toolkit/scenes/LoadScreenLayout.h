#pragma once

namespace Engine {
class SceneObject;
}

namespace Infrastructure {

class LoadScreenUI;

// Fruit that winds into a hole, and below it the bar. `parent` is a canvas over everything else.
LoadScreenUI& BuildLoadScreen(Engine::SceneObject& parent);

}  // namespace Infrastructure
