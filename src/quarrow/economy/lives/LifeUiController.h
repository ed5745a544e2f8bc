// The lives feature's word on leaving a level. A stand-in until lives exist: it leaves at once, without
// asking.
#pragma once

#include "quarrow/core/scenes/SceneLoadController.h"

namespace Features::Economy {

class LifeUiController {
public:
    explicit LifeUiController(Infrastructure::SceneLoadController& sceneLoadController)
        : sceneLoadController_(sceneLoadController) {}

    void ShowQuitLevelPopup() { sceneLoadController_.LoadMetaScene(); }

private:
    Infrastructure::SceneLoadController& sceneLoadController_;
};

}  // namespace Features::Economy
