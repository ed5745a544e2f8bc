// What stands in for an advertisement: a page over the whole screen that says how it ends. Its buttons are
// called as its results: "Finished", "Closed early" and "Failed". A banner is a strip at the foot of the
// screen, so high in a canvas's units.
#pragma once

#include <string>
#include <vector>

#include "engine/tasks/Task.h"
#include "quarrow/publisher_sdk/AdPlacement.h"

namespace Engine {
class SceneObject;
class UiSystem;
}  // namespace Engine

namespace StandIns {

Engine::Task<Infrastructure::AdResult> PlayStandInAd(Engine::SceneObject& parent, Engine::UiSystem& ui,
                                                     Infrastructure::AdPlacement placement);

// A page over the whole screen that says something and goes with a tap on one of its buttons. Gives its number.
Engine::Task<size_t> AskStandInQuestion(Engine::SceneObject& parent, Engine::UiSystem& ui, std::string name,
                                        std::string words, std::vector<std::string> buttons);

constexpr float StandInBannerHeight = 160;
Engine::SceneObject& AddStandInBanner(Engine::SceneObject& parent, Engine::UiSystem& ui);

}  // namespace StandIns
