// The patterns of the tables' tops, painted by the game itself. Each repeats without a seam.
#pragma once

#include <memory>

#include "engine/assets/Picture.h"
#include "quarrow/words/LevelWords.h"

namespace Features::LevelConfiguration {

// Painted when it is another than the last time: some 5 ms.
std::shared_ptr<const Engine::Picture> PaintTablePattern(Features::Level::LevelTableSkin skin);

}  // namespace Features::LevelConfiguration
