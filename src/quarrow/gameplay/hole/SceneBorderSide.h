// Marks an object as a side of the scene's border.
// Nothing in the game uses this yet: it waits for code that must tell the border from other scenery.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Features::Level {

class SceneBorderSide final : public Engine::Component {};

}  // namespace Features::Level
