// What stands in for an advertisement: a page over the whole screen that says how it ends. Its buttons are
// called as its results: "Finished", "Closed early" and "Failed". A banner is a strip at the foot of the
// screen, so high in a canvas's units.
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

constexpr float StandInBannerHeight = 160;
Engine::SceneObject& AddStandInBanner(Engine::SceneObject& parent, Engine::UiSystem& ui);

}  // namespace StandIns
