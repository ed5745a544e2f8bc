// What stands in for an advertisement: a page over the whole screen that says how it ends. Its buttons are
// called as its results: "Finished", "Closed early" and "Failed".
#pragma once

#include "engine/tasks/Task.h"
#include "quarrow/publisher_sdk/AdPlacement.h"

namespace Engine {
class SceneObject;
class UiSystem;
}  // namespace Engine

namespace StandIns {

Engine::Task<Infrastructure::AdResult> PlayStandInAd(Engine::SceneObject& parent, Engine::UiSystem& ui,
                                                     Infrastructure::AdPlacement placement);

}  // namespace StandIns
