// The last word on a level: a ribbon that drops in, dusk over the table for a lost one, and for a won one the
// things from its list hopping out of the hole among confetti. It stays until its object goes.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Features::Level {

Engine::SceneObject& ShowWinBanner(Engine::SceneObject& parent, std::string words,
                                   const std::vector<std::string>& eatenPictures);
Engine::SceneObject& ShowLoseBanner(Engine::SceneObject& parent, std::string words);

}  // namespace Features::Level
