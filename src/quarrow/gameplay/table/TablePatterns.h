// The patterns of the tables' tops, painted by the game itself. Each repeats without a seam.
#pragma once

#include <memory>

#include "engine/assets/Picture.h"
#include "quarrow/words/LevelWords.h"

namespace Features::LevelConfiguration {

// Each is painted once, when a table first needs it.
std::shared_ptr<const Engine::Picture> PaintTablePattern(Features::Level::LevelTableSkin skin);

}  // namespace Features::LevelConfiguration
