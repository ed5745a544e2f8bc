// Marks an object as a side of the scene's border.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Features::Level {

class SceneBorderSide final : public Engine::Component {};

}  // namespace Features::Level
