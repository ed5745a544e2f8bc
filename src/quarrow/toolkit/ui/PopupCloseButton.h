// Marks a button that closes the popup it stands in; the popup looks for it when it is made.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

class PopupCloseButton final : public Engine::Component {};

}  // namespace Infrastructure
